namespace Harrowdeep.Engine;

/// Which assets players fetch in sets of their own instead of with the release's "res".
public sealed class SetTable
{
    public const string Resource = "Net/sets";

    public List<Row> sets = [];

    public sealed class Row
    {
        public string set = "";

        /// Their keys begin so.
        public string keys = "";

        /// When given, the key's part before this belongs to the set's name: one set for each map.
        public string upTo = "";

        /// Servers read these too.
        public List<string> stays = [];
    }

    /// The set of an asset, or null when it lies in "res".
    public string? Of(string key)
    {
        foreach (var row in sets)
        {
            if (!key.StartsWith(row.keys, StringComparison.Ordinal))
                continue;
            if (row.upTo.Length == 0)
                return row.stays.Contains(key) ? null : row.set;
            if (key.IndexOf(row.upTo, row.keys.Length, StringComparison.Ordinal) is >= 0 and var end)
                return row.set + key[row.keys.Length..end];
        }
        return null;
    }
}
