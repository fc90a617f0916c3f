using SkiaSharp;

namespace Harrowdeep.Content;

/// Swells a flat shape into a body and lights it: a disc becomes a ball, a bar a rod, an outline a carving.
/// The light comes from the upper left, a cool one from behind on the lower right.
static class Relief
{
    static readonly Vector3 sun = Vector3.Normalize(new(-0.50f, -0.66f, 0.62f));
    static readonly Vector3 half = Vector3.Normalize(sun + Vector3.UnitZ);
    static readonly Colour backlight = Colour.Hex(0x8fc8ff),
        shade = Colour.Hex(0x0c1230);

    /// Paints the coverage (0 to 1 a pixel) into a picture of the same size. Beyond the edge's width in pixels a body is flat;
    /// with 0 it is round.
    /// Carving adds height in pixels.
    public static SKBitmap Paint(
        float[] cover,
        int width,
        int height,
        Substance material,
        float edge,
        float bulge,
        float unit,
        float turn = 0,
        Func<float, float, float>? carve = null
    )
    {
        var swell = Swell(cover, width, height, edge <= 0 ? 0 : 1 / (edge * edge));
        for (var i = 0; i < swell.Length; i++)
            swell[i] = MathF.Sqrt(2 * Math.Max(0, swell[i])) * bulge;
        if (carve != null)
            for (var i = 0; i < swell.Length; i++)
                swell[i] += carve(i % width, i / width);
        Soften(swell, width, height);
        if (width > 300)
            Soften(swell, width, height);

        var picture = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        var pixels = picture.GetPixelSpan();
        var (cos, sin) = (MathF.Cos(turn), MathF.Sin(turn));
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            var at = y * width + x;
            if (cover[at] <= 0)
                continue;
            float H(int i, int j) => swell[Math.Clamp(y + j, 0, height - 1) * width + Math.Clamp(x + i, 0, width - 1)];
            var (u, v) = ((x * cos + y * sin) * unit, (y * cos - x * sin) * unit);
            var rough = Grains.At(material.Grain, u, v);
            var normal = Vector3.Normalize(new(H(-1, 0) - H(1, 0) + rough * 0.22f, H(0, -1) - H(0, 1) + rough * 0.3f, 2));
            var c = Shade(material, normal, rough, material.Grain == Grain.Veins ? Grains.Crack(u, v) : 0).Bytes;
            pixels[at * 4] = c.R;
            pixels[at * 4 + 1] = c.G;
            pixels[at * 4 + 2] = c.B;
            pixels[at * 4 + 3] = (byte)(cover[at] * 255 + 0.5f);
        }
        return picture;
    }

    static Colour Shade(Substance m, Vector3 n, float rough, float crack)
    {
        var own = m.Colour * (1 + rough * 0.16f);
        var lit = Math.Clamp(Vector3.Dot(n, sun) * 0.72f + 0.30f, 0, 1);
        var dark = Colour.Lerp(own * 0.26f, shade, 0.35f);
        var light = Colour.Lerp(own * 1.22f, Colour.Hex(0xfff2d0), 0.16f);
        var colour = lit < 0.55f ? Colour.Lerp(dark, own, lit / 0.55f) : Colour.Lerp(own, light, (lit - 0.55f) / 0.45f);

        if (m.Metal > 0)
            colour = Colour.Lerp(colour, own * Mirrored(n), m.Metal);
        var shine = MathF.Pow(Math.Max(0, Vector3.Dot(n, half)), 10 + 70 * m.Gloss) * m.Gloss * 0.95f;
        colour += Colour.Hex(0xfff6e0) * shine;
        var rim = MathF.Pow(Math.Clamp(n.X * 0.62f + n.Y * 0.60f, 0, 1), 2.2f) * (0.30f + 0.35f * m.Gloss);
        colour += backlight * rim * (0.5f + 0.5f * m.Metal);

        if (m.Vein is { } vein)
            colour = Colour.Lerp(colour, vein * (1.05f + 0.3f * n.Z), crack * crack);
        if (m.Glow > 0)
            colour = Colour.Lerp(colour, Colour.Lerp(m.Colour, Colour.White, MathF.Pow(Math.Max(0, n.Z), 3) * 0.55f), m.Glow);
        return colour with { A = 1 };
    }

    /// The surroundings as polished metal shows them: a bright sky, a dark line at the horizon, a warm ground.
    static float Mirrored(Vector3 n)
    {
        var up = 0.22f - 2 * n.Z * n.Y - 0.35f * n.X;
        var sky = 0.66f + 0.95f * MathF.Pow(Math.Clamp(up, 0, 1), 0.8f);
        var ground = 0.30f + 0.42f * MathF.Pow(Math.Clamp(-up, 0, 1), 1.5f);
        var above = Math.Clamp(up * 5 + 0.5f, 0, 1);
        return ground + (sky - ground) * above * above * (3 - 2 * above);
    }

    /// Solves for a skin blown up over the shape and held at its edge: roughly on a small copy first, then finer.
    static float[] Swell(float[] cover, int width, int height, float hold)
    {
        var skin = new float[width * height];
        var rounds = 90;
        if (Math.Max(width, height) > 40)
        {
            var (w, h) = ((width + 1) / 2, (height + 1) / 2);
            var small = new float[w * h];
            for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                small[y / 2 * w + x / 2] += cover[y * width + x] * 0.25f;
            var coarse = Swell(small, w, h, hold * 4);
            for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                if (cover[y * width + x] > 0.35f)
                    skin[y * width + x] = coarse[y / 2 * w + x / 2] * 4;
            rounds = 22;
        }
        var stiff = 1 / (4 + hold);
        for (var round = 0; round < rounds; round++)
        for (var colour = 0; colour < 2; colour++)
        for (var y = 1; y < height - 1; y++)
        for (var x = 1 + (y + colour + 1) % 2; x < width - 1; x += 2)
        {
            var at = y * width + x;
            if (cover[at] <= 0.35f)
                continue;
            var wanted = (skin[at - 1] + skin[at + 1] + skin[at - width] + skin[at + width] + 1) * stiff;
            skin[at] += (wanted - skin[at]) * 1.5f;
        }
        return skin;
    }

    static void Soften(float[] values, int width, int height)
    {
        var before = (float[])values.Clone();
        for (var y = 1; y < height - 1; y++)
        for (var x = 1; x < width - 1; x++)
        {
            var at = y * width + x;
            values[at] = before[at] * 0.4f + (before[at - 1] + before[at + 1] + before[at - width] + before[at + width]) * 0.15f;
        }
    }
}
