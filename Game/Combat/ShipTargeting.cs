using Harrowdeep.Captains;
using Harrowdeep.Ships;
using Harrowdeep.World;

namespace Harrowdeep.Combat;

/// Whom the captain of this client has chosen to fight, and whom to help. The server checks what comes of it.
public sealed class ShipTargeting : Component
{
    /// A ship in the life in which it was chosen: what comes back after sinking is another one.
    readonly record struct Choice(ShipHullHealth? Ship, uint Life)
    {
        public ShipHullHealth? Live => Ship is { IsSunk: false } && Ship && Ship.LifeId == Life ? Ship : null;

        public static Choice Of(ShipHullHealth? ship) => new(ship, ship ? ship.LifeId : 0);
    }

    const float Reach = 200,
        SearchEvery = 0.25f,
        HoldEvery = 3;

    static readonly Colour fellow = new(0.6f, 0.95f, 1);

    public float lockRange = 90;

    Choice target,
        friend;
    ShipHullHealth? nearest;
    ShipHullHealth own = null!;
    float nextSearch,
        nextHold;

    /// The chosen target, wherever it is.
    public ShipHullHealth? Selected => target.Live;

    /// The chosen target while it can be seen and reached.
    public ShipHullHealth? Current =>
        Selected.OrNull() is { } ship && FogOfWar.CanSee(ship) && Vector3.DistanceSquared(ship.Position, Position) < Reach * Reach
            ? ship
            : null;

    /// A fellow captain whom repairs and friendly things go to.
    public ShipHullHealth? Friend => friend.Live;

    ShipHullHealth? Attacked => Get<ShipCannonBattery>()?.AttackTarget;

    public ShipHullHealth? Nearest => nearest is { IsSunk: false } && nearest ? nearest : null;

    protected override void OnStart()
    {
        own = Get<ShipHullHealth>()!;
        SelectionRing.Ensure();
        SelectionRing.Target = () => this ? Current : null;
    }

    protected override void OnUpdate()
    {
        nextHold -= Clock.Delta;
        if (nextHold <= 0)
            HoldAttackTarget(Attacked);
        nextSearch -= Clock.Delta;
        if (nextSearch > 0)
            return;
        nextSearch = SearchEvery;
        Refresh();
    }

    public void SetManual(ShipHullHealth? ship)
    {
        if (ship && ship != own && ship.IsPlayerShip)
        {
            friend = Choice.Of(ship);
            // In peaceful waters captains can only help each other.
            if (ship.PvpBlockedFrom(own))
            {
                CombatFxPool.Ensure().SpawnLabel(ship.Position + new Vector3(0, 8, 0), "Fellow captain", fellow, 1, null);
                return;
            }
        }
        var isNews = ship != target.Ship;
        target = Choice.Of(ship);
        // A new target ends the chase of another, but not an attack.
        if (isNews && !Attacked && Get<ShipMotor>() is { IsOwner: true } motor)
            motor.Selected(0, true);
    }

    /// The sea's own ships lie still for whoever attacks them.
    public void HoldAttackTarget(ShipHullHealth? ship)
    {
        nextHold = HoldEvery;
        if (ship is { IsSpawned: true, IsPlayerShip: false } && Get<ShipMotor>() is { IsOwner: true } motor)
            motor.Selected(ship.Net.Id, false);
    }

    public void ClearManual() => (target, friend) = (default, default);

    /// The next hostile ship, nearest first and then outwards.
    public ShipHullHealth? CycleHostile()
    {
        var range = FogOfWar.Range;
        var ships = Live.All<ShipHullHealth>()
            .ToArray()
            .Where(ship =>
                IsOther(ship) && !ship.IsPlayerShip && !ship.Name.StartsWith("Npc_Merchant", StringComparison.Ordinal) && Far(ship) <= range
            )
            .OrderBy(Far)
            .ToList();
        if (ships.Count == 0)
            return null;
        var next = ships[(Selected.OrNull() is { } now ? ships.IndexOf(now) + 1 : 0) % ships.Count];
        SetManual(next);
        return next;
    }

    public void Refresh()
    {
        var (best, distance) = ((ShipHullHealth?)null, lockRange);
        foreach (var ship in Live.All<ShipHullHealth>())
            if (IsOther(ship) && Far(ship) is var far && far < distance)
                (best, distance) = (ship, far);
        nearest = best;
    }

    bool IsOther(ShipHullHealth ship) => ship != own && !ship.IsSunk && FogOfWar.CanSee(ship);

    float Far(ShipHullHealth ship) => Vector3.Distance(ship.Position, Position);
}
