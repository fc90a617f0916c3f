using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Harrowdeep.Engine;

/// The running program: its role's basic facts, the frame loop, and an orderly end.
public static class App
{
    const double LongestFlush = 15,
        LongestFlushOnClosing = 4;

    static readonly List<(string What, Func<bool> IsDone)> pending = [];
    static readonly ManualResetEventSlim ended = new();
    static bool installed;

    /// No window, no graphics, no sound: the sea server and the profile service.
    public static bool Headless { get; set; } = CommandLine.Has("--headless") || CommandLine.Has("--profile-service");

    /// Frames a second to keep below; 0 means as many as possible.
    public static int FrameCap { get; set; } = 60;

    /// Of the program with what it was shipped with; its end tells when it was built.
    public static string Version { get; set; } = "";

    public static bool IsQuitting { get; private set; }

    /// How long quitting waits for files and messages that are still on their way. Windows ends a process 5 s after its console was closed.
    public static double QuitsWithin { get; private set; } = LongestFlush;

    public static int ExitCode { get; private set; }

    /// Raised once, when quitting begins and everything still works.
    public static event Action? Quitting;

    /// Raised at the very end, when nothing more is waited for: window and sound close.
    internal static event Action? Ended;

    /// Keeps the pace while the display does not; 0 when it does.
    internal static int UnseenCap { get; set; }

    /// Asks the program to end after this frame. The first exit code other than 0 stands.
    public static void Quit(int exitCode = 0)
    {
        if (ExitCode == 0)
            ExitCode = exitCode;
        IsQuitting = true;
    }

    /// Quitting waits until this answers true (bounded), so that nothing begun is lost.
    public static void FinishBeforeExit(string what, Func<bool> isDone) => pending.Add((what, isDone));

    /// Prepares the calling thread as the main one. Run calls it; tests that step frames themselves call it too.
    public static void Install()
    {
        MainThread.Claim();
        (IsQuitting, ExitCode) = (false, 0);
        if (installed)
            return;
        installed = true;
        TaskScheduler.UnobservedTaskException += static (_, e) => Guard.Report("Unwatched work", e.Exception);
        Loop.Install();
    }

    /// Runs frames until somebody quits; answers the exit code.
    public static int Run(Action start)
    {
        Install();
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, OnSignal);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, OnSignal);
        using var fineSleep = Headless && OperatingSystem.IsWindows() ? new FineSleep() : null;
        using var steadyConsole = Headless && OperatingSystem.IsWindows() ? new SteadyConsole() : null;
        if (OperatingSystem.IsWindows())
            SessionEnd.Watch(QuitInHaste);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, OnSignal);
        start();
        while (!IsQuitting)
        {
            var began = Stopwatch.GetTimestamp();
            Loop.Frame();
            Pace(began);
        }
        Guard.Raise(Quitting);
        Flush();
        Preferences.Flush();
        Guard.Raise(Ended);
        ended.Set();
        return ExitCode;
    }

    static void OnSignal(PosixSignalContext signal)
    {
        signal.Cancel = true; // the loop ends by itself, with everything written
        if (OperatingSystem.IsWindows() && signal.Signal is PosixSignal.SIGHUP or PosixSignal.SIGTERM)
        {
            QuitInHaste();
            return;
        }
        MainThread.Post(() => Quit());
        if (!Headless)
            _ = EndStuckFrame();
    }

    /// Windows ends a process whose console was closed, or which outlives the session, as soon as this returns.
    static void QuitInHaste()
    {
        QuitsWithin = LongestFlushOnClosing;
        MainThread.Post(() => Quit());
        ended.Wait();
    }

    /// A frame that waits for the display never ends once the window system is gone, as after logging out.
    static async Task EndStuckFrame()
    {
        while (!ended.IsSet)
        {
            var frame = Clock.Frame;
            await Task.Delay(TimeSpan.FromSeconds(LongestFlush)).ConfigureAwait(false);
            if (Clock.Frame == frame && !ended.IsSet)
                Environment.Exit(1);
        }
    }

    static void Flush()
    {
        var until = Clock.Real + QuitsWithin;
        while (StillPending() is { } what)
        {
            if (Clock.Real > until)
            {
                Log.Error($"Quit without waiting any longer for {what}");
                return;
            }
            Loop.Frame();
            Thread.Sleep(2);
        }
    }

    /// All are asked in every frame: some begin their farewell only then.
    static string? StillPending()
    {
        string? first = null;
        foreach (var (what, isDone) in pending)
            if (!isDone())
                first ??= what;
        return first;
    }

    static void Pace(long began)
    {
        var cap = FrameCap > 0 ? FrameCap : UnseenCap;
        if (cap <= 0)
            return;
        var left = 1000.0 / cap - Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        if (left <= 0)
            return;
        // Sleeping is exact to about a millisecond: sleep the whole ones, spin the rest away only on clients.
        if (left >= 1)
            Thread.Sleep((int)left);
        if (!Headless)
            while (1000.0 / cap > Stopwatch.GetElapsedTime(began).TotalMilliseconds)
                Thread.SpinWait(40);
    }
}
