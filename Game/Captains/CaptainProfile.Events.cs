/*
 * Pays a captain for a won world event and carries out an operator's change of renown, both on the
 * server only. Added renown passes through ServerGrantRenown, so grades reached on the way pay
 * their rewards, while a cut is written straight to the profile.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Captains;

/// What world events and operators do to a captain's purse and fame.
public sealed partial class CaptainProfile
{
    /// The key names the reward in the ledger.
    public void ServerGrantEventReward(string key, string eventName, long gold, long xp, long pearls)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return;
        p.pearls += pearls;
        // This line carries only the pearls; Grant writes XP and gold under the same reason, so no
        // amount is booked twice.
        captain.Ledger("event", $"{key},pearls:+{pearls}");
        ServerLog("events", $"Event won: {eventName}.");
        LogReceived(pearls, "Pearls");
        CountEvent(p);
        captain.Hall("events", 1);
        ServerGrantRenown(RankCatalog.Rules.eventReward);
        Grant(xp, 0, gold, "event");
        Notice($"{eventName}: +{xp:N0} XP  +{gold:N0} gold  +{pearls:N0} pearls", true);
        if (Dice.Shared.Chance(CrewRewards.EventChance))
            ServerRewardCrew(CrewRewards.Common, CrewRewards.EventDays, "event:" + key);
    }

    static void CountEvent(ProfileData p)
    {
        var week = HallOfFame.WeekKey(Clock.SettledUtc);
        // The weekly count belongs to the stored key. The first win of a new week clears it and
        // then counts 1; until that win it still holds the old week's number. The total is never
        // cleared.
        if (p.eventsWeekKey != week)
        {
            p.eventsWeekKey = week;
            p.eventsWeek = 0;
        }
        p.eventsWeek++;
        p.eventsWon++;
    }

    /// An operator's correction. Only what is given passes the grades, and only then do they pay.
    public string ServerAdjustRenown(long delta, string reason, string by)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return "no captain";
        var before = p.renown;
        // A cut stops at zero: 50 renown less 80 leaves 0. A delta of 0 takes the other branch,
        // changes nothing and is still recorded.
        if (delta > 0)
            ServerGrantRenown(delta);
        else
            p.renown = Math.Max(0, before + delta);
        // Commas part the fields of this line, so those in the reason become semicolons.
        captain.Ledger(
            "rank_adjust",
            $"renown:{(delta < 0 ? "" : "+")}{delta},before:{before},after:{p.renown},by:{by},reason:{reason.Replace(',', ';')}"
        );
        ServerRefresh();
        ServerSendSnapshot();
        return $"{p.name}: renown {before:N0} -> {p.renown:N0} (renown grade {RankCatalog.RenownGrade(p.renown)}; the pirate rank follows at the next daily ranking)";
    }
}
