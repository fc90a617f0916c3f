/*
 * Paints the hair and beard of a portrait in three passes that Figure calls at different depths.
 * BackHair comes before coat and face, so the head covers its middle; Growth lays the beard over
 * the finished features; FrontHair then puts the fringe over the brow. The passes share Half for
 * the head's width, Strands for the hair's substance and At for the turn of the head. Outlines are
 * SVG paths in the portrait's own units, centred on X.
 */
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// Beards and hair.
sealed partial record Portrait
{
    /// <summary>
    /// Points near the middle go through At and shift with the turned face, while points at the
    /// sides are measured from X and Half, as the skull is. Mixing the two up would pull the beard
    /// off the jaw or off the mouth.
    /// </summary>
    void Growth(Painting p)
    {
        var (w, mouth) = (Half, Colour.Hex(0x5a1c18));
        var tache = Svg(
            $"M{At(0)} 322 Q{At(-30)} 318 {At(-58)} 352 Q{At(-34)} 350 {At(0)} 340 Q{At(34)} 350 {At(58)} 352 Q{At(30)} "
                + $"318 {At(0)} 322 Z"
        );
        // The patch ends in a plain box at 430, so it needs the skull as a clip to take the shape
        // of the jaw.
        if (Beard == Beard.Stubble)
            p.Inside(Skull(), q =>
                q.Flat(
                    Svg($"M{X - w} 300 Q{At(-40)} 330 {At(0)} 320 Q{At(40)} 330 {X + w} 300 V430 H{X - w} Z"),
                    Colour.Hex(HairColour).Faded(0.42f),
                    10
                )
            );
        if (Beard is Beard.Goatee)
            p.Body(
                Svg($"M{At(-24)} 366 Q{At(0)} 376 {At(24)} 366 Q{At(28)} 410 {At(0)} 452 Q{At(-28)} 410 {At(-24)} 366 Z"),
                Strands,
                line: 5
            );
        if (Beard is Beard.Whiskers)
            foreach (var side in (float[])[-1, 1])
                p.Body(
                    Svg(
                        $"M{X + side * (w + 8)} 250 Q{X + side * (w + 34)} 320 {X + side * (w + 6)} 376 Q{X + side * 70} 410 "
                            + $"{X + side * 52} 372 Q{X + side * 84} 320 {X + side * (w - 16)} 250 Z"
                    ),
                    Strands,
                    line: 5
                );
        // How far the beard hangs below the chin. With a common chin at 414, Short ends at 440,
        // Full at 480 and Long at 530; at 0 no full beard is painted.
        var drop = Beard switch
        {
            Beard.Short => 26f,
            Beard.Full => 66,
            Beard.Long => 116,
            _ => 0,
        };
        if (drop > 0)
        {
            p.Body(
                Svg(
                    $"M{X - w - 4} 262 Q{X - w - 18} 350 {X - w * 0.66f} {400 + drop * 0.3f} Q{X - 46} {Chin + drop * 0.9f} "
                        + $"{X - 14} {Chin + drop} Q{X + 4} {Chin + drop * 0.8f} {X + 20} {Chin + drop * 0.95f} "
                        + $"Q{X + 60} {Chin + drop * 0.8f} {X + w * 0.7f} {400 + drop * 0.3f} Q{X + w + 18} 350 {X + w + 4} 262 Q{X + w - 10} "
                        + $"316 {At(54)} 326 Q{At(30)} 318 {At(0)} 326 Q{At(-30)} 318 {At(-54)} 326 Q{X - w + 10} 316 {X - w - 4} 262 Z"
                ),
                Strands,
                line: 6,
                bulge: 0.8f
            );
            // The beard's upper edge lies near 326 and so covers the mouth at 352, which is why a
            // mouth is painted again on top.
            p.Flat(Oval(At(0), 352, 27, 8), mouth).Flat(Oval(At(0), 356, 20, 5), Colour.Hex(0xc8705c));
        }
        if (Beard is not (Beard.None or Beard.Stubble))
            p.Body(tache, Strands, line: 4);
    }

    void BackHair(Painting p)
    {
        var w = Half;
        if (Hair == Hair.Long)
            p.Body(
                Svg(
                    $"M{X} 84 Q{X + w + 66} 96 {X + w + 44} 300 Q{X + w + 70} 400 {X + w + 26} 470 H{X - w - 26} "
                        + $"Q{X - w - 70} 400 {X - w - 44} 300 Q{X - w - 66} 96 {X} 84 Z"
                ),
                Strands
            );
        if (Hair == Hair.Wild)
            p.Body(Star(X, 232, w + 96, w + 30, 15), Strands);
        if (Hair == Hair.Bun)
            p.Body(Disc(X + 16, 82, 54), Strands).Body(Oval(X, 210, w + 20, 116), Strands);
        // Three curls a side, at 252, 296 and 340, each 4 units closer to the head than the one
        // above.
        if (Hair == Hair.Wig)
            foreach (var side in (float[])[-1, 1])
                for (var i = 0; i < 3; i++)
                    p.Body(Box(X + side * (w + 22 - i * 4), 252 + i * 44, 62, 42, 20), Strands, line: 6);
        // Six knots a side, 36 apart; the odd ones sit 6 units further out, which gives the zigzag
        // of a plait.
        if (Hair == Hair.Braids)
            foreach (var side in (float[])[-1, 1])
                for (var i = 0; i < 6; i++)
                    p.Body(Oval(X + side * (w + 20 + (i % 2) * 6), 250 + i * 36, 24, 24), Strands, line: 6);
    }

    void FrontHair(Painting p)
    {
        var w = Half;
        // Must come before the switch, whose last arm would otherwise give a bald head the common
        // fringe, as it does for Crop and Wild.
        if (Hair == Hair.None)
            return;
        var fringe = Hair switch
        {
            Hair.Wig => $"M{X - w - 16} 250 Q{X - w - 20} 84 {X} 76 Q{X + w + 20} 84 {X + w + 16} 250 Q{X + w - 16} 176 {X + 50} 158 "
                + $"Q{X} 146 {X - 50} 158 Q{X - w + 16} 176 {X - w - 16} 250 Z",
            Hair.Bun or Hair.Long or Hair.Braids =>
                $"M{X - w - 14} 270 Q{X - w - 24} 90 {X} 84 Q{X + w + 24} 90 {X + w + 14} 270 Q{X + w - 4} 190 {X + 24} 150 Q{X - 30} "
                    + $"190 {X - w + 6} 210 Z",
            _ => $"M{X - w - 10} 262 Q{X - w - 26} 100 {X - 20} 88 Q{X + w + 18} 84 {X + w + 10} 262 L{X + w - 8} 214 Q{X + 74} 176 "
                + $"{X + 46} 168 L{X + 20} 184 L{X - 4} 160 L{X - 36} 186 L{X - 62} 166 Q{X - w + 8} 190 {X - w + 8} 216 Z",
        };
        p.Body(Svg(fringe), Strands, line: 6, bulge: 0.8f);
    }
}
