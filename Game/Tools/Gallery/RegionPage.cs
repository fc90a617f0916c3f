using System.Globalization;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// A map as a captain sees it, and from above as a chart.
sealed class RegionPage(MapDefinition map, string view, Vector3 at, float pitch, float distance) : GalleryPage
{
    /// Looks from the game's camera at islands of the map, then all of it; or one at the place that `--gallery-look X,Z,DISTANCE` names.
    public static IEnumerable<GalleryPage> All =>
        from map in MapCatalog.Load()?.maps ?? []
        let model = GameRes.Load<Model>(map.contentKey)
        where model != null
        from page in Wanted is [var x, var z, var distance] ? [new RegionPage(map, "look", new(x, 0, z), distance > 200 ? 58 : 50, distance)] : Usual(map, model)
        select page;

    static float[]? Wanted => CommandLine.Get("--gallery-look")?.Split(',').Select(static n => float.Parse(n, CultureInfo.InvariantCulture)).ToArray();

    static IEnumerable<GalleryPage> Usual(MapDefinition map, Model model)
    {
        var isles = model.Nodes.Where(static n => n.Name == "Landmarks").Take(3).Select(static n => n.Levels[0].Mesh.Bounds.Centre);
        return isles.Select((isle, i) => new RegionPage(map, $"{i + 1}", Offshore(isle), 50, 165)).Append(new RegionPage(map, "chart", Vector3.Zero, 89, 1750));
    }

    /// A place in the water before the island, on the side of the map's middle.
    static Vector3 Offshore(Vector3 isle) => (isle with { Y = 0 }) * (1 - 88 / new Vector2(isle.X, isle.Z).Length());

    public override string Name => $"Map {map.id} {view}";

    public override void Build(Stage stage)
    {
        MapContent.Place(map, "MapContent_" + map.id, Vector3.Zero)?.SetParent(stage.Root);
        SeaFloor.Show(map, Vector3.Zero);
        MapRuntime.ApplyLighting(map);
        MapRuntime.ApplyWater(map);
        if (view == "chart") Ambient.IsFogOn = false;
        else stage.Ship("frigate", at + new Vector3(-20, 0, -22), 60);
        stage.Look(at, 0, pitch, distance);
    }
}
