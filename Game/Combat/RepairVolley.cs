/*
 * Rolls the shots of a captain's mounted repair guns and adds up what they mend. The caller sets
 * Ammo, Gap and Shots, calls Fire once, then reads the totals from the same struct, since a copy
 * made earlier doesn't see them.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Combat;

/// One broadside of the repair cannons as it is worked out.
public struct RepairVolley
{
    public required LoadoutEntry Ammo;
    public required float Gap;
    public required long Shots;
    public float RangeBonus;

    public int Fired,
        Hits;
    public float Mended,
        ElitePoints;

    public void Fire(List<CannonStack> guns, Dice dice)
    {
        foreach (var stack in guns)
        {
            if (stack.equipped < 1 || EconomyCatalog.Cannon(stack.type) is not { Repair: true } gun)
                continue;
            if (Gap > (RangeBonus + gun.Range(stack.level)) * Volley.Tolerance)
                continue;
            // Shots is shared by all stacks: with 5 left, stacks of 3 and 4 guns fire 3 and 2.
            for (var i = 0; i < stack.equipped && Fired < Shots; i++)
            {
                // Counted before the roll, so a miss uses up a shot too.
                Fired++;
                if (dice.Unit() > Math.Min(gun.Hit, Volley.SurestHit))
                    continue;
                Hits++;
                Mended += gun.Heal(stack.level) * EconomyCatalog.RepairHealScale * Ammo.RepairAmmo * dice.Range(0.9f, 1.1f);
                if (Ammo.Elite)
                    ElitePoints += gun.Elp(stack.level) * (1 + Ammo.ElpBonus);
            }
        }
    }
}
