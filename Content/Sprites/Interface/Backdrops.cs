/*
 * Paints the tavern scene from back to front: wall, window and shelves, keeper, counter, beams and
 * lanterns, then shade, and light last. Tavern first scales the canvas, and its helpers draw in
 * the resulting units of a 1920 wide screen, so they rely on being called after that. The canvas
 * is the shared state: Standing restores its own change, while Tavern leaves its scale in force.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// A place ashore, painted behind whole windows. Measures are those of a screen 1920 wide.
static class Backdrops
{
    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("Tavern/tavern_interior",  Tavern),
    ];

    /// <summary>
    /// Set after All, which is harmless because All holds only the method. A table that read these
    /// values while being built would have to stand below them.
    /// </summary>
    static readonly Substance plank = Dyed(0x6e4526, 0.2f, Grain.Wood),
        beam = Dyed(0x4a2c18, 0.25f, Grain.Wood);

    /// The room of The Salty Lantern; texts cover its top middle and its lowest 300.
    static void Tavern(Painting p)
    {
        // Makes 1920 units fill the 512 of the painting; a height of 1080 comes to 288.
        p.Canvas.Scale(512 / 1920f);
        // Boards are 94 high but 92 apart, so they overlap by 2 and leave no gap. Their width runs
        // 20 past each side, which keeps the rounded ends out of view.
        for (var i = 0; i < 10; i++)
            p.Body(Box(960, 45 + i * 92, 1960, 94, 8), i % 3 == 1 ? beam : plank, 22, line: 8, shadow: 0);
        Window(p, 250, 400);
        Shelf(p, 1430, 330, 7, 1);
        Shelf(p, 1430, 520, 7, 9);
        p.Icon("ship-wheel", DarkOak, 640, 330, 300, 12, line: 12);
        foreach (var (x, y) in ((float, float)[])[(90, 700), (250, 700), (170, 566)])
            p.Barrel(DarkOak, Iron, x, y, 0.46f);

        Standing(
            p,
            960,
            520,
            0.98f,
            new Portrait
            {
                Skin = 0xc88a64,
                Eyes = 0x5a7a4a,
                Wide = 1.12f,
                Jaw = 1.15f,
                Old = 0.9f,
                Nose = Nose.Bulb,
                Brow = Brow.Bushy,
                Mouth = Mouth.Smile,
                Hair = Hair.None,
                HairColour = 0xb0a89c,
                Beard = Beard.Full,
                Hat = Hat.Bandana,
                HatColour = 0x2f6a5a,
                Trim = 0xe8d8b0,
                Coat = Coat.Apron,
                CoatColour = 0xd8ccb0,
            }
        );
        p.Body(Box(960, 812, 1990, 70, 14), Mahogany, 26, line: 14).Body(Box(960, 960, 1990, 250, 4), beam, 30, line: 10, shadow: 0);
        // The middle rises with the size so that all mugs stand level: 170 and 150 both end near y
        // 798.
        foreach (var (x, size) in ((float, float)[])[(560, 170), (700, 150), (1270, 165)])
            p.Icon("beer-stein", [Dyed(0xe09a2c, 0.8f), Bone, Bone, Oak], x, 792 - size * 0.46f, size, line: 10);
        p.Icon("candle-holder", [Brass, Wax], 1480, 712, 150, line: 10)
            .Icon("open-book", [Paper, Paper, Mahogany], 1640, 736, 190, line: 10);

        foreach (var y in (float[])[26, 132])
            p.Body(Box(960, y, 1990, y < 100 ? 70 : 26, 4), beam, 20, line: 12);
        foreach (var (x, drop) in ((float, float)[])[(440, 240), (1180, 210), (1760, 250)])
            Lantern(p, x, drop);
        // Multiplies everything painted so far, so the glows must follow or they would be dulled
        // too. The lantern positions are repeated below and must match those above.
        Dim(p, 0x140804, 0.62f);
        foreach (var (x, drop) in ((float, float)[])[(440, 240), (1180, 210), (1760, 250)])
            p.Glow(x, drop, 420, 0xff9a3a, 0.50f).Glow(x, drop, 150, 0xffe0a0, 0.65f);
        p.Glow(1480, 650, 220, 0xffa040, 0.5f);
    }

    static void Shelf(Painting p, float x, float y, int bottles, int seed)
    {
        uint[] colours = [0x3a8a4a, 0xa83a2c, 0xd0902c, 0x4a7ab0, 0x7a4a8a];
        for (var i = 0; i < bottles; i++)
        {
            // Seven bottles, 80 apart, run from x - 240 to x + 240. Heights come from a hash of
            // index and seed, so they differ but repeat on every painting.
            var (left, high) = (x - 240 + i * 80, 96 + 50 * Grains.Hash(i, seed));
            var glass = Turned(left, (y - high, 9), (y - high * 0.62f, 10), (y - high * 0.48f, 25), (y - 8, 26)).Rounded(9);
            p.Body(glass, Dyed(colours[(i + seed) % colours.Length], 1), line: 6).Body(Box(left, y - high - 6, 16, 20, 4), Rope, line: 5);
        }
        p.Body(Box(x, y + 8, 640, 30, 6), Oak, line: 10);
    }

    static void Window(Painting p, float x, float y)
    {
        p.Body(Disc(x, y, 176), DarkOak, 26, line: 14);
        p.Inside(Disc(x, y, 142), q =>
        {
            q.Flat(Disc(x, y, 150), Colour.Hex(0x1c3a6a))
                .Glow(x + 50, y - 60, 150, 0xa8c8ff, 0.7f)
                .Flat(Disc(x + 50, y - 60, 26), Colour.Hex(0xf4f0d8))
                .Flat(Box(x, y + 100, 300, 130), Colour.Hex(0x0e2848))
                .Icon("galleon", Ink, x - 30, y + 14, 130, line: 0);
        });
        p.Body(Line($"M{x} {y - 150} V{y + 150} M{x - 150} {y} H{x + 150}", 16), Oak, line: 6);
    }

    static void Lantern(Painting p, float x, float y) =>
        p.Body(Line($"M{x} 0 V{y - 60}", 8), Iron, line: 4)
            .Icon("old-lantern", [Brass, Brass, Brass, Glare, Glare, Glare], x, y, 150, line: 9);

    /// <summary>
    /// Puts the figure's own 256, 256 at x, y: at size 0.98 the shift is 709.12 and the scaled
    /// middle adds 250.88, giving 960.
    /// </summary>
    static void Standing(Painting p, float x, float y, float size, Portrait who)
    {
        p.Canvas.Save();
        p.Canvas.Translate(x - 256 * size, y - 256 * size);
        p.Canvas.Scale(size);
        who.Figure(p);
        p.Canvas.Restore();
    }

    /// Shade that gathers at the edges.
    static void Dim(Painting p, uint colour, float strength)
    {
        // Under Multiply white changes nothing, so strength is a blend from white towards the
        // colour. The gradient holds its lighter tone for 250 units before it deepens.
        using var paint = new SKPaint { BlendMode = SKBlendMode.Multiply };
        var dark = Colour.Lerp(Colour.White, Colour.Hex(colour), strength);
        paint.Shader = SKShader.CreateRadialGradient(
            new(960, 480),
            1250,
            [Colour.Lerp(Colour.White, dark, 0.35f).Sk(), dark.Sk()],
            [0.2f, 1],
            SKShaderTileMode.Clamp
        );
        p.Canvas.DrawRect(0, 0, 1920, 1100, paint);
    }
}
