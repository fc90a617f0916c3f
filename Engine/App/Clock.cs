using System.Diagnostics;

namespace Harrowdeep.Engine;

/// All time of the process. Tests put a clock of their own in place and step it.
public static class Clock
{
    /// A slow frame still counts whole up to this, so that game time keeps up with real time on slow machines.
    public const double LongestFrame = 1.0;

    static IClockSource source = new SystemClock();
    static SettledClock settled = new(source);
    static double frameStart;

    public static IClockSource Source
    {
        get => source;
        set
        {
            source = value;
            settled = new SettledClock(value);
            frameStart = value.Seconds;
        }
    }

    /// Real seconds since the process started, at this moment.
    public static double Real => source.Seconds;

    /// Real seconds at the start of this frame.
    public static double Unscaled { get; private set; }

    /// Game seconds at the start of this frame.
    public static double Time { get; private set; }

    /// Game seconds since the last frame.
    public static float Delta { get; private set; }

    /// Real seconds since the last frame, capped like game time.
    public static float UnscaledDelta { get; private set; }

    public static double Scale { get; set; } = 1;
    public static long Frame { get; private set; }

    public static DateTime Utc => source.Utc;
    public static long UnixMs => new DateTimeOffset(source.Utc).ToUnixTimeMilliseconds();
    public static long Unix => new DateTimeOffset(source.Utc).ToUnixTimeSeconds();

    /// The time for whatever expires, begins anew or is deleted: a clock that is wrong for a moment does not move it.
    public static DateTime SettledUtc => settled.Utc;
    public static DateTime SettledLocal => TimeZoneInfo.ConvertTimeFromUtc(settled.Utc, source.Zone);
    public static long SettledUnix => new DateTimeOffset(settled.Utc).ToUnixTimeSeconds();
    public static long SettledUnixMs => new DateTimeOffset(settled.Utc).ToUnixTimeMilliseconds();

    /// When a date begins here: the day on which clocks change has 23 hours, or 25.
    public static DateTime UtcOfMidnight(DateTime date)
    {
        var midnight = DateTime.SpecifyKind(date.Date, DateTimeKind.Unspecified);
        var offset = source.Zone.IsAmbiguousTime(midnight)
            ? source.Zone.GetAmbiguousTimeOffsets(midnight).Max()
            : source.Zone.GetUtcOffset(midnight);
        return DateTime.SpecifyKind(midnight - offset, DateTimeKind.Utc);
    }

    internal static void NextFrame()
    {
        var now = source.Seconds;
        var step = Math.Clamp(now - frameStart, 0, LongestFrame);
        frameStart = now;
        Unscaled = now;
        UnscaledDelta = (float)step;
        Delta = (float)(step * Scale);
        Time += step * Scale;
        Frame++;
    }
}

public interface IClockSource
{
    double Seconds { get; }
    DateTime Utc { get; }
    TimeZoneInfo Zone { get; }
}

sealed class SystemClock : IClockSource
{
    readonly long start = Stopwatch.GetTimestamp();

    public double Seconds => Stopwatch.GetElapsedTime(start).TotalSeconds;
    public DateTime Utc => DateTime.UtcNow;
    public TimeZoneInfo Zone => TimeZoneInfo.Local;
}

/// A clock that moves only when told.
public sealed class ManualClock(DateTime utc) : IClockSource
{
    readonly DateTime start = DateTime.SpecifyKind(utc, DateTimeKind.Utc);

    public double Seconds { get; private set; }

    /// How far the time of day is wrong.
    public TimeSpan Error { get; set; }

    public DateTime Utc => start.AddSeconds(Seconds) + Error;
    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

    public void Step(double seconds) => Seconds += seconds;
}
