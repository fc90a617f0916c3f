using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Catalogs;

[Collection("Engine")]
public class LootTests
{
    static readonly DateTime October = new(2026, 10, 5, 0, 0, 0, DateTimeKind.Utc);

    static string Id(int place) => LoadoutCatalog.All[place].Id;

    [Fact]
    public void Every_item_in_the_tables_exists()
    {
        string[] ids =
        [
            .. LootTables.EventItems.Select(item => item.Id),
            .. LootTables.AdmiralItems.Select(item => item.Id),
            .. Enumerable.Range(1, 12).SelectMany(month => LootTables.SeasonAmmo(new DateTime(2026, month, 1))),
        ];
        Assert.All(ids, id => Assert.False(LoadoutCatalog.All[LoadoutCatalog.IndexOf(id)].Retired));
        Assert.All(CauldronCatalog.Rewards.Where(reward => reward.kind == CauldronCatalog.Kind.Item), reward =>
            Assert.True(reward.item >= 0, reward.id)
        );
    }

    [Fact]
    public void A_boarded_event_ship_yields_double()
    {
        var dice = new Dice(7);
        var ammo = Enumerable
            .Range(0, 500)
            .SelectMany(_ => LootTables.EventSink(dice, boarded: true, October))
            .Where(loot => Id(loot.Index) == "pumpkin")
            .ToArray();
        Assert.InRange(ammo.Length, 250, 350);
        Assert.All(ammo, loot => Assert.True(loot.Count is >= 50 and <= 150 && loot.Count % 2 == 0));
    }

    [Fact]
    public void An_admiral_pays_nobody_below_a_tenth_and_draws_nothing()
    {
        var (dice, untouched) = (new Dice(3), new Dice(3));
        Assert.Empty(LootTables.Admiral(dice, 0.09f));
        Assert.Equal(untouched.Next(), dice.Next());
    }

    [Fact]
    public void Retired_and_unknown_items_are_never_loot()
    {
        var loot = new List<(int Index, int Count)>();
        LootTables.Add(loot, "repair_kit", 3);
        LootTables.Add(loot, "no_such_thing", 3);
        LootTables.Add(loot, "lava", 0);
        Assert.Empty(loot);
    }

    [Fact]
    public void The_cauldron_answers_every_flask()
    {
        Assert.Empty(CauldronCatalog.Roll(-1, new Dice(1)));
        var lines = CauldronCatalog.Roll(20000, new Dice(1));
        Assert.Equal(20000, lines.Sum(line => line.count));
        Assert.Equal(lines.Count, lines.Select(line => (line.id, line.target)).Distinct().Count());

        var explosive = lines.Single(line => line.id == "explosive");
        Assert.InRange(explosive.count / 20000.0, 0.12, 0.142);
        Assert.InRange(explosive.amount / explosive.count, 70, 90);
        Assert.Contains(lines, line => line is { label: "Bonus Map Piece: Kraken's Maw", target: "11" });
        Assert.Contains(lines, line => line is { label: "Crew Member: Lookout (days)", target: "lookout_1" });
        Assert.Contains(lines, line => line is { label: "Voodoo Deck: Hexwright (days)", target: "hexwright_1" });
    }

    [Theory]
    [InlineData(89, "1-1", true)]
    [InlineData(91, "1-1", false)]
    [InlineData(10, "2-1", false)]
    [InlineData(89, null, true)]
    public void The_cauldron_is_used_beside_its_pier(float away, string? map, bool isThere) =>
        Assert.Equal(isThere, CauldronCatalog.InHaven(CauldronCatalog.HavenCentre + new Vector3(away, 50, 0), map));

    [Fact]
    public void Map_pieces_add_up_to_charts()
    {
        var captain = new ProfileData();
        var frozen = BonusMaps.ById("map_frozen")!;
        Assert.Equal(0, BonusMaps.AddPieces(captain, frozen, 6));
        Assert.Equal(2, BonusMaps.AddPieces(captain, frozen, 11));
        Assert.Equal(1, BonusMaps.PiecesHeld(captain, frozen));
        Assert.Equal(0, BonusMaps.AddPieces(captain, frozen, -4));
        Assert.Equal(1, BonusMaps.PiecesHeld(captain, frozen));
    }

    [Fact]
    public void Waves_grow_and_end_with_the_boss()
    {
        var (kraken, gilded) = (BonusMaps.ByItem(11)!, BonusMaps.ByItem(13)!);
        Assert.Equal(["maw_cutter", "maw_cutter"], BonusMaps.WaveShips(kraken, 0, new Dice(1)));
        Assert.Equal([.. Enumerable.Repeat("maw_reaver", 5), "maw_leviathan"], BonusMaps.WaveShips(kraken, 9, new Dice(1)));
        Assert.Equal(8, BonusMaps.WaveShips(gilded, 29, new Dice(1)).Count);
        Assert.Equal(320, BonusMaps.HullFor(100, 0), 0.01);
        Assert.Equal(3920, BonusMaps.HullFor(2000, 29), 0.01);
    }

    [Fact]
    public void Waves_pay_by_tier_and_the_whole_map_pays_a_prize()
    {
        var gilded = BonusMaps.ById("map_gilded")!;
        var pay = BonusMaps.WavePay(gilded, 0);
        Assert.Equal((9000, 30, 1400), (pay.Gold, pay.Pearls, pay.Xp));
        Assert.Equal([("keen_powder", 30), ("bronze_plates", 15)], pay.Items);
        Assert.Contains(("harpoon_steel", 3), BonusMaps.WavePay(gilded, 1).Items);

        var uneven = new BonusMaps.Def { Waves = 7, TotalXp = 1000 };
        Assert.Equal(1000, Enumerable.Range(0, 7).Sum(wave => BonusMaps.WaveXp(uneven, wave)));

        var whole = BonusMaps.CompletionPay(BonusMaps.ById("map_kraken")!, new Dice(1));
        Assert.Equal((150000, 1000, 0, 4), (whole.Gold, whole.Pearls, whole.Xp, whole.Items.Count));
        var (id, count) = whole.Items[^1];
        Assert.Equal($"{count} x {LoadoutCatalog.All[LoadoutCatalog.IndexOf(id)].Name}", whole.Prize);
    }
}
