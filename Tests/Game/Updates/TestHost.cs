/*
 * Serves HTTP on a free loopback port, so that tests of updates fetch over a real socket and can
 * meet a chosen kind of failure. Put and Sign fill a table in memory, while a background loop
 * accepts clients and answers each in a task of its own, one request per connection. The mood
 * applies only to paths that begin with the text given to Is; the others are answered properly.
 * Tests and answering tasks run at the same time, so the table, the record of requests and the
 * mood are concurrent or volatile.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Harrowdeep.Tests.Game.Updates;

public enum Mood
{
    Good,
    BreaksOff,
    FallsSilent,
    NeverEnds,
    ChangesAByte,
    SendsAPage,
    Lacks,
}

/// A patch host that can misbehave with everything whose path begins in some way.
public sealed class TestHost : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port, which Address reads back once the listener has
    /// started.
    /// </summary>
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly RSA key = RSA.Create(2048);
    readonly ConcurrentDictionary<string, byte[]> files = new();
    readonly CancellationTokenSource stop = new();
    volatile string badAt = "";
    volatile Mood mood;

    public TestHost()
    {
        listener.Start();
        _ = Task.Run(Listen);
    }

    public string Address => $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/";
    public string PublicKey => key.ToXmlString(false);

    /// Serves this folder too.
    public string? Folder { get; set; }

    /// <summary>
    /// Paths are noted before the answer is chosen, so requests that end in a 404 count too.
    /// </summary>
    public ConcurrentQueue<string> Asked { get; } = new();

    public void Is(Mood now, string with = "") => (mood, badAt) = (now, with);

    public void Put(string path, byte[] bytes) => files[path] = bytes;

    public void Sign(string path, string document, RSA? with = null) =>
        Put(path, Encoding.UTF8.GetBytes(Envelope.Seal(document, with ?? key)));

    /// Puts a file under its digest, and its pieces where clients look for them.
    public string PutByDigest(string folder, byte[] bytes)
    {
        Put(folder + Digest.Of(bytes), bytes);
        return Digest.Of(bytes);
    }

    async Task Listen()
    {
        while (!stop.IsCancellationRequested)
        {
            var client = await listener.AcceptTcpClientAsync(stop.Token);
            _ = Task.Run(async () =>
            {
                try
                {
                    using (client)
                        await Answer(client.GetStream());
                }
                catch (Exception e) when (e is IOException or OperationCanceledException) { } // the client has hung up
            });
        }
    }

    async Task Answer(NetworkStream line)
    {
        var asked = new StringBuilder();
        var buffer = new byte[4096];
        // The blank line that ends the head may be split between two reads, so the whole text so
        // far is searched.
        while (!asked.ToString().Contains("\r\n\r\n"))
        {
            var read = await line.ReadAsync(buffer, stop.Token);
            if (read == 0)
                return;
            asked.Append(Encoding.ASCII.GetString(buffer, 0, read));
        }
        // "GET /files/ab HTTP/1.1" gives "files/ab", the form of the keys in the table.
        var path = asked.ToString().Split(' ')[1][1..];
        Asked.Enqueue(path);
        var does = path.StartsWith(badAt, StringComparison.Ordinal) ? mood : Mood.Good;
        if (!files.TryGetValue(path, out var body) && Folder != null && File.Exists(Path.Combine(Folder, path)))
            body = await File.ReadAllBytesAsync(Path.Combine(Folder, path), stop.Token);
        if (does == Mood.Lacks || body == null)
        {
            await Send(line, "404 Not Found", 0, []);
            return;
        }
        switch (does)
        {
            case Mood.BreaksOff:
                // Half the body goes out under the full length, then the connection closes as the
                // answer returns.
                await Send(line, "200 OK", body.Length, body[..(body.Length / 2)]);
                break;
            case Mood.SendsAPage:
                await Send(line, "200 OK", null, "<html><body>Please pay for this network.</body></html>"u8.ToArray());
                break;
            case Mood.ChangesAByte:
                // Flips the lowest bit of the third byte from the end: the length stays right, so
                // only the content can give it away. The body needs at least three bytes.
                await Send(line, "200 OK", body.Length, [.. body[..^3], (byte)(body[^3] ^ 1), .. body[^2..]]);
                break;
            case Mood.FallsSilent:
                await Send(line, "200 OK", body.Length, body[..(body.Length / 2)]);
                // Holds the connection open without another byte until the host is disposed.
                await Task.Delay(Timeout.Infinite, stop.Token);
                break;
            case Mood.NeverEnds:
                // No length is announced, and the loop ends only when a write fails or the host
                // stops.
                await Send(line, "200 OK", null, body);
                while (true)
                    await line.WriteAsync(buffer, stop.Token);
            default:
                await Send(line, "200 OK", body.Length, body);
                break;
        }
    }

    async Task Send(NetworkStream line, string status, int? length, byte[] body)
    {
        var head = $"HTTP/1.1 {status}\r\nConnection: close\r\n{(length == null ? "" : $"Content-Length: {length}\r\n")}\r\n";
        await line.WriteAsync(Encoding.ASCII.GetBytes(head), stop.Token);
        await line.WriteAsync(body, stop.Token);
    }

    public void Dispose()
    {
        stop.Cancel();
        listener.Stop();
        key.Dispose();
    }
}
