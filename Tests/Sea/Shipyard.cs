using System.ComponentModel;
using System.Diagnostics;
using Harrowdeep.Packing;
using Harrowdeep.Tests.Game.Updates;

namespace Harrowdeep.Tests.Sea;

/// Packs what was built here, as an operator does, and serves it to installed games. Outside the work tree, whose own settings they would find.
sealed class Shipyard : IDisposable
{
    const string Secret = "a secret of this test";
    static readonly string[] lists = ["linux/hot.signed.json", "linux/manifest.signed.json", "linux/content3.signed.json"];

    readonly string folder = Directory.CreateTempSubdirectory("shipyard").FullName;

    public Shipyard()
    {
        var built = Path.Combine(SeaProcess.Repository, "out/game");
        Link(Path.Combine(built, "Data/hot"), "out/game/Data/hot");
        // This machine's runtime serves; the packing command brings one for players.
        var game = Directory.CreateDirectory(Path.Combine(folder, "out/pack/linux-x64/game")).FullName;
        foreach (var file in Directory.GetFiles(built).Where(static f => !f.Contains("Harrowdeep.Content")))
            File.CreateSymbolicLink(Path.Combine(game, Path.GetFileName(file)), file);
        foreach (var library in Directory.GetFiles(Path.Combine(built, "runtimes/linux-x64/native")))
            File.CreateSymbolicLink(Path.Combine(game, Path.GetFileName(library)), library);
        File.WriteAllBytes(
            Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "out/pack/win-x64/game")).FullName, "Harrowdeep.exe"),
            new byte[256]
        );
        Directory.CreateDirectory(Config);
        Host.Folder = Path.Combine(folder, "out/release/patch");
    }

    public TestHost Host { get; } = new();

    /// The player's folder of the first release.
    public string Installed => Path.Combine(folder, "installed");
    public string Persistent => Path.Combine(folder, "player");

    /// The signed lists of the newest release: its own, the whole game's, the content's.
    public byte[][] Lists => [.. lists.Select(list => File.ReadAllBytes(Path.Combine(Host.Folder!, list)))];

    string Config => Path.Combine(folder, "Server/config");

    /// Releases differ in what their realm is called.
    public void Pack(string stamp, bool isInstalled = false, bool hasNewEngine = false)
    {
        // Without a standing list of the whole game packing writes one, as for a changed engine.
        if (hasNewEngine)
            File.Delete(Path.Combine(Host.Folder!, lists[1]));
        File.WriteAllText(Path.Combine(Config, "patch.json"), Json.Write(new PatchConfig { url = Host.Address }));
        File.WriteAllText(Path.Combine(Config, "realms.json"), $$"""{"realms":[{"id":"a","name":"Sea of {{stamp}}"}]}""");
        new Release(folder, stamp, enciphers: false).Pack(Path.Combine(folder, "out/release"));
        if (!isInstalled)
            return;
        Directory.Move(Path.Combine(folder, "out/release/linux/Saltgrave"), Installed);
        var settings = Directory.CreateDirectory(Path.Combine(Installed, "Server/config")).FullName;
        File.WriteAllText(Path.Combine(settings, "profile.local.json"), $$"""{"secret":"{{Secret}}"}""");
    }

    /// A runtime of many files, every one of which changes with the text.
    public void BringRuntime(int files, string text)
    {
        for (var i = 0; i < files; i++)
            File.WriteAllText(Path.Combine(folder, $"out/pack/linux-x64/game/Runtime.{i}.dll"), $"{text} {i}");
    }

    public bool HasInstalled(string stamp) => File.ReadAllText(Path.Combine(Installed, InstalledVersion.File)).Contains(stamp);

    /// What installed files differ from the newest release's, or are missing.
    public string[] Broken()
    {
        var release = Path.Combine(folder, "out/release/linux/Saltgrave");
        return
        [
            .. Directory
                .GetFiles(release, "*", SearchOption.AllDirectories)
                .Select(file => Path.GetRelativePath(release, file))
                .Where(file =>
                    !File.Exists(Path.Combine(Installed, file))
                    || Digest.OfFile(Path.Combine(Installed, file)) != Digest.OfFile(Path.Combine(release, file))
                ),
        ];
    }

    public SeaProcess Start(string log, string? display, params string[] options) =>
        new([.. options, "--persistent-folder", Persistent], Path.Combine(folder, log), display, Path.Combine(Installed, "Harrowdeep"));

    /// What installed games get to see, whatever the newest release is.
    public void Publish(byte[][] given)
    {
        foreach (var (list, document) in lists.Zip(given))
            Host.Put(list, document);
    }

    /// Waits until a game that has replaced itself runs again, and ends it.
    public void Restarts(SeaProcess game, string says)
    {
        var until = DateTime.UtcNow.AddSeconds(120);
        while (!game.Log.Contains(says))
        {
            Assert.True(DateTime.UtcNow < until, $"\"{says}\" was not said:\n{game.Log}");
            Thread.Sleep(50);
        }
        EndRestarted();
    }

    /// Games that were started by an update's script.
    public void EndRestarted()
    {
        foreach (var process in Process.GetProcessesByName("Harrowdeep"))
            using (process)
                if (IsInstalled(process))
                    process.Kill();
    }

    bool IsInstalled(Process process)
    {
        try
        {
            return process.MainModule?.FileName == Path.Combine(Installed, "Harrowdeep");
        }
        catch (Exception e) when (e is Win32Exception or InvalidOperationException)
        {
            return false;
        } // another run's, which has just ended
    }

    public void Dispose()
    {
        Host.Dispose();
        Directory.Delete(folder, true);
    }

    void Link(string to, string at)
    {
        var path = Path.Combine(folder, at);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        Directory.CreateSymbolicLink(path, to);
    }
}
