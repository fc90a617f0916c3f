using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events.Hunts;

/// The ships of a special event, hidden in open water. They come to sea and leave it a few a frame, so that nobody feels it.
sealed class HuntFleet(string name)
{
    const float FromShore = 140, // of a region's edge
        RoamsTo = 120;

    readonly Errands arrivals = new(name + ": an arrival"),
        errands = new(name);
    readonly List<ShipHullHealth> ships = [];

    /// All that have come and were neither sunk nor called home.
    public IEnumerable<ShipHullHealth> Afloat => ships.Where(static ship => ship && !ship.IsLost);

    /// A ball in the air sinks one of them, and she is still to be paid for.
    public bool HasDoomed => Afloat.Any(static ship => ship.IsDoomed);

    /// A ship that is to come, or what is to happen once all before it have. Whoever calls the fleet home calls that off.
    public void Expect(Action arrival) => arrivals.Add(arrival);

    /// At once, unless others are on their way: whoever counts the fleet must not miss them.
    public void ExpectSoon(Action arrival)
    {
        if (arrivals.AreDone)
            arrival();
        else
            Expect(arrival);
    }

    /// What is to be done in any case.
    public void Later(Action errand) => errands.Add(errand);

    /// Every frame.
    public void Step()
    {
        arrivals.Step();
        errands.Step();
    }

    /// Somewhere in that region. Null when nobody can send her.
    public ShipHullHealth? Send(NpcType kind, SeaWorld.Region region, Commission commission) =>
        Send(kind, region, ShipNavGrid.SomeWater(region.offset, region.half - FromShore), region.offset, region.half - RoamsTo, commission);

    public ShipHullHealth? Send(
        NpcType kind,
        SeaWorld.Region region,
        Vector3 place,
        Vector3 roamCenter,
        float roamRadius,
        Commission commission
    )
    {
        var ship = NpcShipSpawner.Instance.OrNull()?.SpawnEventNpc(kind, place, region.code, roamCenter, roamRadius, 1, 1, commission);
        if (ship)
            ships.Add(ship);
        return ship;
    }

    /// She is sunk.
    public void Lose(ShipHullHealth ship) => ships.Remove(ship);

    public void CallHome()
    {
        arrivals.Forget();
        foreach (var ship in ships)
            errands.Add(() => NpcShipSpawner.Recall(ship));
        ships.Clear();
    }

    /// What everybody has read that he won outlives the server.
    public void Keep(IEnumerable<Captain> paid)
    {
        foreach (var captain in paid)
            errands.Add(() => Guard.Watch(CaptainRegistry.Keep(captain), $"Keeping what {captain.Profile.uid} won"));
    }

    /// Sea maps up to that first number of their codes.
    public static IEnumerable<SeaWorld.Region> Waters(int lastMap = int.MaxValue) =>
        SeaWorld.Regions.Where(region =>
            region is { bonus: false, arena: < 0 } && EventManager.MapMajor(region.code) is >= 1 and var map && map <= lastMap
        );
}
