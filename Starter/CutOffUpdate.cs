using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Harrowdeep.Starter;

/// An update that was cut off leaves a game that is half old, half new, and may not get as far as updating itself again.
/// What was replaced still lies beside it and comes back before anything of the game is loaded: this asks the platform alone.
public static class CutOffUpdate
{
    /// What became of an update that this start has found.
    public enum Ending
    {
        None,
        Undone, // a new process can play the old game
        Ended, // without us: its script starts the game itself
    }

    // Seconds; the script writes its mark anew with every step. It may copy a whole game to a slow disk; older scripts did less at a time.
    const double LongestStep = 600,
        LongestOfOlder = 20;
    const int Pause = 200,
        Tries = 50;

    /// Waits while the script is at work, and undoes what it leaves unfinished.
    public static Ending Undo(string game)
    {
        var update = Path.Combine(game, "_update");
        var ending = Ending.None;
        for (var tries = 1; ; Thread.Sleep(Pause))
        {
            try
            {
                // In this order: a script that has just ended has left nothing to undo.
                if (IsAtWork(game, update))
                {
                    ending = Ending.Ended;
                    continue;
                }
                if (!IsUnfinished(game, update))
                    return ending;
                ending = Ending.Undone;
                BringBack(game, update);
            }
            // Another start of the game is at it, or a scanner holds a file.
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (tries++ < Tries)
                    continue;
                Console.Error.WriteLine($"An update was cut off and can't be undone: {e.Message}");
                return Ending.None;
            }
        }
    }

    static bool IsUnfinished(string game, string update) => LacksVersion(update) && (HasBegun(game, update) || Replaced(update).Length > 0);

    /// The version is put last.
    static bool LacksVersion(string update) => File.Exists(Path.Combine(update, "new/version.json"));

    /// The script leaves a note when it has given up.
    static bool HasBegun(string game, string update) =>
        File.Exists(Path.Combine(update, "_begun")) && !File.Exists(Path.Combine(game, "_update_failed"));

    static string[] Replaced(string update) =>
        Path.Combine(update, "old") is var old && Directory.Exists(old) ? Directory.GetFiles(old, "*", SearchOption.AllDirectories) : [];

    /// The mark says which process the script is, those of older games don't. Another program may have that number by now.
    static bool IsAtWork(string game, string update)
    {
        if (!HasBegun(game, update))
            return false;
        // There the script ends only after it has started the new game, which must not take itself for a second one.
        if (OperatingSystem.IsWindows() && !LacksVersion(update))
            return false;
        var mark = Path.Combine(update, "_begun");
        var age = Math.Abs((DateTime.UtcNow - File.GetLastWriteTimeUtc(mark)).TotalSeconds);
        if (!int.TryParse(File.ReadAllText(mark), out var script))
            return age < LongestOfOlder;
        var shells = Process.GetProcessesByName(OperatingSystem.IsWindows() ? "powershell" : "sh");
        return age < LongestStep && Array.Exists(shells, shell => shell.Id == script);
    }

    static void BringBack(string game, string update)
    {
        using var onlyOne = new FileStream(Path.Combine(update, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        var old = Path.Combine(update, "old");
        // This starter goes last: the one before may not know how to go on.
        foreach (
            var file in Replaced(update).Select(file => Path.GetRelativePath(old, file)).OrderBy(static file => file == "Harrowdeep.dll")
        )
        {
            var (kept, path, fresh) = (Path.Combine(old, file), Path.Combine(game, file), Path.Combine(update, "new", file));
            // Never replaced. What older games have kept may be half a copy.
            if (File.Exists(path) && File.Exists(fresh))
                continue;
            // Windows lets nobody overwrite what is in use, but move it.
            if (OperatingSystem.IsWindows() && File.Exists(path))
                File.Replace(kept, path, fresh, ignoreMetadataErrors: true);
            else
                File.Move(kept, path, overwrite: true);
        }
        File.Delete(Path.Combine(update, "_begun"));
        if (Directory.Exists(old))
            Directory.Delete(old, recursive: true);
    }

    /// The old game, under the same process where the system can do that: whoever runs it as a service watches and ends that one.
    public static int StartAnew(string program, string[] arguments)
    {
        if (!OperatingSystem.IsWindows())
            _ = Become(program, [program, .. arguments, null]);
        using var anew = Process.Start(new ProcessStartInfo(program, arguments))!;
        anew.WaitForExit();
        return anew.ExitCode;
    }

    [DllImport("libc", EntryPoint = "execv")]
    static extern int Become(string program, string?[] arguments);
}
