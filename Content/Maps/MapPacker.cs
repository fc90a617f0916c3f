/*
 * Turns a map's recipe and its finished Land into one flat list of nodes, in which a node names
 * its parent by its index. Each island gets a root for what is seen, a Land node below it for what
 * keels and look-outs ask, and, unless it is a bank, a card of boxes. Nodes may only be appended
 * while Pack runs: an insertion or removal would shift indices already handed out. PackToSee runs
 * Pack and then hides the children of the Land nodes.
 */
namespace Harrowdeep.Content;

/// Lays a map's islands out as the game looks for them: what is seen, what ships run aground on, and boxes within the shores.
static class MapPacker
{
    const string Built = "Harrowdeep/Building",
        Grown = "Harrowdeep/Land";
    /// <summary>
    /// Metres between the corners of the coarse ground, and the height that the land must reach at
    /// each sample along a box's edge.
    /// </summary>
    const float Step = 5,
        CardHeight = 1.6f;
    /// <summary>
    /// The reach is multiplied by a floe's scale, the height is not. With corners 5 m apart no
    /// place inside the grid is more than about 3.6 m from one, so a reach of 7 m is sure to lift
    /// some.
    /// </summary>
    const float FloeReach = 7,
        FloeHeight = 1.2f;

    public static Model Pack(MapRecipe recipe, Land land)
    {
        var nodes = new List<Model.Node> { new("Shallows"), new("Seafloor", 0) };
        for (var i = 0; i < recipe.islands.Length; i++)
        {
            // Recipe and land are read by the same index, so the land must come from this very
            // recipe.
            var (isle, island) = (recipe.islands[i], land.Islands[i]);
            nodes.Add(new("Isle3D_" + isle.name));
            var root = nodes.Count - 1;
            // This has to come before Ground, because FloesOn searches the list for the floe nodes
            // that are already under this root.
            var piers = IslandPacker.AddIsland(nodes, root, land, island);
            nodes.Add(new("Land", root));
            var solid = nodes.Count - 1;
            nodes.Add(new("Ground", solid) { Levels = [(0, Ground(land, island, FloesOn(island, nodes, root)))], CastsShadows = false });
            if (piers != null)
                nodes.Add(new(piers.Name, solid) { Levels = [(0, piers)], CastsShadows = false });
            AddMarks(nodes, root, solid, land, isle);
            if (island.IsBank)
                continue;
            var middle = new Vector3(isle.x, 0, isle.z);
            nodes.Add(new("IslandCard_" + isle.name) { Position = middle });
            var card = nodes.Count - 1;
            // Boxes come in map coordinates; taking off the middle makes them relative to the card
            // and leaves their height alone, as the middle's is 0.
            foreach (var (centre, size) in Boxes(land, island))
                nodes.Add(new("Box", card) { Position = centre - middle, Scale = size });
        }
        return new Model([.. nodes]);
    }

    /// Without what only keels and look-outs ask.
    public static Model PackToSee(MapRecipe recipe, Land land)
    {
        var model = Pack(recipe, land);
        bool IsAsked(Model.Node node) => node.Parent >= 0 && model.Nodes[node.Parent].Name == "Land";
        // The copies keep their places in the list, so parent indices stay valid.
        return new Model([.. model.Nodes.Select(node => IsAsked(node) ? node with { IsHidden = true } : node)]);
    }

    /// <summary>
    /// Gathers all marks of an island into one mesh under root, while the hulls that Build puts
    /// into the second list become nodes of their own under solid.
    /// </summary>
    static void AddMarks(List<Model.Node> nodes, int root, int solid, Land land, MapRecipe.Isle isle)
    {
        if (isle.marks.Length == 0)
            return;
        var (seen, under) = (new MeshMaker(), new List<Mesh>());
        foreach (var mark in isle.marks)
            Landmarks.Build(seen, under, land, mark);
        var mesh = seen.Finish(isle.name + " landmarks");
        nodes.Add(
            new("Landmarks", root)
            {
                Levels = [(0, mesh)],
                Materials = [.. mesh.Parts.Select(static part => part.Name == Landmarks.Rock ? Grown : Built)],
            }
        );
        IslandPacker.AddFoam(nodes, root, isle.name + " landmarks", land, [(mesh, Matrix4x4.Identity)]);
        // A pattern with parts doesn't match null, so a mark without a light adds no lamp; the
        // hearths below work the same way.
        foreach (var mark in isle.marks)
            if (Landmarks.LightOf(mark, land) is var (at, colour, reach))
                nodes.Add(IslandPacker.Lamp(root, at, colour, reach));
        foreach (var mark in isle.marks)
            if (Landmarks.HearthOf(mark) is var (kind, place))
                nodes.Add(IslandPacker.Hearth(root, kind, place));
        foreach (var hull in under)
            nodes.Add(new(hull.Name, solid) { Levels = [(0, hull)], CastsShadows = false });
    }

    /// Ships would sail over a bank, but not through its ice. Off a shore, the shore itself keeps them away.
    static Scatter.Place[] FloesOn(IslandRecipe island, IEnumerable<Model.Node> nodes, int root) =>
        island.IsBank ? [.. nodes.Where(node => node.Parent == root && node.Name == "floe").SelectMany(static node => node.Places)] : [];

    /// The island's ground in one closed piece, coarse and unseen: ships' keels and look-outs ask it.
    static Mesh Ground(Land land, IslandRecipe island, Scatter.Place[] floes)
    {
        float Height(float x, float z) =>
            floes.Any(floe => Vector2.Distance(new(floe.At.X, floe.At.Z), new(x, z)) < FloeReach * floe.Scale)
                ? FloeHeight
                : land.Height(x, z);
        // A radius of 80 gives 280 / 5 = 56 cells a side, so 57 x 57 corners that reach 140 m from
        // the middle each way.
        var cells = (int)(island.Radius * 3.5f / Step);
        var (made, corners) = (new MeshMaker(), new int[(cells + 1) * (cells + 1)]);
        for (var i = 0; i < corners.Length; i++)
        {
            var (x, z) = (island.X + (i % (cells + 1) - cells / 2f) * Step, island.Z + (i / (cells + 1) - cells / 2f) * Step);
            // Other islands are theirs; at its rim the ground is under water.
            var isRim = i % (cells + 1) == 0 || i % (cells + 1) == cells || i / (cells + 1) == 0 || i / (cells + 1) == cells;
            corners[i] = made.Corner(new(x, isRim ? -3 : MathF.Max(-3, Height(x, z)), z), Vector3.UnitY, default, default);
        }
        for (var j = 0; j < cells; j++)
        for (var i = 0; i < cells; i++)
        {
            // The other corners are reached as a + 1 and a + cells + 1, which holds only while
            // Corner hands out consecutive numbers in the order of the calls above.
            var a = corners[j * (cells + 1) + i];
            // Heights were cut off at -3, so four corners at that depth mean there is nothing to
            // hit; one higher corner keeps the whole cell.
            if (new[] { a, a + 1, a + cells + 1, a + cells + 2 }.All(c => made.At(c).Y <= -3))
                continue;
            made.Triangle(a, a + 1, a + cells + 2);
            made.Triangle(a, a + cells + 2, a + cells + 1);
        }
        return made.Finish("Ground");
    }

    /// The largest squares that stay inside the shore, one over the middle and four beside it. An island that is narrow there gets the largest
    /// that it has anywhere.
    static (Vector3 Centre, Vector3 Size)[] Boxes(Land land, IslandRecipe island)
    {
        // Half the side of the smallest usual box, which is thus 16 m wide. The search further
        // down takes any size above 0.
        const float Least = 8;
        ReadOnlySpan<(float, float)> usual = [(0, 0), (0.45f, 0), (-0.45f, 0), (0, 0.45f), (0, -0.45f)];
        var boxes = new List<(Vector3, Vector3 Size)>();
        foreach (var (x, z) in usual)
            if (Box(x, z) is { Size.X: >= 2 * Least } box)
                boxes.Add(box);
        if (boxes.Count > 0)
            return [.. boxes];
        // Tries 17 x 17 centres, up to 0.8 of the radius either way. If nothing is dry the result
        // is empty; among equals the first wins, as the sort is stable.
        var places = from x in Enumerable.Range(-8, 17) from z in Enumerable.Range(-8, 17) select Box(x / 10f, z / 10f);
        return [.. places.Where(static box => box.Size.X > 0).OrderByDescending(static box => box.Size.X).Take(1)];

        (Vector3 Centre, Vector3 Size) Box(float dx, float dz)
        {
            var (x, z) = (island.X + dx * island.Radius, island.Z + dz * island.Radius);
            var half = 0f;
            // If the outlines at 4, 8 and 12 m are dry and the one at 16 m is not, half ends at 12
            // and the box is 24 m wide.
            while (half < island.Radius && IsDry(land, x, z, half + 4))
                half += 4;
            return (new(x, 2, z), half > 0 ? new(half * 2, 6, half * 2) : default);
        }
    }

    /// <summary>
    /// Walks the four sides of the square together in steps of 3 m, and one low sample is enough to
    /// fail. The inside is left to the smaller squares that Box has tried before.
    /// </summary>
    static bool IsDry(Land land, float x, float z, float half)
    {
        for (var t = -half; t <= half; t += 3)
            if (
                land.Height(x + t, z - half) < CardHeight
                || land.Height(x + t, z + half) < CardHeight
                || land.Height(x - half, z + t) < CardHeight
                || land.Height(x + half, z + t) < CardHeight
            )
                return false;
        return true;
    }
}
