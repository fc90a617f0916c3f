using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Harrowdeep.Net.Profiles;

/// The ledger: one file of JSON lines for each UTC day, only ever appended to.
public sealed partial class FileProfileStore
{
    /// So much of a day's end is searched for known keys; a line takes half of it.
    const int BytesPerKey = 400;

    public IReadOnlyList<string> AppendLedger(IReadOnlyList<LedgerLine> lines)
    {
        if (lines.Count == 0)
            return [];
        var text = new StringBuilder();
        foreach (var line in lines)
            text.Append(line.Json).Append('\n');
        LineFile.Append(Today, text.ToString());
        return [.. lines.Where(line => line.Key.Length > 0).Select(line => line.Key)];
    }

    /// From the newest days back, whatever day a clock gave them.
    public IReadOnlyList<string> RecentLedgerKeys(int most)
    {
        var days = new Stack<List<string>>();
        foreach (var path in LedgerFiles().OrderDescending(StringComparer.Ordinal))
        {
            var missing = most - days.Sum(day => day.Count);
            if (missing <= 0)
                break;
            EndCutLine(path);
            var start = Math.Max(0, new FileInfo(path).Length - (long)missing * BytesPerKey);
            var keys = new List<string>();
            foreach (var line in new GrowingLines(path, start).Next())
                if (Entry(line.Span) is { key.Length: > 0 } entry)
                    keys.Add(entry.key);
            days.Push(keys);
        }
        var all = days.SelectMany(day => day).ToList();
        return all.Count > most ? all[^most..] : all;
    }

    public List<LedgerMark> LedgerEnds()
    {
        var ends = LedgerFiles().Select(path => new LedgerMark { day = Path.GetFileName(path), end = new FileInfo(path).Length }).ToList();
        // Without a single day the marks would look like none at all.
        return ends.Count > 0 ? ends : [new LedgerMark { day = Path.GetFileName(Today) }];
    }

    public IEnumerable<LedgerEntry> LedgerAfter(IReadOnlyCollection<LedgerMark> ends)
    {
        var known = ends.ToDictionary(mark => mark.day, mark => mark.end);
        foreach (var path in LedgerFiles().Order(StringComparer.Ordinal))
        {
            var end = known.GetValueOrDefault(Path.GetFileName(path));
            if (new FileInfo(path).Length <= end)
                continue;
            // From the last line's end on, or the first new line would count as the rest of a cut one.
            foreach (var line in new GrowingLines(path, Math.Max(0, end - 1)).Next())
                if (Entry(line.Span) is { } entry)
                    yield return entry;
        }
    }

    public Func<IEnumerable<LedgerEntry>> LedgerSince(long sinceUnixMs)
    {
        var firstDay = DateTimeOffset.FromUnixTimeMilliseconds(sinceUnixMs).UtcDateTime.Date;
        var days = new SortedDictionary<string, GrowingLines>(StringComparer.Ordinal);
        return () =>
        {
            foreach (var path in LedgerFiles())
                if (DayOf(path) is { } day && day >= firstDay && !days.ContainsKey(path))
                    days[path] = new GrowingLines(path);
            return days
                .Values.SelectMany(day => day.Next())
                .Select(line => Entry(line.Span))
                .OfType<LedgerEntry>()
                .Where(entry => entry.atUnixMs >= sinceUnixMs);
        };
    }

    public List<LedgerEntry> LedgerFor(string uid, int limit, long sinceUnixMs = 0)
    {
        var found = new List<LedgerEntry>();
        if (uid.Length == 0)
            return found;
        var name = Encoding.UTF8.GetBytes(uid);
        // A line lies in the day by the service's clock, not by its writer's.
        var firstDay = DateTimeOffset.FromUnixTimeMilliseconds(sinceUnixMs).UtcDateTime.Date.AddDays(-1);
        foreach (var path in LedgerFiles().OrderDescending(StringComparer.Ordinal))
        {
            if (found.Count >= limit || DayOf(path) < firstDay)
                break;
            var ofDay = new Queue<LedgerEntry>();
            foreach (var line in new GrowingLines(path).Next())
            {
                if (line.Span.IndexOf(name) < 0 || Entry(line.Span) is not { } entry || entry.uid != uid)
                    continue;
                ofDay.Enqueue(entry);
                if (ofDay.Count > limit - found.Count)
                    ofDay.Dequeue();
            }
            found.AddRange(ofDay.Reverse());
        }
        return found;
    }

    string Today => Path.Combine(dir, "ledger", $"{Clock.SettledUtc:yyyy-MM-dd}.jsonl");

    string[] LedgerFiles() => Directory.GetFiles(Path.Combine(dir, "ledger"), "*.jsonl");

    static DateTime? DayOf(string path) =>
        DateTime.TryParse(Path.GetFileNameWithoutExtension(path), CultureInfo.InvariantCulture, out var day) ? day : null;

    /// Null for a line that was cut off or spoiled.
    static LedgerEntry? Entry(ReadOnlySpan<byte> line)
    {
        if (line.Length < 2)
            return null;
        try
        {
            return Json.Read<LedgerEntry>(line);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// So that its last line is read, too. A full disk must not keep the service closed.
    static void EndCutLine(string path)
    {
        try
        {
            LineFile.Append(path, "");
        }
        catch (IOException e)
        {
            Log.Warning($"{Path.GetFileName(path)}: its last line may be cut off ({e.Message})");
        }
    }
}
