/*
 * Builds the round sea chart in the upper right corner of the HUD. Chart stacks a frame, a
 * computed sea texture, a ring of ticks, a north badge and seven ship arrows, and hands the arrows
 * to HudMotion, which turns them. DrawChart computes the texture pixel by pixel, and the result is
 * kept in a static field for later builds.
 */
namespace Harrowdeep.Tools;

static partial class InterfacePages
{
    static Texture? chart;

    static void Chart(SceneObject root, HudMotion motion)
    {
        var frame = Image.Make("Chart", root, null, ink, new(268));
        frame.Rect.Tie(1, 1, new(-24, -26));
        (frame.Radius, frame.Border, frame.BorderColour, frame.IsTarget) = (999, 5, gold, true);
        frame.Outline = new Outline(ink, 3);
        frame.Shadow = new DropShadow(new Colour(0, 0, 0, 0.6f), new Vector2(0, -4), 14);
        var sea = Image.Make("Sea", frame.Object, null, Colour.White, new(252));
        if (!chart)
            chart = DrawChart(256);
        (sea.Texture, sea.Radius) = (chart, 999);
        // Ticks stand 11.25 degrees apart. Sine for x and cosine for y start the ring at the top
        // and run it clockwise: tick 8 lies at (124, 0) and is turned by -90. Every eighth is
        // larger and brighter.
        for (var i = 0; i < 32; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 16);
            var tick = Image.Make(
                "Tick",
                frame.Object,
                null,
                lightGold.Faded(i % 8 == 0 ? 1 : 0.5f),
                new(i % 8 == 0 ? 4 : 2, i % 8 == 0 ? 14 : 8),
                new Vector2(sin, cos) * 124
            );
            tick.Rect.Angle = -i * 360 / 32f;
        }
        var north = Image.Make("North", frame.Object, null, ink, new(34), new(0, 134));
        (north.Radius, north.Border, north.BorderColour) = (999, 2, gold);
        Write(north.Object, "N", Title, 20, lightGold, TextPlace.Middle, new(0.5f), default, new(30));
        for (var i = 0; i < 7; i++)
        {
            var blip = Image.Make(
                "Ship",
                frame.Object,
                Icon("plain-arrow"),
                i == 0 ? Colour.White
                    : i % 2 == 0 ? good
                    : foe,
                new(i == 0 ? 24 : 17),
                new(i * 23 % 90 - 40, i * 37 % 80 - 50)
            );
            // The first arrow is the captain's own ship and belongs in the centre; the formula
            // above would put it at (-40, -50).
            if (i == 0)
                blip.Rect.Position = new(0, 0);
            motion.Blips.Add(blip.Rect);
        }
        var plate = Panel(root, "Place", new(1, 1), new(-52, -308), new(212, 38)).Object;
        Write(plate, "Saint Orlo Roads", Text, 22, paper, TextPlace.Middle, new(0.5f), default, new(200, 30));
    }

    /// Islands and depth lines from a few sines.
    static Texture DrawChart(int side)
    {
        var pixels = new byte[side * side * 4];
        for (var i = 0; i < side * side; i++)
        {
            // Column and row each become a range from 0 up to 5, so the pattern does not depend on
            // the side length.
            var (x, y) = (i % side / (float)side * 5, i / side / (float)side * 5);
            var height =
                MathF.Sin(x * 1.3f + 0.4f) * MathF.Cos(y * 1.1f - 0.6f)
                - 0.55f
                + 0.45f * MathF.Sin(x * 2.9f + y * 1.7f)
                + 0.2f * MathF.Sin(y * 6.1f - x * 4.3f);
            // Marks heights close to a multiple of 0.2, which gives contour lines.
            var isLine = MathF.Abs(height * 5 - MathF.Round(height * 5)) < 0.05f;
            // Above 0.18 is land, down to 0.05 is beach, and the rest is sea that darkens until a
            // depth of about 0.83. The line colour is added in the sea branch only, so land has no
            // contours.
            var colour =
                height > 0.18f ? Colour.Lerp(Colour.Hex(0x8a8a55), Colour.Hex(0xc9b27a), height)
                : height > 0.05f ? Colour.Hex(0xd9c48a)
                : Colour.Lerp(Colour.Hex(0x1d5a7a), Colour.Hex(0x0c2742), Math.Clamp(-height * 1.2f, 0, 1))
                    + (isLine ? new Colour(0.05f, 0.09f, 0.12f, 0) : default);
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = (
                colour.Bytes.R,
                colour.Bytes.G,
                colour.Bytes.B,
                255
            );
        }
        return new Texture("Chart", side, side, pixels);
    }
}
