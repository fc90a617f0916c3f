/*
 * Paints small square textures from formulas and adds them to the output under the given key. Make
 * draws the table's entries in parallel; Draw samples a painter nine times per pixel and averages
 * colour by cover. The painters work from their arguments alone and share no changing state, which
 * lets them run side by side. They describe shapes as signed measures, positive inside, that Edge
 * turns into cover, and they join or cut shapes with Max, Min and products.
 */
namespace Harrowdeep.Content;

/// The lagoon's animals, painted from above with the nose up; the dolphin from its side with the nose to the right.
static class Creatures
{
    const int Size = 256;

    /// Colour and cover at a place from -1 to 1 each way, y towards the nose.
    delegate (uint Rgb, float Alpha) Painter(float x, float y);

    // csharpier-ignore
    static readonly (string Name, Painter Paint)[] all =
    [
        ("fish_1",   (x, y) => Fish(x, y, 0.17f, 0xffc22e, 0xfff1a8, 0x14335c, 3.2f)),
        ("fish_2",   (x, y) => Fish(x, y, 0.21f, 0xff6a2a, 0xffe8d8, 0xf7f7f0, 2.1f)),
        ("fish_3",   (x, y) => Fish(x, y, 0.24f, 0x1d5fd0, 0x7fd0ff, 0xffd23f, 1.2f)),
        ("fish_4",   (x, y) => Fish(x, y, 0.12f, 0xc9e6ee, 0xffffff, 0x4f8fa8, 0)),
        ("turtle",   Turtle),
        ("ray",      Ray),
        ("starfish", Starfish),
        ("dolphin",  Dolphin),
    ];

    /// <summary>
    /// Output.Add is called from several threads here, and in no fixed order, so nothing may depend
    /// on which animal comes first.
    /// </summary>
    public static void Make(Output output, string key) =>
        Parallel.ForEach(all, creature =>
            output.Add(
                $"{key}/{creature.Name}",
                "texture",
                new Texture(creature.Name, Size, Size, Draw(creature.Paint)) { HasMips = true }.Write()
            )
        );

    /// <summary>
    /// Row 0 holds y near -1, so the nose of an animal seen from above lies in the last rows. The
    /// result is four bytes a pixel: red, green, blue, cover.
    /// </summary>
    static byte[] Draw(Painter paint)
    {
        const int fine = 3;
        var pixels = new byte[Size * Size * 4];
        for (var v = 0; v < Size; v++)
        for (var u = 0; u < Size; u++)
        {
            // X, Y and Z gather colour times cover, W gathers cover alone, so samples outside the
            // shape hardly tint the rim.
            var sum = Vector4.Zero;
            for (var i = 0; i < fine * fine; i++)
            {
                // Samples sit at 1/6, 1/2 and 5/6 of the pixel each way; the first one of pixel 0
                // lies at 0.167 / 256 * 2 - 1, about -0.9987.
                var (x, y) = ((u + (i % fine + 0.5f) / fine) / Size * 2 - 1, (v + (i / fine + 0.5f) / fine) / Size * 2 - 1);
                var (rgb, alpha) = paint(x, y);
                var colour = Rgba.Hex(rgb).Vector;
                sum += new Vector4(colour.X * alpha, colour.Y * alpha, colour.Z * alpha, alpha);
                // Clear pixels keep the colour of the body, or its rim would turn dark in the distance.
                if (alpha < 0.01f)
                    sum += new Vector4(colour.X, colour.Y, colour.Z, 1) * 1e-4f;
            }
            var at = (v * Size + u) * 4;
            // Dividing by the summed cover undoes the weighting. W is above zero even for a clear
            // pixel, because the small share added above leaves 9e-4.
            for (var part = 0; part < 3; part++)
                pixels[at + part] = (byte)(Math.Clamp(sum[part] / sum.W, 0, 1) * 255);
            // Cover is the mean of nine samples: four full and five clear ones give 0.444, stored
            // as 113. The 1e-4 of a clear pixel rounds down to 0.
            pixels[at + 3] = (byte)(Math.Clamp(sum.W / (fine * fine), 0, 1) * 255);
        }
        return pixels;
    }

    /// Half as broad as `broad` at its widest, with fins, a forked tail and bands.
    static (uint, float) Fish(float x, float y, float broad, uint back, uint belly, uint band, float bands)
    {
        var along = (y + 0.62f) / 1.5f; // 0 at the root of the tail, 1 at the nose
        // The range test keeps the sine from going negative, where MathF.Pow would give NaN. The
        // inner power of 0.75 moves the widest place back to along = 0.40, where the half width is
        // about broad + 0.012.
        var half = along is > 0 and < 1 ? broad * MathF.Pow(MathF.Sin(MathF.PI * MathF.Pow(along, 0.75f)), 0.7f) + 0.02f * (1 - along) : 0;
        var body = Edge(half - MathF.Abs(x));
        // The tail widens backwards, from a half width of 0.015 at y = -0.55 to 0.263 at -0.95.
        var fork = y is < -0.55f and > -0.95f ? (-0.55f - y) * 0.62f + 0.015f : 0;
        // The second factor cuts the notch: on the midline the tail ends at y = -0.86, at x = 0.1
        // only at -0.95.
        var tail = Edge(fork - MathF.Abs(x)) * Edge(MathF.Abs(x) * 0.9f - (-0.86f - y));
        // The fins are one swept band across the body: its middle falls from y = 0.16 by half of
        // the distance from the midline, and it ends at 1.75 times broad.
        var fin = Edge(0.16f - MathF.Abs(y - 0.16f - MathF.Abs(x) * -0.5f)) * Edge(broad * 1.75f - MathF.Abs(x)) * 0.8f;
        // 1 on the midline and 0 from nine tenths of the half width outwards; the floor of 0.01
        // avoids dividing by zero where there is no body.
        var spine = Noise.Step(0.9f, 0, MathF.Abs(x) / MathF.Max(half, 0.01f));
        var rgb = Skin.Mix(belly, back, 0.35f + 0.65f * spine);
        // Bands counts the waves along the body, and only their crests are coloured. Zero must
        // skip this, since sin 0.6 = 0.56 lies just above the threshold and would tint the whole
        // fish a little.
        if (bands > 0)
            rgb = Skin.Mix(rgb, band, Noise.Step(0.55f, 0.8f, MathF.Sin(along * MathF.PI * 2 * bands + 0.6f)) * 0.95f);
        // Tail and fins get one flat colour. This has to follow the bands, or they would be
        // striped too.
        if (body < 0.5f)
            rgb = Skin.Mix(back, band, 0.35f);
        // Eyes go on last so that no later mix covers them, one on each side at three quarters of
        // the half width.
        if (along is > 0.80f and < 0.87f && MathF.Abs(MathF.Abs(x) - half * 0.75f) < 0.022f)
            rgb = 0x0b1016;
        return (rgb, MathF.Max(body, MathF.Max(tail, fin)));
    }

    static (uint, float) Turtle(float x, float y)
    {
        // An oval's measure is 1 at its centre, 0 on its rim and negative outside. Taking the
        // absolute x mirrors it, so one call makes both flippers of a pair.
        float Oval(float cx, float cy, float rx, float ry, float turn = 0)
        {
            var (sin, cos) = MathF.SinCos(turn);
            var (dx, dy) = (MathF.Abs(x) - cx, y - cy);
            return 1 - new Vector2((dx * cos + dy * sin) / rx, (dy * cos - dx * sin) / ry).Length();
        }
        var shell = 1 - new Vector2(x / 0.44f, (y + 0.02f) / (y > 0 ? 0.50f : 0.60f)).Length();
        var skin = MathF.Max(
            MathF.Max(Oval(0, 0.66f, 0.13f, 0.20f), Oval(0.56f, 0.30f, 0.15f, 0.44f, -0.95f)),
            Oval(0.34f, -0.58f, 0.09f, 0.22f, 0.7f)
        );
        if (shell > 0)
        {
            // Plates: a row along the back and one on each side.
            var (row, plate) = (MathF.Abs(x) / 0.17f, (y + 0.6f) / 0.21f + (MathF.Abs(x) > 0.15f ? 0.5f : 0));
            // Distance to the nearest seam, in picture units. At x = 0.1, y = 0 the long seam is
            // 0.07 away and the cross seam 0.03, so 0.03 counts and the plate shows its full
            // colour.
            var seam = MathF.Min(MathF.Abs(row - 1) * 0.17f, MathF.Abs(plate - MathF.Round(plate)) * 0.21f);
            var rgb = Skin.Mix(0x8a6a2c, 0x4d5a26, Noise.Layers(x * 9 + 20, y * 9 + 20, 3, 5));
            rgb = Skin.Mix(0xd9c27c, rgb, Noise.Step(0.004f, 0.022f, seam));
            return (Skin.Mix(0xc9b06a, rgb, Noise.Step(0.02f, 0.10f, shell)), Edge(shell));
        }
        var spots = Noise.Step(0.45f, 0.55f, Noise.At(x * 16 + 40, y * 16 + 40, 8));
        return (Skin.Mix(0xbfb98a, 0x56683a, spots), Edge(skin));
    }

    static (uint, float) Ray(float x, float y)
    {
        var side = MathF.Abs(x);
        // A diamond with drawn-out tips and a whip behind.
        var front = 0.62f - side * 0.62f - side * side * 0.12f;
        // The front and back edges meet at a side of about 0.78, which draws the wing out to a
        // tip.
        var back = -0.22f + MathF.Pow(side, 1.6f) * 0.42f;
        var disc = MathF.Min(front - y, y - back) * (side < 0.93f ? 1 : 0);
        // The whip thins from a half width of 0.022 to about 0.007. Elsewhere it is -1 and not 0,
        // because Edge gives half cover at 0.
        var tail = y is < -0.15f and > -0.98f ? 0.022f + (y + 0.15f) * 0.018f - side : -1;
        var rgb = Skin.Mix(0x2c3f52, 0x4d6576, Noise.Layers(x * 5 + 20, y * 5 + 20, 3, 9));
        var spots = Noise.Step(0.70f, 0.78f, Noise.At(x * 11 + 40, y * 11 + 40, 3));
        return (Skin.Mix(rgb, 0xdfeef0, spots * 0.8f), MathF.Max(Edge(disc), Edge(tail)));
    }

    static (uint, float) Starfish(float x, float y)
    {
        // With x given first, the angle counts from the y axis, so one arm points straight towards
        // positive y.
        var (far, turn) = (new Vector2(x, y).Length(), MathF.Atan2(x, y));
        var arm = MathF.Cos(turn * 5) * 0.5f + 0.5f;
        // The cosine has five crests a turn, hence five arms. They reach 0.92, the gaps between
        // them 0.30, and a higher power makes the arms slimmer.
        var reach = 0.30f + 0.62f * MathF.Pow(arm, 1.7f);
        var dots = Noise.Step(0.6f, 0.72f, Noise.At(x * 18 + 40, y * 18 + 40, 6));
        return (Skin.Mix(Skin.Mix(0xe2502c, 0xff9a4a, 1 - far / reach), 0xffe2b0, dots * 0.8f), Edge(reach - far));
    }

    static (uint, float) Dolphin(float x, float y)
    {
        var along = (x + 0.78f) / 1.62f; // 0 at the tail, 1 at the end of the beak
        // The body's middle line arches from -0.05 at both ends to 0.05 halfway. Fins, fluke,
        // shading and eye are measured from it, so they follow a change of the arch.
        var bend = 0.10f * MathF.Sin(along * MathF.PI) - 0.05f;
        var half = along is > 0 and < 1 ? 0.19f * MathF.Pow(MathF.Sin(MathF.PI * MathF.Pow(along, 0.85f)), 0.8f) : 0;
        if (along > 0.86f)
            half = MathF.Min(half, 0.045f) + 0.008f;
        // Keeps the root of the tail at least 0.035 thick, where the sine alone would taper to
        // nothing before the fluke.
        half = MathF.Max(half, along is > 0 and < 0.3f ? 0.035f : 0);
        var body = Edge(half - MathF.Abs(y - bend));
        // A triangle that ends 0.36 above the middle line and leans back by 0.45 of its height.
        // The first limit starts it inside the body, so no gap shows.
        var fin = Edge(MathF.Min(y - bend - half * 0.7f, 0.36f - (y - bend) - MathF.Abs(x + 0.02f + (y - bend) * 0.45f) * 2.1f));
        var flipper = Edge(MathF.Min(bend - half * 0.4f - y, 0.30f + (y - bend) - MathF.Abs(x - 0.26f - (y - bend) * 0.7f) * 2.6f));
        var fluke =
            Edge(0.15f - MathF.Abs(x + 0.86f + MathF.Abs(y - bend) * 0.55f) * 1.9f - MathF.Abs(y - bend) * 0.35f)
            * Edge(0.26f - MathF.Abs(y - bend));
        // About -1 at the belly and 1 at the back; the two mixes below turn this into a pale
        // belly, a grey side and a dark back.
        var light = (y - bend) / MathF.Max(half, 0.02f);
        var rgb = Skin.Mix(0xdfe9ee, 0x4b6a82, Noise.Step(-0.55f, -0.05f, light));
        rgb = Skin.Mix(rgb, 0x2f4a62, Noise.Step(0.25f, 0.9f, light));
        if (body < 0.5f)
            rgb = 0x3c5a72;
        if (new Vector2(x - 0.50f, y - bend - 0.015f).Length() < 0.016f)
            rgb = 0x0a0f14;
        return (rgb, MathF.Max(MathF.Max(body, fin), MathF.Max(flipper, fluke)));
    }

    /// From out (negative) to in over a pixel or two.
    static float Edge(float inside) => Math.Clamp(inside / 0.012f + 0.5f, 0, 1);
}
