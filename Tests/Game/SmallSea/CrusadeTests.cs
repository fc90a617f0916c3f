/*
 * Runs the Crusade event on a small sea through the same text orders an operator types, then
 * watches the ships, payments, notices and files that result. Shots are dealt directly with
 * ApplyDamage, so the tests decide exactly who did how much and who fired last. Fleet and In look
 * at the live ships afresh on each call, which matters because ships sink, return and vanish as
 * time passes. Spawning, payment and saving take frames, so orders and shots are mostly followed
 * by Seconds, Frames or Until before anything is checked.
 */
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Events.Crusade;
using Harrowdeep.Npc;
using Harrowdeep.Ships;

namespace Harrowdeep.Tests.Game;

/// The hidden fleet of the Crimson Crusade.
[Collection("Engine")]
public sealed class CrusadeTests : IDisposable
{
    /// <summary>
    /// Equal ends of a range leave nothing to chance: each ship has 20,000 points, so shares can be
    /// worked out by hand. The two minutes set the waits of about 120 seconds in the tests.
    /// </summary>
    const string Settings = """crusade config {"hpMin": 20000, "hpMax": 20000, "damageMin": 0, "damageMax": 0, "respawnMinutes": 2}""";

    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    /// <summary>
    /// A sunk ship drops out at once, even while its object is still live.
    /// </summary>
    static ShipHullHealth[] Fleet =>
        [.. Live.All<ShipHullHealth>().ToArray().Where(static ship => ship is { IsSunk: false, Commission: Crusader })];

    /// <summary>
    /// Gives any one ship of that map and throws if none is afloat there.
    /// </summary>
    static ShipHullHealth In(string region) => Fleet.First(ship => ((Crusader)ship.Commission!).Waters.code == region);

    static EventNotice[] Told(CaptainAtSea captain) =>
        [
            .. captain
                .Messages.Where(static message => message.Name == EventManager.Channel)
                .Select(static message => Json.Read<EventNotice>(message.Text)!),
        ];

    [Fact]
    public void A_Crusader_pays_by_shares_and_the_last_shot_wins_her_design()
    {
        Assert.StartsWith("settings saved: {\"name\":\"Crimson Crusade\"", sea.Orders(Settings));
        var (anna, storm, eve) = (sea.Ship("Anna").At(0, 0), sea.Ship("Storm").At(0, 40), sea.Ship("Eve").At(40, 0));
        sea.Orders("crusade on");
        sea.Seconds(2);
        Assert.Equal(15, Fleet.Length); // five in each of three maps
        Assert.All(Fleet, static ship => Assert.Equal(20_000, ship.MaxHp));
        // No ship may start on a cell that the navigation grid marks as blocked.
        Assert.All(Fleet, static ship => Assert.False(ShipNavGrid.Blocked(ship.Position)));

        // Anna loses her connection in the fight; Eve's share is too small.
        var (ship, before) = (In("1-1"), anna.Record.Profile.gold);
        // Anna does half of the 20,000 points. Eve's 380 are 1.9 percent, and the 9,620 that
        // remain fall to Storm, whose shot is larger than needed.
        Assert.Equal(10_000, ship.ApplyDamage(10_000, anna.Client));
        anna.Drops();
        sea.Seconds(1);
        // Her damage was dealt under the earlier connection, so the payment below shows that the
        // share belongs to the captain and not to the connection.
        anna = sea.Ship("Anna");
        ship.ApplyDamage(380, eve.Client);
        ship.ApplyDamage(20_000, storm.Client);
        Assert.True(ship.IsSunk);
        sea.Frames(3);
        Assert.Equal(5_000_000, anna.Record.Profile.gold - before);
        Assert.Equal("elite_1", anna.Record.Profile.activeDesign);
        Assert.Equal("ev_crusader", storm.Record.Profile.activeDesign);
        Assert.DoesNotContain(eve.Notices, static told => told.Contains("Crusader"));
        Assert.Contains("Last Shot: the Crimson Crusader design is yours!", storm.Notices);
        Assert.Contains(Told(eve), static news =>
            news.text == $"A Crimson Crusader is sunk! {AsIs.Wrap("Storm")} fired the last shot and wins the Crimson Crusader design!"
        );

        // Who has it gets pearls, and nobody waits for the next save.
        var pearls = storm.Record.Profile.pearls;
        sea.Until(() => sea.Stored(storm).designs.Contains("ev_crusader"), "The design was not kept");
        In("1-1").ApplyDamage(20_000, storm.Client);
        sea.Frames(2);
        // Storm did all the damage and already owns the design. In the test of endless numbers,
        // where the replacement for the design is worth nothing, such a ship pays 500,000; the
        // other 25,000 here stand in for the design.
        Assert.Equal(525_000, storm.Record.Profile.pearls - pearls);
        sea.Until(() => sea.Stored(storm).pearls == storm.Record.Profile.pearls, "The pearls were not kept");
        var keys = sea.Ledger.Where(static line => line.delta.StartsWith("ccr:")).Select(static line => line.delta.Split(',')[0]).ToArray();
        // Three keys fit Anna and Storm for the first ship and Storm alone for the second; Eve
        // gets none. The run id inside each keeps the keys of one server run apart from those of
        // another.
        Assert.Equal(3, keys.Distinct().Count());
        Assert.All(keys, static key => Assert.Contains(Harrowdeep.Captains.Captain.ServerRunId, key));

        // Sunk ones come back, and none remains when it is over.
        sea.Seconds(110);
        // 110 seconds are short of the two minutes, so both sunk ships are still missing; 12 more
        // bring them back.
        Assert.Equal(13, Fleet.Length);
        sea.Seconds(12);
        Assert.Equal(15, Fleet.Length);
        // The count of sunk ships is a total and does not fall when they return.
        Assert.Equal("Crimson Crusade (manual): on, 15 afloat, 2 sunk", sea.Orders("crusade"));
        sea.Orders("crusade off");
        sea.Seconds(2);
        Assert.Empty(Fleet);
        Assert.Equal("The Crimson Crusade is over. 2 ships were sunk.", Told(eve).Last(static news => news.kind == "ended").text);
    }

    [Fact]
    public void After_a_restart_the_fleet_sails_until_the_same_end()
    {
        sea.Orders(Settings);
        sea.Orders("crusade on 1");
        sea.Seconds(2);
        // Nobody fires, so a ship sinks without a captain to reward.
        In("1-1").ApplyDamage(20_000, ShipHullHealth.Nobody);
        // The event is destroyed next, and the new one knows the sinking only from this file.
        sea.Until(
            static () => File.Exists(CrimsonCrusade.StatePath) && File.ReadAllText(CrimsonCrusade.StatePath).Contains("\"sunk\": 1"),
            "Not saved"
        );
        CrimsonCrusade.Instance!.Object.Destroy();
        // The ships are objects of their own, so they are removed by hand; otherwise they would be
        // counted beside the new fleet.
        foreach (var ship in Fleet)
            ship.Net.Despawn();
        sea.Seconds(600);
        CrimsonCrusade.Create();
        sea.Seconds(2);
        // Ten minutes of the hour passed with no event running, and 50 minutes read as 0.8 h. The
        // end is thus a fixed moment, not a remainder that stops while the server is down.
        Assert.Equal("Crimson Crusade (manual): on, ends in 0.8 h, 15 afloat, 1 sunk", sea.Orders("crusade status"));
        // Six frames of ten minutes each make an hour, more than the 50 minutes left.
        sea.Frames(6, 600);
        Assert.Empty(Fleet);
    }

    /// The small sea opens on a Tuesday morning.
    [Fact]
    public void A_weekend_of_two_whole_days_is_one_Crusade()
    {
        // From 00:00 to 00:00 means the whole day, so Saturday's window ends just where Sunday's
        // begins.
        sea.Orders("""crusade config {"mode": "schedule", "weekly": [{"days": "Sat,Sun", "from": "00:00", "to": "00:00"}]}""");
        var changes = new List<string>();
        // 336 steps of half an hour are one week, which passes the weekend once.
        for (var i = 0; i < 2 * 24 * 7; i++)
        {
            var wasActive = CrimsonCrusade.Active;
            sea.Frames(1, 1800);
            if (CrimsonCrusade.Active != wasActive)
                changes.Add($"{Clock.Utc.DayOfWeek} {Clock.Utc.Hour} {CrimsonCrusade.Active}");
        }
        // A break at midnight between the two days, seen at a step, would add two more changes to
        // the list.
        Assert.Equal(["Saturday 0 True", "Monday 0 False"], changes);
    }

    [Fact]
    public void To_fill_up_one_map_forgets_no_sunk_ship_of_the_others()
    {
        sea.Orders(Settings);
        sea.Orders("crusade on");
        // Steps one frame at a time to stop as soon as the event is active, before the fleet is
        // complete. The order to spawn must count the ships still due, or there would be more than
        // 15.
        while (!CrimsonCrusade.Active)
            sea.Frames();
        sea.Orders("crusade spawn"); // while the first ones are still on their way
        sea.Seconds(2);
        Assert.Equal(15, Fleet.Length);
        In("1-1").ApplyDamage(20_000, ShipHullHealth.Nobody);
        In("1-2").ApplyDamage(20_000, ShipHullHealth.Nobody);
        // Two of 15 are sunk and only the one in 1-1 is replaced, which makes 14.
        Assert.EndsWith("14 afloat, 2 sunk", sea.Orders("crusade spawn 1-1"));
        // Past the two minutes the ship of 1-2 returns by its own timer, while the one already
        // replaced in 1-1 must not come a second time.
        sea.Seconds(122);
        Assert.Equal(15, Fleet.Length);
    }

    [Fact]
    public void Operators_name_it_and_are_answered_once_it_is_kept()
    {
        var name = "The Blood Moon over the whole of the Corsair Reefs";
        // With two dollar signs only doubled braces insert a value, so the single ones remain
        // JSON. The name has 50 characters and is kept to 40, which ends it at "Cor".
        sea.Orders($$"""crusade config {"name": "{{name}}", "fleet": [{"count": 1}], "giveDesign": false}""");
        var anna = sea.Ship("Anna");
        Assert.StartsWith(name[..40] + " (manual): on", sea.Orders("crusade on 1.5"));
        // Read right after the answer with no wait in between, so the state must be on disk before
        // the operator is told.
        Assert.Contains("\"on\": true", File.ReadAllText(CrimsonCrusade.StatePath));
        sea.Seconds(2);
        var begun = Told(anna).Last(static news => news.kind == "announce");
        Assert.Equal(AsIs.Wrap(name[..40]), begun.name);
        Assert.StartsWith($"The {AsIs.Wrap(name[..40])} has begun! 3 ships", begun.text);
    }

    /// 1e39 is more than the game's numbers hold.
    [Fact]
    public void Endless_numbers_in_the_settings_make_no_endless_ship()
    {
        sea.Orders("""crusade config {"hpMin": 1e39, "hpMax": 1e39, "designFallbackPearls": -5000, "fleet": [{"count": 1}]}""");
        // She owns the design before she sails, so the last shot leads to the replacement in
        // pearls, which is set below zero here.
        var anna = sea.Ship("Anna", static stored => stored.designs.Add(CrimsonCrusade.DesignId)).At(0, 0);
        sea.Orders("crusade on");
        sea.Seconds(2);
        var (ship, pearls) = (In("1-1"), anna.Record.Profile.pearls);
        ship.ApplyDamage(ship.MaxHp / 2, anna.Client);
        // Half of an infinite number is still infinite, so an exact half shows that the ship got a
        // finite strength.
        Assert.Equal(0.5f, ship.Normalized);
        ship.ApplyDamage(ship.MaxHp, anna.Client);
        Assert.True(ship.IsSunk);
        // The negative replacement counts as nothing; taken as it stands, it would leave 495,000.
        Assert.Equal(500_000, anna.Record.Profile.pearls - pearls);
    }

    /// Clients would throw harpoons at her, and the server refuses them.
    [Fact]
    public void A_creature_of_the_fleet_is_fought_with_guns()
    {
        sea.Orders("""crusade config {"fleet": [{"ship": "reefcoil", "count": 1}, {"ship": "design:ev_pumpkin", "count": 1}]}""");
        sea.Orders("crusade on");
        sea.Seconds(2);
        Assert.Equal(6, Fleet.Length);
        Assert.All(Fleet, static ship => Assert.False(ShipCannonBattery.IsMonster(ship)));
        // The same type sent outside the fleet does count as a monster, so it is membership of the
        // fleet that makes the difference.
        Assert.True(ShipCannonBattery.IsMonster(sea.Sends("reefcoil", 0, 0, 100)));
        sea.Orders("""crusade config {"fleet": [{"ship": "reefcoil", "count": 1}], "fireCooldown": 9}""");
        // The test lets no time pass after the order, so the new setting must reach the fleet
        // without waiting for a respawn.
        Assert.Equal(9, Fleet.First(static ship => ship.Name.Contains("reefcoil")).Get<NpcIdentity>()!.Type!.fireCooldown);
    }

    // csharpier-ignore
    static readonly (string Order, string Refusal)[] refusals =
    [
        ("crusade spawn",                                                     "the Crusade is not running (crusade on)"),
        ("crusade config {\"mode\": \"always\"}",                             "mode: manual | schedule"),
        ("crusade on 1,5",                                                    "usage: crusade on [HOURS], such as 1.5"),
        ("crusade config {\"fleet\": [{\"count\": 31}]}",                     "a fleet count is 0..30 per map"),
        ("crusade config {\"fleet\": [{\"ship\": \"kraken\"}]}",              "unknown ship 'kraken' (an NPC type id or design:<design id>)"),
        ("crusade config {\"fleet\": [{\"count\": 25}, {\"count\": 16}]}",    "at most 40 ships per map"),
        ("crusade config {\"designId\": \"ev_nothing\"}",                     "unknown design 'ev_nothing'"),
        ("crusade config {\"windows\": [{\"start\": \"now\", \"end\": \"\"}]}", "window 'now' - '' is not two dates (yyyy-MM-dd HH:mm UTC)"),
        ("crusade config {\"weekly\": [{\"from\": \"18\", \"to\": \"22:00\"}]}", "weekly hours '18'-'22:00' are not HH:mm"),
    ];

    /// <summary>
    /// Each order in the table must be refused with its exact words. The limits also work together:
    /// 25 and 16 ships are each within 30, but their sum of 41 is over 40 per map.
    /// </summary>
    [Fact]
    public void Settings_that_can_not_hold_change_nothing()
    {
        var before = sea.Orders("crusade config");
        Assert.All(refusals, static row =>
            Assert.Equal(Harrowdeep.Captains.Answer.No(row.Refusal), EventManager.Instance!.Command(row.Order, "test"))
        );
        // Only the start is compared, since the rest of the message depends on how the parser
        // words its error.
        Assert.StartsWith("bad settings JSON: ", sea.Orders("crusade config {"));
        Assert.Equal(before, sea.Orders("crusade config"));
        // A refused order must leave no file either, or a later start could load it.
        Assert.False(File.Exists(CrimsonCrusade.ConfigPath));
    }
}
