using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Captains;

/// The quests that a captain has on Jolly Roger Day without taking them.
public sealed partial class CaptainProfile
{
    /// His list says something else. It is told with the next look at his quests: a broadside hits more often than that.
    bool hasJollyNews;

    /// Something happened that the holiday's quests ask for.
    public void ServerQuestEvent(string kind, long amount)
    {
        if (amount < 1 || !IsServer || !JollyRogerDay.Active || Captain is not { Profile: { } p })
            return;
        Array.Resize(ref p.jrProgress, JollyQuests.All.Length);
        Array.Resize(ref p.jrDoneAt, JollyQuests.All.Length);
        for (var i = 0; i < JollyQuests.All.Length; i++)
        {
            var quest = JollyQuests.All[i];
            if (quest.Kind != kind || Clock.SettledUnix < JollyQuests.OpenAt(p, i, Clock.SettledUnix))
                continue;
            p.jrProgress[i] = (int)Math.Min(quest.Target, p.jrProgress[i] + amount);
            if (p.jrProgress[i] == quest.Target)
                PayJollyQuest(p, i);
            hasJollyNews = true;
        }
    }

    void PayJollyQuest(ProfileData p, int i)
    {
        var name = JollyQuests.All[i].Name;
        p.jrProgress[i] = 0;
        p.jrDoneAt[i] = Clock.SettledUnix;
        p.pearls += JollyQuests.RewardPearls;
        Get<ShipLoadout>()?.ServerAdd(LoadoutCatalog.IndexOf(LionChests.KeyId), JollyQuests.RewardKeys);
        Captain!.Ledger("jolly_roger_quest", $"{name}:lion_key+{JollyQuests.RewardKeys},pearls+{JollyQuests.RewardPearls}");
        ServerLog("quests", $"Jolly Roger Day quest done: {name}.");
        Notice($"{name} done: +{JollyQuests.RewardKeys} Lion Key, +{JollyQuests.RewardPearls:N0} pearls. Again in 4 h.", true);
    }

    /// The holiday's part of the list.
    static void AddJollyQuests(QuestState state, ProfileData p)
    {
        if (!JollyRogerDay.Active)
            return;
        state.jrOn = true;
        state.jrProgress = [.. JollyQuests.All.Select((_, i) => JollyQuests.Progress(p, i))];
        state.jrOpenAt = [.. JollyQuests.All.Select((_, i) => JollyQuests.OpenAt(p, i, Clock.SettledUnix))];
    }
}
