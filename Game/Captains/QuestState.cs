using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Captains;

/// A captain's quests as his own client knows them.
public sealed class QuestState
{
    public int level;
    public List<QuestActive> active = [];
    public List<string> done = []; // of this level and the one below
    public bool jrOn; // the holiday's quests can be done
    public int[] jrProgress = [];
    public long[] jrOpenAt = []; // Unix seconds
}
