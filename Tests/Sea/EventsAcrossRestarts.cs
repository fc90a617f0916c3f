/*
 * Checks that a raid and its pay survive a crash, an ordered restart, a captain's absence and a
 * second server. Each test teaches its Waters the raid built by Raid, starts it by command or by
 * switch, then disturbs a server or a captain. What happened is read from the server's log, from
 * the ledger of payments and from stored profiles. Most waiting is for a line in the log, since
 * the next step makes sense only after it.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

/// Events outlive the servers that run them, and remember the captains who left.
public class EventsAcrossRestarts
{
    /// <summary>
    /// The raid's tests depend on both: the rocket must be strong enough to sink a ship at one
    /// blow, and the recruit goes to the top captain alone.
    /// </summary>
    const string Rocket = "lionsfire",
        Recruit = "lookout_3";

    /// Two ships off the harbour that must be sunk, and one that nobody looks for.
    static EventDef Raid(string id = "raid") =>
        new()
        {
            id = id,
            name = "The Raid",
            zones = ["1-1"],
            startingSeconds = 3,
            endingSeconds = 3,
            objective = EventDef.SinkCount,
            objectiveCount = 2,
            spawns =
            [
                new()
                {
                    // The fleet does no damage, so nobody is sunk before the raid is decided.
                    npcType = "reef_raider",
                    count = 2,
                    x = 300,
                    z = -100,
                    radius = 60,
                    damageMultiplier = 0,
                },
                new()
                {
                    npcType = "frost_sloop",
                    x = 300,
                    z = -100,
                    radius = 60,
                    hpMultiplier = 0.5f,
                    damageMultiplier = 0,
                },
            ],
            reward = new()
            {
                gold = 1000,
                pearls = 7,
                topCrew = Recruit,
            },
        };

    [Fact]
    public void A_reward_comes_once_when_the_server_is_killed_as_it_pays()
    {
        // Different ids keep the three payments apart in the ledger, so a repeated entry can only
        // be a reward paid twice.
        string[] raids = ["first", "second", "third"];
        using var waters = new Waters();
        waters.Knows([.. raids.Select(static id => Raid(id))]);
        var anna = waters.Gunner("Anna");
        foreach (var raid in raids)
        {
            // The client is gone and the server is struck down right after the log tells of the
            // payment, the moment at which a reward could be lost or given again.
            waters.Commands($"start {raid} now");
            using (anna.GoesToSea("--event-test", Path.Combine(waters.Folder, "Anna"), "--event-pick", raid))
                waters.Sea.Says($"Events: paid ev:{raid}-", within: 120);
            waters.CrashSea();
        }
        using var last = anna.GoesToSea();
        last.Says("Entered 1-1");
        // A second payment might come only after she has entered; the pause lets it reach the
        // ledger before the count.
        Thread.Sleep(3000);
        var rewards = waters.Ledger.Select(static line => line.delta).Where(static delta => delta.StartsWith("ev:")).ToArray();
        // Equal only if no entry repeats. The next two lines then demand three payments and the
        // same number in her profile, so a lost reward fails as well.
        Assert.Equal(rewards.Distinct(), rewards);
        Assert.Equal(raids.Length, rewards.Length);
        Assert.Equal(rewards.Length, waters.Stored("Anna").eventsWon);
    }

    /// Each captain has one rocket, and each ship goes down with one.
    [Fact]
    public void Who_left_after_a_good_share_is_paid_when_he_returns()
    {
        // Without lingering, a captain who drops is out of the sea at once, which the wait for
        // \"Cate left\" relies on.
        using var waters = new Waters("--linger-seconds", "0");
        var raid = Raid();
        // Under SinkCount two sunk ships would be enough, and Bert would have no share. Now all
        // three must go down.
        raid.objective = EventDef.SinkAll;
        waters.Knows(raid);
        string[] names = ["Anna", "Bert", "Cate"];
        foreach (var name in names)
            waters.Captain(name, outfit: static captain => captain.SetCount(Rocket, 1));
        Trader[] crowd = [.. names.Select(name => new Trader(name, waters.TokenOf(name), waters.ConfigHash))];
        var (anna, bert, cate) = (crowd[0], crowd[1], crowd[2]);
        foreach (var captain in crowd)
            captain.SignsIn(waters.SeaPort);
        Until(() => Array.TrueForAll(crowd, static captain => captain.IsAtSea), "Not all came to sea");
        waters.Commands("start raid now");
        // The number is a running total for the whole log, not this captain's own: 1 after Cate, 2
        // after Anna, 3 after Bert.
        Sinks(cate, "reef_raider", ships: 1);
        cate.Drops();
        Until(() => waters.Sea.Log.Contains("Cate left"), "Cate did not leave");
        Sinks(anna, "frost_sloop", ships: 2); // has twice the hull
        Sinks(bert, "reef_raider", ships: 3);
        Until(() => Won("Anna") > 0 && Won("Bert") > 0, "Nobody was paid");
        // The others have their pay by now, so this shows that an absent captain gets his only on
        // his return.
        Assert.Equal(0, Won("Cate"));

        cate.SignsIn(waters.SeaPort);
        Until(() => Won("Cate") > 0, "Cate was forgotten");
        // In the order of names: Anna did the most damage and gets half as much again as the 1000
        // of the raid, and she alone gets the recruit.
        Assert.Equal([1500, 1000, 1000], names.Select(Won));
        Assert.Equal(["Anna"], names.Where(name => waters.Stored(name).crew.Exists(static one => one.id == Recruit)));
        foreach (var captain in crowd)
            captain.Dispose();

        void Until(Func<bool> isTrue, string otherwise) => Trader.Until(crowd, isTrue, $"{otherwise}\n{waters.Sea.Log}");

        void Sinks(Trader captain, string kind, int ships)
        {
            var next = 0.0;
            // The condition also does the work. Until asks it again and again, and every half
            // second it puts the captain amid the fleet and fires at the ships of that kind in
            // sight, as the first try may come before any is seen.
            Until(
                () =>
                {
                    if (Clock.Real > next)
                    {
                        next = Clock.Real + 0.5;
                        captain.IsPutTo(new(300, 0.3f, -100));
                        foreach (var (ship, name) in captain.Sights)
                            if (name.Contains(kind))
                                captain.Uses(LoadoutCatalog.IndexOf(Rocket), ship);
                    }
                    // Split gives one piece more than there are sinkings: one ship sunk makes two
                    // pieces, and 2 > 1.
                    return waters.Sea.Log.Split("Ship sunk: ").Length > ships;
                },
                $"{captain.Name} sank no {kind}"
            );
        }

        // Adds up the gold in his ledger lines for events; with no such line it is 0, which the
        // waits above take as not yet paid.
        long Won(string name) =>
            waters
                .Ledger.Where(line => line.uid == waters.UidOf(name) && line.reason == "event")
                .Sum(static line => HallOfFame.Num(line.delta, "gold:+"));
    }

    [Fact]
    public void A_server_that_restarts_by_order_goes_on_with_the_fleet()
    {
        using var waters = new Waters();
        waters.Knows(Raid());
        Assert.Contains("started raid-", waters.Commands("start raid now"));
        // Two raiders and one sloop make the three.
        waters.Sea.Says("Starting → Active (wave 0, 3 NPCs)");
        Assert.Contains("the server shuts down then and starts again", waters.Commands("restart 5 quit"));
        Assert.Equal(0, waters.Sea.Ended(within: 30));
        waters.CrashSea();
        // Nobody gives a second start command, so this raid can only be the one that was running
        // before.
        waters.Sea.Says("(raid) wave 0, 0 participants", within: 40);
        waters.Sea.Says("Starting → Active (wave 0, 3 NPCs)");
    }

    [Fact]
    public void Two_servers_of_a_realm_do_not_sail_the_same_fleet()
    {
        // Both servers are told to start the same raid, on addresses of their own, so only the
        // realm's shared record can tell them apart.
        using var waters = new Waters("--listen", "127.0.0.1", "--event-start", "raid");
        waters.Knows(Raid());
        waters.Sea.Says("Starting → Active (wave 0, 3 NPCs)");
        Thread.Sleep(3000); // until the office has the copy
        using var second = waters.SecondSea("127.0.0.2", "--event-start", "raid");
        second.Says("from the ops hub");
        // The profile service goes away and comes back under both servers, and the second must
        // still give way afterwards.
        waters.Profiles.Dispose();
        waters.OpenProfiles();
        second.Says("left to the other server: raid already runs on another server process of realm", within: 60);
        Assert.DoesNotContain("Active", second.Log);
        Assert.Contains("raid  enabled  Active", waters.Commands("list"));
    }
}
