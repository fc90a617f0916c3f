/*
 * Compares a captain's complete logbook and ledger with the expected text after she sinks a ship
 * or clears a wave of a bonus map. Each test starts its own sea with developer calls allowed and
 * the dice fixed, earns something, and hands the captain to TaleOf. That logs her out, waits for
 * the save and reads back what was stored, so it has to be the last step with her.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Tests.Game;

/// What a captain gets for the ships she sinks, letter by letter as the harbour office keeps it.
[Collection("Engine")]
public sealed class PayTests : IDisposable
{
    readonly SmallSea sea = new("--dev-cheats");

    /// <summary>
    /// Each draw gives half of the largest number, which makes the amounts in the expected texts
    /// repeatable.
    /// </summary>
    public PayTests() => sea.Luck.Always = 0.5;

    public void Dispose() => sea.Dispose();

    /// Her logbook, oldest line first, and her ledger.
    string TaleOf(CaptainAtSea anna)
    {
        anna.Record.LoggedOut = true;
        anna.Drops();
        sea.Seconds(0.1);
        sea.Until(() => CaptainRegistry.Instance!.HasSavedAll, "Anna was not saved");
        // The profile keeps the newest entry first, hence the Reverse.
        var logbook = sea.Stored(anna).logbook.Select(static line => $"{line.c}: {line.text}").Reverse();
        var ledger = sea
            .Ledger.Where(line => line.uid == anna.Uid && line.reason != "account_created")
            .Select(static line => $"{line.reason} {line.delta}");
        return string.Join('\n', logbook.Concat(ledger));
    }

    [Fact]
    public void An_elite_level_strengthens_the_hull_at_once()
    {
        var anna = sea.Ship("Anna").At(0, 0);
        var before = anna.Hull.MaxHp;
        // No frame runs between the grant and the check, so MaxHp must already have grown when
        // Grant returns, and by one level's worth.
        anna.Get<CaptainProfile>().Grant(0, 1000, 0, null);
        Assert.Equal(before + EconomyCatalog.EliteHpPerLevel, anna.Hull.MaxHp);
    }

    [Fact]
    public void A_common_ship_pays_by_her_hull()
    {
        var anna = sea.Ship("Anna").At(0, 0);
        var trader = sea.Sends("salt_trader", 60, 0, hull: 3000);
        trader.ApplyDamage(1e9f, anna.Client);
        Assert.Equal(
            """
            npcs: You sank Salt Trader.
            received: You received 13,816 x Gold.
            received: You received 987 XP (experience points).
            sink xp:+987,gold:+13816
            hall npc_sinks:1,sinkings:1,xp:987
            """,
            TaleOf(anna)
        );
    }

    [Fact]
    public void An_admiral_pays_from_her_own_chest()
    {
        var anna = sea.Ship("Anna").At(0, 0);
        var admiral = sea.Sends("admiral_lucia", 60, 0, hull: 4000);
        admiral.ApplyDamage(1e9f, anna.Client);
        // The two until values lie 345,600 seconds, or four days, apart, just as 7 days and 3 days
        // do: both crews are hired from the same moment, and the sea's clock must read the same in
        // every run.
        Assert.Equal(
            """
            npcs: You sank Admiral Lúcia.
            received: You received 50,000 x Pearls.
            received: You received 1,000,000 x Gold.
            received: You received 25,000 XP (experience points).
            renown renown:+15
            admiral Admiral Lúcia,share:1.000,pearls:+50000
            admiral xp:+25000,gold:+1000000
            crew grant:master_gunner_1,days:7,source:admiral:Admiral Lúcia,until:1798539300
            crew grant:crown_mercenary_3,days:3,source:admiral:Admiral Lúcia,until:1798193700
            hall boss_sinks:1,npc_sinks:1,renown:15,sinkings:1,xp:25000
            """,
            TaleOf(anna)
        );
    }

    [Fact]
    public void Who_has_beaten_the_last_wave_needs_another_chart()
    {
        // She has stored progress at wave 9 but no chart in the hold. The first use goes on from
        // that progress, and one cleared wave completes the map. The second use finds neither
        // progress nor chart and is refused.
        var anna = sea.Ship("Anna", static stored => stored.bonus.Add(new() { id = "map_kraken", wave = 9 })).At(0, 0);
        anna.Calls<ShipLoadout>(static hold => hold.UseServerRpc(LoadoutCatalog.IndexOf("map_kraken"), ShipHullHealth.Nobody));
        sea.Seconds(17);
        anna.Calls<ShipLoadout>(static hold => hold.DevBonusClearWaveServerRpc());
        sea.Seconds(3);
        Assert.Contains("Kraken's Maw completed!", anna.Notices);
        anna.Calls<ShipLoadout>(static hold => hold.UseServerRpc(LoadoutCatalog.IndexOf("map_kraken"), ShipHullHealth.Nobody));
        Assert.Equal("No Kraken's Maw map in the hold", anna.Notices[^1]);
    }

    [Fact]
    public void A_bonus_map_pays_by_the_wave_and_not_by_the_ship()
    {
        var anna = sea.Ship("Anna", static stored => stored.SetCount("map_kraken", 1)).At(0, 0);
        anna.Calls<ShipLoadout>(static hold => hold.UseServerRpc(LoadoutCatalog.IndexOf("map_kraken"), ShipHullHealth.Nobody));
        sea.Seconds(17);
        // Makes sure that enemies are there before the wave is cleared, and shows what the sea
        // said if they are not.
        Assert.True(anna.Get<ShipLoadout>().BonusLeft > 0, sea.Said);
        anna.Calls<ShipLoadout>(static hold => hold.DevBonusClearWaveServerRpc());
        sea.Seconds(1);
        // There is no line for a sunk ship and no sinkings in the hall row, only the wave's pay.
        // The combat row nets the goods: 5 plates and 10 powder came in, 1 chart went out.
        Assert.Equal(
            """
            bonus: Kraken's Maw: wave 1 of 10.
            received: You received 3,000 x Gold.
            received: You received 800 XP (experience points).
            bonus: Kraken's Maw wave 1: 3,000 gold, 10 pearls, 800 XP, 10 x Black Gunpowder, 5 x Agwe's Armor Plates.
            bonus_map xp:+800,gold:+3000
            bonus_map Kraken's Maw wave 1:3,000 gold,10 pearls,800 XP,10 x Black Gunpowder,5 x Agwe's Armor Plates
            hall xp:800
            combat bronze_plates:+5,keen_powder:+10,map_kraken:-1
            """,
            TaleOf(anna)
        );
    }
}
