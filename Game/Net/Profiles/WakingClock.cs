using System.Diagnostics;

namespace Harrowdeep.Net.Profiles;

/// Real seconds without those in which this process stood still: nobody could reach it then, so nobody was silent.
sealed class WakingClock : IDisposable
{
    const int TickMs = 250;

    /// Longer between two ticks is no delay any more.
    const double LongestTick = 2;

    readonly Lock gate = new();
    readonly Timer timer;
    long tickedAt = Stopwatch.GetTimestamp();
    double missed;

    public WakingClock() => timer = new Timer(_ => Tick(), null, TickMs, TickMs);

    public double Now => Clock.Real - Tick();

    public void Dispose() => timer.Dispose();

    /// Answers what was missed. Whoever asks first after a standstill finds it out.
    double Tick()
    {
        lock (gate)
        {
            var since = Stopwatch.GetElapsedTime(tickedAt).TotalSeconds;
            tickedAt = Stopwatch.GetTimestamp();
            if (since > LongestTick)
                missed += since - LongestTick;
            return missed;
        }
    }
}
