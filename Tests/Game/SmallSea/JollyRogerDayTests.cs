/*
 * Drives the national holiday on a simulated sea: its ships, wrecks and chests, the rewards they
 * pay, and the operators' calendar that decides when it runs. Most tests call Begins to force the
 * day on, act through the server calls a client would make, step the sea's clock, then read
 * profiles, holds and messages. The clock moves only through Seconds, Frames and Until, so an
 * effect that needs a server tick has to be waited for before it is asserted. Holiday state is
 * read through statics such as JollyRogerDay and SeaGlitters.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Events.Jolly;
using Harrowdeep.World;

namespace Harrowdeep.Tests.Game;

/// The holiday from its first minute to midnight.
[Collection("Engine")]
public sealed class JollyRogerDayTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance for each test and each theory row, so every case starts with its
    /// own sea, and Dispose ends it before the next.
    /// </summary>
    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    /// <summary>
    /// Takes a snapshot of unsunk ships whose commission is a T. Call it again after time passes or
    /// a ship sinks, since an array already taken does not change.
    /// </summary>
    static ShipHullHealth[] Afloat<T>()
        where T : Commission => [.. Live.All<ShipHullHealth>().ToArray().Where(static ship => ship is { IsSunk: false, Commission: T })];

    static int Chests => SeaGlitters.Live.Values.Count(static spot => spot.kind == GlitterKind.LionChest);

    /// <summary>
    /// The added underscore matters: without it "jr_freedom" would also match the name of a
    /// "jr_freedom2" ship. Throws if no such ship is afloat.
    /// </summary>
    static ShipHullHealth Ship(string kind) => Afloat<HolidayShip>().First(ship => ship.Name.Contains(kind + "_"));

    static int Keys(CaptainAtSea captain) => Count(captain, LionChests.KeyId);

    static int Count(CaptainAtSea captain, string item) => captain.Get<ShipLoadout>().Count(LoadoutCatalog.IndexOf(item));

    /// <summary>
    /// Puts items straight into the hold on the server, past the shop with its price and daily
    /// limit.
    /// </summary>
    static void Gives(CaptainAtSea captain, string item, int count) =>
        captain.Get<ShipLoadout>().ServerAdd(LoadoutCatalog.IndexOf(item), count);

    /// <summary>
    /// Forces the day on whatever the calendar says, then gives the server three seconds to put out
    /// ships, wrecks and chests. Tests that look for any of these must call it first.
    /// </summary>
    void Begins()
    {
        sea.Orders("jolly on 1-1");
        sea.Seconds(3);
    }

    /// <summary>
    /// Keeps only the event channel's messages, parsed in the order they came, so Last() is the
    /// newest card.
    /// </summary>
    static EventNotice[] Told(CaptainAtSea captain) =>
        [
            .. captain
                .Messages.Where(static message => message.Name == EventManager.Channel)
                .Select(static message => Json.Read<EventNotice>(message.Text)!),
        ];

    [Fact]
    public void It_ends_at_local_midnight_and_leaves_the_keys()
    {
        var anna = sea.Ship("Anna").At(500, 500);
        Begins();
        Assert.Equal(2, Afloat<HolidayShip>().Length);
        Assert.All(Afloat<HolidayShip>(), static ship => Assert.InRange(ship.Position.X, -600, 600));
        Assert.Equal(9, Afloat<Shipwreck>().Length);
        Assert.All(Afloat<Shipwreck>(), static wreck => Assert.Equal(400, wreck.MaxHp));
        Assert.Equal(75, Chests);
        Assert.True(anna.Get<CaptainProfile>().QuestStateNow.jrOn); // she has no other quests
        var card = Told(anna).Last();
        Assert.Matches(@"^Freedom 1-1 · \d\d [A-C][A-Z]\nFreedom II 1-1 · \d\d [A-C][A-Z]$", card.zone);
        Assert.Contains(Told(anna), static news => news.text.StartsWith("Jolly Roger Day! We celebrate a special occasion. Freedom and"));
        Gives(anna, LionChests.KeyId, 2);

        // One long frame lands about 15 seconds short of the end the card announced, and the day
        // must still run. The 18 seconds after it cross midnight.
        sea.Frames(1, card.secondsLeft - 15);
        Assert.True(JollyRogerDay.Active);
        sea.Seconds(18);
        Assert.Empty(Afloat<HolidayShip>());
        Assert.Empty(Afloat<Shipwreck>());
        Assert.Equal(0, Chests);
        Assert.False(anna.Get<CaptainProfile>().QuestStateNow.jrOn);
        Assert.Equal(2, Keys(anna));
        // The order to force the day on ended with the day: the mode is back to the calendar,
        // which has nothing for the new date.
        Assert.Contains("mode calendar, today no national day", sea.Orders("jolly"));
    }

    [Fact]
    public void Two_dates_in_a_row_are_one_holiday_of_two_occasions()
    {
        // She has done Salvage Rights while the server's clock was years ahead.
        var anna = sea.Ship("Anna", static stored => stored.jrDoneAt = [0, 4_000_000_000]);
        sea.Orders("jolly add 12-22 Founders' Day");
        sea.Orders("jolly add 12-23 Sailors' Day");
        sea.Seconds(3);
        // A finish time of 4,000,000,000 lies far ahead of the sea's clock. It must not lock the
        // quest until then, so both entries read 0, which is open.
        Assert.Equal([0, 0], anna.Get<CaptainProfile>().QuestStateNow.jrOpenAt);
        Assert.Equal("Founders' Day", JollyRogerDay.Ops()!.occasion);
        // 24 frames of 3,600 seconds make one full day, from the 22nd to the 23rd. The holiday
        // runs on under the new occasion, and the opening news is not sent twice.
        sea.Frames(24, 3600);
        Assert.Equal((true, "Sailors' Day"), (JollyRogerDay.Active, JollyRogerDay.Ops()!.occasion));
        // An operator's words are nobody's to translate.
        var begun = Assert.Single(Told(anna), static news => news.text.StartsWith("Jolly Roger Day! We celebrate"));
        Assert.Contains($"We celebrate {AsIs.Wrap("Founders' Day")}.", begun.text);
        sea.Frames(24, 3600);
        Assert.False(JollyRogerDay.Active);
    }

    [Fact]
    public void Freedom_pays_by_shares_and_returns_twenty_minutes_after_she_came()
    {
        var (anna, bert, carl) = (sea.Ship("Anna"), sea.Ship("Bert", static stored => stored.designs.Add("ev_unity")), sea.Ship("Carl"));
        Begins();
        var freedom = Ship("jr_freedom");
        var before = (anna.Record.Profile.pearls, anna.Record.Profile.crystals, bert.Record.Profile.pearls);
        // Half of her 500,000 hull points. Anna and Carl must hit before Bert, because the shares
        // below rest on what they leave him.
        freedom.ApplyDamage(250_000, anna.Client);
        freedom.ApplyDamage(9000, carl.Client); // 1.8 %
        sea.Seconds(1);
        Assert.Equal(9000, carl.Get<CaptainProfile>().QuestStateNow.jrProgress[0]);
        Ship("jr_freedom2").ApplyDamage(250_000, anna.Client);
        // Anna's hits on both ships earned one key in all: the second 250,000 came after the quest
        // was done and paid nothing.
        Assert.Equal(1, Keys(anna)); // Freedom's Wake is done, for some hours
        // Only 241,000 points are left after 250,000 and 9,000, and Bert is credited with those,
        // not with the 500,000 he fired.
        freedom.ApplyDamage(500_000, bert.Client);
        Assert.True(freedom.IsSunk);
        sea.Frames(3);
        // Shares are cut from 250,000 pearls: Anna's 50 % gives 125,000.
        Assert.Equal(125_000 + 25, anna.Record.Profile.pearls - before.Item1);
        Assert.Equal(75, anna.Record.Profile.crystals - before.Item2);
        Assert.Equal((1, 0), (Count(anna, LionChests.Id), Count(bert, LionChests.Id)));
        // Bert's 241,000 of 500,000 is 48.2 %, or 120,500 pearls. The 25,000 stands in for the
        // design he was given at the start.
        Assert.Equal(120_500 + 25_000 + 25, bert.Record.Profile.pearls - before.Item3); // she is his already
        Assert.Equal(0, Count(carl, LionChests.Id));
        Assert.Contains(Told(carl), static news =>
            news.text == $"Freedom is sunk! {AsIs.Wrap("Bert")} fired the last shot and already owns the Unity: 25,000 pearls instead."
        );
        // 1,180 seconds on, the count since she came is still just under 1,200, so only Freedom II
        // is afloat. The next 30 seconds pass the mark.
        sea.Frames(2, 590);
        Assert.Single(Afloat<HolidayShip>());
        sea.Frames(3, 10);
        Assert.Equal(2, Afloat<HolidayShip>().Length);
    }

    [Fact]
    public void Fifty_Lion_Keys_a_day_and_only_those_that_are_paid()
    {
        var anna = sea.Ship("Anna", static stored => stored.pearls = 0);
        void Buys(int count) => anna.Calls<CaptainProfile>(ship => ship.ShopServerRpc((byte)ShopOp.BuyItem, LionChests.KeyId, 0, count));
        // With no pearls and no holiday, the answer is about the holiday: the day is checked
        // before the purse.
        Buys(1);
        Begins();
        // Refused for want of pearls, at 150 a key. It must not use up the day's allowance, or the
        // paid purchase of 50 below would fail.
        Buys(50);
        anna.Record.Profile.pearls = 100_000;
        sea.Seconds(2);
        Buys(50);
        // She still has 92,500 pearls, so only the daily limit can refuse this one.
        Buys(1);
        sea.Seconds(2);
        Buys(51);
        Assert.Equal(
            [
                "Lion Keys are sold on Jolly Roger Day only.",
                "Not enough pearls: 7,500 needed.",
                "Bought 50 Lion Key",
                "At most 50 Lion Keys a day (0 left).",
                "At most 50 Lion Keys a day (0 left).",
            ],
            anna.Notices.Where(static told => told.Contains("Lion Key") || told.Contains("pearls"))
        );
        Assert.Equal(50, Keys(anna));
    }

    [Fact]
    public void A_wreck_is_harpooned_for_what_she_had_aboard()
    {
        var anna = sea.Ship("Anna");
        Begins();
        var wreck = Afloat<Shipwreck>()[0];
        anna.At(wreck.Position.X + 20, wreck.Position.Z);
        Gives(anna, "harpoon_iron", 5);
        anna.Calls<ShipLoadout>(static ship => ship.UseServerRpc(LoadoutCatalog.IndexOf("harpoon_iron"), 0));
        var before = (Count(anna, "flare"), Count(anna, "scatter_charge"), Count(anna, LionChests.Id), anna.Record.Profile.crystals);
        // One harpoon is not enough and two are: she must be afloat before each shot and gone
        // after the second.
        for (var i = 0; i < 2; i++)
        {
            Assert.False(wreck.IsSunk);
            anna.Calls<ShipCannonBattery>(ship => ship.HarpoonServerRpc(wreck.Net.Id, wreck.LifeId));
            sea.Seconds(12);
        }
        Assert.Equal(8, Afloat<Shipwreck>().Length);
        var now = (Count(anna, "flare"), Count(anna, "scatter_charge"), Count(anna, LionChests.Id), anna.Record.Profile.crystals);
        // The loot is drawn by chance, so the test compares four possible kinds together and asks
        // only that something changed.
        Assert.NotEqual(before, now);
        // The second quest counts wrecks, and this one counts once however many harpoons it took.
        Assert.Equal([0, 1], anna.Get<CaptainProfile>().QuestStateNow.jrProgress);
        // Ten minutes and a second later the ninth wreck is back.
        sea.Frames(2, 300);
        sea.Seconds(1);
        Assert.Equal(9, Afloat<Shipwreck>().Length);
    }

    [Fact]
    public void A_Lion_Chest_opens_to_a_key()
    {
        var (anna, bert) = (sea.Ship("Anna"), sea.Ship("Bert"));
        Begins();
        var chest = SeaGlitters.Live.Values.First(static spot => spot.kind == GlitterKind.LionChest);
        anna.At(chest.x, chest.z);
        sea.Seconds(5);
        Assert.Contains(chest.id, SeaGlitters.Live);
        // She lies on the chest for five seconds without a key, yet is told so only once.
        Assert.Single(anna.Notices, LionChests.NoKey);
        sea.Luck.Always = 0; // crystals, whatever is drawn
        Gives(anna, LionChests.KeyId, 2);
        sea.Seconds(1);
        Assert.DoesNotContain(chest.id, SeaGlitters.Live);
        Assert.Equal(1, Keys(anna));
        Assert.Equal(["Lion Chest: 100 x Crystals"], anna.Notices.Where(static notice => notice.StartsWith("Lion Chest: ")));
        // Bert, who took no part, must also learn that this chest is gone, matched here by its id.
        Assert.Contains(bert.Messages, message =>
            message.Name == "qvdr.glitter" && Json.Read<GlitterMsg>(message.Text) is { op: "take", label: "" } taken && taken.id == chest.id
        );

        // From the hold.
        anna.At(590, 590);
        void Opens() => anna.Calls<ShipLoadout>(static ship => ship.UseServerRpc(LoadoutCatalog.IndexOf(LionChests.Id), 0));
        // One key and no chest: refused, and the key must stay in the hold for the next try.
        Opens();
        Gives(anna, LionChests.Id, 2);
        Opens();
        sea.Seconds(2);
        // The try before spent the last key and one of two chests. This one has a chest but no
        // key, so the chest is kept.
        Opens();
        Assert.Equal((0, 1), (Keys(anna), Count(anna, LionChests.Id)));
        Assert.Single(anna.Notices, "No Lion Chest in the hold");
        Assert.Equal(LionChests.NoKey, anna.Notices[^1]);
    }

    /// <summary>
    /// Both rows expect the same officer, design and 500 crystals, whether or not she owned the
    /// design beforehand.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Boarders_of_Freedom_II_bring_back_an_officer(bool hasDesign)
    {
        var anna = sea.Ship("Anna", stored => stored.designs.AddRange(hasDesign ? [JollyRogerDay.Legacy] : []));
        Begins();
        var ship = Ship("jr_freedom2");
        // Brings the ship down to 30 % of her hull before the boarding, with Anna 15 units away
        // and the luck fixed.
        ship.ServerSetHp(0.3f * ship.MaxHp);
        anna.At(ship.Position.X + 15, ship.Position.Z);
        sea.Luck.Always = 0;
        anna.Calls<ShipLoadout>(captain => captain.BoardServerRpc(ship.Net.Id));
        Assert.Contains(anna.Record.Profile.crew, static member => member.id == "commonwealth_officer_1");
        Assert.Contains("ev_jollyroger", anna.Record.Profile.designs);
        Assert.Contains("Freedom II boarding: +500 crystals", anna.Notices);
        // The profile in memory changes at once, but the stored copy follows later, so the test
        // waits for it.
        sea.Until(() => sea.Stored(anna).crew.Exists(static member => member.id == "commonwealth_officer_1"), "He was not kept");
    }

    // csharpier-ignore
    static readonly (string Order, string Answer)[] calendar =
    [
        ("jolly add 07-04 Freedom Day",         "Added 07-04: Freedom Day"),
        ("jolly add 07-04 Liberty Day",         "Changed 07-04: Liberty Day"),
        ("jolly add 2027-01-02 The Other Day",  "Added 2027-01-02: The Other Day"),
        ("jolly add 02-30 Never",               "usage: jolly add <MM-DD | YYYY-MM-DD> <occasion>"),
        ("jolly add 2019-05-01 Too early",      "usage: jolly add <MM-DD | YYYY-MM-DD> <occasion>"),
        ("jolly add 2023-02-29 No leap year",   "usage: jolly add <MM-DD | YYYY-MM-DD> <occasion>"),
        ("jolly remove 2026-07-04",             "no date 2026-07-04 in the calendar"),
        ("jolly disable 07-04",                 "07-04 Liberty Day: off"),
        ("jolly days",                          "2 dates: 2027-01-02 The Other Day; 07-04 Liberty Day (off)"),
        ("jolly remove 07-04",                  "07-04 Liberty Day: removed"),
        ("jolly enable",                        "usage: jolly enable <MM-DD | YYYY-MM-DD>"),
        ("jolly spawn",                         "the day is not running (jolly on)"),
        ("jolly add 12-22 Founders' Day",       "Added 12-22: Founders' Day"),
    ];

    [Fact]
    public void Operators_keep_the_calendar()
    {
        // The rows run in order on one calendar and lean on each other: "2 dates" counts only what
        // earlier rows added. A yearly 07-04 is not found under 2026-07-04, and dates that do not
        // exist, such as 02-30, get the usage line. The last row makes today a holiday for the
        // checks below.
        Assert.All(calendar, row => Assert.Equal(row.Answer, sea.Orders(row.Order)));
        sea.Seconds(2);
        Assert.True(JollyRogerDay.Active); // it is the 22nd of December
        // A yearly date is answered with its next full date, and today counts as zero days away.
        Assert.Equal(("2026-12-22 Founders' Day", 0), (JollyRogerDay.Ops()!.next, JollyRogerDay.Ops()!.nextInDays));
        sea.Orders("jolly off");
        Assert.Contains("\"forced\": \"off\"", File.ReadAllText(JollyCalendar.Path)); // before the answer
        sea.Seconds(2);
        Assert.False(JollyRogerDay.Active);
        Assert.StartsWith("Calendar back to the default ", sea.Orders("jolly defaults"));
        // The reset drops the added 12-22, so today has no occasion, but it leaves the forced mode
        // alone.
        Assert.Contains("mode forced off, today no national day", sea.Orders("jolly"));
        // The file may be absent for a while after the reset, so its existence is tested before it
        // is read.
        sea.Until(
            static () => File.Exists(JollyCalendar.Path) && File.ReadAllText(JollyCalendar.Path).Contains("\"forced\": \"off\""),
            "Today's decision is lost"
        );
    }
}
