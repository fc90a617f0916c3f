namespace Harrowdeep.Engine;

/// Brings the loud times of a mix nearer to the quiet ones, so slowly that a single stroke keeps its force.
sealed class Limiter(int rate)
{
    /// From this loudness on (the root of the mean square) so much of what is above it is taken away, counted in decibels.
    const float From = 0.08f,
        Share = 0.66f;

    /// Seconds in which it follows a mix that grows, and one that falls.
    const float Rise = 0.12f,
        Fall = 0.9f;

    /// Frames that are measured together.
    const int Step = 64;

    readonly float rise = 1 - MathF.Exp(-Step / (Rise * rate)),
        fall = 1 - MathF.Exp(-Step / (Fall * rate));
    float power,
        gain = 1;

    /// Of two channels.
    public void Hold(Span<float> mix)
    {
        for (; mix.Length > 0; mix = mix[Math.Min(2 * Step, mix.Length)..])
        {
            var part = mix[..Math.Min(2 * Step, mix.Length)];
            var now = 0f;
            foreach (var x in part)
                now += x * x;
            now /= part.Length;
            power += (now - power) * (now > power ? rise : fall);
            var wanted = power > From * From ? MathF.Pow(power / (From * From), -Share / 2) : 1;
            var slope = (wanted - gain) / part.Length;
            for (var i = 0; i < part.Length; i++)
                part[i] *= gain += slope;
        }
    }
}
