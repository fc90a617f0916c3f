using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Catalogs;

[Collection("Engine")]
public class RankTests
{
    [Theory]
    [InlineData(2, 25)]
    [InlineData(3, 115)]
    [InlineData(4, 280)]
    [InlineData(5, 528)]
    [InlineData(10, 3142)]
    [InlineData(20, 16263)]
    [InlineData(30, 41230)]
    public void A_grade_needs_renown(int grade, long renown)
    {
        Assert.Equal(renown, RankCatalog.Threshold(grade));
        Assert.Equal(grade, RankCatalog.RankOf(renown));
        Assert.Equal(grade - 1, RankCatalog.RankOf(renown - 1));
    }

    [Theory]
    [InlineData(0, "Deckhand", 0, 1)]
    [InlineData(6, "Gunner's Mate", 1, 1)]
    [InlineData(25, "Vice Admiral", 4, 5)]
    [InlineData(31, "Lord of the Seven Seas", 5, 5)]
    public void A_rank_has_a_name_and_a_medal(int rank, string name, int group, int step)
    {
        Assert.Equal(name, RankCatalog.Name(rank));
        Assert.Equal((group, step), RankCatalog.Medal(rank));
    }

    [Fact]
    public void Every_fifth_grade_is_paid() =>
        Assert.Equal([(20000L, 600L), (0, 0), (120000, 3600)], new[] { 5, 29, 30 }.Select(RankCatalog.RankReward));

    [Fact]
    public void The_ranking_weighs_five_factors()
    {
        var captain = new ProfileData
        {
            xp = 10000,
            renown = 100,
            level = 10,
            loginStreak = 5,
            eventsWeek = 9,
            eventsWeekKey = "2026-W01",
        };
        Assert.Equal((10f, 10.4f, 3f, 1f, 0.5f, 156L), RankCatalog.PirateFormula(captain, "2026-W02"));
        Assert.Equal(19.4f, RankCatalog.PirateFormula(captain, "2026-W01").B);
        captain.scars = 20;
        Assert.Equal(0, RankCatalog.PirateFormula(captain, "2026-W02").Points);
        Assert.Equal(default, RankCatalog.PirateFormula(null, ""));
    }

    [Fact]
    public void Who_came_back_within_two_days_still_scores()
    {
        var captain = new ProfileData { xp = 100000, lastLoginUnix = Clock.Unix - 47 * 3600 };
        Assert.Equal(0.1f, RankCatalog.PirateFormula(captain, "").E);
        captain.lastLoginUnix = Clock.Unix - 49 * 3600;
        Assert.Equal(0, RankCatalog.PirateFormula(captain, "").Points);
    }

    [Fact]
    public void An_operators_rules_overwrite_only_what_they_name()
    {
        using var server = new ServerFolder();
        server.Write("ranking.json", """{ "pvp": 20 }""");
        var rules = RankCatalog.RulesFile.Value;
        Assert.Equal((20, 5, 30f), (rules.pvp, rules.quest, rules.pvpRepeatWindowMinutes));
    }

    [Fact]
    public void Rules_are_saved_or_the_operator_hears_that_they_are_not()
    {
        using var server = new ServerFolder();
        const string spoiled = """{ "pvp": 30, "quest": "many" }""";
        server.Write("ranking.json", spoiled);
        Assert.Equal(10, RankCatalog.RulesFile.Value.pvp);
        Assert.True(RankCatalog.SaveRules());
        Assert.StartsWith("{\n  \"pvp\": 10,\n  \"quest\": 5,", File.ReadAllText(RankCatalog.RulesPath));
        Assert.Equal(spoiled, File.ReadAllText(Assert.Single(Directory.GetFiles(server.Config, "*.unreadable"))));

        server.Block("ranking.json");
        Assert.False(RankCatalog.SaveRules());
        Directory.Delete(RankCatalog.RulesPath, recursive: true);
        Assert.True(RankCatalog.SaveRules());
    }
}
