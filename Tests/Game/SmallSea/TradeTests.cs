/*
 * Sends shop, cauldron and crew orders to a sea server in the test's own process and checks purse,
 * hold and notices against the harbour office's ledger. xUnit makes a new instance for each test,
 * so each one gets its own sea and closes it in Dispose. Shop orders go through Orders into
 * ShopServerRpc, and their effect is then read from the captain's live record. What the office has
 * stored or booked arrives later, so it is waited for with Until. Booked adds up the ledger's
 * changes by means of the Change pattern, which lets a test compare the books with a purse.
 */
using System.Text.RegularExpressions;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Tests.Game;

/// What captains buy and mount through the sea server, and that the books agree with their purses.
[Collection("Engine")]
public sealed partial class TradeTests : IDisposable
{
    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    /// <summary>
    /// Tests read the purse right after this returns, so they rely on Calls running the frames that
    /// the order needs. A test that wants orders to pile up calls ShopServerRpc itself with frames:
    /// 0.
    /// </summary>
    static void Orders(CaptainAtSea captain, ShopOp op, string id, int level = 0, int amount = 1) =>
        captain.Calls<CaptainProfile>(profile => profile.ShopServerRpc((byte)op, id, level, amount));

    [Fact]
    public void The_ledger_tells_every_coin_that_left_or_reached_the_purse()
    {
        // The crystals go into the stored document before she signs in and the purse is noted
        // afterwards, so they are no part of the difference that the ledger must explain.
        var anna = sea.Ship("Anna", static stored => stored.crystals = 500);
        var before = (anna.Record.Profile.gold, anna.Record.Profile.pearls, anna.Record.Profile.crystals);
        (ShopOp Op, string Id, int Level, int Amount)[] day =
        [
            (ShopOp.BuyCannon, "pdr24", 0, 10),
            (ShopOp.UnequipAll, "", 0, 1),
            (ShopOp.Equip, "pdr24", 0, 10),
            (ShopOp.Upgrade, "pdr24", 0, 2),
            (ShopOp.BuyAmmoShots, "hollow", 0, 333),
            (ShopOp.BuyAmmoShots, "skull", 0, 100),
            (ShopOp.BuyItem, "super_plates", 0, 2),
            (ShopOp.BuySail, "spirit", 0, 4),
            (ShopOp.BuyDeck, EconomyCatalog.GoldDeck.Id, 0, 1),
            (ShopOp.BuyCrew, "master_gunner_1", 0, 1),
            (ShopOp.BuyCannon, "pdr24", 0, 1000), // more than she can pay
        ];
        // Half a second between orders keeps them well below the ten a second that are answered
        // without waiting.
        foreach (var (op, id, level, amount) in day)
        {
            Orders(anna, op, id, level, amount);
            sea.Seconds(0.5);
        }
        // A refused order is answered, too: eleven orders make eleven notices, and the 1000
        // cannons at the end are the one refusal for want of gold.
        Assert.Equal(day.Length, anna.Notices.Count);
        Assert.Single(anna.Notices, static notice => notice.StartsWith("Not enough gold", StringComparison.Ordinal));

        anna.Record.LoggedOut = true;
        anna.Drops();
        // The bought pdr24 in the stored document is the sign that the save has arrived. Read
        // sooner, the purse would still be the old one.
        sea.Until(() => sea.Stored(anna).cannons.Exists(static stack => stack.type == "pdr24"), "Anna was not saved");
        var after = sea.Stored(anna);
        // Ledger lines may come later than the profile, so the gold is waited for before the other
        // two currencies are compared.
        sea.Until(
            () => Booked(anna, "gold") == after.gold - before.gold,
            $"The ledger tells of {Booked(anna, "gold")} gold, the purse of {after.gold - before.gold}"
        );
        Assert.Equal(after.pearls - before.pearls, Booked(anna, "pearls"));
        Assert.Equal(after.crystals - before.crystals, Booked(anna, "crystals"));
    }

    [Theory]
    [InlineData(ShopOp.BuyCannon, "pdr24")]
    [InlineData(ShopOp.BuySail, "spirit")]
    [InlineData(ShopOp.BuyItem, "super_plates")]
    [InlineData(ShopOp.BuyAmmo, "hollow")]
    [InlineData(ShopOp.BuyCrew, "hexwright_1")]
    public void Three_cost_three_times_as_much_as_one(ShopOp op, string id)
    {
        // Plenty of both currencies, for an order refused for want of money would look like a
        // price of zero.
        var anna = sea.Ship("Anna", static stored => (stored.gold, stored.pearls) = (1_000_000, 100_000));
        var purse = anna.Record.Profile;
        var one = Pays(1);
        Assert.True(one > 0, "It costs nothing");
        Assert.Equal(3 * one, Pays(3));

        long Pays(int amount)
        {
            // Gold and pearls are added up, so one sum serves wares of either price: if one piece
            // takes the total from 1,100,000 to 1,099,950, three must take 150.
            var before = purse.gold + purse.pearls;
            Orders(anna, op, id, 0, amount);
            return before - purse.gold - purse.pearls;
        }
    }

    [Fact]
    public void Who_hires_a_sailor_again_keeps_him_longer()
    {
        var anna = sea.Ship("Anna", static stored => stored.pearls = 100_000);
        // 5 and 2 days add up to 7. Another 24 would make 31, one more than the 30 allowed, so the
        // last order is refused.
        Orders(anna, ShopOp.BuyCrew, "hexwright_1", 0, 5);
        Orders(anna, ShopOp.BuyCrew, "hexwright_1", 0, 2);
        Assert.EndsWith("serves 7 more days", anna.Notices[^1]);
        Orders(anna, ShopOp.BuyCrew, "hexwright_1", 0, 24);
        Assert.EndsWith("at most 30 days ahead.", anna.Notices[^1]);
    }

    [Fact]
    public void On_a_full_ship_an_elite_deck_takes_the_place_of_a_gold_one()
    {
        // Eight gold decks fill the ship. The elite one swaps with one of them, so the sum stays
        // 8.
        var anna = sea.Ship("Anna", static stored => (stored.goldDecks, stored.pearls) = (8, 100_000));
        Orders(anna, ShopOp.BuyDeck, EconomyCatalog.EliteDeck.Id);
        Assert.Equal((7, 1), (anna.Record.Profile.goldDecks, anna.Record.Profile.eliteDecks));
    }

    [Theory, InlineData(-100), InlineData(7)]
    public void The_cauldron_takes_no_odd_number_of_flasks(int flasks)
    {
        var pier = CauldronCatalog.HavenCentre;
        var anna = sea.Ship("Anna", static stored => stored.mojoFlasks = 10).At(pier.X, pier.Z);
        // Simply subtracted, -100 would turn 10 flasks into 110. She does own 7, so it is the
        // number that is refused and not her stock. The 10 that follow from the same place show
        // that she was near enough to the pier.
        anna.Calls<CaptainProfile>(captain => captain.CauldronServerRpc(flasks));
        Assert.Equal(10, anna.Record.Profile.mojoFlasks);
        anna.Calls<CaptainProfile>(static captain => captain.CauldronServerRpc(10));
        Assert.Equal(10, anna.Record.Profile.cauldronFlasks);
    }

    /// All that the ledger says of a currency, but for what a new account begins with.
    long Booked(CaptainAtSea captain, string currency) =>
        sea
            .Ledger.Where(line => line.uid == captain.Uid && line.reason != "account_created")
            .SelectMany(line => Change.Matches(line.delta))
            .Where(change => change.Groups[1].Value == currency)
            .Sum(static change => long.Parse(change.Groups[2].Value));

    /// <summary>
    /// Takes a signed change apart: "gold:-1" gives the name gold and the number -1. A number
    /// without a sign does not match, so "before:4" in a line about renown is not counted.
    /// </summary>
    [GeneratedRegex(@"(\w+):([+-]\d+)")]
    private static partial Regex Change { get; }

    [Fact]
    public void The_ships_of_a_bonus_map_pay_nothing_of_their_own()
    {
        var (anna, ofWave, other) = (sea.Ship("Anna").At(0, 0), sea.Npc(40, 0, SmallSea.Pirate), sea.Npc(60, 0, SmallSea.Pirate));
        // The commission has to be there before the damage, as it decides whether the sinking
        // counts. The other ship has the same template and no commission, so the difference can
        // come from nothing else.
        ofWave.Commission = new BonusWave(anna.Client);
        ofWave.ApplyDamage(2 * ofWave.MaxHp, anna.Client);
        Assert.Equal((true, 0), (ofWave.IsSunk, anna.Record.Profile.sinksNpc));
        other.ApplyDamage(2 * other.MaxHp, anna.Client);
        Assert.Equal(1, anna.Record.Profile.sinksNpc);
    }

    [Fact]
    public void Ten_orders_a_second_are_answered_the_others_wait_and_each_keeps_its_bounds()
    {
        var anna = sea.Ship("Anna");
        // frames: 0 sends all fifteen before the sea gets another frame. The three frames after
        // them are a tenth of a second, in which 10 are answered; the remaining 5 follow within
        // the next second and none is lost.
        for (var i = 0; i < 15; i++)
            anna.Calls<CaptainProfile>(static profile => profile.ShopServerRpc((byte)ShopOp.BuyCannon, "pdr8", 0, 1), frames: 0);
        sea.Frames(3);
        Assert.Equal((10, 10), (anna.Notices.Count, anna.Get<CaptainProfile>().AnsweredOrders));
        sea.Seconds(1);
        Assert.Equal((15, 15), (anna.Notices.Count, anna.Get<CaptainProfile>().AnsweredOrders));
        Assert.Equal(15, anna.Record.Profile.cannons.Find(static stack => stack.type == "pdr8")!.owned);

        sea.Seconds(3);
        anna.Notices.Clear();
        Orders(anna, ShopOp.BuyCannon, "pdr8", 0, 1001);
        // 1001 is one above the limit. The dot in the pattern matches any character, so the
        // thousands separator may be that of any culture.
        Assert.Matches("must be 1 to 1.000$", Assert.Single(anna.Notices));
        // The same purchase went through fifteen times before; now the fight alone forbids it.
        anna.Hull.MarkCombat();
        Orders(anna, ShopOp.BuyCannon, "pdr8");
        Assert.Equal("In combat: break off for a few seconds to trade.", anna.Notices[^1]);
    }
}
