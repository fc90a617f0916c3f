/*
 * Checks how guilds win, build on, pay for and lose an island, also when clocks, files, answers or
 * the office fail. The constructor starts the islands with a small document and founds two guilds,
 * Anna's SEA and Bert's GOLD, each with 1000 gold and 10 pearls in its treasury. Tests act by
 * damage, by a captain's Order or by the server's "isle" orders, and read the state from Isle,
 * Rock, Towers and News. Opens starts the islands anew from what was saved. Waits follow the times
 * in Document, mostly with a second or two to spare.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game;

/// A small island with two towers in the north of the peaceful home waters, and who gets it.
[Collection("Engine")]
public sealed class IslandTests : IDisposable
{
    /// <summary>
    /// The islands tell captains their state as JSON on Channel; captains send an IsleCommand on
    /// Orders and are answered by a notice.
    /// </summary>
    const string Channel = "qvdr.isle",
        Orders = "qvdr.isle.cmd";
    /// <summary>
    /// What the "isle" order answers as long as this server doesn't run the islands. Runs waits for
    /// it to go away.
    /// </summary>
    const string Away = "guild islands not running on this server";
    const int Shot = 7;

    readonly SmallSea sea = new();
    readonly CaptainAtSea anna,
        bert;

    /// <summary>
    /// The islands have to run before the guilds are founded. xUnit does this anew for each test,
    /// so both treasuries start full.
    /// </summary>
    public IslandTests()
    {
        Opens();
        anna = Founds("Anna", "Sea Wolves", "SEA");
        bert = Founds("Bert", "Lost Gold", "GOLD");
    }

    public void Dispose() => sea.Dispose();

    /// As at a new start of the sea server.
    void Opens(Action<IsleConfig>? change = null, bool forget = false)
    {
        // Set before GuildIslands.Create, so that the new islands find this document.
        GuildIslands.Use(Document(change));
        GuildIslands.Instance!.Object.Destroy();
        // Lets the destruction take effect before the towers that still stand are taken off the
        // sea.
        sea.Frames();
        foreach (var tower in Towers)
            tower.Net.Despawn();
        // Must come before the file is deleted or read: a write that is still under way could
        // bring back what forget removes, or leave the new start with an older state.
        sea.Until(StateFile.HaveAllBeenWritten, "The islands were not saved");
        // Without the local file only a copy at the office can bring the old state back.
        if (forget)
            File.Delete(EventManager.RealmFile("guild_islands_cache"));
        GuildIslands.Create();
        Runs();
    }

    void Runs()
    {
        // Time has to pass between the questions, as the islands take over only while the sea
        // runs.
        sea.Until(
            () =>
            {
                sea.Seconds(0.1);
                return sea.Orders("isle") != Away;
            },
            "The islands don't run"
        );
        sea.Seconds(2);
    }

    /// <summary>
    /// The numbers behind the tests' waits and sums: works take 1 minute, repairs 2, protection 1,
    /// and a siege breaks off after 2 without damage. The biome doubles the hulls, so level 1 has
    /// 1000 * 2 = 2000 and level 2 has 4000. Either level costs 300 gold and 2 pearls. A test's
    /// change is applied last and can override any of it.
    /// </summary>
    static IsleConfig Document(Action<IsleConfig>? change)
    {
        IsleTowerLevel Level(float hp) =>
            new()
            {
                hp = hp,
                damage = Shot,
                buildMinutes = 1,
                repairMinutes = 2,
                cost = new() { gold = 300, pearls = 2 },
            };
        var islands = new IsleConfig
        {
            maximumIslandsPerGuild = 1,
            inactivityTimeoutMinutes = 2,
            postCaptureProtectionMinutes = 1,
            biomes = [new() { id = "hard", health = 2 }],
            towerTypes =
            [
                new()
                {
                    id = "normal",
                    type = "isle_tower_bal",
                    levels = [Level(1000), Level(2000)],
                },
            ],
            islands =
            [
                new()
                {
                    id = "rock",
                    name = "The Rock",
                    map = "1-1",
                    biome = "hard",
                    keep = new() { x = 0, z = 300 },
                    slots =
                    [
                        new()
                        {
                            id = "west",
                            role = "normal",
                            x = -40,
                            z = 300,
                        },
                        new()
                        {
                            id = "east",
                            role = "normal",
                            x = 40,
                            z = 300,
                        },
                    ],
                },
            ],
        };
        change?.Invoke(islands);
        return islands;
    }

    /// <summary>
    /// Signs a captain in, founds his guild and gives his whole purse to its treasury. The ship has
    /// to know her guild before she can donate, hence Learns in between.
    /// </summary>
    CaptainAtSea Founds(string name, string guild, string tag)
    {
        var captain = sea.Ship(name, static stored => (stored.gold, stored.pearls) = (1000, 10)).At(0, -400);
        Assert.True(Asks(captain, "guild_create", user: guild, pass: tag, open: true).ok);
        Learns(captain, tag);
        captain.Calls<CaptainProfile>(static profile => profile.GuildDonateServerRpc(1000, 10));
        sea.Until(() => Treasury(captain) == (1000, 10), "The treasury got nothing");
        return captain;
    }

    /// <summary>
    /// The office knows of a new guild at once, the ship only after a sync, so this asks for one
    /// and waits until the tag has arrived.
    /// </summary>
    void Learns(CaptainAtSea captain, string tag)
    {
        GuildSync.Now();
        sea.Until(() => captain.Get<CaptainProfile>() is { GuildKnown: true } ship && ship.GuildTag == tag, "The ship knows no guild");
    }

    /// <summary>
    /// For guild_create the name goes into user, the tag into pass and the openness into release.
    /// </summary>
    ProfileResponse Asks(CaptainAtSea captain, string op, string user = "", string pass = "", bool open = false) =>
        sea.Asks(
            captain,
            new()
            {
                op = op,
                user = user,
                pass = pass,
                release = open,
            }
        );

    (long Gold, long Pearls) Treasury(CaptainAtSea captain) =>
        Json.Read<GuildReply>(Asks(captain, "guild_me").state)!.mine is { } guild ? (guild.gold, guild.pearls) : default;

    /// <summary>
    /// Looked up anew at each use: only standing towers, from west to east. Once the western one
    /// has fallen, Towers[0] is the eastern one, and an index kept in mind points to another tower.
    /// </summary>
    static ShipHullHealth[] Towers =>
        [
            .. Live.All<ShipHullHealth>()
                .ToArray()
                .Where(static ship => !ship.IsSunk && GuildIslands.Handles(ship))
                .OrderBy(static ship => ship.Position.X),
        ];

    /// As every captain was told last.
    IsleState Isle => Json.Read<IsleMessage>(anna.Messages.Last(static message => message.Name == Channel).Text)!.islands[0];

    /// As it is now.
    IsleState Rock => Json.Read<IsleMessage>(sea.Orders("isle json"))!.islands[0];

    /// <summary>
    /// All news of the islands that Anna has heard, oldest first, without the two marker characters
    /// so that the texts compare as plain words.
    /// </summary>
    IEnumerable<string> News =>
        anna
            .Messages.Where(static message => message.Name == "qvdr.event")
            .Select(static message => Json.Read<EventNotice>(message.Text)!)
            .Where(static notice => notice.eventId == "guild_islands")
            .Select(static notice => notice.text.Replace("\uE000", "").Replace("\uE001", ""));

    /// <summary>
    /// Sends one order and returns the first notice that came after it. That is only the server's
    /// first answer: with "Ordering..." the treasury has yet to be asked, and the works begin
    /// later.
    /// </summary>
    string Order(CaptainAtSea captain, string slot, string action, string type = "")
    {
        var heard = captain.Notices.Count;
        captain.Says(
            Orders,
            Json.Write(
                new IsleCommand
                {
                    isle = "rock",
                    slot = slot,
                    action = action,
                    type = type,
                }
            )
        );
        Assert.True(captain.Notices.Count > heard, "The order was not answered");
        return captain.Notices[heard].Replace("\uE000", "").Replace("\uE001", "");
    }

    void BuildsInTheWest(CaptainAtSea captain)
    {
        Order(captain, "west", "build", "normal");
        // The works begin only when the treasury has paid. Rock asks the server itself, so this
        // doesn't wait for the next message to the captains.
        sea.Until(() => Rock.towers[0].buildingLevel == 1, "The works never began");
    }

    /// <summary>
    /// Deals each standing tower her full hull in the captain's name, then gives the islands a
    /// second to settle the capture and to tell it. Damage to a protected tower or to one of his
    /// own guild is refused, so nothing is taken then.
    /// </summary>
    void Takes(CaptainAtSea captain)
    {
        foreach (var tower in Towers)
            tower.ApplyDamage(tower.MaxHp, captain.Client);
        sea.Seconds(1);
    }

    [Fact]
    public void The_guild_with_the_most_damage_takes_an_island_with_empty_stands()
    {
        // The height is compared in whole sixths: 2.0 * 6 = 12. The hull is level 1 doubled by the
        // biome.
        Assert.Equal((2, 2000f, 12), (Towers.Length, Towers[0].MaxHp, (int)(Towers[0].Position.Y * 6)));
        Assert.Equal("The Rock 1-1: Unclaimed, towers west:normal L1 2000/2000 east:normal L1 2000/2000", sea.Orders("isle"));

        // Peaceful waters, and no captain can claim a tower for himself.
        Assert.Equal(900, Towers[0].ApplyDamage(900, anna.Client));
        // 900 + 1100 = 2000 sinks the western tower, so Towers[0] means the eastern one from here
        // on.
        Assert.Equal(1100, Towers[0].ApplyDamage(1100, bert.Client));
        sea.Seconds(1);
        Assert.Equal((true, 2), (Isle.siege, Isle.contributions.Count));
        Towers[0].ApplyDamage(1500, anna.Client);
        var gold = (anna.Record.Profile.gold, bert.Record.Profile.gold);
        // The sea sinks the last tower, but only guilds are counted: SEA has 900 + 1500 = 2400
        // against GOLD's 1100. The gold was read just before, to show that the sinking pays
        // neither captain.
        Towers[0].ApplyDamage(1500, ShipHullHealth.TheSea);
        sea.Seconds(1);

        Assert.Equal(gold, (anna.Record.Profile.gold, bert.Record.Profile.gold));
        Assert.Equal(("SEA", false, 0, "captured"), (Isle.ownerTag, Isle.siege, Isle.contributions.Count, Isle.history[0].kind));
        Assert.All(Isle.towers, static tower => Assert.False(tower.Built || tower.Busy));
        Assert.Equal(
            [
                "The Rock (1-1) is under attack by [SEA]!",
                "A tower of The Rock has fallen (1 standing).",
                "A tower of The Rock has fallen (0 standing).",
                "[SEA] has captured The Rock! Its sockets are empty: build towers in the Guild window within a day, or its garrison returns.",
            ],
            News
        );
        // Twice the time of protection, after which an island without an owner would have its
        // garrison back.
        sea.Seconds(120);
        Assert.Empty(Towers); // no garrison for a guild
        Assert.DoesNotContain(sea.Ledger, static line => line.reason is "sink" or "admiral" or "sink_loot");
    }

    [Theory]
    [InlineData("1-1", "The Rock (1-1) is under attack by [GOLD]!")]
    [InlineData("1-2", "The Rock (1-2) is under attack by [GOLD]! [SEA], defend your island!")]
    public void A_guild_is_called_to_its_island_where_captains_may_fight(string map, string news)
    {
        Opens(
            islands =>
            {
                islands.islands[0].map = map;
                // No pause between announcements, so that Bert's attack is told although Anna's
                // was told shortly before.
                islands.announceEverySeconds = 0;
            },
            forget: true
        );
        Takes(anna);
        Order(anna, "west", "build", "normal");
        sea.Until(() => Rock.towers[0].buildingLevel == 1, "The works never began");
        // Covers both the minute of works and the minute of protection after the capture; before
        // that Bert could do no harm.
        sea.Seconds(61);
        Takes(bert);
        Assert.Contains(news, News);
    }

    [Fact]
    public void What_nobody_can_hold_is_guarded_again_after_its_protection()
    {
        sea.Orders("isle give rock Anna");
        Assert.Equal("Ordering a Normal tower: 300 gold, 2 pearls from the guild treasury...", Order(anna, "west", "build", "normal"));
        sea.Until(() => Rock.towers[0].buildingLevel == 1, "The works never began");
        sea.Orders("isle finish");
        sea.Seconds(2);
        Takes(anna); // her own: refused
        Assert.Single(Towers);
        // The only tower falls without damage from another guild, so there is nobody to take the
        // island and SEA keeps it.
        Towers[0].ApplyDamage(5000, ShipHullHealth.TheSea);
        sea.Seconds(1);
        Assert.Equal(("SEA", "held"), (Isle.ownerTag, Isle.history[0].kind));

        sea.Orders("isle reset");
        sea.Seconds(2);
        Towers[0].ApplyDamage(5, bert.Client);
        // One second short of the two minutes after which a siege breaks off.
        sea.Seconds(119);
        Assert.True(Isle.siege);
        // With one tower gone, the end of the siege has to mend the other one to 2000 but not
        // raise the fallen one.
        sea.Orders("isle hp east 0");
        sea.Seconds(3);
        Assert.Equal((false, "broke_off", 2000f), (Isle.siege, Isle.history[0].kind, Towers.Single().Hp));

        // The siege's damage was forgotten when it broke off, so Bert's five points win him
        // nothing. The island stays without an owner, is protected for a minute and then gets both
        // towers back.
        Towers[0].ApplyDamage(5000, ShipHullHealth.TheSea);
        sea.Seconds(1);
        Assert.StartsWith("The Rock 1-1: Protected, towers west:empty east:empty", sea.Orders("isle"));
        sea.Seconds(60);
        Assert.Equal(2, Towers.Length);
    }

    [Fact]
    public void A_server_that_starts_with_a_clock_two_days_ahead_takes_no_island_and_guards_none_for_days()
    {
        Takes(anna);
        sea.ClockIsWrongBy(48);
        Clock.Source = Clock.Source; // another process believes what it reads first
        // By this clock two days have passed since the capture and SEA has built nothing, yet the
        // island may not be taken from her.
        Opens();
        Assert.Equal("SEA", Rock.ownerTag);
        sea.ClockIsWrongBy(0);
        sea.Seconds(1);
        // A single frame of 3580 seconds. With the waits that follow (2, 1 and 20) and the second
        // before, it makes 3604, a little over an hour, so that Bert's capture falls just before
        // the clock is believed.
        sea.Frames(1, 3580);
        sea.Orders("isle reset");
        sea.Seconds(2);
        Takes(bert);
        sea.Seconds(20); // by now it is believed
        // Bert's minute of protection must end by the time that really passed, not by the
        // difference between the two clocks.
        sea.Seconds(62);
        Assert.StartsWith("The Rock 1-1: Held [GOLD]", sea.Orders("isle"));
    }

    [Fact]
    public void A_server_that_starts_with_a_clock_two_days_behind_takes_no_island_once_it_is_put_right()
    {
        Takes(anna);
        sea.ClockIsWrongBy(-48);
        Clock.Source = Clock.Source; // another process believes what it reads first
        Opens();
        sea.Seconds(2);
        sea.ClockIsWrongBy(0);
        sea.Seconds(1);
        sea.Frames(1, 2 * 3600); // it is believed
        sea.Seconds(3);
        // The step of 48 hours may not be counted as two days without a tower. Only the real day
        // below frees the island.
        Assert.Equal("SEA", Rock.ownerTag);
        sea.Frames(1, 24 * 3600);
        sea.Seconds(3);
        Assert.Equal("", Rock.ownerTag);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void A_clock_that_is_an_hour_wrong_for_a_minute_ends_no_works_no_protection_and_no_siege(int hours)
    {
        Takes(anna);
        Order(anna, "west", "build", "normal");
        sea.Until(() => Rock.towers[0].buildingLevel == 1, "The works never began");
        // Works and protection each last a minute. Joined by "and", they are measured until the
        // first of them ends, about 60 seconds in spite of the wrong clock.
        Assert.InRange(LastsFor(() => Rock.towers[0].Busy && sea.Orders("isle").Contains("Protected"), hours), 58, 60);
        // Joined by "or": the other one has to end within two seconds of the first.
        Assert.InRange(LastsFor(() => Rock.towers[0].Busy || sea.Orders("isle").Contains("Protected"), 0), 0, 2);

        sea.Orders("isle reset");
        sea.Seconds(2);
        Towers[0].ApplyDamage(5, bert.Client);
        sea.Seconds(1);
        // A siege breaks off two minutes after the last damage, so about 120 seconds are due.
        Assert.InRange(LastsFor(() => Isle.siege, hours), 115, 125);
    }

    /// In seconds. The clock is wrong from the fifth one on.
    int LastsFor(Func<bool> isGoingOn, int hoursWrong)
    {
        var seconds = 0;
        for (; isGoingOn(); seconds++)
        {
            Assert.True(seconds < 300, "It never ends");
            // Wrong for 60 turns, from 5 to 64, then right again; with 0 hours it is right
            // throughout. Each turn is one frame of one second.
            sea.ClockIsWrongBy(seconds is >= 5 and < 65 ? hoursWrong : 0);
            sea.Frames(1, 1);
        }
        return seconds;
    }

    [Fact]
    public void A_tower_falls_when_the_ball_lands()
    {
        // Her record keeps her, should the server die now.
        var tower = Towers[0];
        Shoots(anna);
        // The ball is still in the air, yet the record already has her at 1. A server that died
        // now would bring her back nearly sunk rather than whole.
        Assert.Equal(1, Rock.towers[0].hp);
        tower.Net.Despawn();
        Opens();
        Assert.Equal((2, 1f), (Towers.Length, Towers[0].Hp));

        // No works are finished on a tower that is about to fall.
        sea.Orders("isle give rock Anna");
        Order(anna, "west", "build", "normal");
        sea.Until(() => Rock.towers[0].buildingLevel == 1, "The works never began");
        sea.Seconds(2);
        Shoots(bert);
        sea.Orders("isle finish");
        // Less than the ball's flight of about 1.45 seconds, so the tower still stands and no fall
        // is told. Two seconds later she is gone, and "isle finish" has left no "built" line in
        // the history.
        sea.Seconds(1.2);
        Assert.True(Rock.towers[0].Built);
        Assert.DoesNotContain(News, static text => text.Contains("has fallen"));
        sea.Seconds(2);
        Assert.Equal((false, "GOLD"), (Rock.towers[0].Built, Rock.ownerTag));
        Assert.DoesNotContain(Rock.history, static line => line.kind == "built");

        // The shot comes from 80 away at a speed of 55, so it lands after 80 / 55, or about 1.45
        // seconds. The damage is far above any hull here.
        static void Shoots(CaptainAtSea by) => Towers[0].ApplyShot(1e6f, by.Client, Towers[0].Position + 80 * Vector3.UnitX, ballSpeed: 55);
    }

    [Fact]
    public void Who_fires_at_a_protected_tower_hears_why_nothing_happens()
    {
        Takes(anna);
        BuildsInTheWest(anna);
        sea.Seconds(1);
        var tower = Towers.Single();
        // Lies 40 south of the tower and fires through the real guns, since it is the battery's
        // order that has to bring the notice.
        bert.At(-40, 260).Calls<ShipCannonBattery>(guns => guns.FireServerRpc(tower.Net.Id, tower.LifeId));
        Assert.Equal("This island is under protection: its towers can't be harmed yet", bert.Notices[^1]);
        sea.Seconds(60);
        Assert.Equal(5, tower.ApplyDamage(5, bert.Client));
    }

    [Fact]
    public void Towers_spare_their_guild_and_reach_everybody_else()
    {
        sea.Orders("isle give rock Anna");
        BuildsInTheWest(anna);
        sea.Seconds(30);
        var site = Towers.Single();
        // Half of the minute of works gives about half of the 2000.
        Assert.InRange(site.Hp, 900, 1100); // grows with the works
        bert.At(-40, 200);
        var (whole, annas) = (bert.Hull.Hp, anna.Hull.Hp);
        Assert.Equal(200, site.ApplyDamage(200, bert.Client));
        // Still within the minute of works, so the site may not fire, although Bert has shot at
        // it.
        sea.Seconds(28);
        Assert.Equal(whole, bert.Hull.Hp); // and doesn't fire yet
        sea.Seconds(5);
        // The works are done, but the 200 that Bert shot away are not given back: 2000 - 200 =
        // 1800.
        Assert.InRange(site.Hp, 1799, 1801);

        anna.At(0, 250);
        sea.Seconds(20);
        Assert.Equal(annas, anna.Hull.Hp);
        Assert.True(bert.Hull.Hp < whole, "The tower never fired");
        Assert.Equal(0, site.ApplyDamage(100, anna.Client));

        // Her ship waits for her in her guild's harbour.
        var ship = anna.Hull;
        anna.Drops();
        sea.Seconds(20);
        // Checks first that the ship is still there; a ship that had been removed would prove
        // nothing about the towers.
        Assert.True(ship && ship.Hp == annas, "Her own tower shot at the waiting ship");

        // A new owner takes over empty stands, so the old guild's tower goes.
        sea.Orders("isle give rock Bert");
        Assert.Empty(Towers);
    }

    [Fact]
    public void Who_is_sunk_by_a_tower_begins_out_of_its_reach()
    {
        // Repeated so that one lucky place is not enough; each time every standing tower must be
        // farther away than she can see.
        for (var i = 0; i < 20; i++)
        {
            bert.At(0, 250).Hull.ApplyDamage(1e6f, ShipHullHealth.TheSea);
            bert.Calls<ShipHullHealth>(static hull => hull.RespawnAtSeaServerRpc());
            Assert.False(bert.Hull.IsSunk);
            sea.Seconds(1);
            Assert.All(Towers, tower => Assert.True(Vector3.Distance(tower.Position, bert.Hull.Position) > NpcShipCombat.TowerSight));
        }
    }

    [Fact]
    public void Orders_are_refused_with_a_reason()
    {
        Assert.StartsWith("Take The Rock first", Order(anna, "west", "upgrade"));
        // Five points are enough to open a siege, which now is the reason given for the refusal.
        Towers[0].ApplyDamage(5, bert.Client);
        Assert.Equal("Not during a siege.", Order(anna, "west", "repair"));
        sea.Orders("isle give rock Bert");
        Assert.Equal("The Rock belongs to [GOLD].", Order(anna, "west", "build", "normal"));
        // The refusal names the type, so the action was understood in capitals too.
        Assert.Equal("Unknown tower type.", Order(bert, "west", "BUILD", "huge"));
        Assert.Equal("Unknown tower socket.", Order(bert, "north", "build", "normal"));
        Assert.Equal("Unknown order.", Order(bert, "west", "burn"));
        Assert.Equal("That tower needs no repair.", Order(bert, "west", "repair"));

        using var holding = sea.HoldAnswers("guild_spend");
        // Holds back the treasury's answer, so that the first order stays open while the second
        // one for the same socket comes.
        holding.Hold();
        Assert.StartsWith("Ordering", Order(bert, "west", "build", "normal"));
        Assert.Equal("An order for this socket is already with the treasury.", Order(bert, "west", "build", "normal"));
        holding.LetGo();
        sea.CallOffice();
        sea.Until(() => Rock.towers[0].buildingLevel == 1, "The works never began");
        sea.Seconds(62);
        Assert.StartsWith("Ordering the upgrade to level 2: 300 gold", Order(bert, "west", "upgrade"));
        sea.Until(() => Rock.towers[0].buildingLevel == 2, "The upgrade never began");
        // Half of the 2000 while the upgrade is under way. The share is what counts: the finished
        // level 2 has half of 4000, not 1000 and not a full hull.
        Towers[0].ServerSetHp(1000);
        sea.Seconds(62);
        Assert.Equal((2, 2000f, 4000f), (Isle.towers[0].level, Towers[0].Hp, Towers[0].MaxHp));
        Assert.Equal("Repairs started: 2 minutes.", Order(bert, "west", "repair"));
        Assert.Equal("Already at the highest level.", Order(bert, "west", "upgrade"));
        sea.Seconds(122);
        Assert.Equal(4000, Towers[0].Hp);
        // Two orders were paid, 1000 - 2 * 300 and 10 - 2 * 2. Repairs cost nothing, nor do the
        // orders that were refused.
        Assert.Equal((400, 6), Treasury(bert));
    }

    [Fact]
    public void The_treasury_pays_for_the_towers_that_were_begun_and_for_no_other()
    {
        // The treasury may have paid although its answer is lost. The islands then have to ask
        // again without paying twice, even across a new start.
        sea.LoseAnswers();
        sea.Orders("isle give rock Anna");
        Order(anna, "west", "build", "normal");
        Order(anna, "east", "build", "normal"); // waits for the first
        Opens(); // meanwhile the server starts again
        sea.Until(() => Rock.towers.All(static tower => tower.buildingLevel == 1), "What was ordered was forgotten");
        Assert.Equal((400, 6), Treasury(anna));

        // The island is taken from under an order.
        using var holding = sea.HoldAnswers("guild_spend");
        holding.Hold();
        sea.Orders("isle give rock Anna");
        Order(anna, "west", "build", "normal");
        // The treasury has paid a third tower, 400 - 300 and 6 - 2, but the islands haven't heard
        // of it yet. In this gap the island changes hands.
        sea.Until(() => Treasury(anna) == (100, 4), "The treasury was never asked");
        sea.Orders("isle give rock Bert");
        holding.LetGo();
        sea.CallOffice();
        sea.Until(() => Treasury(anna) == (400, 6), "The money is not back");
        const string Told = "Your tower can't be built any more: the guild treasury has its price back.";
        // The answer itself may get lost; then it takes another try.
        sea.Until(
            () =>
            {
                sea.Seconds(0.1);
                return anna.Notices.Contains(Told);
            },
            "Anna was not told"
        );
        sea.Seconds(1);
        Assert.All(Isle.towers, static tower => Assert.False(tower.Built || tower.Busy));
        // The old order may no longer block the socket. Bert's guild pays its own price, 1000 -
        // 300 and 10 - 2.
        Assert.StartsWith("Ordering", Order(bert, "west", "build", "normal"));
        sea.Until(() => Treasury(bert) == (700, 8), "The new owner's order got nowhere");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_new_start_finds_the_newest_state(bool isOfficeAway)
    {
        Takes(bert);
        Assert.Equal("GOLD", Isle.ownerTag);
        // Either the office or the file misses the newest state, and the new start has to take it
        // from the other. With the office closed it still knows GOLD as owner; otherwise the file
        // is made unreadable.
        if (isOfficeAway)
            sea.CloseOffice();
        sea.Orders("isle rise");
        Takes(bert);
        sea.Orders("isle give rock Anna");
        sea.Seconds(1);
        if (isOfficeAway)
            sea.OpenOffice();
        else
            File.WriteAllText(EventManager.RealmFile("guild_islands_cache"), "{ torn");
        Opens();
        Assert.Equal(("SEA", "captured"), (Isle.ownerTag, Isle.history[0].kind));
    }

    /// A new machine knows nothing, and the office answers only later.
    [Fact]
    public void What_the_office_knows_outlives_a_lost_file_and_a_start_without_it()
    {
        sea.Orders("isle give rock Bert");
        sea.Orders("isle give rock Anna"); // while the copy before is on its way
        sea.Until(IsleArchive.HaveAllArrived, "The office has no copy");
        sea.CloseOffice();
        // With neither file nor office the islands start as unclaimed, with both garrison towers.
        Opens(forget: true);
        Assert.Equal((2, ""), (Towers.Length, Rock.ownerTag));
        sea.OpenOffice();
        sea.Seconds(7);
        sea.Until(() => Rock.ownerTag == "SEA", "The island was lost");
        // The owner that the office knows wins over the fresh start, whose garrison has to go
        // again.
        Assert.Empty(Towers);
    }

    /// Here the islands are older than at the office, which answers again just when a tower is ordered.
    [Fact]
    public void A_tower_that_nobody_knows_any_more_costs_nothing()
    {
        sea.Orders("isle give rock Anna");
        var old = File.ReadAllText(EventManager.RealmFile("guild_islands_cache"));
        sea.Orders("isle give rock Anna");
        // The second gift makes the office's copy newer than the text kept in old.
        sea.Until(IsleArchive.HaveAllArrived, "The office has no copy");
        sea.CloseOffice();
        GuildIslands.Instance!.Object.Destroy();
        sea.Frames();
        sea.Until(StateFile.HaveAllBeenWritten, "The islands were not saved");
        // Written back only after the old run has saved for the last time, or that save would
        // replace it. Opens leaves no room for this between its steps, so they are done by hand
        // here.
        File.WriteAllText(EventManager.RealmFile("guild_islands_cache"), old);
        GuildIslands.Create();
        Runs();
        sea.OpenOffice();
        Order(anna, "west", "build", "normal");
        for (var i = 0; i < 30; i++)
        {
            sea.Seconds(0.5);
            // Gives real time as well, 600 milliseconds beside the 15 seconds of the sea, for
            // answers that don't follow the sea's clock.
            Thread.Sleep(20);
        }
        // Which state wins isn't fixed, but price and works must agree: either the tower is being
        // built and paid for, or the treasury is whole.
        Assert.Equal(Rock.towers[0].Busy ? (700, 8) : (1000, 10), Treasury(anna));
    }

    [Fact]
    public void An_island_outlives_its_guild()
    {
        sea.Orders("isle give rock Anna");
        sea.Seconds(61);
        Assert.Equal("SEA", Rock.ownerTag);
        Assert.True(Asks(anna, "guild_disband").ok);
        sea.Seconds(61);
        // The guild's end is noticed only after a while. Then the island loses its owner, and the
        // garrison comes back.
        sea.Until(() => !Rock.IsHeld, "Nobody can ever take the island again");
        sea.Seconds(2);
        Assert.Equal(2, Towers.Length);
    }

    [Fact]
    public void An_island_on_which_its_guild_builds_nothing_is_free_after_a_day()
    {
        const float day = 24 * 60 * 60;
        sea.Orders("isle give rock Anna");
        BuildsInTheWest(anna);
        // A day passes, but there is a tower, so SEA keeps the island.
        sea.Frames(3, day);
        Assert.Single(Towers);
        Towers[0].ApplyDamage(5000, bert.Client);
        sea.Orders("isle give rock Anna");
        sea.Orders("isle rise");
        // Ten seconds before the day is over, and one more below, SEA still holds it. The 12 after
        // that lead about three seconds past the day.
        sea.Frames(1, day - 10);
        sea.Seconds(1);
        Assert.Equal("SEA", Rock.ownerTag);
        sea.Seconds(12);
        Assert.Equal((2, ""), (Towers.Length, Isle.ownerTag));
        // The history has its newest line first: the island was left bare, then the garrison came.
        Assert.Equal(["garrison", "bare"], Isle.history.Take(2).Select(static line => line.kind));
        Assert.Equal("[SEA] left The Rock without a tower for a day: its garrison is back.", News.Last());
    }

    [Fact]
    public void A_guild_that_ended_during_the_siege_takes_nothing()
    {
        // Leaves the tower 100 of her 2000, so the siege goes on with GOLD ahead, 1900 to 1000.
        Towers[0].ApplyDamage(1900, bert.Client);
        Towers[1].ApplyDamage(1000, anna.Client);
        Assert.True(Asks(bert, "guild_disband").ok);
        // Time for the end of the guild to be noticed, but less than the two minutes after which
        // the siege would break off and forget SEA's damage too.
        sea.Seconds(61);
        sea.Until(() => Rock.contributions.Count == 1, "The guild that is gone still counts");
        foreach (var tower in Towers)
            tower.ApplyDamage(5000, ShipHullHealth.TheSea);
        Assert.Equal("SEA", Rock.ownerTag);
    }

    [Fact]
    public void Repairs_outlive_a_kill_as_soon_as_they_are_answered()
    {
        sea.Orders("isle give rock Anna");
        BuildsInTheWest(anna);
        sea.Seconds(62);
        Towers[0].ServerSetHp(100);
        sea.Seconds(2);
        // The damage is saved first, so that the next write can only be due to the order.
        sea.Until(StateFile.HaveAllBeenWritten, "The tower was not saved");
        Assert.StartsWith("Repairs started", Order(anna, "west", "repair"));
        sea.Until(StateFile.HaveAllBeenWritten, "The order was not saved");
        var stored = Json.Read<IsleFile>(File.ReadAllText(EventManager.RealmFile("guild_islands_cache")))!;
        // No time of the sea is let pass between the answer and this look at the file, so the
        // repair must have been saved with the order itself.
        Assert.True(stored.islands[0].towers[0].repairEndsAt > 0);
    }

    /// The other one begins while this one is cut off, and knows better, however often this one saves.
    [Fact]
    public void Of_a_realms_servers_one_runs_the_islands()
    {
        sea.Orders("isle give rock Anna");
        sea.Until(IsleArchive.HaveAllArrived, "The office has no copy");
        // Refused as long as this server's own claim holds. After 31 seconds without the office it
        // has lapsed, and the same request succeeds.
        Assert.False(OtherClaims());
        sea.LosesOffice();
        // Each gift changes the state and gives this server something to save, so its count runs
        // ahead while it is cut off.
        for (var i = 0; i < 9; i++)
            sea.Orders("isle give rock Bert");
        sea.Seconds(31);
        Assert.True(OtherClaims());
        var key = Path.GetFileNameWithoutExtension(EventManager.RealmFile("guild_islands"));
        var theirs = Json.Read<IsleFile>(sea.OtherServerAsks(new() { op = "world_load", realm = key }).state)!;
        Assert.Equal("SEA", theirs.islands[0].ownerTag);
        // Puts the other server's state far ahead of the nine changes made here, so that it counts
        // as the newer one.
        theirs.number += 1_000_000_000; // their turn
        (theirs.islands[0].towers[0].role, theirs.islands[0].towers[0].level) = ("normal", 2);
        var save = new ProfileRequest
        {
            op = "world_save",
            realm = key,
            state = Json.Write(theirs),
        };
        Assert.True(sea.OtherServerAsks(save).ok);

        sea.CallOffice();
        sea.Orders("isle reset");
        sea.Until(
            () =>
            {
                sea.Seconds(0.5);
                // OtherClaims is asked in each round because it also keeps the claim with the
                // other server until this one has given way.
                return OtherClaims() && sea.Orders("isle") == Away;
            },
            "Both run them"
        );
        sea.Seconds(1);
        // A server that gives way takes its towers off the sea and tells the captains of no
        // islands.
        Assert.Empty(Towers);
        Assert.Empty(Json.Read<IsleMessage>(anna.Messages.Last(static message => message.Name == Channel).Text)!.islands);

        // The other server claims no more from here on. After 20 seconds its claim still holds;
        // after 40 it has lapsed and this server takes over again, with the level 2 tower that the
        // other one saved.
        sea.Seconds(20);
        Assert.Equal(Away, sea.Orders("isle"));
        sea.Seconds(20);
        Runs();
        Assert.Equal(("SEA", 2), (Rock.ownerTag, Rock.towers[0].level));
    }

    /// <summary>
    /// More than a question: when it succeeds, the claim belongs to the other server from then on.
    /// </summary>
    bool OtherClaims() =>
        sea.OtherServerAsks(
            new()
            {
                op = "event_claim",
                realm = EventManager.Realm,
                eventId = "guild_islands",
            }
        ).ok;

    /// The office comes back later, and knows only the claim of the run that the power cut has ended.
    [Fact]
    public void After_a_power_cut_the_islands_stay_where_they_are()
    {
        sea.LosesOffice();
        sea.Seconds(31);
        // This claim stands for the one that the ended run left behind at the office.
        Assert.True(OtherClaims());
        Opens();
        sea.Orders("isle give rock Anna");
        sea.CallOffice();
        var key = Path.GetFileNameWithoutExtension(EventManager.RealmFile("guild_islands"));
        sea.Until(
            () =>
            {
                sea.Seconds(0.5);
                // Checked in every round: the old claim may not stop the islands even for a moment
                // while the office comes back.
                Assert.NotEqual(Away, sea.Orders("isle"));
                return sea.OtherServerAsks(new() { op = "world_load", realm = key }).state.Contains("SEA");
            },
            "The office never took them"
        );
    }

    [Fact]
    public void An_island_follows_its_guilds_new_tag()
    {
        sea.Orders("isle give rock Anna");
        // The guild's id stays the same and only the tag changes, so the island has to know its
        // owner by the id.
        anna.Get<CaptainProfile>().ServerSetGuild(anna.Get<CaptainProfile>().GuildId, "WAVE");
        sea.Seconds(2);
        Assert.Equal("WAVE", Isle.ownerTag);
    }
}
