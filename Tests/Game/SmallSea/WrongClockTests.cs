/*
 * Runs a countdown, a mute, a Crusade, an event and a holiday side by side on one simulated sea
 * and checks, second by second, that each stops on time although the clock jumps away and back
 * meanwhile. The ends are counted in elapsed seconds, so one that followed the shifted clock would
 * miss its mark.
 */
using Harrowdeep.Chat;
using Harrowdeep.Events;
using Harrowdeep.Events.Crusade;
using Harrowdeep.Events.Jolly;

namespace Harrowdeep.Tests.Game;

/// The machine's clock is wrong by an hour for a minute, as after a slip of its operator or of a time server.
[Collection("Engine")]
public sealed class WrongClockTests : IDisposable
{
    readonly SmallSea sea = new();

    public void Dispose() => sea.Dispose();

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void Whatever_runs_at_sea_ends_when_it_would_have(int hours)
    {
        sea.Knows(new EventDef { id = "raid", durationSeconds = 420 });
        sea.StandsStill((13 * 60 + 35) * 60); // ten minutes before midnight
        sea.Frames(2);
        sea.Orders("jolly on");
        // 0.1 hours make the 360 seconds expected below, as the mute's 4 minutes make 240.
        sea.Orders("crusade on 0.1");
        sea.Orders("start raid now");
        sea.Orders("mute Anna 4");
        sea.Orders("restart 500");
        sea.Frames(2, 1);
        (string What, int Ends, Func<bool> IsOn)[] running =
        [
            ("the countdown to the restart", 500, static () => !EventManager.RestartDue),
            ("the mute", 240, static () => ChatService.Instance!.AdminModsJson().Contains("Anna")),
            ("the Crusade", 360, static () => CrimsonCrusade.Active),
            ("the event", 420, static () => EventManager.Instance!.Live("raid")?.state == EventState.Active),
            ("the holiday", 600, static () => JollyRogerDay.Active),
        ];
        for (var second = 3; second < 610; second++)
        {
            sea.ClockIsWrongBy(second is >= 10 and < 70 ? hours : 0);
            sea.Frames(1, 1);
            // Five seconds either side of an end go unchecked: the mute must hold through second
            // 234 and be gone from 246.
            foreach (var (what, ends, isOn) in running)
                if (Math.Abs(second - ends) > 5)
                    Assert.True(isOn() == second < ends, $"{what} after {second} s");
        }
    }
}
