using Harrowdeep.Catalogs;

namespace Harrowdeep.Tests.Game.Catalogs;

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

    /// A change that is meant goes into Tables.txt too.
    [Fact]
    public void Every_row_of_the_tables_is_as_it_was_written_down()
    {
        var (written, now) = (File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "Tables.txt")), Tables.Rows());
        string[] differences = [.. written.Except(now).Select(row => "- " + row), .. now.Except(written).Select(row => "+ " + row)];
        Assert.True(differences.Length == 0, "Tables.txt:\n" + string.Join('\n', differences.Order(StringComparer.Ordinal)));
        Assert.Equal(written, now);
        Assert.All(LoadoutCatalog.All, (item, place) => Assert.Equal(place, item.Index));
    }

    [Fact]
    public void Rows_follow_from_their_columns()
    {
        Assert.Equal(["admin_tortuga_light"], LoadoutCatalog.All.Where(item => item.Unlimited).Select(item => item.Id));
        Assert.All(LoadoutCatalog.All, item =>
        {
            Assert.Equal(item.Category == LoadoutCategory.Ammo && item.PriceCurrency == Currency.Pearls, item.Elite);
            Assert.Equal(item.Elite ? 1 : 0, item.ElpBonus);
            Assert.True(item.Source == "" || item is { Rare: true, PriceEach: 0, PricePer100: 0 }, $"{item.Id} is rare and for sale");
            if (item.Toggle)
                Assert.Equal(0, item.Duration);
        });
        Assert.True(LoadoutCatalog.All[30] is { Toggle: true, OnVolley: true, OnHit: false });
    }

    [Theory]
    [InlineData(0, true, true, false)]
    [InlineData(86, true, false, false)] // repair ammunition is no shot
    [InlineData(4, false, false, true)]
    [InlineData(5, false, false, false)] // a retired harpoon
    [InlineData(112, false, false, true)]
    [InlineData(-1, false, false, false)]
    [InlineData(118, false, false, false)]
    public void Ammunition_and_harpoons_are_told_apart(int place, bool isAmmo, bool isShot, bool isHarpoon) =>
        Assert.Equal(
            (isAmmo, isShot, isHarpoon),
            (LoadoutCatalog.IsAmmo(place), LoadoutCatalog.IsShot(place), LoadoutCatalog.IsHarpoon(place))
        );
}
