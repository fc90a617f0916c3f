/*
 * Follows one wreck from her first damage to her prize. Hurt records who hits her; Pay, at her
 * sinking, has the holiday book a successor and then rewards the last hitter by way of Search.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Events.Hunts;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events.Jolly;

/// A wreck afloat. Whoever harpoons her down keeps what she had aboard.
sealed class Shipwreck(JollyRogerDay day, SeaWorld.Region waters) : Commission
{
    const string From = "Shipwreck";

    readonly DamageTally tally = new();

    public override void Hurt(ShipHullHealth ship, ulong attacker, float done) => tally.Add(attacker, done);

    public override void Pay(ShipHullHealth sunk)
    {
        // Comes before the early return, so another wreck is booked even if the last hitter is not
        // present.
        day.Lose(sunk, waters);
        if (Bounty.Present(tally.LastHit) is not { Ship: var captain })
            return;
        Search(captain!, Dice.Shared);
        captain!.ServerQuestEvent("wreck", 1);
    }

    /// Never empty.
    static void Search(CaptainProfile captain, Dice dice)
    {
        var isEmpty = true;
        if (Finds(0.6))
            Item("flare", dice.Range(50, 151));
        if (Finds(0.4))
            captain.ServerGrantCrystals(dice.Range(20, 61), JollyRogerDay.EventId, From);
        if (Finds(0.35))
            Item("scatter_charge", dice.Range(3, 9));
        if (Finds(0.08))
            Item(LionChests.Id, 1);
        // Reached with isEmpty still true when all four draws fail: 0.6 × 0.4 × 0.65 × 0.92
        // missing chances would be wrong; it is 0.4 × 0.6 × 0.65 × 0.92, about 14 in 100.
        if (isEmpty)
            Item("flare", dice.Range(50, 101));

        bool Finds(double chance)
        {
            var found = dice.Chance(chance);
            // One success turns isEmpty false for good; later failures can't set it back.
            isEmpty &= !found;
            return found;
        }

        void Item(string id, int count) => captain.ServerGrantItem(id, count, JollyRogerDay.EventId, From);
    }
}
