/*
 * Builds one house from boxes, quads and triangles round its own origin, with the floor at y = 0,
 * and places it by turning it first and moving it second. Whatever comes in pairs is made in one
 * loop over side, 1 and then -1, which also calls Openings for the wall on that side.
 */
namespace Harrowdeep.Content;

/// A house with a gable roof, beams, windows, a door and a chimney.
static class House
{
    static readonly Skin beam = new(0x5d402a), plinth = new(0x8f8372, Surface.Stone), chimney = new(0x8a6a58, Surface.Stone);

    /// Half width, half depth and height of the walls; the ridge runs along the width.
    public static void Build(MeshMaker made, Vector3 at, float yaw, Vector3 size, uint wallColour, uint roofColour, int seed) =>
        made.In(Matrix4x4.CreateRotationY(yaw) * Matrix4x4.CreateTranslation(at), () =>
        {
            var (width, depth, height) = (size.X, size.Y, size.Z);
            Skin wall = new(wallColour, Gloss: 0.05f), roof = new(roofColour, Surface.Tiles);
            // With a half depth of 2.5 the ridge rises 2.375 above the walls. The slope starts 0.3
            // below their top but 0.45 outside, so it passes about 0.11 over the wall's edge and
            // doesn't cut it.
            var (ridge, eaves) = (depth * 0.95f, 0.45f);
            made.Box(new(0, -0.8f, 0), new(width + 0.12f, 1.2f, depth + 0.12f), plinth);
            made.Box(new(0, height / 2, 0), new(width, height / 2, depth), wall);
            foreach (var side in new[] { 1, -1 })
            {
                // Flips x for one side and z for the other, which is a half turn and no mirroring,
                // so both slopes keep the same winding.
                Vector3 Corner(float x, float z, float y) => new(x * (width + eaves) * -side, y, z * side);
                made.Quad(Corner(-1, depth + eaves, height - 0.3f), Corner(1, depth + eaves, height - 0.3f), Corner(1, 0, height + ridge), Corner(-1, 0, height + ridge), side > 0 ? roof : roof.Tinted(0.94f));
                made.Triangle(new(side * width, height, side * depth), new(side * width, height, -side * depth), new(side * width, height + ridge * 0.96f, 0), wall.Tinted(0.96f));
                made.Box(new(side * width, height / 2, depth), new(0.14f, height / 2, 0.14f), beam);
                made.Box(new(0, height * 0.5f, side * depth), new(width, 0.09f, 0.07f), beam);
                Openings(made, side, width, depth, height, seed);
            }
            made.Box(new(0, height + ridge, 0), new(width + eaves, 0.12f, 0.16f), roof with { Surface = Surface.Plain, Rgb = roof.Tinted(0.8f).Rgb });
            made.Box(new(width * 0.5f, height + ridge * 0.75f, depth * 0.35f), new(0.4f, 1.1f, 0.4f), chimney);
        });

    static void Openings(MeshMaker made, int side, float width, float depth, float height, int seed)
    {
        // One opening more than count: a half width of 3.2 gives 2, hence three openings at -2/3,
        // 0 and 2/3 of it, with the door in the middle.
        var count = Math.Max(1, (int)(width / 1.3f));
        for (var floor = 0; floor < (height > 4.5f ? 2 : 1); floor++)
            for (var i = 0; i <= count; i++)
            {
                var x = ((i + 0.5f) / (count + 1) * 2 - 1) * width;
                var y = 1.5f + floor * 2.6f;
                // The door faces the harbour.
                if (floor == 0 && i == count / 2 && side == -1) { made.Box(new(x, 1.05f, side * (depth + 0.03f)), new(0.55f, 1.05f, 0.05f), beam); continue; }
                made.Box(new(x, y, side * (depth + 0.03f)), new(0.45f, 0.6f, 0.05f), beam);
                // The last key is 1 or 3 below and 4 or 6 above, so no two windows share a draw.
                var isLit = Noise.Chance(seed, i, floor * 3 + side + 2) > 0.45f;
                made.Box(new(x, y, side * (depth + 0.07f)), new(0.33f, 0.48f, 0.05f), new Skin(0xffc766, Surface.Glass, 0.5f, isLit ? 0.32f : 0.05f));
            }
    }
}
