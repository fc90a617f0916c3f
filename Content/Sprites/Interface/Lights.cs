/*
 * Paints light, shade and one-colour signs for the interface. The signs are vector shapes in
 * white, while the glows, vignettes and the bar fill are computed pixel by pixel. Round, Edges and
 * Fill each hand Pixels a function from a place, 0 to 1 both ways, to a colour, and Pixels writes
 * the results to a bitmap and draws it over the whole picture. Spark does both, laying a star over
 * a round glow.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// White light and shade for the interface to tint: glows, sparks, fills, darkened edges; and signs in one colour.
static class Lights
{
    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("Login/T_LoginGlow",      p => Round(p, d => MathF.Pow(MathF.Max(0, 1 - d), 2.2f))),
        ("Login/T_LoginSpark",     Spark),
        ("Login/T_LoginVignette",  p => Edges(p, Colour.Hex(0x041424), 0.36f, 0.66f)),
        ("HudV2/T_HudDamageVignette", p => Edges(p, Colour.Hex(0xc01810), 0.90f, 0.45f)),
        ("HudV2/T_HudBarFill",     Fill),
        ("Login/T_IconUser",       p => p.Flat(Joined(Disc(256, 150, 108), Svg("M56 480 Q56 290 256 290 Q456 290 456 480 Z")),
            Colour.White)),
        ("Login/T_IconLock",       p => Sign(p, "padlock")),
        ("Login/T_IconEye",        p => p.Stroke(Svg("M30 256 Q256 20 482 256 Q256 492 30 256 Z"), SKColors.White, 40)
            .Flat(Disc(256, 256, 74), Colour.White)),
        ("Login/T_IconEyeOff",     p => p.Stroke(Svg("M30 256 Q256 20 482 256 Q256 492 30 256 Z M70 442 L442 70"), SKColors.White, 40)
            .Flat(Disc(256, 256, 60), Colour.White)),
        ("Login/T_IconCheck",      p => Sign(p, "check-mark")),
        ("Login/T_IconSettings",   p => Sign(p, "cog")),
        ("Login/T_IconSound",      p => Speaker(p)
            .Stroke(Svg("M330 170 Q392 256 330 342 M392 100 Q500 256 392 412"), SKColors.White, 38)),
        ("Login/T_IconMute",       p => Speaker(p).Stroke(Svg("M336 186 L476 326 M476 186 L336 326"), SKColors.White, 42)),
    ];

    static void Sign(Painting p, string name) => p.Flat(Outlines.Get(name).Placed(256, 256, 0.96f), Colour.White);

    static Painting Speaker(Painting p) => p.Flat(Poly(30, 180, 120, 180, 262, 60, 262, 452, 120, 332, 30, 332).Rounded(14), Colour.White);

    static void Spark(Painting p)
    {
        Round(p, d => MathF.Pow(MathF.Max(0, 1 - d), 3) * 0.9f);
        p.Flat(Star(256, 256, 250, 24, 4), Colour.White, 5).Flat(Disc(256, 256, 46), Colour.White, 12);
    }

    /// A bar's body, bright above and darker below, for any colour.
    static void Fill(Painting p) => Pixels(p, (_, y) =>
        {
            // Brightness falls from 1 in the top strip to about 0.95 just below it and 0.91 at the
            // middle, drops to 0.88 there and ends at 0.71. The two jumps make the gloss.
            var light =
                y < 0.12f ? 1
                : y < 0.5f ? 0.96f - 0.1f * y
                : 0.88f - 0.34f * (y - 0.5f);
            return (Colour.White * light) with { A = 1 };
        });

    /// <summary>
    /// The distance is 0 in the centre, 1 at the middle of an edge and 1.41 in a corner. A strength
    /// function must therefore cut 1 - d off at 0, as a negative base with a broken power gives
    /// NaN.
    /// </summary>
    static void Round(Painting p, Func<float, float> strength) =>
        Pixels(p, (x, y) => Colour.White.Faded(strength(MathF.Sqrt((x * 2 - 1) * (x * 2 - 1) + (y * 2 - 1) * (y * 2 - 1)))));

    static void Edges(Painting p, Colour colour, float strength, float clear) => Pixels(p, (x, y) =>
        {
            var (u, v) = (MathF.Abs(x * 2 - 1), MathF.Abs(y * 2 - 1));
            // The cubic distance lies between a circle and a square: 1 at the middle of an edge,
            // 1.26 in a corner. With clear at 0.66, an edge gives 0.34 / 0.5 = 0.68 and a corner
            // is clamped to 1. Keep clear below 1.16.
            var out01 = Math.Clamp((MathF.Pow(MathF.Pow(u, 3) + MathF.Pow(v, 3), 1 / 3f) - clear) / (1.16f - clear), 0, 1);
            return colour.Faded(strength * out01 * out01 * (3 - 2 * out01));
        });

    static void Pixels(Painting p, Func<float, float, Colour> at)
    {
        // The colours are written with plain alpha, so the bitmap must be Unpremul, and the order
        // of the bytes below must match Rgba8888.
        using var map = new SKBitmap(new SKImageInfo(p.Width, p.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        var bytes = map.GetPixelSpan();
        for (var y = 0; y < p.Height; y++)
        for (var x = 0; x < p.Width; x++)
        {
            // The half pixel samples each pixel at its centre, which keeps the result symmetrical.
            var c = at((x + 0.5f) / p.Width, (y + 0.5f) / p.Height).Bytes;
            var i = (y * p.Width + x) * 4;
            (bytes[i], bytes[i + 1], bytes[i + 2], bytes[i + 3]) = (c.R, c.G, c.B, c.A);
        }
        p.Canvas.Save();
        // The bitmap already has the picture's size, so a scaled canvas would draw it wrongly.
        // Restore brings the scale back for shapes that follow, as in Spark.
        p.Canvas.ResetMatrix();
        p.Canvas.DrawBitmap(map, new SKPoint(0, 0), SKSamplingOptions.Default);
        p.Canvas.Restore();
    }
}
