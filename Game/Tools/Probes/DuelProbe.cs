using Harrowdeep.CameraFx;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A run in which the captain fights ships of the sea's own.
public abstract class DuelProbe : Probe
{
    const float Waterline = 0.3f,
        Weak = 300,
        Company = 80,
        Arrived = 30;
    const double MeetWithin = 90;
    const int MostVolleys = 60;
    protected const float Blow = 0.5f; // what a hull loses to a hit at least

    /// What a new captain's purse buys.
    static readonly (ShopOp Order, string Id, int Amount)[] outfit =
    [
        (ShopOp.BuyDeck, EconomyCatalog.GoldDeck.Id, 1),
        (ShopOp.BuyCannon, "pdr50", 22),
        (ShopOp.Unequip, StarterProfile.FirstCannon, StarterProfile.FirstCannonCount),
        (ShopOp.Equip, "pdr50", 22),
    ];

    protected ShipTargeting Targeting => Ship.Get<ShipTargeting>()!;
    protected ShipCannonBattery Battery => Ship.Get<ShipCannonBattery>()!;
    protected ShipLoadout Loadout => Ship.Get<ShipLoadout>()!;

    protected override string PictureName(string name) => name + ".png";

    /// A new captain's guns would take a quarter of an hour for one ship.
    protected IEnumerator<Wait> BuyGuns()
    {
        if (
            CaptainProfile.LastSnapshot?.cannons.Exists(static stack => stack.equipped > 0 && stack.type != StarterProfile.FirstCannon)
            == true
        )
            yield break;
        foreach (var (order, id, amount) in outfit)
            yield return Wait.For(Order(order, id, amount));
    }

    /// Beside the target, with the right-hand side towards it.
    protected void Park(ShipHullHealth target, float distance) => Park(target, distance, Ship.Position - target.Position);

    /// The same, on that side of it.
    protected void Park(ShipHullHealth target, float distance, Vector3 way)
    {
        way = Flat(way);
        way = way.LengthSquared() < 1 ? -Vector3.UnitZ : Vector3.Normalize(way);
        Motor.DevTeleport(target.Position + distance * way, Turn.Along(new Vector3(way.Z, 0, -way.X)));
    }

    /// From abeam of the balls' way, with a ship at either end of it.
    protected static void ViewFight(SceneObject gunner, SceneObject prey, int zoom)
    {
        if (ShipCameraFollow.Instance.OrNull() is not { } view)
            return;
        var way = Flat(prey.Position - gunner.Position);
        view.LookAtPoint(gunner.Position + way / 2);
        view.yaw = Turn.HeadingOf(Turn.Along(new(-way.Z, 0, way.X)));
        view.SetZoom(zoom);
    }

    /// Fires at a ship until her hull is below a share; 0 sinks her.
    protected IEnumerator<Wait> Volley(ShipHullHealth target, float share)
    {
        Motor.Stop();
        Targeting.SetManual(target);
        for (var i = 0; i < MostVolleys && target is { IsSunk: false } && target && target.Normalized >= share; i++)
        {
            Battery.Fire();
            yield return Wait.ForReal(1.5);
        }
    }

    /// The nearest that is afloat, sound enough for a fight, and wanted.
    protected ShipHullHealth? Nearest(Func<NpcIdentity, bool> isWanted) =>
        Afloat(Weak).Where(isWanted).MinBy(npc => Vector3.DistanceSquared(npc.Position, Ship.Position))?.Get<ShipHullHealth>();

    protected NpcIdentity? NearestOf(string kind) =>
        Afloat().Where(npc => npc.Type?.id == kind).MinBy(npc => Vector3.DistanceSquared(npc.Position, Ship.Position));

    /// Merchants let everybody pass.
    protected static bool IsHostile(NpcIdentity npc) => !npc.Object.Name.StartsWith("Npc_Merchant", StringComparison.Ordinal);

    /// To where the sea's own ships are planned, one group after the other, until a wanted one is in sight.
    protected IEnumerator<Wait> Seek(Func<ShipHullHealth?> find)
    {
        foreach (var region in SeaWorld.Regions)
        foreach (var group in NpcCatalog.Sea1.GetValueOrDefault(region.code) ?? [])
        {
            if (find())
                yield break;
            Motor.DevTeleport((region.offset + group.center) with { Y = Waterline }, Quaternion.Identity);
            yield return MapTravel.Patiently(() => find(), 4);
        }
    }

    /// Nine places, so that a whole region comes in sight.
    protected static IEnumerable<Vector3> GridOf(Vector3 centre, float apart) =>
        from z in Enumerable.Range(-1, 3)
        from x in Enumerable.Range(-1, 3)
        select centre + new Vector3(apart * x, 0, apart * z);

    protected static NpcIdentity[] Afloat(float hull = 0) =>
        [.. Live.All<NpcIdentity>().ToArray().Where(npc => npc.Get<ShipHullHealth>() is { IsSunk: false } ship && ship.Hp >= hull)];

    /// Another captain's ship that lies near, not one which only passes through the harbour.
    protected ShipHullHealth? Mate() =>
        Live.All<ShipHullHealth>()
            .ToArray()
            .FirstOrDefault(ship => ship.Object != Ship && ship is { IsPlayerShip: true, IsSunk: false } && Away(ship) < Company);

    protected float Away(ShipHullHealth from) => Flat(from.Position - Ship.Position).Length();

    /// A place in a region, or from the middle of the sea where the region is missing.
    protected void GoTo(string map, Vector3 offset, Vector3 otherwise = default) =>
        Motor.DevTeleport((SeaWorld.Get(map)?.offset ?? otherwise) + offset with { Y = Waterline }, Quaternion.Identity);

    /// The same, until he is there and the ships round the place he left are out of his sight: on a busy machine that takes longer.
    protected IEnumerator<Wait> Arrive(string map, Vector3 offset)
    {
        GoTo(map, offset);
        var place = (SeaWorld.Get(map)?.offset ?? default) + offset;
        yield return MapTravel.Patiently(() => Vector3.Distance(Flat(Ship.Position), Flat(place)) < Arrived, MeetWithin);
        yield return Wait.ForReal(5);
    }

    /// To a place in the open sea, where another captain comes too.
    protected IEnumerator<Wait> Meet(Vector3 place, string map = "emerald")
    {
        yield return Wait.ForReal(3);
        GoTo(map, place);
        yield return Wait.ForReal(4); // out of the harbour, where everybody begins
        yield return MapTravel.Patiently(() => Mate(), MeetWithin);
    }

    /// Off the ship's left side, on her course.
    protected void SailBeside(NpcIdentity npc, float distance) =>
        Motor.DevTeleport((npc.Position + npc.Object.Right * distance) with { Y = Waterline }, Turn.Along(Flat(npc.Object.Forward)));
}
