using Harrowdeep.Captains;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.Net;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The hull and the voodoo shield of whatever sails or stands in the sea. The sea server decides, everyone reads.
public sealed partial class ShipHullHealth : NetComponent
{
    const double Never = -999;

    static uint lastLife;

    [NetValue]
    public partial float Hp { get; private set; } = 100;

    [NetValue]
    public partial float MaxHp { get; private set; } = 100;

    /// Sunk, and everybody may know it, until her next life.
    [NetValue]
    public partial bool IsLost { get; private set; }

    /// Another one for every life, so that whoever aims at a wreck does not aim at what comes back.
    [NetValue]
    public partial uint LifeId { get; private set; }

    [NetValue]
    public partial float Vp { get; private set; }

    [NetValue]
    public partial float VpMax { get; private set; }

    /// With the new hull and the whole one.
    public event Action<float, float>? HpChanged;
    public event Action? Sunk;

    public float Normalized => MaxHp <= 0.01f ? 0 : Math.Clamp(Hp / MaxHp, 0, 1);

    /// Nothing left for carpenters to do.
    public bool IsSound => Hp >= MaxHp - 0.5f;
    public bool HasFullShield => Vp >= VpMax - 0.5f;

    public bool IsPlayerShip => Get<CaptainProfile>() != null;

    protected override void OnCreate()
    {
        if (ShipInterestManager.Instance)
            Net.VisibleTo = ShipInterestManager.ShouldSee;
    }

    protected override void OnStart()
    {
        if (App.Headless)
            return;
        SeenHull.Of(this);
        Object.GetOrAdd<ShipDamageVisuals>();
        Object.GetOrAdd<ShipSeaFx>();
        Object.GetOrAdd<ShipWreckBreakup>();
    }

    protected override void OnSpawn()
    {
        if (IsServer)
            BeginLife(MaxHp);
        TellHp();
    }

    protected override void OnUpdate()
    {
        if (IsServer && IsSpawned && !IsSunk && shieldBase > 0)
            RegainShield();
    }

    protected override void OnDestroy() => ShipReach.Forget(Object);

    void OnHpChanged(float old, float now) => TellHp();

    void OnIsLostChanged(bool old, bool now)
    {
        if (now)
            Sunk?.Invoke();
    }

    void TellHp() => HpChanged?.Invoke(Hp, MaxHp);

    /// Mends; answers how much.
    public float Heal(float amount)
    {
        if (amount <= 0 || IsSunk || !HasAuthority)
            return 0;
        var before = Hp;
        Hp = Math.Min(MaxHp, Hp + amount);
        return Hp - before;
    }

    /// Never sinks a ship and never raises one.
    public void ServerSetHp(float value)
    {
        if (HasAuthority)
            Hp = Math.Clamp(value, 0, MaxHp);
    }

    /// Another hull, whole.
    public void ConfigureMaxHp(float value)
    {
        if (HasAuthority)
            Hp = MaxHp = Math.Max(1, value);
    }

    /// In peaceful waters captains cannot harm each other, wherever the other one lies.
    public bool PvpBlockedFrom(ShipHullHealth? attacker) =>
        attacker
        && attacker != this
        && IsPlayerShip
        && attacker.IsPlayerShip
        && (SeaWorld.IsPve(Position) || SeaWorld.IsPve(attacker.Position));

    /// In peaceful waters every captain helps every other; elsewhere only his guild does.
    public bool MayBeHelpedBy(ShipHullHealth? helper) =>
        helper
        && Get<CaptainProfile>() is { } own
        && helper.Get<CaptainProfile>() is { } other
        && (PvpBlockedFrom(helper) || own.GuildId.Length > 0 && own.GuildId == other.GuildId);

    internal static bool IsCaptain(ulong attacker) => attacker is not (TheSea or Nobody);

    /// The ship of a connected captain; the sea itself and nobody have none.
    internal static ShipHullHealth? ShipOf(ulong client) =>
        IsCaptain(client) ? NetObject.PlayerOf(client).OrNull()?.Get<ShipHullHealth>() : null;

    void BeginLife(float hp)
    {
        Hp = hp;
        IsLost = false;
        LifeId = ++lastLife == 0 ? ++lastLife : lastLife;
        WasBoarded = false;
        LastAttacker = Nobody;
        LastHitByName = "";
        Sinker = null;
        IsDoomed = false;
        landsAt = Never;
        attackers.Clear();
        claimedBy = Nobody;
    }

    /// What moves a ship rests once she is lost.
    void Afloat(bool isAfloat)
    {
        if (Get<ShipMotor>() is { } motor)
        {
            if (!isAfloat)
                motor.ServerHalt();
            motor.Enabled = isAfloat;
        }
        if (isAfloat)
            Float(true);
        if (Get<NpcShipPatrol>() is { } patrol)
            patrol.Enabled = isAfloat;
        if (Get<NpcShipCombat>() is { } combat)
            combat.Enabled = isAfloat;
    }

    /// Whether the waves carry her.
    void Float(bool on)
    {
        if (Get<ShipBuoyancy>() is { } buoyancy)
            buoyancy.Enabled = on;
    }
}
