/*
 * Runs world events on a sea server in the test's process, from the operator's order through the
 * waves of ships to the payment, and checks what survives restarts, lost files, wrong clocks and a
 * second server of the realm. Raid builds the usual event, and Knows writes it to events.json and
 * reloads it. Orders starts it, Seconds lets it run, and Sinks credits a captain with a ship.
 * Results are read from the server's log, the notices and the ledger. Restarts puts a new
 * EventManager in place once the old one's state is on disk, and OtherServer speaks to the office
 * as another process.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Content;
using Harrowdeep.Events;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.Tests.Game.Profiles;

namespace Harrowdeep.Tests.Game;

/// Fleets that come, fight and pay.
[Collection("Engine")]
public sealed class WorldEventTests : IDisposable
{
    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    /// Two raiders and a trader, then their flagship.
    static EventDef Raid(Action<EventDef>? change = null)
    {
        // Built anew at each call, so a test may change its copy, rows included, without touching
        // another's. A run has 20 seconds of warning, up to 300 of fighting and 5 of ending. At
        // 0.6, one of the first three ships sunk (0.33) doesn't bring the next wave, and two
        // (0.67) do.
        var raid = new EventDef
        {
            id = "raid",
            name = "The Raid",
            zones = ["1-1"],
            startingSeconds = 20,
            durationSeconds = 300,
            endingSeconds = 5,
            nextWaveAtFraction = 0.6f,
            spawns =
            [
                new()
                {
                    npcType = "reef_raider",
                    count = 2,
                    x = 100,
                    damageMultiplier = 0,
                },
                new()
                {
                    npcType = "salt_trader",
                    count = 1,
                    x = 100,
                    damageMultiplier = 0,
                },
                new()
                {
                    npcType = "raider_commodore",
                    count = 1,
                    x = 100,
                    damageMultiplier = 0,
                    wave = 1,
                    boss = true,
                },
            ],
            reward = new()
            {
                gold = 333,
                pearls = 100,
                topBonus = 0.33f,
                topCrew = "lookout_1",
                topCrewDays = 3,
            },
            announceStarting = "They come in {s} seconds.",
        };
        // Comes last, so it can override any value above.
        change?.Invoke(raid);
        return raid;
    }

    static string Shipped => File.ReadAllText(Repository.PathOf("Content/Data/Events/events.json"));

    /// <summary>
    /// Looked up afresh at each use. Sunk ships may still be in the scene, and common ones have no
    /// event's commission; both are left out, so Length counts the event ships still afloat.
    /// </summary>
    static ShipHullHealth[] Fleet =>
        [.. Live.All<ShipHullHealth>().ToArray().Where(static ship => ship is { IsSunk: false, Commission.IsEvent: true })];

    static ShipHullHealth Sinks(string kind, CaptainAtSea by)
    {
        // Takes the first of that kind still afloat and throws if there is none. Damage of a full
        // MaxHp sinks her whatever she has left, and the captain's client gets the credit.
        var ship = Fleet.First(ship => ship.Get<NpcIdentity>()!.Type!.id == kind);
        ship.ApplyDamage(ship.MaxHp, by.Client);
        Assert.True(ship.IsSunk);
        return ship;
    }

    EventNotice[] Told(CaptainAtSea captain) =>
        [
            .. captain
                .Messages.Where(static message => message.Name == "qvdr.event")
                .Select(static message => Json.Read<EventNotice>(message.Text)!),
        ];

    [Fact]
    public void A_fleet_comes_in_waves_and_pays_by_shares()
    {
        sea.Knows(Raid());
        var (anna, bert) = (sea.Ship("Anna"), sea.Ship("Bert"));
        var gold = anna.Record.Profile.gold;
        Assert.StartsWith("started raid-", sea.Orders("start raid"));
        Assert.Equal("raid is already running", sea.Orders("start raid"));
        // A second before the 20 are over nothing may be afloat; a second after them the whole
        // first wave is.
        sea.Seconds(19);
        Assert.Empty(Fleet);
        sea.Seconds(2);
        Assert.Equal(3, Fleet.Length);
        Assert.All(Fleet, static ship => Assert.InRange(ship.Position.X, 0, 200));

        Sinks("reef_raider", anna);
        sea.Seconds(1);
        Assert.Equal(2, Fleet.Length);
        Sinks("salt_trader", bert);
        sea.Seconds(1);
        Assert.Equal(2, Fleet.Length); // the flagship is here
        // Noted before the flagship is sunk, since her end brings the payment.
        var pearls = bert.Record.Profile.pearls;
        Sinks("raider_commodore", anna);
        sea.Seconds(1);
        // A text that occurs twice splits the log into three pieces, one payment for each captain.
        sea.Until(() => sea.Said.Split("Events: paid").Length == 3, "Not both were paid");
        Assert.Equal(100, bert.Record.Profile.pearls - pearls);
        Assert.Contains(anna.Record.Profile.crew, static member => member.id == "lookout_1");
        // Anna sank two ships, the flagship among them, and gets the top bonus: 100 pearls and
        // 0.33 of them make 133, and 333 gold become 442.89, cut down to 442. Bert gets the plain
        // 100 pearls.
        Assert.Contains(sea.Ledger, line => line.reason == "event" && line.uid == anna.Uid && line.delta.EndsWith("pearls:+133"));
        Assert.Contains("The Raid: +0 XP  +442 gold  +133 pearls", anna.Notices);

        Assert.DoesNotContain("Reef Raiders sunk: ", sea.Said); // they bring out no Commodore
        // Longer than the 5 seconds of ending, after which the event is idle again.
        sea.Seconds(6);
        Assert.Empty(Fleet);
        // The first 19 characters end with "idle"; what may follow tells of the schedule.
        Assert.Equal("raid  enabled  idle", sea.Orders("list")[..19]);
        var told = Told(anna);
        // Raid sets a text for the start alone, so no other notice may carry one.
        Assert.Equal(
            ["They come in 20 seconds."],
            told.Where(static notice => notice.text.Length > 0).Select(static notice => notice.text)
        );
        Assert.Contains(told, static notice => notice is { kind: "progress", state: "Active", progress: 0, total: 1, x: 100, zone: "1-1" });
        Assert.Equal("Completed", told.Last(static notice => notice.kind == "ended").state);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_last_flagship_counts_though_the_time_is_up_before_the_ball_lands(bool isStopped)
    {
        // In wave 0 the flagship is there from the beginning, and no other ship has to be sunk
        // first.
        sea.Knows(Raid(static raid => raid.spawns[2].wave = 0));
        var anna = sea.Ship("Anna").At(0, 0);
        sea.Orders("start raid now");
        sea.Seconds(299.5);
        var flagship = Fleet.First(static ship => ship.Get<NpcIdentity>()!.Type!.id == "raider_commodore");
        // From 80 away at a speed of 45 the ball flies for about 1.8 seconds. Fired at 299.5
        // seconds, it lands at about 301.3, when the 300 are over; one second after the shot
        // nothing can have been counted yet.
        flagship.ApplyShot(1e9f, anna.Client, flagship.Position + 80 * Vector3.UnitX, ballSpeed: 45);
        sea.Seconds(1);
        Assert.Equal(0, anna.Record.Profile.sinksNpc);
        // The order to stop comes while the ball is in the air. The captain still gets the
        // sinking, though the event ends as cancelled.
        if (isStopped)
            sea.Orders("stop raid");
        sea.Seconds(3);
        Assert.Equal(1, anna.Record.Profile.sinksNpc);
        Assert.Contains(isStopped ? "Cancelled" : "Ending (success)", sea.Said);
    }

    [Fact]
    public void Twenty_four_captains_who_did_the_same_are_all_paid_but_not_who_only_looked_in()
    {
        // The order below starts wasp_swarm, so that has to be the first event of the shipped
        // document.
        sea.Knows(Json.Read<EventDefList>(Shipped)!.events[0]); // in the home waters
        var bert = sea.Ship("Bert");
        CaptainAtSea[] captains = [.. Enumerable.Range(0, 24).Select(i => sea.Ship($"Ann{(char)('a' + i)}"))];
        sea.Orders("start wasp_swarm now");
        while (!sea.Said.Contains("Active → Ending"))
        {
            sea.Seconds(1);
            foreach (var ship in Fleet)
            {
                // 24 hits of a 25th take 96% of the hull and Bert's hundredth makes 97%, so she is
                // still afloat when the last of them has had a share. The sea does the rest, which
                // gives no captain an edge over another.
                foreach (var captain in captains)
                    ship.ApplyDamage(ship.MaxHp / 25, captain.Client);
                ship.ApplyDamage(ship.MaxHp / 100, bert.Client);
                ship.ApplyDamage(ship.MaxHp, ShipHullHealth.TheSea);
            }
        }
        sea.Until(() => captains.All(captain => sea.Said.Contains($"to {captain.Record.Profile.name}: ")), "Not all were paid");
        Assert.DoesNotContain("to Bert: ", sea.Said);
    }

    [Fact]
    public void A_fleet_arrives_clear_of_who_waits_for_it_and_stays_together()
    {
        var place = new Vector3(300, 0, 0);
        sea.Knows(
            Raid(static raid =>
                raid.spawns = [
                    new()
                    {
                        npcType = "reef_raider",
                        count = 12,
                        x = 300,
                        radius = 85,
                        damageMultiplier = 0,
                    },
                ]
            )
        );
        sea.Ship("Anna").At(300, 0);
        sea.Orders("start raid now");
        sea.Seconds(0.6);
        // Anna lies in the middle of their place. Shortly after the start the raiders must keep at
        // least 78 away from it, though a radius of 85 alone would allow them nearer.
        Assert.All(Fleet, ship => Assert.InRange(Vector3.Distance(ship.Position, place), 78, 215));
        // Forty seconds to gather, then a look after every 5 for 100 more. All of it fits into the
        // raid's 300 seconds, so the event does not end in between.
        sea.Seconds(40);
        for (var i = 0; i < 20; i++)
        {
            sea.Seconds(5);
            Assert.All(Fleet, ship => Assert.InRange(Vector3.Distance(ship.Position, place), 0, 100));
        }
    }

    /// Gilded privateers are at home on a bonus map, where their captain is paid for the map.
    [Fact]
    public void Ships_of_events_pay_what_common_ones_of_their_size_pay_there()
    {
        sea.Knows(
            Raid(static raid =>
                raid.spawns = [
                    new()
                    {
                        // Two of them, so that one is afloat when the other is sunk: the event
                        // goes on, and its own reward does not get among the notices compared
                        // below.
                        npcType = "gilded_privateer",
                        count = 2,
                        zone = "2-1",
                        hpMultiplier = 9,
                    },
                ]
            )
        );
        var anna = sea.Ship("Anna");
        sea.Orders("start raid now");
        sea.Seconds(1);
        Sinks("gilded_privateer", anna);
        // Her hull is set to the usual one of map 2-1, which makes her the measure for a common
        // ship there. The ninefold hull of the event's ship must not raise the pay.
        var raider = sea.Sends("reef_raider", 0, 1200, NpcCatalog.MapHp["2-1"]);
        raider.ApplyDamage(raider.MaxHp, anna.Client);
        sea.Frames();
        // What stands before " gold" holds the XP as well as the gold, so one comparison covers
        // both. The first entry is the event's ship, the second the common one.
        string[] paid = [.. anna.Notices.Where(static told => told.Contains(" XP  +")).Select(static told => told.Split(" gold")[0])];
        Assert.Equal(paid[1], paid[0]);
    }

    [Fact]
    public void Never_more_than_two_begin_by_themselves()
    {
        sea.Ship("Anna");
        // All four fall due after 0.1 minutes, which is 6 seconds. The first asks for two captains
        // and there is one, so a and b take the two places.
        sea.Knows([
            Raid(static raid => (raid.id, raid.firstDelayMinutes, raid.minPlayers) = ("for two captains", 0.1f, 2)),
            .. new[] { "a", "b", "c" }.Select(static id =>
                Raid(raid => (raid.id, raid.firstDelayMinutes, raid.durationSeconds, raid.startingSeconds) = (id, 0.1f, 60, 1))
            ),
        ]);
        string Running() => string.Join(' ', EventManager.Instance!.LiveInstances.Select(static run => run.eventId));
        // The condition itself lets half a second pass: Until alone gives frames without time, and
        // nothing would ever fall due.
        sea.Until(
            () =>
            {
                sea.Seconds(0.5);
                return Running() == "a b";
            },
            "They don't begin"
        );
        // With their warning a and b last 61 seconds, so after 50 both still hold their places and
        // c has to wait.
        sea.Seconds(50);
        Assert.Equal("a b", Running());
        sea.Until(
            () =>
            {
                sea.Seconds(0.5);
                return Running() == "c";
            },
            "The third never comes"
        );
    }

    /// As after a new start of the sea server. Before it the files can be changed.
    void Restarts(Action<string>? meanwhile = null)
    {
        var state = EventManager.RealmFile("state");
        EventManager.Instance!.Object.Destroy();
        // The ships would have gone with the process, so they are taken away by hand.
        foreach (var ship in Fleet)
            ship.Net.Despawn();
        // `meanwhile` may change or delete the state file, and a write still under way would undo
        // that, so the last save is waited for. Time stands still in Until, which is why savedAt
        // can equal Now.
        sea.Until(
            () => File.Exists(state) && Json.Read<EventStateFile>(File.ReadAllText(state))!.savedAt == EventManager.Now,
            "The events were not saved"
        );
        meanwhile?.Invoke(state);
        EventManager.Create();
        sea.Frames(3);
    }

    /// Another process of this realm.
    ProfileResponse OtherServer(CaptainAtSea any, string op, string state = "") =>
        sea.Asks(
            any,
            new()
            {
                op = op,
                secret = Harbour.Secret,
                realm = EventManager.Realm,
                eventId = "raid",
                instance = "other",
                state = state,
            }
        );

    [Fact]
    public void After_a_restart_comes_back_what_was_afloat()
    {
        // The flagship's row stands first: it must not be taken for the ships that were sunk.
        sea.Knows(
            Raid(static raid =>
            {
                // The flagship's row moves to the front: inserting it pushes the old entry to
                // index 3, where it is removed. Both entries are the same object until then. With
                // the wraiths there are four ships in wave 0 and two in wave 1.
                raid.spawns.Insert(0, raid.spawns[2]);
                raid.spawns.RemoveAt(3);
                raid.spawns[0].wave = 0;
                raid.spawns.Add(
                    new()
                    {
                        npcType = "mist_wraith",
                        count = 2,
                        x = 100,
                        wave = 1,
                        damageMultiplier = 0,
                    }
                );
                raid.announceActive = "Here they are.";
            })
        );
        var anna = sea.Ship("Anna");
        sea.Orders("start raid now");
        sea.Seconds(1);
        // Three of the four sunk are 0.75, more than 0.6, so the wraiths come. One of them is sunk
        // as well, which makes four of six and leaves one wraith and the flagship for the restart.
        Sinks("reef_raider", anna);
        Sinks("reef_raider", anna);
        Sinks("salt_trader", anna);
        sea.Seconds(1);
        Sinks("mist_wraith", anna);
        sea.Seconds(1);
        Restarts();
        sea.Until(() => sea.Said.Contains("resuming"), "Nobody takes the fleet up again");
        // The fleet stays away for about 15 seconds after the restart: nothing is afloat after 14,
        // and after 16 the two that were left are back.
        sea.Seconds(14);
        Assert.Empty(Fleet);
        sea.Seconds(2);
        Assert.Equal(["mist_wraith", "raider_commodore"], Fleet.Select(static ship => ship.Get<NpcIdentity>()!.Type!.id).Order());
        Assert.Contains("sunk 4/6 boss 0/1", sea.Orders("inspect raid"));
        // Her end is enough for a success, although a wraith is still afloat.
        Sinks("raider_commodore", anna);
        sea.Seconds(1);
        Assert.Contains("Ending success", sea.Orders("inspect raid"));
        // Anna stayed connected through the restart, so a second notice would mean that the
        // resumed run had announced itself again.
        Assert.Single(Told(anna), static notice => notice.text == "Here they are.");
    }

    [Fact]
    public void Who_has_left_is_paid_when_he_returns_and_only_once()
    {
        sea.Knows(Raid());
        var (anna, bert) = (sea.Ship("Anna"), sea.Ship("Bert"));
        sea.Orders("start raid now");
        sea.Seconds(1);
        Sinks("reef_raider", anna);
        Sinks("reef_raider", bert);
        // She has earned a share with her raider and leaves before the end, so her pay has to wait
        // for her.
        anna.Record.LoggedOut = true;
        anna.Drops();
        sea.Seconds(1);
        Sinks("raider_commodore", bert);
        sea.Seconds(1);
        sea.Until(() => sea.Said.Contains("to Bert:"), "Bert was not paid");

        var owed = "";
        // Keeps the state as it was while Anna was still owed; the second restart puts it back.
        Restarts(state => owed = File.ReadAllText(state));
        sea.Until(() => sea.Knock("Anna").IsConnected, "Anna was not let in");
        sea.Frames(3);
        sea.Until(() => sea.Said.Contains("to Anna:"), "Anna was not paid");
        // This server forgets that it has paid her; the office's copy is gone, too.
        Restarts(state =>
        {
            // With the old file back and an empty copy at the office, this server again believes
            // that it owes her. The debt must be struck off all the same, and the ledger may show
            // one payment of pearls.
            File.WriteAllText(state, owed);
            Assert.True(OtherServer(bert, "event_store").ok);
        });
        sea.Seconds(1);
        sea.Until(() => EventManager.Instance!.State.pending.Count == 0, "What Anna has had is still owed");
        Assert.Single(sea.Ledger, line => line.reason == "event" && line.uid == anna.Uid && line.delta.Contains("pearls"));
    }

    static string Owed(CaptainAtSea captain)
    {
        // The key names the run and the captain. It stands in rewardedKeys as well as in pending:
        // a reward already granted but still pending has to be paid.
        var owed = new PendingReward
        {
            key = "ev:raid-1:" + captain.Uid,
            uid = captain.Uid,
            eventName = "The Raid",
            pearls = 70,
        };
        return Json.Write(new EventStateFile { pending = [owed], rewardedKeys = [owed.key] });
    }

    void GetsWhatSheIsOwed(CaptainAtSea captain) =>
        sea.Until(
            () =>
            {
                // Time has to pass here, or the server would not come to ask the office again. The
                // log line with the very key and sum shows that the debt from the office's copy
                // was taken over.
                sea.Seconds(0.5);
                return sea.Said.Contains($"Events: paid ev:raid-1:{captain.Uid} to Anna: 0 gold, 0 XP, 70 pearls");
            },
            "What Anna is owed was written over"
        );

    [Fact]
    public void What_the_office_keeps_for_captains_outlives_a_server_that_starts_without_it()
    {
        var anna = sea.Ship("Anna");
        Restarts(state =>
        {
            // The order counts: the copy must be at the office before it closes, and without its
            // own file the server then starts knowing of no debt.
            Assert.True(OtherServer(anna, "event_store", Owed(anna)).ok);
            File.Delete(state);
            sea.CloseOffice();
        });
        sea.Seconds(5);
        // The server now has a state without debts that it could send. When the office opens, it
        // must take over the copy there before it writes its own.
        Assert.Empty(EventManager.Instance!.State.pending);
        sea.OpenOffice();
        GetsWhatSheIsOwed(anna);
    }

    [Fact]
    public void An_office_whose_disk_fails_for_a_moment_is_asked_again_before_its_copy_is_written_over()
    {
        var anna = sea.Ship("Anna");
        FileStream? held = null;
        Restarts(state =>
        {
            Assert.True(OtherServer(anna, "event_store", Owed(anna)).ok);
            File.Delete(state);
            // FileShare.None keeps the office from opening its copy, while the office itself goes
            // on running.
            held = new FileStream(sea.OfficeCopy, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        });
        sea.Seconds(5);
        // Up to here the copy could not be read. The server must not take that for an office that
        // has none, or its empty state would replace Anna's 70 pearls.
        held!.Dispose();
        GetsWhatSheIsOwed(anna);
    }

    [Fact]
    public void Half_a_copy_is_set_aside_before_the_next_one_goes_over_it()
    {
        var anna = sea.Ship("Anna");
        // Without its last 9 characters the text is no longer valid JSON.
        var half = Owed(anna)[..^9];
        Restarts(state =>
        {
            Assert.True(OtherServer(anna, "event_store", half).ok);
            File.Delete(state);
        });
        var folder = Path.GetDirectoryName(EventManager.RealmFile("state"))!;
        // Looks for the content, as the rule is that the damaged text is kept whole, under
        // whatever name.
        Assert.Contains(Directory.GetFiles(folder), file => File.ReadAllText(file) == half);
    }

    [Fact]
    public void An_event_runs_on_one_server_of_a_realm()
    {
        sea.Knows(Raid());
        var anna = sea.Ship("Anna");
        Assert.True(OtherServer(anna, "event_claim").ok);
        Assert.Equal($"raid refused: raid already runs on another server process of realm {EventManager.Realm}", sea.Orders("start raid"));
        // The other process does not renew its claim, and 31 seconds are enough for it to lapse.
        sea.Seconds(31);
        Assert.StartsWith("started", sea.Orders("start raid now"));
        sea.Seconds(8);
        // Now the claim belongs to this server, and the other one is turned away.
        Assert.False(OtherServer(anna, "event_claim").ok);

        // While this one starts again, another takes the run over.
        Restarts(_ =>
        {
            // With its manager gone this server renews nothing, so the other can have the claim,
            // while the state file here still tells of the run.
            sea.Seconds(31);
            Assert.True(OtherServer(anna, "event_claim").ok);
        });
        sea.Until(
            () =>
            {
                sea.Seconds(0.5);
                // Claimed again at each step, so that the claim does not lapse and fall back to
                // this server.
                OtherServer(anna, "event_claim");
                return sea.Said.Contains("left to the other server");
            },
            "Both run it"
        );
        Assert.Empty(Fleet);
        Assert.Equal("raid: no instance yet", sea.Orders("inspect raid"));
    }

    [Fact]
    public void A_clock_that_ran_a_month_ahead_keeps_no_event_away_and_none_here()
    {
        sea.Knows(Raid(static raid => (raid.intervalMinutes, raid.durationSeconds) = (60, 7200)));
        // 720 hours are 30 days.
        sea.ClockIsWrongBy(720);
        Restarts(static _ => Clock.Source = Clock.Source); // another process believes what it reads first
        sea.Orders("start raid now");
        sea.Seconds(2);
        sea.ClockIsWrongBy(0);
        sea.Seconds(1);
        sea.Frames(1, 3601); // it is believed
        sea.Seconds(1);
        // A run that kept the wrong clock's times would end about 30 days from now, so what is
        // left must fit into its 7200 seconds. The next start has to be moved as well, or the
        // event would stay away for a month.
        Assert.InRange(EventManager.Instance!.Live("raid")!.endsAt - EventManager.Now, 0, 7200);
        Assert.InRange(EventManager.Instance.Schedule("raid")!.nextAt - EventManager.Now, 0, 2 * 3600);
    }

    [Fact]
    public void After_hours_without_captains_events_come_one_after_the_other()
    {
        sea.Knows(
            Raid(static raid => raid.firstDelayMinutes = 30),
            Raid(static raid =>
            {
                raid.id = "early";
                raid.firstDelayMinutes = 10;
                raid.announceStarting = "";
            }),
            Raid(static raid => (raid.id, raid.enabled) = ("never", false))
        );
        // Ten frames of 600 seconds are 100 minutes, well past the 10 and 30 at which the two
        // enabled events were due. Without a captain neither begins.
        for (var i = 0; i < 10; i++)
            sea.Frames(1, 600);
        Assert.DoesNotContain("Starting", sea.Orders("list"));
        sea.Ship("Anna");
        sea.Until(
            () =>
            {
                sea.Seconds(0.5);
                return sea.Orders("list").Contains("early  enabled  Starting");
            },
            "Nothing begins"
        );
        // Both were overdue when Anna came. The early one goes first, and the raid must have got a
        // later time instead of starting beside it.
        sea.Seconds(60);
        Assert.Contains("raid  enabled  idle  next in 11", sea.Orders("list"));
    }

    [Fact]
    public void Events_that_are_gone_from_their_document_end_and_damaged_ones_stay()
    {
        // An unknown kind of ship is reported, but the raid can still be started. The definition
        // without an id must not make the reload fail.
        sea.Knows(Raid(static raid => raid.spawns.Add(new() { npcType = "kraken" })), new EventDef { name = "Without an id" });
        Assert.Contains("bad spawn kraken in 1-1", sea.Said);
        sea.Orders("start raid now");
        sea.Seconds(1);
        File.WriteAllText(ServerConfig.PathOf("events.json"), "{ \"events\": [ {");
        Assert.StartsWith("failed: ", sea.Orders("reload"));
        // The brackets are complete here, but the id is a lone half of a surrogate pair and thus
        // no valid text. This reload has to fail like the one before, and the raid goes on under
        // its old definition.
        File.WriteAllText(ServerConfig.PathOf("events.json"), """{ "events": [ { "id": "\ud800" } ] }""");
        Assert.StartsWith("failed: ", sea.Orders("reload"));
        Assert.Contains("raid  enabled  Active", sea.Orders("list"));
        // An empty list is a valid document, unlike the two before, so this one does end the raid
        // and takes its ships away.
        sea.Knows();
        Assert.Empty(Fleet);
        Assert.Contains(EventManager.Instance!.State.instances, static run =>
            run is { state: EventState.Cancelled, result: "definition removed" }
        );
    }

    [Fact]
    public void A_document_that_is_damaged_when_the_sea_opens_leaves_the_shipped_events()
    {
        BuiltIn.Add("Events/events", new TextAsset("events", System.Text.Encoding.UTF8.GetBytes(Shipped)));
        // The file is damaged after the old manager has gone and before the new one reads it. With
        // no earlier definitions in memory, the built-in ones have to serve.
        Restarts(static _ => File.WriteAllText(ServerConfig.PathOf("events.json"), "{ \"events\": [ {"));
        // Taken out before the assertion, so that a failure there does not leave it to later
        // tests.
        BuiltIn.Remove("Events/events");
        Assert.StartsWith("wasp_swarm  enabled  idle", sea.Orders("list"));
    }

    // csharpier-ignore
    static readonly (string Order, string Refusal)[] refusals =
    [
        ("", "empty command"),
        ("start", "usage: start ID [now]"),
        ("START kraken", "unknown event 'kraken'"),
        ("dance", "unknown command 'dance' (list, start, stop, inspect, reset, enable, disable, announce, restart, reload, maps, validate, npc)"),
        ("dance now", "unknown event 'now'"),
        ("stop raid", "raid is not running"),
        ("inspect raid", "raid: no instance yet"),
        ("announce  ", "usage: announce TEXT"),
        ("restart 4", "usage: restart SECONDS (5..600) [quit]"),
        ("restart quit", "usage: restart SECONDS (5..600) [quit]"),
        ("crew grant nobody lookout_1", "no captain 'nobody' online on this map"),
        ("crew grant Anna lookout_1 91", "usage: DAYS 1..90"),
        ("crew grant Anna kraken", "unknown or not-yet-available crew 'kraken' (crew list)"),
        ("cannon grant Anna 10001", "usage: cannon grant CAPTAIN N (N of every cannon type, 1..10000)"),
        ("rank set pvpRepeatFactor 1.5", "usage: pvpRepeatFactor 0..1"),
        ("rank set PVP 3", "unknown key 'PVP' (rank rules)"),
        ("rank scar Anna 25", "usage: rank scar CAPTAIN +/-N"),
        ("rank adjust Anna 0", "usage: rank adjust CAPTAIN +/-N [REASON]"),
    ];

    [Fact]
    public void Orders_that_can_not_be_carried_out_say_why()
    {
        // The raid and Anna have to exist: orders such as "stop raid" and "crew grant Anna
        // lookout_1 91" must get past the look-up to fail at a later check.
        sea.Knows(Raid());
        sea.Ship("Anna");
        Assert.All(refusals, static row =>
            Assert.Equal(Harrowdeep.Captains.Answer.No(row.Refusal), EventManager.Instance!.Command(row.Order, "test"))
        );
    }

    [Fact]
    public void Operators_give_crew_cannons_scars_and_renown()
    {
        // The figures lie near their bounds: 18 scars and 5 more stop at 20, and 4 renown less 10
        // stop at 0.
        var anna = sea.Ship("Anna", static stored => (stored.renown, stored.scars) = (4, 18));
        Assert.Equal("granted Lookout 1 to Anna (+7 days)", sea.Orders("crew grant anna lookout_1"));
        Assert.EndsWith("cannon types to Anna", sea.Orders($"cannon grant {anna.Uid} 3"));
        Assert.Equal("Anna: scars 18 -> 20 (D = 0.00 from the next daily ranking)", sea.Orders("rank scar Anna +5"));
        Assert.StartsWith("Anna: renown 4 -> 0 ", sea.Orders("rank adjust Anna -10 lost, a bet"));
        sea.Seconds(16);
        // The ledger keeps the -10 that was ordered, with before and after to show what came of
        // it. The comma in the reason has become a semicolon, since commas part the fields of this
        // text.
        sea.Until(
            () => sea.Ledger.Any(static line => line.delta == "renown:-10,before:4,after:0,by:test,reason:lost; a bet"),
            "It is in no ledger"
        );
        // The order is answered with 12.9, while the summary below shows the whole number 12.
        Assert.Equal("pvp = 12.9 (saved to ranking.json; this map server)", sea.Orders("rank set pvp 12.9"));
        Assert.StartsWith("renown: pvp 12 (", sea.Orders("rank"));
        // The rules are static and outlive this sea, so the value is set to 10 again for the tests
        // that follow.
        RankCatalog.Rules.pvp = 10;
    }

    [Fact]
    public void Who_has_looked_for_another_sea_first_has_events_in_his_own()
    {
        sea.Knows(Raid());
        var session = NetSession.Current;
        Ends();
        // Nobody has to answer there: it is enough that the session has been a client before it
        // becomes a host.
        Assert.True(session.StartClient("127.0.0.1", 1));
        sea.Frames();
        Ends();
        Assert.True(session.StartHost(0, "127.0.0.1"));
        sea.Orders("start raid now");
        sea.Seconds(1);
        Assert.NotEmpty(Fleet);

        // The way back to the login needs a scene of this name, and an empty one will do.
        Harrowdeep.Engine.Scenes.Register(GameScenes.FrontEnd, static () => { });
        NetworkGameManager.ReturnToLogin(null);
        sea.Until(() => !session.IsListening, "He can't leave it");
        Assert.Null(EventManager.Instance); // its events go on when he opens it again

        void Ends()
        {
            session.Shutdown();
            // A session ends over several frames, and the next one may start only after that.
            sea.Until(() => !session.IsListening, "The session does not end");
        }
    }

    [Fact]
    public void Before_a_restart_all_are_told_and_then_nobody_is_let_in()
    {
        var anna = sea.Ship("Anna");
        Assert.Equal("restart in 40s announced", sea.Orders("restart 40"));
        sea.Seconds(39);
        // With one second left, the reminders at 40, 30 and 10 seconds have gone out. secondsLeft
        // is a fraction, hence the rounding.
        Assert.Equal(
            [40, 30, 10],
            Told(anna).Where(static notice => notice.kind == "restart").Select(static notice => (int)Math.Round(notice.secondsLeft))
        );
        // Signing in takes no more than a few frames, so Bert still arrives before the 40 seconds
        // are over. He missed the reminders and has to be told on arrival.
        var bert = sea.Ship("Bert");
        Assert.Contains(Told(bert), static notice => notice.kind == "restart");
        // A little over 41 seconds have passed now, so the door must be shut.
        sea.Seconds(2);
        Assert.Equal("The sea server is restarting.", sea.Knock("Carl").RefusedWith);
    }
}
