using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The one way in which anything hurts a ship.
public sealed partial class ShipHullHealth
{
    /// In place of a captain's number: what nobody did, and the shots of ships without a captain. Who hosts his own sea is number 0.
    public const ulong Nobody = ulong.MaxValue,
        TheSea = Nobody - 1;

    const double ClaimSeconds = 20,
        ClaimNoticeEvery = 2;
    const float ClaimRange = 400;

    readonly Dictionary<ulong, double> attackers = [];
    ulong claimedBy = Nobody;
    double claimHitAt = Never,
        claimNoticeAt = Never;
    float vulnerability = 1;
    double vulnerableUntil;

    /// Another rule of the sea server that can refuse a captain's damage: the ship, then the attacker.
    public static Func<ShipHullHealth, ulong, bool>? ServerRefuseDamage { get; set; }

    /// The ship, the attacker and the damage done, while a ship that this sinks still counts as afloat.
    public static event Action<ShipHullHealth, ulong, float>? ServerDamaged;

    public double LastCombatTime { get; set; } = Never;
    public double LastHitTime { get; private set; } = Never;
    public double LastAttackedTime { get; private set; } = Never;
    public bool InCombat => Clock.Time - LastCombatTime < GameBalanceManager.Settings.combatLockSeconds;

    /// Who did the last damage of this life.
    public ulong LastAttacker { get; private set; } = Nobody;

    /// The ship without a captain that hit last in this life.
    public string LastHitByName { get; set; } = "";
    public bool WasBoarded { get; private set; }

    /// Who sent her; common ships have none. It outlives her sinking.
    public Commission? Commission { get; set; }

    /// The captain whose own hunt brought this ship out; nobody else may touch it.
    public ulong BonusOwner => (Commission as BonusWave)?.Owner ?? Nobody;

    /// The captain who is fighting this ship in peaceful waters.
    public ulong ClaimedBy => IsClaimed ? claimedBy : Nobody;

    /// Answers the damage done; a refusal does none. `hullShare` of it goes past the shield.
    public float ApplyDamage(float amount, ulong attacker, float hullShare = 0) => Damage(amount, attacker, hullShare, hasPlates: true);

    /// The same by a gun whose ball is still in the air. She has the damage at once, but nobody learns of her sinking before it lands.
    public float ApplyShot(float amount, ulong attacker, Vector3 gun, float ballSpeed, float hullShare = 0) =>
        Damage(amount, attacker, hullShare, hasPlates: true, BallFlight.SecondsToTell(Vector3.Distance(gun, Position), ballSpeed));

    /// What bites through everything that is switched on against hits. Nothing at sea does at present.
    public float ApplyDamageNoPlates(float amount, ulong attacker) => Damage(amount, attacker, 0, hasPlates: false);

    float Damage(float amount, ulong attacker, float hullShare, bool hasPlates, float inTheAir = 0)
    {
        if (!(amount > 0) || !float.IsFinite(amount) || IsSunk || !HasAuthority)
            return 0;
        var attackersShip = IsServer ? ShipOf(attacker) : null;
        if (PvpBlockedFrom(attackersShip))
            return 0;
        if (IsServer && (ServerRefuseDamage?.Invoke(this, attacker) == true || !MayClaim(attacker, attackersShip)))
            return 0;
        if (attacker != Nobody)
            ServerMarkAttacked(attacker);

        // Read before the hit is told, because the hit that takes the last plate is still softened by it.
        if (hasPlates && Get<ShipLoadout>() is { } loadout)
        {
            amount *= loadout.IncomingDamageMultiplier;
            loadout.ServerOnHit();
        }
        if (Clock.Time < vulnerableUntil)
            amount *= vulnerability;

        LastAttacker = attacker;
        landsAt = Math.Max(landsAt, Clock.Time + inTheAir);
        MarkCombat();
        attackersShip.OrNull()?.MarkCombat();

        var absorbed = Vp <= 0 ? 0 : Math.Min(Vp, amount - amount * Math.Clamp(hullShare, 0, 1));
        Vp -= absorbed;
        var left = Math.Max(0, Hp - (amount - absorbed));
        var done = absorbed + Hp - left;
        Hp = left;
        if (done > 0)
        {
            LastHitTime = Clock.Time;
            if (IsServer)
            {
                Commission?.Hurt(this, attacker, done);
                Guard.Raise(ServerDamaged, this, attacker, done);
            }
            if (attackersShip && !IsPlayerShip)
                attackersShip.Get<CaptainProfile>()?.ServerQuestDamage(Get<NpcIdentity>()?.Type?.id ?? "", done);
        }
        if (Hp <= 0.01f)
            BeginSink();
        return done;
    }

    /// A weaker blow does not replace a stronger one, but a blessing does.
    public void ServerAddVulnerability(float factor, float seconds)
    {
        if (factor >= 1 && Clock.Time < vulnerableUntil)
            factor = Math.Max(factor, vulnerability);
        vulnerability = factor;
        vulnerableUntil = Math.Max(vulnerableUntil, Clock.Time + seconds);
    }

    public void DevClearVulnerability()
    {
        vulnerability = 1;
        vulnerableUntil = 0;
    }

    public void MarkCombat() => LastCombatTime = Clock.Time;

    public void MarkBoarded() => WasBoarded = true;

    public void ServerMarkAttacked(ulong attacker = TheSea)
    {
        LastAttackedTime = Clock.Time;
        if (IsCaptain(attacker))
            attackers[attacker] = Clock.Time;
    }

    /// A captain is back with a new connection: whomever he attacked knows him all the same.
    public static void Recognise(ulong client, ulong newClient)
    {
        foreach (var ship in Live.All<ShipHullHealth>())
        {
            if (ship.attackers.Remove(client, out var at))
                ship.attackers[newClient] = at;
            if (ship.claimedBy == client)
                ship.claimedBy = newClient;
        }
    }

    public bool AttackedBy(ulong client, float seconds) => attackers.TryGetValue(client, out var at) && seconds >= Clock.Time - at;

    public bool AnyAttackerWithin(float seconds)
    {
        foreach (var at in attackers.Values)
            if (seconds >= Clock.Time - at)
                return true;
        return false;
    }

    bool IsClaimed =>
        claimedBy != Nobody
        && Clock.Time - claimHitAt <= ClaimSeconds
        && (ShipOf(claimedBy) ?? CaptainRegistry.ShipLeftBy(claimedBy)?.Get<ShipHullHealth>()) is { IsSunk: false } ship
        && Vector3.DistanceSquared(ship.Position, Position) <= ClaimRange * ClaimRange;

    /// Bosses and whatever wanders in wilder waters are everybody's.
    bool IsClaimable =>
        !IsPlayerShip
        && Get<NpcShipPatrol>() != null
        && SeaWorld.IsPve(Position)
        && Commission is not { IsEverybodys: true }
        && Get<NpcIdentity>()?.Type is not ({ boss: true } or { admiral: true });

    /// In peaceful waters a ship belongs to the captain who hit it first, as long as he stays at it.
    bool MayClaim(ulong attacker, ShipHullHealth? ship)
    {
        if (!IsCaptain(attacker))
            return true;
        if (Commission?.Refuses(attacker) is { } refusal)
            return Refuse(ship, refusal);
        if (!ship || !IsClaimable)
            return true;
        if (IsClaimed && claimedBy != attacker)
            return Refuse(ship, "Another captain is fighting this ship (PvE)");
        claimedBy = attacker;
        claimHitAt = Clock.Time;
        return true;
    }

    bool Refuse(ShipHullHealth? attacker, string why)
    {
        if (!attacker || Clock.Time - claimNoticeAt <= ClaimNoticeEvery)
            return false;
        claimNoticeAt = Clock.Time;
        attacker.Get<ShipLoadout>()?.ServerNotice(why, false);
        return false;
    }
}
