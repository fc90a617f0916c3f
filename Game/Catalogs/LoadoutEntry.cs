namespace Harrowdeep.Catalogs;

/// One kind of thing a ship can carry. Operators may tune its numbers while the server runs: read them at each use.
public sealed class LoadoutEntry
{
    public int Index; // its place in the catalog, known to every peer
    public string Id = ""; // its name in stored profiles
    public LoadoutCategory Category;
    public string Name = "";
    public string Description = "";
    public string Icon = "";
    public int StartCount; // aboard a new captain's ship
    public bool Unlimited;
    public bool Locked; // shown, but not yet usable
    public bool Retired; // holds its place only
    public float Cooldown;
    public float Duration; // 0: acts at once, or is switched on and off

    // Ammunition.
    public float Damage; // added to the cannon's own
    public bool Elite;
    public long PricePer100;
    public Currency PriceCurrency;
    public string Fx = "";
    public float ElpBonus; // 1: twice the elite points
    public float DotDamage; // each tick of damage over time
    public int DotTicks;
    public float DotInterval;
    public float FreezeChance;
    public bool Burns;
    public bool Rare; // not for sale
    public string Source = ""; // where a rare thing comes from
    public float CritBonus;
    public float ReloadAdd;
    public float ReloadPct; // a fraction of the base reload, added before ReloadAdd
    public float RepairAmmo; // above 0: for repair cannons; a factor on the hull each ball mends
    public float HarpoonDamage;
    public bool LionChest;

    // How it is used.
    public ActionTarget Target;
    public string Group = ""; // things of one group share their cooldown
    public bool Toggle;
    public bool OnVolley; // a charge for each broadside
    public bool OnHit; // a charge for each hit taken
    public int MaxStack = 1;
    public long PriceEach;

    // While it is active.
    public float HitBonus;
    public float CritChance;
    public float CritDamage;
    public float RangeMul = 1;
    public float DamageMul = 1;
    public float TakenMul = 1;
    public float SpeedMul = 1;
    public float XpMul = 1;
    public float RepairMul = 1;
    public float ElpMul = 1;
    public float VpMul = 1; // voodoo shield

    // At once.
    public float HealFraction;
    public float HealFlat;
    public float VpHeal;
    public bool VpFull;
    public float PactVpToHp; // shield turned into hull, at most this much
    public float PactHpToVp;
    public bool FullRepair;
    public bool AdminOnly;
    public bool Stealth;
    public float TeleportDelay;
    public bool ResetCooldowns;

    // On the target.
    public float RocketDamage;
    public float Range = 85;
    public float MineDamage; // shared among the ships within MineRadius
    public float MineRadius;
    public float TargetSlow = 1;
    public float TargetReloadMul = 1;
    public float TargetTakenMul = 1;
    public bool TargetStun;

    public LoadoutEntry() { }

    internal LoadoutEntry(
        int index,
        LoadoutCategory category,
        string id,
        string name,
        string icon,
        int start,
        float cooldown,
        float duration,
        Currency currency,
        long price,
        string description
    )
    {
        Index = index;
        Category = category;
        Id = id;
        Name = name;
        Icon = icon;
        StartCount = start;
        Cooldown = cooldown;
        Duration = duration;
        PriceCurrency = currency;
        PriceEach = price;
        Description = description;
    }

    /// Ammunition. What costs pearls is elite and doubles the elite points.
    internal LoadoutEntry(
        int index,
        string id,
        string name,
        string fx,
        float damage,
        Currency currency,
        long per100,
        int start,
        string description
    )
        : this(index, LoadoutCategory.Ammo, id, name, "ammo_" + id, start, 0, 0, currency, 0, description)
    {
        (Fx, Damage, PricePer100) = (fx, damage, per100);
        if (currency == Currency.Gold)
            return;
        Elite = true;
        ElpBonus = 1;
        Description += " Elite points +100 %.";
    }
}
