/*
 * Keeps captains' scores in tables keyed by category and bucket: "all" for all time, or the key of
 * a week, month or hour. SetTotals overwrites the all-time scores from a profile, while Apply adds
 * a ledger line's positive amounts to three period buckets through ApplyPeriods, which the replay
 * also runs on tables of its own. Both change the tables under gate and raise isDirty. From
 * BeginDocument until Document ends, Apply only collects lines in held; Document adds them to the
 * tables once its copy is made.
 */
using System.Collections.Concurrent;
using System.Globalization;

namespace Harrowdeep.Net.Profiles;

/// What captains achieved, by category: for all time from their profiles; by week, month and hour from the ledger.
public sealed partial class HallOfFame
{
    const string AllTime = "all";
    /// <summary>
    /// The last millisecond of the year 9999; FromUnixTimeMilliseconds throws beyond it.
    /// </summary>
    const long LatestUnixMs = 253402300799999;
    /// <summary>
    /// Totals sums 24 hour buckets, the current one included; Prune keeps two more, so none still
    /// shown is removed.
    /// </summary>
    const int HoursShown = 24,
        HoursKept = 26;

    // csharpier-ignore
    static readonly (string Category, Func<ProfileData, long> Of)[] totals =
    [
        ("xp",            p => p.xp),
        ("renown",        p => p.renown),
        ("npc_sinks",     p => p.sinksNpc),
        ("player_sinks",  p => p.sinksPvp),
        ("monster_sinks", p => p.monsterSinks),
        ("boss_sinks",    p => p.bossSinks),
        ("boardings",     p => p.boardings),
        ("treasures",     p => p.treasures),
        ("quests",        p => p.questsCompleted),
        ("events",        p => p.eventsWon),
        ("damage",        p => p.damageDealt),
        ("sinkings",      p => p.sinksNpc + p.sinksPvp),
    ];

    /// A score and the Unix milliseconds of its latest change.
    internal readonly record struct Tally(long Score, long At)
    {
        public Tally Plus(long score, long at) => new(Score + score, Math.Max(At, at));
    }

    /// A captain's scores for all time, in the order of the categories.
    internal readonly record struct Career(string Uid, string Name, long At, long[] Scores);

    /// <summary>
    /// Guards tables and held. Names are read without it, hence their concurrent dictionary.
    /// </summary>
    readonly Lock gate = new();
    readonly ConcurrentDictionary<string, string> names = [];
    Dictionary<(string Category, string Bucket), Dictionary<string, Tally>> tables = [];

    /// What the ledger told since the document was begun; null while none is made.
    List<(string Uid, string Delta, long AtUnixMs)>? held;
    volatile bool isDirty;

    /// The version of the ledger's last replay; 0 before the first.
    public int Rebuilt { get; private set; }

    public bool IsDirty => isDirty;

    /// Saving failed: what changed is still to be saved.
    public void MarkDirty() => isDirty = true;

    /// <summary>
    /// Takes the ISO year, not the calendar's: 2024-12-30 gives w2025-01, so a week across New Year
    /// stays one bucket.
    /// </summary>
    public static string WeekKey(DateTime utc) => $"w{ISOWeek.GetYear(utc)}-{ISOWeek.GetWeekOfYear(utc):00}";

    public static string MonthKey(DateTime utc) => string.Create(CultureInfo.InvariantCulture, $"m{utc:yyyy-MM}");

    public static string HourKey(DateTime utc) => "h" + HourOf(utc);

    public void SetName(string uid, string name)
    {
        if (uid.Length == 0 || name.Length == 0)
            return;
        if (names.TryGetValue(uid, out var known) && known == name)
            return;
        names[uid] = name;
        // Raised after the change: Copied lowers the flag before it copies, so a name too late for
        // the copy marks the hall dirty again.
        isDirty = true;
    }

    /// Adds what a ledger line tells to the scores of its week, month and hour.
    public void Apply(string uid, string delta, long atUnixMs)
    {
        if (uid.Length == 0 || delta.Length == 0)
            return;
        lock (gate)
        {
            if (held != null)
                held.Add((uid, delta, atUnixMs));
            else
                ApplyPeriods(tables, uid, delta, atUnixMs);
            isDirty = true;
        }
    }

    /// Sets a captain's scores for all time.
    public void SetTotals(ProfileData profile) => SetTotals(CareerOf(profile));

    /// <summary>
    /// Scores follow the order of totals, by whose index SetTotals reads them; the login's seconds
    /// become milliseconds.
    /// </summary>
    internal static Career CareerOf(ProfileData profile) =>
        new(profile.uid, profile.name, profile.lastLoginUnix * 1000, Array.ConvertAll(totals, total => total.Of(profile)));

    internal void SetTotals(Career career)
    {
        var uid = career.Uid;
        if (uid.Length == 0)
            return;
        SetName(uid, career.Name);
        lock (gate)
        {
            for (var i = 0; i < totals.Length; i++)
            {
                var score = career.Scores[i];
                var table = Table(tables, totals[i].Category, AllTime);
                // A captain without a row gets none for zero, but an existing row can still fall
                // to zero.
                if (!table.TryGetValue(uid, out var old) && score < 1)
                    continue;
                // An unchanged score keeps its time, which decides ties in Sorted.
                if (score != old.Score)
                    table[uid] = new Tally(score, Math.Max(old.At, career.At));
            }
            isDirty = true;
        }
    }

    static long HourOf(DateTime utc) => (utc - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerHour;

    /// <summary>
    /// Adds an empty table when the key is missing, so callers on the shared tables must hold gate.
    /// </summary>
    static Dictionary<string, Tally> Table(Dictionary<(string, string), Dictionary<string, Tally>> tables, string category, string bucket)
    {
        if (!tables.TryGetValue((category, bucket), out var table))
            tables[(category, bucket)] = table = [];
        return table;
    }

    static void ApplyPeriods(Dictionary<(string, string), Dictionary<string, Tally>> tables, string uid, string delta, long atUnixMs)
    {
        if (atUnixMs is < 0 or > LatestUnixMs)
            return;
        var utc = DateTimeOffset.FromUnixTimeMilliseconds(atUnixMs).UtcDateTime;
        string[] buckets = [WeekKey(utc), MonthKey(utc), HourKey(utc)];
        // "xp:+120,gold:-5" adds 120 to xp in all three buckets and skips gold; pieces without a
        // name or a whole number are skipped too.
        foreach (var piece in delta.Split(','))
        {
            var colon = piece.IndexOf(':');
            if (colon < 1)
                continue;
            if (!long.TryParse(piece.AsSpan(colon + 1), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var score))
                continue;
            if (score < 1)
                continue;
            foreach (var bucket in buckets)
            {
                var table = Table(tables, piece[..colon], bucket);
                table[uid] = table.GetValueOrDefault(uid).Plus(score, atUnixMs);
            }
        }
    }
}
