namespace Harrowdeep.Engine;

/// The moment of server time that a client shows: far enough behind that the next pose has nearly always arrived.
sealed class PoseClock
{
    /// One tick apart, one for a lost packet, one for jitter.
    const double Behind = 3.0 / NetConfig.TickRate;
    const double LargestDrift = 0.5,
        MostHurry = 0.05;
    const int Doubts = 30;
    const double LongestDoubt = 1; // where all ships lie still, packets come once a second

    /// Server time minus ours, as packets show it on average: their delay is in it.
    double ahead;

    /// Packets in a row that are far off: a burst after a hold-up passes, a new clock stays.
    int strays;
    double strayedAt;

    public double Now { get; private set; }

    /// It has heard of the server's time.
    public bool IsSet { get; private set; }

    public void Heard(double serverTime)
    {
        var sample = serverTime - Clock.Time;
        if (IsSet && Math.Abs(sample - ahead) > LargestDrift)
        {
            if (strays++ == 0)
                strayedAt = Clock.Time;
            // What was held up comes late and all at once; nothing comes early.
            if ((strays < Doubts || sample < ahead) && Clock.Time - strayedAt <= LongestDoubt)
                return;
            IsSet = false;
        }
        if (!IsSet)
        {
            ahead = sample;
            Now = Clock.Time + ahead - Behind;
            IsSet = true;
        }
        ahead += (sample - ahead) * 0.05;
        strays = 0;
    }

    /// Runs as fast as our own clock, a few percent more or less while it drifts. Our clock leaves out a part of every long frame:
    /// on a slow machine that adds up faster than hurrying makes good, and ships would be seen where they were long ago.
    public void Step()
    {
        var drift = Clock.Time + ahead - Behind - Now - Clock.Delta;
        Now += drift > LargestDrift ? Clock.Delta + drift : Clock.Delta * (1 + Math.Clamp(drift, -MostHurry, MostHurry));
    }

    public void Forget() => IsSet = false;
}
