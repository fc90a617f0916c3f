/*
 * Holds the traits of one portrait and paints them in layers from back to front. Paint adds a
 * ground and a clipped, slightly enlarged view around Figure, which can also be called alone.
 * Figure sets scale and lean once, and the steps after it draw in the same fixed units, with X as
 * the middle line. Skull gives both the outline of the head and the clip for its shading, and
 * Carve gives the relief that the face is lit by.
 */
using SkiaSharp;
using static Harrowdeep.Content.Shapes;

namespace Harrowdeep.Content;

/// A face and what goes with it, lit from the upper left. Widths and sizes are shares of a common face's.
sealed partial record Portrait
{
    public uint Ground = 0x3f6a94;
    public uint Skin = 0xd99a72;
    public float Wide = 1,
        Jaw = 1,
        Ears = 1,
        Old;

    /// How much of the picture the person fills, and how far the chin lies below a common one.
    public float Size = 1,
        Long;

    /// Where the face looks to, and how far the person leans, in degrees.
    public float Turn = -10,
        Lean;

    public uint Eyes = 0x4a6a8a;
    public float EyeSize = 1,
        EyesApart = 1;

    /// How far the eyes' outer corners lie above the inner ones.
    public float Slant;

    public Nose Nose;
    public Brow Brow;
    public Mouth Mouth;
    public bool Lips,
        Scar,
        Patch,
        Freckles;
    public Hair Hair = Hair.Crop;
    public Beard Beard;
    public uint HairColour = 0x4a2f20;
    public Hat Hat;
    public uint HatColour = 0x2a3f66,
        Trim = 0xd8a83e;
    public Coat Coat = Coat.Jacket;
    public uint CoatColour = 0x2f5282;
    /// <summary>
    /// Both run inside Figure's scale and lean, so what they draw moves with the person: Behind
    /// under everything else, Before over it.
    /// </summary>
    public Action<Painting>? Behind,
        Before;

    const float X = 256,
        Near = 1.06f;

    public void Paint(Painting p)
    {
        p.Ground(Ground, rays: 0.15f);
        p.Inside(Box(256, 256, 504, 504, 46), inner =>
        {
            inner.Canvas.Scale(Near, Near, X, 170);
            Figure(inner);
        });
    }

    /// Head and shoulders without a ground.
    public void Figure(Painting p)
    {
        p.Canvas.Save();
        // Scale and lean share a pivot below the shoulders, so the bust stays rooted there. At a
        // Size of 0.9 a chin at 414 moves to 520 - 106 * 0.9 = 424.6.
        p.Canvas.Scale(Size, Size, X, 520);
        p.Canvas.RotateDegrees(Lean, X, 520);
        Behind?.Invoke(p);
        BackHair(p);
        Dress(p);
        Face(p);
        Features(p);
        Growth(p);
        FrontHair(p);
        Wear(p);
        Before?.Invoke(p);
        p.Canvas.Restore();
    }

    float Half => 104 * Wide;
    float Chin => 414 + Long;
    Substance Strands => new(Colour.Hex(HairColour), 0, 0.35f, Grain.Hair);
    Substance Flesh => new(Colour.Hex(Skin), 0, 0.16f);

    /// <summary>
    /// The curve at the bottom starts and ends at Chin - 14 and is pulled towards Chin + 12, so its
    /// lowest point is Chin - 1. Jaw moves the lower corners only; Wide moves the temples too.
    /// </summary>
    SKPath Skull()
    {
        var (w, j, c, cheek) = (Half, 82 * Wide * Jaw, 44 * Jaw, 366 + Long * 0.7f);
        return Svg(
            $"M{X} 112 C{X + w * 0.92f} 112 {X + w * 1.08f} 190 {X + w} 262 C{X + w * 0.98f} 316 {X + j} {cheek} {X + c} {Chin - 14} "
                + $"Q{X} {Chin + 12} {X - c} {Chin - 14} C{X - j} {cheek} {X - w * 0.98f} 316 {X - w} 262 "
                + $"C{X - w * 1.08f} 190 {X - w * 0.92f} 112 {X} 112 Z"
        );
    }

    void Face(Painting p)
    {
        // Ears go first so that the skull covers their inner edges. The square root lets big ears
        // grow faster in width than in height.
        foreach (var side in (float[])[-1, 1])
            p.Body(Oval(X + side * (Half + 6 * Ears - 2), 274, 19 * Ears, 35 * MathF.Sqrt(Ears)), Flesh, line: 7)
                .Flat(Oval(X + side * (Half + 7 * Ears - 4), 276, 8 * Ears, 18), Colour.Hex(0x5a2418).Faded(0.4f), 4);
        p.Body(Skull(), Flesh, bulge: 0.62f, line: 9, carve: Carve);

        var blood = Colour.Hex(0xc8321e);
        // With Turn at -10 the cheeks land at 189 and 309: 57 units from the shifted middle at 246
        // on the side turned to, 63 on the other.
        foreach (var side in (float[])[-1, 1])
            p.Flat(Oval(At(side * 60), 306, 30, 20), blood.Faded(0.20f), 13);
        p.Inside(Skull(), q =>
            q.Flat(
                Svg($"M{X + Half * 1.2f} 100 V440 H{X} Q{X + Half * 0.9f} 330 {X + Half * 0.62f} 180 Z"),
                Colour.Hex(0x1c1030).Faded(0.30f),
                24
            )
        );
    }

    /// Where a feature lies on a head turned a little aside.
    float At(float x) => X + Turn + x * (x * Turn > 0 ? 0.95f : 1.05f);

    /// <summary>
    /// Height of the face at a point, as a sum of soft hills and hollows. Skull's body takes this
    /// method as its relief.
    /// </summary>
    float Carve(float x, float y)
    {
        float Bump(float bx, float by, float rx, float ry, float height)
        {
            var (dx, dy) = ((x - At(bx)) / rx, (y - by) / ry);
            var away = dx * dx + dy * dy;
            // Beyond this distance a bump is worth less than a thousandth of its height, so the
            // exponential is skipped without a visible step.
            return away > 7 ? 0 : height * MathF.Exp(-away);
        }
        // Only the eye, cheek and folds on the point's own half are summed; the middle line itself
        // counts as right.
        var side = x < At(0) ? -1 : 1;
        var eye = side * EyeX;
        var height =
            Bump(eye, 232, 40, 13, Lips ? 4 : 10)
            - Bump(eye, 262, 30, 19, 17)
            + Bump(0, 262, 13, 44, 14)
            + Bump(side * 62, 300, 32, 22, 9)
            - Bump(0, 346, 34, 5, 7)
            + Bump(0, 337, 26, 7, 6)
            + Bump(0, 358, 24, 9, 9)
            + Bump(0, Chin - 22, 28, 15, 10);
        if (Old > 0)
            height +=
                Old * (-Bump(side * 44, 334, 8, 26, 12) - Bump(side * 40, 286, 24, 4, 6) - Bump(0, 176, 60, 4, 6) - Bump(0, 196, 56, 4, 6));
        return height;
    }
}
