/*
 * Bombards a running sea with the calls in ServerCall.All, first with extreme numbers and then
 * with wrong ones, and checks after each that the server is still sound. Anna sends while Bert
 * lies by, and his line must hold to the end. Each try lets some frames pass before it reads the
 * server's log, her position and her balances.
 */
using Harrowdeep.Chat;

namespace Harrowdeep.Tests.Game;

[Collection("Engine")]
public sealed class ExtremesTests : IDisposable
{
    readonly SmallSea sea = new("--dev-cheats");

    public void Dispose() => sea.Dispose();

    /// As many a second as an honest client might send, so that each one is looked at.
    [Fact]
    public void Whatever_numbers_a_call_names_the_sea_stays_sound()
    {
        var bert = sea.Ship("Bert").At(300, 0);
        var anna = sea.Ship("Anna").At(0, 0);
        foreach (var call in ServerCall.All)
        {
            for (var i = 0; i < call.Variants; i++)
                Try(call, i, isWrong: false);
            for (var i = 0; i < ServerCall.Wrong; i++)
                Try(call, i, isWrong: true);
        }
        anna.Says(ChatService.Channel, $$"""{"ch":{{int.MaxValue}},"text":"/mute Bert {{long.MaxValue}}"}""");
        Assert.True(bert.IsConnected);

        void Try(ServerCall call, int variant, bool isWrong)
        {
            // A call may cost Anna her line, so she signs in again before the next one.
            if (!anna.IsConnected)
                anna = sea.Ship("Anna");
            anna.Sends(call.Packet(anna.Ship!.Id, variant, isWrong));
            sea.Frames(3, 0.2);
            var what = $"{call.Name}, {(isWrong ? "wrong" : "extreme")} {variant}";
            Assert.False(sea.Said.Contains("Call from client"), $"{what}\n{sea.Said}");
            if (!anna.IsConnected)
                return;
            var (at, p) = (anna.Ship!.Position, anna.Record.Profile);
            Assert.True(at.Length() < 10_000, $"{what} put the ship to {at}");
            // The smallest of the four is compared, so a single balance below zero fails the call.
            Assert.True(
                Math.Min(Math.Min(p.gold, p.pearls), Math.Min(p.xp, p.renown)) >= 0,
                $"{what} left {p.gold} gold, {p.pearls} pearls, {p.xp} XP, {p.renown} renown"
            );
        }
    }
}
