/*
 * Plays fights on a small sea server and checks damage, cooldowns, claims on a prey, pay,
 * respawning and leaving. A test signs captains in with sea.Ship, places them, sends their orders
 * through Calls as a client would, lets time pass with sea.Seconds and then reads hulls, records
 * and notices. The x of a place matters: around 700 captains may fight each other, around 500 they
 * are at peace. Balance settings and admin names are static and outlive a test, so Dispose puts
 * them back.
 */
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game;

/// What a fight does to its captains, and what it pays them.
[Collection("Engine")]
public sealed class FightTests : IDisposable
{
    const string Gun = "pdr50";

    readonly SmallSea sea = new();
    /// <summary>
    /// Read before a test can change the setting, since xUnit makes a new instance for each test.
    /// </summary>
    readonly float usualSight = GameBalanceManager.Settings.fogVisibleRange;

    public void Dispose()
    {
        AdminCatalog.Names.Remove("anna");
        GameBalanceManager.Settings.fogVisibleRange = usualSight;
        sea.Dispose();
    }

    /// <summary>
    /// Stores 60 level 5 guns and a buff that ends an hour from now by Clock, long after the few
    /// seconds that these tests play.
    /// </summary>
    static void Gunner(ProfileData stored)
    {
        stored.cannons =
        [
            new()
            {
                type = Gun,
                owned = 60,
                equipped = 60,
                level = 5,
            },
        ];
        stored.buffs = [new() { id = "red_fury", endUnix = Clock.Unix + 3600 }]; // every hit is critical
    }

    [Fact]
    public void A_critical_hit_does_what_its_gun_says()
    {
        var (anna, pirate) = (sea.Ship("Anna", Gunner).At(0, 0), sea.Npc(40, 0));
        // The hull must outlast the volley, or the damage dealt could not be compared with the
        // hull that is lost.
        pirate.ConfigureMaxHp(100_000);
        anna.Calls<ShipCannonBattery>(guns => guns.FireServerRpc(pirate.Net.Id, pirate.LifeId));

        var gun = EconomyCatalog.Cannon(Gun)!;
        // Gun and chain ball are added first, then raised by the critical bonus of level 5, the
        // level that Gunner stores. The check allows a tenth above this and nothing below: a
        // critical of 200 passes from 200 to 220.
        var critical = (gun.BaseDamage + LoadoutCatalog.All[LoadoutCatalog.Chain].Damage) * (1 + gun.CritDamage(5));
        Assert.InRange(anna.Record.Profile.bestHit, (long)critical, (long)(critical * 1.1f));
        Assert.Equal(anna.Record.Profile.damageDealt, (long)(pirate.MaxHp - pirate.Hp));
    }

    [Fact]
    public void A_shot_at_a_wreck_spares_the_ship_that_comes_back()
    {
        var (anna, pirate) = (sea.Ship("Anna", Gunner).At(0, 0), sea.Npc(40, 0));
        // The first shot names the life before this one and must do nothing, which the check at
        // the top of the second turn proves. No time is let pass between them, so a refused shot
        // may not cost the guns their reload either.
        foreach (var life in (uint[])[pirate.LifeId - 1, pirate.LifeId])
        {
            Assert.Equal(pirate.MaxHp, pirate.Hp);
            anna.Calls<ShipCannonBattery>(guns => guns.FireServerRpc(pirate.Net.Id, life));
        }
        Assert.True(pirate.Hp < pirate.MaxHp);
    }

    [Fact]
    public void Repair_cannons_mend_as_often_as_they_are_loaded_and_no_stranger_where_captains_fight()
    {
        static void Mender(ProfileData stored)
        {
            stored.cannons =
            [
                new()
                {
                    type = "repair1",
                    owned = 20,
                    equipped = 20,
                },
            ];
            stored.SetCount("repair_ammo", 1000);
        }
        // Both begin in peaceful waters, where a stranger may be mended, and later move to x 700,
        // where he may not.
        var (anna, bert) = (sea.Ship("Anna", Mender).At(500, 0), sea.Ship("Bert").At(520, 0));
        bert.Hull.ServerSetHp(1);
        var once = Mended();
        Assert.True(once > 0, "Nothing was mended");
        Assert.Equal(0, Mended());
        anna.At(700, 0);
        bert.At(720, 0);
        // Without this wait the last zero could come from guns that are still loading, as the one
        // above does.
        sea.Seconds(20);
        Assert.Equal(0, Mended());

        // Fires one repair volley and returns the hull that Bert gained by it, 0 if it was
        // refused.
        float Mended()
        {
            var before = bert.Hull.Hp;
            anna.Calls<ShipCannonBattery>(guns => guns.RepairServerRpc(bert.Ship!.Id, bert.Hull.LifeId));
            return bert.Hull.Hp - before;
        }
    }

    /// <summary>
    /// Four things must pass to the second sign-in: the cutter's grudge, the state of combat, the
    /// draught's cooldown and the rest of the boarders. Anna doesn't drop first, so the new line
    /// takes over while the old one still stands.
    /// </summary>
    [Fact]
    public void Signing_in_again_ends_neither_a_fight_nor_a_cooldown()
    {
        var anna = sea.Ship("Anna").At(0, 0);
        var draught = LoadoutCatalog.IndexOf("menders_draught");
        sea.Sends("maw_cutter", 40, 0, 1_000_000).ApplyDamage(50, anna.Client);
        anna.Hull.ApplyDamage(50, ShipHullHealth.TheSea);
        anna.Calls<ShipLoadout>(hold => hold.UseServerRpc(draught, ShipHullHealth.Nobody));
        var prize = sea.Sends("salt_trader", 20, 0, 1000);
        prize.ServerSetHp(1);
        anna.Calls<ShipLoadout>(hold => hold.BoardServerRpc(prize.Net.Id));
        var again = sea.Ship("Anna");
        Assert.True(again.Hull.InCombat);
        Assert.True(again.Get<ShipLoadout>().BoardCooldownLeft > 0, "The boarders are rested");
        // A range, because signing in may take some time off the cooldown; a forgotten one would
        // read 0.
        Assert.InRange(again.Get<ShipLoadout>().CooldownLeft(draught), 50, 60);
        // Gives the cutter time to fire at the new ship, which is what sets LastAttackedTime.
        sea.Seconds(8);
        Assert.True(again.Hull.LastAttackedTime > 0, "The ship that she attacked has forgotten her");
    }

    /// <summary>
    /// ApplyDamage returns the damage that counted, so 0 means that the prey is another captain's.
    /// Anna's single point claims it, and the claim has to outlast her absence and then pass to the
    /// client that she comes back with.
    /// </summary>
    [Fact]
    public void A_lost_line_gives_nobody_else_the_ship_that_a_captain_fights()
    {
        var (anna, bert) = (sea.Ship("Anna").At(0, 0), sea.Ship("Bert").At(0, 20));
        var prey = sea.Npc(40, 0, SmallSea.Pirate);
        prey.ApplyDamage(1, anna.Client);
        anna.Drops();
        sea.Frames(3);
        Assert.Equal(0, prey.ApplyDamage(1, bert.Client));
        anna = sea.Ship("Anna");
        Assert.Equal(0, prey.ApplyDamage(1, bert.Client));
        Assert.Equal(1, prey.ApplyDamage(1, anna.Client));
    }

    [Fact]
    public void A_ship_that_hunts_a_captain_is_slowed_by_his_ice()
    {
        var anna = sea.Ship("Anna", Gunner).At(0, 0);
        var hunter = sea.Sends("maw_cutter", 70, 0, 1_000_000, new BonusWave(anna.Client));
        // The quarry is moved away so that the hunter has to sail, and two seconds let her gather
        // way before her usual speed is measured.
        anna.At(-100, 0);
        sea.Seconds(2);
        var usual = Sails();
        // Luck is pinned so that the result doesn't hang on a roll.
        sea.Luck.Always = 0;
        anna.Get<ShipLoadout>().ServerApplyAmmoEffects(hunter, LoadoutCatalog.IndexOf("burning_ice"), 1);
        // Takes the shortest of 40 steps, four seconds in all, as the slowed speed. If she usually
        // covers 1.0 in a step, anything from 0.05 to 0.35 passes.
        Assert.Equal(0.2 * usual, Enumerable.Range(0, 40).Min(_ => Sails()), 0.15 * usual); // she seeks her way in her own time

        // Returns the way covered in a tenth of a second. It moves the sea on, so that repeated
        // calls measure one step after another.
        double Sails()
        {
            var from = hunter.Position;
            sea.Seconds(0.1);
            return (hunter.Position - from).Length();
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_captains_burn_goes_out_in_peaceful_waters(bool hasDropped)
    {
        var (anna, bert) = (sea.Ship("Anna").At(700, 0), sea.Ship("Bert").At(740, 0));
        anna.Get<ShipLoadout>().StartBurn(bert.Hull);
        sea.Seconds(1.1);
        // Read before Bert leaves the fighting waters: not one more tick may reach him after that,
        // whether Anna is still there or has dropped.
        var left = bert.Hull.Hp;
        Assert.True(left < bert.Hull.MaxHp, "Nothing burns");
        bert.At(500, 0);
        if (hasDropped)
            anna.Drops();
        sea.Seconds(3);
        Assert.Equal(left, bert.Hull.Hp);
    }

    [Fact]
    public void Sinking_the_same_captain_again_pays_half_and_in_the_end_nothing()
    {
        var (anna, bert) = (sea.Ship("Anna").At(700, 0), sea.Ship("Bert"));
        var paid = new List<long>();
        for (var time = 0; time < 5; time++)
        {
            if (time is 1 or 2) // lines that drop and captains who leave the sea make no difference
            {
                // In turn 1 only the line drops; in turn 2 she has also logged out. Neither may
                // make Bert worth the full price again.
                anna.Record.LoggedOut = time == 2;
                anna.Drops();
                anna = sea.Ship("Anna").At(700, 0);
            }
            // Coming back to the sea moves Bert, so he is laid beside her again before each
            // sinking.
            bert.At(740, 0);
            var before = anna.Record.Profile.renown;
            bert.Hull.ApplyDamage(1e9f, anna.Client);
            paid.Add(anna.Record.Profile.renown - before);
            bert.Calls<ShipHullHealth>(static hull => hull.RespawnAtSeaServerRpc());
        }
        // The pay is halved in whole numbers: 10, 10 / 2 = 5, 5 / 2 = 2, 2 / 2 = 1, 1 / 2 = 0.
        Assert.Equal([10, 5, 2, 1, 0], paid);
    }

    /// The second sight is wider than the region.
    [Theory, InlineData(220), InlineData(3000)]
    public void Who_was_sunk_by_a_captain_begins_anew_out_of_his_sight_or_at_least_in_his_own_region(float sight)
    {
        GameBalanceManager.Settings.fogVisibleRange = sight;
        var (anna, bert) = (sea.Ship("Anna").At(1200, 0), sea.Ship("Bert"));
        // Repeated so that one lucky place is not enough to pass.
        for (var i = 0; i < 20; i++)
        {
            bert.At(1240, 0).Hull.ApplyDamage(1e9f, anna.Client);
            bert.Calls<ShipHullHealth>(static hull => hull.RespawnAtSeaServerRpc());
            Assert.Equal((false, "1-2"), (bert.Hull.IsSunk, SeaWorld.ZoneAt(bert.Hull.Position)!.code));
            // With a sight of 220 he must lie at least 220 away from her. With 3000 no place in
            // the region could satisfy that, so only the check of the zone counts.
            if (sight < MapGrid.Half)
                Assert.InRange(Vector3.Distance(anna.Hull.Position, bert.Hull.Position), sight, 2000);
            sea.Seconds(1);
        }
    }

    [Theory, InlineData(false, 100_000), InlineData(true, 100_000), InlineData(false, 9_000_000)]
    public void What_boarders_carry_off_is_gone_from_the_other_captains_purse(bool isAdmin, long purse)
    {
        if (isAdmin)
            AdminCatalog.Names.Add("anna"); // whose hold never empties otherwise
        var (anna, bert) = (sea.Ship("Anna").At(700, 0), sea.Ship("Bert", stored => stored.gold = purse).At(710, 0));
        var (winner, loser, rope) = (anna.Record.Profile, bert.Record.Profile, anna.Get<ShipLoadout>().Count(LoadoutCatalog.HempRope));
        // Taken before the boarding, because winner and loser are the live profiles and change
        // with it.
        var (before, all) = (loser.gold, winner.gold + loser.gold);
        bert.Hull.ServerSetHp(1);
        sea.Luck.Always = 0;
        anna.Calls<ShipLoadout>(hold => hold.BoardServerRpc(bert.Ship!.Id));

        // The share is cut down to whole gold and then limited by the cap, so a very large purse
        // loses less than its share. What the loser loses the winner gets: the sum of both purses
        // stays the same.
        var loot = Math.Min((long)(LoadoutCatalog.BoardPlayerLoot * before), LoadoutCatalog.BoardPlayerLootCap);
        Assert.Equal(before - loot, loser.gold);
        Assert.Equal(all, winner.gold + loser.gold);
        Assert.Equal(rope - LoadoutCatalog.BoardRope, anna.Get<ShipLoadout>().Count(LoadoutCatalog.HempRope));
        // The ledger's line is looked for once she has logged out and dropped, and it may come
        // later, so it is awaited. The rope must be in it for an admin too.
        anna.Record.LoggedOut = true;
        anna.Drops();
        var line = "";
        sea.Until(
            () => (line = sea.Ledger.FirstOrDefault(entry => entry.uid == anna.Uid && entry.reason == "combat")?.delta ?? "") != "",
            "No ledger knows of it"
        );
        Assert.Contains($"hemp_rope:-{LoadoutCatalog.BoardRope}", line);
    }

    [Fact]
    public void Nobody_leaves_the_sea_in_mid_fight()
    {
        const ulong theSea = 0; // its ships fire in its name
        var anna = sea.Ship("Anna").At(0, 0);
        anna.Hull.ApplyDamage(1, theSea);
        anna.Calls<CaptainProfile>(static ship => ship.LeaveSeaServerRpc(true));
        Assert.Equal(("In combat: you cannot leave the sea yet.", 0), (anna.Notices[^1], anna.Get<CaptainProfile>().LeaveAt));

        // Eleven quiet seconds are enough to end the combat, so this second order is accepted.
        sea.Seconds(11);
        anna.Calls<CaptainProfile>(static ship => ship.LeaveSeaServerRpc(true));
        sea.Seconds(20);
        anna.Hull.ApplyDamage(1, theSea);
        // She is hit 20 seconds after the order, and 15 more make 35. That is longer than the 31
        // after which an undisturbed ship is gone below, so only the hit can have kept her.
        sea.Seconds(15);
        Assert.True(anna.IsConnected, "She got away");
        Assert.Equal("Leaving stopped: you are under attack", anna.Notices[^1]);

        sea.Seconds(1);
        anna.Calls<CaptainProfile>(static ship => ship.LeaveSeaServerRpc(true));
        sea.Seconds(31);
        Assert.False(anna.IsConnected, "In peace everybody may go");
    }

    [Fact]
    public void Who_closes_the_window_while_the_ship_leaves_is_gone_when_she_has_left()
    {
        var anna = sea.Ship("Anna").At(0, 0);
        anna.Calls<CaptainProfile>(static ship => ship.LeaveSeaServerRpc(false));
        // Kept from before the drop, to watch the ship without her captain. It reads as true as
        // long as the ship exists: still after 28 seconds, no longer after 32.
        var hull = anna.Hull;
        anna.Drops();
        sea.Seconds(28);
        Assert.True(hull, "She left early");
        sea.Seconds(4);
        Assert.False(hull, "The ship stays a target");
    }

    [Fact]
    public void Nobody_sails_after_a_ship_that_he_does_not_see()
    {
        var anna = sea.Ship("Anna", static stored => stored.SetCount("tortuga_light", 1)).At(700, 0);
        var bert = sea.Ship("Bert").At(850, 0);
        sea.Seconds(1);
        Follows();
        // The distance grows from 150 to about 180 (the root of 150² + 100²), which is still
        // within sight, so Bert must keep following.
        anna.At(700, 100);
        sea.Seconds(2);
        Assert.True(bert.Get<ShipMotor>().Sailing, "Bert lost sight of her too early");
        anna.Calls<ShipLoadout>(static hold => hold.UseServerRpc(LoadoutCatalog.TortugaLight, ShipHullHealth.Nobody));
        Assert.False(bert.Get<ShipMotor>().Sailing, "Her light helps her nothing");
        // A fresh order must be refused as well, or the course of his own ship would tell him
        // where she hides.
        Follows();
        Assert.False(bert.Get<ShipMotor>().Sailing, "He asks for her, and is led there");

        void Follows() => bert.Calls<ShipMotor>(ship => ship.FollowServerRpc(anna.Ship!.Id, 20));
    }

    [Fact]
    public void A_double_click_on_a_fellow_captain_follows_him_and_fires_at_nobody()
    {
        var (bert, pirate) = (sea.Ship("Bert").At(150, 0).Hull, sea.Npc(0, 150));
        var own = NetTemplates.Create(GreyboxShipSpawner.Template, new Vector3(0, 0.3f, 0)); // a client's own ship obeys the mouse
        own.Add<ShipClickControl>();
        // The camera hangs over Bert and looks straight down, so a click in the middle of the view
        // meets whatever lies below it.
        var camera = new SceneObject("Camera", null, new(150, 100, 0)) { Rotation = Turn.Euler(90, 0, 0) }.Add<Camera>();
        camera.Target = new RenderTarget("View", 800, 600);
        Camera.Main = camera;
        sea.Frames();
        var (targeting, guns) = (own.Get<ShipTargeting>()!, own.Get<ShipCannonBattery>()!);
        // The pirate is selected beforehand to show that a click on a friend leaves the selection
        // alone and doesn't turn the guns on it.
        targeting.SetManual(pirate);
        DoubleClick();
        Assert.Equal((bert, pirate, false), (targeting.Friend, targeting.Selected, guns.AutoAttack));
        Assert.True(own.Get<ShipMotor>()!.Destination.X > 50, "He isn't followed");

        // Only the camera moves; the same click in the middle now meets the pirate.
        camera.Position = pirate.Position + new Vector3(0, 100, 0);
        DoubleClick();
        Assert.True(guns.AutoAttack, "The pirate is spared");

        void DoubleClick()
        {
            // Two full clicks, with frames in between so that the game sees each press and release
            // by itself.
            foreach (var kind in (InputKind[])[InputKind.PointerDown, InputKind.PointerUp, InputKind.PointerDown, InputKind.PointerUp])
            {
                Input.Inject(new InputEvent(kind, InputEvent.Mouse, InputEvent.LeftButton, new Vector2(400, 300)));
                sea.Frames();
            }
        }
    }

    [Fact]
    public void A_ship_under_repair_says_so_every_two_seconds_however_many_orders_she_gets()
    {
        var anna = sea.Ship("Anna").At(0, 0);
        anna.Hull.ServerSetHp(1);
        anna.Calls<ShipLoadout>(static hold => hold.RepairServerRpc());
        for (var i = 0; i < 30; i++)
        {
            anna.Calls<ShipMotor>(static ship => ship.SailServerRpc(new Vector3(100, 0, 0)));
            sea.Seconds(0.1);
        }
        // Thirty orders in three seconds would make thirty notices if each were answered.
        Assert.Equal(3, anna.Notices.Count(static notice => notice.StartsWith("Repairing: press Repair again", StringComparison.Ordinal)));
    }
}
