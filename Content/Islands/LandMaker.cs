/*
 * Makes the ground meshes of an island by sampling Land.Height on square grids. Make lays out the
 * squares and builds them in parallel, Piece builds one square at a given cell count, and Colour
 * gives each corner its skin. Piece works in a fixed order: heights with a margin of one row, then
 * the coarse corners, then the triangles, which fetch extra corners through CornerAt where a cell
 * is cut finer. Cells share corners through two lookups, corners and between.
 */
namespace Harrowdeep.Content;

/// Cuts the ground of an island into square pieces, each fine for the near and coarse for the distance.
/// Cells on a shore, a small cliff or a path are cut finer still: there every corner shows.
static class LandMaker
{
    const float PieceSize = 128,
        Lowest = -1.2f;
    const int Fine = 3;

    static readonly Skin ground = new(0, Surface.Land, 0.04f);

    public static IEnumerable<(Mesh Near, Mesh Far)> Make(Land land, IslandRecipe island)
    {
        // The squares start at the low corner and may run past the high one. A radius of 200 gives
        // a reach of 350, and 700 / 128 rounds up to 6 pieces a side, 36 in all.
        var reach = island.Radius * 1.75f;
        var pieces = (int)MathF.Ceiling(2 * reach / PieceSize);
        var made = new (Mesh, Mesh)?[pieces * pieces];
        // Each turn writes only its own slot, so no lock is needed and the order stays that of the
        // grid. A near piece without land leaves its slot null, which OfType drops. If the coarse
        // samples miss land that the fine ones found, the near mesh serves for the distance too.
        Parallel.For(0, made.Length, i =>
        {
            float x = island.X - reach + i % pieces * PieceSize,
                z = island.Z - reach + i / pieces * PieceSize;
            if (Piece(land, $"{island.Name} {i}", x, z, 42) is { } near)
                made[i] = (near, Piece(land, $"{island.Name} {i} far", x, z, 16) ?? near);
        });
        return made.OfType<(Mesh, Mesh)>();
    }

    static Mesh? Piece(Land land, string name, float left, float low, int cells)
    {
        var step = PieceSize / cells;
        // 42 cells need 43 corners a side, and one more row at either end for slopes and skirts:
        // width is 45, and index 1 lies on left or low.
        var width = cells + 3;
        var heights = new float[width * width];
        for (var i = 0; i < heights.Length; i++)
            heights[i] = land.Height(left + (i % width - 1) * step, low + (i / width - 1) * step);
        if (heights.Max() < Lowest)
            return null;

        var made = new MeshMaker();
        var (corners, normals, skins) = (new int[width * width], new Vector3[width * width], new Skin[width * width]);
        for (var j = 0; j < width; j++)
        for (var i = 0; i < width; i++)
        {
            // The outermost rows hang down behind the rim, so that no gap shows between fine and coarse neighbours.
            var isSkirt = i == 0 || j == 0 || i == width - 1 || j == width - 1;
            // A skirt corner borrows place and slope from the rim corner next to it, which also
            // keeps the neighbour lookups inside heights.
            int a = Math.Clamp(i, 1, width - 2),
                b = Math.Clamp(j, 1, width - 2);
            float Height(int di, int dj) => heights[(b + dj) * width + a + di];
            var normal = Vector3.Normalize(new(Height(-1, 0) - Height(1, 0), 2 * step, Height(0, -1) - Height(0, 1)));
            var at = new Vector3(left + (a - 1) * step, Height(0, 0), low + (b - 1) * step);
            var here = j * width + i;
            (normals[here], skins[here]) = (normal, Colour(land, at, normal));
            corners[here] = Corner(isSkirt ? at - new Vector3(0, 4, 0) : at, normal, skins[here]);
        }
        // Corners between the coarse ones, keyed by their place on a grid Fine times as dense, so
        // that cells which share an edge find the same corner.
        var between = new Dictionary<(int, int), int>();
        for (var j = 0; j < width - 1; j++)
        for (var i = 0; i < width - 1; i++)
        {
            if (Reach(i, j).Highest < Lowest)
                continue;
            var isSkirt = i == 0 || j == 0 || i == width - 2 || j == width - 2;
            var pieces = !isSkirt && IsFine(i, j) ? Fine : 1;
            for (var part = 0; part < pieces * pieces; part++)
            {
                // Uncut, cell (2, 5) is one square from (6, 15) with size 3. Cut, it has nine of
                // size 1, and part 5 starts at (8, 16).
                var (u, v, size) = (i * Fine + part % pieces, j * Fine + part / pieces, Fine / pieces);
                var (a, b, c, d) = (CornerAt(u, v), CornerAt(u + size, v), CornerAt(u + size, v + size), CornerAt(u, v + size));
                // The diagonal changes from square to square, so that slopes get no grain in one
                // direction. Both ways wind their triangles alike.
                if ((u + v) % 2 == 0)
                {
                    made.Triangle(a, b, c);
                    made.Triangle(a, c, d);
                }
                else
                {
                    made.Triangle(a, b, d);
                    made.Triangle(b, c, d);
                }
            }
        }
        return made.Finish(name);

        (float Lowest, float Highest) Reach(int i, int j)
        {
            var (a, b, c, d) = (
                heights[j * width + i],
                heights[j * width + i + 1],
                heights[(j + 1) * width + i],
                heights[(j + 1) * width + i + 1]
            );
            return (MathF.Min(MathF.Min(a, b), MathF.Min(c, d)), MathF.Max(MathF.Max(a, b), MathF.Max(c, d)));
        }

        // Cells wholly below -0.8 stay coarse. Otherwise a low corner under 0.6, a steep drop or a
        // path near the middle cuts the cell. With a near step of about 3.05, low ground is cut
        // from a drop of 2.4 and ground above 5 from 5.2.
        bool IsFine(int i, int j)
        {
            var (lowest, highest) = Reach(i, j);
            if (highest < -0.8f)
                return false;
            return lowest < 0.6f
                || highest - lowest > (lowest < 5 ? 0.8f : 1.7f) * step
                || land.Path(left + (i - 0.5f) * step, low + (j - 0.5f) * step, step) > 0;
        }

        // The region's rock travels with every corner.
        int Corner(Vector3 at, Vector3 normal, Skin skin) =>
            made.Corner(at, normal, skin, new Vector2(land.Biome.DarkRock, land.Biome.Moss), ripple: land.Biome.Rock);

        // By its place on the fine grid.
        int CornerAt(int u, int v)
        {
            var (i, j, right, up) = (u / Fine, v / Fine, u % Fine, v % Fine);
            if (right == 0 && up == 0)
                return corners[j * width + i];
            if (between.TryGetValue((u, v), out var known))
                return known;
            // A point on an upright edge gets its true height only if the cells on both sides are
            // cut. Beside a coarse cell it must stay on that cell's straight edge. Only cut cells
            // ask for such points, and they are never skirts, so i - 1 stays in range.
            if (right == 0 && !(IsFine(i - 1, j) && IsFine(i, j)))
                return between[(u, v)] = OnEdge(j * width + i, (j + 1) * width + i, up / (float)Fine);
            if (up == 0 && !(IsFine(i, j - 1) && IsFine(i, j)))
                return between[(u, v)] = OnEdge(j * width + i, j * width + i + 1, right / (float)Fine);
            // Inside a cut cell, or between two of them, the ground is sampled anew. The 1 taken
            // off is the margin row before left and low.
            var (x, z) = (left + (u / (float)Fine - 1) * step, low + (v / (float)Fine - 1) * step);
            var (at, normal) = (new Vector3(x, land.Height(x, z), z), land.Normal(x, z, step));
            return between[(u, v)] = Corner(at, normal, Colour(land, at, normal));
        }

        // The edge of a coarse cell is straight, and its colours run evenly from end to end: anything else would leave a gap or a seam.
        int OnEdge(int from, int to, float share)
        {
            var at = Vector3.Lerp(made.At(corners[from]), made.At(corners[to]), share);
            var skin = skins[from] with
            {
                Rgb = Skin.Mix(skins[from].Rgb, skins[to].Rgb, share),
                Glow = Noise.Lerp(skins[from].Glow, skins[to].Glow, share),
            };
            return Corner(at, Vector3.Lerp(normals[from], normals[to], share), skin);
        }
    }

    /// Sand, grass, wood floor, paving in the town. The glow tells the shader how likely rock breaks through: it draws the edge itself,
    /// finer than corners lie.
    static Skin Colour(Land land, Vector3 at, Vector3 normal)
    {
        // Layers go on from the bottom up, and each covers part of what came before: sand, grass,
        // forest, heath, peak, paving, path, wet rim. Changing their order changes what wins where
        // they meet. The noise t also shifts several borders, so that they don't follow one height
        // exactly.
        var biome = land.Biome;
        var t = Noise.Layers(at.X * 0.04f + 70, 70 - at.Z * 0.04f, 3, 5);
        var rgb = Skin.Mix(biome.Sand, biome.DarkSand, t);
        // Sand reaches up to the foot of a cliff, with no grass between them.
        var grassFrom = 2.2f + 5 * Noise.Step(0.92f, 0.72f, normal.Y);
        rgb = Skin.Mix(
            rgb,
            Skin.Mix(biome.Grass, biome.DarkGrass, Noise.Step(0.35f, 0.65f, t)),
            Noise.Step(grassFrom, grassFrom + 2, at.Y + (t - 0.5f) * 2)
        );
        rgb = Skin.Mix(rgb, biome.Forest, Noise.Step(14, 34, at.Y));
        rgb = Skin.Mix(
            rgb,
            Skin.Mix(biome.Heath, biome.DarkHeath, t),
            biome.HeathShare
                * Noise.Step(0.47f, 0.60f, Noise.Layers(at.X * 0.026f + 30, 30 - at.Z * 0.026f, 3, 19))
                * Noise.Step(1.8f, 4, at.Y)
        );
        rgb = Skin.Mix(rgb, biome.Peak, Noise.Step(biome.PeakFrom, biome.PeakFrom + 8, at.Y + (t - 0.5f) * 9));
        var paved =
            0.9f * Noise.Step(biome.Town.Core + 8, biome.Town.Core - 8, land.FromHarbour(at.X, at.Z, 14)) * Noise.Step(0.5f, 2, at.Y);
        rgb = Skin.Mix(rgb, Skin.Mix(biome.Paving, Skin.Mix(biome.Paving, biome.WetSand, 0.5f), t), paved);
        var trodden = 0.85f * land.Path(at.X, at.Z) * Noise.Step(0.6f, 1.6f, at.Y);
        rgb = Skin.Mix(rgb, Skin.Mix(biome.Paving, biome.DarkSand, t), trodden);
        // What the waves reach is wet.
        rgb = Skin.Mix(rgb, biome.WetSand, 0.72f * Noise.Step(0.75f, 0.1f, at.Y + (t - 0.5f) * 0.8f));
        // Steepness makes rock: none at a normal.Y of 0.94, all of it at 0.56, with t moving the
        // border a little.
        var rock = Noise.Step(0.94f, 0.56f, normal.Y + (t - 0.5f) * 0.14f);
        if (biome.SkerryHeight > 2)
            rock = MathF.Max(rock, 0.85f * Noise.Step(-1.2f, 0.4f, land.Skerries(at.X, at.Z) - MathF.Max(0, at.Y)));
        // Paving and paths hold the rock back: full paving of 0.9 leaves a tenth of it, a full
        // path of 0.85 about half.
        return ground with { Rgb = rgb, Glow = rock * (1 - paved) * (1 - 0.6f * trodden) };
    }
}
