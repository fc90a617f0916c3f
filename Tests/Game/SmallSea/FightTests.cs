using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game;

/// What a fight does to its captains, and what it pays them.
[Collection("Engine")]
public sealed class FightTests : IDisposable
{
    const string Gun = "pdr50";

    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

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
        pirate.ConfigureMaxHp(100_000);
        anna.Calls<ShipCannonBattery>(guns => guns.FireServerRpc(pirate.Net.Id, pirate.LifeId));

        var gun = EconomyCatalog.Cannon(Gun)!;
        var critical = (gun.BaseDamage + LoadoutCatalog.All[LoadoutCatalog.Chain].Damage) * (1 + gun.CritDamage(5));
        Assert.InRange(anna.Record.Profile.bestHit, (long)critical, (long)(critical * 1.1f));
        Assert.Equal(anna.Record.Profile.damageDealt, (long)(pirate.MaxHp - pirate.Hp));
    }

    [Fact]
    public void A_captains_burn_goes_out_in_peaceful_waters()
    {
        var (anna, bert) = (sea.Ship("Anna").At(700, 0), sea.Ship("Bert").At(740, 0));
        anna.Get<ShipLoadout>().StartBurn(bert.Hull);
        sea.Seconds(1.1);
        var left = bert.Hull.Hp;
        Assert.True(left < bert.Hull.MaxHp, "Nothing burns");
        bert.At(500, 0);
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
            bert.At(740, 0);
            var before = anna.Record.Profile.renown;
            bert.Hull.ApplyDamage(1e9f, anna.Client);
            paid.Add(anna.Record.Profile.renown - before);
            bert.Calls<ShipHullHealth>(static hull => hull.RespawnAtSeaServerRpc());
        }
        Assert.Equal([10, 5, 2, 1, 0], paid);
    }

    [Fact]
    public void What_boarders_carry_off_is_gone_from_the_other_captains_purse()
    {
        var (anna, bert) = (sea.Ship("Anna").At(700, 0), sea.Ship("Bert", static stored => stored.gold = 100_000).At(710, 0));
        var (winner, loser, rope) = (anna.Record.Profile, bert.Record.Profile, anna.Get<ShipLoadout>().Count(LoadoutCatalog.HempRope));
        var (before, all) = (loser.gold, winner.gold + loser.gold);
        bert.Hull.ServerSetHp(1);
        sea.Luck.Always = 0;
        anna.Calls<ShipLoadout>(hold => hold.BoardServerRpc(bert.Ship!.Id));

        Assert.Equal(before - (long)(LoadoutCatalog.BoardPlayerLoot * before), loser.gold);
        Assert.Equal(all, winner.gold + loser.gold);
        Assert.Equal(rope - LoadoutCatalog.BoardRope, anna.Get<ShipLoadout>().Count(LoadoutCatalog.HempRope));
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

        sea.Seconds(11);
        anna.Calls<CaptainProfile>(static ship => ship.LeaveSeaServerRpc(true));
        sea.Seconds(20);
        anna.Hull.ApplyDamage(1, theSea);
        sea.Seconds(15);
        Assert.True(anna.IsConnected, "She got away");
        Assert.Equal("Leaving stopped: you are under attack", anna.Notices[^1]);

        sea.Seconds(1);
        anna.Calls<CaptainProfile>(static ship => ship.LeaveSeaServerRpc(true));
        sea.Seconds(31);
        Assert.False(anna.IsConnected, "In peace everybody may go");
    }
}
