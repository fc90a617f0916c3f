/*
 * Measures frame rate, frame times, stalls and processor use from the frame lengths, in seconds,
 * that Count is given once a frame. Count adds them up until two seconds are full, then Close
 * turns the sums into the public figures and starts afresh. Until the first window closes, Fps and
 * FrameMs show their starting values.
 */
namespace Harrowdeep.Operations;

/// How fast this process is, over the last two seconds or so.
sealed class FrameWatch
{
    const double Window = 2,
        Stall = 0.1,
        WarmUp = 20;

    readonly double startedAt = Clock.Real;
    TimeSpan usedBefore = Environment.CpuUsage.TotalTime;
    double measuredAt = Clock.Real;
    double seconds,
        longest;
    int frames;

    public double Uptime => Clock.Real - startedAt;
    public float Fps { get; private set; } = 60;
    public float FrameMs { get; private set; } = 16;
    public float LongestMs { get; private set; }

    /// Of one core.
    public float CpuPercent { get; private set; }

    /// Frames that held everybody up.
    public int Stalls { get; private set; }

    public void Count(double frame)
    {
        frames++;
        seconds += frame;
        longest = Math.Max(longest, frame);
        if (frame > Stall && Uptime > WarmUp)
            Stalls++;
        if (seconds >= Window)
            Close();
    }

    void Close()
    {
        Fps = (float)(frames / seconds);
        FrameMs = (float)(seconds * 1000 / frames);
        LongestMs = (float)(longest * 1000);
        seconds = longest = frames = 0;
        var (used, now) = (Environment.CpuUsage.TotalTime, Clock.Real);
        // Processor time over real time: 1 s used in 2 s is 50, and two busy cores give 200. After
        // a shorter gap the old figure stays.
        if (now - measuredAt > 0.1)
            CpuPercent = (float)((used - usedBefore).TotalSeconds / (now - measuredAt) * 100);
        usedBefore = used;
        measuredAt = now;
    }
}
