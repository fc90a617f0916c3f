using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Combat;

/// The guns of a captain's ship. Her owner asks for a shot, the sea server decides what comes of it, and everybody sees it.
/// Only captains' ships carry one: the sea's own ships are told apart by that.
public sealed partial class ShipCannonBattery : NetComponent
{
    const float UnarmedRange = 40,
        UnarmedReload = 6,
        NoRepairReload = 10;
    const float FastestCrew = 0.5f; // of the reload
    const float AttackingFor = 8; // seconds after a shot

    [NetValue]
    public partial float RangeMeters { get; private set; } = 55;

    [NetValue]
    public partial float CooldownSeconds { get; private set; } = UnarmedReload;

    [NetValue]
    public partial int Guns { get; private set; } = 20;

    /// The look of her fire.
    [NetValue(MaxBytes = 29)]
    public partial string CannonFx { get; private set; } = "";

    [NetValue]
    public partial float RepairRange { get; private set; }

    [NetValue]
    public partial float RepairCooldownSeconds { get; private set; } = NoRepairReload;

    [NetValue]
    public partial int RepairGuns { get; private set; }

    ShipHullHealth hull = null!;
    ShipLoadout? loadout;
    CaptainProfile? captain;
    ShipTargeting? targeting;

    // What is left of the owner's own reloads.
    float cooldown,
        repairCooldown,
        harpoonCooldown;

    public double LastFiredAt { get; set; } = -100;

    /// With what the loadout adds or takes.
    public float EffectiveRange => RangeMeters * (loadout ? loadout.RangeMultiplier : 1);
    public float CooldownRemaining => Math.Max(0, cooldown);
    public float CooldownNormalized => Ready(cooldown, CooldownSeconds);
    public bool Attacking => AutoAttack || Clock.Time - LastFiredAt < AttackingFor;
    public bool IsSunkLocal => hull.IsSunk;

    bool IsMine => !IsSpawned || IsOwner;
    CrewStats Crew => captain ? captain.Crew : CrewStats.None;

    public bool TargetInReach =>
        (Targeting.Selected.OrNull() ?? Targeting.Current) is { IsSunk: false } target && GapTo(target) <= ReachFor(target);

    /// Sea monsters are hunted with harpoons.
    public float ReachFor(ShipHullHealth target) => IsMonster(target) ? LoadoutCatalog.HarpoonRange : EffectiveRange;

    public static bool IsMonster(ShipHullHealth? ship) => ship && !ship.IsPlayerShip && ship.Get<NpcIdentity>() is { IsMonster: true };

    ShipTargeting Targeting => targeting ? targeting : targeting = Object.GetOrAdd<ShipTargeting>();

    float GapTo(ShipHullHealth other) => ShipReach.Gap(Object, other.Object);

    static float Ready(float left, float whole) => whole <= 0.01f ? 1 : 1 - Math.Clamp(left / whole, 0, 1);

    protected override void OnStart()
    {
        hull = Get<ShipHullHealth>()!;
        loadout = Get<ShipLoadout>();
        captain = Get<CaptainProfile>();
    }

    protected override void OnUpdate()
    {
        var time = Clock.Delta;
        if (cooldown > 0)
            cooldown -= time;
        if (repairCooldown > 0)
            repairCooldown -= time;
        if (harpoonCooldown > 0)
            harpoonCooldown -= time;
        if (!IsMine || hull.IsSunk)
        {
            AutoAttack = AutoRepair = false;
            return;
        }
        if (AutoRepair)
            KeepRepairing();
        if (AutoAttack)
            KeepAttacking(time);
        if (!App.Headless && KeyBindings.Pressed(Bind.Fire))
            TryFire(null);
    }

    /// What the mounted guns and the crew make of it. The slowest gun sets the pace, the longest the range.
    public void ServerApplyLoadout(ProfileData? profile)
    {
        if (!IsServer || profile == null)
            return;
        var (guns, range, reload) = (0, 0f, 0f);
        var (repairGuns, repairRange, repairReload) = (0, 0f, 0f);
        var (fx, fxGuns) = ("", 0);
        foreach (var stack in profile.cannons)
        {
            if (stack.equipped < 1 || EconomyCatalog.Cannon(stack.type) is not { } gun)
                continue;
            if (gun.Repair)
            {
                repairGuns += stack.equipped;
                repairRange = Math.Max(repairRange, gun.Range(stack.level));
                repairReload = Math.Max(repairReload, gun.Reload(stack.level));
                continue;
            }
            guns += stack.equipped;
            range = Math.Max(range, gun.Range(stack.level));
            reload = Math.Max(reload, gun.Reload(stack.level));
            if (gun.Fx.Length > 0 && stack.equipped > fxGuns)
                (fx, fxGuns) = (gun.Fx, stack.equipped);
        }
        // Told by the captain's profile while the ship is being made ready, before her first frame.
        var crew = Get<CaptainProfile>()?.Crew ?? CrewStats.None;
        var pace = Math.Max(FastestCrew, 1 + crew.ReloadPct / 100);
        Guns = guns;
        RangeMeters = (guns > 0 ? range : UnarmedRange) + crew.CannonRange;
        CooldownSeconds = (guns > 0 ? reload : UnarmedReload) * pace;
        CannonFx = fx;
        RepairGuns = repairGuns;
        RepairRange = repairGuns > 0 ? repairRange + crew.CannonRange : 0;
        RepairCooldownSeconds = repairGuns > 0 ? repairReload * pace : NoRepairReload;
    }

    /// The ship that a request names, in the life in which she was aimed at; never the shooter herself. She can be fired at as long as the
    /// ball flies that sinks her.
    ShipHullHealth? TargetOf(ulong id, uint life) =>
        NetObject.Find(id).OrNull()?.Get<ShipHullHealth>() is { IsLost: false } target && target != hull && target.LifeId == life
            ? target
            : null;
}
