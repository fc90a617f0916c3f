/*
 * Drives a whole small sea through the calls a client can make and checks what the server allows.
 * Captains join with Ship, send orders with Calls and leave with Drops, while Frames and Seconds
 * move the sea's clock and Until waits for work in the background. The sea starts without
 * --dev-cheats, so developer calls are refused unless a test adds the flag. The tests cover saving
 * and return, sign-in, combat and regions, the edge of the sea, sight, and limits on requests.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Security;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game;

/// What the sea server grants its captains, and what it refuses.
[Collection("Engine")]
public sealed class SeaRulesTests : IDisposable
{
    readonly SmallSea sea = new();

    public void Dispose()
    {
        // One test replaces the static quest list. Resetting it here keeps that list from later
        // tests, even when an assertion fails.
        QuestCatalog.Forget();
        sea.Dispose();
    }

    [Fact]
    public void A_captain_who_leaves_and_comes_back_has_everything_that_was_in_the_hold()
    {
        // Takes the first thing that is counted and still in use, so the test does not hang on one
        // item. The loadout counts by index, the stored profile by id.
        var powder = Array.FindIndex(LoadoutCatalog.All, thing => !thing.Unlimited && !thing.Retired);
        var id = LoadoutCatalog.All[powder].Id;
        var anna = sea.Ship("Anna", stored => stored.SetCount(id, 37));
        Assert.Equal(37, anna.Get<ShipLoadout>().Count(powder));
        // Six frames of 20 seconds make the 120 seconds of play that are checked below.
        sea.Frames(6, 20); // she is saved again and again
        anna.Record.LoggedOut = true;
        // The new sum marks the last save: waiting for 4321 cannot be satisfied by one of the
        // earlier saves.
        anna.Record.Profile.gold = 4321;
        anna.Drops();
        sea.Until(() => sea.Stored(anna).gold == 4321, "Anna was not saved");
        Assert.Equal(37, sea.Stored(anna).Count(id));
        Assert.InRange(sea.Stored(anna).playSeconds, 120, 125);
        Assert.Equal(37, sea.Ship("Anna").Get<ShipLoadout>().Count(powder));
    }

    [Fact]
    public void Who_comes_back_while_the_last_voyage_is_written_down_has_all_of_it()
    {
        using var office = sea.HoldAnswers("verify");
        var anna = sea.Ship("Anna");
        var (record, token) = (anna.Record, anna.Record.Token);
        // Held only once Anna is aboard, so the one answer waiting is that for her return.
        office.Hold();
        var back = new CaptainAtSea(sea, anna.Uid, token);
        sea.Until(() => office.Waiting == 1, "The office was not asked who she is");
        record.LoggedOut = true;
        record.Profile.gold = 4321;
        anna.Drops();
        // The office was asked before this save and its answer arrives after it. A profile as old
        // as the question would lack the 4321 gold.
        sea.Until(() => sea.Stored(anna).gold == 4321 && CaptainRegistry.Instance!.HasSavedAll, "Anna was not saved");
        office.LetGo();
        sea.Until(() => back.IsConnected, "Anna was not let in again");
        Assert.Equal(4321, back.Record.Profile.gold);
        sea.CallOffice();
    }

    [Fact]
    public void Who_sails_through_the_night_finds_back_to_a_sea_that_restarts()
    {
        var anna = sea.Ship("Anna");
        sea.CloseOffice();
        sea.OpenOffice();
        Assert.True(IsSignedIn());
        Sails(watches: 3);
        Assert.True(IsSignedIn());
        Sails(watches: 5); // more than three days since she signed in
        Assert.False(IsSignedIn());

        // Each watch is a single frame of 10 hours. Three make 30 hours, when she is still signed
        // in; five more make 80, past the 72 hours of three days.
        void Sails(int watches)
        {
            for (var i = 0; i < watches; i++)
            {
                sea.Frames(1, 10 * 3600);
                sea.Until(() => CaptainRegistry.Instance!.HasSavedAll, "Anna was not saved");
            }
        }
        bool IsSignedIn() => sea.Asks(anna, new() { op = "rank_me" }).ok;
    }

    [Fact]
    public void Whose_ship_has_waited_in_vain_is_in_harbour()
    {
        var anna = sea.Ship("Anna");
        anna.Drops();
        sea.Seconds(1);
        sea.Until(() => CaptainRegistry.Instance!.HasSavedAll, "Anna was not saved");
        // She dropped without logging out, so her ship is still out and seaRun says so; two frames
        // of 300 seconds later it has been cleared.
        Assert.NotEqual("", sea.Stored(anna).seaRun);
        sea.Frames(2, 300);
        sea.Until(() => CaptainRegistry.Instance!.HasSavedAll, "Anna was not saved again");
        Assert.Equal("", sea.Stored(anna).seaRun);
    }

    [Fact]
    public void Nobody_mends_or_revives_a_ship_by_asking()
    {
        var anna = sea.Ship("Anna").At(50, 60);
        anna.Hull.ServerSetHp(40);
        anna.Calls<ShipHullHealth>(hull => hull.DevSetHullServerRpc(1));
        Assert.Equal(40, anna.Hull.Hp);

        var (place, life) = (anna.Hull.Position, anna.Hull.LifeId);
        // Her ship is afloat, so the call must change nothing. LifeId would show a new life even
        // if the hull happened to match.
        anna.Calls<ShipHullHealth>(hull => hull.RespawnAtSeaServerRpc());
        Assert.Equal((40, life), (anna.Hull.Hp, anna.Hull.LifeId));
        Assert.True(Vector3.Distance(place, anna.Hull.Position) < 5, "A ship afloat was given a new start");

        var back = new CaptainAtSea(sea, anna.Uid, anna.Record.Token + "|harbour"); // a developer's wish
        sea.Until(() => back.Ship, "Anna was not let in again");
        Assert.Equal(40, back.Hull.Hp);
    }

    [Fact]
    public void Captains_cannot_harm_each_other_when_one_of_them_lies_in_peaceful_waters()
    {
        var (anna, bert, pirate) = (sea.Ship("Anna").At(500, 0), sea.Ship("Bert").At(700, 0), sea.Npc(520, 0));
        // One ship in peaceful waters is enough to block both directions. Only Anna moves below,
        // so it was her place at 500 that kept the peace.
        Assert.True(anna.Hull.PvpBlockedFrom(bert.Hull), "In peaceful waters");
        Assert.True(bert.Hull.PvpBlockedFrom(anna.Hull), "From peaceful waters");
        Assert.False(anna.Hull.PvpBlockedFrom(pirate), "Pirates keep no peace");
        anna.At(750, 0);
        Assert.False(anna.Hull.PvpBlockedFrom(bert.Hull), "Both in open waters");
    }

    [Fact]
    public void A_region_asks_for_its_level_whether_one_sails_or_drifts_there()
    {
        var anna = sea.Ship("Anna").At(0, 500);
        sea.Seconds(1);
        anna.Calls<ShipMotor>(ship => ship.SailServerRpc(new Vector3(0, 0, 900)));
        Assert.True(anna.Get<ShipMotor>().Destination.Z <= 600, "The order led into a closed region");
        Assert.StartsWith("Reach level 2 to sail into 2-1  North", Assert.Single(anna.Notices));
        // At sets her down past the border, which no sailing order could do, and within a second
        // the server has brought her back. Bert, at level 2, may stay at the same spot.
        anna.At(0, 700);
        sea.Seconds(1);
        Assert.Equal("home", SeaWorld.ZoneAt(anna.Ship!.Position)!.def.id);

        var bert = sea.Ship("Bert", stored => stored.level = 2).At(0, 700);
        sea.Seconds(1);
        Assert.Equal("north", SeaWorld.ZoneAt(bert.Ship!.Position)!.def.id);
    }

    [Fact]
    public void Orders_beyond_the_sea_end_at_its_edge()
    {
        var anna = sea.Ship("Anna").At(-500, 0);
        anna.Calls<ShipMotor>(ship => ship.SailServerRpc(new Vector3(-5000, 0, 0)));
        Assert.Equal(-575, anna.Get<ShipMotor>().Destination.X, 5f);
    }

    /// <summary>
    /// The value goes into all three parts of the vector. Squaring 1e30 already overflows a float,
    /// so a careless length or direction would end in infinity or NaN. The ship must still sail,
    /// with X between 575 and 605 on the side of the sign.
    /// </summary>
    [Theory, InlineData(1e30f), InlineData(-1e30f), InlineData(float.MaxValue), InlineData(float.MinValue)]
    public void An_order_to_the_end_of_the_world_is_one_to_the_edge_of_the_sea(float far)
    {
        var anna = sea.Ship("Anna").At(0, 0);
        anna.Calls<ShipMotor>(ship => ship.SailServerRpc(new Vector3(far)));
        Assert.True(anna.Get<ShipMotor>().Sailing);
        Assert.Equal(Math.Sign(far) * 590, anna.Get<ShipMotor>().Destination.X, 15f);
    }

    [Fact]
    public void A_captain_who_flooded_the_server_stays_out_for_a_while()
    {
        var anna = sea.Ship("Anna");
        // Thirty strikes a second apart are forgiven, while the same number without a frame
        // between them ends the connection. Strikes therefore have to fade with time.
        for (var i = 0; i < 30; i++)
        {
            PacketGuard.Strike(anna.Client, "now and then");
            sea.Frames(1, 1);
        }
        Assert.True(anna.IsConnected);
        for (var i = 0; i < 30; i++)
            PacketGuard.Strike(anna.Client, "test");
        Assert.Equal("Disconnected: too many requests.", anna.RefusedWith);
        // A new connection is refused as well, so the ban outlives the old one; 301 seconds later
        // it is over.
        Assert.StartsWith("Too many requests", sea.Knock("Anna").RefusedWith);
        sea.Frames(1, 301);
        Assert.True(sea.Knock("Anna").IsConnected);
    }

    [Fact]
    public void A_client_knows_only_of_ships_in_its_captains_sight()
    {
        var (anna, near, far) = (sea.Ship("Anna").At(0, 0), sea.Npc(30, 0), sea.Npc(0, -560));
        sea.Seconds(1);
        Assert.Equal((true, false), (anna.Sees(near), anna.Sees(far)));
        // Now the far ship is 30 away and the near one about 531, so the two must change places in
        // what her client knows. The second that follows gives the server time to update it.
        anna.At(0, -530);
        sea.Seconds(1);
        Assert.Equal((false, true), (anna.Sees(near), anna.Sees(far)));
    }

    [Fact]
    public void Who_comes_later_sees_a_tower_fall_but_no_wreck()
    {
        const string Tower = "SmallSea_Tower";
        NetTemplates.Register(Tower, static tower =>
        {
            tower.Add<NpcIdentity>();
            tower.Add<ShipHullHealth>();
        });
        var (wreck, tower) = (sea.Npc(30, 0), sea.Npc(-30, 0, Tower));
        tower.Get<NpcIdentity>()!.ServerSetup(Array.Find(NpcCatalog.All, static kind => kind.structure)!, Tower);
        // Both go down before Anna arrives, and both lie 30 from her. Only being a structure can
        // make the difference.
        foreach (var hull in (ShipHullHealth[])[wreck, tower])
            hull.ApplyDamage(hull.Hp + 1, ShipHullHealth.TheSea);
        var anna = sea.Ship("Anna").At(0, 0);
        sea.Seconds(1);
        Assert.Equal((false, true), (anna.Sees(wreck), anna.Sees(tower)));
    }

    [Fact]
    public void A_named_message_is_heard_as_often_and_as_long_as_its_rule_says()
    {
        var anna = sea.Ship("Anna");
        var heard = new List<string>();
        NetSession.Current.Messages.HandleOnServer("test.chat", new("chat", 1, 2, MostBytes: 5), message => heard.Add(message.Text));
        // The first text has 8 bytes and is dropped without using up one of the two places.
        // "three" fits with exactly 5 bytes but comes third within the same second.
        foreach (var text in (string[])["too long", "one", "two", "three"])
            anna.Says("test.chat", text);
        Assert.Equal(["one", "two"], heard);
        Assert.Contains("oversized test.chat (8 > 5 bytes)", sea.Said);
        sea.Seconds(1);
        anna.Says("test.chat", "four");
        Assert.Equal("four", heard[^1]);
        NetSession.Current.Messages.ForgetOnServer("test.chat");
    }

    [Fact]
    public void A_developers_calls_work_only_where_the_server_allows_them()
    {
        var anna = sea.Ship("Anna").At(50, 60);
        for (var i = 0; i < 5; i++)
            anna.Calls<ShipMotor>(ship => ship.TeleportServerRpc(new Vector3(300, 0, 0), Quaternion.Identity));
        anna.Calls<ShipHullHealth>(hull => hull.DevAttackedServerRpc());
        Assert.Equal(50, anna.Ship!.Position.X, 1f);
        Assert.True(anna.Hull.LastAttackedTime < 0);
        // Five calls were sent, yet only two refusals are told, so a client cannot fill the log.
        Assert.Equal(2, sea.Said.Split('\n').Count(line => line == $"Refused teleport from client {anna.Client} (no --dev-cheats)"));
        QuestCatalog.All =
        [
            new()
            {
                id = "hunt",
                level = 1,
                objectives = [new() { kind = "sink", count = 3 }],
            },
        ];
        foreach (var op in (QuestOp[])[QuestOp.Accept, QuestOp.DevComplete])
            anna.Calls<CaptainProfile>(captain => captain.QuestServerRpc((byte)op, "hunt"));
        // Accepting is open to everyone, but DevComplete is refused, so the quest is still on her
        // list.
        Assert.Single(anna.Record.Profile.quests);

        // The flag counts from the next call on: the same sea and the same captain now get the
        // teleport that was refused before.
        CommandLine.Replace([.. CommandLine.All.Skip(1), "--dev-cheats"]);
        anna.Calls<ShipMotor>(ship => ship.TeleportServerRpc(new Vector3(300, 0, 0), Quaternion.Identity));
        Assert.Equal(300, anna.Ship!.Position.X, 1f);
    }
}
