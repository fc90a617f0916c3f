namespace Harrowdeep.Net.Profiles;

/// All that is remembered of one captain: the stored document, a key a field, in this order.
/// Fields named ...Unix are UTC seconds; positions are metres on the sea, yaw is a heading in degrees.
public sealed class ProfileData
{
    public int version = 1;
    public string uid = "";
    public string name = "";
    public long createdUnix;
    public long lastLoginUnix; // last boarding of a sea server
    public string seaRun = ""; // the run of a sea server that has the captain, by its instance; empty in harbour
    public string savedBy = ""; // the run whose save this document is
    public long savedAs; // the number of that save
    public bool savedLast; // he left with it

    public int level = 1;
    public long xp;
    public long elitePoints;
    public int eliteLevel;
    public long gold;
    public long pearls;
    public long crystals;

    // Jolly Roger Day: one slot a quest.
    public string lionKeysDay = ""; // yyyy-MM-dd, the sea server's local day
    public int lionKeysBought;
    public int[] jrProgress = [0, 0];
    public long[] jrDoneAt = [0, 0];

    public long mojoFlasks;
    public long cauldronFlasks; // thrown into the cauldron so far

    // The ship and what she carries.
    // csharpier-ignore-start
    public string activeDesign = "elite_1";
    public List<string> designs = [];       // owned outright; elite and admin designs are earned otherwise
    public List<CannonStack> cannons = [];
    public List<EquipPreset> presets = [];
    public List<CannonStack> sails = [];
    public List<BonusProgress> bonusPieces = [];
    public List<BonusProgress> bonus = [];  // unfinished runs
    public int goldDecks;
    public int eliteDecks;
    public List<ItemStack> hold = [];       // aboard
    public List<ItemStack> storage = [];    // in harbour
    public bool isAdmin;                    // told to the owner's client only; the sea server asks its own list
    // csharpier-ignore-end

    public string loadedAmmo = "";
    public string loadedRepairAmmo = "";
    public string loadedHarpoon = "";
    public List<string> switchedOn = [];
    public List<BuffTimer> buffs = [];
    public List<CrewOwned> crew = [];

    // Fame.
    public long renown;
    public int highestRank;
    public long highestRankUnix;
    public List<RankStep> rankHistory = []; // oldest first
    public long monsterSinks;
    public long bossSinks;
    public long boardings;
    public long treasures;
    public long eventsWon;
    public long questsCompleted;
    public int pirateRank; // of the latest ranking; 0 before the first
    public long rankPoints;
    public int loginStreak;
    public long lastLoginDay; // days since 1970
    public int scars; // penalties for cheating, 0 to 20
    public int eventsWeek;
    public string eventsWeekKey = "";
    public long sinksNpc;
    public long sinksPvp;
    public long damageDealt;
    public long bestHit;
    public long playSeconds;

    // Where the captain is, or is bound for.
    public string lastMap = "emerald";
    public string arrivalMap = "";
    public string arrivalGate = ""; // "edge", or the id of a sea gate
    public float arrivalX;
    public float arrivalZ;
    public float arrivalYaw;

    public string questId = ""; // the single quest of documents before version 10
    public int questProgress;
    public string questsDone = ""; // ids, separated by commas
    public List<QuestActive> quests = [];

    public string seaAt = ""; // empty in harbour
    public List<LogbookEntry> logbook = []; // newest first
    public List<GuildOrder> guildOrders = []; // not answered yet, oldest first
    public List<string> eventRewards = []; // keys of the latest, oldest first: none is paid twice
    public float seaX;
    public float seaZ;
    public float seaYaw;
    public float voodoo = -1; // 0 or less restores nothing

    public long Count(string id) => Stack(hold, id)?.count ?? 0;

    /// An emptied stack stays in the hold and is filled again later.
    public void SetCount(string id, long n)
    {
        if (Stack(hold, id) is { } stack)
            stack.count = Math.Max(n, 0);
        else if (n > 0)
            hold.Add(new ItemStack { id = id, count = n });
    }

    public long StorageCount(string id) => Stack(storage, id)?.count ?? 0;

    /// An emptied stack leaves the storage.
    public void SetStorage(string id, long n)
    {
        var stack = Stack(storage, id);
        if (n < 1)
        {
            if (stack != null)
                storage.Remove(stack);
        }
        else if (stack != null)
            stack.count = n;
        else
            storage.Add(new ItemStack { id = id, count = n });
    }

    public CannonStack? Cannon(string id, int level) => cannons.Find(stack => stack.type == id && stack.level == level);

    static ItemStack? Stack(List<ItemStack> stacks, string id) => stacks.Find(stack => stack.id == id);
}
