namespace Harrowdeep.Catalogs;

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

    static readonly RankRules usual = new();
    static StateFile<RankRules>? file;

    /// Clients go by the usual ones.
    public static RankRules Rules => App.Headless ? RulesFile.Value : usual;

    public static string RulesPath => ServerConfig.PathOf("ranking.json");

    /// False when the file could not be written; the rules in force stay changed.
    public static bool SaveRules() => RulesFile.KeepNow();

    internal static StateFile<RankRules> RulesFile => file?.Path == RulesPath ? file : file = ReadRules();

    static StateFile<RankRules> ReadRules()
    {
        var read = new StateFile<RankRules>(RulesPath, "ranking.json not written");
        if (read.Fault is { } fault)
            Log.Warning($"ranking.json unreadable: {fault}");
        return read;
    }
}
