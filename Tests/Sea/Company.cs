/*
 * Sends several game clients to one sea server at once and judges the run by the clients' own
 * results and the server's log. Each test opens a Waters, starts clients with Plays, which does
 * not wait, and collects results with Passes, which does. Whoever must be at sea together is
 * therefore started before anybody is awaited. Cruise holds the run that the short and the
 * ten-minute cruise share.
 */
namespace Harrowdeep.Tests.Sea;

public class Company
{
    [Fact]
    public void Captains_cruise_side_by_side() => Cruise(captains: 3, seconds: 15);

    [Fact]
    public void A_ship_beyond_the_look_outs_sight_leaves_no_trace()
    {
        using var waters = new Waters();
        waters.Guest("Bess").Plays("--lookout-test pass");
        waters.Guest("Anna").Plays("--lookout-test watch").Passes();
    }

    [Fact(Explicit = true)] // not yet run
    public void A_treasure_is_for_whoever_sails_over_it_and_another_rises_elsewhere()
    {
        using var waters = new Waters();
        // With both limits at 5 the respawn delay is fixed instead of drawn from a range.
        waters.Commands("tune set balance settings glitterRespawnMin 5\ntune set balance settings glitterRespawnMax 5");
        var watcher = waters.Guest("Bess").Plays("--glitter-test watch");
        var taken = waters.Guest("Anna").Plays("--glitter-test take").Passes(within: 150);
        // Only the gap counts, not who reported first: 12:00:03.2 and 12:00:03.5 lie 0.3 s apart
        // and pass.
        Assert.InRange((GoneAt(watcher.Passes(within: 60)) - GoneAt(taken)).Duration().TotalSeconds, 0, 0.5);

        static TimeSpan GoneAt(string result) =>
            TimeSpan.Parse(result.Split("gone at ")[1].Split(' ')[0], System.Globalization.CultureInfo.InvariantCulture);
    }

    [Fact(Explicit = true)]
    public void Eight_captains_cruise_for_ten_minutes_and_the_server_does_not_grow()
    {
        // Cruise measures at 150 s and at 510 s: 1 KB × 8 captains × 60 frames × 360 s is about
        // 168 MB.
        const double mostGrowth = 24; // MB; a leak of 1 KB a frame and captain would be 168
        var (early, late) = Cruise(captains: 8, seconds: 600);
        TestContext.Current.TestOutputHelper?.WriteLine($"The sea server: {early:0} MB, then {late:0} MB");
        Assert.True(late - early < mostGrowth, $"The sea server grew from {early:0} to {late:0} MB");
    }

    [Fact(Explicit = true)]
    public void No_ship_runs_ashore_while_captains_fight_among_the_guild_islands()
    {
        // West of Lastlight, south of Veilcrown, west of Embergate, and between the first two.
        System.Numerics.Vector3[] places = [new(2580, 0, 995), new(2400, 0, 1380), new(3780, 0, 232), new(2650, 0, 1250)];
        using var waters = new Waters();
        var runs = places
            .Select((at, i) => waters.Captain($"Bot{i}", level: 6, outfit: profile => profile.Lies(at)).Plays("--bot-probe 240"))
            .ToArray();
        foreach (var run in runs)
            run.Passes(within: 330);
        Assert.DoesNotMatch("on land=[1-9]", waters.Sea.Log);
        // More than four pieces means at least four counts of zero. Without this, a log with no
        // counts at all would pass the check above.
        Assert.True(waters.Sea.Log.Split("on land=0").Length > 4, "The sea's ships were not counted");
    }

    /// The sea server's megabytes a quarter into the cruise and at its end.
    static (double Early, double Late) Cruise(int captains, int seconds)
    {
        using var waters = new Waters();
        var runs = Enumerable.Range(1, captains).Select(i => waters.Guest($"Bot{i}").Plays($"--bot-probe {seconds}")).ToArray();
        waters.Sea.Says($"client {captains} connected", 30 + 10 * captains);
        // A quarter of the cruise in milliseconds. The next sleep adds 0.6 of it, so a 600 s
        // cruise is measured at 150 s and 510 s.
        Thread.Sleep(seconds * 250);
        var early = waters.Sea.Megabytes;
        Thread.Sleep(seconds * 600);
        var late = waters.Sea.Megabytes;
        foreach (var run in runs)
            run.Passes(seconds + 60);
        Assert.DoesNotContain("[Security]", waters.Sea.Log);
        Assert.DoesNotMatch("on land=[1-9]", waters.Sea.Log);
        return (early, late);
    }
}
