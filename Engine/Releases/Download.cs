using System.Diagnostics;
using System.Net;
using System.Security.Authentication;

namespace Harrowdeep.Engine;

/// Takes lists, files and pieces from the patch host, which may break off, fall silent, crawl or never end.
public static class Download
{
    /// Signed lists and pieces of files are never longer.
    public const int LongestPiece = Chunker.Longest;

    /// The longest time without a byte; tests can't wait that long.
    internal static TimeSpan Silence { get; set; } = TimeSpan.FromSeconds(15);

    // Its own time-out ends with the headers once a body is streamed; Patience watches over the whole answer.
    static readonly HttpClient http = new(
        new SocketsHttpHandler { AutomaticDecompression = DecompressionMethods.GZip, ConnectTimeout = Silence }
    )
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    /// A signed list, whole within so many seconds.
    public static async Task<string> Text(string url, double seconds)
    {
        using var time = new CancellationTokenSource(TimeSpan.FromSeconds(seconds));
        try
        {
            return System.Text.Encoding.UTF8.GetString(await Piece(url, time.Token).ConfigureAwait(false));
        }
        catch (OperationCanceledException)
        {
            throw new HttpRequestException("no answer in time");
        }
        // A wrong clock lets no certificate count: the log must say more than "see inner exception".
        catch (HttpRequestException e) when (e.InnerException is AuthenticationException cause)
        {
            throw new HttpRequestException(cause.Message, e);
        }
    }

    /// An answer held in memory.
    public static async Task<byte[]> Piece(string url, CancellationToken stop = default)
    {
        using var memory = new MemoryStream();
        await Copy(url, memory, LongestPiece, null, stop).ConfigureAwait(false);
        return memory.ToArray();
    }

    /// A file of a listed size. Progress is told the bytes so far, on another thread. What arrived before a failure is deleted.
    public static async Task ToFile(string url, string path, long size, Action<long>? progress = null)
    {
        try
        {
            // The disk must hold it before it takes another file's place.
            using var file = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None, 0);
            await Copy(url, file, size, progress, default).ConfigureAwait(false);
            if (file.Length != size)
                throw new HttpRequestException($"it ended after {file.Length} of {size} bytes");
            file.Flush(flushToDisk: true);
        }
        catch
        {
            Discard(path);
            throw;
        }
    }

    /// Whether a failure belongs to a download: the line's, the host's or the disk's.
    public static bool IsFailure(Exception e) =>
        e
            is HttpRequestException
                or IOException
                or UnauthorizedAccessException
                or OperationCanceledException
                or UriFormatException
                or InvalidOperationException
                or NotSupportedException
                or InvalidDataException
                or ArgumentException;

    public static void Discard(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be deleted: {e.Message}");
        }
    }

    static async Task Copy(string url, Stream to, long longest, Action<long>? progress, CancellationToken stop)
    {
        using var patience = new Patience(longest, stop);
        try
        {
            using var answer = await http.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, patience.Token).ConfigureAwait(false);
            if (!answer.IsSuccessStatusCode)
                throw new HttpRequestException($"the host answered {(int)answer.StatusCode}", null, answer.StatusCode);
            using var body = await answer.Content.ReadAsStreamAsync(patience.Token).ConfigureAwait(false);
            var buffer = new byte[64 << 10];
            for (long got = 0; ; )
            {
                var read = await Read(body, buffer, patience.Token).ConfigureAwait(false);
                if (read == 0)
                    return;
                got += read;
                if (got > longest)
                    throw new HttpRequestException($"it doesn't end after {longest} bytes");
                patience.Came(got);
                await to.WriteAsync(buffer.AsMemory(0, read), CancellationToken.None).ConfigureAwait(false);
                progress?.Invoke(got);
            }
        }
        catch (OperationCanceledException) when (!stop.IsCancellationRequested)
        {
            throw new HttpRequestException("the host fell silent");
        }
    }

    /// An IOException is the disk's from here on.
    static async Task<int> Read(Stream body, byte[] buffer, CancellationToken stop)
    {
        try
        {
            return await body.ReadAsync(buffer, stop).ConfigureAwait(false);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            throw new HttpRequestException($"the line broke: {e.Message}", e);
        }
    }

    /// Ends a download that stands still, or whose last minute leaves more than an hour to go.
    sealed class Patience : IDisposable
    {
        const double Window = 60,
            LongestRest = 3600;

        readonly CancellationTokenSource source;
        readonly long size;
        long since = Stopwatch.GetTimestamp();
        long before;

        public Patience(long size, CancellationToken stop)
        {
            this.size = size;
            source = CancellationTokenSource.CreateLinkedTokenSource(stop);
            source.CancelAfter(Silence);
        }

        public CancellationToken Token => source.Token;

        public void Came(long got)
        {
            source.CancelAfter(Silence);
            var seconds = Stopwatch.GetElapsedTime(since).TotalSeconds;
            if (seconds < Window)
                return;
            if ((size - got) * seconds / (got - before) > LongestRest)
                throw new HttpRequestException("it is too slow to end within an hour");
            (since, before) = (Stopwatch.GetTimestamp(), got);
        }

        public void Dispose() => source.Dispose();
    }
}
