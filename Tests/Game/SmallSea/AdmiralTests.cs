/*
 * Sinks an admiral with the shots of two captains and checks that the pay follows the damage each
 * has done. One of them loses her connection and signs in again before the end, so her share has
 * to outlast her first connection.
 */
namespace Harrowdeep.Tests.Game;

[Collection("Engine")]
public sealed class AdmiralTests : IDisposable
{
    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    [Fact]
    public void An_admiral_pays_by_share_also_who_lost_his_connection_in_the_fight()
    {
        var admiral = sea.Sends("admiral_lucia", 60, 0, hull: 4000);
        var anna = sea.Ship("Anna").At(0, 0);
        var bert = sea.Ship("Bert").At(0, 40);
        long[] before = [anna.Record.Profile.gold, bert.Record.Profile.gold];

        // 3000 of the hull's 4000 make three quarters: 750,000 gold against 250,000 for the last
        // 1000. The mercenary goes to the larger share, not to the last shot.
        admiral.ApplyDamage(3000, anna.Client);
        anna.Drops();
        sea.Seconds(1);
        anna = sea.Ship("Anna");
        Assert.Equal(1000, admiral.ApplyDamage(1000, bert.Client));
        sea.Frames(2);

        Assert.True(admiral.IsSunk);
        Assert.Equal(750_000, anna.Record.Profile.gold - before[0]);
        Assert.Equal(250_000, bert.Record.Profile.gold - before[1]);
        Assert.Contains(anna.Record.Profile.crew, static member => member.id == "crown_mercenary_3");
        Assert.DoesNotContain(bert.Record.Profile.crew, static member => member.id == "crown_mercenary_3");
    }
}
