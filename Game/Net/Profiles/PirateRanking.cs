/*
 * Ranks captains by points: the place in the sorted field, as a share of its size, decides the
 * rank. Run builds a whole new Doc without holding the lock; Replace then swaps it in together
 * with its index by uid, and Load puts a stored Doc in the same way. Before either has been
 * called, Get finds nobody. ApplyTo carries an entry from the latest Doc into a profile, and Info
 * joins it with the profile's own numbers.
 */
using System.Globalization;
using Harrowdeep.Catalogs;

namespace Harrowdeep.Net.Profiles;

/// Every captain's place among all, found once an hour.
public sealed class PirateRanking
{
    public sealed class Entry
    {
        public string uid = "";
        public long points;
        public int rank;
        public int position;
        public float a;
        public float b;
        public float c;
        public float d;
        public float e;
    }

    public sealed class Doc
    {
        public string day = "";
        public int captains;
        public List<Entry> entries = [];
        /// <summary>
        /// One slot more than the highest rank, so that a rank is its own index. After a run, a
        /// rank that nobody holds keeps 0.
        /// </summary>
        public long[] cutoffs = new long[RankCatalog.MaxRank + 1]; // by rank: the fewest points that hold it
    }

    const int LongestStreak = 999;

    readonly Lock gate = new();
    Doc doc = new();
    Dictionary<string, Entry> byUid = [];

    /// The hour of the latest run.
    public string Day
    {
        get
        {
            lock (gate)
                return doc.day;
        }
    }

    /// <summary>
    /// Minutes are a fixed 00, so 14:37 gives 14:00 and all runs within one hour bear the same key.
    /// </summary>
    public static string Today => Clock.SettledUtc.ToString("yyyy-MM-dd HH':00'", CultureInfo.InvariantCulture);

    public void Load(Doc stored) => Replace(stored);

    /// What is stored. A run makes a new one and leaves this as it is.
    public Doc Document
    {
        get
        {
            lock (gate)
                return doc;
        }
    }

    /// <summary>
    /// Null for a captain the latest run didn't see. The entry is the one in the Doc, not a copy,
    /// so callers must only read it.
    /// </summary>
    public Entry? Get(string? uid)
    {
        lock (gate)
            return uid == null ? null : byUid.GetValueOrDefault(uid);
    }

    /// Ranks these captains. They are looked at one by one and not kept.
    public void Run(IEnumerable<ProfileData> profiles)
    {
        // Taken once before the loop, so that all captains are measured by the same week even if
        // it turns meanwhile.
        var week = HallOfFame.WeekKey(Clock.SettledUtc);
        var field = new List<(Entry Entry, long Created)>();
        foreach (var profile in profiles)
        {
            // Left out before counting, so these don't widen the field by which shares are
            // reckoned.
            if (profile.uid.Length == 0)
                continue;
            var (a, b, c, d, e, points) = RankCatalog.PirateFormula(profile, week);
            field.Add(
                (
                    new Entry
                    {
                        uid = profile.uid,
                        points = points,
                        a = a,
                        b = b,
                        c = c,
                        d = d,
                        e = e,
                    },
                    profile.createdUnix
                )
            );
        }
        // Most points first, then the older account, then uid. List.Sort doesn't keep equal
        // entries in order, so without the last step ties could change places between runs.
        field.Sort(
            (x, y) =>
                x.Entry.points != y.Entry.points ? y.Entry.points.CompareTo(x.Entry.points)
                : x.Created != y.Created ? x.Created.CompareTo(y.Created)
                : string.CompareOrdinal(x.Entry.uid, y.Entry.uid)
        );

        var next = new Doc
        {
            day = Today,
            captains = field.Count,
            entries = [.. field.Select(captain => captain.Entry)],
        };
        for (var i = 0; i < field.Count; i++)
        {
            var entry = field[i].Entry;
            entry.position = i + 1;
            entry.rank = RankFor(i, field.Count, entry.points);
            next.cutoffs[entry.rank] = entry.points; // best first: the last one of a rank has the fewest
        }
        Replace(next);
        Log.Info($"Pirate ranking {next.day}: {next.captains} captains, top {next.entries.FirstOrDefault()?.points ?? 0:N0} points");
    }

    /// The rank of place i, from 0, among n. The best alone holds the highest; who has no points holds the lowest.
    public static int RankFor(int i, int n, long points)
    {
        // Comes before the test for first place: a best captain with 0 points gets 1, not the
        // highest rank.
        if (n < 1 || points < 1)
            return 1;
        if (i == 0)
            return RankCatalog.MaxRank;
        var share = (float)i / n * 100;
        // Shares add up from the top down. If the two ranks below the highest had 1 and 4 percent,
        // place i = 5 of 200 would be at 2.5: not below 1, but below 1 + 4, so it gets the second
        // of them.
        var sum = 0f;
        for (var rank = RankCatalog.MaxRank - 1; rank >= 2; rank--)
            if (share < (sum += RankCatalog.SharePct[rank]))
                return rank;
        return 1;
    }

    /// Writes a captain's rank into the profile; true when that changed it.
    public bool ApplyTo(ProfileData profile)
    {
        if (Get(profile.uid) is not { } entry || !Differs(entry, profile.pirateRank, profile.rankPoints, profile.highestRank))
            return false;
        profile.pirateRank = entry.rank;
        profile.rankPoints = entry.points;
        // A fall or a return to an old rank changes only the current values; the history grows
        // only with a new highest.
        if (entry.rank <= profile.highestRank)
            return true;
        profile.highestRank = entry.rank;
        profile.highestRankUnix = Clock.SettledUnix;
        profile.rankHistory.Add(new RankStep { rank = entry.rank, atUnix = Clock.SettledUnix });
        return true;
    }

    /// <summary>
    /// The last test catches a profile whose rank and points agree but whose highest lags behind.
    /// </summary>
    public static bool Differs(Entry entry, int rank, long points, int highest) =>
        entry.rank != rank || entry.points != points || entry.rank > highest;

    /// Counts today's sign-in into the streak of days.
    public static void CountLogin(ProfileData profile)
    {
        // Whole days since the Unix epoch, so a day turns at midnight UTC. After day 100, a
        // sign-in on day 101 lengthens the streak, and one on day 103 starts again at 1.
        var today = Clock.SettledUnix / 86400;
        if (profile.lastLoginDay == today)
            return;
        profile.loginStreak = profile.lastLoginDay == today - 1 ? Math.Min(profile.loginStreak + 1, LongestStreak) : 1;
        profile.lastLoginDay = today;
    }

    public RankInfo Info(ProfileData? profile)
    {
        var p = profile ?? new ProfileData();
        var standing = Document;
        // Without an entry, rank and position are 0, which no run gives out.
        var entry = Get(profile?.uid) ?? new Entry();
        return new RankInfo
        {
            day = standing.day,
            captains = standing.captains,
            cutoffs = standing.cutoffs,
            rank = entry.rank,
            position = entry.position,
            points = entry.points,
            a = entry.a,
            b = entry.b,
            c = entry.c,
            d = entry.d,
            e = entry.e,
            xp = p.xp,
            elp = p.elitePoints,
            renown = p.renown,
            level = p.level,
            eliteLevel = p.eliteLevel,
            eventsWeek = p.eventsWeekKey == HallOfFame.WeekKey(Clock.SettledUtc) ? p.eventsWeek : 0,
            renownGrade = RankCatalog.RenownGrade(p.renown),
            scars = p.scars,
            streak = p.loginStreak,
        };
    }

    void Replace(Doc next)
    {
        // Built before the lock is taken, so readers wait only for the swap. Should a uid occur
        // twice, the later entry wins.
        var index = new Dictionary<string, Entry>(next.entries.Count);
        foreach (var entry in next.entries)
            index[entry.uid] = entry;
        lock (gate)
            (doc, byUid) = (next, index);
    }
}
