/*
 * Builds the flat node list of a map's model. Pack adds a node for each island and hands its index
 * to AddIsland, which hangs ground pieces, plants, foam and, where there is a harbour, the town
 * below it. Children name their parent by index, so nodes may be appended but not inserted or
 * removed ahead of others. AddIsland makes the town before the woods, because the woods are given
 * its rooms, and the woods before the foam round the rocks, which looks up their places.
 */
namespace Harrowdeep.Content;

/// Turns the land of a map into a model: ground, woods and towns.
static class IslandPacker
{
    const string Ground = "Harrowdeep/Land",
        Built = "Harrowdeep/Building";

    public static Model Pack(Land land)
    {
        var nodes = new List<Model.Node>();
        foreach (var island in land.Islands)
        {
            nodes.Add(new(island.Name));
            // The town's solid mesh is dropped here; only direct callers of AddIsland get it.
            AddIsland(nodes, nodes.Count - 1, land, island);
        }
        return new Model([.. nodes]);
    }

    /// Ground, woods and town below a node of their own; returns what of the town ships run into.
    public static Mesh? AddIsland(List<Model.Node> nodes, int root, Land land, IslandRecipe island)
    {
        foreach (var (near, far) in LandMaker.Make(land, island))
            nodes.Add(new(near.Name, root) { Levels = [(0, near), (380, far)], Materials = [Ground] });
        var town = island.Harbour is { } quay ? new HarbourTown(land, quay) : null;
        var woods = new Woods(land, island, town?.Rooms ?? []);
        AddWoods(nodes, root, land, woods);
        AddFoam(nodes, root, island.Name + " rocks", land, Rocks(land, woods));
        // Null tells the caller that this island has no town to run into.
        if (town == null)
            return null;
        nodes.Add(new(island.Name + " harbour", root) { Levels = [(0, town.Mesh)], Materials = [Built] });
        AddFoam(nodes, root, island.Name + " harbour", land, [(town.Mesh, Matrix4x4.Identity)]);
        nodes.AddRange(town.Lamps.Select(at => Lamp(root, at, land.Biome.Town.Lamp, 24)));
        nodes.AddRange(town.Hearths.Select(hearth => Hearth(root, hearth.Kind, hearth.At)));
        return town.Solid;
    }

    /// A place that shines at night, as far as it is scaled.
    public static Model.Node Lamp(int parent, Vector3 at, uint colour, float reach) =>
        new($"Lamp_{colour:x6}", parent) { Position = at, Scale = new(reach) };

    /// A place where the game lets something burn, smoke or boil.
    public static Model.Node Hearth(int parent, string kind, Vector3 at) => new("Hearth_" + kind, parent) { Position = at };

    public static void AddFoam(List<Model.Node> nodes, int root, string name, Land land, IEnumerable<(Mesh, Matrix4x4)> things)
    {
        // Round may give nothing, and then no node is added.
        if (Waterline.Round(name, things, land.Height) is { } foam)
            nodes.Add(foam with { Parent = root });
    }

    /// <summary>
    /// Places at a height of 1 or more are left out, so rocks farther up the shore get no foam.
    /// Each mesh is scaled and turned about its own origin before it is moved; moving first would
    /// swing it round the map's.
    /// </summary>
    static IEnumerable<(Mesh, Matrix4x4)> Rocks(Land land, Woods woods) =>
        from name in new[] { "basalt", "rock" }
        where woods.Places.ContainsKey(name)
        from place in woods.Places[name]
        where place.At.Y < 1
        select (
            Plants.Of(land.Biome, name)[0].Item2,
            Matrix4x4.CreateScale(place.Scale) * Matrix4x4.CreateRotationY(place.Yaw) * Matrix4x4.CreateTranslation(place.At)
        );

    static void AddWoods(List<Model.Node> nodes, int root, Land land, Woods woods)
    {
        foreach (var (name, places) in woods.Places)
            nodes.Add(
                new(name, root)
                {
                    Levels = Plants.Of(land.Biome, name),
                    Materials = [Ground],
                    Places = [.. places],
                    ShadowFall = 6,
                }
            );
    }
}
