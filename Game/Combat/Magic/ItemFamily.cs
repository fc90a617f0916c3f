/*
 * Sorts catalog items into families, whose names also choose the effects: ItemFx plays "cast_"
 * plus the name, and ItemAuras builds "aura_" plus the name. The table lists item ids by family,
 * and byIndex turns it once into an array in catalog order, so that Of needs no search.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Combat.Magic;

/// What an item's magic is about: it gives the colour of whatever the item shows.
public enum ItemFamily
{
    /// <summary>
    /// Has to stay the zero value: for an id that stands in no row, Array.Find returns a default
    /// tuple, and its family is then this one.
    /// </summary>
    None,
    /// <summary>
    /// ItemAuras counts from here to Banner and uses the values as array indices, so they must run
    /// on without gaps.
    /// </summary>
    Damage,
    Defence,
    Speed,
    Wisdom,
    Time,
    Mending,
    Banner,
}

static class ItemFamilies
{
    // csharpier-ignore
    static readonly (ItemFamily Family, string[] Items)[] table =
    [
        (ItemFamily.Damage,  ["gunners_grog", "keen_powder", "scatter_charge", "hawkeye_lens", "red_fury", "reckless_charge",
                              "dragon_powder", "windstorm"]),
        (ItemFamily.Defence, ["iron_plating", "bronze_plates", "coated_plates", "super_plates"]),
        (ItemFamily.Speed,   ["fair_winds", "gale_stone", "tempest_stone", "stormforce", "pumpkin_power"]),
        (ItemFamily.Wisdom,  ["votive_lantern", "lucky_figurehead", "winter_lights", "candle_2"]),
        (ItemFamily.Time,    ["tide_hourglass"]),
        (ItemFamily.Mending, ["repair_kit", "shipwrights_blessing", "menders_draught", "menders_tonic", "menders_elixir",
                              "master_kit", "healers_blessing"]),
        (ItemFamily.Banner,  ["oath_of_brothers", "mercys_banner"]),
    ];

    /// <summary>
    /// Has to stand below the table it reads, since static fields are set in textual order. An id
    /// listed in two rows would get the family of the first.
    /// </summary>
    static readonly ItemFamily[] byIndex =
    [
        .. LoadoutCatalog.All.Select(static entry => Array.Find(table, row => row.Items.Contains(entry.Id)).Family),
    ];

    /// Of a thing by its place in the catalog.
    public static ItemFamily Of(int index) => index >= 0 && index < byIndex.Length ? byIndex[index] : ItemFamily.None;
}
