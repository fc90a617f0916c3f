using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Harrowdeep.Engine;

/// While it lasts, Windows wakes this process to the millisecond, not every 15.6 ms: a server would make half its frames.
[SupportedOSPlatform("windows")]
sealed partial class FineSleep : IDisposable
{
    const uint Milliseconds = 1;

    public FineSleep() => Begin(Milliseconds);

    public void Dispose() => End(Milliseconds);

    [LibraryImport("winmm", EntryPoint = "timeBeginPeriod")]
    private static partial uint Begin(uint period);

    [LibraryImport("winmm", EntryPoint = "timeEndPeriod")]
    private static partial uint End(uint period);
}
