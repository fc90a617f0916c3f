using Harrowdeep.UI;

namespace Harrowdeep.Net.Profiles;

/// The Hall of Fame's readers: a table is sorted once for all who come within some seconds, and saves don't wait for it.
public sealed partial class HallOfFame
{
    const double ShownFor = 5;
    const int ShortestPage = 5,
        LongestPage = 50;

    readonly record struct Place(string Uid, string Name, Tally Tally);

    /// A table as it was at a moment, best first.
    sealed record Board(double Since, Lazy<Place[]> Places);

    readonly Dictionary<(string Category, string Period), Board> boards = [];

    /// One page of a table; `me` is the asking captain's row, wherever it stands.
    public HallPage Query(string cat, string period, int page, int perPage, string? search, string? meUid)
    {
        var places = Places(cat, period);
        int[]? found = null;
        if (search?.Trim() is { Length: > 0 } part)
        {
            var isFound = LanguageCase.Search(part);
            found = [.. Enumerable.Range(0, places.Length).Where(i => isFound(places[i].Name))];
        }
        var total = found?.Length ?? places.Length;
        perPage = Math.Clamp(perPage, ShortestPage, LongestPage);
        var pages = Math.Max(1, (total + perPage - 1) / perPage);
        page = Math.Clamp(page, 1, pages);
        var first = (page - 1) * perPage;
        var mine = IndexOf(places, meUid);
        return new HallPage
        {
            category = cat,
            period = period,
            page = page,
            pages = pages,
            total = total,
            rows = [.. Enumerable.Range(first, Math.Min(perPage, total - first)).Select(i => Row(places, found?[i] ?? i))],
            me = mine >= 0 ? Row(places, mine) : new HallRow { uid = meUid ?? "", name = names.GetValueOrDefault(meUid ?? "", "") },
        };
    }

    /// The page on which a captain stands, 0 outside the table.
    public int PageOf(string cat, string period, string uid, int perPage) =>
        IndexOf(Places(cat, period), uid) is >= 0 and var i ? i / Math.Clamp(perPage, ShortestPage, LongestPage) + 1 : 0;

    static int IndexOf(Place[] places, string? uid) => Array.FindIndex(places, place => place.Uid == uid);

    static HallRow Row(Place[] places, int i) =>
        new()
        {
            position = i + 1,
            uid = places[i].Uid,
            name = places[i].Name,
            score = places[i].Tally.Score,
        };

    Place[] Places(string cat, string period)
    {
        Board? board;
        lock (boards)
        {
            var now = Clock.Real;
            if (!boards.TryGetValue((cat, period), out board) || now - board.Since >= ShownFor)
            {
                foreach (var (key, old) in boards)
                    if (now - old.Since >= ShownFor)
                        boards.Remove(key);
                boards[(cat, period)] = board = new Board(now, new Lazy<Place[]>(() => Sorted(cat, period)));
            }
        }
        return board.Places.Value;
    }

    /// The whole table, best first; who reached a score earlier stands higher.
    Place[] Sorted(string cat, string period)
    {
        var places = Totals(cat, period)
            .Where(total => total.Value.Score > 0)
            .Select(total => new Place(total.Key, names.GetValueOrDefault(total.Key, total.Key), total.Value))
            .ToArray();
        Array.Sort(places, (a, b) => a.Tally.Score != b.Tally.Score ? b.Tally.Score.CompareTo(a.Tally.Score)
            : a.Tally.At != b.Tally.At ? a.Tally.At.CompareTo(b.Tally.At)
            : string.CompareOrdinal(a.Uid, b.Uid));
        return places;
    }

    /// Every captain's score, as it is now; the caller's own copy.
    internal Dictionary<string, Tally> Totals(string cat, string period)
    {
        var now = Clock.SettledUtc;
        var bucket = period switch
        {
            "week" => WeekKey(now),
            "month" => MonthKey(now),
            "all" => AllTime,
            _ => null,
        };
        if (bucket != null)
            return Copy(cat, bucket);
        var sums = new Dictionary<string, Tally>();
        for (var hour = HourOf(now); hour > HourOf(now) - HoursShown; hour--)
            foreach (var (uid, tally) in Copy(cat, "h" + hour))
                sums[uid] = sums.GetValueOrDefault(uid).Plus(tally.Score, tally.At);
        return sums;
    }

    /// A table of a hundred thousand is copied in about a millisecond: saves wait for no more.
    Dictionary<string, Tally> Copy(string category, string bucket)
    {
        lock (gate)
            return tables.TryGetValue((category, bucket), out var table) ? new(table) : [];
    }
}
