/*
 * Pairs the names of sails, decks, currencies and level badges with delegates that paint them when
 * run. The helpers draw straight onto the Painting they are given and hand it back for chaining,
 * so the order of calls is the order of the layers. Afloat must come before the sails, which then
 * hang in front of its masts, while Deck, Coin and Badge need nothing painted beforehand. Only the
 * sail entries lay a ground.
 */
using static Harrowdeep.Content.Shapes;
using static Harrowdeep.Content.Substance;

namespace Harrowdeep.Content;

/// Sails and decks, money and the badges of the captain's levels.
static class FittingIcons
{
    // csharpier-ignore
    public static readonly (string Name, Action<Painting> Paint)[] All =
    [
        ("sail_spirit",  p => Afloat(p.Ground(0x6aa6c8), Oak, (256, 60))
            .Body(Svg("M128 96 H384 Q420 210 384 312 Q256 276 128 312 Q92 210 128 96 Z"), Dyed(0xdcecf2, 0.2f, Grain.Cloth))
            .Body(Box(256, 96, 300, 18, 8), Oak)),
        ("sail_lateen",  p => Afloat(p.Ground(0xb08a52), Oak, (222, 70))
            .Body(Svg("M92 300 L408 44 Q430 200 378 332 Q240 290 92 300 Z"), Sailcloth).Body(Line("M76 316 L420 36", 20), DarkOak)),
        ("sail_square",  p => Afloat(p.Ground(0x4a9a8a), DarkOak, (150, 90), (362, 90))
            .Rig(150, 0xf0e2c0).Rig(362, 0xf0e2c0).Body(Line("M150 210 H362", 8), Rope, line: 4, shadow: 0)),
        ("sail_gaff",    p => Afloat(p.Ground(0x8a4a5a), Mahogany, (150, 40))
            .Body(Svg("M166 130 L350 50 Q420 190 438 330 H166 Z"), Dyed(0xd0523c, 0.2f, Grain.Cloth))
            .Body(Line("M150 140 L366 44", 18), DarkOak).Body(Line("M150 336 H452", 18), DarkOak)),
        ("sail_bermuda", p => Afloat(p.Ground(0x3a5fb0), Dyed(0xf4f4f0, 0.8f), (236, 20))
            .Body(Svg("M250 24 Q404 170 432 336 H250 Z"), Pearl)
            .Body(Svg("M222 70 Q216 220 62 336 Q160 346 222 330 Z"), Dyed(0x3a8ae0, 0.5f)).Body(Line("M236 340 H444", 14), Silver)),

        ("deck_gold",    p => Deck(p, Oak, Gold, Dyed(0x2a4a7a, 0.4f, Grain.Wood), 1)),
        ("deck_elite",   p => Deck(p, Mahogany, Silver, Dyed(0x1c6a6a, 0.5f, Grain.Wood), 2)),

        ("cur_gold",     p => Coin(Coin(p, 330, 330, 150, "anchor"), 206, 206, 184, "pirate-skull")),
        ("cur_pearl",    p => p.Icon("scallop", [Dyed(0xb89ad8, 0.5f)], 256, 210, 500, line: 18).Ball(Pearl, 256, 322, 150)
            .Glow(210, 270, 70, 0xffffff, 0.5f)),
        ("cur_crystal",  p => p.Body(Poly(120, 250, 60, 330, 110, 460, 220, 470), Amethyst, 26)
            .Body(Poly(392, 230, 456, 320, 410, 460, 292, 470), Amethyst, 26)
            .Body(Poly(256, 24, 366, 150, 340, 480, 172, 480, 146, 150), Dyed(0x4fd8f0, 1), 40)
            .Flat(Poly(256, 40, 236, 150, 222, 460, 184, 460, 164, 156), Colour.White.Faded(0.35f)).Glint(210, 130, 70)),

        ("badge_level",  p => Badge(p, Star(256, 262, 246, 196, 12), Gold, 0x1c3a6a)),
        ("badge_elite",  p => Badge(p, Star(256, 262, 254, 176, 6), Silver, 0x5a1c6a)),
    ];

    /// The hull that carries a rig, with the heights of its masts.
    static Painting Afloat(Painting p, Substance hull, params (float X, float Top)[] masts)
    {
        // Box takes a centre and a size, so a top of 60 gives centre 230 and height 340: a mast
        // from 60 down to 400.
        foreach (var (x, top) in masts)
            p.Body(Box(x, (top + 400) / 2, 20, 400 - top, 6), DarkOak, turn: 90);
        // Follows the masts to hide their feet: its upper edge sags to about 374 amidships, above
        // the 400 where they end.
        p.Body(Svg("M60 356 Q256 400 460 340 Q436 440 380 456 H130 Q80 430 60 356 Z"), hull);
        // Comes last so the waves, around y 440, lap over the bottom of the hull at 456.
        return p.Body(
            Svg("M4 440 Q64 410 128 440 T256 440 T384 440 T508 440 V470 Q508 508 470 508 H42 Q4 508 4 470 Z"),
            Dyed(0x2a78b0, 0.8f),
            24,
            line: 0,
            shadow: 0
        );
    }

    /// <summary>
    /// Hangs three square sails on one mast but draws no mast, so x has to match one given to
    /// Afloat.
    /// </summary>
    static Painting Rig(this Painting p, float x, uint canvas)
    {
        // Each entry is a yard's height, half the sail's width and its drop, lowest sail first.
        // The lowest runs from 244 to 344, and the one above ends at 232, leaving 12 between them.
        // Sides bulge by 8, half of their control point's 16, so rigs at 150 and 362 just meet at
        // 256. All these values are whole, so the path text holds no decimal separator.
        foreach (var (y, half, drop) in ((float, float, float)[])[(244, 98, 100), (156, 80, 76), (92, 60, 52)])
            p.Body(
                    Svg(
                        $"M{x - half} {y} H{x + half} Q{x + half + 16} {y + drop / 2} {x + half} {y + drop} Q{x} {y + drop - 20} "
                            + $"{x - half} {y + drop} Q{x - half - 16} {y + drop / 2} {x - half} {y} Z"
                    ),
                    Dyed(canvas, 0.1f, Grain.Cloth),
                    line: 7
                )
                .Body(Box(x, y, half * 2 + 24, 12, 5), DarkOak, line: 5);
        return p;
    }

    /// A piece of a ship's side with its guns run out.
    static Painting Deck(Painting p, Substance planks, Substance trim, Substance paint, int rows)
    {
        // One row of guns gives 258, two give 366.
        var height = 150 + rows * 108;
        // The line the rails, ports and posts are measured from: 155 for one row, 101 for two. It
        // lies 22 below the planks' upper edge, as they are centred on 262. A third row would
        // bring it to 47 and push the handrail to a negative y.
        var top = 284 - height / 2;
        p.Body(Box(256, 262, 460, height, 18), planks, 20);
        p.Body(Box(256, top + 52, 460, 52, 4), paint, 14, line: 4, shadow: 0);
        for (var row = 0; row < rows; row++)
        for (var port = 0; port < 3; port++)
        {
            // Ports stand at x 110, 256 and 402. With two rows they sit at y 247 and 355, and the
            // lower lids start at 291, just clear of the upper openings' end at 288.
            var (x, y) = (110 + port * 146f, top + 146 + row * 108f);
            p.Body(Box(x, y - 52, 112, 24, 5), Dyed(0xa83226, 0.4f), 8, line: 6);
            // Painted from back to front: the dark opening, the gun's face, its ring, then the
            // bore.
            p.Flat(Box(x, y, 100, 82, 4), Colour.Hex(0x120c0c))
                .Body(Disc(x, y + 2, 38), Iron, bulge: 1.3f)
                .Body(Ring(x, y + 2, 41, 27), trim, line: 4)
                .Flat(Disc(x, y + 2, 19), Colour.Black);
        }
        // Drawn after the ports, so the middle rail covers the upper part of the first row's lids
        // and the lower edge of the painted strip.
        foreach (var y in (float[])[top + 8, top + 84, top + height - 12])
            p.Body(Box(256, y, 488, 28, 12), trim, line: 8);
        // Eight posts, from x 60 to 452. Turned takes pairs of height and half width, so each post
        // is 16 wide at its ends and 28 at its belly.
        for (var x = 60; x < 500; x += 56)
            p.Body(Turned(x, (top - 60, 8), (top - 36, 14), (top - 8, 8)), trim, line: 7);
        // The handrail follows the posts to cover their upper ends.
        return p.Body(Box(256, top - 66, 488, 24, 10), planks, line: 8);
    }

    /// <summary>
    /// Ring and sign scale with the radius, but the ring's insets are fixed at 12 and 34, so the
    /// radius must stay well above 34. For cur_gold the inner call runs first, which puts the
    /// smaller coin behind the larger.
    /// </summary>
    static Painting Coin(Painting p, float x, float y, float radius, string sign) =>
        p.Body(Disc(x, y, radius), Gold, 16)
            .Body(Ring(x, y, radius - 12, radius - 34), Gold, line: 4, shadow: 0)
            .Icon(sign, Dyed(0xffd468, 0.8f), x, y, radius * 1.15f, line: 7);

    /// A plate with a dark field in its middle, where a number stands.
    static Painting Badge(Painting p, SkiaSharp.SKPath plate, Substance rim, uint field) =>
        p.Body(plate, rim, 24)
            .Body(Disc(256, 258, 152), Dyed(field, 0.5f), 30, line: 10)
            .Stroke(Disc(256, 258, 136), Colour.Hex(0xffe3a0).Sk(), 5, 0.5f);
}
