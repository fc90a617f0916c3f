using Harrowdeep.Captains;

namespace Harrowdeep.World.Maps;

/// The edges of a sea of one map: marked for the eye, and on the server the way on to the neighbouring map's sea.
[Order(410)]
public sealed class MapEdges : Component
{
    const double CheckEvery = 0.2;
    const double SettleTime = 3; // seconds after the map was built: arriving ships find their places first

    MapDefinition map = null!;
    double nextCheck;

    public static MapEdges Create(MapDefinition map)
    {
        var edges = new SceneObject("MapEdges").Add<MapEdges>();
        edges.map = map;
        foreach (var edge in Enum.GetValues<EdgeDir>())
            if (!App.Headless && MapGrid.Neighbour(map.id, edge) is { } beyond)
                Row(edges.Object, $"Edge_{edge}_to_{beyond.id}", Vector3.Zero, edge, 560, 70, "Sea/Buoy red");
        return edges;
    }

    /// Buoys along one edge of the map that lies around a centre.
    public static SceneObject Row(SceneObject parent, string name, Vector3 centre, EdgeDir edge, float to, float step, string buoy)
    {
        var row = new SceneObject(name, parent);
        var outward = MapGrid.Outward(edge);
        var side = Vector3.Cross(Vector3.UnitY, outward);
        for (var t = -to; t <= to; t += step)
            Buoy(row, centre + outward * MapGrid.Half + side * t, buoy);
        return row;
    }

    /// A buoy with its lantern, afloat.
    public static SceneObject? Buoy(SceneObject parent, Vector3 at, string model)
    {
        if (GameRes.Load<Model>(model) is not { } shape)
            return null;
        var buoy = shape.Place("Buoy", parent, at);
        buoy.Position = at;
        buoy.Add<BuoyBob>();
        return buoy;
    }

    protected override void OnUpdate()
    {
        if (!NetSession.Current.IsServer || Clock.Time < nextCheck)
            return;
        nextCheck = Clock.Time + CheckEvery;
        if (MapRuntime.Current.OrNull() is not { } runtime || Clock.Time - runtime.LoadedAt < SettleTime)
            return;
        foreach (var captain in CaptainRegistry.All)
            SendOn(captain);
    }

    void SendOn(Captain captain)
    {
        if (captain.Ship.OrNull()?.Get<CaptainProfile>() is not { TravelPending: false } profile)
            return;
        var at = profile.Position;
        if (MapGrid.Crossed(at, out var edge) && MapGrid.Neighbour(map.id, edge) is { } beyond)
            profile.ServerTravelEdge(beyond, edge, MapGrid.ArrivalPoint(edge, at), Turn.HeadingOf(profile.Rotation));
    }
}
