/*
 * Checks what a ship's hold does when things are fired, used, found or saved: ammunition, stones
 * and lenses, the compass, charts and burns. Each test stores the counts that it needs before the
 * captain signs in, because sea.Ship builds the ship from that stored profile. It then sends
 * orders through Calls, lets time pass and compares the hold's counts with the notices, the tally
 * or the saved profile.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game;

/// What a ship carries, and what the sea server lets it do.
[Collection("Engine")]
public sealed class HoldTests : IDisposable
{
    /// <summary>
    /// East and North are the targets that a compass is given; the tests have East open to a new
    /// captain and North closed to him below level 2.
    /// </summary>
    const int Compass = LoadoutCatalog.TeleportCompass,
        East = 1,
        North = 2;

    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    /// <summary>
    /// Two guns, with all gold ammunition emptied before chain and stone are set. The order
    /// matters, as the loop would otherwise wipe out the counts that the test asks for.
    /// </summary>
    static void Guns(ProfileData stored, int chain, int stone)
    {
        stored.cannons =
        [
            new()
            {
                type = "pdr50",
                owned = 2,
                equipped = 2,
            },
        ];
        foreach (var i in LoadoutCatalog.GoldAmmo)
            stored.SetCount(LoadoutCatalog.All[i].Id, 0);
        stored.SetCount("chain", chain);
        stored.SetCount("stone", stone);
    }

    [Fact]
    public void The_next_gold_shot_is_loaded_after_the_last_ball_and_an_empty_magazine_is_told_now_and_then()
    {
        var anna = sea.Ship("Anna", static stored => Guns(stored, chain: 3, stone: 2)).At(0, 0);
        var pirate = sea.Npc(40, 0);
        pirate.ConfigureMaxHp(100_000);
        var (hold, volleys) = (anna.Get<ShipLoadout>(), 0);
        int Balls() => LoadoutCatalog.GoldAmmo.Sum(hold.Count);

        // Ten a second, though the guns take seven seconds to reload.
        for (var (asked, balls) = (0, Balls()); asked < 300; asked++)
        {
            anna.Calls<ShipCannonBattery>(guns => guns.FireServerRpc(pirate.Net.Id, pirate.LifeId));
            // A volley shows only in the balls that are gone, since most of the orders come while
            // the guns reload.
            if (Balls() < balls)
                volleys++;
            balls = Balls();
        }
        // Two guns use up five balls in three volleys, such as 2 chain, the last chain, then 2
        // stone.
        Assert.Equal((3, 0), (volleys, Balls()));
        Assert.Equal(LoadoutCatalog.IndexOf("stone"), hold.SelectedAmmo);
        Assert.Equal("Out of Chain Ammunition: Stone Ammunition loaded", anna.Notices[0]);
        Assert.All(anna.Notices.Skip(1), static notice => Assert.Equal("Out of ammunition: buy more at the Chandlery", notice));
        // One notice tells of the change to stone and the others of the empty magazine, a handful
        // for hundreds of refused orders.
        Assert.InRange(anna.Notices.Count, 3, 5);
    }

    [Fact]
    public void Things_of_one_group_rest_together_and_lenses_add_up()
    {
        string[] things = ["gale_stone", "tempest_stone", "hawkeye_lens"];
        var anna = sea.Ship("Anna", stored => Array.ForEach(things, thing => stored.SetCount(thing, 5))).At(0, 0);
        var hold = anna.Get<ShipLoadout>();
        foreach (var thing in things)
            Use(thing);
        // Long enough for the lens to be ready again, while the first one still works.
        sea.Seconds(10);
        Use("hawkeye_lens");
        // The two stones share a group, so the second is refused and stays at 5. The lens is used
        // twice, 5 - 2 = 3, and each use adds 0.02 to the bonus.
        Assert.Equal([4, 5, 3], things.Select(thing => hold.Count(LoadoutCatalog.IndexOf(thing))));
        Assert.Equal(0.04f, hold.CritChanceBonus, 0.001f);

        void Use(string thing) => anna.Calls<ShipLoadout>(ship => ship.UseServerRpc(LoadoutCatalog.IndexOf(thing), ShipHullHealth.Nobody));
    }

    [Fact]
    public void A_compass_turns_ten_seconds_and_is_kept_where_it_may_not_lead()
    {
        var anna = sea.Ship("Anna", static stored => stored.SetCount("teleport_compass", 3)).At(0, 0);
        var hold = anna.Get<ShipLoadout>();
        // The second target is 4294967297, which would become 1, and so East, if it were cut to 32
        // bits. It must be refused as no map at all.
        foreach (var closed in (ulong[])[North, uint.MaxValue + 1ul + East])
        {
            anna.Calls<ShipLoadout>(ship => ship.UseServerRpc(Compass, closed));
            // Longer than the compass turns, so a journey that was wrongly begun would have ended
            // by now.
            sea.Seconds(11);
            Assert.Equal((3, 0f, "home"), (hold.Count(Compass), hold.CooldownLeft(Compass), SeaWorld.ZoneAt(hold.Position)!.def.id));
        }
        Assert.StartsWith("Reach level 2", anna.Notices[0]);
        Assert.Equal("Choose a map on the sea chart", anna.Notices[^1]);

        anna.Calls<ShipLoadout>(static ship => ship.UseServerRpc(Compass, East));
        sea.Seconds(9);
        Assert.Equal("home", SeaWorld.ZoneAt(hold.Position)!.def.id);
        // Nine seconds were too few, 10.5 are enough, and one compass of three is used up.
        sea.Seconds(1.5);
        Assert.Equal((2, "east"), (hold.Count(Compass), SeaWorld.ZoneAt(hold.Position)!.def.id));
    }

    [Fact]
    public void A_chart_is_kept_for_who_drops_out_before_his_bonus_map_opens()
    {
        var anna = sea.Ship("Anna", static stored => stored.SetCount("map_kraken", 1)).At(0, 0);
        anna.Calls<ShipLoadout>(static hold => hold.UseServerRpc(LoadoutCatalog.IndexOf("map_kraken"), ShipHullHealth.Nobody));
        var hold = anna.Get<ShipLoadout>();
        // Drops while the countdown still runs; afterwards no bonus map may be taken (-1) and the
        // chart must still be there.
        sea.Seconds(5);
        Assert.Equal(BonusCountdown.Entering, hold.BonusCountdownKind);
        anna.Drops();
        sea.Seconds(15);
        Assert.Equal((-1, 1), (hold.BonusSlot, hold.Count(LoadoutCatalog.IndexOf("map_kraken"))));
    }

    [Fact]
    public void A_burn_ends_with_the_life_of_the_ship_that_burns()
    {
        var (anna, bert) = (sea.Ship("Anna").At(700, 0), sea.Ship("Bert").At(740, 0));
        anna.Get<ShipLoadout>().StartBurn(bert.Hull);
        sea.Seconds(1.1);
        // One tick of 15 falls within 1.1 seconds.
        Assert.Equal(bert.Hull.MaxHp - 15, bert.Hull.Hp);
        bert.Hull.ApplyDamage(1e9f, ShipHullHealth.Nobody);
        bert.Calls<ShipHullHealth>(static hull => hull.RespawnAtSeaServerRpc());
        var reborn = bert.Hull.Hp;
        // A burn that went over to the new life would show here as several lost ticks.
        sea.Seconds(5);
        Assert.Equal((false, reborn), (bert.Hull.IsSunk, bert.Hull.Hp));
    }

    [Fact]
    public void What_is_found_and_used_up_at_sea_is_counted_for_the_ledger()
    {
        sea.Luck.Always = 0.7; // shot in every glitter
        var anna = sea.Ship("Anna", static stored => stored.SetCount("fair_winds", 2));
        var (hold, tally) = (anna.Get<ShipLoadout>(), anna.Record.Tally);
        anna.Calls<ShipLoadout>(static ship => ship.UseServerRpc(LoadoutCatalog.IndexOf("fair_winds"), ShipHullHealth.Nobody));
        Assert.Equal(-1, tally.GetValueOrDefault("fair_winds"));

        sea.Seconds(11); // until the sea has told where they are
        var spot = SeaGlitters.Live.Values.First(static spot => spot.kind == GlitterKind.Ammo);
        // Sums over all gold ammunition, because the find may be of any kind. The tally has to
        // grow by just what the hold gained.
        var before = LoadoutCatalog.GoldAmmo.Sum(hold.Count);
        anna.At(spot.x, spot.z);
        sea.Seconds(1);
        var found = LoadoutCatalog.GoldAmmo.Sum(hold.Count) - before;
        Assert.True(found > 0, string.Join('\n', anna.Notices));
        Assert.Equal(found, LoadoutCatalog.GoldAmmo.Sum(i => tally.GetValueOrDefault(LoadoutCatalog.All[i].Id)));
    }

    [Fact]
    public void More_than_a_ship_can_count_stays_the_captains()
    {
        // More than 32 bits can hold (4294967295). The seven that are used must come off the whole
        // hoard, leaving 4999999993 in the saved profile.
        const long hoard = 5_000_000_000;
        var anna = sea.Ship("Anna", static stored => stored.SetCount("stone", hoard));
        anna.Get<ShipLoadout>().ServerConsume(LoadoutCatalog.IndexOf("stone"), 7);
        anna.Record.LoggedOut = true;
        anna.Drops();
        sea.Until(() => sea.Stored(anna).Count("stone") == hoard - 7, "The hoard was not saved whole");
    }
}
