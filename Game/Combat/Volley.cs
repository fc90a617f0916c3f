using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Combat;

/// One broadside as it is worked out: the guns that reach fire one by one, as long as there is shot.
public struct Volley
{
    /// Some guns always miss.
    public const float SurestHit = 0.98f;

    /// Everything about the shot that isn't the gun.
    // csharpier-ignore-start
    public required LoadoutEntry Ammo;
    public required float Gap;              // from hull to hull
    public required long Shots;             // left in the hold
    public float RangeBonus;                // metres, from the crew
    public float RangeFactor;
    public float HitBonus, CritChanceBonus, CritDamageBonus;
    public float DamageScale;
    public bool IsAtPlayer;
    // csharpier-ignore-end

    public int Fired,
        Hits,
        Crits;
    public float Damage,
        BestHit;
    public float Xp,
        ElitePoints;

    /// The server grants a little more than the client counts on.
    public const float Tolerance = 1.05f;

    public void Fire(List<CannonStack> guns, Dice dice)
    {
        foreach (var stack in guns)
        {
            if (stack.equipped < 1 || EconomyCatalog.Cannon(stack.type) is not { Repair: false } gun)
                continue;
            if (Gap > RangeFactor * (RangeBonus + gun.Range(stack.level)) * Tolerance)
                continue;
            for (var i = 0; i < stack.equipped && Fired < Shots; i++)
                Shoot(gun, stack.level, dice);
        }
    }

    void Shoot(CannonDef gun, int level, Dice dice)
    {
        Fired++;
        Xp += gun.XpPerShot;
        ElitePoints += gun.ElpPerShot;
        if (dice.Unit() > Math.Min(HitBonus + gun.Hit, SurestHit))
            return;
        Hits++;
        var damage = gun.Damage(level, Ammo);
        damage *= (1 + (IsAtPlayer ? gun.VsPlayerPct(level) : gun.VsNpcPct(level))) * DamageScale * dice.Range(0.9f, 1.1f);
        if (dice.Unit() < CritChanceBonus + gun.Crit(level))
        {
            Crits++;
            damage *= CritDamageBonus + 1 + gun.CritDamage(level);
        }
        BestHit = Math.Max(BestHit, damage);
        Damage += damage;
        if (Ammo.Elite)
            ElitePoints += gun.Elp(level) * (1 + Ammo.ElpBonus);
    }
}
