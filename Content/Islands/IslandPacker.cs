namespace Harrowdeep.Content;

/// Turns the land of a map into a model: ground, woods and towns.
static class IslandPacker
{
    const string Ground = "Harrowdeep/Land", Built = "Harrowdeep/Building";

    static readonly float[] treeLevels = [0, 95, 230];

    public static Model Pack(Land land)
    {
        var nodes = new List<Model.Node>();
        foreach (var island in land.Islands)
        {
            nodes.Add(new(island.Name));
            AddIsland(nodes, nodes.Count - 1, land, island);
        }
        return new Model([.. nodes]);
    }

    /// Ground, woods and town below a node of their own.
    public static void AddIsland(List<Model.Node> nodes, int root, Land land, IslandRecipe island)
    {
        foreach (var (near, far) in LandMaker.Make(land, island)) nodes.Add(new(near.Name, root) { Levels = [(0, near), (380, far)], Materials = [Ground] });
        AddWoods(nodes, root, new Woods(land, island));
        if (island.Harbour is not { } quay) return;
        var town = new HarbourTown(land, quay);
        nodes.Add(new(island.Name + " harbour", root) { Levels = [(0, town.Mesh)], Materials = [Built] });
        nodes.AddRange(town.Lamps.Select((at, i) => new Model.Node($"Lamp_{i + 1}", root) { Position = at }));
    }

    static readonly Dictionary<(string, int), (float, Mesh)[]> grown = [];

    static void AddWoods(List<Model.Node> nodes, int root, Woods woods)
    {
        for (var kind = 0; kind < Plants.Trees; kind++) Add("Trees", kind, woods.Trees[kind], Plants.Tree, treeLevels);
        for (var kind = 0; kind < Plants.Palms; kind++) Add("Palms", kind, woods.Palms[kind], Plants.Palm, [0, 160]);
        Add("Rocks", 0, woods.Rocks, Plants.Rock, [0, 120]);

        void Add(string name, int kind, List<Scatter.Place> places, Func<int, int, Mesh> grow, float[] from)
        {
            if (places.Count == 0) return;
            // All islands share the same few plants.
            if (!grown.TryGetValue((name, kind), out var levels)) grown[(name, kind)] = levels = [.. from.Select((f, level) => (f, grow(kind, level)))];
            nodes.Add(new($"{name} {kind + 1}", root) { Levels = levels, Materials = [Ground], Places = [.. places], ShadowFall = 3 });
        }
    }
}
