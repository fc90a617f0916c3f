namespace Harrowdeep.World;

/// The voice of a gull: a few hoarse cries that leap up and fall, each shorter than the last, made anew for every flock.
static class GullCall
{
    const int Rate = 22050;
    const float End = 0.1f,
        Leap = 0.2f;

    /// Loudness of the tone and its overtones: a gull speaks through its nose.
    static readonly float[] overtones = [0.22f, 0.42f, 0.34f, 0.16f, 0.07f];

    public static AudioClip Make(int seed, int cries)
    {
        var chance = new Random(77 * seed + 5);
        float Between(float from, float to) => float.Lerp(from, to, chance.NextSingle());
        var samples = new List<float>();
        for (var cry = 0; cry < cries; cry++)
        {
            var count = (int)(Between(0.34f, 0.46f) / (1 + 0.25f * cry) * Rate);
            var (from, top, to) = (Between(620, 760), Between(1080, 1320) - 40 * cry, Between(700, 860));
            var (tone, hoarse) = (0f, Between(0.35f, 0.6f));
            for (var i = 0; i < count; i++)
            {
                var x = i / (float)count;
                var hertz =
                    x < Leap
                        ? float.Lerp(from, top, MathF.Sin(x / Leap * MathF.PI / 2))
                        : float.Lerp(top, to, MathF.Pow((x - Leap) / (1 - Leap), 1.5f));
                // Half the pitch rattles in it, most where it leaps.
                tone = (tone + MathF.Tau * hertz * (1 + 0.012f * MathF.Sin(150 * x)) / Rate) % (2 * MathF.Tau);
                var rattle = 1 - hoarse * (1 - 0.7f * x) * (0.5f + 0.5f * MathF.Sin(tone / 2));
                var wave = 0f;
                for (var n = 0; n < overtones.Length; n++)
                    wave += overtones[n] * MathF.Sin((n + 1) * tone);
                var breath = 0.10f * Between(-1, 1);
                var loud = MathF.Min(1, 14 * x) * MathF.Pow(1 - x, 0.7f) * 0.6f / (1 + 0.15f * cry);
                samples.Add(loud * (wave * rattle + breath * MathF.Abs(wave)));
            }
            samples.AddRange(new float[(int)(Between(0.04f, 0.12f) * Rate)]);
        }
        samples.AddRange(new float[(int)(End * Rate)]);
        return new AudioClip($"GullCall{seed}", samples.ToArray(), Rate);
    }
}
