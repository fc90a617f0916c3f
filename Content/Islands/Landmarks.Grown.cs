/*
 * Builds landmarks such as a windmill, fields, a great tree and a fort, each by a method of its
 * own that adds shapes to the given MeshMaker. They share one signature and work round a local
 * origin; ground gives the height at a local place, and biome the region's colours. Most ask for
 * the ground first and count their heights from it, some with a least height so that they don't
 * sink into low land. Highest helps Lava to keep its streams above the drawn ground.
 */
namespace Harrowdeep.Content;

/// What people planted and what the ground itself brought forth.
static partial class Landmarks
{
    static void Windmill(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        // On low ground the foot stays at 2. The tower starts 2 below it, so that a slope doesn't
        // bare its underside.
        var (foot, wood) = (MathF.Max(2, ground(0, 0)), boards.Tinted(0.75f));
        made.Bar(new(0, foot - 2, 0), new(0, foot + 9, 0), 3.6f, 2.5f, 12, new Skin(0xf6efe2, Gloss: 0.05f));
        // Wider than the tower's top, 2.9 against 2.5, so the roof overhangs.
        made.Bar(new(0, foot + 9, 0), new(0, foot + 12.4f, 0), 2.9f, 0.1f, 12, new Skin(biome.Town.Roofs[0], Surface.Tiles));
        made.Box(new(0, foot + 1.2f, -3.3f), new(0.7f, 1.2f, 0.3f), wood);
        made.Bar(new(0, foot + 9.4f, -2), new(0, foot + 9.4f, -4.4f), 0.3f, 0.3f, 6, wood);
        // Each sail is drawn upright at the origin, turned there and only then moved to the hub;
        // the other order would swing the hub itself. The added 0.5 keeps the cross from standing
        // straight. A sail's far corner reaches about 8.4 from a hub 9.4 up, so it clears the foot
        // by nearly 1.
        for (var i = 0; i < 4; i++)
            made.In(Matrix4x4.CreateRotationZ(i * MathF.PI / 2 + 0.5f) * Matrix4x4.CreateTranslation(0, foot + 9.4f, -4.2f), () =>
            {
                made.Box(new(0, 4.2f, 0), new(0.14f, 4.2f, 0.12f), wood);
                made.Quad(new(2, 1.4f, -0.1f), new(0.2f, 1.4f, 0.1f), new(0.2f, 8.2f, 0.1f), new(2, 8.2f, -0.1f), new Skin(0xf3ead6));
                // The same four corners the other way round: one face for the front and a darker
                // one for the back.
                made.Quad(new(0.2f, 1.4f, 0.1f), new(2, 1.4f, -0.1f), new(2, 8.2f, -0.1f), new(0.2f, 8.2f, 0.1f), new Skin(0xe0d4ba));
            });
    }

    /// Six plots in rows, each of another crop, with hedges between them.
    static void Fields(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        // One crop for each plot by index; the region must have at least two blossom colours.
        uint[] crops = [0xd9b24a, biome.Blossoms[0], 0x8aa83c, biome.Blossoms[1], 0xc7c765, 0x5f8f3c];
        for (var plot = 0; plot < 6; plot++)
        {
            // Three columns and two rows: plot 4 is column 1 of row 1, so it starts at -5.5 and
            // 0.5.
            var (left, low) = (plot % 3 * 11.5f - 17, plot / 3 * 14.5f - 14);
            // One sample near the middle decides for the whole plot, so that none lies on the
            // beach or in the water.
            if (ground(left + 5, low + 6) < 2.5f)
                continue;
            for (var row = 0; row < 7; row++)
            {
                var x = left + row * 1.5f;
                // Two steps across give v the values 0, 0.5 and 1, and the middle one is raised to
                // a ridge in the crop's own colour. The test for exactly 0.5 needs that count:
                // with three steps the ridge would vanish.
                made.Sheet(
                    5,
                    2,
                    (u, v) => new(x + v * 1.1f, ground(x + v * 1.1f, low + u * 13) + (v == 0.5f ? 0.75f : 0.1f), low + u * 13),
                    (_, v) => new Skin(v == 0.5f ? crops[plot] : Skin.Mix(crops[plot], 0x4a3a26, 0.45f), Surface.Leaves)
                );
            }
        }
    }

    /// One tree that all others seem to have come from; under it lies what it dropped.
    static void GreatTree(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var (foot, bark) = (MathF.Max(2, ground(0, 0)), new Skin(0x5a3f38));
        made.Tube(q => new(1.5f * MathF.Sin(q * 3), foot - 2 + q * 12, 0), q => 2.3f - 1.2f * q, 6, 9, bark);
        // The first crown sits in the middle and higher up. The rest turn by about 137.5 degrees
        // each time and lie 5.2, 7 or 8.8 out by i % 3, so they overlap without a pattern.
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var (far, leaves) = (i == 0 ? 0 : 5.2f + 1.8f * (i % 3), biome.Leaves[i % 3]);
            var at = new Vector3(sin * far, foot + 13 + (i == 0 ? 4 : 2.4f * Noise.Chance(i, 31)), cos * far);
            // A branch for each crown, from inside the trunk to the crown's centre, so that none
            // floats.
            made.Tube(q => Vector3.Lerp(new(0, foot + 7, 0), at, q), q => 0.9f - 0.6f * q, 2, 5, bark);
            made.Blob(
                at,
                new(5.4f, 3.7f, 5.4f),
                20,
                12,
                v => new Skin(Skin.Mix(leaves.Low, leaves.High, Noise.Step(0.1f, 0.9f, v)), Surface.Leaves, Shade: Noise.Lerp(0.5f, 1, v)),
                0.4f,
                i + 90,
                roundNormals: true
            );
        }
        // The root of i spreads the fallen leaves evenly over a disc instead of crowding its
        // middle; the last lies about 14.6 out. Each asks for its own ground, so they follow a
        // slope.
        for (var i = 0; i < 60; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var (x, z) = (sin * 1.9f * MathF.Sqrt(i), cos * 1.9f * MathF.Sqrt(i));
            made.Blob(new(x, ground(x, z) + 0.05f, z), new(0.5f, 0.12f, 0.5f), 5, 3, _ => new Skin(biome.Leaves[i % 3].High));
        }
    }

    /// Two red posts in the water and the beams between them: boats pass beside it.
    static void Gate(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        // Heights count from the water at 0, whatever the ground below.
        var red = new Skin(0xc8352c, Gloss: 0.3f);
        // Each post leans inward, from 6 at its base to 5.58 at the top, and has a thicker dark
        // foot that ends 1.2 above the water.
        foreach (var x in new[] { -6f, 6 })
        {
            made.Bar(new(x, -6, 0), new(x * 0.93f, 12, 0), 0.95f, 0.75f, 10, red);
            made.Bar(new(x, -6, 0), new(x, 1.2f, 0), 1.25f, 1.2f, 10, new Skin(0x2a2630));
        }
        made.Box(new(0, 9, 0), new(7.2f, 0.45f, 0.4f), red);
        // The power curve leaves the middle almost level and lifts the ends by 1.5; the middle
        // line across is raised by 0.9 to make a ridge.
        made.Sheet(
            10,
            2,
            (u, v) => new((2 * u - 1) * 9.2f, 12 + 1.5f * MathF.Pow(MathF.Abs(2 * u - 1), 2.4f) + (v == 0.5f ? 0.9f : 0), 1.5f - v * 3),
            red.Tinted(0.9f)
        );
        // The same curve again, 0.6 higher and a little wider and longer, so the tiles cover the
        // red beam without cutting into it.
        made.Sheet(
            10,
            2,
            (u, v) =>
                new((2 * u - 1) * 9.6f, 12.6f + 1.6f * MathF.Pow(MathF.Abs(2 * u - 1), 2.4f) + (v == 0.5f ? 0.9f : 0), 1.8f - v * 3.6f),
            new Skin(0x2f2c3a, Surface.Tiles)
        );
        made.Box(new(0, 10.6f, 0), new(0.7f, 1.1f, 0.3f), gold);
    }

    /// The lake in a fire mountain's bowl, and the streams that ran over its rim.
    static void Lava(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var (hot, crust) = (new Skin(0xff7a1f, Surface.Glass, 0.1f, 0.9f, Shade: 0.15f), new Skin(0x2c2024, Surface.Land));
        // The lake lies 1.1 above the middle of the bowl, and its disc goes 3 down, so that its
        // lower side stays hidden.
        var level = ground(0, 0) + 1.1f;
        made.Bar(new(0, level - 3, 0), new(0, level, 0), 12, 12, 20, hot);
        // Crusts on the same kind of spiral as the tree's leaves; the last centre lies 10.8 out,
        // inside the lake's 12.
        for (var i = 0; i < 17; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            made.Blob(
                new(sin * 2.7f * MathF.Sqrt(i), level, cos * 2.7f * MathF.Sqrt(i)),
                new(1.5f + Noise.Chance(i, 4), 0.35f, 1.2f + Noise.Chance(i, 5)),
                7,
                4,
                _ => crust,
                0.4f,
                i
            );
        }
        for (var stream = 0; stream < 3; stream++)
        {
            var turn = stream * 2.2f + 2.4f;
            // It lies in its bed: both banks are crust that goes into the ground.
            made.Sheet(
                60,
                4,
                (u, v) =>
                {
                    // Begins at 10, still within the lake, so that no gap opens between them, and
                    // ends at 56.
                    var far = 10 + u * 46;
                    var (sin, cos) = MathF.SinCos(turn + 0.16f * MathF.Sin(u * 9 + stream));
                    // The width swells and shrinks along the way and narrows overall, from a
                    // factor of 1.15 at the lake to 0.65 at the end.
                    var aside = (v - 0.5f) * (5.5f + 1.6f * MathF.Sin(u * 23 + stream)) * (1.15f - 0.5f * u);
                    // Goes far along the stream's direction and aside at right angles to it.
                    var (x, z) = (sin * far + cos * aside, cos * far - sin * aside);
                    // Only the outer edges dive 1.8 into the ground; the three inner lines ride
                    // above it, the middle one highest. Highest guards against drawn cells that
                    // stand above the exact height: with 5 here, 7 at one neighbour and 5 at the
                    // others, it gives 6.
                    return new(x, v is 0 or 1 ? ground(x, z) - 1.8f : Highest(ground, x, z) + (v == 0.5f ? 0.45f : 0.3f), z);
                },
                (u, v) =>
                    v is 0 or 1
                        ? hot with
                        {
                            Rgb = 0x2c2024,
                        }
                        : hot with
                        {
                            Rgb = Skin.Mix(v == 0.5f ? 0xffb03au : 0xe0561au, v == 0.5f ? 0xd8320fu : 0x5a1c14u, u),
                            Glow = 0.9f,
                        }
            );
        }
    }

    /// Ground is drawn in cells: what shall lie upon it asks round its place.
    static float Highest(Func<float, float, float> ground, float x, float z) =>
        MathF.Max(
            ground(x, z),
            0.5f * (MathF.Max(ground(x - 1.5f, z), ground(x + 1.5f, z)) + MathF.Max(ground(x, z - 1.5f), ground(x, z + 1.5f)))
        );

    /// A landing that somebody still uses: a hut, a boat drawn up, a fire, a mast with a rag on it and a cairn.
    static void Camp(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        // Nothing in the camp stands lower than 1, even where the beach dips below that.
        float Foot(float x, float z) => MathF.Max(1, ground(x, z));
        House.Build(made, biome.Town, new(-3, Foot(-3, 2), 2), 0.5f, new(2.6f, 2, 2.4f), 4);
        var keel = Foot(5, -3);
        // The boat lies keel up: the sine over v is highest in the middle, 1.2 above the ground.
        // Keeping u off 0 and 1 leaves blunt ends a quarter as wide as the middle, and keeps
        // rounding at pi from giving a root of a negative number.
        made.Sheet(
            8,
            6,
            (u, v) =>
                new(
                    5 + MathF.Cos(v * MathF.PI) * 1.3f * MathF.Sqrt(MathF.Sin(Math.Clamp(u, 0.02f, 0.98f) * MathF.PI)),
                    keel + MathF.Sin(v * MathF.PI) * 1.2f * MathF.Sqrt(MathF.Sin(Math.Clamp(u, 0.02f, 0.98f) * MathF.PI)),
                    -6.5f + u * 7
                ),
            boards.Tinted(0.85f)
        );
        made.Bar(new(1, Foot(1, 6) - 1, 6), new(1.6f, Foot(1, 6) + 9, 6), 0.22f, 0.12f, 6, boards.Tinted(0.6f));
        // Starts beside the mast's top, hangs 2 down and sags by 0.5 towards its loose end.
        made.Sheet(
            5,
            2,
            (u, v) => new(1.7f + u * 3.4f, Foot(1, 6) + 8.8f - v * 2 - u * 0.5f, 6 + 0.5f * MathF.Sin(u * 5)),
            new Skin(biome.Town.Roofs[0])
        );
        // Stones lie 0.75 apart but are 1.1 thick, so each sinks into the one below. They get
        // narrower and lighter towards the top.
        for (var i = 0; i < 5; i++)
            made.Blob(
                new(7.5f, Foot(7.5f, 4) + 0.4f + i * 0.75f, 4),
                new(1.5f - i * 0.25f, 0.55f, 1.4f - i * 0.22f),
                7,
                4,
                _ => stone.Tinted(0.7f + 0.08f * i),
                0.4f,
                i
            );
        made.Blob(
            new(1.5f, Foot(1.5f, -1) + 0.4f, -1),
            new(0.55f, 0.8f, 0.55f),
            6,
            4,
            _ => new Skin(0xff8a2a, Surface.Glass, 0.1f, 1),
            0.3f,
            4
        );
    }

    /// A ring of sharpened trunks round a watch tower, with more flags than law.
    static void Fort(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var (foot, wood) = (MathF.Max(2, ground(0, 0)), boards.Tinted(0.58f));
        // 46 trunks on a circle of 14 stand 1.91 apart and are 1.9 thick, so they just about close
        // the ring. Leaving out 33 to 36 opens a gateway towards negative x.
        for (var i = 0; i < 46; i++)
        {
            if (i is > 32 and < 37)
                continue;
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 46);
            var (x, z) = (sin * 14, cos * 14);
            // The top follows the ground at each trunk, while the lower end goes below both that
            // ground and the tower's foot.
            var (low, top) = (MathF.Min(foot, ground(x, z)) - 1, ground(x, z) + 4 + Noise.Chance(i, 8));
            made.Bar(new(x, low, z), new(x, top, z), 0.95f, 0.9f, 6, wood.Tinted(0.8f + 0.4f * Noise.Chance(i, 9)), false);
            made.Bar(new(x, top, z), new(x, top + 1.1f, z), 0.9f, 0.05f, 6, wood.Tinted(1.2f), false);
        }
        // Four legs lean inward, from 2.8 to 2 on each axis, to meet the platform of 3.2.
        foreach (var x in new[] { -2f, 2 })
        foreach (var z in new[] { -2f, 2 })
            made.Bar(new(x * 1.4f, foot - 1, z * 1.4f), new(x, foot + 13, z), 0.35f, 0.3f, 6, wood);
        made.Box(new(0, foot + 13, 0), new(3.2f, 0.25f, 3.2f), boards);
        made.Bar(new(0, foot + 15.5f, 0), new(0, foot + 18.5f, 0), 4.2f, 0.1f, 4, new Skin(biome.Town.Roofs[0], Surface.Planks));
        // Stands on the platform and runs out through the roof, which ends at 18.5; the flag hangs
        // just below its tip.
        made.Bar(new(0, foot + 13, 0), new(0, foot + 24, 0), 0.16f, 0.1f, 5, iron);
        made.Sheet(6, 2, (u, v) => new(0.2f + u * 5, foot + 23.6f - v * 3, 0.6f * MathF.Sin(u * 5)), new Skin(0x9c1f1c));
        // 1.57 is about a quarter turn. The huts stand 8 out, between the tower's legs and the
        // ring, each on its own ground and turned by its own angle.
        for (var i = 0; i < 4; i++)
            House.Build(
                made,
                biome.Town,
                new(MathF.Sin(i * 1.57f) * 8, ground(MathF.Sin(i * 1.57f) * 8, MathF.Cos(i * 1.57f) * 8), MathF.Cos(i * 1.57f) * 8),
                i * 1.57f,
                new(2.6f, 2.2f, 2.6f),
                i
            );
        made.Blob(new(4.5f, foot + 0.9f, 4.5f), new(1.1f, 1.5f, 1.1f), 7, 5, _ => new Skin(0xff8a2a, Surface.Glass, 0.1f, 1), 0.3f, 4);
    }

    /// A needle of black stone that draws the lightning; it never cools down.
    static void Spire(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var foot = ground(0, 0);
        // Columns on a spiral: the farther out, the shorter, so together they form a needle.
        // Column 0 stands in the middle from a height of 36, column 9 lies 5.7 out from 18, each
        // with a random bit more. They lean inward and start 8 below the foot, to stay rooted on a
        // slope.
        for (var i = 0; i < 19; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var (far, height) = (1.9f * MathF.Sqrt(i), 36 - 2.0f * i + 5 * Noise.Chance(i, 14));
            made.Bar(
                new(sin * far, foot - 8, cos * far),
                new(sin * far * 0.8f, foot + height, cos * far * 0.8f),
                1.9f,
                1.55f,
                6,
                new Skin(Skin.Mix(biome.DarkStone, biome.Stone, 0.5f * Noise.Chance(i, 15)), Gloss: 0.3f)
            );
            // Columns 1, 4, 7 and so on get a glowing cap, which starts just where the column ends
            // and is narrower than its top.
            if (i % 3 == 1)
                made.Bar(
                    new(sin * far * 0.8f, foot + height, cos * far * 0.8f),
                    new(sin * far * 0.78f, foot + height + 0.35f, cos * far * 0.78f),
                    1.3f,
                    1.2f,
                    6,
                    new Skin(0x8fd0ff, Surface.Glass, 0.4f, 0.9f)
                );
        }
        made.Bar(new(0, foot + 38, 0), new(0, foot + 49, 0), 0.3f, 0.08f, 6, iron);
        // Sits on the tip of the rod, so the two heights of 49 must change together.
        made.Blob(new(0, foot + 49, 0), new(0.8f, 0.8f, 0.8f), 8, 6, _ => new Skin(0xbfe6ff, Surface.Glass, 0.4f, 1));
    }
}
