/*
 * Synthesises a clip for each entry of criesOf, whose index serves as seed and makes later clips
 * longer and higher. Each cry is a gliding tone with overtones, roughened by noise and shaped by
 * an envelope, then added into one sample buffer. The noise is seeded too, so the same clips come
 * out on each run.
 */
namespace Harrowdeep.World.Birds;

/// The cries of gulls, made from falling tones with a breath of noise.
static class GullCalls
{
    const int Rate = 22050;
    const float Pause = 0.07f;

    static readonly int[] criesOf = [2, 3, 1];

    public static AudioClip[] Make() => [.. criesOf.Select(static (cries, seed) => Make(seed, cries))];

    internal static AudioClip Make(int seed, int cries)
    {
        var length = 0.26f + 0.03f * seed;
        // Two cries of seed 0 need (0.33 * 2 + 0.1) * 22050, about 16758 samples; the spare tenth
        // keeps the last cry inside.
        var samples = new float[(int)(((length + Pause) * cries + 0.1f) * Rate)];
        var noise = new Dice((ulong)(77 * seed + 5));
        var phase = 0.0;
        for (var cry = 0; cry < cries; cry++)
        {
            var (start, count) = ((int)((length + Pause) * cry * Rate), (int)(length * Rate));
            var (from, to, loud) = (1450 - 80 * cry + 60 * seed, 820 + 40 * seed, cry == 0 ? 1 : 0.85f);
            for (var i = 0; i < count; i++)
            {
                var x = i / (length * Rate);
                var fall = x * x * (3 - 2 * x);
                // Phase is summed sample by sample, since computing it from time and a changing
                // pitch would bend the tone wrongly.
                phase += Math.Tau * (from + (to - from) * fall) * (1 + 0.04 * Math.Sin(90 * x)) / Rate;
                var wave = (float)(0.55 * Math.Sin(phase) + 0.3 * Math.Sin(2 * phase) + 0.18 * Math.Sin(3 * phase) + 0.08 * Math.Sin(4 * phase));
                // Reaches zero at x = 0.87 and is held there, so a cry ends without a click.
                var envelope = MathF.Sin(MathF.PI * MathF.Min(1, 1.15f * x));
                samples[start + i] += loud * envelope * (wave + MathF.Abs(wave) * 0.12f * noise.Range(-1f, 1)) * 0.5f;
            }
        }
        return new AudioClip("GullCall" + seed, samples, Rate);
    }
}
