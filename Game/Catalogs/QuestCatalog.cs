/*
 * Loads quests and givers from the Data/quests asset on first use and keeps them in one static
 * field that the lookups scan. A captain's progress lives in ProfileData, not here: CannotTake
 * weighs it against a quest before it is taken, and Complete compares an open quest's counts with
 * its objectives.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Catalogs;

/// Every quest of the sea and who gives it, as server and clients both know them.
public static partial class QuestCatalog
{
    public sealed class QuestFile
    {
        public QuestGiver[] givers = [];
        public QuestDef[] quests = [];
    }

    public sealed class QuestGiver
    {
        public int level;
        public string name = "";
        public string map = ""; // the region's code
        public string where = "";
        public float x,
            z; // from the region's centre
    }

    public const int MaxActive = 3,
        MaxLevel = 6,
        PerLevel = 10;

    static QuestFile? file;

    /// <summary>
    /// A failed load is kept as well: the empty file is stored, so later calls don't try again
    /// until Forget clears it.
    /// </summary>
    public static QuestFile File => file ??= Load();
    public static QuestDef[] All
    {
        get => File.quests;
        // Replaces the whole file, so Givers is empty afterwards.
        internal set => file = new QuestFile { quests = value };
    }
    public static QuestGiver[] Givers => File.givers;

    static QuestFile Load()
    {
        if (GameRes.Load<TextAsset>("Data/quests") is not { } text)
            return new QuestFile();
        if (Json.TryRead<QuestFile>(text.Text, out var read) && read != null)
            return read;
        Log.Error("Data/quests can't be read: there are no quests");
        return new QuestFile();
    }

    /// As after a fresh start, for tests.
    internal static void Forget() => file = null;

    /// <summary>
    /// With duplicate ids the last quest wins, whereas GiverFor and TestFor take the first match.
    /// </summary>
    public static QuestDef? Get(string? id) => string.IsNullOrEmpty(id) ? null : Array.FindLast(All, quest => quest.id == id);

    public static QuestGiver? GiverFor(int level) => Array.Find(Givers, giver => giver.level == level);

    public static IEnumerable<QuestDef> ForLevel(int level) => All.Where(quest => quest.level == level);

    public static QuestDef? TestFor(int level) => Array.Find(All, quest => quest.level == level && quest.test);

    /// <summary>
    /// The commas round both sides keep q1 from matching in q10,q2. A space after a comma in the
    /// list would hide the id behind it.
    /// </summary>
    public static bool InList(string list, string id) => list.Length > 0 && $",{list},".Contains($",{id},", StringComparison.Ordinal);

    public static bool IsDone(ProfileData? p, string id) => p != null && InList(p.questsDone, id);

    /// <summary>
    /// Leaves out test quests, since CannotTake opens a test only at PerLevel: a level with just 9
    /// ordinary quests would keep its test shut.
    /// </summary>
    public static int DoneAtLevel(ProfileData p, int level) => ForLevel(level).Count(quest => !quest.test && IsDone(p, quest.id));

    public static QuestActive? Active(ProfileData? p, string id) => p?.quests.Find(open => open.id == id);

    /// Why a captain may not take a quest, or null.
    public static string? CannotTake(ProfileData p, QuestDef? quest) =>
        quest == null ? "No such quest."
        : IsDone(p, quest.id) ? "Already done."
        : Active(p, quest.id) != null ? "Already on your list."
        : p.level > quest.level ? "A quest of an earlier level."
        : p.level < quest.level ? $"Reach level {quest.level} first."
        : quest.test && DoneAtLevel(p, quest.level) < PerLevel ? $"Finish all {PerLevel} quests of level {quest.level} first."
        : p.quests.Count >= MaxActive ? $"You already have {MaxActive} quests: finish or abandon one."
        : null;

    public static bool Complete(QuestDef? quest, QuestActive? open)
    {
        // Progress pairs with objectives by position, so reordering a quest's objectives shifts
        // the counts of captains who have it open.
        if (quest == null || open == null || open.progress.Length < quest.objectives.Length)
            return false;
        for (var i = 0; i < quest.objectives.Length; i++)
            if (open.progress[i] < quest.objectives[i].count)
                return false;
        return true;
    }

    /// The level that a captain needs to sail into a region: the number before the dash of its code.
    public static int MapLevel(string code)
    {
        var dash = code.IndexOf('-');
        // 5-2 gives 5; 0-1, -3 and text that is no number give 1.
        return int.TryParse(dash > 0 ? code[..dash] : code, out var level) ? Math.Max(1, level) : 1;
    }
}
