/*
 * Checks the time between a shot that will sink a ship and the landing of its ball. Sinks fires
 * such a shot from afar, the test then does something in the gap, and after HasLanded seconds it
 * looks at pay, losses and stored profiles. Within the gap a ship already counts as sunk for the
 * server, while notices, logbook and profiles must not give it away. Leaving, signing in again,
 * saving or stopping the server in that gap must neither lose the result nor count it twice.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game;

/// The server knows what a shot does before its ball lands; captains learn of it, and are paid, when it does.
[Collection("Engine")]
public sealed class BallsInTheAirTests : IDisposable
{
    const float FarShot = 80; // metres; for more than a second its ball is in the air
    /// <summary>
    /// Seconds. Sinks shoots over 80 metres at a speed of 55, which takes about 1.45 seconds, so 3
    /// is ample.
    /// </summary>
    const double HasLanded = 3;

    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    /// One shot is enough, from far away.
    static void Sinks(ShipHullHealth ship, ulong by) => ship.ApplyShot(1e9f, by, ship.Position + FarShot * Vector3.UnitX, ballSpeed: 55);

    /// <summary>
    /// Gives the captain two mounted sails, which a sunk captain loses: 2 or 0 of them tell later
    /// whether the sinking has been charged. The 60 cannons let him shoot.
    /// </summary>
    CaptainAtSea Sailor(string name, float x)
    {
        var sail = EconomyCatalog.Sails[0].Id;
        return sea.Ship(name, stored =>
            {
                stored.sails =
                [
                    new()
                    {
                        type = sail,
                        owned = 2,
                        equipped = 2,
                    },
                ];
                stored.cannons =
                [
                    new()
                    {
                        type = "pdr50",
                        owned = 60,
                        equipped = 60,
                    },
                ];
            })
            .At(x, 0);
    }

    [Theory]
    [InlineData("salt_trader", "pdr50")]
    [InlineData("salt_trader", "thunder_rocket")]
    [InlineData("reefcoil", "harpoon_copper")]
    public void A_shot_pays_when_it_hits(string prey, string weapon)
    {
        var (anna, ship) = (Sailor("Anna", 0), sea.Sends(prey, 28, 0, hull: 10));
        // Three ways to shoot: the battery's cannons, the harpoon, and a rocket used from the
        // loadout. The hull of 10 lets one hit be enough.
        anna.Calls<ShipCannonBattery>(guns =>
        {
            if (weapon == "pdr50")
                guns.FireServerRpc(ship.Net.Id, ship.LifeId);
            else if (prey == "reefcoil")
                guns.HarpoonServerRpc(ship.Net.Id, ship.LifeId);
            else
                anna.Get<ShipLoadout>().UseServerRpc(LoadoutCatalog.IndexOf(weapon), ship.Net.Id);
        });
        // Already true though the ball is still flying: the outcome is settled when the shot is
        // fired.
        Assert.True(ship.IsSunk, "Nobody hit her");
        // Counted after the shot, so that notices about the firing itself do not disturb the
        // comparison.
        var told = anna.Notices.Count;
        sea.Seconds(0.4);
        Assert.Equal((told, 0), (anna.Notices.Count, anna.Record.Profile.sinksNpc));
        Assert.DoesNotContain("Ship sunk", sea.Said);
        // A ship that is about to sink takes no more damage, so nobody can earn a further share of
        // her.
        Assert.Equal(0, ship.ApplyDamage(100, anna.Client));
        sea.Seconds(HasLanded);
        Assert.Equal(1, anna.Record.Profile.sinksNpc);
        Assert.Single(anna.Notices.Skip(told), static notice => notice.Contains(" gold"));
    }

    [Fact]
    public void A_captain_keeps_his_sails_until_the_ball_of_a_ship_without_one_lands()
    {
        var (anna, raider) = (Sailor("Anna", 0), sea.Sends("reef_raider", 50, 0, 5000));
        raider.Get<NpcShipCombat>()!.DamageMultiplier = 1;
        // With 1 point left the first hit decides. The raider gets up to 600 frames to land one,
        // and the loop ends as soon as the shot is fired, before its ball arrives.
        anna.Hull.ServerSetHp(1);
        raider.ApplyDamage(1, anna.Client);
        for (var i = 0; i < 600 && !anna.Hull.IsSunk; i++)
            sea.Frames();
        Assert.True(anna.Hull.IsDoomed, "No ball is in the air");
        Assert.Equal(2, EconomyCatalog.SailsMounted(anna.Record.Profile));
        sea.Seconds(HasLanded);
        Assert.Equal(0, EconomyCatalog.SailsMounted(anna.Record.Profile));
        Assert.Equal("Reef Raider sank your ship.", anna.Record.Profile.logbook.First(static line => line.c == "battles").text);
    }

    [Fact]
    public void Who_asks_to_leave_does_not_learn_of_the_ball_that_will_sink_him()
    {
        var (anna, bert) = (Sailor("Anna", 700), Sailor("Bert", 740));
        Sinks(bert.Hull, anna.Client);
        bert.Calls<CaptainProfile>(static captain => captain.LeaveSeaServerRpc(false));
        // He gets the same words as in any fight; a reason of its own would tell him that he is
        // lost.
        Assert.Contains(bert.Notices, static notice => notice.StartsWith("In combat", StringComparison.Ordinal));
    }

    static void ClosesHisWindow(CaptainAtSea captain)
    {
        // The mark must be set before the line drops: it is what tells a logout from a lost
        // connection.
        captain.Record.LoggedOut = true;
        captain.Drops();
    }

    /// <summary>
    /// What may happen in the gap, by name. The names are the theory's data and the test looks up
    /// the deed, so a new way out needs just one entry here.
    /// </summary>
    static readonly Dictionary<string, Action<SmallSea, CaptainAtSea, CaptainAtSea>> waysOut = new()
    {
        ["the victim closes his window"] = static (_, _, bert) => ClosesHisWindow(bert),
        ["the victim loses his line"] = static (_, _, bert) => bert.Drops(),
        ["the victim begins anew"] = static (_, _, bert) => bert.Calls<ShipHullHealth>(static hull => hull.RespawnAtSeaServerRpc()),
        ["the victim signs in again"] = static (sea, _, _) => sea.Ship("Bert"),
        ["the gunner closes his window"] = static (_, anna, _) => ClosesHisWindow(anna),
        ["the gunner loses his line"] = static (_, anna, _) => anna.Drops(),
        ["the gunner signs in again"] = static (sea, _, _) => sea.Ship("Anna"),
        ["nobody leaves"] = static (_, _, _) => { },
    };

    public static TheoryData<string> WaysOut => [.. waysOut.Keys];

    [Theory]
    [MemberData(nameof(WaysOut))]
    public void Nobody_escapes_a_ball_in_the_air(string way)
    {
        var (anna, bert) = (Sailor("Anna", 700), Sailor("Bert", 740));
        // Taken before anybody leaves, because some of the ways end a captain's session or start
        // another.
        var (winner, loser) = (anna.Record, bert.Record);
        Sinks(bert.Hull, anna.Client);
        waysOut[way](sea, anna, bert);
        sea.Seconds(HasLanded);
        // Copied to an array first, since removing captains changes the registry that is being
        // walked.
        foreach (var captain in CaptainRegistry.All.ToArray())
            CaptainRegistry.Remove(captain.ClientId, "");
        sea.Seconds(13); // a wreck waits for its captain
        sea.Until(static () => CaptainRegistry.Instance!.HasSavedAll, "Not all were saved");

        Assert.Equal((1, 10), (winner.Profile.sinksPvp, winner.Profile.renown));
        Assert.Equal((1, 10), (sea.Stored(anna).sinksPvp, sea.Stored(anna).renown));
        Assert.Equal(0, EconomyCatalog.SailsMounted(sea.Stored(bert)));
        // A second entry would mean that the sails were charged twice, once on leaving and once on
        // landing.
        Assert.Single(sea.Ledger, line => line.uid == loser.Profile.uid && line.reason == "sails_lost");
    }

    [Fact]
    public void A_server_that_dies_before_the_ball_lands_leaves_neither_pay_nor_sinking()
    {
        var (anna, bert) = (Sailor("Anna", 700), Sailor("Bert", 740));
        Sinks(bert.Hull, anna.Client);
        // Both are saved while the ball flies. The stored profiles must agree with each other: no
        // sinking for her and both sails still his.
        var saves = Task.WhenAll(CaptainRegistry.Keep(anna.Record), CaptainRegistry.Keep(bert.Record));
        sea.Until(() => saves.IsCompleted, "They were not saved");
        Assert.True(bert.Hull.IsDoomed);
        Assert.Equal((0, 2), (sea.Stored(anna).sinksPvp, EconomyCatalog.SailsMounted(sea.Stored(bert))));
    }

    [Fact]
    public void A_server_that_is_stopped_before_the_ball_lands_pays_everybody_who_fought()
    {
        var (anna, bert) = (Sailor("Anna", 0), Sailor("Bert", 40));
        var admiral = sea.Sends("admiral_lucia", 60, 0, hull: 4000);
        long[] before = [sea.Stored(anna).gold, sea.Stored(bert).gold];
        admiral.ApplyDamage(3000, anna.Client);
        Sinks(admiral, bert.Client);
        // Stopping must settle the open shots before it saves. The huge shot counts for the 1000
        // points the hull had left, so the shares are 3000 and 1000 of 4000.
        CaptainRegistry.Instance!.SaveAll();
        sea.Until(static () => CaptainRegistry.Instance!.HasSavedAll, "Not all were saved");
        Assert.Equal([750_000, 250_000], [sea.Stored(anna).gold - before[0], sea.Stored(bert).gold - before[1]]);
    }

    [Fact]
    public void Who_sets_a_captain_on_fire_and_loses_his_line_has_sunk_him_all_the_same()
    {
        var (anna, bert) = (Sailor("Anna", 700), Sailor("Bert", 740));
        var winner = anna.Record;
        bert.Hull.ServerSetHp(20);
        // The fire does its damage after she has gone, so the sinking has to be credited without
        // her connection. Her record is held from before for the check.
        anna.Get<ShipLoadout>().StartBurn(bert.Hull);
        anna.Drops();
        sea.Seconds(5);
        Assert.Equal((1, 10), (winner.Profile.sinksPvp, winner.Profile.renown));
    }

    [Theory]
    [InlineData("begins anew")]
    [InlineData("closes his window first")]
    [InlineData("signs in again")]
    public void Nobody_comes_back_whole_or_into_sight_of_who_sank_him(string how)
    {
        var (anna, bert) = (Sailor("Anna", 700), Sailor("Bert", 740));
        sea.Seconds(20); // his place is written down
        Sinks(bert.Hull, anna.Client);
        sea.Seconds(HasLanded);
        // One way begins anew within the same session. The others sign in again, either after the
        // line was dropped or while the old session still stands.
        if (how == "begins anew")
            bert.Calls<ShipHullHealth>(static hull => hull.RespawnAtSeaServerRpc());
        else
        {
            if (how == "closes his window first")
                bert.Drops();
            sea.Seconds(1);
            bert = sea.Ship("Bert");
        }
        Assert.Equal(1000, bert.Hull.Hp);
        // Sight is measured from the victor's ship, so the new place must lie beyond it and not at
        // the place written down earlier.
        Assert.True(Vector3.Distance(bert.Hull.Position, anna.Hull.Position) > ShipInterestManager.SightOf(anna.Ship!));
    }

    /// In a bonus map, with its first wave.
    CaptainAtSea Hunter(out ShipHullHealth[] wave)
    {
        // Level 2 and one map in the hold let her open the bonus map; she uses it without a
        // target. After 17 seconds the first wave must be there.
        var anna = sea.Ship("Anna", static stored =>
            {
                stored.level = 2;
                stored.SetCount("map_kraken", 1);
            })
            .At(0, 1200);
        anna.Calls<ShipLoadout>(static hold => hold.UseServerRpc(LoadoutCatalog.IndexOf("map_kraken"), ShipHullHealth.Nobody));
        sea.Seconds(17);
        wave = [.. Live.All<ShipHullHealth>().ToArray().Where(BonusMaps.IsBonusNpc)];
        Assert.NotEmpty(wave);
        return anna;
    }

    [Fact]
    public void A_wave_of_a_bonus_map_is_beaten_when_the_last_ball_lands()
    {
        var anna = Hunter(out var wave);
        var hold = anna.Get<ShipLoadout>();
        foreach (var ship in wave)
            Sinks(ship, anna.Client);
        sea.Seconds(1);
        // The ships count as sunk, but the wave still has its full number left until the balls
        // land.
        Assert.Equal((wave.Length, 0), (hold.BonusLeft, hold.BonusWave));
        // One second of the flight has passed already, so the rest is enough.
        sea.Seconds(HasLanded - 1);
        Assert.Equal((0, 1), (hold.BonusLeft, hold.BonusWave));

        // She doesn't wait for the ball that sinks her, and yet comes back where she had begun.
        Sinks(anna.Hull, ShipHullHealth.TheSea);
        sea.Frames(3);
        Assert.DoesNotContain(anna.Notices, static notice => notice.StartsWith("Sunk in"));
        // She begins anew before the ball lands, which must settle the sinking then and there. One
        // wave is beaten, so the next visit starts at wave 2, and she is back in 2-1 where she
        // used the map.
        anna.Calls<ShipHullHealth>(static hull => hull.RespawnAtSeaServerRpc());
        Assert.Contains("Sunk in Kraken's Maw: the next visit starts at wave 2", anna.Notices);
        Assert.Equal("2-1", SeaWorld.ZoneAt(anna.Hull.Position)?.code);
    }

    [Fact]
    public void Who_signs_in_again_before_the_last_ball_lands_has_beaten_the_wave()
    {
        var anna = Hunter(out var wave);
        foreach (var ship in wave)
            Sinks(ship, anna.Client);
        // No time passes here: signing in again must itself settle the balls in the air before the
        // profile is handed on.
        Assert.Equal(1, sea.Ship("Anna").Record.Profile.bonus.Single().wave);
    }

    [Theory]
    [InlineData("crusade on", "crusade off")]
    [InlineData("jolly on 1-1", "jolly off")]
    public void A_hunt_that_ends_meanwhile_waits_for_the_ball(string begin, string end)
    {
        var anna = sea.Ship("Anna").At(0, 0);
        sea.Orders(begin);
        sea.Seconds(3);
        // One hunted ship is hit before the hunt is called off. The end clears the others away,
        // but this one still owes her pay.
        Sinks(Hunted().First(), anna.Client);
        sea.Orders(end);
        sea.Seconds(1);
        Assert.DoesNotContain(anna.Record.Profile.logbook, IsPay);
        sea.Seconds(HasLanded);
        Assert.Contains(anna.Record.Profile.logbook, IsPay);
        Assert.Empty(Hunted());

        // The reward is known by a logbook line that speaks of a design.
        static bool IsPay(LogbookEntry line) => line.text.Contains(" design");

        static ShipHullHealth[] Hunted() =>
            [.. Live.All<ShipHullHealth>().ToArray().Where(static ship => ship is { IsSunk: false, Commission.IsEvent: true })];
    }

    [Fact]
    public void An_admiral_who_is_about_to_sink_has_no_successor_yet()
    {
        var anna = sea.Ship("Anna").At(0, 0);
        var rule = NpcCatalog.Admirals[0];
        // Sinks as many ships of the trigger type as the rule asks for, which brings out one
        // admiral; Single fails if there is none or more than one.
        for (var i = 0; i < rule.count; i++)
            sea.Sends(rule.trigger, 100, 100, 10).ApplyDamage(10, anna.Client);
        Sinks(Out().Single(), anna.Client);
        // Another ship of that type goes down while the admiral's ball is in the air. Out leaves
        // out a ship that is about to sink, so anything it finds now would be a successor.
        sea.Sends(rule.trigger, 100, 100, 10).ApplyDamage(10, anna.Client);
        Assert.Empty(Out());

        ShipHullHealth[] Out() =>
            [.. Live.All<ShipHullHealth>().ToArray().Where(ship => !ship.IsSunk && ship.Get<NpcIdentity>()?.Type?.id == rule.admiral)];
    }
}
