/*
 * Chooses an admiral's target anew at each update while she is roused. A lone attacker is simply
 * taken; among several one is drawn and kept until Fire has counted admiralShots down. With none
 * inside the leash, Acquire decides as for other ships.
 */
using Harrowdeep.Combat;

namespace Harrowdeep.Npc;

/// An admiral turns from one attacker to the next, a few shots for each.
public sealed partial class NpcShipCombat
{
    const int LeastShots = 2,
        MostShots = 4;

    readonly List<ShipHullHealth> attackers = [];
    int admiralShots;

    void AdmiralAcquire()
    {
        if (!FindAttackers())
        {
            Acquire();
            return;
        }
        if (attackers.Count == 1)
        {
            if (target != attackers[0])
                admiralShots = 0;
            target = attackers[0];
            return;
        }
        if (target && attackers.Contains(target) && admiralShots > 0)
            return;
        // The list is refilled at each call, so this only bars the same captain twice running; of
        // two or more, one is left to draw.
        if (target)
            attackers.Remove(target);
        target = Dice.Shared.Pick(attackers);
        admiralShots = Dice.Shared.Range(LeastShots, MostShots + 1);
        Log.Info($"{Name} turns on {target.Name} for {admiralShots} shots");
    }

    /// She goes after them further than others would.
    bool FindAttackers()
    {
        NpcShipSpawner.AdmiralAttackers(hull, attackers);
        attackers.RemoveAll(ship => Vector3.Distance(ship.Position, Position) >= LeashRange);
        return attackers.Count > 0;
    }
}
