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
        if (lines.Count == 0) return [];
        var text = new StringBuilder();
        foreach (var line in lines) text.Append(line.Json).Append('\n');
        AppendWhole(LedgerPath(Clock.Utc), text.ToString());
        return [.. lines.Where(line => line.Key.Length > 0).Select(line => line.Key)];
    }

    public IReadOnlyList<string> RecentLedgerKeys(int most)
    {
        var keys = new List<string>();
        foreach (var path in (string[])[LedgerPath(Clock.Utc.AddDays(-1)), LedgerPath(Clock.Utc)])
        {
            if (!File.Exists(path)) continue;
            AppendWhole(path, "");
            var start = Math.Max(0, new FileInfo(path).Length - (long)most * BytesPerKey);
            foreach (var line in new GrowingLines(path, start).Next())
                if (Entry(line.Span) is { key.Length: > 0 } entry) keys.Add(entry.key);
        }
        return keys.Count > most ? keys[^most..] : keys;
    }

    public Func<IEnumerable<LedgerEntry>> LedgerSince(long sinceUnixMs)
    {
        var firstDay = DateTimeOffset.FromUnixTimeMilliseconds(sinceUnixMs).UtcDateTime.Date;
        var days = new SortedDictionary<string, GrowingLines>(StringComparer.Ordinal);
        return () =>
        {
            foreach (var path in LedgerFiles())
                if (DayOf(path) is { } day && day >= firstDay && !days.ContainsKey(path)) days[path] = new GrowingLines(path);
            return days.Values.SelectMany(day => day.Next()).Select(line => Entry(line.Span)).OfType<LedgerEntry>()
                .Where(entry => entry.atUnixMs >= sinceUnixMs);
        };
    }

    public List<LedgerEntry> LedgerFor(string uid, int limit)
    {
        var found = new List<LedgerEntry>();
        if (uid.Length == 0) return found;
        var name = Encoding.UTF8.GetBytes(uid);
        foreach (var path in LedgerFiles().OrderDescending(StringComparer.Ordinal))
        {
            if (found.Count >= limit) break;
            var ofDay = new Queue<LedgerEntry>();
            foreach (var line in new GrowingLines(path).Next())
            {
                if (line.Span.IndexOf(name) < 0 || Entry(line.Span) is not { } entry || entry.uid != uid) continue;
                ofDay.Enqueue(entry);
                if (ofDay.Count > limit - found.Count) ofDay.Dequeue();
            }
            found.AddRange(ofDay.Reverse());
        }
        return found;
    }

    string LedgerPath(DateTime day) => Path.Combine(dir, "ledger", $"{day:yyyy-MM-dd}.jsonl");

    string[] LedgerFiles() => Directory.GetFiles(Path.Combine(dir, "ledger"), "*.jsonl");

    static DateTime? DayOf(string path) =>
        DateTime.TryParse(Path.GetFileNameWithoutExtension(path), CultureInfo.InvariantCulture, out var day) ? day : null;

    /// Null for a line that was cut off or spoiled.
    static LedgerEntry? Entry(ReadOnlySpan<byte> line)
    {
        if (line.Length < 2) return null;
        try { return Json.Read<LedgerEntry>(line); }
        catch (JsonException) { return null; }
    }

    /// Appends all of the text or none of it, on disk when this returns. A line that a crash cut off is ended first.
    static void AppendWhole(string path, string text)
    {
        var options = new FileStreamOptions
        {
            Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = FileShare.ReadWrite, BufferSize = 0,
        };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new FileStream(path, options);
        var length = file.Length;
        if (length > 0)
        {
            file.Position = length - 1;
            if (file.ReadByte() != '\n') text = "\n" + text;
        }
        if (text.Length == 0) return;
        try
        {
            file.Write(Encoding.UTF8.GetBytes(text));
            file.Flush(flushToDisk: true);
        }
        catch
        {
            file.SetLength(length);
            throw;
        }
    }
}
