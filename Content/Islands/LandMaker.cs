namespace Harrowdeep.Content;

/// Cuts the ground of an island into square pieces, each fine for the near and coarse for the distance.
static class LandMaker
{
    const float PieceSize = 128, Lowest = -1.2f;

    static readonly Skin ground = new(0, Surface.Land, 0.04f);

    public static IEnumerable<(Mesh Near, Mesh Far)> Make(Land land, IslandRecipe island)
    {
        var reach = island.Radius * 1.75f;
        var pieces = (int)MathF.Ceiling(2 * reach / PieceSize);
        var made = new (Mesh, Mesh)?[pieces * pieces];
        Parallel.For(0, made.Length, i =>
        {
            float x = island.X - reach + i % pieces * PieceSize, z = island.Z - reach + i / pieces * PieceSize;
            if (Piece(land, $"{island.Name} {i}", x, z, 42) is { } near) made[i] = (near, Piece(land, $"{island.Name} {i} far", x, z, 16) ?? near);
        });
        return made.OfType<(Mesh, Mesh)>();
    }

    static Mesh? Piece(Land land, string name, float left, float low, int cells)
    {
        var step = PieceSize / cells;
        var width = cells + 3;
        var heights = new float[width * width];
        for (var i = 0; i < heights.Length; i++) heights[i] = land.Height(left + (i % width - 1) * step, low + (i / width - 1) * step);
        if (heights.Max() < Lowest) return null;

        var made = new MeshMaker();
        var corners = new int[width * width];
        for (var j = 0; j < width; j++)
            for (var i = 0; i < width; i++)
            {
                // The outermost rows hang down behind the rim, so that no gap shows between fine and coarse neighbours.
                var isSkirt = i == 0 || j == 0 || i == width - 1 || j == width - 1;
                int a = Math.Clamp(i, 1, width - 2), b = Math.Clamp(j, 1, width - 2);
                float Height(int di, int dj) => heights[(b + dj) * width + a + di];
                var normal = Vector3.Normalize(new(Height(-1, 0) - Height(1, 0), 2 * step, Height(0, -1) - Height(0, 1)));
                var at = new Vector3(left + (a - 1) * step, Height(0, 0), low + (b - 1) * step);
                corners[j * width + i] = made.Corner(isSkirt ? at - new Vector3(0, 4, 0) : at, normal, Colour(land, at, normal), new Vector2(at.X, at.Z));
            }
        for (var j = 0; j < width - 1; j++)
            for (var i = 0; i < width - 1; i++)
            {
                int Corner(int di, int dj) => (j + dj) * width + i + di;
                if (MathF.Max(MathF.Max(heights[Corner(0, 0)], heights[Corner(1, 0)]), MathF.Max(heights[Corner(0, 1)], heights[Corner(1, 1)])) < Lowest) continue;
                var (a, b, c, d) = (corners[Corner(0, 0)], corners[Corner(1, 0)], corners[Corner(1, 1)], corners[Corner(0, 1)]);
                if ((i + j) % 2 == 0) { made.Triangle(a, b, c); made.Triangle(a, c, d); }
                else { made.Triangle(a, b, d); made.Triangle(b, c, d); }
            }
        return made.Finish(name);
    }

    /// Sand, grass, wood floor, rock on steep places, paving in the town. Rock is marked for the shader by its low shade.
    static Skin Colour(Land land, Vector3 at, Vector3 normal)
    {
        var biome = land.Biome;
        var t = Noise.Layers(at.X * 0.04f + 70, 70 - at.Z * 0.04f, 3, 5);
        var rgb = Skin.Mix(biome.Sand, biome.DarkSand, t);
        rgb = Skin.Mix(rgb, Skin.Mix(biome.Grass, biome.DarkGrass, Noise.Step(0.35f, 0.65f, t)), Noise.Step(2.2f, 4.2f, at.Y + (t - 0.5f) * 2));
        rgb = Skin.Mix(rgb, biome.Forest, Noise.Step(14, 34, at.Y));
        var rock = Noise.Step(0.71f, 0.57f, normal.Y + (t - 0.5f) * 0.14f);
        var band = Noise.At(at.Y * 0.42f + t * 3, at.X * 0.01f, 91);
        rgb = Skin.Mix(rgb, Skin.Mix(Skin.Mix(biome.Rock, biome.DarkRock, band), 0x6b655c, Noise.Step(0.45f, 0.75f, t)), rock);
        rgb = Skin.Mix(rgb, biome.Moss, Noise.Step(0.60f, 0.78f, band) * rock * 0.75f);
        rgb = Skin.Mix(rgb, biome.Peak, Noise.Step(biome.PeakFrom, biome.PeakFrom + 8, at.Y + (t - 0.5f) * 9) * (1 - 0.7f * rock));
        rgb = Skin.Mix(rgb, Skin.Mix(biome.Paving, Skin.Mix(biome.Paving, biome.WetSand, 0.5f), t), Noise.Step(biome.Town.Core + 8, biome.Town.Core - 8, land.FromHarbour(at.X, at.Z, 14)) * Noise.Step(0.5f, 2, at.Y) * 0.9f);
        // Wet sand.
        if (at.Y < 0.35f) rgb = Skin.Mix(rgb, biome.WetSand, 0.6f * Noise.Step(0.6f, 0, at.Y));
        return ground with { Rgb = rgb, Shade = rock > 0.5f ? 0.4f : 1 };
    }
}
