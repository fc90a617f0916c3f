namespace Harrowdeep.Catalogs;

/// One type of cannon. Names ending in 0 hold a number at upgrade level 0, those ending in 1 at MaxLevel.
public sealed class CannonDef
{
    public string Id = "";
    public string Name = "";
    public string Description = "";
    public string Icon = "";
    public Currency Currency;
    public long Price;
    public float Hit; // chance of one ball
    public float Range0,
        Range1;
    public float Reload0,
        Reload1;
    public float BaseDamage; // of one ball, before ammunition
    public float Crit0,
        Crit1;
    public float CritDmg0,
        CritDmg1;
    public float EliteBonus0,
        EliteBonus1; // damage added with elite ammunition
    public float Elp0,
        Elp1; // elite points of a hit with elite ammunition
    public float XpPerShot;
    public float ElpPerShot;
    public float GoldBonus; // damage added with gold ammunition
    public float EliteAmmoPct0,
        EliteAmmoPct1;
    public float VsNpcPct0,
        VsNpcPct1;
    public float VsPlayerPct0,
        VsPlayerPct1;
    public float AnyBonus0,
        AnyBonus1; // damage added with any ammunition
    public bool NotSold;
    public bool Repair; // mends a fellow captain's ship
    public float Heal0,
        Heal1;
    public string Source = ""; // where a cannon that isn't sold comes from
    public int MaxLevel;
    public string Fx = "";

    public bool Elite => Currency != Currency.Gold;

    /// How far along its upgrades a level is, from 0 to 1.
    public float K(int lvl) => MaxLevel <= 0 ? 0 : Math.Clamp((float)lvl / MaxLevel, 0, 1);

    public float Range(int lvl) => At(lvl, Range0, Range1);

    public float Reload(int lvl) => At(lvl, Reload0, Reload1);

    public float Crit(int lvl) => At(lvl, Crit0, Crit1);

    public float CritDamage(int lvl) => At(lvl, CritDmg0, CritDmg1);

    public float EliteBonus(int lvl) => At(lvl, EliteBonus0, EliteBonus1);

    public float Elp(int lvl) => At(lvl, Elp0, Elp1);

    public float EliteAmmoPct(int lvl) => At(lvl, EliteAmmoPct0, EliteAmmoPct1);

    public float VsNpcPct(int lvl) => At(lvl, VsNpcPct0, VsNpcPct1);

    public float VsPlayerPct(int lvl) => At(lvl, VsPlayerPct0, VsPlayerPct1);

    public float AnyBonus(int lvl) => At(lvl, AnyBonus0, AnyBonus1);

    public float Heal(int lvl) => At(lvl, Heal0, Heal1);

    /// Of one ball that hits, before what its target and luck add.
    public float Damage(int lvl, LoadoutEntry shot) =>
        (BaseDamage + shot.Damage + (shot.Elite ? EliteBonus(lvl) : GoldBonus) + AnyBonus(lvl)) * (shot.Elite ? 1 + EliteAmmoPct(lvl) : 1);

    /// What one gun deals or mends in a broadside.
    public float Strength(int lvl, LoadoutEntry shot) => Repair ? Heal(lvl) : Hit * Damage(lvl, shot) * (1 + Crit(lvl) * CritDamage(lvl));

    public long UpgradeCrystals(int toLevel) => 6L * toLevel * (Elite ? 2 : 1);

    float At(int lvl, float from, float to) => from + (to - from) * K(lvl);
}
