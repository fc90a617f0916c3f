/*
 * Carves the figure chosen by ship.Figurehead and holds the larger shapes that other places reuse.
 * CarveFigure either builds a simple figure on the spot or hands over to a method for it,
 * sometimes with a shifted anchor. Skull, Pumpkin and Cup take a `size` that multiplies `scale`,
 * and the first two a `facing` as well, so they also serve away from the bow. Anchors are in ship
 * space; offsets and Ball's sizes are not yet scaled.
 */
namespace Harrowdeep.Content;

/// What stands before the bow. Large and plain: it is read from above, a ship's length away.
sealed partial class ShipMaker
{
    /// <summary>
    /// Falls back to the trim colour when the ship names no carving colour.
    /// </summary>
    Skin Carved => new(ship.Carving ?? ship.Trim, Gloss: 0.7f);
    static Skin Bone => new(0xdcd6bd, Gloss: 0.3f);

    void CarveFigure(Vector3 at)
    {
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        var carved = Carved;
        // A value without a case here adds nothing to the model.
        switch (ship.Figurehead)
        {
            case Figurehead.Eagle:
                Eagle(at);
                break;
            case Figurehead.Angel:
                Angel(at);
                break;
            case Figurehead.Serpent:
                Serpent(at);
                break;
            case Figurehead.Horse:
                Horse(at);
                break;
            case Figurehead.Skull:
                Skull(By(0, 0.3f, 0.4f), 2.1f, 1);
                break;
            case Figurehead.Dragon:
                DragonHead(at);
                break;
            case Figurehead.Lion:
                LionHead(By(0, 0.9f, 0.2f));
                break;
            case Figurehead.Ram:
                Ball(By(0, 0.6f, 0.6f), 0.8f, 0.9f, 1, carved);
                // The angle runs to 5 radians, a good three quarters of a turn: up, back, down and
                // ahead again. The sideways term swells to 1.4 and draws in once more, while the
                // horn thins from 0.42 to 0.10.
                foreach (var side in sides)
                    made.Tube(
                        q => By(side * (0.7f + 0.7f * MathF.Sin(q * 3.6f)), 0.9f + MathF.Cos(q * 5) * 0.7f, 0.6f - MathF.Sin(q * 5) * 0.8f),
                        q => (0.42f - 0.32f * q) * scale,
                        8,
                        6,
                        Bone
                    );
                break;
            case Figurehead.Sun:
                made.Bar(By(0, 0.9f, 0.5f), By(0, 1, 0.9f), 1.1f * scale, 1.1f * scale, 14, carved);
                // Twelve rays, 30 degrees apart, start at the disc's rim (1.1) and end at 2.
                for (var i = 0; i < 12; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
                    made.Bar(By(sin * 1.1f, 0.95f + cos * 1.1f, 0.7f), By(sin * 2, 0.95f + cos * 2, 0.8f), 0.3f * scale, 0.03f, 4, carved);
                }
                break;
            case Figurehead.Sword:
                var steel = new Skin(0xdfe6ea, Gloss: 0.75f);
                // The fourth power keeps the blade broad until near its end: at v = 0.5 it still
                // has 94% of its width, at 0.75 some 68%, and at 1 none. The term with Abs raises
                // a ridge along the middle.
                made.Sheet(
                    4,
                    4,
                    (u, v) =>
                        By(
                            (2 * u - 1) * 0.85f * (1 - MathF.Pow(v, 4)),
                            0.75f + 0.18f * (1 - MathF.Abs(2 * u - 1)) + v * 0.9f,
                            -1.4f + v * 7
                        ),
                    steel
                );
                made.Bar(By(-2.4f, 0.7f, -1.6f), By(2.4f, 0.7f, -1.6f), 0.34f * scale, 0.34f * scale, 6, carved);
                made.Bar(By(0, 0.6f, -3.4f), By(0, 0.7f, -1.4f), 0.3f * scale, 0.3f * scale, 6, new Skin(ship.Flag));
                break;
            case Figurehead.Scythe:
                ScytheBlades(at);
                break;
            case Figurehead.Pumpkin:
                Pumpkin(By(0, 1, 0.4f), 2.7f, 1);
                break;
            case Figurehead.Cup:
                Cup(By(0, -0.4f, 0.2f), 2);
                break;
            case Figurehead.Ice:
                // Column is i % 3 and row is i / 3 in whole numbers, a grid of three by three.
                // Both place and direction use them, so the crystals fan out from their feet; the
                // middle one (i = 4) is the longest.
                for (var i = 0; i < 9; i++)
                    Crystal(
                        By((i % 3 - 1) * 0.8f, 0.1f + i / 3 * 0.5f, -2),
                        new Vector3((i % 3 - 1) * 0.42f, 0.1f + i / 3 * 0.32f, 1),
                        (i == 4 ? 8 : 4.2f) + 2 * Noise.Chance(i, 71),
                        i
                    );
                break;
        }
    }

    /// <summary>
    /// `at` must be in ship space already, while the three sizes are multiplied by `scale` here.
    /// </summary>
    void Ball(Vector3 at, float x, float y, float z, Skin skin) => made.Blob(at, new Vector3(x, y, z) * scale, 9, 7, _ => skin);

    /// From the hairline down to the teeth: height, half width, how far it stands out, and how much lies in shade.
    static readonly (float Y, float Half, float Out, float Shade)[] boneFace =
    [
        (1.02f, 0.56f, 0.46f, 1.00f),
        (0.68f, 0.74f, 0.74f, 1.05f),
        (0.50f, 0.76f, 0.84f, 1.10f),
        (0.34f, 0.66f, 0.66f, 0.70f),
        (0.10f, 0.72f, 0.74f, 1.00f),
        (-0.08f, 0.46f, 0.76f, 0.85f),
        (-0.30f, 0.38f, 0.72f, 1.00f),
    ];

    /// Faces ahead (1) or astern (-1). Brow, cheekbones and jaw are cut deep, so that it is a skull from every side.
    void Skull(Vector3 at, float size, int facing)
    {
        var unit = size * scale;
        // Turning x and z together is half a turn about the upright axis and not a mirror image,
        // so the faces of the skin keep their outer side.
        Vector3 By(float x, float y, float z) => at + new Vector3(x * facing, y, z * facing) * unit;
        var (dark, rows) = (new Skin(0x17110f), boneFace.Length - 1);
        made.Blob(By(0, 0.66f, -0.06f), new Vector3(0.80f, 0.68f, 0.86f) * unit, 14, 9, v => Bone.Tinted(0.66f + 0.40f * v));
        made.Sheet(
            ship.Detail switch
            {
                2 => 12,
                1 => 8,
                _ => 5,
            },
            rows,
            (u, v) =>
            {
                // At v = 1 the product equals `rows`, which has no next entry in boneFace; the cap
                // gives the last pair with share 1 instead.
                var row = Math.Min((int)(v * rows), rows - 1);
                var (a, b, share) = (boneFace[row], boneFace[row + 1], v * rows - row);
                // The angle stops at 1.55 radians to either side, just short of a right angle, so
                // the mask ends beside the skull and does not wrap behind it.
                var (sin, cos) = MathF.SinCos((u - 0.5f) * 3.1f);
                // The root flattens the front: at 60 degrees the cosine is 0.5 but 0.71 of the
                // depth remains. Max keeps the root from a negative number.
                var ahead = 0.1f + (Noise.Lerp(a.Out, b.Out, share) - 0.1f) * MathF.Sqrt(MathF.Max(0, cos));
                return By(sin * Noise.Lerp(a.Half, b.Half, share), Noise.Lerp(a.Y, b.Y, share), ahead);
            },
            (_, v) => Bone.Tinted(boneFace[(int)MathF.Round(v * rows)].Shade)
        );
        foreach (var side in sides)
        {
            made.Blob(By(side * 0.32f, 0.31f, 0.60f), new Vector3(0.22f, 0.20f, 0.14f) * unit, 9, 6, _ => dark);
            // The light's centre lies 0.12 ahead of the socket's, so that it is not buried in the
            // dark.
            made.Blob(By(side * 0.32f, 0.30f, 0.72f), new Vector3(0.09f, 0.09f, 0.05f) * unit, 6, 4, _ => Lamp(1));
        }
        made.Bar(By(0, 0.03f, 0.76f), By(0, 0.06f, 0.80f), 0.13f * unit, 0.12f * unit, 5, dark);
        if (ship.Detail == 0)
            return;
        // The gaps between the teeth draw back with the square of their distance from the middle,
        // 0.08 at the outer ones, to follow the curve of the face.
        for (var gap = -2; gap <= 2; gap++)
            made.Box(By(gap * 0.13f, -0.24f, 0.73f - 0.02f * gap * gap), new Vector3(0.018f, 0.09f, 0.03f) * unit, dark);
        made.Tube(Jaw, _ => 0.13f * unit, 9, 6, Bone.Tinted(0.92f));

        Vector3 Jaw(float q)
        {
            var (sin, cos) = MathF.SinCos((q - 0.5f) * 3);
            // The cube keeps the chin low (-0.56) over most of the curve and lifts only the ends,
            // to -0.06, where the jaw meets the cheeks.
            return By(sin * 0.56f, -0.56f + 0.5f * MathF.Pow(MathF.Abs(2 * q - 1), 3), cos * 0.62f);
        }
    }

    /// A neck that rises from the stem, horns swept back, jaws open and eyes alight.
    void DragonHead(Vector3 at)
    {
        // Hides the field of the same name, so places and the thickness of tubes and bars here are
        // a quarter larger. Ball reads the field itself.
        var scale = this.scale * 1.25f;
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        var (scales, belly) = (Carved, new Skin(ship.Trim, Gloss: 0.7f));
        made.Tube(q => By(0, -1.4f + q * 6.2f, -2.6f + MathF.Sin(q * 3.3f) * 2.4f), q => (1.35f - 0.55f * q) * scale, 9, 9, scales);
        // Starts at 1 and stops at 7 of 8, which leaves the foot and the head free of spines. The
        // roots repeat the neck's curve a little farther back but inside its skin; change the neck
        // and this curve must change as well.
        for (var i = 1; i < 8; i++)
        {
            var q = i / 8f;
            var spine = By(0, -1.2f + q * 6.4f, -3.7f + MathF.Sin(q * 3.3f) * 2.4f + q * 0.4f);
            made.Bar(spine, spine + new Vector3(0, 0.9f, -1.3f) * scale, 0.32f * scale, 0.02f, 4, belly);
        }
        Ball(By(0, 5, -1.9f), 1.1f, 0.95f, 1.5f, scales);
        made.Bar(By(0, 5, -1.2f), By(0, 4.7f, 1.6f), 0.85f * scale, 0.5f * scale, 8, scales);
        // The jaws start 0.7 apart and end 1.1 apart, which holds the mouth open.
        made.Bar(By(0, 4.3f, -1.2f), By(0, 3.6f, 1.1f), 0.6f * scale, 0.3f * scale, 7, belly);
        foreach (var side in sides)
        {
            Ball(By(side * 0.72f, 5.45f, -0.9f), 0.28f, 0.3f, 0.42f, Lamp(1));
            made.Tube(
                q => By(side * (0.6f + q * 1.5f), 5.6f + q * 1.5f - q * q * 0.4f, -2.3f - q * 2.6f),
                q => (0.34f - 0.3f * q) * scale,
                5,
                5,
                belly
            );
            made.Tube(q => By(side * (0.5f + q * 1.8f), 4.6f + MathF.Sin(q * 5) * 0.5f, 1.4f - q * 1.4f), q => 0.12f * scale, 6, 4, belly);
        }
    }

    /// Two great scythes that lean apart: a hook from the side, a fork from above.
    void ScytheBlades(Vector3 at)
    {
        const float radius = 6.4f;
        var (steel, edge) = (new Skin(0x8fa3b0, Gloss: 0.6f), new Skin(0xe4f2f8, Gloss: 0.6f));
        foreach (var side in sides)
        {
            Vector3 Point(float u, float v)
            {
                var (sin, cos) = MathF.SinCos(u * 2.1f);
                // v = 0 is the outer rim at full radius. The blade is 2.3 broad at the shaft and
                // narrows to nothing at u = 1, which makes the point.
                var reach = radius - v * 2.3f * (1 - u * u);
                // Sideways distance depends on height, so the blades lean apart: 4.9 from the
                // middle at the top and 0.8 at the point.
                return at + new Vector3(side * (2.2f + 0.42f * reach * cos), 1.2f + reach * cos, reach * sin - 1.4f) * scale;
            }
            made.Sheet(ship.Detail > 0 ? 12 : 6, 3, Point, (_, v) => v < 0.4f ? edge : steel);
            // The shaft ends slightly above the blade's root, halfway across it, so the two
            // overlap. Taking the end from Point keeps them joined when the curve changes.
            made.Bar(
                at + new Vector3(side * 1.6f, -0.6f, -6) * scale,
                Point(0, 0.5f) + new Vector3(0, 0.5f, 0.1f) * scale,
                0.34f * scale,
                0.3f * scale,
                6,
                wood
            );
        }
        Skull(at + new Vector3(0, 1.1f, -0.2f) * scale, 1.8f, 1);
    }

    /// <summary>
    /// `facing` (1 ahead, -1 astern) moves only the eyes and the mouth, as the body is the same
    /// from both.
    /// </summary>
    void Pumpkin(Vector3 at, float size, int facing)
    {
        var (skin, radius) = (new Skin(0xe0701a, Gloss: 0.3f), size * scale);
        made.Sheet(
            ship.Detail switch
            {
                2 => 24,
                1 => 16,
                _ => 8,
            },
            ship.Detail switch
            {
                2 => 8,
                1 => 6,
                _ => 4,
            },
            (u, v) =>
            {
                var (turn, rise) = (u * MathF.Tau, v * MathF.PI);
                // Gives eight ribs: full radius at multiples of 45 degrees and 0.88 halfway
                // between. Sixteen even columns, 22.5 degrees each, still catch both; eight would
                // catch only the full radius, so the body is smooth at the lowest detail.
                var rib = 1 - 0.12f * MathF.Abs(MathF.Sin(turn * 4));
                return at
                    + new Vector3(MathF.Sin(rise) * MathF.Sin(turn) * rib, MathF.Cos(rise) * 0.82f, MathF.Sin(rise) * MathF.Cos(turn) * rib)
                        * radius;
            },
            (_, v) => skin.Tinted(0.75f + 0.35f * (1 - v))
        );
        made.Bar(
            at + new Vector3(0, 0.7f, 0) * radius,
            at + new Vector3(0.15f, 1.2f, 0.1f) * radius,
            0.16f * radius,
            0.1f * radius,
            5,
            new Skin(0x4c6b2a)
        );
        // The places use `radius`, but the sizes use `size` alone because Ball brings in `scale`.
        foreach (var side in sides)
            Ball(at + new Vector3(side * 0.38f, 0.2f, 0.84f * facing) * radius, size * 0.2f, size * 0.18f, size * 0.14f, Lamp(1));
        made.Box(at + new Vector3(0, -0.28f, 0.9f * facing) * radius, new Vector3(0.46f, 0.12f, 0.08f) * radius, Lamp(1));
    }

    void Cup(Vector3 at, float size)
    {
        Vector3 Up(float y) => at + new Vector3(0, y, 0) * (size * scale);
        var (cup, unit) = (new Skin(0xf0c04a, Gloss: 0.85f), size * scale);
        // Foot, stem and bowl are stacked: a piece begins at the height where the one before ends
        // (0.3, 1, 1.5), so heights must be changed in pairs.
        made.Bar(Up(0), Up(0.3f), 0.8f * unit, 0.6f * unit, 10, cup);
        made.Bar(Up(0.3f), Up(1), 0.22f * unit, 0.25f * unit, 8, cup);
        made.Bar(Up(1), Up(1.5f), 0.3f * unit, 1 * unit, 12, cup);
        made.Bar(Up(1.5f), Up(2.7f), 1 * unit, 1.15f * unit, 12, cup);
        foreach (var side in sides)
            made.Tube(
                q => Up(1.5f + q) + new Vector3(side * (1 + 0.7f * MathF.Sin(q * MathF.PI)), 0, 0) * unit,
                _ => 0.14f * unit,
                6,
                5,
                cup
            );
    }
}
