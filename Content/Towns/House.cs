/*
 * Builds one house into a mesh at a given place and turn in radians. The shorter `Build` picks
 * wall and roof colours from the style by the seed and hands on to the longer one, which takes
 * them as given. That one makes either a round hut through `Round`, or a box of walls whose two
 * long sides each get a roof by `Slope` and windows by `Openings`. In the house's own coordinates
 * -z is the front, with the door.
 */
namespace Harrowdeep.Content;

/// A house with a roof, beams, windows, a door and a chimney, as its region builds them.
static class House
{
    static readonly Skin plinth = new(0x8f8372, Surface.Stone),
        chimney = new(0x8a6a58, Surface.Stone);

    /// In two of the region's colours, by the seed.
    public static void Build(MeshMaker made, TownStyle style, Vector3 at, float yaw, Vector3 size, int seed) =>
        Build(
            made,
            style,
            at,
            yaw,
            size,
            style.Walls[seed % style.Walls.Length],
            style.Roofs[(int)(Noise.Chance(seed, 11) * style.Roofs.Length)],
            seed
        );

    /// Half width, half depth and height of the walls; the ridge runs along the width.
    public static void Build(
        MeshMaker made,
        TownStyle style,
        Vector3 at,
        float yaw,
        Vector3 size,
        uint wallColour,
        uint roofColour,
        int seed
    ) => made.In(Matrix4x4.CreateRotationY(yaw) * Matrix4x4.CreateTranslation(at), () =>
        {
            // The vector isn't a place: Y is the half depth and Z the full height of the walls.
            var (width, depth, height) = (size.X, size.Y, size.Z);
            if (style.IsRound)
            {
                // A round hut takes only colours, eaves, beams and lamp from the style; ridge,
                // sweep and surfaces of wall and roof have no effect on it.
                Round(made, style, size, new(wallColour), new(roofColour));
                return;
            }
            Skin wall = new(wallColour, style.WallSurface, 0.05f),
                roof = new(roofColour, style.RoofSurface),
                beam = new(style.Beams);
            // The roof's rise above the walls grows with the depth, so its pitch stays the same
            // for small and large houses.
            var ridge = depth * style.Ridge;
            // Reaches from 2 below the floor to 0.4 above it, so the walls don't hang in the air
            // on sloping ground.
            made.Box(new(0, -0.8f, 0), new(width + 0.12f, 1.2f, depth + 0.12f), plinth);
            made.Box(new(0, height / 2, 0), new(width, height / 2, depth), wall);
            // One pass does a long side at z and a gable at x together, each with the same sign.
            foreach (var side in new[] { 1, -1 })
            {
                Slope(made, style, side, size, ridge, side > 0 ? roof : roof.Tinted(0.94f));
                // Turning the sign of both x and z is half a turn and not a mirror image, so the
                // corners keep their order as seen from outside. The 0.96 keeps the tip just under
                // the roof.
                made.Triangle(
                    new(side * width, height, side * depth),
                    new(side * width, height, -side * depth),
                    new(side * width, height + ridge * 0.96f, 0),
                    wall.Tinted(0.96f)
                );
                made.Box(new(side * width, height / 2, depth), new(0.14f, height / 2, 0.14f), beam);
                made.Box(new(0, height * 0.5f, side * depth), new(width, 0.09f, 0.07f), beam);
                Openings(made, style, side, size, seed);
            }
            made.Box(
                new(0, height + ridge, 0),
                new(width + style.Eaves, 0.12f, 0.16f),
                roof with
                {
                    Surface = Surface.Plain,
                    Rgb = roof.Tinted(0.8f).Rgb,
                }
            );
            // A swept roof gets no chimney.
            if (style.Sweep == 0)
                made.Box(new(width * 0.5f, height + ridge * 0.75f, depth * 0.35f), new(0.4f, 1.1f, 0.4f), chimney);
        });

    /// Straw in two layers, a door and a ring of light under the eaves.
    static void Round(MeshMaker made, TownStyle style, Vector3 size, Skin wall, Skin straw)
    {
        // Width and depth become one radius: 3.4 and 2.8 give 2.85. Walls stop at 3.4, however
        // high the plot asks for.
        var (radius, height) = ((size.X + size.Y) * 0.46f, MathF.Min(size.Z, 3.4f));
        made.Bar(new(0, -1.5f, 0), new(0, height, 0), radius, radius * 0.96f, 12, wall, false);
        // Starts 0.5 below the top of the wall, so the straw hangs over it. The next layer begins
        // inside this one and is wider than its top, which makes the step between the two.
        made.Bar(new(0, height - 0.5f, 0), new(0, height + radius * 0.75f, 0), radius + style.Eaves, radius * 0.52f, 12, straw, false);
        made.Bar(
            new(0, height + radius * 0.62f, 0),
            new(0, height + radius * 1.45f, 0),
            radius * 0.74f,
            0.12f,
            12,
            straw.Tinted(1.12f),
            false
        );
        made.Bar(new(0, height + radius * 1.35f, 0), new(0, height + radius * 1.7f, 0), 0.2f, 0.05f, 5, new Skin(style.Beams), false);
        made.Box(new(0, 1.1f, -radius), new(0.6f, 1.1f, 0.12f), new Skin(style.Beams));
        // 0.72 of the radius in both x and z lies at 45 degrees, just outside the wall, and 0.78
        // radians turns the window flat against it.
        foreach (var x in new[] { -1, 1 })
            made.Box(
                new(x * radius * 0.72f, 1.6f, -radius * 0.72f),
                new(0.35f, 0.4f, 0.12f),
                new Skin(style.Lamp, Surface.Glass, 0.5f, 0.3f),
                x * -0.78f
            );
    }

    static void Slope(MeshMaker made, TownStyle style, int side, Vector3 size, float ridge, Skin roof)
    {
        var (width, depth, height, eaves) = (size.X, size.Y, size.Z, style.Eaves);
        // Both x and z change sign with `side`, so one order of corners faces outwards on either
        // slope.
        Vector3 Corner(float x, float z, float y) => new(x * (width + eaves) * -side, y, z * side);
        // v runs from the eaves to the ridge. The power of 1.5 makes the slope hollow: halfway up
        // it has 0.35 of its rise, not 0.5. The cubed term lifts the corners by the full `Sweep`
        // at the eaves, and by nothing at mid-width or at the ridge.
        if (style.Sweep > 0)
            made.Sheet(
                6,
                3,
                (u, v) =>
                    Corner(
                        2 * u - 1,
                        Noise.Lerp(depth + eaves, 0, v),
                        height - 0.2f + (ridge + 0.2f) * MathF.Pow(v, 1.5f) + style.Sweep * MathF.Pow(MathF.Abs(2 * u - 1), 3) * (1 - v)
                    ),
                roof
            );
        else
            made.Quad(
                Corner(-1, depth + eaves, height - 0.3f),
                Corner(1, depth + eaves, height - 0.3f),
                Corner(1, 0, height + ridge),
                Corner(-1, 0, height + ridge),
                roof
            );
    }

    static void Openings(MeshMaker made, TownStyle style, int side, Vector3 size, int seed)
    {
        var (width, depth, height) = (size.X, size.Y, size.Z);
        // There is one opening more than `count`: a half width of 3.4 gives a count of 2 and
        // openings at -2.27, 0 and 2.27. The Max gives even a narrow front a window beside its
        // door.
        var (count, frame) = (Math.Max(1, (int)(width / 1.3f)), new Skin(style.Beams));
        // Walls above 4.5 get a second row, at 4.1; lower ones would have it cut by the roof.
        for (var floor = 0; floor < (height > 4.5f ? 2 : 1); floor++)
        for (var i = 0; i <= count; i++)
        {
            var x = ((i + 0.5f) / (count + 1) * 2 - 1) * width;
            var y = 1.5f + floor * 2.6f;
            // The door faces the harbour.
            if (floor == 0 && i == count / 2 && side == -1)
            {
                // Stands on the floor, from 0 to 2.1.
                made.Box(new(x, 1.05f, side * (depth + 0.03f)), new(0.55f, 1.05f, 0.05f), frame);
                continue;
            }
            made.Box(new(x, y, side * (depth + 0.03f)), new(0.45f, 0.6f, 0.05f), frame);
            // The third key differs for each floor and side (3 and 1 below, 6 and 4 above), so
            // front and back don't light up alike.
            var isLit = Noise.Chance(seed, i, floor * 3 + side + 2) > 0.45f;
            // Set 0.04 further out than the frame, or the frame would cover the glass.
            made.Box(
                new(x, y, side * (depth + 0.07f)),
                new(0.33f, 0.48f, 0.05f),
                new Skin(style.Lamp, Surface.Glass, 0.5f, isLit ? 0.32f : 0.05f)
            );
        }
    }
}
