/*
 * Turns amounts of light into the bytes of a finished picture, and stored colours into light.
 * Develop adds the glow to the picture, applies the exposure, bends the result into the range of a
 * screen, darkens the corners and writes opaque RGBA. The glow comes from small, blurred copies
 * that Between stretches back to full size. Nothing is kept between calls, and the light given to
 * Develop stays as it was.
 */
namespace Harrowdeep.Content;

/// Amounts of light, and how a picture shows them.
static class Tone
{
    const float Knee = 0.45f;

    public static Vector3 Light(Rgba colour) => new(Light(colour.R / 255f), Light(colour.G / 255f), Light(colour.B / 255f));

    public static Vector3 Light(uint rgb) => Light(Rgba.Hex(rgb));

    /// Glow round bright things, a soft shoulder that keeps hues, shadows to navy and lights to gold.
    public static byte[] Develop(Vector3[] light, int width, int height, float exposure)
    {
        var glow = Glow(light, width, height);
        var pixels = new byte[width * height * 4];
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
            {
                var at = y * width + x;
                // The glow joins before the exposure, so both are bent by the same curve.
                var c = Shown((light[at] + glow[at]) * exposure);
                var (u, v) = (x / (float)width - 0.5f, y / (float)height - 0.5f);
                // In the corners u * u + v * v is 0.5, which leaves 79 % of the light.
                c *= 1 - 0.42f * (u * u + v * v);
                // The chance added before the cut to a byte breaks up bands in smooth skies.
                for (var part = 0; part < 3; part++)
                    pixels[at * 4 + part] = (byte)Math.Clamp(c[part] * 255 + Noise.Chance(x, y, part), 0, 255);
                pixels[at * 4 + 3] = 255;
            }
        });
        return pixels;
    }

    /// <summary>
    /// A cubic close to the sRGB curve: 0 and 1 stay, 0.5 becomes about 0.215.
    /// </summary>
    static float Light(float c) => c * (c * (c * 0.305306f + 0.682171f) + 0.012523f);

    static Vector3 Shown(Vector3 c)
    {
        var most = MathF.Max(MathF.Max(c.X, c.Y), c.Z) + 1e-4f;
        // Half bends each part alone, which bleaches bright light; half scales all parts by the
        // brightest, which keeps the hue. The tiny amount in most keeps black from dividing by
        // zero.
        c = Vector3.Lerp(new(Shoulder(c.X), Shoulder(c.Y), Shoulder(c.Z)), c * (Shoulder(most) / most), 0.5f);
        var grey = Vector3.Dot(c, new(0.2126f, 0.7152f, 0.0722f));
        // The step to 1.10 strengthens colours and can push a part below 0; without the clamp Pow
        // would give NaN.
        c = Vector3.Clamp(Vector3.Lerp(new(grey), c, 1.10f), Vector3.Zero, Vector3.One);
        c = new(MathF.Pow(c.X, 1 / 2.2f), MathF.Pow(c.Y, 1 / 2.2f), MathF.Pow(c.Z, 1 / 2.2f));
        c = Vector3.Lerp(
            c,
            c * new Vector3(0.93f, 0.98f, 1.10f) + new Vector3(0, 0.004f, 0.016f),
            (1 - Noise.Step(0, 0.45f, grey)) * 0.55f
        );
        return Vector3.Lerp(c, c * new Vector3(1.03f, 1, 0.95f), Noise.Step(0.4f, 1, grey));
    }

    /// <summary>
    /// Light up to the knee passes unchanged, and above it nears 1: an input of 1 gives about 0.80.
    /// The slope is 1 on both sides of the knee, so no edge shows.
    /// </summary>
    static float Shoulder(float x) => x < Knee ? x : Knee + (1 - Knee) * (1 - MathF.Exp(-(x - Knee) / (1 - Knee)));

    /// Two sizes of glow, from what is brighter than paper.
    static Vector3[] Glow(Vector3[] light, int width, int height)
    {
        var sum = new Vector3[light.Length];
        foreach (var (shrink, radius, strength) in ((int, int, float)[])[(4, 5, 0.20f), (16, 7, 0.16f)])
        {
            // Whole division drops leftover pixels at the right and lower edge. Between needs at
            // least 2 by 2, so with a shrink of 16 the picture must measure 32 pixels or more each
            // way.
            var (w, h) = (width / shrink, height / shrink);
            var small = new Vector3[w * h];
            Parallel.For(0, h, y =>
            {
                // Averages a block of what exceeds 0.95; the cap of 12 stops a single fierce pixel
                // from flooding its surroundings.
                for (var x = 0; x < w; x++)
                for (var i = 0; i < shrink * shrink; i++)
                    small[y * w + x] +=
                        Vector3.Min(
                            Vector3.Max(
                                light[(y * shrink + i / shrink) * width + x * shrink + i % shrink] - new Vector3(0.95f),
                                Vector3.Zero
                            ),
                            new(12)
                        ) / (shrink * shrink);
            });
            // Across first, then down: with radius 7 that takes 29 looks twice instead of 841.
            small = Blur(Blur(small, w, h, radius, 1, 0), w, h, radius, 0, 1);
            Parallel.For(0, height, y =>
            {
                // The halves line up the middles of large and small pixels; without them the glow
                // would sit off its source.
                for (var x = 0; x < width; x++)
                    sum[y * width + x] += strength * Between(small, w, h, (x + 0.5f) / shrink - 0.5f, (y + 0.5f) / shrink - 0.5f);
            });
        }
        return sum;
    }

    static Vector3[] Blur(Vector3[] from, int w, int h, int radius, int dx, int dy)
    {
        var to = new Vector3[from.Length];
        Parallel.For(0, h, y =>
        {
            for (var x = 0; x < w; x++)
            {
                var (sum, weight) = (Vector3.Zero, 0f);
                for (var i = -radius * 2; i <= radius * 2; i++)
                {
                    var share = MathF.Exp(-i * i / (float)(radius * radius));
                    sum += share * from[Math.Clamp(y + i * dy, 0, h - 1) * w + Math.Clamp(x + i * dx, 0, w - 1)];
                    weight += share;
                }
                // Dividing by the weight keeps an even area at its brightness.
                to[y * w + x] = sum / weight;
            }
        });
        return to;
    }

    /// A picture between its pixels.
    public static Vector3 Between(Vector3[] picture, int w, int h, float x, float y)
    {
        (x, y) = (Math.Clamp(x, 0, w - 1.001f), Math.Clamp(y, 0, h - 1.001f));
        // The clamp above leaves room for the neighbours: with w = 100, x ends at 98.999 and its
        // right neighbour is 99.
        var at = (int)y * w + (int)x;
        var (u, v) = (x - (int)x, y - (int)y);
        return Vector3.Lerp(Vector3.Lerp(picture[at], picture[at + 1], u), Vector3.Lerp(picture[at + w], picture[at + w + 1], u), v);
    }
}
