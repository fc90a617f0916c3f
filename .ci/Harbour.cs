// Windows' part of play.cmd: profile service, sea server and a client. All end with the client, the sea server first, because it saves
// its captains with the profile service.
using System.Diagnostics;
using System.Runtime.InteropServices;

const int LongestSaveMs = 30_000;

var game = Path.GetFullPath("out/game/Harrowdeep.exe");
var logs = Directory.CreateDirectory("out/logs").FullName;
Process? profile = null,
    sea = null,
    client = null;
var closing = new Lock();
var isClosing = false;

// A second harbour would write over this one's logs.
using var onlyOne = TakeLogs();
if (onlyOne == null)
{
    Console.WriteLine("The game runs already: play client joins it.");
    return 1;
}

// Ctrl+C ends the client, and with it all. A closed window leaves some seconds: all are told, and save by themselves.
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, signal =>
{
    signal.Cancel = true;
    EndClient();
});
using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, _ =>
{
    Close();
    EndClient();
});

Console.WriteLine("Opening the harbour: profile service and sea server");
try
{
    profile = Open("profile", "--profile-service", "Profile service ready");
    sea = profile == null ? null : Open("server", "--headless", "Dedicated server map=");
    if (isClosing)
        return 0;
    if (sea == null)
    {
        Console.WriteLine("The harbour could not be opened: out\\logs tells more. If the game runs already, play client joins it.");
        return 1;
    }
    BringBack(sea);
    Console.WriteLine("Starting the game in a window of its own; all logs are in out\\logs");
    client = Start("client", "", static _ => { });
    if (isClosing) // since it was asked for the last time: there was no client to end yet
    {
        client.Kill();
        return 0;
    }
    client.WaitForExit();
    if (client.ExitCode != 0)
        Console.WriteLine("The game ended with an error: out\\logs\\client.log tells more");
    return client.ExitCode;
}
finally
{
    Console.WriteLine("Saving and closing the harbour");
    Close();
}

// play.cmd looks at that file too, before it builds.
FileStream? TakeLogs()
{
    try
    {
        return new FileStream(Path.Combine(logs, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    }
    catch (IOException)
    {
        return null;
    }
}

// As if its window were closed; without one yet it has nothing to keep.
void EndClient()
{
    if (client == null)
        Close();
    else if (!client.HasExited && !client.CloseMainWindow())
        client.Kill();
}

// The process once it says that it can be used; null when it ends before.
Process? Open(string name, string option, string ready)
{
    var isReady = new TaskCompletionSource();
    var process = Start(name, option, line =>
    {
        if (line.Contains(ready))
            isReady.TrySetResult();
    });
    if (Task.WaitAny(isReady.Task, process.WaitForExitAsync()) == 0)
        return process;
    process.WaitForExit();
    return null;
}

// An admin who restarts the sea server ends it with code 0.
void BringBack(Process server)
{
    server.EnableRaisingEvents = true;
    server.Exited += (_, _) =>
    {
        lock (closing)
            if (!isClosing && server.ExitCode == 0)
                BringBack(sea = Start("server", "--headless", static _ => { }, FileMode.Append));
    };
}

Process Start(string name, string option, Action<string> hear, FileMode mode = FileMode.Create)
{
    var file = new FileStream(Path.Combine(logs, name + ".log"), mode, FileAccess.Write, FileShare.ReadWrite);
    var log = TextWriter.Synchronized(new StreamWriter(file) { AutoFlush = true });
    var start = new ProcessStartInfo(game, option)
    {
        RedirectStandardOutput = true,
        RedirectStandardError = true,
        StandardOutputEncoding = System.Text.Encoding.UTF8,
        StandardErrorEncoding = System.Text.Encoding.UTF8,
        CreateNoWindow = true, // a console of its own, which gets no Ctrl+C meant for this one
    };
    var process = new Process { StartInfo = start };
    process.OutputDataReceived += (_, e) => Write(e.Data);
    process.ErrorDataReceived += (_, e) => Write(e.Data);
    process.Start();
    process.BeginOutputReadLine();
    process.BeginErrorReadLine();
    return process;

    void Write(string? line)
    {
        if (line == null)
            return;
        log.WriteLine(line);
        hear(line);
    }
}

void Close()
{
    lock (closing)
    {
        isClosing = true;
        foreach (var server in new[] { sea, profile })
            if (server is { HasExited: false })
            {
                if (!OtherConsole.PressCtrlC(server.Id))
                    server.Kill();
                server.WaitForExit(LongestSaveMs);
            }
    }
}

/// A program is asked to end by Ctrl+C in its own console: this one goes there for that moment.
static partial class OtherConsole
{
    const uint CtrlC = 0;

    public static bool PressCtrlC(int process)
    {
        Free();
        return Attach((uint)process) && Ignore(0, true) && Generate(CtrlC, 0);
    }

    [LibraryImport("kernel32", EntryPoint = "FreeConsole")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool Free();

    [LibraryImport("kernel32", EntryPoint = "AttachConsole")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool Attach(uint process);

    [LibraryImport("kernel32", EntryPoint = "SetConsoleCtrlHandler")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool Ignore(nint handler, [MarshalAs(UnmanagedType.Bool)] bool add);

    [LibraryImport("kernel32", EntryPoint = "GenerateConsoleCtrlEvent")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool Generate(uint what, uint group);
}
