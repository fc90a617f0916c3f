namespace Harrowdeep.Catalogs;

/// Everything a ship can carry besides her cannons and sails. A thing's place in the table is its name on the network:
/// rows are never reordered or removed, only retired.
public static partial class LoadoutCatalog
{
    public const int Chain = 0,
        Stone = 1,
        Splinter = 2,
        Fire = 3;
    public const int RepairKit = 7,
        SpiritTonic = 8,
        PowderRocket = 9,
        FireRocket = 10;
    public const int GunnersGrog = 14,
        IronPlating = 15,
        FairWinds = 16,
        ShipwrightsBlessing = 17;
    public const int OakPlanks = 18,
        Sailcloth = 19,
        IronFittings = 20,
        Gunpowder = 21,
        HempRope = 22;
    public const int Hollow = 23,
        BurningIce = 24,
        Confetti = 25,
        Explosive = 26,
        Flare = 27;
    public const int FirstAction = 30;
    public const int MendersElixir = 43,
        MasterKit = 44;
    public const int ThunderRocket = 45,
        FrostRocket = 46,
        SeekerMine = 48,
        Lionsfire = 92,
        Dragonfire = 93;
    public const int TortugaLight = 53,
        TeleportCompass = 54,
        AdminTortugaLight = 55;
    public const int RepairAmmo1 = 86,
        RepairAmmo2 = 87,
        CopperHarpoon = 107;

    public const int RepairPlanks = 2,
        RepairCloth = 1;
    public const int BoardRope = 1; // hemp rope for each attempt

    /// When the loaded ammunition runs out, the first of these in stock is loaded.
    public static readonly int[] GoldAmmo = [Chain, Stone, Splinter, Fire, Hollow];

    // Operators may tune these while the server runs.
    public static float RepairSeconds = 6; // without effect
    public static float RepairFraction = 0.08f; // without effect
    public static float RepairKitFraction = 0.04f;
    public static float BlessingFractionPerSecond = 0.0025f;
    public static float PassiveRepairFraction = 0.015f; // of the whole hull, a second
    public static float PassiveRepairCalm = 6; // without effect
    public static float BoardRange = 26;
    public static float BoardMaxHull = 0.4f;
    public static float BoardCooldown = 15;
    public static float BoardCooldownPlayer = 60;
    public static float BoardBaseBonus = 10;
    public static float BoardMinChance = 0.15f;
    public static float BoardMaxChance = 0.9f;
    public static float BoardPlayerLoot = 0.02f; // of the boarded captain's gold
    public static long BoardPlayerLootCap = 50000;
    public static float RocketRange = 85;
    public static float HarpoonRange = 30;
    public static float HarpoonReload = 6;

    public static readonly LoadoutEntry[] All = Build();

    /// -1 when nothing has this id.
    public static int IndexOf(string? id)
    {
        for (var i = 0; i < All.Length; i++)
            if (All[i].Id == id)
                return i;
        return -1;
    }

    public static bool IsAmmo(int i) => Has(i, LoadoutCategory.Ammo);

    public static bool IsShot(int i) => IsAmmo(i) && All[i].RepairAmmo <= 0;

    public static bool IsHarpoon(int i) => Has(i, LoadoutCategory.Harpoon) && All[i] is { HarpoonDamage: > 0, Retired: false };

    static bool Has(int i, LoadoutCategory category) => i >= 0 && i < All.Length && All[i].Category == category;

    static LoadoutEntry[] Build()
    {
        LoadoutEntry[] rows = [.. Ammunition(), .. Harpoons(), .. Items(), .. Buffs(), .. Goods()];
        Array.Sort(rows, (a, b) => a.Index.CompareTo(b.Index));
        for (var p = 0; p < rows.Length; p++)
        {
            var row = rows[p];
            row.Toggle = row.OnVolley || row.OnHit;
            row.Rare |= row.Source != "";
            if (row.Index != p)
                Log.Error($"LoadoutCatalog: {row.Id} has index {row.Index} at position {p}");
        }
        return rows;
    }
}
