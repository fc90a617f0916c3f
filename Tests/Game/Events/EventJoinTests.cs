/*
 * Joins the saved events of two servers into the first one's state, which Take changes in place.
 * Runs are matched by id, schedules by event and rewards by key. The names of the runs and keys
 * tell the case that each stands for, and the three lists have to be read together, since a
 * rewarded key can end a run or remove a pending reward.
 */
using Harrowdeep.Events;

namespace Harrowdeep.Tests.Game.Events;

public class EventJoinTests
{
    /// <summary>
    /// One id serves as run and event, and the only participant is QV-1, so the key of a run's
    /// reward reads "ev:" + id + ":QV-1".
    /// </summary>
    static EventInstance Run(string id, EventState state, int sunk = 0) =>
        new()
        {
            instanceId = id,
            eventId = id,
            state = state,
            sunk = sunk,
            participants = [new() { uid = "QV-1" }],
        };

    static PendingReward Reward(string key) => new() { key = key };

    [Fact]
    public void What_two_servers_know_is_joined_run_by_run_and_reward_by_reward()
    {
        var own = new EventStateFile
        {
            savedAt = 100,
            instances =
            [
                Run("mine", EventState.Active, 1),
                Run("behind", EventState.Active, 1),
                Run("over", EventState.Completed),
                Run("won there", EventState.Active),
            ],
            schedule =
            [
                new()
                {
                    eventId = "a",
                    nextAt = 5,
                    cooldownUntil = 9,
                },
            ],
            pending = [Reward("mine"), Reward("paid there"), Reward("both")],
            rewardedKeys = ["mine", "paid there", "both", "paid here", "ev:gone:QV-1"],
        };
        EventJoin.Take(
            own,
            new EventStateFile
            {
                savedAt = 101,
                instances =
                [
                    Run("behind", EventState.Active, 2),
                    Run("over", EventState.Active),
                    Run("theirs", EventState.Starting),
                    Run("gone", EventState.Active),
                ],
                schedule =
                [
                    new()
                    {
                        eventId = "a",
                        nextAt = 7,
                        cooldownUntil = 3,
                    },
                    new() { eventId = "b" },
                ],
                pending = [Reward("theirs"), Reward("paid here"), Reward("both")],
                rewardedKeys = ["theirs", "paid there", "both", "paid here", "ev:won there:QV-1"],
            }
        );
        // "behind" takes the higher count. "over" stays completed although the later file has it
        // active. "won there" is completed because the other side has its reward key, and "gone"
        // is not taken because this side has its key.
        Assert.Equal(
            ["mine Active 1", "behind Active 2", "over Completed 0", "won there Completed 0", "theirs Starting 0"],
            own.instances.Select(static run => $"{run.instanceId} {run.state} {run.sunk}")
        );
        // A key that one side has rewarded and no longer has pending is paid. So "paid there" is
        // dropped and "paid here" is not taken, while "both", still pending on either side, stays
        // once.
        Assert.Equal(["mine", "both", "theirs"], own.pending.Select(static reward => reward.key));
        // Five keys of this side and two that only the other has: none may be lost, or a reward
        // could be given again.
        Assert.Equal(7, own.rewardedKeys.Distinct().Count());
        // Each time is the later of the two by itself: 7 comes from the other side and 9 from this
        // one.
        Assert.Equal(["a 7 9", "b 0 0"], own.schedule.Select(static entry => $"{entry.eventId} {entry.nextAt} {entry.cooldownUntil}"));
    }
}
