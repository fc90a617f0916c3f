namespace Harrowdeep.Engine;

/// The server's clock as a client knows it. It follows smoothly; only a gross error makes it jump.
sealed class NetClock
{
    const double FirstQuestions = 10;
    const double QuickPause = 0.1;
    const double Pause = 1;
    const double JumpAbove = 0.5;
    const double LargestCorrection = 0.05; // seconds a second
    const double LatestUnix = 253402300799; // the end of the year 9999

    readonly (double RoundTrip, double Offset)[] samples = new (double, double)[16];
    int count;
    int asked;
    double nextQuestion;
    double target;
    double offset;
    double now;
    double unixAhead;

    public double Time => now + offset;

    /// The server's time of day; a player's own clock may be wrong.
    public DateTime Utc => DateTime.UnixEpoch.AddSeconds(Math.Clamp(Time + unixAhead, 0, LatestUnix));
    public double RoundTrip { get; private set; }

    public void Start(double serverTime, double serverUnix)
    {
        count = asked = 0;
        nextQuestion = 0;
        now = Clock.Real;
        target = offset = serverTime - now;
        unixAhead = serverUnix - serverTime;
    }

    /// Every frame. True when it is time to ask the server again.
    public bool Advance()
    {
        var last = now;
        now = Clock.Real;
        var most = (now - last) * LargestCorrection;
        offset += Math.Clamp(target - offset, -most, most);
        if (now < nextQuestion)
            return false;
        nextQuestion = now + (asked++ < FirstQuestions ? QuickPause : Pause);
        return true;
    }

    /// The quickest of the last answers is the most exact one: it waited least for a frame on either side.
    public void Answer(double askedAt, double serverTime, double serverUnix)
    {
        var received = Clock.Real;
        if (!(askedAt <= received) || !double.IsFinite(serverTime) || !double.IsFinite(serverUnix))
            return;
        unixAhead = serverUnix - serverTime;
        var roundTrip = received - askedAt;
        samples[count++ % samples.Length] = (roundTrip, serverTime + roundTrip / 2 - received);
        var best = samples[0];
        foreach (var sample in samples.AsSpan(0, Math.Min(count, samples.Length)))
            if (sample.RoundTrip < best.RoundTrip)
                best = sample;
        (target, RoundTrip) = (best.Offset, best.RoundTrip);
        if (Math.Abs(target - offset) > JumpAbove)
            offset = target;
    }
}
