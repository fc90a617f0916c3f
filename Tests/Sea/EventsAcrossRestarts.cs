using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

/// Events outlive the servers that run them.
public class EventsAcrossRestarts
{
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
                    damageMultiplier = 0,
                },
            ],
            reward = new() { gold = 1000, pearls = 7 },
        };

    [Fact]
    public void A_reward_comes_once_when_the_server_is_killed_as_it_pays()
    {
        string[] raids = ["first", "second", "third"];
        using var waters = new Waters();
        waters.Knows([.. raids.Select(static id => Raid(id))]);
        var anna = waters.Gunner("Anna");
        foreach (var raid in raids)
        {
            waters.Commands($"start {raid} now");
            using (anna.GoesToSea("--event-test", Path.Combine(waters.Folder, "Anna"), "--event-pick", raid))
                waters.Sea.Says($"Events: paid ev:{raid}-", within: 120);
            waters.CrashSea();
        }
        using var last = anna.GoesToSea();
        last.Says("Entered 1-1");
        Thread.Sleep(3000);
        var rewards = waters.Ledger.Select(static line => line.delta).Where(static delta => delta.StartsWith("ev:")).ToArray();
        Assert.Equal(rewards.Distinct(), rewards);
        Assert.Equal(raids.Length, rewards.Length);
        Assert.Equal(rewards.Length, waters.Stored("Anna").eventsWon);
    }

    [Fact]
    public void A_server_that_restarts_by_order_goes_on_with_the_fleet()
    {
        using var waters = new Waters();
        waters.Knows(Raid());
        Assert.Contains("started raid-", waters.Commands("start raid now"));
        waters.Sea.Says("Starting → Active (wave 0, 3 NPCs)");
        Assert.Contains("the server shuts down then and starts again", waters.Commands("restart 5 quit"));
        Assert.Equal(0, waters.Sea.Ended(within: 30));
        waters.CrashSea();
        waters.Sea.Says("(raid) wave 0, 0 participants", within: 40);
        waters.Sea.Says("Starting → Active (wave 0, 3 NPCs)");
    }

    [Fact]
    public void Two_servers_of_a_realm_do_not_sail_the_same_fleet()
    {
        using var waters = new Waters("--listen", "127.0.0.1", "--event-start", "raid");
        waters.Knows(Raid());
        waters.Sea.Says("Starting → Active (wave 0, 3 NPCs)");
        Thread.Sleep(3000); // until the office has the copy
        using var second = waters.SecondSea("127.0.0.2", "--event-start", "raid");
        second.Says("from the ops hub");
        waters.Profiles.Dispose();
        waters.OpenProfiles();
        second.Says("left to the other server: raid already runs on another server process of realm", within: 60);
        Assert.DoesNotContain("Active", second.Log);
        Assert.Contains("raid  enabled  Active", waters.Commands("list"));
    }
}
