/*
 * Paints the logo, the crest, a divider and the language flags, each reached through a named
 * action in All. Shapes are given in units in which 256 is the horizontal centre, and later calls
 * cover earlier ones, so the order within a method decides what lies in front. The flags share
 * Flag, which supplies cloth, folds and border and calls back for the design. The crest and the
 * intro emblem share Arms; the emblem only moves the canvas down by 42 first.
 */
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// The game's name and arms, and the flags of its languages.
static class Heraldry
{
    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("Login/T_LoginLogo",    Logo),
        ("Login/T_LoginCrest",   p => Arms(p)),
        ("Intro/T_IntroEmblem",  p => { p.Canvas.Translate(0, 42); Arms(p); }),
        ("Login/T_LoginDivider", Divider),
        ("HudV3/flag_en", p => Flag(p, 0x012169, q => q
            .Stroke(Svg("M0 64 L512 448 M512 64 L0 448"), new(255, 255, 255), 76)
            .Stroke(Svg("M0 64 L512 448 M512 64 L0 448"), new(0xc8, 0x10, 0x2e), 28)
            .Flat(Box(256, 256, 512, 128), Colour.White).Flat(Box(256, 256, 128, 512), Colour.White)
            .Flat(Box(256, 256, 512, 76), Colour.Hex(0xc8102e)).Flat(Box(256, 256, 76, 512), Colour.Hex(0xc8102e)))),
        ("HudV3/flag_pt", p => Flag(p, 0xd81e1e, q => q.Flat(Box(100, 256, 204, 512), Colour.Hex(0x0a6a2c))
            .Flat(Ring(202, 256, 92, 70), Colour.Hex(0xffd92a))
            .Stroke(Svg("M112 256 H292 M202 166 V346"), new(0xff, 0xd9, 0x2a), 10)
            .Flat(Svg("M150 196 H254 V266 Q254 322 202 330 Q150 322 150 266 Z"), Colour.Hex(0xd81e1e))
            .Flat(Svg("M168 214 H236 V264 Q236 302 202 310 Q168 302 168 264 Z"), Colour.White)
            .Flat(Disc(202, 238, 9), Colour.Hex(0x1c3a9a)).Flat(Disc(202, 284, 9), Colour.Hex(0x1c3a9a))
            .Flat(Disc(183, 260, 9), Colour.Hex(0x1c3a9a)).Flat(Disc(221, 260, 9), Colour.Hex(0x1c3a9a))
            .Flat(Disc(202, 261, 9), Colour.Hex(0x1c3a9a)))),
        ("HudV3/flag_es", p => Flag(p, 0xc60b1e, q => q.Flat(Box(256, 256, 512, 190), Colour.Hex(0xffc400))
            .Flat(Svg("M128 214 H212 V270 Q212 316 170 322 Q128 316 128 270 Z"), Colour.Hex(0xb01c1c))
            .Flat(Box(150, 244, 34, 36), Colour.Hex(0xe8c040)).Flat(Box(191, 282, 34, 30), Colour.Hex(0xe8c040))
            .Flat(Box(170, 200, 76, 20, 6), Colour.Hex(0xb01c1c)).Flat(Box(104, 262, 15, 110), Colour.Hex(0xf0e8e0))
            .Flat(Box(236, 262, 15, 110), Colour.Hex(0xf0e8e0)))),
        ("HudV3/flag_tr", p => Flag(p, 0xe30a17, q => q.Flat(Disc(196, 256, 104).Cut(Disc(224, 256, 84)), Colour.White)
            .Flat(Star(318, 256, 54, 21, 5, -MathF.PI / 2 + 0.31f), Colour.White))),
        ("HudV3/flag_el", p => Flag(p, 0x0d5eaf, q =>
        {
            // Nine stripes share the height from 64 to 448, each 42.67 high. Only the odd ones are
            // painted, the field showing through as the rest: i = 1 is centred on 128 and runs
            // from 106.7 to 149.3.
            for (var i = 1; i < 9; i += 2) q.Flat(Box(256, 64 + (i + 0.5f) * 384 / 9, 512, 384 / 9f), Colour.White);
            // The canton is five stripes high, 5 * 42.67 = 213.4, so its lower edge meets a
            // stripe's edge; the arms of its cross are one stripe wide.
            q.Flat(Box(107, 170.6f, 214, 213.4f), Colour.Hex(0x0d5eaf)).Flat(Box(107, 170.6f, 214, 42.6f), Colour.White)
                .Flat(Box(107, 170.6f, 42.6f, 213.4f), Colour.White);
        })),
    ];

    /// <summary>
    /// The charge may draw past the cloth, as the designs 512 wide do, because it is painted inside
    /// the cloth's outline. It must come after the field, which would cover it, and before the
    /// folds, which have to shade field and charge alike.
    /// </summary>
    static void Flag(Painting p, uint field, Action<Painting> charge)
    {
        var cloth = Box(256, 256, 496, 376, 34);
        // This dark stroke reaches 10 outside the cloth and the gold one painted last reaches 5.5,
        // which leaves a dark edge of 4.5 around the gold.
        p.Stroke(cloth, new(6, 10, 20), 20, 0.8f)
            .Inside(cloth, q =>
            {
                q.Flat(Box(256, 256, 512, 512), Colour.Hex(field));
                charge(q);
                // The sign picks the colour and the size gives the opacity: 0.30 is a white fold
                // at 0.30, -0.34 a dark one at 0.34.
                foreach (var (x, light) in ((float, float)[])[(70, 0.30f), (200, -0.34f), (330, 0.26f), (470, -0.36f)])
                    q.Flat(Oval(x, 256, 46, 300), (light > 0 ? Colour.White : Colour.Hex(0x081030)).Faded(MathF.Abs(light)), 26);
            });
        p.Stroke(cloth, new(0xd8, 0xae, 0x5e), 11);
    }

    /// Anchor and skull in a rope, sabres behind, a crown above, the sea below.
    static void Arms(Painting p)
    {
        p.Icon("crossed-sabres", [Steel, Steel, Gold, Gold], 256, 268, 470, line: 12);
        // The gold disc shows as a ring from 162 to 186, and the rope below runs along its middle,
        // at 174.
        p.Body(Disc(256, 268, 186), Gold, 18).Body(Disc(256, 268, 162), Dyed(0x16305a, 0.6f), 50, line: 9);
        for (var i = 0; i < 30; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 30);
            // A turn of 12 degrees per link matches the step of Tau / 30 around the circle, so
            // each link keeps the same slant to the rim. A different count needs both numbers
            // changed.
            p.Body(Oval(256, 256, 21, 12).Placed(256 + 174 * cos, 268 + 174 * sin, 1, i * 12 + 55), Rope, line: 4, shadow: 0);
        }
        // The waves run from 40 to 480, wider than the disc, and are held inside it. They come
        // before the anchor and skull, which stand in front of the water.
        p.Inside(Disc(256, 268, 160), q =>
            q.Body(Svg("M60 372 Q110 340 160 372 T260 372 T360 372 T460 372 V460 H60 Z"), Dyed(0x2f9ac0, 0.8f), 30, line: 7)
                .Body(Svg("M40 404 Q90 376 140 404 T240 404 T340 404 T440 404 V480 H40 Z"), Dyed(0x1c6a9a, 0.8f), 30, line: 7)
        );
        p.Icon("anchor", Silver, 256, 280, 236, 45, line: 12)
            .Icon("death-skull", Bone, 256, 262, 122, line: 12)
            .Icon("queen-crown", [Gold, Ruby], 256, 74, 170, line: 12);
    }

    static void Logo(Painting p)
    {
        p.Icon("anchor", Forged(0x86a2c4), 256, 84, 132, 45, line: 7);
        p.Body(
            Svg(
                "M30 131 Q90 119 140 130 T236 130 T332 130 T428 130 L484 126 Q462 140 428 141 Q380 146 332 139 T236 140 T140 140 "
                    + "Q80 142 30 131 Z"
            ),
            Dyed(0x3aa0c8, 0.8f),
            line: 4
        );
        // The name comes after the anchor and the wave so that neither covers its letters.
        p.Text("SALTGRAVE", 256, 82, 76, Gold, line: 7);
        p.Glint(39, 60, 15, 0xfff0c0).Glint(469, 60, 13, 0xfff0c0);
    }

    static void Divider(Painting p)
    {
        // The side mirrors each piece about x = 256: the taper is 4 high at 232 or 280 and ends in
        // a point at 6 or 506. All pieces centre on y = 11.6, since this picture is a low strip.
        foreach (var side in (int[])[-1, 1])
            p.Body(Poly(256 + side * 24, 9.6f, 256 + side * 250, 11.6f, 256 + side * 24, 13.6f), Gold, line: 1, shadow: 0)
                .Body(
                    Poly(256 + side * 34, 11.6f, 256 + side * 41, 6.6f, 256 + side * 48, 11.6f, 256 + side * 41, 16.6f),
                    Gold,
                    line: 1.4f,
                    shadow: 0
                );
        p.Body(Poly(238, 11.6f, 256, 1.8f, 274, 11.6f, 256, 21.4f), Gold, line: 1.6f, shadow: 0)
            .Body(Disc(256, 11.6f, 4.6f), Ruby, line: 1, shadow: 0);
    }
}
