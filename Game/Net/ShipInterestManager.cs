using System.Runtime.InteropServices;
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Net;

/// Decides on the sea server which ships each client knows of: those in its captain's sight and region.
public sealed class ShipInterestManager : Component
{
    /// A captain on the lookout, with the squares of his sight's two limits.
    readonly record struct Lookout(ulong Client, Vector3 At, SeaWorld.Region? Region, float Show, float Hide);

    const double Every = 0.4;
    const float ShowMargin = 20,
        HideMargin = 50;

    readonly List<Lookout> lookouts = [];
    double next;

    public static ShipInterestManager? Instance { get; private set; }

    public static float ShowRange => GameBalanceManager.Settings.fogVisibleRange + ShowMargin;
    public static float HideRange => GameBalanceManager.Settings.fogVisibleRange + HideMargin;

    public static void Install(SceneObject manager)
    {
        if (Instance)
            return;
        Instance = manager.Add<ShipInterestManager>();
        Log.Info($"Ship interest management on: show < {ShowRange:F0} m, hide > {HideRange:F0} m");
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }

    protected override void OnUpdate()
    {
        if (!NetSession.Current.IsServer || Clock.Unscaled < next)
            return;
        next = Clock.Unscaled + Every;
        Pass();
    }

    internal void Pass()
    {
        lookouts.Clear();
        foreach (var client in NetSession.Current.Clients)
            if (client != 0 && NetObject.PlayerOf(client).OrNull() is { } own)
            {
                var (sight, here) = (SightOf(own), own.Position);
                lookouts.Add(new Lookout(client, here, RegionAt(here), Square(sight + ShowMargin), Square(sight + HideMargin)));
            }
        // Ship by ship, not captain by captain: each ship's own list of clients is then at hand for all of them.
        foreach (var hull in Live.All<ShipHullHealth>())
            if (hull.IsSpawned)
                Consider(hull);
    }

    void Consider(ShipHullHealth hull)
    {
        var (ship, at, isWreck) = (hull.Net, hull.Position, IsWreck(hull));
        var (owner, region) = (ship.OwnerId, RegionAt(at));
        foreach (ref readonly var lookout in CollectionsMarshal.AsSpan(lookouts))
        {
            if (lookout.Client == owner)
                continue;
            var far = lookout.Region == region ? Flat(at, lookout.At) : float.MaxValue;
            if (far > lookout.Hide)
            {
                if (ship.IsShownTo(lookout.Client))
                    ship.Hide(lookout.Client);
            }
            else if (far < lookout.Show && !isWreck && !ship.IsShownTo(lookout.Client))
                ship.Show(lookout.Client);
        }
    }

    /// For a ship or a client that is new.
    public static bool ShouldSee(ulong client, NetObject ship)
    {
        if (!Instance || client == 0 || ship.OwnerId == client)
            return true;
        if (ship.Get<ShipHullHealth>() is { } hull && IsWreck(hull))
            return false;
        var own = NetObject.PlayerOf(client).OrNull();
        var here = own?.Position ?? MapRuntime.SpawnPosition(MapSession.Current?.playerSpawn ?? default);
        var range = own ? SightOf(own) + ShowMargin : ShowRange;
        return RegionAt(ship.Position) == RegionAt(here) && Flat(ship.Position, here) < Square(range);
    }

    /// Whoever comes later never learns of a sunk ship, but sees a tower fall.
    static bool IsWreck(ShipHullHealth hull) => hull.IsSunk && hull.Get<NpcIdentity>()?.Type is not { structure: true };

    /// A good lookout sees farther.
    public static float SightOf(NetObject own) =>
        GameBalanceManager.Settings.fogVisibleRange * (1 + Math.Max(0, own.Get<CaptainProfile>()?.Crew.ViewPct ?? 0) / 100);

    static SeaWorld.Region? RegionAt(Vector3 place) => SeaWorld.Active ? SeaWorld.ZoneAt(place) : null;

    static float Flat(Vector3 a, Vector3 b) => Square(a.X - b.X) + Square(a.Z - b.Z);

    static float Square(float x) => x * x;
}
