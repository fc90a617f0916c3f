/*
 * Supplies the catalog rows for bonus map charts and for materials, which Build joins with the
 * other row lists and sorts by index. The leading number of a row, not its position here, decides
 * where it lands, so lion_key can follow hemp_rope although it jumps from 22 to 113. Build logs an
 * error when a number is doubled or leaves a gap, which is why the retired planks and sailcloth
 * still hold 18 and 19. It also marks the three charts Rare, because their Source is filled.
 */
using static Harrowdeep.Catalogs.Currency;
using static Harrowdeep.Catalogs.LoadoutCategory;

namespace Harrowdeep.Catalogs;

public static partial class LoadoutCatalog
{
    /// <summary>
    /// A member of the class is found before names brought in by using directives, so the bare
    /// Material in the rows resolves to the category. The other categories need no such constant
    /// and come from the static import.
    /// </summary>
    const LoadoutCategory Material = LoadoutCategory.Material; // the engine's materials are another thing

    /// Charts of bonus maps, and materials.
    // csharpier-ignore
    static LoadoutEntry[] Goods() =>
    [
        //   place, category, id, name, icon, count at the start, cooldown, duration, currency, price
        new( 11, BonusMap, "map_kraken",    "Kraken's Maw",  "map_red",        0, 0, 0, Gold,     0,
            "Bonus map: your own boiling sea of volcanic isles. 10 waves of Maw ships, the Maw Leviathan in the last. " +
            "Every wave pays; the last pays a prize. Progress is kept.") { Source = "Cauldron of Aruba" },
        new( 12, BonusMap, "map_frozen",    "Frozen Armada", "map_blue",       0, 0, 0, Gold,     0,
            "Bonus map: your own frozen sea among the icebergs. 20 waves of the Frozen Armada, the Rimewing in the last. " +
            "Every wave pays; the last pays a prize. Progress is kept.") { Source = "Cauldron of Aruba" },
        new( 13, BonusMap, "map_gilded",    "Gilded Atoll",  "map_yellow",     0, 0, 0, Gold,     0,
            "Bonus map: your own golden atoll. 30 waves of the treasure fleet, the Gilded Behemoth in the last. " +
            "Every wave pays; the last pays a prize. Progress is kept.") { Source = "Cauldron of Aruba" },
        new( 18, Material, "oak_planks",    "Oak Planks",    "mat_planks",    24, 0, 0, Gold,     0,
            "Hull timber. Repairs use 2.") { Retired = true },
        new( 19, Material, "sailcloth",     "Sailcloth",     "mat_sailcloth", 16, 0, 0, Gold,     0,
            "Canvas for torn sails. Repairs use 1.") { Retired = true },
        new( 20, Material, "iron_fittings", "Iron Fittings", "mat_iron",      12, 0, 0, Gold,     0,
            "Nails, bolts and brackets."),
        new( 21, Material, "gunpowder",     "Gunpowder",     "mat_gunpowder", 30, 0, 0, Gold,     0,
            "Black powder for rockets and kegs."),
        new( 22, Material, "hemp_rope",     "Hemp Rope",     "mat_rope",      20, 0, 0, Gold,     0,
            "Rigging and boarding lines."),
        new(113, Material, "lion_key",      "Lion Key",      "act_lion_key",   0, 0, 0, Pearls, 150,
            "Opens one Lion Chest. Sold on Jolly Roger Day only (50 a day); Lion Keys stay yours for every Jolly Roger Day."),
    ];
}
