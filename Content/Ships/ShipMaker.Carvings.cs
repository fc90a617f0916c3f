/*
 * Carves the living figures that stand before the bow. A figure method gets an anchor `at` already
 * in ship space and adds offsets (sideways, up, ahead) multiplied by the shared `scale`. Trunks
 * and necks go through Body, which wraps a sheet round a list of Rings; Wings and Eyes add those
 * parts, and the rest goes straight into `made`. Pieces overlap to hide their joints, and
 * ship.Detail sets how fine they are and which small ones are dropped.
 */
namespace Harrowdeep.Content;

/// Figureheads that live: bodies without corners, with wings, manes and eyes.
sealed partial class ShipMaker
{
    /// Where a body runs along the ship's middle line (up and ahead), and how wide and deep it is there.
    readonly record struct Ring(float Up, float Ahead, float Wide, float Deep);

    static readonly Ring[] eagleBody =
    [
        new(-0.9f, -0.7f, 0.25f, 0.10f),
        new(-0.2f, 0, 0.50f, 0.44f),
        new(0.6f, 0.5f, 0.54f, 0.50f),
        new(1.2f, 0.75f, 0.32f, 0.34f),
    ];
    /// <summary>
    /// The first ring lies at 1.05, below the body's last at 1.2, so the two skins overlap without
    /// a gap. The last ring, 0.02 wide, all but closes the crown.
    /// </summary>
    static readonly Ring[] eagleHead =
    [
        new(1.05f, 0.7f, 0.40f, 0.42f),
        new(1.55f, 0.95f, 0.33f, 0.34f),
        new(1.85f, 1.05f, 0.26f, 0.24f),
        new(1.95f, 1.1f, 0.02f, 0.02f),
    ];

    static readonly Ring[] angelRobe =
    [
        new(-1.5f, -0.9f, 0.80f, 0.35f),
        new(-0.6f, -0.2f, 0.62f, 0.52f),
        new(0.35f, 0.3f, 0.32f, 0.30f),
        new(0.85f, 0.62f, 0.46f, 0.42f),
        new(1.2f, 0.68f, 0.44f, 0.26f),
        new(1.36f, 0.72f, 0.12f, 0.12f),
    ];
    /// <summary>
    /// Lies just outside the robe: at height 0.28 the robe works out about 0.34 wide and the belt
    /// is 0.35. If the robe's waist grows, the belt must grow too or it sinks out of sight.
    /// </summary>
    static readonly Ring[] angelBelt = [new(0.28f, 0.24f, 0.35f, 0.33f), new(0.46f, 0.36f, 0.36f, 0.34f)];

    static readonly Ring[] serpentBody =
    [
        new(-1, -1, 0.50f, 0.62f),
        new(-0.4f, 0.3f, 0.48f, 0.52f),
        new(0.5f, 0.75f, 0.42f, 0.44f),
        new(1.3f, 0.35f, 0.36f, 0.38f),
        new(1.9f, 0.4f, 0.36f, 0.36f),
        new(2.2f, 0.85f, 0.42f, 0.34f),
        new(2.05f, 1.5f, 0.28f, 0.20f),
        new(1.95f, 1.85f, 0.12f, 0.06f),
    ];

    static readonly Ring[] horseBody =
    [
        new(-1, -0.9f, 0.50f, 0.70f),
        new(0, 0.1f, 0.48f, 0.66f),
        new(0.9f, 0.5f, 0.36f, 0.50f),
        new(1.7f, 0.65f, 0.27f, 0.38f),
        new(2.2f, 0.95f, 0.28f, 0.30f),
        new(2, 1.45f, 0.23f, 0.27f),
        new(1.65f, 1.95f, 0.18f, 0.18f),
        new(1.5f, 2.1f, 0.08f, 0.06f),
    ];

    void Eagle(Vector3 at)
    {
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        Body(at, eagleBody, Carved);
        Body(at, eagleHead, Carved.Tinted(1.35f));
        var beak = new Skin(0xe88a1c, Gloss: 0.5f);
        // The squared term hooks the beak: it drops only 0.1 in the first half and 0.42 by the
        // tip, while the radius shrinks from 0.2 to 0.03.
        made.Tube(q => By(0, 1.62f - 0.42f * q * q, 1.2f + 0.62f * q), q => (0.2f - 0.17f * q) * scale, 3, 6, beak);
        Eyes(By(0, 1.7f, 1.18f), 0.25f, 0.07f);
        Wings(By(0, 0.9f, 0.35f), 3, Carved);
    }

    /// She leans over the sea and holds a golden ball before her.
    void Angel(Vector3 at)
    {
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        var (robe, flesh, hair) = (new Skin(0xf4efe0, Gloss: 0.4f), new Skin(0xe8b890), new Skin(0xc07a2c));
        Body(at, angelRobe, robe);
        Body(at, angelBelt, Carved);
        Ball(By(0, 1.75f, 0.86f), 0.27f, 0.35f, 0.28f, flesh);
        Ball(By(0, 1.82f, 0.72f), 0.34f, 0.36f, 0.30f, hair);
        foreach (var side in sides)
        {
            // The hands close in from 0.45 to 0.07 off the middle and end near height 0.53, 1.47
            // ahead, which is inside the golden ball. Move the ball and these curves must follow.
            Vector3 Arm(float q) => By(side * (0.45f - 0.38f * q), 1.14f - 0.75f * MathF.Sin(q * 2.2f), 0.72f + 0.75f * q);
            made.Tube(Arm, q => (0.13f - 0.04f * q) * scale, 4, 5, flesh);
        }
        Ball(By(0, 0.62f, 1.55f), 0.24f, 0.24f, 0.24f, Carved.Tinted(1.2f));
        Wings(By(0, 1.05f, 0.4f), 3.6f, robe);
    }

    void Serpent(Vector3 at)
    {
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        Body(at, serpentBody, Carved);
        var fin = new Skin(ship.Flag, Gloss: 0.4f);
        for (var i = 0; i < 5; i++)
        {
            // The roots step back by 0.16 for the first three fins, then come forward again (0.03,
            // then 0.16), to stay inside the neck where it bends.
            var root = By(0, 0.2f + i * 0.5f, 0.35f - 0.16f * i * (i < 3 ? 1 : 0.4f));
            made.Bar(root, By(0, 0.65f + i * 0.5f, -0.55f - 0.1f * i), 0.2f * scale, 0.02f, 4, fin, hasEnds: false);
        }
        Eyes(By(0, 2.38f, 1.05f), 0.3f, 0.1f);
        made.Bar(By(0, 1.85f, 1.7f), By(0, 1.6f, 2.4f), 0.07f * scale, 0.02f, 4, new Skin(0xc42a22), hasEnds: false);
    }

    /// It paws the air; the horn and the mane in the flag's colour are seen from above.
    void Horse(Vector3 at)
    {
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        Body(at, horseBody, Carved);
        Vector3 Mane(float q) => By(0, q * 2.5f, -0.25f + 0.5f * q + 0.12f * MathF.Sin(q * 20));
        made.Tube(Mane, q => (0.3f - 0.12f * q) * scale, 7, 5, new Skin(ship.Flag, Gloss: 0.3f));
        foreach (var side in sides)
        {
            Vector3 Leg(float q) => By(side * 0.42f, 0.1f + 0.75f * MathF.Sin(q * 2.7f), 0.5f + 1.25f * q);
            made.Tube(Leg, q => (0.2f - 0.08f * q) * scale, 4, 5, Carved);
            made.Bar(By(side * 0.17f, 2.3f, 0.85f), By(side * 0.24f, 2.75f, 0.8f), 0.12f * scale, 0.02f, 4, Carved, hasEnds: false);
        }
        Eyes(By(0, 2.12f, 1.3f), 0.24f, 0.06f);
        made.Bar(By(0, 2.35f, 1.1f), By(0, 3.5f, 2), 0.12f * scale, 0.02f, 5, new Skin(0xf6f0dc, Gloss: 0.5f));
    }

    void LionHead(Vector3 at)
    {
        Vector3 By(float x, float y, float z) => at + new Vector3(x, y, z) * scale;
        var (face, mane, dark) = (Carved, Carved.Tinted(0.66f), new Skin(0x2a1a12));
        Mane(12, 1.55f, -0.7f, 0.48f, mane);
        if (ship.Detail > 1)
            Mane(10, 1.2f, 0.15f, 0.34f, mane.Tinted(1.25f));
        Ball(By(0, 0.05f, 0.5f), 0.78f, 0.86f, 0.72f, face);
        Ball(By(0, 0.42f, 0.92f), 0.52f, 0.16f, 0.26f, face.Tinted(1.1f));
        foreach (var side in sides)
        {
            Ball(By(side * 0.22f, -0.28f, 1.12f), 0.30f, 0.24f, 0.32f, face.Tinted(1.15f));
            Ball(By(side * 0.30f, 0.22f, 1.08f), 0.10f, 0.08f, 0.10f, dark);
            if (ship.Detail > 1)
                Ball(By(side * 0.66f, 0.78f, 0.35f), 0.22f, 0.26f, 0.14f, face);
        }
        Ball(By(0, -0.06f, 1.34f), 0.17f, 0.10f, 0.12f, dark);
        Ball(By(0, -0.52f, 1.02f), 0.34f, 0.07f, 0.26f, dark);
        Ball(By(0, -0.66f, 0.92f), 0.30f, 0.16f, 0.30f, face);
        made.Bar(By(0, -1.6f, -0.7f), By(0, -0.4f, 0), 0.8f * scale, 0.7f * scale, 7, mane);

        // `back` does two jobs: it places the row along the ship and, added to `i`, turns it, so
        // the two rows do not line up. Roots lie 0.9 ahead of the tips, which sweeps the tufts
        // back.
        void Mane(int tufts, float reach, float back, float thick, Skin skin)
        {
            for (var i = 0; i < tufts; i++)
            {
                var (sin, cos) = MathF.SinCos((i + back) * MathF.Tau / tufts);
                var root = By(sin * 0.45f, cos * 0.5f, back + 0.9f);
                made.Bar(root, By(sin * reach, cos * reach - 0.1f, back), thick * scale, 0.05f, 5, skin, hasEnds: false);
            }
        }
    }

    void Body(Vector3 at, Ring[] rings, Skin skin)
    {
        // Rings bound the pieces, so four rings give three. At least two rings are needed, or
        // there is no pair to blend.
        var pieces = rings.Length - 1;
        made.Sheet(
            ship.Detail switch
            {
                2 => 10,
                1 => 6,
                _ => 4,
            },
            ship.Detail > 1 ? pieces * 2 : pieces,
            Point,
            skin
        );

        Vector3 Point(float u, float v)
        {
            // v runs from the last ring (0) to the first (1). At v = 0 with three pieces, place is
            // 3; the cap makes i 2 and share 1, which gives the last ring exactly instead of
            // reading past the end.
            var place = (1 - v) * pieces;
            var i = Math.Min((int)place, pieces - 1);
            var (a, b, share) = (rings[i], rings[i + 1], place - i);
            var along = Vector2.Normalize(Vector2.Lerp(Way(i), Way(i + 1), share));
            var (sin, cos) = MathF.SinCos(u * MathF.Tau);
            // Depth is laid off at right angles to the body's course, so the cross-section tilts
            // with it. Where the body rises straight, u = 0 faces ahead; where it runs level
            // ahead, u = 0 faces down.
            var deep = Noise.Lerp(a.Deep, b.Deep, share) * cos;
            var (up, ahead) = (Noise.Lerp(a.Up, b.Up, share) - along.Y * deep, Noise.Lerp(a.Ahead, b.Ahead, share) + along.X * deep);
            return at + new Vector3(Noise.Lerp(a.Wide, b.Wide, share) * sin, up, ahead) * scale;
        }

        Vector2 Way(int ring)
        {
            // A ring's direction is taken between its two neighbours, and at either end from the
            // ring itself to its one neighbour. Those two points must differ, since normalizing a
            // zero vector gives NaN.
            var (before, after) = (rings[Math.Max(0, ring - 1)], rings[Math.Min(pieces, ring + 1)]);
            return Vector2.Normalize(new(after.Up - before.Up, after.Ahead - before.Ahead));
        }
    }

    /// Feathers in two rows, spread to both sides of the bow and swept back.
    void Wings(Vector3 root, float span, Skin skin)
    {
        foreach (var side in sides)
        foreach (var (length, away, feathers) in new[] { (1f, 0f, skin), (0.55f, 0.07f, gold) })
            made.Sheet(
                ship.Detail switch
                {
                    2 => 12,
                    1 => 6,
                    _ => 3,
                },
                2,
                (u, v) =>
                {
                    // The sine is zero at u = 0, 0.2, 0.4 and so on, where feathers reach full
                    // length; halfway between they lose 16%. The tint below uses the same factor 5
                    // to brighten those places, so both must change together.
                    var drop = v * length * (1.9f - 1.1f * u) * (1 - 0.16f * MathF.Abs(MathF.Sin(u * 5 * MathF.PI)));
                    var (@out, up) = (0.25f + span * (u - 0.35f * u * u) + away, span * (0.45f * u - 0.12f * u * u) - drop);
                    return root + new Vector3(side * @out, up, -span * 0.6f * u * u - drop * 0.25f + away) * scale;
                },
                (u, _) => feathers.Tinted(0.88f + 0.2f * MathF.Abs(MathF.Cos(u * 5 * MathF.PI)))
            );
    }

    /// <summary>
    /// `between` is already in ship space, but `apart` and `size` are not scaled yet: `apart` is
    /// scaled here and `size` inside Ball. Scaling `size` beforehand would apply it twice.
    /// </summary>
    void Eyes(Vector3 between, float apart, float size)
    {
        if (ship.Detail < 2)
            return;
        foreach (var side in sides)
            Ball(between + new Vector3(side * apart * scale, 0, 0), size, size, size, new Skin(0x1a120c, Gloss: 0.6f));
    }
}
