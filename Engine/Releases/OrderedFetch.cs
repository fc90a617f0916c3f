namespace Harrowdeep.Engine;

/// Fetches the missing pieces of one file, several at a time, and hands them out in file order, each proven by its digest.
/// One thread asks, never the main one: Next waits.
public sealed class OrderedFetch
{
    const int MostInFlight = 8,
        Attempts = 3;

    readonly IReadOnlyList<(string Url, string Sha256)> items;
    readonly Action<int>? onBytes;
    readonly Queue<Task<byte[]?>> inFlight = new();
    readonly CancellationTokenSource stop = new();
    int next;

    /// OnBytes is called on other threads, once for each piece that arrived whole.
    public OrderedFetch(IReadOnlyList<(string Url, string Sha256)> items, Action<int>? onBytes = null)
    {
        (this.items, this.onBytes) = (items, onBytes);
        Fill();
    }

    /// The next piece, or null when it can't be had or none is left.
    public byte[]? Next()
    {
        if (!inFlight.TryDequeue(out var first))
            return null;
        Fill();
        var bytes = first.GetAwaiter().GetResult();
        if (bytes == null)
            Cancel();
        return bytes;
    }

    public void Cancel() => stop.Cancel();

    void Fill()
    {
        for (; next < items.Count && inFlight.Count < MostInFlight; next++)
        {
            var (url, sha256) = items[next];
            inFlight.Enqueue(Task.Run(() => Get(url, sha256)));
        }
    }

    async Task<byte[]?> Get(string url, string sha256)
    {
        for (var attempt = 0; attempt < Attempts && !stop.IsCancellationRequested; attempt++)
        {
            try
            {
                var bytes = await Download.Piece(url, stop.Token).ConfigureAwait(false);
                if (!Digest.Same(Digest.Of(bytes), sha256))
                    continue;
                onBytes?.Invoke(bytes.Length);
                return bytes;
            }
            catch (Exception e) when (Download.IsFailure(e)) { } // the next attempt, or null, which its taker reports
        }
        return null;
    }
}
