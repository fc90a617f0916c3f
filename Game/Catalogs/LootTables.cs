/*
 * Rolls the item loot for event ships, boardings and admirals. EventSink, Boarding and Admiral
 * each start an empty list, draw from the Dice they are given and append through Add, which turns
 * an item's string id into its catalog index. The tables hold ids, not indices, so a misspelt id
 * raises no error and simply yields nothing. Callers must expect an empty list, and nothing is
 * kept between calls.
 */
namespace Harrowdeep.Catalogs;

/// What event ships, boarded ships and admirals yield besides gold: pairs of an item's place in the catalog and a count.
public static class LootTables
{
    // csharpier-ignore
    public static readonly (string Id, int Min, int Max)[] EventItems =
    [
        ("fog_pot",          1,  1),
        ("seeker_mine",      1,  2),
        ("hunters_mark",     1,  1),
        ("healers_blessing", 1,  1),
        ("menders_elixir",   1,  1),
        ("reckless_charge",  1,  1),
        ("red_fury",         1,  1),
        ("dragon_powder",   10, 30),
        ("coated_plates",   10, 30),
        ("stormforce",       1,  2),
        ("pumpkin_power",    1,  2),
        ("winter_lights",    1,  2),
        ("candle_2",         1,  3),
        ("keen_powder",     10, 30),
        ("bronze_plates",   10, 30),
        ("dragonfire",       1,  2),
    ];

    // csharpier-ignore
    public static readonly (string Id, int Min, int Max)[] AdmiralItems =
    [
        ("tide_hourglass",   1,   1),
        ("master_kit",       1,   1),
        ("menders_elixir",   1,   2),
        ("healers_blessing", 1,   2),
        ("fog_pot",          1,   2),
        ("dragonfire",       2,   4),
        ("lionsfire",        2,   4),
        ("lava",            50, 150),
        ("winter_lights",    2,   4),
    ];

    /// The month's ammunition. An id listed twice comes twice as often.
    // csharpier-ignore
    public static string[] SeasonAmmo(DateTime utc) => utc.Month switch
    {
        12 or 1 => ["snow"],
        2       => ["heartbreaker", "snow"],
        6 or 7  => ["soccer", "soccer", "upgraded_soccer"],
        10      => ["pumpkin"],
        _       => ["voodoo", "voodoo_blast", "voodoo_doom", "soul_eater", "rift", "scrap"],
    };

    /// <summary>
    /// Makes two independent rolls, so a sinking can yield season ammunition, a table item, both or
    /// neither. With chances of 0.6 and 0.25, both succeed in 15 % of cases and neither in 30 %.
    /// The month of utc selects the ammunition.
    /// </summary>
    public static List<(int Index, int Count)> EventSink(Dice dice, bool boarded, DateTime utc)
    {
        var loot = new List<(int, int)>();
        // Boarding doubles the counts, not the chances: an ammunition roll of 40 becomes 80.
        var times = boarded ? 2 : 1;
        if (dice.Chance(0.6))
            Add(loot, dice.Pick(SeasonAmmo(utc)), dice.Range(25, 76) * times);
        if (dice.Chance(0.25))
            AddOneOf(EventItems, loot, dice, times);
        return loot;
    }

    public static List<(int Index, int Count)> Boarding(Dice dice)
    {
        var loot = new List<(int, int)>();
        // One draw serves both tests, so the two prizes exclude each other. Below 0.08 gives
        // lionsfire, from 0.08 up to 0.13 gives coated_plates (a band of 0.05), and anything
        // higher gives nothing.
        var draw = dice.Unit();
        if (draw < 0.08)
            Add(loot, "lionsfire", dice.Range(1, 4));
        else if (draw < 0.13)
            Add(loot, "coated_plates", dice.Range(5, 11));
        return loot;
    }

    /// Only for a captain who did a tenth of the damage.
    public static List<(int Index, int Count)> Admiral(Dice dice, float share)
    {
        // The list is returned empty when the share is too small or the roll fails. The share is a
        // fraction, so 0.1 is a tenth and just qualifies; below that the && stops before the dice
        // are used.
        var loot = new List<(int, int)>();
        if (share >= 0.1f && dice.Chance(0.5))
            AddOneOf(AdmiralItems, loot, dice, 1);
        return loot;
    }

    /// Unknown and retired items add nothing.
    public static void Add(List<(int Index, int Count)> list, string id, int n)
    {
        // An unknown id gives -1, which the test below must catch before it indexes All. Counts of
        // zero or less are dropped as well. An id already in the list gets a second pair, not a
        // larger count.
        var index = LoadoutCatalog.IndexOf(id);
        if (n > 0 && index >= 0 && !LoadoutCatalog.All[index].Retired)
            list.Add((index, n));
    }

    static void AddOneOf((string Id, int Min, int Max)[] items, List<(int, int)> loot, Dice dice, int times)
    {
        // The row is picked before Add checks it, so a row whose item is unknown or retired uses
        // up the pick and yields nothing; no other row is tried.
        var (id, min, max) = dice.Pick(items);
        // The + 1 treats the upper bound of Range as exclusive, so that Max itself can come up.
        // For dragon_powder, 10 to 30 becomes Range(10, 31), and with times at 2 the counts are
        // even numbers from 20 to 60.
        Add(loot, id, dice.Range(min, max + 1) * times);
    }
}
