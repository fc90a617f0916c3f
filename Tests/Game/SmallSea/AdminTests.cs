/*
 * Drives the admin panel, the command inbox and the operators' command line against a small sea,
 * and checks replies, stored profiles, ledger, log and audit. Panel requests go through Asks,
 * which pairs each request with its reply by a running number; operators' lines go through
 * sea.Orders or EventManager.Command. Time passes in the sea when a test calls Seconds or Frames,
 * while Until waits for work that finishes outside the frame, such as saves and files. The list of
 * admin names is shared by the process, so Dispose takes the added name out again.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Chat;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game;

/// What admins and operators do at sea, and who else would like to.
[Collection("Engine")]
public sealed class AdminTests : IDisposable
{
    /// <summary>
    /// Signs that may stand inside texts for captains; Plain takes them out so that the words can
    /// be compared.
    /// </summary>
    const string Marks = "\uE000\uE001";

    readonly SmallSea sea = new();
    /// <summary>
    /// Counts up over the captains of a test, so no two requests share a number and an older reply
    /// is not taken for a new one.
    /// </summary>
    int rid;

    /// <summary>
    /// The name is entered in small letters while the captain is called Anna, so the tests also
    /// rely on case making no difference.
    /// </summary>
    public AdminTests() => AdminCatalog.Names.Add("anna");

    public void Dispose()
    {
        AdminCatalog.Names.Remove("anna");
        sea.Dispose();
    }

    /// <summary>
    /// Reads through the captain's messages afresh at each call and keeps those of the admin
    /// channel, in the order they came.
    /// </summary>
    static AdminReply[] Replies(CaptainAtSea captain) =>
        [.. captain.Messages.Where(static m => m.Name == AdminReply.Channel).Select(static m => Json.Read<AdminReply>(m.Text)!)];

    /// <summary>
    /// Answers null when no reply with this number has come. A command is looked up right after it
    /// is sent, so null there means that its answer is still held back.
    /// </summary>
    AdminReply? Asks(CaptainAtSea captain, string op, string line = "")
    {
        var asked = ++rid;
        captain.Says(
            AdminRequest.Channel,
            Json.Write(
                new AdminRequest
                {
                    rid = asked,
                    op = op,
                    line = line,
                }
            )
        );
        // The state is not ready at once: up to 50 frames, with 2 ms of real time between them,
        // give it a chance. A request that is ignored runs through them all and ends in null.
        if (op == AdminRequest.State)
            for (var i = 0; i < 50 && Replies(captain).All(reply => reply.rid != asked); i++, Thread.Sleep(2))
                sea.Frames(1, 0);
        return Replies(captain).LastOrDefault(reply => reply.rid == asked);
    }

    (bool, string) Orders(CaptainAtSea captain, string line) =>
        Asks(captain, AdminRequest.Command, line) is { } r ? (r.ok, r.text) : default;

    /// <summary>
    /// Empty as long as there is no file, so a test can poll it from the start.
    /// </summary>
    static string Audit =>
        Path.ChangeExtension(EventManager.RealmFile("admin_audit"), ".log") is var file && File.Exists(file) ? File.ReadAllText(file) : "";

    static string Plain(string text) => string.Concat(text.Where(static letter => !Marks.Contains(letter)));

    [Fact]
    public void The_panel_orders_what_it_may_and_every_order_stands_in_the_audit()
    {
        var anna = sea.Ship("Anna");
        // Blanks at the ends are cut off but the two inside stay, as the first audit line below
        // shows.
        Assert.Equal((true, "announced"), Orders(anna, "  announce  Ahoy "));
        Assert.True(Orders(anna, "tune list").Item1);
        Assert.False(Orders(anna, "tune set items stone Nothing 5").Item1);
        Assert.Equal((false, "'gold' is not available in the game panel (use Dareriv Aduvi)."), Orders(anna, "GOLD Anna +5 me"));
        Assert.StartsWith("'npc' is not", Orders(anna, "npc  SINK 5").Item2);
        Assert.True(Orders(anna, "npc list").Item1);
        Assert.Equal((false, "unknown request"), Asks(anna, "dance") is { } r ? (r.ok, r.text) : default);
        sea.Seconds(3);
        // Six commands have gone before. After three seconds there is room for four more and the
        // fifth is refused; eight seconds later one passes again.
        foreach (var _ in Enumerable.Range(0, 4))
            Assert.True(Orders(anna, "maps").Item1);
        Assert.Equal((false, "Too many commands: wait a few seconds."), Orders(anna, "maps"));
        sea.Seconds(8);
        Assert.True(Orders(anna, "maps").Item1);

        // The last line ends with a line break too, so eleven pieces mean at least ten written
        // lines.
        sea.Until(() => Audit.Split('\n').Length >= 11, "The audit is not written");
        var lines = Audit.TrimEnd().Split('\n');
        Assert.Matches(
            "^{\"utc\":\"[^\"]+Z\",\"who\":\"Anna \\(QV-[0-9]+\\)\",\"op\":\"cmd\",\"line\":\"announce  Ahoy\",\"result\":\"announced\"}$",
            lines[0]
        );
        Assert.Contains("\"line\":\"GOLD Anna +5 me\",\"result\":\"refused: not offered in game\"", Audit);
        // U+202E turns the reading direction round and could make an entry look like another
        // order. The audit must hold the line without it.
        Assert.False(Orders(anna, "gold Anna \u202E5+ em").Item1);
        sea.Until(() => Audit.Contains("\"line\":\"gold Anna 5+ em\""), "A sign that turns the line round stands in the audit");
    }

    [Fact]
    public void Who_is_no_admin_reads_so_and_fills_neither_log_nor_audit()
    {
        var bert = sea.Ship("Bert");
        // Eight equal refusals must leave one line in the log and one in the audit. The line break
        // must not let the captain begin a log line of his own, and of the 300 letters no more
        // than 200 may arrive there.
        for (var i = 0; i < 8; i++)
            Assert.Equal((false, "Admins only."), Orders(bert, $"start raid\n[Harrowdeep] Server hacked {new string('x', 300)}"));
        Assert.Equal("Admins only.", Asks(bert, AdminRequest.State)!.text);
        Assert.Single(sea.Said.Split('\n'), static line => line.Contains("hacked"));
        Assert.DoesNotContain(sea.Said.Split('\n'), static line => line.StartsWith("Server hacked") || line.Contains(new string('x', 201)));
        sea.Until(() => Audit.EndsWith('\n'), "The audit is not written");
        Assert.Contains("refused: not an admin", Assert.Single(Audit.TrimEnd().Split('\n')));
        // Half a JSON object, sent over and over: within 60 messages the server must cut the line.
        for (var i = 0; i < 60 && bert.IsConnected; i++)
            bert.Says(AdminRequest.Channel, "{");
        Assert.StartsWith("Disconnected: too many", bert.RefusedWith);
    }

    [Fact]
    public void Files_and_panels_are_answered_when_the_captain_is_saved_and_half_a_file_waits()
    {
        var anna = sea.Ship("Anna", static stored => stored.gold = 200);
        var result = Path.Combine(Path.GetDirectoryName(EventManager.Inbox)!, "outbox", "gift.result");
        var file = Path.Combine(EventManager.Inbox, "gift.cmd");
        File.WriteAllText(file, "gold Anna +1");
        // The sea has its own clock, so the file's time is set by that clock and not by the
        // machine's.
        File.SetLastWriteTimeUtc(file, Clock.Utc);
        sea.Seconds(0.9);
        // After 0.9 seconds the half-written order must still lie untouched. Had it been carried
        // out, she would have 1 gold more than the 1200 expected below.
        File.WriteAllText(file, "gold Anna +1000 sorry\r\n\n list");
        File.SetLastWriteTimeUtc(file, Clock.Utc.AddSeconds(3600)); // by a clock that is wrong

        // Holds back the answers to saves, which opens the gap between a change in memory and its
        // safe storage.
        using var holding = sea.HoldAnswers("save");
        holding.Hold();
        // The default pair stands for no reply: the panel stays silent until her profile is saved.
        Assert.Equal(default, Orders(anna, "rank adjust Anna +500 well fought"));
        sea.Seconds(1);
        sea.Until(() => holding.Waiting > 0, "She is not saved");
        // The 200 + 1000 gold is already in her profile, yet no result file may exist, because an
        // operator who reads it takes the gold as stored.
        Assert.Equal(1200, anna.Record.Profile.gold);
        Assert.False(File.Exists(result));
        holding.LetGo();
        sea.CallOffice();
        sea.Until(() => File.Exists(result) && Replies(anna).Length > 0, "Nobody was answered");
        Assert.StartsWith("> gold Anna +1000 sorry\nAnna: gold 200 -> ", File.ReadAllText(result));
        // The empty line in the file gives no entry, and the blank before "list" is gone.
        Assert.EndsWith("> list\n\n", File.ReadAllText(result));
        Assert.Equal(1200, sea.Stored(anna).gold);
    }

    [Fact]
    public void An_answer_of_a_whole_document_does_not_swell_the_feed()
    {
        var anna = sea.Ship("Anna");
        Assert.True(Orders(anna, "tune get items").Item2.Length > 100_000);
        // The reply carries the whole document of over 100,000 letters, but the feed, which goes
        // out with each state, must keep its lines to 500.
        Assert.All(Asks(anna, AdminRequest.State)!.state.feed, static line => Assert.InRange(line.text.Length, 1, 500));
    }

    [Fact]
    public void An_admin_sees_the_whole_sea_but_not_twice_in_a_second()
    {
        // The places put Anna in 1-1, Bert in 2-1 and the raider in 1-2, so that each map has a
        // count of its own.
        var (anna, bert) = (sea.Ship("Anna"), sea.Ship("Bert", static stored => stored.level = 3).At(0, 700));
        var raider = sea.Sends("reef_raider", 700, 0, 500);
        sea.Orders("npc spawn clawmaw 2-1 2");
        sea.Seconds(1);
        bert.Drops();
        sea.Seconds(1);
        var state = Asks(anna, AdminRequest.State)!.state;
        // No time passes in between by the test's own doing, so the second request gets no reply.
        Assert.Null(Asks(anna, AdminRequest.State));
        Assert.Equal(["Anna sailing 1-1", "Bert lingering 2-1"], state.players.Select(static p => $"{p.name} {p.status} {p.map}"));
        Assert.Equal((3, 3), (state.npcs.Count, state.server.npcs));
        Assert.Equal(raider.Net.Id, state.npcs.Single(static npc => npc.type == "reef_raider").id);
        // Sorted pairs of NPCs and players: 1-2 has the raider alone, 1-1 has Anna alone, and 2-1
        // has two Clawmaws with Bert's lingering ship, which still counts as a player.
        Assert.Equal([(0, 1), (1, 0), (2, 1)], state.maps.Select(static map => (map.npcs, map.players)).Order());
        Assert.Equal(2, state.npcs.Count(static npc => npc is { kind: "admin", map: "2-1", maxHp: > 0 }));
        Assert.Contains(state.feed, static line => line is { kind: "npc", text: "test spawned 2 × Clawmaw in 2-1" });
        Assert.Contains(state.feed, static line => line is { kind: "leave", text: "Bert left" });
        sea.Ship("Bert");
        sea.Seconds(1);
        state = Asks(anna, AdminRequest.State)!.state;
        Assert.Equal(EventManager.Realm, state.server.realm);
        // Once for his first coming and once for his return, though his ship had never left the
        // sea.
        Assert.Equal(2, state.feed.Count(static line => line.text.StartsWith("Bert is aboard")));
    }

    [Fact]
    public void Gold_items_and_designs_are_told_to_the_captain_and_saved_before_the_operator_hears_of_it()
    {
        var bert = sea.Ship("Bert", static stored =>
        {
            stored.gold = 200;
            stored.activeDesign = "ev_unity";
            stored.designs.Add("ev_unity");
        });
        // The answer comes back at once with its text; its Kept task completes later, when the
        // profile is saved. Stored values may be read after that.
        Answer Gives(string line) => EventManager.Instance!.Command(line, "monitor:Kim");
        var answer = Gives("gold bert +1000 sorry, Bert");
        // The thousands sign may be a no-break space or a comma; both become a plain blank before
        // comparing.
        Assert.Equal("Bert: gold 200 -> 1 200", answer.Text.Replace('\u00A0', ' ').Replace(',', ' '));
        sea.Until(() => answer.Kept!.IsCompleted, "He is not saved");
        Assert.Equal(1200, sea.Stored(bert).gold);
        // Commas part the fields of a ledger entry, so the one in the reason is turned into a
        // semicolon. The logbook keeps it as typed.
        Assert.Equal(
            "gold:+1000,before:200,after:1200,by:monitor:Kim,reason:sorry; Bert",
            sea.Ledger.Last(static line => line.reason == "admin_gold").delta
        );
        Assert.EndsWith("x Gold. Reason: Admin (sorry, Bert).", Plain(sea.Stored(bert).logbook[0].text));

        // More than he has: 1200 - 5000 stops at 0, and the logbook names what was really taken.
        Gives("gold Bert -5000 a mistake");
        Assert.Contains("200 x Gold was removed", Plain(bert.Record.Profile.logbook[0].text));
        Assert.Equal(0, bert.Record.Profile.gold);

        Assert.True(Gives($"item {bert.Uid} hollow +50 for the fight").IsDone);
        var taken = Gives("design Bert ev_unity - it was lent");
        Assert.True(taken.IsDone, taken.Text);
        sea.Frames(3);
        // He was sailing under the design that was taken, so the ship must fall back to the
        // default one.
        Assert.Equal("elite_1", bert.Get<CaptainProfile>().Design);
        Assert.Contains(bert.Notices, static notice => Plain(notice) == "The Unity design was removed. Reason: Admin (it was lent).");
        sea.Until(() => taken.Kept!.IsCompleted, "He is not saved");
        // A new captain already owns some of this item, so the expected count is the starter's
        // number plus 50.
        Assert.Equal(50 + StarterProfile.Create("QV-1", "New").Count("hollow"), sea.Stored(bert).Count("hollow"));
    }

    [Theory]
    [InlineData("gold Bert 0 why", "usage: gold CAPTAIN +/-N REASON")]
    [InlineData("gold Bert 1000000001 why", "usage: gold CAPTAIN +/-N REASON")]
    [InlineData("gold Nobody 5 why", "no captain 'Nobody' online on this map")]
    [InlineData("item Bert rum 5 why", "unknown item 'rum'")]
    [InlineData("item Bert admin_tortuga_light 5 why", "Admin Tortuga Light never runs out")]
    [InlineData("design Bert elite_1 - why", "failed: Bert Elite 1 is the default design: it cannot be taken")]
    [InlineData("design Bert elite_2 - why", "failed: Bert the Elite 2 comes with elite level 2: it cannot be taken")]
    [InlineData("design Bert ev_kraken - why", "failed: Bert does not own the Kraken's Call design")]
    [InlineData("design Bert admin_galley + why", "failed: Bert Golden Galley belongs to the admin fleet: it is never granted")]
    [InlineData("kick Nobody", "no captain 'Nobody' at sea on this server")]
    [InlineData("mute Bert 0", "usage: mute CAPTAIN MINUTES(1..525600) [REASON]")]
    [InlineData("unmute Bert", "Bert was not muted here")]
    [InlineData("npc spawn reef_raider 1-1 11", "usage: npc spawn TYPE MAP [COUNT 1..10]")]
    [InlineData("npc spawn reef_raider 9-9", "unknown map '9-9' (1-1, 1-2, 2-1)")]
    [InlineData("npc despawn 1", "no NPC with id 1")]
    public void What_cannot_be_done_is_refused_with_its_reason(string line, string refusal)
    {
        // Elite level 5 gives him the Elite 2 design by rank, which lets that case fail because of
        // the rank and not because he lacks the design.
        sea.Ship("Bert", static stored => stored.eliteLevel = 5);
        var answer = EventManager.Instance!.Command(line, "test");
        Assert.Equal((refusal, false), (answer.Text, answer.IsDone));
    }

    [Fact]
    public void Who_is_muted_by_uid_while_ashore_is_silent_when_he_comes()
    {
        var anna = sea.Ship("Anna");
        var bert = sea.Ship("Bert");
        var uid = bert.Uid;
        // Logged out before the line drops, his ship does not linger, so the mute must work with
        // nothing but his uid.
        bert.Record.LoggedOut = true;
        bert.Drops();
        sea.Seconds(1);
        Assert.Equal($"{uid} muted for 5 minute(s) (not on this server)", sea.Orders($"mute {uid} 5"));
        // The mute was kept under the uid and must take hold as he signs in, before his first
        // word.
        bert = sea.Ship("Bert");
        bert.Says(ChatService.Channel, """{"text":"Hear me"}""");
        Assert.DoesNotContain(anna.Messages, static m => m.Text.Contains("Hear me"));
        Assert.Contains(uid, sea.Orders("mutes"));
        Assert.Equal("Bert can chat again", sea.Orders("unmute Bert"));
        bert.Says(ChatService.Channel, """{"text":"Hear me"}""");
        sea.Seconds(1);
        Assert.Contains(anna.Messages, static m => m.Text.Contains("Hear me"));
    }

    [Fact]
    public void A_kicked_captain_reads_the_reason_and_his_ship_goes_with_him()
    {
        var (bert, cleo) = (sea.Ship("Bert"), sea.Ship("Cleo"));
        Assert.Equal("kicked Bert", sea.Orders("kick bert foul play"));
        // Her line drops without a logout, so her ship lingers. A kick must then take the ship
        // away, as there is no connection to close.
        cleo.Drops();
        sea.Seconds(1);
        Assert.Equal("Removed from the sea by an admin: foul play", Plain(bert.RefusedWith!));
        Assert.Equal("Cleo was not connected; the lingering ship leaves the sea now", sea.Orders("kick Cleo"));
        sea.Seconds(1);
        Assert.Empty(CaptainRegistry.Lingering);
        Assert.Empty(Live.All<CaptainProfile>().ToArray());
    }

    [Fact]
    public void An_event_asks_for_one_ship_fewer_when_an_operator_takes_one_away()
    {
        sea.Knows(
            new EventDef
            {
                id = "raid",
                name = "The Raid",
                zones = ["1-1"],
                objective = EventDef.SinkAll,
                durationSeconds = 600,
                spawns =
                [
                    new()
                    {
                        npcType = "reef_raider",
                        count = 3,
                        radius = 60,
                    },
                ],
            }
        );
        sea.Orders("start raid now");
        sea.Seconds(1);
        var fleet = Live.All<ShipHullHealth>().ToArray().Where(static ship => ship.Commission is { IsEvent: true }).ToArray();
        // A ship taken away is not a ship sunk: the goal falls from 3 to 2 and the count stays at
        // 0.
        Assert.StartsWith("removed Reef Raider #", sea.Orders($"npc despawn {fleet[0].Net.Id}"));
        Assert.Contains("sunk 0/2 boss 0/0", sea.Orders("inspect raid"));
        // Sunk by an operator, she counts toward the goal. The first leaves it at 1 of 2, so the
        // event goes on; the second fulfils it.
        Assert.StartsWith("sank", sea.Orders($"npc sink {fleet[1].Net.Id}"));
        sea.Seconds(1);
        Assert.Contains(" Active ", sea.Orders("inspect raid"));
        sea.Orders($"npc sink {fleet[2].Net.Id}");
        sea.Seconds(1);
        Assert.Contains("success", sea.Orders("inspect raid"));

        // A ship that belongs to a bonus wave is refused, since her wave still counts on her.
        var owned = sea.Sends("reef_raider", 0, 0, 500, new BonusWave(1));
        Assert.StartsWith("failed: Reef Raider belongs to", sea.Orders($"npc despawn {owned.Net.Id}"));
    }

    [Fact]
    public void The_maps_of_a_sea_are_looked_through()
    {
        var report = sea.Orders("validate");
        Assert.DoesNotContain("error: map", report);
        // The changes are made to the loaded catalog itself, which the next validate must see. The
        // spawn at 900 lies beyond the 600 of the map, and both faults must be told in one report.
        var east = MapCatalog.Load()!.Get("east")!;
        east.playerSpawn = new(900, 0, 0);
        east.gates[0].targetMap = "atlantis";
        Assert.Contains(
            "error: map east player spawn (900.00, 0.00, 0.00) is outside the map (±600 m)\nerror: map east link 'west' points to unknown map 'atlantis'",
            sea.Orders("validate")
        );
    }
}
