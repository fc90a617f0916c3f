/*
 * Paints the clothes of a portrait: Dress does the neck and coat, Wear the hat. Both draw straight
 * onto the Painting and return nothing, so layering comes from the order of their calls, with
 * later shapes covering earlier ones. Coat and Hat choose the shapes, while Cloth, HatCloth and
 * Lace turn CoatColour, HatColour and Trim into materials. Some shapes scale with Wide or Half and
 * others have fixed sizes, so a change of head width alters only part of the outfit.
 */
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// Coats and hats.
sealed partial record Portrait
{
    /// <summary>
    /// Worked out anew on each access, as are the two below, so there is no cached copy to refresh
    /// when a colour differs.
    /// </summary>
    Substance Cloth => Substance.Dyed(CoatColour, 0.15f, Grain.Cloth);
    Substance HatCloth => Substance.Dyed(HatColour, 0.2f, Grain.Cloth);
    Substance Lace => Substance.Forged(Trim);

    void Dress(Painting p)
    {
        // The neck widens with Wide while the shoulders stay fixed: a Wide of 1.3 makes it about
        // 151 across at the top and 198 at the foot.
        var neck = Svg($"M{X - 58 * Wide} 360 H{X + 58 * Wide} L{X + 76 * Wide} 470 H{X - 76 * Wide} Z");
        var shoulders = Svg("M18 540 Q22 446 128 424 L206 400 Q256 470 306 400 L384 424 Q490 446 494 540 Z");
        p.Body(neck, Flesh with { Colour = Flesh.Colour * 0.78f });
        // These four and the two tested next make up the whole Coat enum. The sailcloth front goes
        // down first because the coat halves painted later leave a gap between them.
        if (Coat is Coat.Jacket or Coat.Officer or Coat.Cloak or Coat.Apron)
            p.Body(Svg("M170 408 Q256 520 342 408 L352 540 H160 Z"), Substance.Sailcloth, line: 5);
        if (Coat is Coat.Shirt or Coat.Stripes)
        {
            p.Body(shoulders, Cloth);
            // The bands run from -60 to 572, well past the shoulders at 18 to 494, so they are
            // drawn through Inside to stay within the shirt. Metal = 0 keeps Trim's colour without
            // the metal of lace.
            if (Coat == Coat.Stripes)
                p.Inside(shoulders, q =>
                    q.Body(Line("M-60 478 Q256 430 572 478", 18), Lace with { Metal = 0 }, line: 0, shadow: 0)
                        .Body(Line("M-60 520 Q256 472 572 520", 18), Lace with { Metal = 0 }, line: 0, shadow: 0)
                );
            return;
        }
        foreach (var side in (float[])[-1, 1])
        {
            // Mirrors an offset about X: S(54) is X - 54 on the first pass and X + 54 on the
            // second, so one path serves both halves.
            float S(float x) => X + side * x;
            p.Body(Svg($"M{S(54)} 404 L{S(128)} 424 Q{S(236)} 446 {S(240)} 540 H{S(26)} Z"), Cloth);
            if (Coat != Coat.Apron)
                p.Body(
                    Svg($"M{S(50)} 394 L{S(112)} 420 L{S(96)} 474 L{S(24)} 540 L{S(20)} 500 Z"),
                    Coat == Coat.Officer ? Lace : Cloth,
                    14,
                    line: 6
                );
            if (Coat == Coat.Officer)
            {
                p.Body(Oval(S(184), 440, 62, 24), Lace, line: 8);
                // Boxes start at 136 and step by 19, the last at 231. Each is 13 wide, which
                // leaves a gap of 6.
                for (var i = 0; i < 6; i++)
                    p.Body(Box(S(136 + i * 19), 474, 13, 42, 5), Lace, line: 4, shadow: 0);
            }
            if (Coat is Coat.Jacket or Coat.Officer)
                p.Body(Disc(S(118), 500, 11), Lace, line: 5);
        }
        // Waits until both halves are down, since the bib spans the middle and has to lie over
        // them.
        if (Coat == Coat.Apron)
            p.Body(Svg("M186 440 H326 L346 540 H166 Z"), Substance.Leather, 20)
                .Body(Line("M192 446 L170 404 M320 446 L342 404", 14), Substance.Leather);
    }

    /// <summary>
    /// Hat.None has no case, so a bare head passes through without a stroke.
    /// </summary>
    void Wear(Painting p)
    {
        var w = Half + 12;
        // An open path ending at the right edge; the bandana adds the curved hem and the closing
        // Z.
        var dome = $"M{X - w} 190 Q{X - w} 62 {X} 58 Q{X + w} 62 {X + w} 190";
        switch (Hat)
        {
            case Hat.Bandana:
                p.Body(Svg($"M{X + w - 8} 176 L{X + w + 62} 214 L{X + w + 40} 250 L{X + w - 6} 206 Z"), HatCloth)
                    .Body(Svg(dome + $" Q{X} 146 {X - w} 190 Z"), HatCloth, bulge: 0.8f)
                    .Body(Line($"M{X - w + 4} 182 Q{X} 140 {X + w - 4} 182", 24), HatCloth, line: 5);
                foreach (var (x, y) in ((float, float)[])[(-60, 120), (0, 96), (60, 120), (-28, 138), (32, 138)])
                    p.Flat(Disc(X + x, y, 7), Colour.Hex(Trim));
                break;
            case Hat.Knit:
                // The cuff is centred on 172 and 48 high, so it spans 148 to 196 and hides the
                // crown's lower edge at 176.
                p.Body(Svg($"M{X - w + 4} 176 Q{X - w + 10} 40 {X + 6} 36 Q{X + w - 10} 40 {X + w - 4} 176 Z"), HatCloth, bulge: 0.9f)
                    .Body(Box(X, 172, w * 2 + 12, 48, 20), HatCloth, line: 7);
                break;
            case Hat.Tricorn:
                // The brim comes after the crown to cover its base at 150. The lace repeats the
                // brim's upper edge point for point, so alter both together.
                p.Body(Svg($"M{X - w * 0.9f} 150 Q{X - w * 0.8f} 30 {X} 30 Q{X + w * 0.8f} 30 {X + w * 0.9f} 150 Z"), HatCloth)
                    .Body(
                        Svg(
                            $"M{X - 204} 112 Q{X - 110} 128 {X} 46 Q{X + 110} 128 {X + 204} 112 Q{X + 160} 206 {X} 194 Q{X - 160} "
                                + $"206 {X - 204} 112 Z"
                        ),
                        HatCloth,
                        40
                    )
                    .Body(Line($"M{X - 204} 112 Q{X - 110} 128 {X} 46 Q{X + 110} 128 {X + 204} 112", 11), Lace, line: 4, shadow: 0);
                break;
            case Hat.Bicorne:
                p.Body(Svg($"M{X - 190} 196 Q{X - 150} 20 {X} 18 Q{X + 150} 20 {X + 190} 196 Q{X} 120 {X - 190} 196 Z"), HatCloth, 50)
                    .Body(Line($"M{X - 190} 194 Q{X - 150} 20 {X} 18 Q{X + 150} 20 {X + 190} 194", 12), Lace, line: 4, shadow: 0)
                    .Body(Disc(X + 10, 86, 27), Lace, line: 6)
                    .Body(Disc(X + 10, 86, 13), Substance.Ruby, line: 3);
                break;
            case Hat.Oilskin:
                // Brim first, crown over it. Both pieces swap the cloth grain for the same gloss
                // and must match to look like one material.
                p.Body(
                        Svg(
                            $"M{X - 176} 230 Q{X - 120} 150 {X} 148 Q{X + 120} 150 {X + 176} 230 Q{X + 90} 186 {X} 188 Q{X - 90} 186 "
                                + $"{X - 176} 230 Z"
                        ),
                        HatCloth with
                        {
                            Gloss = 0.8f,
                            Grain = Grain.None,
                        }
                    )
                    .Body(
                        Svg($"M{X - w + 6} 172 Q{X - w + 16} 48 {X} 46 Q{X + w - 16} 48 {X + w - 6} 172 Q{X} 138 {X - w + 6} 172 " + $"Z"),
                        HatCloth with
                        {
                            Gloss = 0.8f,
                            Grain = Grain.None,
                        }
                    );
                break;
            case Hat.Straw:
                p.Body(Oval(X, 168, 204, 44), HatCloth, 20)
                    .Body(Svg($"M{X - 98} 166 Q{X - 96} 46 {X} 46 Q{X + 96} 46 {X + 98} 166 Q{X} 192 {X - 98} 166 Z"), HatCloth)
                    .Body(Line($"M{X - 96} 152 Q{X} 178 {X + 96} 152", 24), Substance.Dyed(Trim), line: 5);
                break;
            case Hat.Cap:
                p.Body(Svg($"M{X - w - 12} 164 Q{X - w - 8} 48 {X + 10} 50 Q{X + w + 20} 56 {X + w + 8} 164 Z"), HatCloth, bulge: 0.8f)
                    .Body(Svg($"M{X - w - 30} 188 Q{X - 90} 136 {X + 40} 158 Q{X - 20} 206 {X - w - 30} 188 Z"), HatCloth, 12);
                break;
            case Hat.Turban:
                p.Body(
                        Svg(
                            $"M{X - w - 12} 186 Q{X - w - 40} 40 {X} 30 Q{X + w + 40} 40 {X + w + 12} 186 Q{X} 140 {X - w - 12} 186 " + $"Z"
                        ),
                        HatCloth
                    )
                    .Body(Line($"M{X - w} 176 Q{X - 10} 70 {X + w + 6} 96", 34), HatCloth)
                    .Body(Line($"M{X + w} 176 Q{X + 10} 84 {X - w - 6} 104", 34), HatCloth)
                    .Body(Disc(X, 122, 24), Lace);
                break;
            case Hat.Top:
                // The brim is drawn last here and spans 134 to 198, covering the crown's foot at
                // 150.
                p.Body(Svg($"M{X - 92} 150 L{X - 108} -20 H{X + 108} L{X + 92} 150 Z"), HatCloth with { Grain = Grain.None })
                    .Body(Line($"M{X - 92} 132 Q{X} 152 {X + 92} 132", 30), Lace, line: 6)
                    .Body(Oval(X, 166, 166, 32), HatCloth with { Grain = Grain.None }, 16);
                break;
            case Hat.Night:
                // The bobble at height 244 hangs from the end of the drooping tip, so move the two
                // together.
                p.Body(
                        Svg(
                            $"M{X - w} 180 Q{X - w + 4} 50 {X + 20} 40 Q{X + w + 40} 40 {X + w + 66} 180 Q{X + w + 70} 220 {X + w + 40} "
                                + $"230 Q{X + w + 20} 130 {X + w - 10} 150 L{X + w} 180 Q{X} 142 {X - w} 180 Z"
                        ),
                        HatCloth
                    )
                    .Body(Disc(X + w + 54, 244, 24), Lace with { Metal = 0 })
                    .Body(Line($"M{X - w + 2} 178 Q{X} 138 {X + w - 2} 178", 28), Lace with { Metal = 0 }, line: 5);
                break;
        }
    }
}
