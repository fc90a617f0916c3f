/*
 * Paints the parts of the face that carry expression, with Features as the entry point. It draws
 * the eyes and brows, then wrinkles and freckles, then calls SetNose and Speak, and finishes with
 * scar and patch; the order matters because later shapes cover earlier ones. The noses and brows
 * tables supply measurements by kind, and the nose's row also places the cheek folds in Wrinkles
 * and the mouth in Speak. Heights grow downwards, so subtracting raises a point.
 */
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// Eyes, nose and mouth: what tells one person from the next, so all of it is drawn large.
sealed partial record Portrait
{
    /// By kind: half the width at its wings, how low it ends, how round its tip is, and half the width of the bridge.
    // csharpier-ignore
    static readonly Dictionary<Nose, (float Half, float End, float Tip, float Bridge)> noses = new()
    {
        [Nose.Straight] = (23, 314, 15,  9),
        [Nose.Snub]     = (19, 302, 14,  7),
        [Nose.Hooked]   = (22, 328, 13, 14),
        [Nose.Bulb]     = (33, 320, 27, 10),
        [Nose.Broad]    = (37, 312, 18, 15),
        [Nose.Pointed]  = (16, 326,  9,  7),
    };

    /// By kind: thickness, and the heights of its inner end, its middle and its outer end above a level line.
    // csharpier-ignore
    static readonly Dictionary<Brow, (float Thick, float Inner, float Middle, float Outer)> brows = new()
    {
        [Brow.Plain]   = (13, -2,  14, 0),
        [Brow.Bushy]   = (23, -5,  13, -4),
        [Brow.Angry]   = (17, -15, 4,  12),
        [Brow.Arched]  = (10, 0,   32, -2),
        [Brow.Worried] = (12, 15,  14, -8),
        [Brow.Thin]    = (7,  2,   22, 0),
    };

    /// <summary>
    /// Only half of any change in Wide reaches the eyes: for Wide 1.3 and EyesApart 0.9 this is 43
    /// × 0.9 × 1.15, about 44.5.
    /// </summary>
    float EyeX => 43 * EyesApart * (0.5f + 0.5f * Wide);

    /// The skin's own shade, for lines and folds.
    Colour Fold => Colour.Lerp(Colour.Hex(Skin) * 0.32f, Colour.Hex(0x4a1410), 0.35f);

    void Features(Painting p)
    {
        foreach (var side in (float[])[-1, 1])
        {
            var x = At(side * EyeX);
            // The patch goes on the positive side, so that eye is left out; its brow is still
            // drawn.
            if (!Patch || side < 0)
                Eye(p, x, side);
            // Looking up a kind with no row throws, so a new Brow needs a row in brows, just as a
            // new Nose does in noses.
            var (thick, inner, middle, outer) = brows[Brow];
            // Larger eyes push the brows up: an EyeSize of 0.8 puts them at 230.8 and 1.4 at
            // 225.4.
            var y = 238 - 9 * EyeSize;
            // Table heights are subtracted: Angry has -15 inside and 12 outside, so the brow falls
            // towards the nose.
            var hairs = Line(
                $"M{x - side * 23} {y - inner} Q{x + side * 2} {y - middle} {x + side * 30} {y - outer}",
                Lips ? thick * 0.6f : thick
            );
            p.Body(hairs, Strands, line: Brow == Brow.Bushy ? 3 : 0, shadow: 0.4f);
        }
        if (Old > 0)
            Wrinkles(p);
        // i % 2 * 2 - 1 alternates between -1 and 1, giving eight freckles a side. Grains.Hash is
        // fed only i and a constant, so the scatter doesn't depend on the portrait.
        if (Freckles)
            for (var i = 0; i < 16; i++)
                p.Flat(Disc(At((i % 2 * 2 - 1) * (24 + 46 * Grains.Hash(i, 3))), 286 + 32 * Grains.Hash(i, 8), 3.6f), Fold.Faded(0.5f));
        SetNose(p);
        Speak(p);
        if (Scar)
            p.Stroke(Svg($"M{At(-66)} 204 L{At(-40)} 338"), new(0xf0, 0xc0, 0xa8), 9, 0.9f)
                .Stroke(Svg($"M{At(-61)} 204 L{At(-35)} 338"), new(0x8a, 0x38, 0x2c), 4, 0.9f);
        if (Patch)
            p.Body(Line($"M{X - Half} 200 L{X + Half} 262", 9), Substance.Black, line: 3, shadow: 0.5f)
                .Body(Oval(At(EyeX), 262, 33, 29), Substance.Leather with { Colour = Colour.Hex(0x1c1c22) }, 10, line: 4);
    }

    void Eye(Painting p, float x, float side)
    {
        // Height grows faster than width, so big eyes look rounder: an EyeSize of 1.44 gives 27.6
        // by 19.4, against 23 by 13.5 at 1.
        var (w, h) = (23 * MathF.Sqrt(EyeSize), 13.5f * EyeSize);
        var (gaze, tip) = (x + Turn * 0.25f, 262 - Slant * 0.6f);
        var root = 262 + Slant * 0.4f;
        // Positive reach goes towards the nose and negative away from it, on either side.
        float Inner(float reach) => x - side * reach;
        var white = Svg($"M{Inner(w)} {root} Q{x} {262 - h * 1.7f} {Inner(-w)} {tip} Q{x} {262 + h * 1.5f} {Inner(w)} {root} Z");
        p.Flat(Oval(x, 262, w + 6, h + 7), Fold.Faded(0.4f), 6).Flat(white, Colour.Hex(0xf2ebe0));
        // At EyeSize 1 the iris is 24 across but the lids open only about 21.6, so Inside has to
        // trim it.
        p.Inside(white, q =>
            q.Flat(Disc(gaze, 261, 5 + 7 * EyeSize), Colour.Hex(Eyes))
                .Flat(Disc(gaze, 261, 2 + 4 * EyeSize), Colour.Hex(0x0a0a10))
                .Flat(Oval(x, 262 - h, w, h * 0.5f), Colour.Black.Faded(0.35f), 3)
        );
        p.Flat(Disc(gaze - 4, 257, 2 + 1.6f * EyeSize), Colour.White);
        var lashes = Line($"M{Inner(w + 2)} {root + 1} Q{x} {262 - h * 1.75f} {Inner(-w - 3)} {tip}", Lips ? 7.5f : 5);
        p.Body(lashes, Substance.Ink, line: 0, shadow: 0);
        // Heavy lids over narrow eyes.
        if (EyeSize < 0.85f)
            p.Stroke(Svg($"M{Inner(w)} {256 - h} Q{x} {246 - h} {Inner(-w - 4)} {258 - h}"), Fold.Sk(), 4, 0.7f);
    }

    void Wrinkles(Painting p)
    {
        var line = Fold.Sk();
        foreach (var side in (float[])[-1, 1])
        {
            var (x, wing) = (At(side * EyeX), noses[Nose].Half);
            // The folds start 5 beyond the nostril's wing, so they suit each nose. Opacity scales
            // with Old: 0.5 gives 0.25 here.
            p.Stroke(Svg($"M{At(side * (wing + 5))} 306 Q{At(side * (wing + 26))} 326 {At(side * (wing + 20))} 352"), line, 5, 0.5f * Old)
                .Stroke(Svg($"M{x - side * 18} 284 Q{x} 293 {x + side * 22} 282"), line, 4, 0.45f * Old)
                .Stroke(Svg($"M{x + side * 30} 258 l{side * 14} -7 m{-side * 13} 13 l{side * 14} 5"), line, 3.5f, 0.5f * Old);
        }
        p.Stroke(Svg($"M{At(-46)} 192 Q{At(0)} 182 {At(46)} 192 M{At(-38)} 174 Q{At(0)} 165 {At(38)} 174"), line, 4, 0.35f * Old);
    }

    /// The bridge casts its shade away from the light; wings and tip are bodies of their own.
    void SetNose(Painting p)
    {
        var (half, end, tip, bridge) = noses[Nose];
        var shade = Fold;
        // Age reddens the nose: the blend goes from 0.10 at Old 0 to 0.22 at Old 1.
        var flesh = Flesh with { Colour = Colour.Lerp(Flesh.Colour, Colour.Hex(0xd04a34), 0.10f + 0.12f * Old), Gloss = 0.3f };
        p.Flat(Svg($"M{At(bridge * 0.5f)} 244 L{At(bridge + 7)} 262 L{At(half + 6)} {end - 4} L{At(2)} {end} Z"), shade.Faded(0.42f), 5);
        p.Flat(Oval(At(0), end + 4, half, 7), shade.Faded(0.6f), 4);
        foreach (var side in (float[])[-1, 1])
            p.Body(Oval(At(side * (half - 8)), end - 9, 10, 9), flesh, line: 0, shadow: 0, bulge: 0.7f);
        // Where the bridge ends and the tip swells. For Bulb, 320 and 27 give 276.8 and 298.4; for
        // Pointed, 326 and 9 give 311.6 and 318.8.
        var (top, low) = (end - tip * 1.6f, end - tip * 0.8f);
        var ridge =
            $"M{At(-bridge)} 246 Q{At(0)} 238 {At(bridge)} 246 L{At(bridge)} {top} Q{At(tip * 1.5f)} {low} {At(tip * 0.7f)} {end} "
            + $"Q{At(0)} {end + 5} {At(-tip * 0.7f)} {end} Q{At(-tip * 1.5f)} {low} {At(-bridge)} {top} Z";
        p.Body(Svg(ridge), flesh, line: 0, shadow: 0, bulge: 0.75f);
        var under =
            $"M{At(-half)} {end - 5} Q{At(-half * 0.7f)} {end + 3} {At(-tip * 0.6f)} {end + 1} Q{At(0)} {end + 7} {At(tip * 0.6f)} "
            + $"{end + 1} Q{At(half * 0.7f)} {end + 3} {At(half)} {end - 5}";
        p.Stroke(Svg(under), shade.Sk(), 4.5f, 0.8f);
        p.Flat(Oval(At(-tip * 0.3f), end - tip * 0.9f, tip * 0.34f, tip * 0.26f), Colour.White.Faded(0.4f), 3);
    }

    void Speak(Painting p)
    {
        // Long noses would crowd the mouth: Hooked, Bulb and Pointed end below 318 and lower it by
        // 6, while the other three leave it.
        var (left, right, drop) = (At(-33), At(33), noses[Nose].End > 318 ? 6 : 0);
        var (dark, teeth) = (Colour.Hex(0x4a1414), Colour.Hex(0xf4ead8));
        float Y(float y) => y + drop + Long * 0.35f;
        // Painted lips handle the whole mouth and return. Calm, Smirk and Shout come out alike
        // here, since only Smile, Grin and Grim change the numbers.
        if (Lips)
        {
            // up lifts the corners, the right by 1.4 times as much: a smile puts them at 339 and
            // 336.2 before Y shifts them.
            var (up, open) = (
                Mouth is Mouth.Smile or Mouth.Grin ? 7
                : Mouth == Mouth.Grim ? -5
                : 0,
                Mouth == Mouth.Grin ? 8 : 0
            );
            p.Body(
                Svg(
                    $"M{left + 3} {Y(346 - up)} Q{At(-12)} {Y(331)} {At(0)} {Y(338)} Q{At(12)} {Y(331)} {right - 3} {Y(346 - up * 1.4f)} "
                        + $"Q{At(0)} {Y(376 + open)} {left + 3} {Y(346 - up)} Z"
                ),
                Substance.Dyed(0xb8404a, 0.5f),
                line: 0,
                shadow: 0.3f
            );
            if (open > 0)
                p.Flat(
                    Svg($"M{left + 12} {Y(343)} Q{At(0)} {Y(350)} {right - 12} {Y(342)} Q{At(0)} {Y(368)} {left + 12} {Y(343)} Z"),
                    teeth
                );
            else
                p.Stroke(Svg($"M{left + 3} {Y(346 - up)} Q{At(0)} {Y(350 + up)} {right - 3} {Y(346 - up * 1.4f)}"), dark.Sk(), 4, 0.9f);
            return;
        }
        switch (Mouth)
        {
            case Mouth.Grin:
                p.Flat(Svg($"M{left - 6} {Y(334)} Q{At(0)} {Y(352)} {right + 6} {Y(334)} Q{At(0)} {Y(392)} {left - 6} {Y(334)} Z"), dark)
                    .Flat(
                        Svg($"M{left + 1} {Y(338)} Q{At(0)} {Y(353)} {right - 1} {Y(338)} Q{At(0)} {Y(372)} {left + 1} {Y(338)} Z"),
                        teeth
                    );
                break;
            case Mouth.Shout:
                p.Flat(Oval(At(0), Y(356), 27, 21), dark)
                    .Flat(Svg($"M{At(-22)} {Y(347)} Q{At(0)} {Y(333)} {At(22)} {Y(347)} Z"), teeth)
                    .Flat(Oval(At(0), Y(369), 15, 7), Colour.Hex(0xc05a50));
                break;
            // Ends and control point of one curve, whose middle lies halfway between them, so
            // Smile dips to 351 and Grim rises to 346.5. Calm takes the last row.
            default:
                // csharpier-ignore
                var (from, bend, to) = Mouth switch
                {
                    Mouth.Smile => (338, 364, 338),
                    Mouth.Grim  => (355, 338, 355),
                    Mouth.Smirk => (351, 354, 335),
                    _           => (346, 349, 346),
                };
                p.Stroke(Svg($"M{left} {Y(from)} Q{At(0)} {Y(bend)} {right} {Y(to)}"), dark.Sk(), 6.5f, 0.9f)
                    .Flat(Oval(At(0), Y(362), 17, 4), Colour.Hex(0xd07060).Faded(0.45f), 4);
                break;
        }
    }
}
