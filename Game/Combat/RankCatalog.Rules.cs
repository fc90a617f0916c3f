using Harrowdeep.Net;

namespace Harrowdeep.Combat;

/// The rules of renown, which an operator may change.
public static partial class RankCatalog
{
    /// The keys of "ranking.json". A sunk ship isn't here: it pays the renown of its kind.
    public sealed class RankRules
    {
        public long pvp = 10;
        public long quest = 5;
        public long treasure = 1;
        public long eventReward = 5;
        public long boss = 15;
        public float pvpRepeatWindowMinutes = 30;
        public float pvpRepeatFactor = 0.5f; // for each earlier sinking of the same captain in the window
        public int pvpRepeatMax = 4; // from so many on, nothing
    }

    static RankRules? rules;

    public static RankRules Rules => rules ??= App.Headless ? ReadRules() : new RankRules();

    public static string RulesPath => ServerConfig.PathOf("ranking.json");

    /// False when the file could not be written; the rules in force stay changed.
    public static bool SaveRules()
    {
        try
        {
            AtomicFile.Write(RulesPath, Json.Write(Rules, indented: true));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"ranking.json not written: {e.Message}");
            return false;
        }
    }

    internal static RankRules ReadRules()
    {
        try
        {
            if (File.Exists(RulesPath))
                return Json.Read<RankRules>(File.ReadAllText(RulesPath)) ?? new RankRules();
        }
        catch (Exception e)
        {
            Log.Warning($"ranking.json unreadable: {e.Message}");
        }
        return new RankRules();
    }
}
