/*
 * Holds the item catalog to what other code builds on: places that stay, totals that add up and
 * columns that agree with each other. Ids are found by exact spelling, and one that is unknown or
 * empty gives -1. The last test asks about kinds by place alone, also by places outside the table.
 */
using Harrowdeep.Combat;

namespace Harrowdeep.Tests.Game.Combat;

/// <summary>
/// Test classes of one xunit collection do not run side by side. TunablesTests changes catalog rows
/// in place, such as a sail's speed, and the totals read here would shift under it.
/// </summary>
[Collection("Engine")]
public class CatalogTests
{
    /// Peers tell each other an item by its place: a row that moves gives captains other goods than they had.
    [Theory]
    [InlineData("chain", LoadoutCatalog.Chain)]
    [InlineData("repair_kit", LoadoutCatalog.RepairKit)]
    [InlineData("map_gilded", 13)]
    [InlineData("hemp_rope", LoadoutCatalog.HempRope)]
    [InlineData("flare", LoadoutCatalog.Flare)]
    [InlineData("keen_powder", LoadoutCatalog.FirstAction)]
    [InlineData("admin_tortuga_light", LoadoutCatalog.AdminTortugaLight)]
    [InlineData("repair_ammo", LoadoutCatalog.RepairAmmo1)]
    [InlineData("harpoon_copper", LoadoutCatalog.CopperHarpoon)]
    [InlineData("unstoppable", 117)]
    [InlineData("Chain", -1)]
    [InlineData("", -1)]
    public void An_item_keeps_its_place(string id, int place) => Assert.Equal(place, LoadoutCatalog.IndexOf(id));

    [Fact]
    public void The_tables_are_whole()
    {
        // Each of these must be a whole line of the dump, in whatever order. A row added or a
        // price changed on purpose needs its new total here.
        string[] expected =
        [
            "items 118: at start 3815, damage 3389, per 100 605, each 6254, harpoons 4035",
            "cannons 28: price 162750, damage 300, range 2133 to 2145, reload 316.1 to 312",
            "sails 5: price 23550, speed 186",
            "decks 2: gold 34080000, pearls 627000",
            "designs 43: hull 18000, damage 4.03 to 2.6",
            "ranks 30: shares 75.77 %, highest grade at 41230",
            "bonus maps 3: waves 60, experience 72000",
            "cauldron 17: weight 106.8",
            "loot: event ships 16, admirals 9",
        ];
        var dumped = CatalogDump.Text().Split('\n');
        Assert.All(expected, line => Assert.Contains(line, dumped));
        // Each row also carries its own place, so one put in the middle without renumbering the
        // rest fails here.
        Assert.All(LoadoutCatalog.All, (item, place) => Assert.Equal(place, item.Index));
    }

    [Fact]
    public void Rows_follow_from_their_columns()
    {
        Assert.Equal(["admin_tortuga_light"], LoadoutCatalog.All.Where(item => item.Unlimited).Select(item => item.Id));
        Assert.All(LoadoutCatalog.All, item =>
        {
            // This holds both ways: ammunition priced in pearls is elite, and nothing else is. The
            // bonus then follows as 1 or 0.
            Assert.Equal(item.Category == LoadoutCategory.Ammo && item.PriceCurrency == Currency.Pearls, item.Elite);
            Assert.Equal(item.Elite ? 1 : 0, item.ElpBonus);
            // A row without a source passes at any price. One that names a source must be rare and
            // have both prices at zero.
            Assert.True(item.Source == "" || item is { Rare: true, PriceEach: 0, PricePer100: 0 }, $"{item.Id} is rare and for sale");
            if (item.Toggle) Assert.Equal(0, item.Duration);
        });
        Assert.True(LoadoutCatalog.All[30] is { Toggle: true, OnVolley: true, OnHit: false });
    }

    /// <summary>
    /// The 118 rows have places 0 to 117, so -1 and 118 lie just outside. Both are answered with
    /// false instead of an exception, and the -1 of a failed IndexOf can be passed on as it is.
    /// </summary>
    [Theory]
    [InlineData(0, true, true, false)]
    [InlineData(86, true, false, false)]        // repair ammunition is no shot
    [InlineData(4, false, false, true)]
    [InlineData(5, false, false, false)]        // a retired harpoon
    [InlineData(112, false, false, true)]
    [InlineData(-1, false, false, false)]
    [InlineData(118, false, false, false)]
    public void Ammunition_and_harpoons_are_told_apart(int place, bool isAmmo, bool isShot, bool isHarpoon) =>
        Assert.Equal((isAmmo, isShot, isHarpoon), (LoadoutCatalog.IsAmmo(place), LoadoutCatalog.IsShot(place), LoadoutCatalog.IsHarpoon(place)));
}
