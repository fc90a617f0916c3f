using System.Globalization;

namespace Harrowdeep.Net.Profiles;

/// What captains achieved, by category: for all time from their profiles; by week, month and hour from the ledger.
public sealed partial class HallOfFame
{
    const string AllTime = "all";
    const long LatestUnixMs = 253402300799999;
    const int HoursShown = 24, HoursKept = 26;
    const int ShortestPage = 5, LongestPage = 50;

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

    readonly Lock gate = new();
    readonly Dictionary<string, string> names = [];
    Dictionary<(string Category, string Bucket), Dictionary<string, Tally>> tables = [];
    volatile bool isDirty;

    /// The version of the ledger's last replay; 0 before the first.
    public int Rebuilt { get; private set; }

    public bool IsDirty => isDirty;

    /// Saving failed: what changed is still to be saved.
    public void MarkDirty() => isDirty = true;

    public static string WeekKey(DateTime utc) => $"w{ISOWeek.GetYear(utc)}-{ISOWeek.GetWeekOfYear(utc):00}";
    public static string MonthKey(DateTime utc) => string.Create(CultureInfo.InvariantCulture, $"m{utc:yyyy-MM}");
    public static string HourKey(DateTime utc) => "h" + HourOf(utc);

    public void SetName(string uid, string name)
    {
        if (uid.Length == 0 || name.Length == 0) return;
        lock (gate)
        {
            if (names.TryGetValue(uid, out var known) && known == name) return;
            names[uid] = name;
            isDirty = true;
        }
    }

    /// Adds what a ledger line tells to the scores of its week, month and hour.
    public void Apply(string uid, string delta, long atUnixMs)
    {
        if (uid.Length == 0 || delta.Length == 0) return;
        lock (gate)
        {
            ApplyPeriods(tables, uid, delta, atUnixMs);
            isDirty = true;
        }
    }

    /// Sets a captain's scores for all time.
    public void SetTotals(ProfileData profile)
    {
        if (profile.uid.Length == 0) return;
        SetName(profile.uid, profile.name);
        var at = profile.lastLoginUnix * 1000;
        lock (gate)
        {
            foreach (var (category, of) in totals)
            {
                var score = of(profile);
                var table = Table(tables, category, AllTime);
                if (!table.TryGetValue(profile.uid, out var old) && score < 1) continue;
                if (score != old.Score) table[profile.uid] = new Tally(score, Math.Max(old.At, at));
            }
            isDirty = true;
        }
    }

    /// One page of a table; `me` is the asking captain's row, wherever it stands.
    public HallPage Query(string cat, string period, int page, int perPage, string? search, string? meUid)
    {
        var rows = Rows(cat, period);
        var me = rows.Find(row => row.uid == meUid) ?? new HallRow { uid = meUid ?? "", name = NameOf(meUid ?? "") ?? "" };
        if (search?.Trim() is { Length: > 0 } part) rows = rows.FindAll(row => row.name.Contains(part, StringComparison.OrdinalIgnoreCase));
        perPage = Math.Clamp(perPage, ShortestPage, LongestPage);
        var pages = Math.Max(1, (rows.Count + perPage - 1) / perPage);
        page = Math.Clamp(page, 1, pages);
        return new HallPage
        {
            category = cat, period = period, page = page, pages = pages, total = rows.Count, me = me,
            rows = [.. rows.Skip((page - 1) * perPage).Take(perPage)],
        };
    }

    /// The page on which a captain stands, 0 outside the table.
    public int PageOf(string cat, string period, string uid, int perPage) =>
        Rows(cat, period).Find(row => row.uid == uid) is { } row
            ? (row.position - 1) / Math.Clamp(perPage, ShortestPage, LongestPage) + 1 : 0;

    public Dictionary<string, long> Totals(string cat, string period) => Rows(cat, period).ToDictionary(row => row.uid, row => row.score);

    static long HourOf(DateTime utc) => (utc - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerHour;

    string? NameOf(string uid)
    {
        lock (gate) return names.GetValueOrDefault(uid);
    }

    /// The whole table, best first; who reached a score earlier stands higher.
    List<HallRow> Rows(string cat, string period)
    {
        var found = new List<(string Uid, Tally Tally, string Name)>();
        lock (gate)
            foreach (var (uid, tally) in Sums(cat, period))
                if (tally.Score > 0) found.Add((uid, tally, names.GetValueOrDefault(uid, uid)));
        found.Sort((a, b) => a.Tally.Score != b.Tally.Score ? b.Tally.Score.CompareTo(a.Tally.Score)
            : a.Tally.At != b.Tally.At ? a.Tally.At.CompareTo(b.Tally.At) : string.CompareOrdinal(a.Uid, b.Uid));
        return [.. found.Select((row, i) => new HallRow { position = i + 1, uid = row.Uid, name = row.Name, score = row.Tally.Score })];
    }

    Dictionary<string, Tally> Sums(string cat, string period)
    {
        var now = Clock.Utc;
        var bucket = period switch { "week" => WeekKey(now), "month" => MonthKey(now), "all" => AllTime, _ => null };
        if (bucket != null) return tables.GetValueOrDefault((cat, bucket)) ?? [];
        var sums = new Dictionary<string, Tally>();
        for (var hour = HourOf(now); hour > HourOf(now) - HoursShown; hour--)
            foreach (var (uid, tally) in tables.GetValueOrDefault((cat, "h" + hour)) ?? [])
                sums[uid] = sums.GetValueOrDefault(uid).Plus(tally.Score, tally.At);
        return sums;
    }

    static Dictionary<string, Tally> Table(Dictionary<(string, string), Dictionary<string, Tally>> tables, string category, string bucket)
    {
        if (!tables.TryGetValue((category, bucket), out var table)) tables[(category, bucket)] = table = [];
        return table;
    }

    static void ApplyPeriods(Dictionary<(string, string), Dictionary<string, Tally>> tables, string uid, string delta, long atUnixMs)
    {
        if (atUnixMs is < 0 or > LatestUnixMs) return;
        var utc = DateTimeOffset.FromUnixTimeMilliseconds(atUnixMs).UtcDateTime;
        string[] buckets = [WeekKey(utc), MonthKey(utc), HourKey(utc)];
        foreach (var piece in delta.Split(','))
        {
            var colon = piece.IndexOf(':');
            if (colon < 1) continue;
            if (!long.TryParse(piece.AsSpan(colon + 1), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var score)) continue;
            if (score < 1) continue;
            foreach (var bucket in buckets)
            {
                var table = Table(tables, piece[..colon], bucket);
                table[uid] = table.GetValueOrDefault(uid).Plus(score, atUnixMs);
            }
        }
    }
}
