using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;

namespace Harrowdeep.Net.Profiles;

/// Listening, admission, and the one request of each connection.
public sealed partial class ProfileService
{
    public sealed class TlsConfig
    {
        public string pfx = "";
        public string password = "";
        public int port;
        public string listen = "";
    }

    /// What one remote address has open, and when its latest connections came.
    sealed class Caller
    {
        public int Open;
        public readonly Queue<double> Admitted = [];
    }

    /// One whose line is not there yet, and since when nothing has come from him.
    sealed class Listener(CancellationTokenSource patience)
    {
        public readonly CancellationTokenSource Patience = patience;
        public double HeardAt = Clock.Real;
    }

    const int LongestQueue = 512;
    const int MostOpen = 400,
        MostOpenFromOne = 12,
        MostNewFromOne = 40;
    const double NewWithin = 10;

    /// A sea server reports every few seconds.
    const double SeaServerIsKnownFor = 60;

    /// With so many open, callers from this machine take the places of those who say nothing. File handles are not endless.
    const int MostOpenWithOwn = 600;
    const double LongestSilence = 5,
        LongestReplyTime = 15,
        LongestDrain = 2;

    readonly Lock admission = new();
    readonly Dictionary<string, Caller> callers = [];

    /// By address: when the server secret came from there last.
    readonly ConcurrentDictionary<string, double> seaServers = [];
    readonly HashSet<Listener> listening = [];
    readonly SparingLog strangers = new(),
        faults = new();

    /// So many requests are read at once: more half-made captains would only be carried about by the garbage collector.
    readonly SemaphoreSlim reading = new(Math.Max(2, Environment.ProcessorCount / 2));
    int open,
        openToCaptains; // without this machine's own and the sea servers', which may be many
    X509Certificate2? certificate;

    /// A request line must be there within so many seconds, however slowly it trickles in.
    const double LongestLineTime = 15;

    int OpenConnections
    {
        get
        {
            lock (admission)
                return open;
        }
    }

    /// The value by which clients know the service: lower-case hex SHA-256 of the certificate.
    public static string CertSha256(X509Certificate certificate) => Convert.ToHexStringLower(SHA256.HashData(certificate.GetRawCertData()));

    void StartTls()
    {
        if (ProfileArgs.Get("--profile-tls-file") is not { } file)
            return;
        if (!File.Exists(file))
        {
            Log.Error($"Profile service TLS file missing: {file}");
            return;
        }
        try
        {
            var config = Json.Read<TlsConfig>(HeldFile.ReadText(file)) ?? new TlsConfig();
            var pfx = Path.Combine(Path.GetDirectoryName(Path.GetFullPath(file))!, config.pfx);
            certificate = X509CertificateLoader.LoadPkcs12(HeldFile.ReadBytes(pfx), config.password);
            var address = IPAddress.TryParse(config.listen, out var given) ? given : IPAddress.Loopback;
            tlsListener = Listen(address, config.port >= 1 ? config.port : Port + 1);
            TlsPort = ((IPEndPoint)tlsListener.LocalEndpoint).Port;
            Guard.Watch(Task.Run(() => AcceptLoop(tlsListener, tls: true)), "Profile service (TLS)");
            var hash = CertSha256(certificate);
            Log.Info($"Profile service TLS on {address}:{TlsPort} cert sha256={hash} expires {certificate.NotAfter:yyyy-MM-dd}");
        }
        catch (Exception e)
        {
            Log.Error($"Profile service TLS failed to start: {e.Message}");
        }
    }

    static TcpListener Listen(IPAddress address, int port)
    {
        var listener = new TcpListener(address, port);
        try
        {
            listener.Start(LongestQueue);
            return listener;
        }
        catch (SocketException e)
        {
            throw new IOException($"{address}:{port}: {e.Message}", e);
        }
    }

    async Task AcceptLoop(TcpListener from, bool tls)
    {
        while (running)
        {
            TcpClient connection;
            try
            {
                connection = await from.AcceptTcpClientAsync();
            }
            catch (Exception) when (!running)
            {
                return;
            }
            catch (Exception e)
            {
                Log.Warning($"Profile service can't take connections: {e.Message}");
                await Task.Delay(100); // out of handles, perhaps: some will be free soon
                continue;
            }
            var address = (connection.Client.RemoteEndPoint as IPEndPoint)?.Address;
            var countedAs = CountedAs(address, tls);
            if (ConnAdmit(countedAs))
                Guard.Watch(Task.Run(() => Attend(connection, address, countedAs, tls)), "Profile connection");
            else
                connection.Dispose();
        }
    }

    async Task Attend(TcpClient connection, IPAddress? address, IPAddress? countedAs, bool tls)
    {
        try
        {
            await Serve(connection, address, tls);
        }
        catch (Exception e)
        {
            strangers.Warning(NameOf(address), $"Profile connection{(tls ? " (TLS)" : "")} from {NameOf(address)}: {Cause(e)}");
        }
        finally
        {
            connection.Dispose();
            ConnDone(countedAs);
        }
    }

    static string NameOf(IPAddress? address) => address?.ToString() ?? "?";

    static string Cause(Exception e) => e is OperationCanceledException ? "too slow" : e.Message;

    /// A sea server saves sixty captains over as many connections: it counts like this machine, as no address at all.
    /// Players may share its address, but they come by the other port.
    internal IPAddress? CountedAs(IPAddress? address, bool tls)
    {
        var isSeaServer = seaServers.TryGetValue(NameOf(address), out var heardAt) && Clock.Real - heardAt < SeaServerIsKnownFor;
        return isSeaServer && !tls ? null : address;
    }

    /// The program's own machine is always served.
    internal bool ConnAdmit(IPAddress? address)
    {
        lock (admission)
        {
            if (address == null || IPAddress.IsLoopback(address))
            {
                if (open++ >= MostOpenWithOwn)
                    SendSilentAway();
                return true;
            }
            var now = Clock.Real;
            var name = address.ToString();
            if (!callers.TryGetValue(name, out var caller))
                callers[name] = caller = new Caller();
            while (caller.Admitted.TryPeek(out var oldest) && now - oldest > NewWithin)
                caller.Admitted.Dequeue();
            if (openToCaptains < MostOpen && caller.Open < MostOpenFromOne && caller.Admitted.Count < MostNewFromOne)
            {
                caller.Open++;
                caller.Admitted.Enqueue(now);
                open++;
                openToCaptains++;
                return true;
            }
            strangers.Security(
                name,
                $"Profile service refused a connection from {name}: " + $"{caller.Open} open, {caller.Admitted.Count} in 10 s, {open} total"
            );
            return false;
        }
    }

    /// Under the admission's lock.
    void SendSilentAway()
    {
        if (listening.MinBy(caller => caller.HeardAt) is not { } silent)
            return;
        listening.Remove(silent);
        silent.Patience.CancelAfter(0);
    }

    internal void ConnDone(IPAddress? address)
    {
        lock (admission)
        {
            open--;
            if (address == null || !callers.TryGetValue(address.ToString(), out var caller) || caller.Open == 0)
                return;
            caller.Open--;
            openToCaptains--;
        }
    }

    /// Forgets addresses that have nothing open and did not come back.
    void ForgetCallers()
    {
        lock (admission)
            foreach (var (name, caller) in callers)
                if (caller.Open == 0 && caller.Admitted.All(at => Clock.Real - at > NewWithin))
                    callers.Remove(name);
    }

    async Task Serve(TcpClient connection, IPAddress? address, bool tls)
    {
        connection.NoDelay = true;
        using var line = new ProfileLine(ProfileLine.LongestFromStranger);
        await using var stream = await Listen(connection, tls, line);
        var reply = ProfileLine.Of(Answer(line.Text, NameOf(address)));
        // A time of its own: the work may have taken longer than a caller may be silent.
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(LongestReplyTime));
        await stream.WriteAsync(reply, patience.Token);
        await stream.FlushAsync(patience.Token);
        if (line.HasMore)
            await Drain(connection, stream, patience);
    }

    /// Returns when the line is there. Only who has shown the secret by then may go on beyond what a stranger's takes.
    async Task<Stream> Listen(TcpClient connection, bool tls, ProfileLine line)
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(LongestSilence));
        var caller = new Listener(patience);
        lock (admission)
            listening.Add(caller);
        try
        {
            var stream = await Open(connection, tls, patience.Token);
            for (var until = Clock.Real + LongestLineTime; !line.IsComplete; )
            {
                patience.CancelAfter(TimeSpan.FromSeconds(Math.Clamp(until - Clock.Real, 0, LongestSilence)));
                line.Add(await stream.ReadAsync(line.Room, patience.Token));
                caller.HeardAt = Clock.Real;
                var isLong = line.IsCut && line.Text.Length < ProfileLine.LongestRequest;
                if (isLong && ShowsSecret(line.Text))
                    line.Extend(ProfileLine.LongestRequest);
            }
            return stream;
        }
        finally
        {
            lock (admission)
                listening.Remove(caller);
        }
    }

    async ValueTask<Stream> Open(TcpClient connection, bool tls, CancellationToken patience)
    {
        if (!tls)
            return connection.GetStream();
        var secured = new SslStream(connection.GetStream());
        await secured.AuthenticateAsServerAsync(
            new SslServerAuthenticationOptions
            {
                ServerCertificate = certificate,
                EnabledSslProtocols = SslProtocols.Tls12,
                CertificateRevocationCheckMode = X509RevocationMode.NoCheck,
            },
            patience
        );
        return secured;
    }

    ProfileResponse Answer(ReadOnlySpan<byte> line, string from)
    {
        ProfileRequest? request = null;
        try
        {
            request = Read(line);
            if (request == null)
                return Err("bad request");
            request.From = from;
            return Handle(request);
        }
        catch (Exception e)
        {
            // What can't be read is the sender's fault; what can't be done is the service's, and says so for each kind.
            if (request == null)
                strangers.Warning(from, $"Profile request failed: {e.Message}");
            else
                faults.Warning(request.op, $"Profile request failed: {request.op}: {e.Message}");
            return Err("server error");
        }
    }

    ProfileRequest? Read(ReadOnlySpan<byte> line)
    {
        reading.Wait();
        try
        {
            return Json.Read<ProfileRequest>(line);
        }
        finally
        {
            reading.Release();
        }
    }

    /// Closing on a caller who is still sending would reset the connection before he has read the reply.
    static async Task Drain(TcpClient connection, Stream stream, CancellationTokenSource patience)
    {
        connection.Client.Shutdown(SocketShutdown.Send);
        patience.CancelAfter(TimeSpan.FromSeconds(LongestDrain));
        var ignored = new byte[1 << 14];
        try
        {
            while (await stream.ReadAsync(ignored, patience.Token) > 0) { }
        }
        catch (Exception e) when (e is IOException or OperationCanceledException) { }
    }
}
