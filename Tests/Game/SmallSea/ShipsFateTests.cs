/*
 * Follows ships through sinking, repair and treasure hunting, with the clock moved by hand so that
 * each effect can be checked at its moment. A ship counts as sunk as soon as the deadly shot is
 * settled, but her hull goes down later, so the first test compares heights over time. The
 * treasure test replaces the static quest list, which Dispose resets before the sea is taken down.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.World;

namespace Harrowdeep.Tests.Game;

/// What a fight, and the way to the next one, does to a captain's ship.
[Collection("Engine")]
public sealed class ShipsFateTests : IDisposable
{
    readonly SmallSea sea = new();

    public void Dispose()
    {
        QuestCatalog.Forget();
        sea.Dispose();
    }

    [Fact]
    public void A_ship_goes_down_when_the_ball_lands_that_sank_her()
    {
        var anna = sea.Ship("Anna", static stored => stored.cannons = [
                    new()
                    {
                        type = "pdr50",
                        owned = 2,
                        equipped = 2,
                    },
                ])
            .At(0, 0);
        var pirate = sea.Npc(44, 0);
        // With one point left, any hit sinks her. Shots may miss, hence the many tries.
        pirate.ServerSetHp(1);
        for (var asked = 0; asked < 300 && !pirate.IsSunk; asked++)
            anna.Calls<ShipCannonBattery>(guns => guns.FireServerRpc(pirate.Net.Id, pirate.LifeId));
        Assert.True(pirate.IsSunk, "Nobody hit her");
        var afloat = pirate.Position.Y;
        sea.Seconds(0.5);
        // She is sunk by the rules, but the ball is still in the air, so her height must not have
        // changed yet.
        Assert.Equal(afloat, pirate.Position.Y);
        sea.Seconds(1);
        Assert.True(pirate.Position.Y < afloat - 0.5f, "She stays afloat with a hole in her side");

        // No ball did this.
        var other = sea.Npc(60, 0);
        // Damage without a shot has no ball to wait for: half a second is enough here, when the
        // pirate above had not moved.
        other.ApplyDamage(1e9f, ShipHullHealth.Nobody);
        sea.Seconds(0.5);
        Assert.True(other.Position.Y < afloat - 0.5f);
    }

    [Fact]
    public void Carpenters_of_a_sunk_ship_stop_without_a_word()
    {
        var anna = sea.Ship("Anna").At(0, 0);
        sea.Seconds(4);
        anna.Hull.ServerSetHp(anna.Hull.MaxHp / 2);
        anna.Calls<ShipLoadout>(static ship => ship.RepairServerRpc());
        // Proves that the repair had begun; otherwise the check after the sinking would mean
        // nothing.
        Assert.True(anna.Get<ShipLoadout>().Repairing);
        anna.Hull.ApplyDamage(1e9f, ShipHullHealth.TheSea);
        sea.Seconds(1);
        Assert.False(anna.Get<ShipLoadout>().Repairing);
        // Sailing again and waiting a second gives a late message the chance to appear.
        anna.Calls<ShipHullHealth>(static hull => hull.RespawnAtSeaServerRpc());
        sea.Seconds(1);
        Assert.DoesNotContain(anna.Notices, static notice => notice.StartsWith("Repair stopped"));
    }

    [Fact]
    public void Every_treasure_of_the_sea_counts_for_a_quest_whatever_it_holds()
    {
        QuestCatalog.All =
        [
            new()
            {
                id = "pieces",
                level = 1,
                title = "Pieces",
                objectives =
                [
                    new()
                    {
                        kind = "glitter",
                        map = "1-1",
                        count = 8,
                    },
                ],
            },
        ];
        var anna = sea.Ship("Anna").At(0, 0);
        anna.Calls<CaptainProfile>(static captain => captain.QuestServerRpc((byte)QuestOp.Accept, "pieces"));
        sea.Seconds(10);
        var found = 0;
        foreach (var kind in Enum.GetValues<GlitterKind>())
        {
            var treasure = SeaGlitters.Live.Values.FirstOrDefault(spot =>
                spot.kind == kind && MathF.Abs(spot.x) < 590 && MathF.Abs(spot.z) < 590
            );
            // A kind without a treasure inside the map's borders yields the default value with id
            // 0 and is skipped. The last check keeps the test from passing when nearly all are.
            if (treasure.id == 0)
                continue;
            anna.At(treasure.x, treasure.z);
            sea.Seconds(0.5);
            // Progress must rise by exactly one for each kind. The kind stands on both sides only
            // so that a failure names it.
            Assert.Equal((kind, ++found), (kind, anna.Record.Profile.quests.Single().progress[0]));
        }
        Assert.True(found > 2, "There are hardly any treasures");
    }
}
