using Harrowdeep.Ships;

namespace Harrowdeep.Combat;

/// The owner's standing order: fire at every reload, and stay in reach, until one of the two goes down.
public sealed partial class ShipCannonBattery
{
    const float ChaseEvery = 1,
        ChaseFrom = 0.95f;

    /// Of the longest gun's range: the distance that a ship keeps while she attacks.
    public const float ChaseTo = 0.85f;

    ShipHullHealth? attackOn;
    uint attackLife;
    bool isAttacking;
    float untilChase;

    public ShipHullHealth? AttackTarget => isAttacking ? attackOn.OrNull() : null;

    /// Switched on, it goes for the selected ship, else on with the last one.
    public bool AutoAttack
    {
        get => isAttacking;
        set
        {
            if (!value)
            {
                isAttacking = false;
                attackOn = null;
                return;
            }
            if (Targeting.Selected.OrNull() is { } selected && (selected != attackOn || selected.LifeId != attackLife))
            {
                attackOn = selected;
                attackLife = selected.LifeId;
                Targeting.HoldAttackTarget(selected);
            }
            isAttacking = attackOn;
        }
    }

    /// Ends what she was ordered to keep doing, and the chase that belongs to it. A course that the captain has set himself is kept.
    public void CeaseFire()
    {
        AutoAttack = AutoRepair = false;
        Get<ShipMotor>()?.Selected(0, fresh: true);
    }

    void KeepAttacking(float time)
    {
        if (!attackOn || attackOn.IsSunk || attackOn.LifeId != attackLife || IsSpawned && !attackOn.IsSpawned)
        {
            AutoAttack = false;
            return;
        }
        if (IsMonster(attackOn) ? harpoonCooldown <= 0 : cooldown <= 0)
            TryFire(attackOn);
        if (isAttacking)
            KeepInRange(time);
    }

    void KeepInRange(float time)
    {
        untilChase -= time;
        if (untilChase > 0 || !attackOn || Get<ShipMotor>() is not { } motor || loadout && loadout.IsHeldForRepair)
            return;
        untilChase = ChaseEvery;
        var (gap, reach) = (GapTo(attackOn), ReachFor(attackOn));
        if (gap <= ChaseFrom * reach || !attackOn.IsSpawned)
            return;
        // The motor keeps distances from middle to middle.
        motor.Follow(attackOn.Net, ChaseTo * reach + Math.Max(0, Vector3.Distance(Position, attackOn.Position) - gap));
    }
}
