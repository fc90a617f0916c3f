namespace Harrowdeep.Net.Profiles;

/// The Hall of Fame's stored form, and the replay of the ledger.
public sealed partial class HallOfFame
{
    public struct Score
    {
        public string uid;
        public string cat;
        public string bucket;
        public long v;
        public long at;
    }

    public struct Name
    {
        public string uid;
        public string name;
    }

    public sealed class Doc
    {
        public int version = 1;
        public int rebuilt;
        public List<Score> scores = [];
        public List<Name> names = [];
        public List<LedgerMark> ledger = []; // what lies behind these ends is not among the scores
    }

    public void Load(Doc doc)
    {
        lock (gate)
        {
            foreach (var name in doc.names)
                names[name.uid] = name.name;
            // One text a captain instead of one a score.
            var uids = doc.names.Select(name => name.uid).Concat(doc.scores.Select(score => score.uid)).ToHashSet();
            foreach (var score in doc.scores)
                if (uids.TryGetValue(score.uid, out var uid))
                    Table(tables, score.cat, score.bucket)[uid] = new Tally(score.v, score.at);
            Rebuilt = doc.rebuilt;
        }
        Log.Info($"Hall of Fame: {doc.scores.Count} scores, {doc.names.Count} captains");
    }

    /// What the ledger tells from now on is left out of the next document, and joins the scores when that is made.
    internal void BeginDocument()
    {
        lock (gate)
            held ??= [];
    }

    /// Forgets what is past, and answers all that is to be stored. Saves of captains go on meanwhile.
    public Doc Document()
    {
        try
        {
            return Copied();
        }
        finally
        {
            lock (gate)
            {
                foreach (var (uid, delta, at) in held ?? [])
                    ApplyPeriods(tables, uid, delta, at);
                held = null;
            }
        }
    }

    Doc Copied()
    {
        isDirty = false;
        var doc = new Doc { rebuilt = Rebuilt };
        (string Category, string Bucket)[] keys;
        lock (gate)
        {
            Prune(Clock.SettledUtc);
            keys = [.. tables.Keys];
            doc.scores.EnsureCapacity(tables.Values.Sum(table => table.Count));
            doc.names.AddRange(names.Select(name => new Name { uid = name.Key, name = name.Value }));
        }
        foreach (var (category, bucket) in keys)
        {
            foreach (var (uid, tally) in Copy(category, bucket))
                doc.scores.Add(
                    new Score
                    {
                        uid = uid,
                        cat = category,
                        bucket = bucket,
                        v = tally.Score,
                        at = tally.At,
                    }
                );
        }
        return doc;
    }

    /// Replaces all scores of weeks, months and hours by what these lines tell.
    public void RebuildPeriods(IEnumerable<LedgerEntry> lines, int version)
    {
        var replay = new Replay();
        replay.Add(lines);
        Take(replay, version);
    }

    /// Puts the replayed scores in the place of the old ones. No ledger line may be written between its end and this.
    internal void Take(Replay replay, int version)
    {
        lock (gate)
        {
            foreach (var (key, table) in tables)
                if (key.Bucket == AllTime)
                    replay.Tables[key] = table;
            tables = replay.Tables;
            Rebuilt = version;
            isDirty = true;
        }
        lock (boards)
            boards.Clear();
        Log.Info($"Hall of Fame: periods rebuilt from {replay.Lines:N0} ledger lines");
    }

    /// The number behind a name in a ledger delta, 0 without one.
    public static long Num(string delta, string key)
    {
        var start = delta.IndexOf(key, StringComparison.Ordinal);
        if (start < 0)
            return 0;
        var end = start += key.Length;
        while (end < delta.Length && (char.IsAsciiDigit(delta[end]) || delta[end] == '-'))
            end++;
        return long.TryParse(delta.AsSpan(start, end - start), out var number) ? number : 0;
    }

    void Prune(DateTime now)
    {
        string[] kept = [AllTime, WeekKey(now), WeekKey(now.AddDays(-7)), MonthKey(now), MonthKey(now.AddMonths(-1))];
        var hour = HourOf(now);
        foreach (var key in tables.Keys)
        {
            var isLateHour = key.Bucket is ['h', .. var digits] && long.TryParse(digits, out var n) && hour - n < HoursKept;
            if (!isLateHour && !kept.Contains(key.Bucket))
                tables.Remove(key);
        }
    }

    /// Scores made from the ledger, aside from those in use.
    internal sealed class Replay
    {
        static readonly string[] toldByHall = ["damage", "monster_sinks", "boss_sinks"];

        public readonly Dictionary<(string Category, string Bucket), Dictionary<string, Tally>> Tables = [];
        public long Lines;

        public void Add(IEnumerable<LedgerEntry> lines)
        {
            foreach (var line in lines)
            {
                Lines++;
                if (line.uid.Length == 0 || line.reason.Length == 0 || line.delta.Length == 0)
                    continue;
                var pieces = Told(line.reason, line.delta).Where(piece => piece.Amount > 0);
                var told = string.Join(',', pieces.Select(piece => $"{piece.Category}:{piece.Amount}"));
                if (told.Length > 0)
                    ApplyPeriods(Tables, line.uid, told, line.atUnixMs);
            }
        }

        /// Other lines tell most of it themselves; a hall line adds what only it knows.
        static IEnumerable<(string Category, long Amount)> Told(string reason, string delta)
        {
            if (reason == "hall")
            {
                foreach (var category in toldByHall)
                    yield return (category, Num(delta, category + ":"));
                yield break;
            }
            var hasXp = delta.Contains("xp:+");
            yield return ("xp", Num(delta, "xp:+"));
            if (reason == "renown")
                yield return ("renown", Num(delta, "renown:+"));
            if (hasXp && reason is "sink" or "board" or "admiral")
            {
                yield return ("npc_sinks", 1);
                yield return ("sinkings", 1);
            }
            // Only the boarding of a ship that sinks by it pays experience.
            if (reason == "board")
                yield return ("boardings", 1);
            if (reason == "pvp_sink")
            {
                yield return ("player_sinks", 1);
                yield return ("sinkings", 1);
            }
            if (reason == "quest" && (delta.Contains(":turn_in") || delta.Contains(":done")))
                yield return ("quests", 1);
            if (reason == "event" && delta.Contains("pearls:"))
                yield return ("events", 1);
            if (hasXp && reason == "glitter")
                yield return ("treasures", 1);
        }
    }
}
