/*
 * Tests how files are kept: atomic replacement, spare files, bundles, preferences and the search
 * for the server folder. Each test works in a temporary folder of its own, which serves as
 * Folders.Persistent until Dispose restores the former one. The kill test starts this same program
 * with an environment variable set, and WriteUntilKilled then holds that process in its writing
 * loop. Preferences has static state: Flush writes it out, and Reset drops it so that the next
 * read comes from the file.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text;

namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class FileTests : IDisposable
{
    /// <summary>
    /// Name of the environment variable that both turns a process into the writer and tells it
    /// where to write.
    /// </summary>
    const string WriterFolder = "HARROWDEEP_TEST_WRITER",
        Quiet = "captain.json";
    static readonly string[] busy = ["anne.json", "mary.json", "jack.json"];

    readonly string folder = Directory.CreateTempSubdirectory("harrowdeep").FullName;
    readonly string persistent = Folders.Persistent;

    public FileTests()
    {
        Folders.Persistent = folder;
        // Drops what earlier tests loaded, so that values come from the new folder.
        Preferences.Reset();
    }

    public void Dispose()
    {
        Folders.Persistent = persistent;
        Preferences.Reset();
        Directory.Delete(folder, true);
    }

    /// This program again, as a process that writes its documents over and over until it is killed.
    [ModuleInitializer]
    internal static void WriteUntilKilled()
    {
        // A module initializer runs in each process that loads this assembly. Without the variable
        // it returns at once and the tests go on as usual.
        if (Environment.GetEnvironmentVariable(WriterFolder) is not { } folder)
            return;
        var spares = new SpareFiles(folder);
        for (var n = 0; ; n++)
        {
            // One file goes through AtomicFile and three through SpareFiles, so the kill can
            // strike either way of writing.
            AtomicFile.Write(Path.Combine(folder, Quiet), Text(Quiet, n));
            foreach (var name in busy)
                spares.Write(Path.Combine(folder, name), Text(name, n));
            // Said after the first full round, so all four files exist before the parent may kill.
            if (n == 0)
                Console.WriteLine("writing");
        }

        static byte[] Text(string name, int n) => Encoding.UTF8.GetBytes(string.Join('\n', Enumerable.Repeat($"{name} {n}", Lines(n))));
    }

    /// <summary>
    /// Runs from 15000 lines to 23000 and falls back every ninth write, so remains of a longer
    /// version under a shorter one would show in the count.
    /// </summary>
    static int Lines(int n) => 15000 + n % 9 * 1000;

    [Fact]
    public void A_process_killed_while_writing_leaves_whole_files()
    {
        var (dice, writes) = (new Dice(7), 0);
        // && binds tighter than ||: there are at least 12 runs, then more until 300 writes are
        // counted, but no more than 60.
        for (var run = 0; run < 12 || writes < 300 && run < 60; run++)
        {
            var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
            start.Environment[WriterFolder] = folder;
            using var writer = Process.Start(start)!;
            // Blocks until the writer has finished its first round; killed earlier, it might leave
            // a file missing.
            writer.StandardOutput.ReadLine();
            Thread.Sleep(dice.Range(20, 120));
            writer.Kill();
            writer.WaitForExit();
            foreach (var name in busy.Append(Quiet))
            {
                var lines = File.ReadAllLines(Path.Combine(folder, name));
                // One distinct line proves that no two versions are mixed. Cutting the name off
                // "anne.json 12" leaves " 12", and int.Parse accepts the leading space.
                var n = int.Parse(Assert.Single(lines.Distinct())[name.Length..]);
                Assert.Equal(Lines(n), lines.Length);
                // Each writer counts from 0, so version n means n + 1 writes of this file.
                writes += n + 1;
            }
        }
        Assert.True(writes >= 300, $"Only {writes} writes");
    }

    [Fact]
    public void A_file_that_somebody_reads_is_replaced_as_soon_as_he_is_done()
    {
        var (path, usual, tries) = (Path.Combine(folder, "captain.json"), AtomicFile.MoveOver, 0);
        File.WriteAllText(path, "first");
        // Windows refuses in these two ways, by what holds the file.
        AtomicFile.MoveOver = (beside, to) =>
        {
            // The first two tries fail, each with its own exception, and the third reaches the
            // real move; hence the 3 expected below.
            if (++tries < 3)
                throw tries == 1 ? new UnauthorizedAccessException("Access to the path is denied.") : new IOException("It is being used.");
            usual(beside, to);
        };
        try
        {
            AtomicFile.Write(path, "second");
        }
        finally
        {
            AtomicFile.MoveOver = usual;
        }
        Assert.Equal(("second", 3), (File.ReadAllText(path), tries));
        // The new text is first written beside the target, and that helper file must be gone too.
        Assert.Equal([path], Directory.GetFiles(folder));
    }

    [Fact]
    public void A_replaced_version_stays_as_it_is_for_its_readers_and_backups()
    {
        var spares = new SpareFiles(folder);
        var (anne, mary, backup) = (Path.Combine(folder, "anne"), Path.Combine(folder, "mary"), Path.Combine(folder, "backup"));
        void Save(string path, string text) => spares.Write(path, Encoding.UTF8.GetBytes(text));
        Save(anne, "Anne's first voyage");
        Save(mary, "Mary's first voyage");
        using var reader = File.OpenText(anne);
        // A hard link is a second name for the same file on disk, so writing into it in place
        // would change the backup as well.
        Process.Start("ln", [mary, backup]).WaitForExit();
        for (var n = 0; n < 9; n++)
        {
            Save(anne, $"Anne {n}");
            Save(mary, $"Mary, {n}");
            // Takes the spares away midway; the saves that follow must manage without them.
            if (n == 5)
                foreach (var spare in Directory.GetFiles(folder, "spare-*"))
                    File.Delete(spare);
        }
        Assert.Equal("Anne's first voyage", reader.ReadToEnd());
        Assert.Equal("Mary's first voyage", File.ReadAllText(backup));
        Assert.Equal(("Anne 8", "Mary, 8"), (File.ReadAllText(anne), File.ReadAllText(mary)));
    }

    [Fact]
    public void A_bundle_gives_back_what_was_packed_and_refuses_to_be_cut()
    {
        var path = Path.Combine(folder, "res");
        var mesh = new Mesh("sail", [new() { Position = Vector3.UnitX }, new(), new() { Position = Vector3.UnitY }], [0, 1, 2]);
        var (forth, back) = (new BundleWriter(), new BundleWriter());
        forth.Add("log", "text", new byte[5000]);
        forth.Add("sail", "mesh", mesh.Write());
        back.Add("sail", "mesh", mesh.Write());
        back.Add("log", "text", new byte[5000]);
        forth.Write(path);
        back.Write(path + "2");
        var whole = File.ReadAllBytes(path);
        // The entries were added in opposite orders, so the bytes must not depend on the order of
        // Add.
        Assert.Equal(whole, File.ReadAllBytes(path + "2"));

        using (var bundle = Bundle.Open(path))
        {
            Assert.Equal(5000, bundle.Load<TextAsset>("log")!.Bytes.Length);
            Assert.Equal(new Bounds(Vector3.Zero, new Vector3(1, 1, 0)), bundle.Load<Mesh>("sail")!.Bounds);
            // A name that exists under another kind gives null, just like an unknown name.
            Assert.Null(bundle.Load<Mesh>("log"));
            Assert.Null(bundle.Load<TextAsset>("nothing"));
        }
        // Tries the empty file and then every seventh length. The cut must be noticed by Open
        // itself, before anything is loaded.
        for (var length = 0; length < whole.Length; length += 7)
        {
            File.WriteAllBytes(path, whole[..length]);
            Assert.Throws<InvalidDataException>(() => Bundle.Open(path));
        }
    }

    [Fact]
    public void Preferences_keep_kinds_apart_and_the_changes_of_another_client()
    {
        Preferences.Set("volume", 0.1f);
        Preferences.Set("count", 1);
        Preferences.Set("name", "Anne \"Bonny\"\n");
        Preferences.Flush();
        Preferences.Reset();
        // "volume" was set as a float, so asking for it as an int gives the default 0.
        Assert.Equal(
            (0.1f, 0, 1, "Anne \"Bonny\"\n"),
            (Preferences.GetFloat("volume"), Preferences.GetInt("volume"), Preferences.GetInt("count"), Preferences.GetString("name"))
        );

        // Another process changed one value meanwhile; this one changes another and deletes a third.
        var file = Path.Combine(folder, "preferences.json");
        // The file marks an int with the letter i, so this turns the stored count from 1 to 2
        // behind the back of the loaded values. Flush must write its own changes into the file as
        // it now stands, not its old copy.
        File.WriteAllText(file, File.ReadAllText(file).Replace("i1", "i2"));
        Preferences.Set("volume", 0.5f);
        Preferences.Delete("name");
        Preferences.Flush();
        Preferences.Reset();
        Assert.Equal((0.5f, 2, false), (Preferences.GetFloat("volume"), Preferences.GetInt("count"), Preferences.Has("name")));
    }

    [Fact]
    public void Preferences_leave_out_what_is_no_value_and_keep_the_rest()
    {
        // In turn: null, an int beyond 32 bits, a float out of range, an empty text, a bare number
        // and an unknown kind letter. Of the two counts the later one wins.
        File.WriteAllText(
            Path.Combine(folder, "preferences.json"),
            """{"a": null, "b": "i99999999999", "c": "f1e99", "d": "", "e": 7, "f": "x1", "count": "i1", "count": "i2", "name": "s"}"""
        );
        Assert.All("abcdef", static key => Assert.False(Preferences.Has(key.ToString()), $"{key} was read"));
        Assert.Equal((2, true), (Preferences.GetInt("count"), Preferences.Has("name")));
        // The JSON as a whole is valid, so bad entries are skipped and the file is not set aside.
        Assert.Empty(Directory.GetFiles(folder, "*.unreadable"));
    }

    [Fact]
    public void Preferences_that_another_program_holds_stop_nobody_and_are_kept()
    {
        var file = Path.Combine(folder, "preferences.json");
        File.WriteAllText(file, """{"count": "i1"}""");
        // FileShare.None keeps others out while Set runs. Set must not throw, and the stored count
        // must survive the Flush that follows the release.
        using (new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Preferences.Set("volume", 0.5f);
        Preferences.Flush();
        Preferences.Reset();
        Assert.Equal((1, 0.5f), (Preferences.GetInt("count"), Preferences.GetFloat("volume")));
    }

    [Fact]
    public void An_unreadable_file_is_set_aside_before_anything_is_written()
    {
        // Cut off inside a string, so the whole document fails to parse.
        File.WriteAllText(Path.Combine(folder, "preferences.json"), "{\"volume\": \"f0.");
        Preferences.Set("count", 1);
        Preferences.Flush();
        Assert.Equal("{\"volume\": \"f0.", File.ReadAllText(Directory.GetFiles(folder, "*.unreadable").Single()));
    }

    [Fact]
    public void The_server_folder_is_found_above_the_data_folder()
    {
        var data = Folders.Data;
        try
        {
            // None of the folders exists yet, so Server falls back to the one three levels above
            // Data. Below, a folder with just data counts as OtherServer; adding config makes it
            // the Server.
            Folders.Data = Path.Combine(folder, "out/game/Data");
            Assert.Equal(Path.Combine(folder, "Server"), Folders.Server);
            Directory.CreateDirectory(Path.Combine(folder, "out/Server/data"));
            Assert.Equal(Path.Combine(folder, "out/Server"), Folders.OtherServer);
            Directory.CreateDirectory(Path.Combine(folder, "out/Server/config"));
            Assert.Equal(Path.Combine(folder, "out/Server"), Folders.Server);
            Assert.Null(Folders.OtherServer);
            Directory.CreateDirectory(Path.Combine(folder, "Server/data"));
            Assert.Equal(Path.Combine(folder, "Server"), Folders.OtherServer);
        }
        finally
        {
            Folders.Data = data;
        }
    }
}
