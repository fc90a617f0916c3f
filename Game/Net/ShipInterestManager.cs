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

    /// Seconds in which all ships are judged, a quarter at a time: no frame has to bear them all, and yet what a client is told of them
    /// fits few packets.
    const double Round = 0.4;
    const int Parts = 4;
    const float ShowMargin = 20,
        HideMargin = 50;

    readonly List<Lookout> lookouts = [];
    readonly Dictionary<ulong, int> lookoutOf = []; // by client
    readonly Predicate<ulong> isOutOfSight;
    double nextPart;
    int part;

    // The ship that is judged.
    ulong owner;
    Vector3 at;
    SeaWorld.Region? region;

    public ShipInterestManager() => isOutOfSight = IsOutOfSight;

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
        if (!NetSession.Current.IsServer || Clock.Unscaled < nextPart)
            return;
        nextPart = Math.Max(nextPart + Round / Parts, Clock.Unscaled);
        part = (part + 1) % Parts;
        PostLookouts();
        var hulls = Live.All<ShipHullHealth>();
        foreach (var hull in hulls[(hulls.Length * part / Parts)..(hulls.Length * (part + 1) / Parts)])
            if (hull.IsSpawned)
                Judge(hull);
    }

    void PostLookouts()
    {
        lookouts.Clear();
        lookoutOf.Clear();
        foreach (var client in NetSession.Current.Clients)
            if (client != 0 && NetObject.PlayerOf(client).OrNull() is { } own)
            {
                var (sight, here) = (SightOf(own), own.Position);
                lookoutOf[client] = lookouts.Count;
                lookouts.Add(new Lookout(client, here, RegionAt(here), Square(sight + ShowMargin), Square(sight + HideMargin)));
            }
    }

    void Judge(ShipHullHealth hull)
    {
        var ship = hull.Net;
        (owner, at) = (ship.OwnerId, hull.Position);
        region = RegionAt(at);
        ship.HideFrom(isOutOfSight);
        if (IsWreck(hull))
            return;
        foreach (ref readonly var lookout in CollectionsMarshal.AsSpan(lookouts))
            if (Flat(at, lookout.At) < lookout.Show && lookout.Region == region && lookout.Client != owner)
                ship.Show(lookout.Client);
    }

    bool IsOutOfSight(ulong client)
    {
        if (client == owner || !lookoutOf.TryGetValue(client, out var number))
            return false;
        var lookout = lookouts[number];
        return lookout.Region != region || Flat(at, lookout.At) > lookout.Hide;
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
