using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Catalogs;

[Collection("Engine")]
public class EconomyTests
{
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0)]
    [InlineData(2, 800)]
    [InlineData(3, 2986)]
    [InlineData(10, 52018)]
    [InlineData(50, 1301555)]
    public void A_level_needs_experience(int level, long xp)
    {
        Assert.Equal(xp, EconomyCatalog.XpFor(level));
        if (level < 2)
            return;
        Assert.Equal(level, EconomyCatalog.LevelOf(xp));
        Assert.Equal(level - 1, EconomyCatalog.LevelOf(xp - 1));
    }

    [Theory]
    [InlineData(1, 1000)]
    [InlineData(2, 2550)]
    [InlineData(3, 4952)]
    [InlineData(10, 143712)]
    [InlineData(11, 195463)] // from here on the flatter curve counts
    [InlineData(30, 1776915)]
    public void An_elite_level_needs_elite_points(int level, long points)
    {
        Assert.Equal(points, EconomyCatalog.ElpFor(level));
        Assert.Equal(level, EconomyCatalog.EliteLevelOf(points));
        Assert.Equal(level - 1, EconomyCatalog.EliteLevelOf(points - 1));
    }

    [Fact]
    public void No_shot_is_free_for_who_buys_a_single_one() =>
        Assert.All(LoadoutCatalog.All.Where(static shot => shot.PricePer100 > 0), static shot =>
            Assert.True(CaptainProfile.AmmoPrice(shot, 1) > 0, shot.Id)
        );

    [Fact]
    public void Levels_end_at_the_top()
    {
        Assert.Equal(EconomyCatalog.MaxLevel, EconomyCatalog.LevelOf(long.MaxValue));
        Assert.Equal(EconomyCatalog.MaxEliteLevel, EconomyCatalog.EliteLevelOf(long.MaxValue));
    }

    [Theory]
    [InlineData("thunderbolt", -1, 93)]
    [InlineData("thunderbolt", 2, 96)]
    [InlineData("thunderbolt", 99, 102)]
    [InlineData("pdr12", 7, 24)] // can't be upgraded
    public void A_cannon_reaches_further_with_its_upgrades(string id, int level, float range) =>
        Assert.Equal(range, EconomyCatalog.Cannon(id)!.Range(level), 0.001);

    [Fact]
    public void Upgrades_cost_twice_as_much_for_elite_cannons() =>
        Assert.Equal((18, 36), (EconomyCatalog.Cannon("pdr50")!.UpgradeCrystals(3), EconomyCatalog.Cannon("pdr60")!.UpgradeCrystals(3)));

    [Theory]
    [InlineData(2, 2, true, null, false)]
    [InlineData(8, 0, true, null, true)]
    [InlineData(0, 8, true, "All 8 deck berths hold elite decks.", false)]
    [InlineData(-1, 9, true, "All 8 deck berths hold elite decks.", false)]
    [InlineData(5, 3, false, "All 8 deck berths are taken (an elite deck can replace a gold one).", false)]
    [InlineData(5, 2, false, null, false)]
    public void A_deck_needs_a_berth(int gold, int elite, bool buysElite, string? refusal, bool replaces)
    {
        var captain = new ProfileData { goldDecks = gold, eliteDecks = elite };
        Assert.Equal(refusal, EconomyCatalog.DeckBuyCheck(captain, buysElite, out var replacesGold));
        Assert.Equal(replaces, replacesGold);
    }

    [Fact]
    public void Cannons_without_a_slot_are_unmounted_from_the_last_stack_on()
    {
        var captain = new ProfileData { cannons = [Guns(15), Guns(-3), Guns(6), Guns(4)] };
        Assert.Equal(5, EconomyCatalog.TrimEquipped(captain));
        Assert.Equal([15, -3, 5, 0], captain.cannons.Select(stack => stack.equipped));
        Assert.Equal(0, EconomyCatalog.TrimEquipped(captain));

        static CannonStack Guns(int mounted) =>
            new()
            {
                type = "pdr12",
                owned = 20,
                equipped = mounted,
            };
    }

    [Fact]
    public void Decks_elite_levels_and_design_make_the_hull()
    {
        var captain = new ProfileData
        {
            goldDecks = 3,
            eliteDecks = 2,
            eliteLevel = 4,
            activeDesign = "elite_4",
        };
        Assert.Equal(45000 + 4 * 1500 + 3 * 3000 + 2 * 6000 + 100, EconomyCatalog.MaxHp(captain));
        Assert.Equal(20 + 3 * 6 + 2 * 10, EconomyCatalog.CannonSlots(captain));
        captain.activeDesign = "admin_wraith";
        Assert.Equal(DesignCatalog.AdminHull, EconomyCatalog.MaxHp(captain));
    }

    [Theory]
    [InlineData(1, -1, 1)]
    [InlineData(0.75, -1, 1)]
    [InlineData(0.375, -1, 0.85)]
    [InlineData(0, -1, 0.7)]
    [InlineData(0, 0.4, 0.4)]
    public void A_damaged_hull_is_slow(float hull, float slowest, float speed) =>
        Assert.Equal(speed, EconomyCatalog.DamageSpeed(hull, slowest), 0.0001);

    [Fact]
    public void Ships_without_a_kind_are_paid_by_their_name()
    {
        Assert.Equal(
            (400, 2400, 0),
            (EconomyCatalog.SinkXp("PirateHeavy"), EconomyCatalog.SinkGold("PirateHeavy"), EconomyCatalog.SinkPearls("PirateHeavy"))
        );
        Assert.Equal((140, 1800), (EconomyCatalog.SinkXp("Merchant 3"), EconomyCatalog.SinkGold("Merchant 3")));
        Assert.Equal((160, 900), (EconomyCatalog.SinkXp("PirateLight"), EconomyCatalog.SinkGold("PirateLight")));
        var dice = new Dice(1);
        Assert.Equal([2, 3], Enumerable.Range(0, 100).Select(_ => EconomyCatalog.SinkCrystals("PirateHeavy", dice)).Distinct().Order());
    }
}
