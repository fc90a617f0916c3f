using Harrowdeep.Captains;

namespace Harrowdeep.Events;

/// Who gets what for a won event, and the way of it into the captains' purses. A reward waits until its captain is at sea, and is owed until
/// a save that holds it is stored; his document remembers it, so that he never gets it twice.
sealed class EventRewards(EventArchive archive)
{
    /// As many as a captain's document remembers.
    const int MostAtOnce = 20;

    /// More than any purse needs: a slip in the events' document must not make it run over.
    const float MostPaid = 1e12f;

    /// In a crowd nobody's share is large: so much of an equal one is enough there.
    const float OfEqualShare = 0.5f;

    readonly HashSet<string> owed = [.. archive.State.pending.Select(static reward => reward.uid)];
    readonly HashSet<string> beingPaid = [];

    public void LearnDebts() => owed.UnionWith(archive.State.pending.Select(static reward => reward.uid));

    /// By their shares of the damage.
    public void Decide(EventInstance run, EventDef def)
    {
        var total = run.participants.Sum(static captain => captain.damage);
        if (total <= 0)
            return;
        var top = run.participants.MaxBy(static captain => captain.damage);
        var least = Math.Min(def.reward.minDamageShare, OfEqualShare / run.participants.Count);
        var decided = archive.State.rewardedKeys.ToHashSet();
        foreach (var captain in run.participants)
        {
            if (captain.rewarded || captain.damage / total < least)
                continue;
            captain.rewarded = true;
            if (!decided.Contains(KeyOf(run, captain)))
                Owe(run, def, captain, isTop: captain == top);
        }
        Guard.Watch(archive.Keep(), "Decided event rewards");
    }

    public static string KeyOf(EventInstance run, EventParticipant captain) => $"ev:{run.instanceId}:{captain.uid}";

    void Owe(EventInstance run, EventDef def, EventParticipant captain, bool isTop)
    {
        var (reward, factor) = (def.reward, isTop ? 1 + def.reward.topBonus : 1);
        captain.gold = Amount(factor * reward.gold);
        captain.xp = Amount(factor * reward.xp);
        captain.pearls = Amount(factor * reward.pearls);
        var key = KeyOf(run, captain);
        archive.State.rewardedKeys.Add(key);
        archive.State.pending.Add(
            new PendingReward
            {
                key = key,
                uid = captain.uid,
                eventName = def.name,
                gold = captain.gold,
                xp = captain.xp,
                pearls = captain.pearls,
                createdAt = EventManager.Now,
                crew = isTop ? reward.topCrew : "",
                crewDays = reward.topCrewDays,
            }
        );
        owed.Add(captain.uid);
    }

    static long Amount(float amount) => (long)Math.Clamp(amount, 0, MostPaid);

    /// One captain a frame: each is saved at once.
    public void PayNext()
    {
        if (owed.Count == 0)
            return;
        foreach (var captain in CaptainRegistry.All)
        {
            if (!captain.Ship || !owed.Contains(captain.Profile.uid) || !beingPaid.Add(captain.Profile.uid))
                continue;
            Guard.Watch(Pay(captain), $"Event rewards of {captain.Profile.uid}");
            return;
        }
    }

    async Task Pay(Captain captain)
    {
        var uid = captain.Profile.uid;
        try
        {
            var due = archive.State.pending.Where(reward => reward.uid == uid).Take(MostAtOnce).ToArray();
            var granted = due.Where(reward => Grant(captain, reward)).ToArray();
            // Otherwise another sea server has him, and what was just done doesn't count.
            if (uid != CaptainRegistry.HostUid && !await CaptainRegistry.Keep(captain))
                return;
            foreach (var reward in granted)
                Log.Info(
                    $"Events: paid {reward.key} to {captain.Profile.name}: {reward.gold} gold, {reward.xp} XP, {reward.pearls} pearls"
                );
            archive.State.pending.RemoveAll(due.Contains);
            archive.Change();
            // His document forgets these as the next ones come: they must be off the list for good before.
            if (archive.State.pending.Exists(reward => reward.uid == uid))
                await archive.Keep();
            else
                owed.Remove(uid);
        }
        finally
        {
            beingPaid.Remove(uid);
        }
    }

    /// False for what he has had before.
    static bool Grant(Captain captain, PendingReward reward)
    {
        var remembered = captain.Profile.eventRewards;
        if (remembered.Contains(reward.key))
            return false;
        captain.Ship!.ServerGrantEventReward(reward.key, reward.eventName, reward.gold, reward.xp, reward.pearls);
        if (reward.crew.Length > 0)
            captain.Ship.ServerGrantCrew(reward.crew, reward.crewDays, "event:" + reward.key);
        remembered.Add(reward.key);
        remembered.RemoveRange(0, Math.Max(0, remembered.Count - MostAtOnce));
        return true;
    }
}
