/*
 * Lets one captain send a sea server every kind of call, first at an honest pace and then as a
 * flood, while twenty others sail on. All captains are Trader sessions driven from this thread:
 * they hear and move only when Step runs, so every wait goes through Pass or Until. The crowd's
 * order matters, as its first twenty places belong to the honest captains.
 */
using System.Diagnostics;
using System.Numerics;
using Harrowdeep.Chat;
using Harrowdeep.Tests.Game;

namespace Harrowdeep.Tests.Sea;

/// Somebody with a session of his own tries what no client of ours would.
public sealed class Floods : IDisposable
{
    const int Others = 20;

    readonly Waters waters = new("--linger-seconds", "0");
    readonly List<Trader> crowd = [];
    readonly Dice dice = new(5);

    public void Dispose()
    {
        // The sessions end before the server they are connected to.
        foreach (var one in crowd)
            one.Dispose();
        waters.Dispose();
    }

    [Fact]
    public void Twenty_captains_sail_on_whatever_one_sends_and_only_the_flood_is_cut_off()
    {
        for (var i = 1; i <= Others; i++)
            Comes($"Bot{i}");
        Until(() => crowd.TrueForAll(static one => one.IsAtSea), "Not all came to sea");
        // A call that leaves the sea would end his session early and hide whether the flood does.
        ServerCall[] calls = [.. ServerCall.All.Where(static call => !Ends(call))];
        var villain = Comes("Villain");
        Until(() => villain.IsAtSea, "The villain did not come to sea");

        // As an honest client might, but for the numbers.
        for (var variant = 0; variant < ServerCall.All.Max(static call => call.Variants); variant++)
            foreach (var call in calls.Where(call => variant < call.Variants))
                Try(call, variant, 0.14);
        // Wrong values now, two calls a second, so that only their content is tried and not their
        // number.
        foreach (var call in calls)
            Try(call, 0, 0.5, isWrong: true);
        villain.Says(ChatService.Channel, $$"""{"ch":{{int.MaxValue}},"text":"/w Bot1 {{new string('W', 1500)}}"}""");
        villain.Says(ChatService.Channel, "{");
        Pass(1);
        // Odd content alone must not cost him the session; otherwise the flood below would prove
        // nothing.
        Assert.True(villain.IsAtSea, $"He was cut off before he flooded the server: {villain.Farewell}");

        for (var i = 0; i < 2000 && villain.IsAtSea; i++)
        {
            // Goes through all the calls with one extreme before taking the next: with 30 calls, i
            // = 65 is call 5 in round 2.
            villain.Tries(calls[i % calls.Length], i / calls.Length % ServerCall.Extremes);
            if (i % 50 == 0)
                Step();
        }
        Until(() => !villain.IsAtSea, "The flood was not cut off");
        Assert.StartsWith("Disconnected: too m", villain.Farewell);
        // The last checks demand that everybody in the crowd is still at sea.
        crowd.Remove(villain);
        // Still being connected is not enough: two seconds later each must have heard more poses
        // than now.
        var heard = crowd.ConvertAll(static one => one.Poses);
        Pass(2);
        Assert.All(crowd.Zip(heard), static one => Assert.True(one.First.IsAtSea && one.First.Poses > one.Second));
        Assert.Empty(waters.ServerErrors);
        Assert.DoesNotContain("Call from client", waters.Sea.Log);

        void Try(ServerCall call, int variant, double pause, bool isWrong = false)
        {
            villain.Tries(call, variant, isWrong);
            Pass(pause);
        }
    }

    Trader Comes(string name)
    {
        _ = waters.Captain(name);
        var trader = new Trader(name, waters.TokenOf(name), waters.ConfigHash);
        trader.SignsIn(waters.SeaPort);
        crowd.Add(trader);
        return trader;
    }

    /// He would have to come back after it.
    static bool Ends(ServerCall call) => call.Name.Contains("LeaveSea");

    void Pass(double seconds)
    {
        // Sleeping through the time would leave the whole crowd deaf.
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; )
            Step();
    }

    void Until(Func<bool> isTrue, string otherwise)
    {
        for (var watch = Stopwatch.StartNew(); !isTrue(); Step())
            Assert.True(watch.Elapsed.TotalSeconds < 30 * SeaProcess.Patience, $"{otherwise}\n{waters.Sea.Log}");
    }

    /// Everybody hears, and now and then one of the honest sails somewhere.
    void Step()
    {
        foreach (var one in crowd)
            one.Step();
        // Call this only once the twenty are in the crowd. The villain comes after them and is
        // never picked.
        if (dice.Chance(0.05f) && crowd[dice.Range(0, Others)] is { IsAtSea: true } captain)
            captain.SailsTo(new Vector3(dice.Range(-400f, 400), 0, dice.Range(-400f, 400)));
        Thread.Sleep(4);
    }
}
