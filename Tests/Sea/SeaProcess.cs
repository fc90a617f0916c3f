using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Harrowdeep.Tests.Sea;

/// A real process of the game with folders of its own; ended with the test.
sealed partial class SeaProcess : IDisposable
{
    const int SIGTERM = 15,
        SIGSTOP = 19,
        SIGCONT = 18,
        CoreSize = 4;
    const int LastWordsMs = 5000; // what an ended process has said may still be on its way
    const string LoadFile = "/proc/loadavg";

    readonly Process process;
    readonly Stopwatch age;
    readonly List<string> lines = [],
        errors = [];
    readonly string persistent = Directory.CreateTempSubdirectory("harrowdeep").FullName;
    readonly StreamWriter? file;
    bool isDisposed;

    public SeaProcess(params string[] arguments)
        : this(arguments, null) { }

    /// Its log goes into a file too; a client needs a display.
    public SeaProcess(string[] arguments, string? logFile, string? display = null, string? program = null, string? recording = null)
    {
        if (logFile != null)
            file = new StreamWriter(logFile, append: true) { AutoFlush = true };
        var start = new ProcessStartInfo(
            program ?? Path.Combine(Repository, "out/game/Harrowdeep"),
            [.. arguments, "--persistent-folder", persistent]
        )
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            RedirectStandardInput = true,
        };
        // One that dies leaves its memory there, beside its log.
        if (logFile != null)
            start.WorkingDirectory = Path.GetDirectoryName(logFile);
        if (display != null)
        {
            start.Environment["DISPLAY"] = display;
            // Whatever breaks the heap ends a client on the spot. The runtime's own dumps would wait for that heap for ever.
            start.Environment["LD_PRELOAD"] = "libc_malloc_debug.so.0";
            start.Environment["MALLOC_CHECK_"] = "3";
            // The window library would fork to look for a desktop's bus, and the child can inherit a heap that another thread has locked.
            start.Environment["DBUS_SESSION_BUS_ADDRESS"] = "disabled:";
        }
        start.Environment["XDG_DATA_HOME"] = persistent; // a game that starts itself again does so without options
        start.Environment["SDL_AUDIO_DRIVER"] = recording == null ? "dummy" : "disk";
        start.Environment["SDL_AUDIO_DISK_OUTPUT_FILE"] = recording;
        // Without a graphics card the game's own thread draws: a thread of the software renderer writes to fences that are freed already.
        start.Environment["LP_NUM_THREADS"] = "0";
        process = new Process { StartInfo = start };
        process.OutputDataReceived += (_, e) => Hear(e.Data, false);
        process.ErrorDataReceived += (_, e) => Hear(e.Data, true);
        process.Start();
        age = Stopwatch.StartNew();
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
    }

    static SeaProcess()
    {
        ReadOnlySpan<ulong> unlimited = [ulong.MaxValue, ulong.MaxValue];
        if (!OperatingSystem.IsWindows())
            _ = SetLimit(CoreSize, unlimited);
    }

    public static string Repository { get; } = FindRepository();

    /// How many times longer than usual a run may take while other work has the processors.
    public static double Patience =>
        File.Exists(LoadFile)
            ? Math.Clamp(
                double.Parse(File.ReadAllText(LoadFile).Split(' ')[0], CultureInfo.InvariantCulture) / Environment.ProcessorCount,
                1,
                4
            )
            : 1;

    public string Log
    {
        get
        {
            lock (lines)
                return string.Join('\n', lines);
        }
    }

    /// What the game itself calls an error.
    public string[] Errors
    {
        get
        {
            lock (lines)
                return [.. errors];
        }
    }

    /// What the process has mapped into its memory, libraries among it.
    public string[] MappedFiles =>
        [.. File.ReadLines($"/proc/{process.Id}/maps").Select(l => l.Split(' ')[^1]).Where(f => f.StartsWith('/')).Distinct()];

    public double Megabytes
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64 / 1048576.0;
        }
    }

    public double CpuSeconds
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime.TotalSeconds;
        }
    }

    /// Waits for a log line that contains the text; the seconds since the process was started.
    public double Says(string text, double within = 30)
    {
        var until = DateTime.UtcNow.AddSeconds(within * Patience);
        while (!Log.Contains(text))
        {
            var isOver = process.HasExited;
            Thread.Sleep(isOver ? LastWordsMs : 5);
            Assert.True(DateTime.UtcNow < until && (!isOver || Log.Contains(text)), $"\"{text}\" was not said:\n{Log}");
        }
        return age.Elapsed.TotalSeconds;
    }

    /// Asks it to end, as an operator does; its exit code.
    public int Ends(double within = 20)
    {
        _ = Kill(process.Id, SIGTERM);
        Assert.True(process.WaitForExit(TimeSpan.FromSeconds(within)), $"The process did not end:\n{Log}");
        return process.ExitCode;
    }

    /// It stands still, its sockets stay open.
    public void Freeze() => _ = Kill(process.Id, SIGSTOP);

    public void Thaw() => _ = Kill(process.Id, SIGCONT);

    /// Waits for it to end by itself; its exit code, or null when it has not.
    public int? Ended(double within)
    {
        if (!process.WaitForExit(TimeSpan.FromSeconds(within)))
            return null;
        process.WaitForExit(); // until its last words are heard
        return process.ExitCode;
    }

    public void Dispose()
    {
        if (isDisposed)
            return;
        isDisposed = true;
        if (!process.HasExited)
            process.Kill();
        process.WaitForExit();
        process.Dispose();
        file?.Dispose();
        Directory.Delete(persistent, true);
    }

    void Hear(string? line, bool isError)
    {
        if (line == null)
            return;
        lock (lines)
        {
            lines.Add(line);
            if (isError && line.StartsWith("[Harrowdeep] ", StringComparison.Ordinal))
                errors.Add(line);
            file?.WriteLine($"{DateTime.UtcNow:HH:mm:ss.f} {line}");
        }
    }

    static string FindRepository()
    {
        var at = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(at, "Harrowdeep.slnx")))
            at = Path.GetDirectoryName(at)!;
        return at;
    }

    [LibraryImport("libc", EntryPoint = "setrlimit")]
    private static partial int SetLimit(int what, ReadOnlySpan<ulong> softAndHard);

    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int Kill(int process, int signal);
}
