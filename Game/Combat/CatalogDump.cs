/*
 * Boils the game's catalogs down to a few lines of counts and totals that can be compared between
 * two programs. RunIfAsked looks for the option on the command line, prints what Text returns and
 * quits; without the option it does nothing. Text only reads the catalogs, so it can be called at
 * other times too.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Combat;

/// Counts and sums of every catalog, for an operator who wants to know whether two programs hold the same tables.
public static class CatalogDump
{
    public const string Option = "--catalog-dump";

    /// Prints the dump and ends the program when the command line asks for it.
    public static bool RunIfAsked()
    {
        // The answer tells the caller whether the program is ending, so that it needn't go on
        // starting up.
        if (!CommandLine.Has(Option))
            return false;
        Console.WriteLine(Text());
        App.Quit();
        return true;
    }

    public static string Text()
    {
        var items = LoadoutCatalog.All;
        var cannons = EconomyCatalog.Cannons;
        var sails = EconomyCatalog.Sails;
        var designs = DesignCatalog.All;
        var crew = CrewCatalog.All;
        // A differing line names the catalog to look at, but not the row. Fractions are rounded
        // for print, mostly to two places, so 12.344 and 12.341 both read 12.34. The number of
        // decks is written out by hand and doesn't follow the catalog.
        string[] lines =
        [
            $"items {items.Length}: at start {items.Sum(i => i.StartCount)}, damage {items.Sum(i => i.Damage):0.##}, "
                + $"per 100 {items.Sum(i => i.PricePer100)}, each {items.Sum(i => i.PriceEach)}, harpoons {items.Sum(i => i.HarpoonDamage):0.##}",
            $"cannons {cannons.Length}: price {cannons.Sum(c => c.Price)}, damage {cannons.Sum(c => c.BaseDamage):0.##}, "
                + $"range {cannons.Sum(c => c.Range0):0.##} to {cannons.Sum(c => c.Range1):0.##}, "
                + $"reload {cannons.Sum(c => c.Reload0):0.##} to {cannons.Sum(c => c.Reload1):0.##}",
            $"sails {sails.Length}: price {sails.Sum(s => s.Price)}, speed {sails.Sum(s => s.Speed)}",
            $"decks 2: gold {EconomyCatalog.GoldDeck.Costs.Sum()}, pearls {EconomyCatalog.EliteDeck.Costs.Sum()}",
            $"designs {designs.Length}: hull {designs.Sum(d => d.Hp):0.##}, damage {designs.Sum(d => d.Dmg0):0.###} to {designs.Sum(d => d.Dmg1):0.###}",
            $"ranks {RankCatalog.MaxRank}: shares {RankCatalog.SharePct.Sum():0.##} %, highest grade at {RankCatalog.Threshold(RankCatalog.MaxRank)}",
            $"crew {crew.Count}: members {crew.Select(c => c.key).Distinct().Count()}, gold {crew.Sum(c => c.priceGold)}, pearls {crew.Sum(c => c.pricePearls)}",
            $"bonus maps {BonusMaps.All.Length}: waves {BonusMaps.All.Sum(m => m.Waves)}, experience {BonusMaps.All.Sum(m => m.TotalXp)}",
            $"cauldron {CauldronCatalog.Rewards.Length}: weight {CauldronCatalog.Rewards.Sum(r => r.weight):0.##}",
            $"loot: event ships {LootTables.EventItems.Length}, admirals {LootTables.AdmiralItems.Length}",
        ];
        // A plain line feed on all platforms keeps the returned text the same wherever it is made.
        return string.Join('\n', lines);
    }
}
