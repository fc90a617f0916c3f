/*
 * Computes the picture as Size * Size pixels of four bytes, row by row. A first pass fills the
 * clouds, the foam and a field of heights. The second needs that pass complete, for it scales the
 * clouds by their extremes and takes slopes from neighbouring heights.
 */
namespace Harrowdeep.Content;

/// The one picture that all surfaces share, repeating: r clouds, g web of foam, b and a the slopes of small waves.
static class NoisePicture
{
    public const int Size = 512;

    public static byte[] Make()
    {
        var (clouds, heights) = (new float[Size * Size], new float[Size * Size]);
        var pixels = new byte[Size * Size * 4];
        // Rows can run at once because each writes only to its own indices.
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++)
            {
                float u = x / (float)Size,
                    v = y / (float)Size;
                var at = y * Size + x;
                clouds[at] = Noise.Layers(u * 8, v * 8, 5, 1, 8);
                pixels[at * 4 + 1] = Byte(Web(u, v));
                heights[at] = 0.75f * Ripples(u, v) + 0.9f * Noise.Layers(u * 24, v * 24, 3, 60, 24);
            }
        });
        var (least, most) = (clouds.Min(), clouds.Max());
        for (var y = 0; y < Size; y++)
        for (var x = 0; x < Size; x++)
        {
            var at = y * Size + x;
            // Wraps round the edges, so that slopes match where the picture repeats: x = 0 looks
            // left to x = 511.
            float Height(int dx, int dy) => heights[(y + dy + Size) % Size * Size + (x + dx + Size) % Size];
            pixels[at * 4] = Byte((clouds[at] - least) / (most - least));
            pixels[at * 4 + 2] = Slope(Height(1, 0) - Height(-1, 0));
            pixels[at * 4 + 3] = Slope(Height(0, 1) - Height(0, -1));
        }
        return pixels;
    }

    static byte Byte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255);

    /// <summary>
    /// Flat water gives 128 and a rise gives less: 0.05 over two pixels becomes 79. The factor Size
    /// keeps the strength the same at other resolutions.
    /// </summary>
    static byte Slope(float rise) => (byte)Math.Clamp(128 - rise * Size * 0.015f * 127, 0, 255);

    /// Foam gathers along the borders of cells of two sizes, torn by patches.
    static float Web(float u, float v)
    {
        var (x, y) = (u + 0.07f * (Noise.At(u * 12, v * 12, 8, 12) - 0.5f), v + 0.07f * (Noise.At(u * 12, v * 12, 9, 12) - 0.5f));
        var lines = MathF.Max(Borders(x, y, 9, 20), 0.75f * Borders(x, y, 19, 30));
        return lines * 0.55f + Noise.Step(0.35f, 0.7f, Noise.Layers(u * 6, v * 6, 4, 44, 6)) * 0.55f;
    }

    static float Borders(float u, float v, int cells, int seed)
    {
        float x = u * cells,
            y = v * cells,
            first = 9,
            second = 9;
        int left = (int)MathF.Floor(x),
            low = (int)MathF.Floor(y);
        for (var j = -1; j <= 1; j++)
        for (var i = -1; i <= 1; i++)
        {
            // The shift in Web can push a point past the edge, and % keeps the sign: cell -1 of 9
            // becomes 8. The distance below still uses the unwrapped cell.
            int a = ((left + i) % cells + cells) % cells,
                b = ((low + j) % cells + cells) % cells;
            float dx = left + i + Noise.Chance(a, b, seed) - x,
                dy = low + j + Noise.Chance(a, b, seed + 1) - y;
            var distance = MathF.Sqrt(dx * dx + dy * dy);
            if (distance < first)
                (first, second) = (distance, first);
            else if (distance < second)
                second = distance;
        }
        // The two nearest points are equally far on a border, so foam is strongest where the
        // difference is 0.
        return 1 - Noise.Step(0, 0.42f, second - first);
    }

    /// Sharp-crested waves in whole numbers per side, so that the picture repeats.
    static float Ripples(float u, float v)
    {
        float sum = 0;
        for (var i = 0; i < 44; i++)
        {
            int x = (int)(Noise.Chance(i, 1, 7) * 34) - 17,
                y = (int)(Noise.Chance(i, 2, 7) * 34) - 17;
            // Long ones would show where the picture repeats.
            if (x * x + y * y is < 20 or > 290)
                continue;
            var wave = MathF.Sin(MathF.Tau * (x * u + y * v) + Noise.Chance(i, 3, 7) * 6.28f);
            // The crest is sharp where the sine crosses zero. Shorter waves weigh less: x = 3, y =
            // 4 gives 1.1 / 7, about 0.16.
            sum += (1 - MathF.Abs(wave)) * 1.1f / (2 + MathF.Sqrt(x * x + y * y));
        }
        return sum;
    }
}
