namespace Harrowdeep.Engine;

/// The time of day, but a jump counts only when it has lasted; until then time runs on as before. The first reading counts.
sealed class SettledClock(IClockSource source)
{
    const double Jump = 60,
        Trial = 3600;

    readonly Lock gate = new();
    DateTime? start; // the time of day at the source's second 0
    DateTime doubted; // the same, as it has been since the jump
    double doubtedSince = double.NaN;

    public DateTime Utc
    {
        get
        {
            lock (gate)
            {
                var now = source.Seconds;
                var said = source.Utc.AddSeconds(-now);
                if (start is not { } before || !IsJump(before, said) || HasLasted(said, now))
                {
                    start = said;
                    doubtedSince = double.NaN;
                }
                return start.Value.AddSeconds(now);
            }
        }
    }

    bool HasLasted(DateTime said, double now)
    {
        if (double.IsNaN(doubtedSince) || IsJump(doubted, said))
            (doubted, doubtedSince) = (said, now);
        return now - doubtedSince >= Trial;
    }

    static bool IsJump(DateTime from, DateTime to) => Math.Abs((to - from).TotalSeconds) > Jump;
}
