using System.Globalization;
using Harrowdeep.Ships;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// A map as a captain sees it, and from above as a chart.
sealed class RegionPage(MapDefinition map, string view, Vector3 at, float pitch, float distance) : GalleryPage
{
    static readonly float[] distances = [165, 115, 260, 165, 115, 260];

    /// Looks from the game's camera at islands of the map, then all of it; or one at the place that `--gallery-look X,Z,DISTANCE` names.
    public static IEnumerable<GalleryPage> All =>
        from map in MapCatalog.Load()?.maps ?? []
        let model = GameRes.Load<Model>(map.contentKey)
        where model != null
        from page in Wanted is [var x, var z, var distance]
            ? [new RegionPage(map, "look", new(x, 0, z), distance > 200 ? 58 : 50, distance)]
            : Usual(map, model)
        select page;

    internal static float[]? Wanted =>
        CommandLine.Get("--gallery-look")?.Split(',').Select(static n => float.Parse(n, CultureInfo.InvariantCulture)).ToArray();

    static IEnumerable<GalleryPage> Usual(MapDefinition map, Model model)
    {
        var isles = model.Nodes.Where(static n => n.Name == "Landmarks").Select(static n => n.Levels[0].Mesh.Bounds.Centre);
        return isles
            .Zip(distances)
            .Select((isle, i) => new RegionPage(map, $"{i + 1}", isle.First with { Y = 0 }, isle.Second > 200 ? 58 : 50, isle.Second))
            .Append(new RegionPage(map, "chart", Vector3.Zero, 89, 1750));
    }

    public override string Name => $"Map {map.id} {view}";

    public override void Build(Stage stage)
    {
        stage.Region(map);
        AddNeighbours(stage);
        var ship = Offshore(at);
        if (view == "chart")
            Ambient.IsFogOn = false;
        else if (Wanted == null || !ShipNavGrid.KeelOnLand(at))
            stage.Ship("frigate", ship, 60);
        stage.Look(Wanted != null ? at : Vector3.Lerp(at, ship, 0.62f), 0, pitch, distance);
        if (view != "chart")
            Weather(stage);
    }

    /// The air as it is after a while; in a storm a bolt strikes.
    void Weather(Stage stage)
    {
        MapAmbientFxEmitter.SwitchTo(map.ambientFx);
        if (MapAmbientFxEmitter.Current.OrNull() is not { } air)
            return;
        air.Object.SetParent(stage.Root);
        foreach (var layer in air.Object.AllBelow<ParticleSystem>())
            layer.Simulate(layer.Life.Max);
        air.Get<StormLightning>()?.DebugStrike();
    }

    /// At the map's edge one sees what lies beyond.
    void AddNeighbours(Stage stage)
    {
        foreach (var gate in map.gates)
            if (MapCatalog.Load()?.Get(gate.targetMap) is { } next)
                MapContent.Place(next, "MapContent_" + next.id, gate.position * 2)?.SetParent(stage.Root);
    }

    /// The first water on the way from an island to the map's middle that has room for a ship.
    static Vector3 Offshore(Vector3 isle)
    {
        var way = isle == Vector3.Zero ? default : Vector3.Normalize(-isle);
        for (var far = 0; far < 250; far += 6)
            if (ShipNavGrid.HasRoomForKeel(isle + way * far))
                return isle + way * far;
        return isle;
    }
}
