using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Net;

/// Decides on the sea server which ships each client knows of: those in its captain's sight and region.
public sealed class ShipInterestManager : Component
{
    /// A ship as the pass sees it, so that comparing it with every captain stays cheap.
    readonly record struct Seen(NetObject Ship, Vector3 At, SeaWorld.Region? Region, bool IsWreck);

    const double Every = 0.4;
    const float ShowMargin = 20, HideMargin = 50;

    readonly List<Seen> ships = [];
    double next;

    public static ShipInterestManager? Instance { get; private set; }

    public static float ShowRange => GameBalanceManager.Settings.fogVisibleRange + ShowMargin;
    public static float HideRange => GameBalanceManager.Settings.fogVisibleRange + HideMargin;

    public static void Install(SceneObject manager)
    {
        if (Instance) return;
        Instance = manager.Add<ShipInterestManager>();
        Log.Info($"Ship interest management on: show < {ShowRange:F0} m, hide > {HideRange:F0} m");
    }

    protected override void OnDestroy() { if (Instance == this) Instance = null; }

    protected override void OnUpdate()
    {
        if (!NetSession.Current.IsServer || Clock.Unscaled < next) return;
        next = Clock.Unscaled + Every;
        Pass();
    }

    internal void Pass()
    {
        ships.Clear();
        foreach (var hull in Live.All<ShipHullHealth>())
            if (hull.IsSpawned) ships.Add(new Seen(hull.Net, hull.Position, RegionAt(hull.Position), hull.IsSunk));
        foreach (var client in NetSession.Current.Clients)
            if (client != 0 && NetObject.PlayerOf(client).OrNull() is { } own) Look(client, own);
    }

    void Look(ulong client, NetObject own)
    {
        var (sight, here) = (SightOf(own), own.Position);
        var region = RegionAt(here);
        var (show, hide) = (Square(sight + ShowMargin), Square(sight + HideMargin));
        foreach (var (ship, at, shipRegion, isWreck) in ships)
        {
            var far = Flat(at, here);
            var isNear = shipRegion == region;
            if (isNear && far >= show && far <= hide || ship.OwnerId == client) continue;
            if (!isNear || far > hide) { if (ship.IsShownTo(client)) ship.Hide(client); }
            else if (!isWreck && !ship.IsShownTo(client)) ship.Show(client);
        }
    }

    /// For a ship or a client that is new.
    public static bool ShouldSee(ulong client, NetObject ship)
    {
        if (!Instance || client == 0 || ship.OwnerId == client) return true;
        if (ship.Get<ShipHullHealth>() is { IsSunk: true }) return false;
        var own = NetObject.PlayerOf(client).OrNull();
        var here = own?.Position ?? MapRuntime.SpawnPosition(MapSession.Current?.playerSpawn ?? default);
        var range = own ? SightOf(own) + ShowMargin : ShowRange;
        return RegionAt(ship.Position) == RegionAt(here) && Flat(ship.Position, here) < Square(range);
    }

    /// A good lookout sees farther.
    public static float SightOf(NetObject own) =>
        GameBalanceManager.Settings.fogVisibleRange * (1 + Math.Max(0, own.Get<CaptainProfile>()?.Crew.ViewPct ?? 0) / 100);

    static SeaWorld.Region? RegionAt(Vector3 place) => SeaWorld.Active ? SeaWorld.ZoneAt(place) : null;
    static float Flat(Vector3 a, Vector3 b) => Square(a.X - b.X) + Square(a.Z - b.Z);
    static float Square(float x) => x * x;
}
