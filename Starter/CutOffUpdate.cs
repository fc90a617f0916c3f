using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Harrowdeep.Starter;

/// An update that was cut off leaves a game that is half old, half new, and may not get as far as updating itself again.
/// What was replaced still lies beside it and comes back before anything of the game is loaded: this asks the platform alone.
public static class CutOffUpdate
{
    const double LongestStep = 60; // seconds; the script writes its mark anew with every step
    const int Pause = 200,
        Tries = 50;

    /// True when the game was half new and is whole again: a new process can play it.
    public static bool Undo(string game)
    {
        var update = Path.Combine(game, "_update");
        if (!IsCutOff(update))
            return false;
        for (var tries = 1; ; Thread.Sleep(Pause))
        {
            try
            {
                // In this order: a script that has just ended has left nothing to undo.
                var isAtWork = IsAtWork(game, update);
                if (!IsCutOff(update))
                    return true;
                if (!isAtWork)
                    BringBack(game, update);
            }
            // Another start of the game is at it, or a scanner holds a file.
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (tries++ < Tries)
                    continue;
                Console.Error.WriteLine($"An update was cut off and can't be undone: {e.Message}");
                return false;
            }
        }
    }

    /// The version is put last.
    static bool IsCutOff(string update) => File.Exists(Path.Combine(update, "new/version.json")) && Replaced(update).Length > 0;

    static string[] Replaced(string update) =>
        Path.Combine(update, "old") is var old && Directory.Exists(old) ? Directory.GetFiles(old, "*", SearchOption.AllDirectories) : [];

    /// The script leaves a note when it has given up. Its mark says which process it is; those of older games don't.
    static bool IsAtWork(string game, string update)
    {
        var mark = Path.Combine(update, "_begun");
        return !File.Exists(Path.Combine(game, "_update_failed"))
            && Math.Abs((DateTime.UtcNow - File.GetLastWriteTimeUtc(mark)).TotalSeconds) < LongestStep
            && (!int.TryParse(File.ReadAllText(mark), out var script) || Array.Exists(Process.GetProcesses(), p => p.Id == script));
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
            var (kept, path) = (Path.Combine(old, file), Path.Combine(game, file));
            // Windows lets nobody overwrite what is in use, but move it.
            if (OperatingSystem.IsWindows() && File.Exists(path))
                File.Replace(kept, path, Path.Combine(update, "new", file), ignoreMetadataErrors: true);
            else
                File.Move(kept, path, overwrite: true);
        }
        File.Delete(Path.Combine(update, "_begun"));
        Directory.Delete(old, recursive: true); // one file under two names is still there
    }

    /// The old game, under the same process where the system can do that: whoever runs it as a service watches and ends that one.
    public static int StartAnew(string[] arguments)
    {
        var program = Environment.ProcessPath!;
        if (!OperatingSystem.IsWindows())
            _ = Become(program, [program, .. arguments, null]);
        using var anew = Process.Start(new ProcessStartInfo(program, arguments))!;
        anew.WaitForExit();
        return anew.ExitCode;
    }

    [DllImport("libc", EntryPoint = "execv")]
    static extern int Become(string program, string?[] arguments);
}
