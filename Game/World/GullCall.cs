namespace Harrowdeep.World;

/// The voice of a gull: a few falling cries, made anew for every flock.
static class GullCall
{
    const int Rate = 22050;
    const float Pause = 0.07f, End = 0.1f;

    /// Loudness of the tone and its overtones.
    static readonly float[] overtones = [0.55f, 0.3f, 0.18f, 0.08f];

    public static AudioClip Make(int seed, int cries)
    {
        var (length, chance) = (0.26f + 0.03f * seed, new Random(77 * seed + 5));
        var samples = new float[(int)(((length + Pause) * cries + End) * Rate)];
        var phase = 0f;
        for (var cry = 0; cry < cries; cry++)
        {
            var (start, count) = ((int)((length + Pause) * cry * Rate), (int)(length * Rate));
            var (from, to) = (1450 - 80 * cry + 60 * seed, 820 + 40 * seed);
            for (var i = 0; i < count; i++)
            {
                var x = i / (length * Rate);
                var hertz = float.Lerp(from, to, x * x * (3 - 2 * x)) * (1 + 0.04f * MathF.Sin(90 * x));
                phase = (phase + MathF.Tau * hertz / Rate) % MathF.Tau;
                var wave = 0f;
                for (var n = 0; n < overtones.Length; n++) wave += overtones[n] * MathF.Sin((n + 1) * phase);
                var breath = MathF.Abs(wave) * 0.12f * (2 * chance.NextSingle() - 1);
                samples[start + i] += (cry == 0 ? 1 : 0.85f) * MathF.Sin(MathF.PI * Math.Min(1, 1.15f * x)) * (wave + breath) * 0.5f;
            }
        }
        return new AudioClip($"GullCall{seed}", samples, Rate);
    }
}
