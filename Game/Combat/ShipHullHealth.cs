using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The hull and the voodoo shield of a ship. The sea server decides, everyone reads.
public sealed partial class ShipHullHealth : NetComponent
{
    const double Never = -999;

    static uint lastLife;

    [NetValue] public partial float Hp { get; private set; } = 100;
    [NetValue] public partial float MaxHp { get; private set; } = 100;
    [NetValue] public partial bool IsSunk { get; private set; }

    /// Another one for every life, so that whoever aims at a wreck does not aim at what comes back.
    [NetValue] public partial uint LifeId { get; private set; }
    [NetValue] public partial float Vp { get; private set; }
    [NetValue] public partial float VpMax { get; private set; }

    float shieldBase, shieldRegain;

    public float Normalized => MaxHp <= 0.01f ? 0 : Math.Clamp(Hp / MaxHp, 0, 1);

    public bool IsPlayerShip => Get<CaptainProfile>() != null;

    /// In peaceful waters captains cannot harm each other, wherever the other one lies.
    public bool PvpBlockedFrom(ShipHullHealth? attacker) =>
        attacker && attacker != this && IsPlayerShip && attacker.IsPlayerShip && (SeaWorld.IsPve(Position) || SeaWorld.IsPve(attacker.Position));

    public double LastCombatTime { get; private set; } = Never;
    public double LastAttackedTime { get; private set; } = Never;
    public bool InCombat => Clock.Time - LastCombatTime < GameBalanceManager.Settings.combatLockSeconds;

    protected override void OnCreate()
    {
        if (ShipInterestManager.Instance) Net.VisibleTo = ShipInterestManager.ShouldSee;
    }

    protected override void OnSpawn()
    {
        if (!IsServer) return;
        (Hp, IsSunk) = (MaxHp, false);
        LifeId = ++lastLife == 0 ? ++lastLife : lastLife;
    }

    /// Mends; answers how much.
    public float Heal(float amount)
    {
        if (amount <= 0 || IsSunk || !HasAuthority) return 0;
        var before = Hp;
        Hp = Math.Min(MaxHp, Hp + amount);
        return Hp - before;
    }

    public void ServerSetHp(float value) { if (HasAuthority) Hp = Math.Clamp(value, 0, MaxHp); }

    /// Another hull, whole.
    public void ConfigureMaxHp(float value)
    {
        if (HasAuthority) Hp = MaxHp = Math.Max(1, value);
    }

    /// The shield that the crew keeps up; the loadout strengthens it.
    public void ServerSetVoodoo(float most, float regainPerSecond)
    {
        if (!IsServer) return;
        (shieldBase, shieldRegain) = (Math.Max(0, most), Math.Max(0, regainPerSecond));
        ServerRefreshVoodoo();
    }

    public void ServerRefreshVoodoo()
    {
        if (!IsServer) return;
        var most = shieldBase * (Get<ShipLoadout>()?.VoodooMultiplier ?? 1);
        if (MathF.Abs(VpMax - most) > 0.5f) VpMax = most;
        if (most < Vp) Vp = most;
    }

    public void ServerRestoreVoodoo(float saved)
    {
        if (!IsServer || saved <= 0 || IsSunk) return;
        ServerRefreshVoodoo();
        Vp = Math.Min(saved, VpMax);
    }

    [ServerCall, DeveloperOnly("Refused dev hull from client {0}")] public partial void DevSetHullServerRpc(float fraction);
    [ServerCall, DeveloperOnly] public partial void DevAttackedServerRpc();

    void OnDevSetHullServerRpc(in Caller caller, float fraction)
    {
        if (!IsSunk && float.IsFinite(fraction)) Hp = Math.Clamp(fraction, 0.01f, 1) * MaxHp;
    }

    void OnDevAttackedServerRpc(in Caller caller) => LastAttackedTime = Clock.Time;
}
