using Harrowdeep.Combat;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// What the command keys order.
public sealed partial class ActionBarHud
{
    static readonly (Bind Key, Action<ActionBarHud> Order)[] commands =
    [
        (Bind.Attack,       static bar => bar.Attack()),
        (Bind.CancelAttack, static bar => bar.CeaseFire()),
    ];

    static ShipCannonBattery? Battery => MapRuntime.LocalShip().OrNull()?.Get<ShipCannonBattery>();

    void HandleKeys()
    {
        foreach (var (key, order) in commands) if (KeyBindings.Pressed(key)) order(this);
    }

    /// Fire at the target at every reload, or, with only a friend chosen, mend him.
    void Attack()
    {
        if (Battery.OrNull() is not { } battery || battery.Get<ShipTargeting>() is not { } targeting) return;
        targeting.Refresh();
        if (targeting.Current)
        {
            battery.AutoAttack = true;
            battery.Fire();
        }
        else if (!battery.RepairTarget) Toast("No target in range", false);
        else if (!battery.RepairInReach) Toast($"Out of repair range ({battery.RepairRange:0} m)", false);
        else
        {
            battery.AutoRepair = true;
            battery.FireRepair();
            Toast("Repair cannons firing", true);
        }
    }

    void CeaseFire()
    {
        if (Battery.OrNull() is not { } battery) return;
        if (battery.AutoAttack || battery.AutoRepair) Toast("Cease fire", true);
        battery.AutoAttack = battery.AutoRepair = false;
    }
}
