/*
 * Merges a second copy of the event state into this server's own, changing `own` in place. Take
 * goes through runs, schedule and rewards in that order; the run step reads the reward keys of
 * both sides as proof that a run was won, so it must see them before they are merged. A side that
 * has decided a reward but no longer lists it as pending counts as having paid it.
 */
namespace Harrowdeep.Events;

/// Brings together what two servers of a realm, or one and its own past, know of its events: run by run, reward by reward.
static class EventJoin
{
    public static void Take(EventStateFile own, EventStateFile copy)
    {
        TakeRuns(own, copy);
        TakeSchedule(own, copy);
        TakeRewards(own, copy);
    }

    public static void TakeRewards(EventStateFile own, EventStateFile copy)
    {
        var (ownKeys, copiedKeys) = (own.rewardedKeys.ToHashSet(), copy.rewardedKeys.ToHashSet());
        // Who has decided a reward and doesn't owe it any more has paid it.
        own.pending.RemoveAll(reward => copiedKeys.Contains(reward.key) && !Owes(copy, reward));
        // A key that own has decided is left out even if it is no longer pending here, or it would
        // be paid twice. With own keys A and B, and A and C pending in the copy, just C comes
        // over.
        var others = copy.pending.FindAll(reward => !ownKeys.Contains(reward.key) && !Owes(own, reward));
        own.pending.AddRange(others);
        own.rewardedKeys.InsertRange(0, copy.rewardedKeys.Where(key => !ownKeys.Contains(key)));
        if (others.Count > 0)
            Log.Info($"Events: {others.Count} rewards from the ops hub");
    }

    static bool Owes(EventStateFile state, PendingReward reward) => state.pending.Exists(other => other.key == reward.key);

    static void TakeRuns(EventStateFile own, EventStateFile copy)
    {
        var (ownKeys, copiedKeys) = (own.rewardedKeys.ToHashSet(), copy.rewardedKeys.ToHashSet());
        foreach (var run in own.instances)
            if (run.IsLive && IsWon(run, copiedKeys))
            {
                run.state = EventState.Completed;
                run.result = "success";
            }
        foreach (var run in copy.instances)
        {
            if (!run.IsLive || IsWon(run, ownKeys))
                continue;
            var at = own.instances.FindIndex(mine => mine.instanceId == run.instanceId);
            // A run that has ended here stays ended, and of two live versions the later save wins,
            // own on a tie.
            if (at >= 0 && (!own.instances[at].IsLive || own.savedAt >= copy.savedAt))
                continue;
            if (at < 0)
                own.instances.Add(run);
            else
                own.instances[at] = run;
            Log.Info($"Events: {run.instanceId} from the ops hub");
        }
    }

    /// Rewards are decided when a run is won, and only then.
    static bool IsWon(EventInstance run, HashSet<string> rewardedKeys) =>
        run.state != EventState.Ending && run.participants.Exists(captain => rewardedKeys.Contains(EventRewards.KeyOf(run, captain)));

    static void TakeSchedule(EventStateFile own, EventStateFile copy)
    {
        foreach (var entry in copy.schedule)
            if (own.schedule.Find(mine => mine.eventId == entry.eventId) is { } known)
            {
                // The later time wins for each field by itself: 500 here and 700 there gives 700,
                // so a join never brings a start forward.
                known.nextAt = Math.Max(known.nextAt, entry.nextAt);
                known.cooldownUntil = Math.Max(known.cooldownUntil, entry.cooldownUntil);
            }
            else
                own.schedule.Add(entry);
    }
}
