namespace Harrowdeep.Engine;

/// Writes a new file out of pieces that old files here still hold, and fetches only the others.
public static class Rebuild
{
    /// Where a piece lies on this machine.
    public readonly record struct Place(string File, long Offset);

    /// Whether the new file stands at `target` and is what its digest says.
    /// Pieces from here aren't proven one by one: the whole file's digest catches what changed since they were found.
    public static bool Run(
        IEnumerable<ChunkRef> chunks,
        string sha256,
        IReadOnlyDictionary<string, Place> local,
        Func<string, string> urlOf,
        string target,
        Action<int> onBytes
    )
    {
        var pieces = chunks.ToList();
        if (pieces.Exists(p => !Outside.IsDigest(p.sha256) || p.size is < 1 or > Chunker.Longest))
            return false;
        var fetch = new OrderedFetch(
            [.. pieces.Where(p => !local.ContainsKey(p.sha256)).Select(p => (urlOf(p.sha256), p.sha256))],
            onBytes
        );
        var open = new Dictionary<string, FileStream>();
        try
        {
            using (var made = new FileStream(target, FileMode.Create, FileAccess.Write, FileShare.None, 0))
            {
                var buffer = new byte[Chunker.Longest];
                foreach (var piece in pieces)
                {
                    if (!local.TryGetValue(piece.sha256, out var place))
                    {
                        if (fetch.Next() is not { } bytes)
                            return false;
                        made.Write(bytes);
                        continue;
                    }
                    if (!open.TryGetValue(place.File, out var file))
                        open[place.File] = file = new FileStream(place.File, FileMode.Open, FileAccess.Read, FileShare.Read, 1 << 20);
                    file.Position = place.Offset;
                    file.ReadExactly(buffer, 0, (int)piece.size);
                    made.Write(buffer, 0, (int)piece.size);
                }
                made.Flush(flushToDisk: true);
            }
            return Digest.Same(Digest.OfFile(target), sha256);
        }
        finally
        {
            fetch.Cancel();
            foreach (var file in open.Values)
                file.Dispose();
        }
    }

    /// Digests are looked up in any case.
    public static Dictionary<string, Place> NewIndex() => new(StringComparer.OrdinalIgnoreCase);

    /// The first place of a piece is kept.
    public static void Index(string path, Dictionary<string, Place> index)
    {
        foreach (var chunk in Chunker.Of(path))
            index.TryAdd(chunk.Sha256, new Place(path, chunk.Offset));
    }
}
