using SkiaSharp;
using static Harrowdeep.Content.Substance;
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// Places ashore, painted behind whole windows. Measures are those of a screen 1920 wide.
static class Backdrops
{
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("Tavern/tavern_interior",  Tavern),
        ("HudV3/shop_market",       Market),
        ("HudV3/shipyard_drydock",  Drydock),
    ];

    static readonly Substance plank = Dyed(0x6e4526, 0.2f, Grain.Wood), beam = Dyed(0x4a2c18, 0.25f, Grain.Wood), quay =
        Dyed(0x9a8f7e, 0.1f, Grain.Stone);

    /// The room of The Salty Lantern; texts cover its top middle and its lowest 300.
    static void Tavern(Painting p)
    {
        p.Canvas.Scale(512 / 1920f);
        for (var i = 0; i < 10; i++) p.Body(Box(960, 45 + i * 92, 1960, 94, 8), i % 3 == 1 ? beam : plank, 22, line: 8, shadow: 0);
        Window(p, 250, 400);
        Shelf(p, 1430, 330, 7, 1);
        Shelf(p, 1430, 520, 7, 9);
        p.Icon("ship-wheel", DarkOak, 640, 330, 300, 12, line: 12);
        foreach (var (x, y) in ((float, float)[])[(90, 700), (250, 700), (170, 566)]) p.Barrel(DarkOak, Iron, x, y, 0.46f);

        Standing(p, 960, 520, 0.98f, new Portrait
        {
            Skin = 0xc88a64, Eyes = 0x5a7a4a, Wide = 1.12f, Jaw = 1.15f, Old = 0.9f, Nose = Nose.Bulb, Brow = Brow.Bushy, Mouth = Mouth.Smile,
            Hair = Hair.None, HairColour = 0xb0a89c, Beard = Beard.Full, Hat = Hat.Bandana, HatColour = 0x2f6a5a, Trim = 0xe8d8b0,
            Coat = Coat.Apron, CoatColour = 0xd8ccb0,
        });
        p.Body(Box(960, 812, 1990, 70, 14), Mahogany, 26, line: 14).Body(Box(960, 960, 1990, 250, 4), beam, 30, line: 10, shadow: 0);
        foreach (var (x, size) in ((float, float)[])[(560, 170), (700, 150), (1270, 165)])
            p.Icon("beer-stein", [Dyed(0xe09a2c, 0.8f), Bone, Bone, Oak], x, 792 - size * 0.46f, size, line: 10);
        p.Icon("candle-holder", [Brass, Wax], 1480, 712, 150, line: 10)
            .Icon("open-book", [Paper, Paper, Mahogany], 1640, 736, 190, line: 10);

        foreach (var y in (float[])[26, 132]) p.Body(Box(960, y, 1990, y < 100 ? 70 : 26, 4), beam, 20, line: 12);
        foreach (var (x, drop) in ((float, float)[])[(440, 240), (1180, 210), (1760, 250)]) Lantern(p, x, drop);
        Dim(p, 0x140804, 0.62f);
        foreach (var (x, drop) in ((float, float)[])[(440, 240), (1180, 210), (1760, 250)])
            p.Glow(x, drop, 420, 0xff9a3a, 0.50f).Glow(x, drop, 150, 0xffe0a0, 0.65f);
        p.Glow(1480, 650, 220, 0xffa040, 0.5f);
    }

    /// Stalls on the quay; goods and lists cover its middle.
    static void Market(Painting p)
    {
        p.Canvas.Scale(512 / 1920f);
        Sky(p, 540, 0x3f86c4, 0xf6d8a8, 0x2a86a4, 0x1a5a7c);
        Hills(p, 540, 0x6f93a0);
        foreach (var (x, size) in ((float, float)[])[(170, 190), (640, 250), (1080, 210), (1330, 260), (1790, 180)])
            p.Icon("caravel", [Dyed(0xe8dcc4, 0.1f), Dyed(0x6a5040), Dyed(0xe8dcc4, 0.1f), Dyed(0xe8dcc4, 0.1f), Dyed(0x6a5040)], x,
                560 - size * 0.42f, size, line: 0);
        Cobbles(p, 640, 1100);
        foreach (var (x, cloth) in ((float, uint)[])[(270, 0xc8402c), (960, 0x2f6f9a), (1650, 0xd0902c)]) Stall(p, x, cloth);
        p.Icon("pirate-cannon", [DarkOak, Bronze, Iron, Bronze, Brass, Iron], 270, 640, 230, line: 12)
            .Icon("anchor", Steel, 960, 640, 210, 45, line: 12)
            .Icon("swap-bag", [Leather, Rope], 1560, 650, 190, line: 12)
            .Icon("locked-chest", [Mahogany, Mahogany, Mahogany, Gold, Gold], 1750, 650, 200, line: 12);
        foreach (var (x, y, size) in ((float, float, float)[])[(90, 930, 0.52f), (610, 910, 0.42f), (1830, 940, 0.56f)]) p.Barrel(Oak,
            Iron, x, y, size);
        foreach (var (x, y, size) in ((float, float, float)[])[(330, 950, 210), (1330, 930, 190),
            (1560, 960, 220)]) p.Icon("wooden-crate", [Oak, DarkOak], x, y, size, line: 14);
        p.Icon("rope-coil", Rope, 800, 960, 180, line: 10);
        p.Glow(1500, 120, 700, 0xffd090, 0.35f);
        Dim(p, 0x0a1020, 0.35f);
    }

    /// Slipway walls and scaffolds at both sides of the water where the hull turns.
    static void Drydock(Painting p)
    {
        p.Canvas.Scale(512 / 1920f);
        Sky(p, 440, 0x2f5f94, 0xf0b888, 0x2a6f86, 0x0c3048);
        Hills(p, 440, 0x6a6f88);
        p.Body(Turned(1130, (256, 12), (284, 12), (290, 18), (296, 13), (400, 24)), Dyed(0xc8b8a8, 0.2f), line: 0)
            .Glow(1130, 270, 90, 0xffe0a0);
        p.Icon("galleon", Dyed(0x4a5876), 640, 356, 230, line: 0)
            .Icon("galleon", Dyed(0x5a6684), 1290, 376, 170, line: 0, mirrored: true);
        foreach (var side in (int[])[-1, 1])
        {
            float S(float x) => 960 + side * x;
            for (var i = 0; i < 6; i++)
                p.Body(Poly(S(790 - i * 42), 510 + i * 58, S(1000), 510 + i * 58, S(1000), 570 + i * 58, S(790 - i * 42),
                    570 + i * 58), quay, 16, line: 8);
            foreach (var x in (float[])[640, 800, 950]) p.Body(Box(S(x), 330, 40, 620, 6), plank, turn: 90, line: 10);
            foreach (var y in (float[])[130, 300, 470]) p.Body(Box(S(800), y, 400, 32, 6), y == 300 ? plank : Oak, line: 10);
            p.Body(Line($"M{S(640)} 470 L{S(800)} 300 M{S(800)} 300 L{S(950)} 130", 18), DarkOak, line: 8);
            p.Body(Line($"M{S(640)} 40 Q{S(560)} 200 {S(600)} 420", 9), Rope, line: 5).Icon("hook", Iron, S(600), 440, 90, line: 8);
            p.Barrel(DarkOak, Iron, S(750), 236, 0.22f).Barrel(Oak, Iron, S(850), 236, 0.22f)
                .Icon("wooden-crate", [Oak, DarkOak], S(740), 416, 96, line: 10);
            p.Icon("packed-planks", [Rope, Oak, DarkOak, Oak, DarkOak, Oak], S(890), 416, 100, line: 8);
            Lantern(p, S(640), 190);
            p.Glow(S(640), 190, 240, 0xffa850, 0.5f);
        }
        p.Glow(960, 400, 620, 0xffc890, 0.35f);
        Dim(p, 0x060c18, 0.40f);
    }

    static void Sky(Painting p, float horizon, uint high, uint low, uint sea, uint deep)
    {
        Fade(p, 0, horizon, high, low);
        for (var i = 0; i < 9; i++)
        {
            var (x, y) = (Grains.Hash(i, 3) * 1920, horizon * (0.12f + 0.6f * Grains.Hash(i, 8)));
            p.Flat(Joined(Oval(x, y, 190, 26), Oval(x + 50, y - 20, 96, 34), Oval(x - 60, y - 12, 74, 26)), Colour.White.Faded(0.30f),
                16);
        }
        Fade(p, horizon, 1100, sea, deep);
        for (var i = 0; i < 90; i++)
        {
            var (x, y) = (Grains.Hash(i, 21) * 1920, horizon + MathF.Pow(Grains.Hash(i, 22), 1.6f) * (1080 - horizon));
            p.Flat(Oval(x, y, 20 + 0.2f * (y - horizon), 1.6f + 0.008f * (y - horizon)), Colour.Hex(0xd8f0f0).Faded(0.30f), 1.5f);
        }
    }

    /// A far coast.
    static void Hills(Painting p, float horizon, uint colour)
    {
        for (var far = 0; far < 2; far++)
        {
            var edge = $"M0 {horizon + 3}";
            for (var x = 0; x <= 1920; x += 24)
                edge += $" L{x} {horizon - 12 - Math.Max(0, 64 - far * 26 + 80 * Grains.Cloudy(x * 0.0042f + far * 9, far + 0.5f)):0}";
            p.Flat(Svg(edge + $" L1920 {horizon + 3} Z"), Colour.Lerp(Colour.Hex(colour), Colour.Hex(0xe8cfb8), 0.45f - far * 0.35f), 2);
        }
    }

    static void Fade(Painting p, float from, float to, uint top, uint bottom)
    {
        using var paint = new SKPaint();
        paint.Shader = SKShader.CreateLinearGradient(new(0, from), new(0, to), [Colour.Hex(top).Sk(), Colour.Hex(bottom).Sk()],
            SKShaderTileMode.Clamp);
        p.Canvas.DrawRect(0, from, 1920, to - from, paint);
    }

    static void Cobbles(Painting p, float from, float to)
    {
        p.Flat(Box(960, (from + to) / 2, 1920, to - from), Colour.Hex(0x4a443c));
        for (var (row, y) = (0, from); y < to; row++)
        {
            var size = 34 + row * 9f;
            for (var x = -size + row % 2 * size * 0.6f; x < 1960; x += size * 1.22f)
                p.Body(Box(x + 8 * Grains.Hash((int)x, row), y + size * 0.3f, size * 1.12f, size * 0.56f, size * 0.22f),
                    quay with { Colour = quay.Colour * (0.82f + 0.3f * Grains.Hash((int)x, row + 40)) }, line: 3, shadow: 0);
            y += size * 0.60f;
        }
    }

    static void Stall(Painting p, float x, uint cloth)
    {
        foreach (var side in (int[])[-1, 1]) p.Body(Box(x + side * 280, 600, 30, 560, 6), Oak, turn: 90);
        p.Body(Box(x, 780, 610, 150, 8), plank, 18).Body(Box(x, 706, 650, 34, 8), Oak);
        for (var i = 0; i < 8; i++)
        {
            var (left, right) = (x - 330 + i * 82.5f, x - 330 + (i + 1) * 82.5f);
            var stripe = $"M{x + (left - x) * 0.82f} 300 L{x + (right - x) * 0.82f} 300 L{right} 440 Q{(left + right) / 2} 500 {left} " +
                $"440 Z";
            p.Body(Svg(stripe), Dyed(i % 2 == 0 ? cloth : 0xf2e6cc, 0.1f, Grain.Cloth), line: 8);
        }
    }

    static void Shelf(Painting p, float x, float y, int bottles, int seed)
    {
        uint[] colours = [0x3a8a4a, 0xa83a2c, 0xd0902c, 0x4a7ab0, 0x7a4a8a];
        for (var i = 0; i < bottles; i++)
        {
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
            q.Flat(Disc(x, y, 150), Colour.Hex(0x1c3a6a)).Glow(x + 50, y - 60, 150, 0xa8c8ff, 0.7f)
                .Flat(Disc(x + 50, y - 60, 26), Colour.Hex(0xf4f0d8))
                .Flat(Box(x, y + 100, 300, 130), Colour.Hex(0x0e2848)).Icon("galleon", Ink, x - 30, y + 14, 130, line: 0);
        });
        p.Body(Line($"M{x} {y - 150} V{y + 150} M{x - 150} {y} H{x + 150}", 16), Oak, line: 6);
    }

    static void Lantern(Painting p, float x, float y) => p
        .Body(Line($"M{x} 0 V{y - 60}", 8), Iron, line: 4)
        .Icon("old-lantern", [Brass, Brass, Brass, Glare, Glare, Glare], x, y, 150, line: 9);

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
        using var paint = new SKPaint { BlendMode = SKBlendMode.Multiply };
        var dark = Colour.Lerp(Colour.White, Colour.Hex(colour), strength);
        paint.Shader = SKShader.CreateRadialGradient(new(960, 480), 1250, [Colour.Lerp(Colour.White, dark, 0.35f).Sk(), dark.Sk()],
            [0.2f, 1], SKShaderTileMode.Clamp);
        p.Canvas.DrawRect(0, 0, 1920, 1100, paint);
    }
}
