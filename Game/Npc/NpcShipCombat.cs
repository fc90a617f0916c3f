/*
 * Runs the fight of one ship on the server, a step per update. While she is calm, HasReason
 * decides whether to Rouse her; once roused, she takes or keeps a target, lets go beyond the
 * leash, moves, and fires when loaded. The fields target, isRoused and cooldown carry the state
 * between updates. Rest makes the patrol stand still during a fight, so that the two do not both
 * move the ship. Fire deals the damage and sends FireFx to the clients for the show.
 */
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Npc;

/// How a ship of the sea's own fights: she answers whoever attacked her, from where she is. Decided on the server alone.
public sealed partial class NpcShipCombat : NetComponent
{
    const float TowerScale = 3; // of all ranges
    const float TowerLooksEvery = 0.25f;
    const float CalmAfter = 15; // seconds without a hit
    const float AdmiralInterval = 1,
        LeastAdmiralShot = 600,
        HardestAdmiralShot = 800;
    const float ChaseFrom = 0.9f; // of the range of her guns

    public const float GrudgeSeconds = 45;

    /// Farther away nobody rouses a tower.
    public static float TowerSight => Balance.npcAggroRange * TowerScale;

    /// Whom a shooter may never aim at, though he could.
    public static Func<ShipHullHealth, ShipHullHealth, bool>? TargetFilter { get; set; }

    ShipHullHealth hull = null!;
    NpcShipPatrol? patrol;
    NpcIdentity? identity;
    ShipHullHealth? target;
    float cooldown;
    bool isRoused;
    double nextLook;

    /// What those who sent her out want of her shots.
    public float DamageMultiplier { get; set; } = 1;

    NpcType? Type => identity ? identity.Type : null;
    static GameBalanceSettings Balance => GameBalanceManager.Settings;
    bool IsTower => Type is { structure: true };
    float RangeScale => IsTower ? TowerScale : 1;
    float AggroRange => Balance.npcAggroRange * RangeScale;
    float LeashRange => Balance.npcLeashRange * RangeScale;
    float FireRange => Balance.npcFireRange * RangeScale;
    float FireCooldown => Type is { fireCooldown: > 0 and var own } ? own : Balance.npcFireCooldown;

    /// She was hit a moment ago, and holds her place.
    bool UnderAttack => Clock.Time - Math.Max(hull.LastHitTime, hull.LastAttackedTime) < CalmAfter;

    /// Sent out against one captain; she hunts him and nobody else.
    bool BonusHunter => hull.BonusOwner != ShipHullHealth.Nobody;
    bool OnSight => Type is { aggressive: true, structure: true };
    /// <summary>
    /// A ship without a type is not passive: once roused she may take captains who never hit her.
    /// </summary>
    bool Passive => Type != null && !OnSight && !Type.admiral && !BonusHunter;

    protected override void OnStart()
    {
        hull = Get<ShipHullHealth>()!;
        patrol = Get<NpcShipPatrol>();
        identity = Get<NpcIdentity>();
    }

    protected override void OnEnable() => ResetCombatState();

    public void ResetCombatState()
    {
        isRoused = false;
        target = null;
        // Part of a load is drawn as the first wait, 0 to 1.4 seconds for a cooldown of 4, so
        // ships enabled together do not fire in step.
        cooldown = Dice.Shared.Range(0, 0.35f * FireCooldown);
    }

    protected override void OnUpdate()
    {
        // A stun stops loading too; target and cooldown stay as they are until it ends.
        if (!HasAuthority || hull.IsSunk || Hexed && isStunned)
            return;
        // Creatures keep calm, whoever hurts them.
        if (Type is { creature: true })
        {
            CalmDown();
            return;
        }
        // hexReload is never below 1: at 2, a load of 3 seconds takes 6.
        if (cooldown > 0)
            cooldown -= Clock.Delta / (Hexed ? hexReload : 1);
        if (!isRoused)
        {
            if (IsTower && Clock.Time < nextLook)
                return;
            nextLook = Clock.Time + TowerLooksEvery;
            if (HasReason)
                Rouse();
            else
                CalmDown();
            return;
        }
        if (Type is { admiral: true })
            AdmiralAcquire();
        else
            Acquire();
        if (!target)
        {
            CalmDown();
            return;
        }
        var distance = Vector3.Distance(target.Position, Position);
        if (distance > LeashRange && !BonusHunter)
        {
            isRoused = false;
            target = null;
            Rest(false);
            return;
        }
        Move(distance);
        if (distance <= FireRange && cooldown <= 0 && !target.IsSunk)
            Fire(target);
    }

    /// <summary>
    /// One reason of three is enough: a recent attacker, with somebody to aim at in aggro range or,
    /// for an admiral, an attacker inside the leash; for an aggressive structure, a captain in
    /// sight; for a hunter, her commission alone.
    /// </summary>
    bool HasReason =>
        hull.AnyAttackerWithin(GrudgeSeconds) && (Nearest(AggroRange) || Type is { admiral: true } && FindAttackers())
        || OnSight && NearestCaptainWithin(AggroRange)
        || BonusHunter;

    void Rouse()
    {
        isRoused = true;
        Rest(true);
        // Even an admiral gets her first target by nearness; her own way of choosing starts with
        // the next update.
        Acquire();
    }

    /// Without anybody to fight she waits until the last hit is long past, then sails on.
    void CalmDown()
    {
        isRoused = false;
        target = null;
        Rest(UnderAttack);
    }

    void Rest(bool isResting)
    {
        if (patrol)
            patrol.IsResting = isResting;
    }

    void Acquire()
    {
        // A valid target is kept though another comes nearer, so she does not swing between two.
        // Distance is left to the leash in OnUpdate.
        if (target && !target.IsSunk && !ShipLoadout.IsStealthed(target) && MayTarget(target))
        {
            // Nobody keeps a tower's guns busy from beyond their reach.
            if (IsTower && Vector3.Distance(target.Position, Position) > FireRange)
                target = Nearest(FireRange) ?? target;
            return;
        }
        target = Nearest(BonusHunter ? float.MaxValue : AggroRange);
    }

    /// <summary>
    /// Each ship that fits narrows the range for the next: from 100, ships at 80, 60 and 70 leave
    /// the one at 60. Null when nobody fits.
    /// </summary>
    ShipHullHealth? Nearest(float range)
    {
        var (best, distance) = ((ShipHullHealth?)null, range);
        foreach (var captain in Live.All<ShipCannonBattery>())
            if (
                captain.Get<ShipHullHealth>() is { IsSunk: false } ship
                && Vector3.Distance(ship.Position, Position) is var far
                && far < distance
                && !ShipLoadout.IsStealthed(ship)
                && Hunts(ship)
                && MayTarget(ship)
            )
                (best, distance) = (ship, far);
        return best;
    }

    /// Whom a tower sees, whether or not it may then aim at him.
    bool NearestCaptainWithin(float range)
    {
        // MayTarget is not asked here, so a tower can be roused and still find no target; the next
        // update then calms her again.
        foreach (var captain in Live.All<ShipCannonBattery>())
            if (
                captain.Get<ShipHullHealth>() is { IsSunk: false } ship
                && Vector3.Distance(ship.Position, Position) < range
                && !ShipLoadout.IsStealthed(ship)
                && Hunts(ship)
            )
                return true;
        return false;
    }

    bool Hunts(ShipHullHealth ship) => !BonusHunter || ship.OwnerId == hull.BonusOwner;

    /// <summary>
    /// Without a filter the call gives null, which counts as a yes. Passive kinds also need a hit
    /// from this very owner within the grudge time.
    /// </summary>
    bool MayTarget(ShipHullHealth ship) =>
        TargetFilter?.Invoke(hull, ship) != false && (!Passive || hull.AttackedBy(ship.OwnerId, GrudgeSeconds));

    void Fire(ShipHullHealth at)
    {
        // Admirals and ordinary kinds with a damage range ignore DamageMultiplier; structures use
        // it. A draw of 24.6 gives 25, but 49 for a structure with a multiplier of 2.
        var shot = ShotSize();
        // Marked before the dodge is drawn, so a dodged shot counts as an attack too.
        at.ServerMarkAttacked();
        var dealt = 0f;
        // With NpcDodgePct at 15, about 15 shots in 100 are dodged; at 0 none, as the draw is not
        // below 0.
        if (at.Get<CaptainProfile>() is { } captain && Dice.Shared.Range(0f, 100f) < captain.Crew.NpcDodgePct)
            shot = 0;
        else if (shot > 0)
        {
            at.LastHitByName = Type?.name ?? Name;
            dealt = at.ApplyShot(shot, ShipHullHealth.TheSea, Position, Balance.npcProjectileSpeed);
        }
        cooldown = Type is { admiral: true } ? AdmiralInterval : FireCooldown;
        // Lowered for all kinds and for dodged shots as well, but only AdmiralAcquire reads it.
        admiralShots--;
        // The shot may have cost the target its place on the net, hence the 0; a client that finds
        // no object shows a shot into the open.
        FireFx(at.IsSpawned ? at.Net.Id : 0, dealt);
        Log.Info($"NPC {Name} hit {at.Name} for {dealt:0.#} (shot {shot:0.#}, x{DamageMultiplier:0.##})");
    }

    // csharpier-ignore
    float ShotSize() => Type switch
    {
        { admiral: true }                                    => MathF.Round(Dice.Shared.Range(LeastAdmiralShot, HardestAdmiralShot)),
        { structure: true, damageMax: <= 0 }                 => MathF.Round(DamageMultiplier),
        { damageMax: > 0 } kind                              => MathF.Round(Dice.Shared.Range(kind.damageMin, kind.damageMax) * (kind.structure ? DamageMultiplier : 1)),
        var kind                                             => DamageMultiplier * Balance.npcDamage * Math.Max(0.1f, Balance.npcDamageMultiplier) * (kind?.damage ?? UnknownDamage),
    };

    /// <summary>
    /// For ships without a type the name alone decides.
    /// </summary>
    float UnknownDamage =>
        EconomyCatalog.IsHeavy(Name) ? 1.8f
        : EconomyCatalog.IsMerchant(Name) ? 0.5f
        : 1;

    [ClientCall]
    public partial void FireFx(ulong target, float dealt);

    void OnFireFx(ulong target, float dealt)
    {
        if (!App.Headless)
            SpawnShotFx(NetObject.Find(target), dealt);
    }
}
