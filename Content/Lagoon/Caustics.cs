/*
 * Computes a repeating light texture by sending a grid of beams through a wavy surface. For each
 * beam, Make asks SlopeAt for the tilt of the water, shifts the beam by it, and lets Land add it
 * to the light array; the sums are then scaled to bytes. One call takes about 2.4 million beams
 * times 26 waves, so it is costly.
 */
namespace Harrowdeep.Content;

/// The net of light on the ground of a shallow sea: beams are bent by small waves and counted where they land.
static class Caustics
{
    const int Size = 512,
        BeamsAcross = 1536,
        Waves = 26;
    const float Depth = 0.030f,
        Brightest = 4.5f;

    /// Repeats on all sides; 1 is several times the common light.
    public static Texture Make()
    {
        var light = new float[Size * Size];
        for (var j = 0; j < BeamsAcross; j++)
        for (var i = 0; i < BeamsAcross; i++)
        {
            float u = (i + 0.5f) / BeamsAcross,
                v = (j + 0.5f) / BeamsAcross;
            var slope = SlopeAt(u, v);
            Land(light, (u - slope.X * Depth) * Size, (v - slope.Y * Depth) * Size);
        }
        // Comes to 9 beams a point. Land hands out each beam whole, so this is also the mean,
        // which ends up as 255 / 4.5, cut to 56.
        var common = BeamsAcross * (float)BeamsAcross / light.Length;
        return new Texture(
            "Caustics",
            Size,
            Size,
            [.. light.Select(l => (byte)(Math.Clamp(l / common / Brightest, 0, 1) * 255))],
            TextureFormat.One
        )
        {
            Repeats = true,
            HasMips = true,
        };
    }

    /// <summary>
    /// Shares one beam among four points by nearness: at (10.25, 7.5), column 10 gets 0.375 in each
    /// of two rows and column 11 gets 0.125.
    /// </summary>
    static void Land(float[] light, float x, float y)
    {
        var (left, low) = (MathF.Floor(x), MathF.Floor(y));
        var (right, up) = (x - left, y - low);
        Add(0, 0, (1 - right) * (1 - up));
        Add(1, 0, right * (1 - up));
        Add(0, 1, (1 - right) * up);
        Add(1, 1, right * up);

        // The remainder keeps the sign in C#, so Size is added and it is taken again: -3 becomes
        // 509.
        void Add(int dx, int dy, float share) =>
            light[(((int)low + dy) % Size + Size) % Size * Size + (((int)left + dx) % Size + Size) % Size] += share;
    }

    /// Whole numbers of waves a side, so that the picture repeats.
    static readonly (float X, float Y, float Phase, float Height)[] waves =
    [
        .. Enumerable
            .Range(0, Waves)
            .Select(i =>
                (
                    X: MathF.Round(Noise.Chance(i, 1, 5) * 14 - 7),
                    Y: MathF.Round(Noise.Chance(i, 2, 5) * 14 - 7),
                    Phase: Noise.Chance(i, 3, 5) * MathF.Tau
                )
            )
            .Select(w => (w.X, w.Y, w.Phase, Height: 0.34f / (1 + MathF.Pow(MathF.Sqrt(w.X * w.X + w.Y * w.Y), 1.35f)))),
    ];

    /// <summary>
    /// Whole x and y make u + 1 or v + 1 add full turns, so the slope matches at opposite edges.
    /// </summary>
    static Vector2 SlopeAt(float u, float v)
    {
        var sum = Vector2.Zero;
        foreach (var (x, y, phase, height) in waves)
            sum += new Vector2(x, y) * (height * MathF.Cos(MathF.Tau * (x * u + y * v) + phase));
        return sum;
    }
}
