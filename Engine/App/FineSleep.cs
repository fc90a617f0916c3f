using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Harrowdeep.Engine;

/// While it lasts, Windows wakes this process to the millisecond, not every 15.6 ms: a server would make half its frames.
[SupportedOSPlatform("windows")]
sealed partial class FineSleep : IDisposable
{
    const uint Milliseconds = 1;
    const int PowerThrottling = 4;
    const uint Version = 1,
        IgnoreTimers = 4,
        Never = 0;

    public FineSleep()
    {
        // Since Windows 11 it doesn't for programs that nobody sees, unless they ask for that too. Older ones refuse, and need it not.
        Set(-1, PowerThrottling, [Version, IgnoreTimers, Never], 3 * sizeof(uint));
        Begin(Milliseconds);
    }

    public void Dispose() => End(Milliseconds);

    [LibraryImport("winmm", EntryPoint = "timeBeginPeriod")]
    private static partial uint Begin(uint period);

    [LibraryImport("winmm", EntryPoint = "timeEndPeriod")]
    private static partial uint End(uint period);

    [LibraryImport("kernel32", EntryPoint = "SetProcessInformation")]
    private static partial int Set(nint thisProcess, int kind, ReadOnlySpan<uint> wanted, int size);
}
