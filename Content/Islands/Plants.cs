/*
 * Makes the meshes of plants on first request and keeps them. Of looks in grown, then in kinds,
 * and calls the Grow found there once for each distance, with the index of the distance as the
 * level. The Grow methods fill a MeshMaker; those with leafy crowns first lay out an array of Ball
 * and then call Foliage for each one, which shades it by its nearness to the others. Of writes to
 * grown, a plain Dictionary without a lock, so its calls must not overlap between threads.
 */
namespace Harrowdeep.Content;

/// All that grows or lies about on islands, in a few detail levels (0 is the finest) and in the colours of a region.
static partial class Plants
{
    static readonly Skin bark = new(0x6b4a2e),
        greyBark = new(0x6f675e);
    /// <summary>
    /// The number of entries is the number of levels a kind is grown in. These arrays and leafy
    /// must stay above kinds: static fields are set in the order of the text, and kinds takes the
    /// references while it is filled, so below it they would still be null.
    /// </summary>
    static readonly float[] tall = [0, 95, 230],
        low = [0, 110],
        small = [0, 120];

    /// Their last level is for shadows, which are drawn as if from farther away.
    static readonly float[] leafy = [0, 95, 230, 600];

    /// From how many metres on each level is drawn, and how it is made.
    // csharpier-ignore
    static readonly Dictionary<string, (float[] From, Func<Biome, int, Mesh> Grow)> kinds = new()
    {
        ["oak"]        = (leafy, static (b, level) => Crown(b, 0, level, 3, 1)),
        ["elm"]        = (leafy, static (b, level) => Crown(b, 1, level, 4, 1.15f)),
        ["olive"]      = (leafy, static (b, level) => Crown(b, 2, level, 5, 0.85f)),
        ["willow"]     = (leafy, static (b, level) => Crown(b, 1, level, 6, 0.62f)),
        ["mangrove"]   = (tall, Mangrove),
        ["windswept"]  = (tall, Windswept),
        ["pine"]       = (tall, static (b, level) => Conifer(b, 0, level, 8.5f, 2.6f)),
        ["tall pine"]  = (tall, static (b, level) => Conifer(b, 1, level, 12, 2.8f)),
        ["young pine"] = (tall, static (b, level) => Conifer(b, 2, level, 4.2f, 1.6f)),
        ["palm"]       = ([0, 160], static (b, level) => Palm(b, 0, level)),
        ["tall palm"]  = ([0, 160], static (b, level) => Palm(b, 1, level)),
        ["bare"]       = (low, Bare),
        ["bush"]       = (low, Bush),
        ["flowers"]    = (low, static (b, level) => Tufts(b, level, 9, 0.34f, Surface.Leaves)),
        ["mushrooms"]  = (low, static (b, level) => Tufts(b, level, 6, 0.42f, Surface.Glass)),
        ["embers"]     = (low, static (b, level) => Tufts(b, level, 5, 0.30f, Surface.Glass)),
        ["reeds"]      = (low, Reeds),
        ["lilies"]     = (small, static (b, level) => Rafts(b, level, 9, 0.75f, 0.05f, b.Leaves[1].High)),
        ["petals"]     = (small, static (b, level) => Rafts(b, level, 16, 0.30f, 0.04f, b.Leaves[0].High)),
        ["floe"]       = (small, Floes),
        ["basalt"]     = (small, Basalt),
        ["rock"]       = (small, Rock),
    };

    static readonly Dictionary<(string, string), (float, Mesh)[]> grown = [];

    /// All islands of a region share the same few plants.
    public static (float, Mesh)[] Of(Biome biome, string name)
    {
        if (grown.TryGetValue((biome.Name, name), out var levels))
            return levels;
        if (!kinds.TryGetValue(name, out var kind))
            throw new InvalidDataException($"There is no plant \"{name}\"");
        // The spread runs the Select at once, so all levels are built on the first request and
        // nothing is stored if one of them throws. Callers get the stored array itself, and a
        // change to it would show everywhere.
        return grown[(biome.Name, name)] = [.. kind.From.Select((from, level) => (from, kind.Grow(biome, level)))];
    }

    /// <summary>
    /// The kind picks the leaf colours, turns the ring of balls and feeds the chances; height
    /// stretches the balls and their centres but not the trunk. Elm and willow share kind 1 and
    /// differ by 4 balls at 1.15 against 6 at 0.62.
    /// </summary>
    static Mesh Crown(Biome biome, int kind, int level, int crowns, float height)
    {
        var made = new MeshMaker();
        if (level < 2)
            made.Bar(new(0, -1, 0), new(0, 2.6f, 0), 0.35f, 0.25f, 4 - level, bark, false);
        // From afar three rough balls still make a crown; one looks like a die, but its shadow will do.
        var balls = new Ball[
            level == 3 ? 1
            : level == 2 ? 3
            : crowns
        ];
        for (var i = 0; i < balls.Length; i++)
        {
            // Nothing in this loop depends on level, so the three balls of level 2 are the first
            // three of the finer crown, in the same places.
            var (angle, away) = (i * 2.4f + kind, i == 0 ? 0 : 1.8f);
            var size = i == 0 ? 2.5f : 1.6f + 0.6f * Noise.Chance(i, kind);
            var centre = new Vector3(
                away * MathF.Sin(angle),
                (3.4f + (i == 0 ? 1.3f : Noise.Chance(i, kind, 2) * 1.4f)) * height,
                away * MathF.Cos(angle)
            );
            balls[i] = new(centre, new(size, size * 0.84f * height, size));
        }
        // The lone ball must stand for the whole crown: at height 1 its radius is 3.3 instead of
        // 2.5, and it reaches from 1.0 up to 6.4.
        if (level == 3)
            balls[0] = new(new(0, 3.7f * height, 0), new(3.3f, 2.7f * height, 3.3f));
        // The kinds in the table have at most 6 balls, so seeds that start at 0, 9 and 18 do not
        // overlap.
        for (var i = 0; i < balls.Length; i++)
            Foliage(made, balls, i, biome.Leaves[kind], level, i + kind * 9);
        return made.Finish($"Tree {biome.Name} {kind}.{level}");
    }

    /// One ball of leaves of a crown.
    readonly record struct Ball(Vector3 Centre, Vector3 Radius)
    {
        /// 1 on its surface, less within.
        public float Away(Vector3 from) => ((from - Centre) / Radius).Length();
    }

    /// How round a ball is on each level.
    static readonly (int Columns, int Rows)[] roundness = [(14, 6), (10, 4), (6, 3), (6, 3)];

    /// Lit as a ball however few corners it has, and darker below and where it meets the others. Its underside is left out:
    /// nobody looks up at it. The uv spread from its top, so that no pattern is drawn out into streaks.
    static void Foliage(MeshMaker made, ReadOnlySpan<Ball> balls, int number, (uint Low, uint High) leaves, int level, int seed)
    {
        // Covered is the part of the way from top to bottom that the rows run through: 0.76 of 180
        // degrees stops at about 137, below the widest part.
        const float Covered = 0.76f,
            Lumps = 0.15f;
        // The level indexes roundness, so it must lie within 0 to 3.
        var (ball, (columns, rows)) = (balls[number], roundness[level]);
        var first = 0;
        // Each row has columns + 1 corners, the last lying on the first, so the triangles need no
        // wrap at the seam.
        for (var j = 0; j <= rows; j++)
        for (var i = 0; i <= columns; i++)
        {
            // Every other row is turned by half a corner: the outline shows fewer edges.
            var (sin, cos) = MathF.SinCos((i + j % 2 * 0.5f) * MathF.Tau / columns);
            var (wide, high) = MathF.SinCos(j * MathF.PI * Covered / rows);
            var away = new Vector3(wide * sin, high, wide * cos);
            // Read by direction and not by corner number, so both ends of a row get the same lump
            // and the seam stays shut.
            var lump = 1 + Lumps * (Noise.At(away.X * 2.3f + away.Y * 1.7f + 9, away.Z * 2.3f - away.Y + 9, seed) * 2 - 1);
            var at = ball.Centre + away * ball.Radius * lump;
            // Stays 1 for a lone ball; otherwise the neighbour that covers this corner most
            // decides. Away counts in that ball's radii, so the range from 0.8 to 1.45 begins just
            // inside its surface and ends outside.
            var free = 1f;
            for (var other = 0; other < balls.Length; other++)
                if (other != number)
                    free = MathF.Min(free, Noise.Step(0.8f, 1.45f, balls[other].Away(at)));
            // One number drives colour and shade. Where free is 0, a height term of 1 is cut to
            // 0.45, and Shade drops from 1 to about 0.65.
            var up = Noise.Step(-0.5f, 0.95f, high) * Noise.Lerp(0.45f, 1, free);
            var skin = new Skin(Skin.Mix(leaves.Low, leaves.High, up), Surface.Leaves, 0.06f, Shade: Noise.Lerp(0.36f, 1, up));
            var spread = j * MathF.PI * Covered / rows * ball.Radius.X;
            // The second argument is the direction for the light. On a stretched ball that is away
            // divided by the radii, where the position multiplies by them; the lump is left out,
            // so the light stays smooth.
            var corner = made.Corner(
                at,
                away / ball.Radius * ball.Radius.X + new Vector3(0, 0.2f, 0),
                skin,
                new Vector2(sin, cos) * spread + new Vector2(seed * 3.7f, seed * 1.9f),
                0.06f + 0.06f * high
            );
            // The triangles count their indices from this one, so Corner must number the corners
            // of this loop one after another.
            if (i + j == 0)
                first = corner;
        }
        for (var j = 0; j < rows; j++)
        for (var i = 0; i < columns; i++)
        {
            var a = first + j * (columns + 1) + i;
            var below = a + columns + 1;
            // The half turn of odd rows makes the diagonal change sides: under an even row below
            // lies between a and a + 1, under an odd row below + 1 does.
            if (j % 2 == 0)
            {
                // The corners of the top row all lie on one point, so this triangle would have no
                // area there.
                if (j > 0)
                    made.Triangle(a, a + 1, below);
                made.Triangle(a + 1, below + 1, below);
            }
            else
            {
                made.Triangle(a, a + 1, below + 1);
                made.Triangle(a, below + 1, below);
            }
        }
    }

    /// A low crown on roots like stilts: it also stands in the water.
    static Mesh Mangrove(Biome biome, int level)
    {
        var made = new MeshMaker();
        // Seven steps of 0.9 radians make 6.3, close to a full turn, so the roots stand evenly.
        // They end at height 2.2, inside the middle ball, whose underside is at about 1.85.
        for (var i = 0; i < (level == 0 ? 7 : 0); i++)
        {
            var (sin, cos) = MathF.SinCos(i * 0.9f);
            made.Bar(new(sin * 2.3f, -2.4f, cos * 2.3f), new(sin * 0.3f, 2.2f, cos * 0.3f), 0.12f, 0.17f, 4, greyBark.Tinted(0.7f), false);
        }
        var balls = new Ball[level == 2 ? 1 : 4 - level];
        for (var i = 0; i < balls.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.1f);
            var wide = level == 2 ? 3.4f : 2.1f;
            balls[i] = new(new(i == 0 ? 0 : sin * 2, 3.2f + 0.3f * (i % 2), i == 0 ? 0 : cos * 2), new(wide, 1.35f, wide));
        }
        // The level is held at 1, so the lone wide ball of level 2 keeps 10 columns and 4 rows
        // instead of 6 and 3.
        for (var i = 0; i < balls.Length; i++)
            Foliage(made, balls, i, biome.Leaves[i % 3], Math.Min(level, 1), i + 40);
        return made.Finish($"Mangrove {biome.Name}.{level}");
    }

    /// Bent to the east by a wind that never rests.
    static Mesh Windswept(Biome biome, int level)
    {
        var made = new MeshMaker();
        // The square keeps the foot of the trunk nearly upright and bends it more towards its end
        // at (2.2, 3, 0), which lies inside the first ball.
        if (level == 0)
            made.Tube(static q => new(q * q * 2.2f, q * 3.6f - 0.6f, 0), static q => 0.34f - 0.16f * q, 3, 5, greyBark);
        var balls = new Ball[level == 2 ? 1 : 3];
        for (var i = 0; i < balls.Length; i++)
        {
            var centre = new Vector3(2 + i * 1.5f, 3.5f + i * 0.25f, 0.7f * (i % 2) - 0.3f);
            balls[i] = new(centre, new(level == 2 ? 3 : 2.1f - i * 0.35f, 0.85f, 1.5f - i * 0.2f));
        }
        for (var i = 0; i < balls.Length; i++)
            Foliage(made, balls, i, biome.Leaves[i], level, i + 50);
        return made.Finish($"Windswept {biome.Name}.{level}");
    }

    /// Skirts of needles over each other, white where snow lies on them.
    static Mesh Conifer(Biome biome, int kind, int level, float height, float radius)
    {
        var made = new MeshMaker();
        var (tiers, sides, leaves) = (
            level == 0 ? 4
            : level == 1 ? 3
            : 1,
            level == 0 ? 11 : 7,
            biome.Leaves[kind]
        );
        if (level == 0)
            made.Bar(new(0, -1, 0), new(0, height * 0.3f, 0), 0.26f, 0.2f, 4, bark, false);
        for (var tier = 0; tier < tiers; tier++)
        {
            // Worked out from the left in floats, so tier / tiers is no whole division. With
            // height 8.5 and four tiers the first skirt spans 1.02 to 4.59 and the next begins at
            // 2.55, so they overlap. The single skirt of level 2 is stretched to cover the whole
            // tree.
            var (foot, top) = (
                height * (0.12f + 0.72f * tier / tiers),
                height * (0.12f + 0.72f * tier / tiers + (level == 2 ? 0.9f : 0.42f))
            );
            var wide = radius * (1 - 0.72f * tier / tiers);
            made.Sheet(
                sides,
                2,
                (u, v) =>
                {
                    var (sin, cos) = MathF.SinCos(-u * MathF.Tau + tier * 0.7f);
                    // Only the rim is jagged. The remainder gives u = 1 the same chance as u = 0,
                    // so the skirt closes: with 7 sides, (int)7.5 % 7 is 0.
                    var edge = wide * v * (v > 0.9f ? 0.82f + 0.36f * Noise.Chance((int)(u * sides + 0.5f) % sides, tier, kind) : 1);
                    return new(sin * edge, Noise.Lerp(top, foot, MathF.Pow(v, 1.3f)), cos * edge);
                },
                (_, v) =>
                    new Skin(
                        biome.PeakFrom < 20 ? Skin.Mix(0xf6fafc, leaves.High, MathF.Sqrt(v)) : Skin.Mix(leaves.High, leaves.Low, v),
                        Surface.Leaves,
                        0.05f,
                        Shade: 1 - 0.35f * v
                    )
            );
        }
        return made.Finish($"Pine {biome.Name} {kind}.{level}");
    }

    static Mesh Palm(Biome biome, int kind, int level)
    {
        var made = new MeshMaker();
        var (pieces, fronds, height) = (level == 0 ? 4 : 2, level == 0 ? 9 : 6, 6.5f + kind * 1.9f);
        // Used for the tube and again for top, so the fronds stay on the trunk's end when its
        // height or lean is changed.
        Vector3 Trunk(float q) => new(0, q * height - 0.5f, q * q * (1.9f + kind * 0.7f));
        made.Tube(Trunk, q => Noise.Lerp(0.34f, 0.18f, q), level == 0 ? 5 : 2, level == 0 ? 5 : 3, new Skin(0x9a7a52));
        var top = Trunk(1);
        for (var i = 0; i < fronds; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / fronds + 0.3f * Noise.Chance(i, kind));
            var (along, side, length) = (new Vector3(sin, 0, cos), new Vector3(cos, 0, -sin), 3.9f + Noise.Chance(i, kind, 3));
            made.Sheet(
                pieces,
                2,
                (u, v) =>
                {
                    // Two steps across put the middle line at v = 0.5, which a float holds
                    // exactly; with an odd number of steps no corner would lie on it and the rib
                    // would vanish.
                    var rib = v == 0.5f ? 0.28f : 0;
                    var droop = new Vector3(0, 1.2f * u - 2.9f * u * u + rib - MathF.Abs(v - 0.5f) * 0.5f, 0);
                    // The 3.14 must stay just below pi. MathF.PI is rounded slightly upwards, so
                    // its sine at the tip would be negative, and a negative number to the power
                    // 0.6 is NaN.
                    return top
                        + along * (u * length)
                        + droop
                        + side * ((v - 0.5f) * 1.35f * MathF.Pow(MathF.Sin(MathF.Min(1, u * 0.9f + 0.12f) * 3.14f), 0.6f));
                },
                (u, v) =>
                    new Skin(
                        Skin.Mix(biome.Leaves[kind].Low, biome.Leaves[kind].High, 0.25f + u * 0.7f + (v == 0.5f ? 0.15f : 0)),
                        Surface.Leaves,
                        0.18f,
                        Shade: 0.6f + 0.4f * u
                    ),
                flex: (u, _) => (0.35f * u, 0)
            );
        }
        if (level == 0)
            for (var i = 0; i < 3; i++)
                made.Blob(
                    top + new Vector3(0.3f * MathF.Sin(i * 2), -0.35f, 0.3f * MathF.Cos(i * 2)),
                    new(0.2f, 0.22f, 0.2f),
                    5,
                    4,
                    _ => new Skin(0x6a4526)
                );
        return made.Finish($"Palm {biome.Name} {kind}.{level}");
    }
}
