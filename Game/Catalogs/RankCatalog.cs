using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Catalogs;

/// The thirty ranks. Two ladders share their names and medals: the renown grade, which a captain earns alone,
/// and the pirate rank, which the ranking of all captains gives.
public static partial class RankCatalog
{
    const long RecentLogin = 48 * 3600;

    // csharpier-ignore
    public static readonly string[] Names =
    [
        "Deckhand", "Landsman", "Ordinary Seaman", "Able Seaman", "Topman",
        "Gunner's Mate", "Gunner", "Quartermaster's Mate", "Quartermaster", "Boatswain",
        "Master's Mate", "Sailing Master", "Midshipman", "Ensign", "Lieutenant",
        "First Lieutenant", "Lieutenant Commander", "Commander", "Post Captain", "Captain",
        "Senior Captain", "Commodore", "Flag Captain", "Rear Admiral", "Vice Admiral",
        "Admiral", "Fleet Admiral", "Grand Admiral", "Sea Lord", "Lord of the Seven Seas",
    ];

    /// By rank: the percentage of all ranked captains who hold it. The highest rank goes to the first place alone.
    // csharpier-ignore
    public static readonly float[] SharePct =
    [
        0, 0, 7.5f, 7, 7, 6.5f, 6, 5.5f, 5, 4.5f, 4.1f,
        3.7f, 3.3f, 2.9f, 2.5f, 2.1f, 1.8f, 1.5f, 1.25f, 1, 0.8f,
        0.6f, 0.45f, 0.3f, 0.2f, 0.12f, 0.07f, 0.04f, 0.02f, 0.02f, 0,
    ];

    /// The Hall of Fame's categories; those that aren't live are shown as coming later.
    // csharpier-ignore
    public static readonly (string Key, string Label, bool IsLive)[] HallCategories =
    [
        ("xp",            "User experience",   true),
        ("npc_sinks",     "NPC kills",         true),
        ("player_sinks",  "Player kills",      true),
        ("monster_sinks", "Monster kills",     true),
        ("boardings",     "Boarding",          true),
        ("battle_points", "Battle points",     false),
        ("treasures",     "Treasure chests",   true),
        ("sinkings",      "Sinkings",          true),
        ("fleets",        "Fleets",            false),
        ("espionage",     "Espionage",         false),
        ("renown",        "Renown",            true),
        ("boss_sinks",    "Bosses & admirals", true),
        ("damage",        "Damage dealt",      true),
        ("quests",        "Quests",            true),
        ("events",        "Events",            true),
    ];

    public static int MaxRank => Names.Length;

    public static string Name(int rank) => Names[Held(rank) - 1];

    /// Five steps in each of six groups of medals.
    public static (int Group, int Step) Medal(int rank) => ((Held(rank) - 1) / 5, (Held(rank) - 1) % 5 + 1);

    /// Renown needed for a grade.
    public static long Threshold(int r) => r < 2 ? 0 : (long)MathF.Round(25 * MathF.Pow(r - 1, 2.2f));

    public static int RenownGrade(long renown) => RankOf(renown);

    public static int RankOf(long renown)
    {
        var grade = 1;
        while (grade < MaxRank && renown >= Threshold(grade + 1))
            grade++;
        return grade;
    }

    /// The pirate rank of the latest ranking.
    public static int RankOf(ProfileData? p) => Held(p?.pirateRank ?? 1);

    /// Paid for each renown grade that a captain passes.
    public static (long Gold, long Pearls) RankReward(int rank) => rank % 5 == 0 ? (rank * 4000L, rank * 120L) : (0, 0);

    public static long SinkRenown(string npcName) => NpcCatalog.FromName(npcName)?.renown ?? (EconomyCatalog.IsHeavy(npcName) ? 3 : 1);

    /// The points of the pirate ranking and their five factors: fortune, standing, a constant, conduct and constancy.
    /// The factors stay in single precision: stored ranks were made so.
    public static (float A, float B, float C, float D, float E, long Points) PirateFormula(ProfileData? p, string weekKey)
    {
        if (p == null)
            return default;
        var events = p.eventsWeekKey == weekKey ? Math.Clamp(p.eventsWeek, 0, 30) : 0;
        var streak = p.loginStreak < 1 && NetSession.Current.UnixTime - p.lastLoginUnix < RecentLogin ? 1 : p.loginStreak;

        var a = ((p.xp + p.elitePoints) / 1000f + p.renown / 10f) * 0.5f;
        var b = p.level + p.eliteLevel + events + RenownGrade(p.renown) / 5f;
        var c = 3f;
        var d = Math.Max(0, 1 - 0.05f * Math.Max(p.scars, 0));
        var e = Math.Clamp(streak, 0, 30) / 10f;
        return (a, b, c, d, e, (long)Math.Round((double)a * b * c * d * e));
    }

    static int Held(int rank) => Math.Clamp(rank, 1, MaxRank);
}
