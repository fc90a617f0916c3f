/*
 * Paints the single ornaments of the interface, each as a named action in All that stacks shapes
 * from back to front. Short pieces are written in the table itself, and longer ones have a method
 * of their own. Mark, Well and Caption are shared by pieces that differ only in outline, so a
 * change there alters a whole group. Most pieces use coordinates 512 units wide with 256 as the
 * centre, but AdmiralFrame scales the canvas to a measure of its own.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// The single pieces of windows and HUD: buttons, marks, knobs, rings, pointers.
static class Ornaments
{
    /// <summary>
    /// Shared by several pieces so that they match: enamel fills discs and a ring, well the
    /// recesses of check boxes, radio buttons and the slider track, carved the raised signs.
    /// </summary>
    static readonly Substance enamel = Dyed(0x1d3a66, 0.6f),
        well = Dyed(0x14233c, 0.3f),
        carved = Dyed(0xffe0a0, 0.7f);

    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("HudV3/hud3_medallion", p => p.Body(Disc(256, 256, 244), Gold, 30).Body(Disc(256, 256, 204), enamel, 40, line: 12)
            .Stroke(Disc(256, 256, 190), carved.Colour.Sk(), 4, 0.5f)
            .Icon("caravel", [Sailcloth, Mahogany, Sailcloth, Sailcloth, Ruby], 256, 250, 290)),
        ("HudV3/hud3_arrow",     p => p.Body(Poly(60, 256, 330, 60, 330, 170, 460, 170, 460, 342, 330, 342, 330, 452)
            .Rounded(24), Gold, 40, line: 26)),
        ("HudV3/hud3_hit_arc",   HitArc),
        ("HudV3/menu_close",     p => p.Body(Disc(256, 256, 240), Gold, 30).Body(Disc(256, 256, 198), Dyed(0x9a2420, 0.7f), 60, line: 14)
            .Body(Joined(Line("M176 176 L336 336", 54), Line("M336 176 L176 336", 54)), carved, line: 14)),

        ("HudV3/set_check_off",  p => Well(p, Box(256, 256, 430, 430, 60))),
        ("HudV3/set_check_on",   p => Well(p, Box(256, 256, 430, 430, 60)).Icon("check-mark", Gold, 268, 236, 440, line: 26)),
        ("HudV3/set_radio_off",  p => Well(p, Disc(256, 256, 216))),
        ("HudV3/set_radio_on",   p => Well(p, Disc(256, 256, 216)).Body(Disc(256, 256, 116), Gold, line: 20)
            .Glow(256, 256, 200, 0xffd070, 0.4f)),
        ("HudV3/set_slider_track", p => p.Body(Box(256, 9.4f, 506, 13, 6.5f), Brass, line: 2.4f, shadow: 0)
            .Body(Box(256, 9.4f, 501, 8, 4), well, line: 0, shadow: 0)),
        ("HudV3/set_slider_knob", p => p.Ball(Gold, 256, 256, 224).Body(Disc(256, 256, 96), Ruby, line: 14)),

        ("HudV3/quest_giver",    p => Mark(p, Poly(150, 40, 362, 40, 318, 372, 194, 372).Rounded(34))),
        ("HudV3/quest_spot",     p => Mark(p, Line("M112 190 Q112 74 256 74 Q400 74 400 190 Q400 262 316 292 Q256 314 256 372", 88))),
        ("HudV3/chart_ship",     p => p.Icon("caravel",
            [Dyed(0xfff6e0, 0.2f), Dyed(0xb03024, 0.4f), Dyed(0xfff6e0, 0.2f), Dyed(0xfff6e0, 0.2f), Gold], 256, 256, 490, line: 34)),
        ("HudV3/chart_parchment", ChartSheet.Paint),
        ("HudV3/admiral_frame",  AdmiralFrame),

        ("HudV3/win_close",      p => Caption(p, "M96 96 L416 416 M416 96 L96 416")),
        ("HudV3/win_minimize",   p => Caption(p, "M80 400 H432")),
        ("HudV3/win_maximize",   p => Caption(p, "M96 96 H416 V416 H96 Z")),
        ("HudV3/win_restore",    p => Caption(p, "M176 176 V76 H436 V336 H336 M76 176 H336 V436 H76 Z")),

        ("HudV3/Mobile/ui_joystick_base", p => p.Flat(Disc(256, 256, 246), Colour.Hex(0x0b1628).Faded(0.6f))
            .Body(Ring(256, 256, 250, 222), Brass, line: 8)
            .Icon("compass", Dyed(0x8fa8c8, 0.3f), 256, 256, 300, -45, line: 6)),
        ("HudV3/Mobile/ui_joystick_knob", p => p.Ball(Gold, 256, 256, 236).Body(Disc(256, 256, 168), enamel, 60)
            .Icon("ship-wheel", carved, 256, 256, 220, line: 8)),
        ("HudV3/Mobile/ui_round_slot",    p => p.Body(Disc(256, 256, 246), Brass, 20)
            .Body(Disc(256, 256, 216), Dyed(0x1e3354, 0.4f), 50, line: 10)),
        ("HudV3/Mobile/ui_round_button",  p => p.Body(Disc(256, 256, 246), Gold, 26).Body(Disc(256, 256, 206), enamel, 50, line: 12)),

        ("HudV2/T_MinimapArrow", p => p.Body(Poly(256, 24, 420, 470, 256, 380, 92, 470), Dyed(0xfff2cc, 0.5f), line: 44)),
        ("HudV2/T_MinimapFrame", p => p.Body(Ring(256, 256, 250, 214), Gold, line: 8)
            .Body(Ring(256, 256, 232, 222), enamel, line: 4, shadow: 0)),
        ("HudV2/T_HudDisc",      p => p.Flat(Disc(256, 256, 236), Colour.White)),
        ("HudV3/cauldron_aruba", Cauldron),
        ("HudV3/mojo_flask",     p => p.Glow(256, 320, 240, 0x60ff80, 0.5f)
            .Bottle(0x58f078, 230, (60, 50), (160, 50), (220, 130), (330, 184), (430, 130), (462, 90))
            .Icon("death-skull", Bone, 256, 340, 150, line: 10)),
        ("HudV3/guild_treasury", Treasury),
    ];

    /// Gold between a dark and a pale rim: it stands out from sand as from a storm.
    static void Mark(Painting p, SKPath stroke)
    {
        // Both parts get their rims before either gets its gold, so the rim of the dot cannot lie
        // over the stroke above it. The strokes are centred on the outline: the dark one reaches
        // 31 outwards and the pale one 15, leaving 16 of dark around the pale.
        foreach (var part in (SKPath[])[stroke, Disc(256, 492, 58)])
            p.Stroke(part, new(0x14, 0x0a, 0x02), 62, 0.95f).Stroke(part, new(0xff, 0xf4, 0xd0), 30);
        foreach (var part in (SKPath[])[stroke, Disc(256, 492, 58)])
            p.Body(part, Substance.Lit(0xffb41e, 0.45f), 26, line: 8, shadow: 0);
    }

    /// <summary>
    /// The recess is the same shape at 0.84 of its size: a box of 430 shrinks to 361 and leaves
    /// about 34 of brass on each side. Returning the painting lets the caller put a check mark or a
    /// knob on top.
    /// </summary>
    static Painting Well(Painting p, SKPath shape) =>
        p.Body(shape, Brass, 20, line: 24)
            .Inside(shape, q => q.Canvas.Scale(0.86f, 0.86f, 256, 256))
            .Body(shape.Placed(256, 256, 0.84f), well, 30, line: 10, shadow: 0);

    /// <summary>
    /// The same strokes twice, 96 wide in dark and 48 in pale, which leaves a dark edge of 24 on
    /// each side.
    /// </summary>
    static void Caption(Painting p, string strokes) =>
        p.Stroke(Svg(strokes), new(8, 12, 22), 96, 0.8f).Stroke(Svg(strokes), new(0xf6, 0xe6, 0xbe), 48);

    /// Bent as the circle is on which it lies, pointed outwards. Its dark edge holds it off bright sails and foam.
    static void HitArc(Painting p)
    {
        // Two arcs over the same chord make the crescent. The tighter one, of radius 308, peaks
        // near y = 127 and the flatter one, of 430, near 162, so it is about 35 thick in the
        // middle and runs out to points. The triangle's base at 128 meets the peak, and joining
        // the two gives them one common edge.
        var arc = Joined(Svg("M30 226 A308 308 0 0 1 482 226 A430 430 0 0 0 30 226 Z"), Svg("M206 128 L256 62 L306 128 Z"));
        using var paint = new SKPaint { IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 8) };
        paint.Color = new SKColor(40, 0, 4, 210);
        p.Canvas.DrawPath(arc, paint);
        // A second pass deepens the blurred edge: one layer covers 210 / 255 = 0.82, two together
        // about 0.97.
        p.Canvas.DrawPath(arc, paint);
        // The same paint now draws the red, which needs a sharp outline, so the blur has to go
        // first. The shader replaces the paint's colour, but its alpha of 210 still applies.
        paint.MaskFilter = null;
        paint.Shader = SKShader.CreateLinearGradient(
            new(0, 60),
            new(0, 230),
            [new SKColor(255, 92, 66), new SKColor(216, 20, 24)],
            SKShaderTileMode.Clamp
        );
        p.Canvas.DrawPath(arc, paint);
    }

    /// The hull's channel lies at (38, 67), 152 x 10, in a picture of 232 x 86; above it stands the admiral's name.
    static void AdmiralFrame(Painting p)
    {
        // From here on the units are those of a picture 232 wide. The f matters: whole-number
        // division would give 2 instead of 2.207.
        p.Canvas.Scale(512 / 232f);
        p.Icon("feathered-wing", Gold, 152, 21, 46, line: 2).Icon("feathered-wing", Gold, 80, 21, 46, mirrored: true, line: 2);
        // Boxes are given by their centre. The inner one covers x 36 to 192 and y 66 to 78, which
        // surrounds the channel by 2 at the ends and 1 above and below; move both together.
        p.Body(Box(114, 72, 172, 19, 9), Gold, 3, line: 3).Body(Box(114, 72, 156, 12, 6), Dyed(0x180a0c, 0.2f), line: 1.5f, shadow: 0);
        // The side turns the ruby's point outwards, to x = 4 on the left and 224 on the right. Its
        // flat inner edge falls on 38 and 190, exactly the ends of the channel.
        foreach (var (x, side) in ((float, int)[])[(26, -1), (202, 1)])
            p.Body(Poly(x - side * 12, 58, x + side * 4, 48, x + side * 22, 72, x + side * 4, 85, x - side * 12, 82), Ruby, 4, line: 3)
                .Body(Disc(x, 71, 8), Gold, line: 2);
        p.Icon("crowned-skull", [Bone, Gold, Gold], 116, 22, 42, line: 3);
    }

    /// <summary>
    /// The order gives the depth: glow and flames, logs, legs, pot, rings, mouth, brew, bubbles,
    /// and last the skull on the front.
    /// </summary>
    static void Cauldron(Painting p)
    {
        p.Glow(256, 170, 170, 0x50ff78, 0.75f).Flames(0xff7a1c, 0xffe070, 256, 420, 330);
        p.Body(Box(256, 478, 330, 38, 16).Placed(256, 256, 1, 5), DarkOak).Body(Box(256, 478, 330, 38, 16).Placed(256, 256, 1, -5), Oak);
        // The feet splay away from the middle: 120 goes to 96 and 392 to 416.
        foreach (var x in (float[])[120, 392])
            p.Body(Line($"M{x} 380 L{x + (x < 256 ? -24 : 24)} 470", 34), Black);
        p.Body(Svg("M74 170 Q20 240 60 320 Q110 436 256 440 Q402 436 452 320 Q492 240 438 170 Z"), Black, bulge: 1.1f);
        p.Body(Ring(44, 236, 44, 24), Iron).Body(Ring(468, 236, 44, 24), Iron);
        p.Body(Oval(256, 162, 214, 62), Iron, 22).Flat(Oval(256, 162, 184, 44), Colour.Hex(0x08140c));
        // The brew is centred 14 lower than the mouth, so its top lies at 130 against 118 and a
        // strip of the dark inside stays visible behind it. Being a little larger than the mouth,
        // it has to be held inside.
        p.Inside(Oval(256, 162, 184, 44), q =>
            q.Body(Oval(256, 176, 190, 46), Lit(0x48e070, 0.55f), line: 0, shadow: 0)
                .Icon("fluffy-swirl", Lit(0xc8ffb0, 0.7f), 256, 166, 190, line: 0)
        );
        foreach (
            var (x, y, r) in ((float, float, float)[])
                [(180, 150, 26), (320, 140, 34), (262, 106, 22), (214, 62, 15), (338, 70, 20), (286, 34, 11)]
        )
            p.Ball(Lit(0x6cff8a, 0.35f), x, y, r);
        p.Icon("fanged-skull", Bronze, 256, 306, 170, line: 8).Sparks(0x90ffa0, 10, 6, 8);
    }

    static void Treasury(Painting p)
    {
        p.Glow(256, 220, 220, 0xffd070, 0.6f)
            .Icon("open-treasure-chest", [Mahogany, Gold, DarkOak, Mahogany, Mahogany, Gold, Brass], 256, 236, 460);
        // Each place gets two coins, the second 15 higher and painted later, so it overlaps the
        // first like a small pile. They follow the chest in order to lie in front of it.
        foreach (var (x, y) in ((float, float)[])[(70, 452), (140, 474), (330, 478), (404, 456), (462, 474)])
            p.Body(Oval(x, y, 44, 17), Gold, 10).Body(Oval(x + 6, y - 15, 44, 17), Gold, 10);
        p.Body(Poly(238, 434, 270, 470, 238, 502, 206, 470), Ruby, 16).Glint(150, 180, 60, 0xffe8a0).Glint(380, 200, 44, 0xffe8a0);
    }
}
