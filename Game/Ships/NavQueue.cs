namespace Harrowdeep.Ships;

/// The cells a search has yet to look at, nearest first; equal ones by their number, so that ships find the same way every time.
sealed class NavQueue
{
    (float Total, int Cell)[] items = new (float, int)[4096];
    int count;

    public void Clear() => count = 0;

    public void Add(float total, int cell)
    {
        if (count == items.Length)
            Array.Resize(ref items, count * 2);
        var at = count++;
        for (int above; at > 0 && IsBefore((total, cell), items[above = (at - 1) / 2]); at = above)
            items[at] = items[above];
        items[at] = (total, cell);
    }

    public bool TryTake(out float total, out int cell)
    {
        (total, cell) = count > 0 ? items[0] : default;
        if (count == 0)
            return false;
        var last = items[--count];
        var at = 0;
        for (int below; (below = 2 * at + 1) < count; at = below)
        {
            if (below + 1 < count && IsBefore(items[below + 1], items[below]))
                below++;
            if (!IsBefore(items[below], last))
                break;
            items[at] = items[below];
        }
        items[at] = last;
        return true;
    }

    static bool IsBefore((float Total, int Cell) a, (float Total, int Cell) b) =>
        a.Total < b.Total || a.Total == b.Total && a.Cell < b.Cell;
}
