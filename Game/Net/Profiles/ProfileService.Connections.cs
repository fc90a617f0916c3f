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

    const int LongestQueue = 512;
    const int MostOpen = 400, MostOpenFromOne = 12, MostNewFromOne = 40;
    const double NewWithin = 10, RefusalLogPause = 5;
    const double LongestSilence = 5, LongestReplyTime = 15, LongestDrain = 2;

    readonly Lock admission = new();
    readonly Dictionary<string, Caller> callers = [];
    int open;
    double lastRefusalLog = -10;
    X509Certificate2? certificate;

    /// A request line must be there within so many seconds, however slowly it trickles in.
    const double LongestLineTime = 15;

    int OpenConnections { get { lock (admission) return open; } }

    /// The value by which clients know the service: lower-case hex SHA-256 of the certificate.
    public static string CertSha256(X509Certificate certificate) => Convert.ToHexStringLower(SHA256.HashData(certificate.GetRawCertData()));

    void StartTls()
    {
        if (ProfileArgs.Get("--profile-tls-file") is not { } file) return;
        if (!File.Exists(file)) { Log.Error($"Profile service TLS file missing: {file}"); return; }
        try
        {
            var config = Json.Read<TlsConfig>(File.ReadAllText(file)) ?? new TlsConfig();
            var pfx = Path.Combine(Path.GetDirectoryName(Path.GetFullPath(file))!, config.pfx);
            certificate = X509CertificateLoader.LoadPkcs12FromFile(pfx, config.password);
            var address = IPAddress.TryParse(config.listen, out var given) ? given : IPAddress.Loopback;
            tlsListener = new TcpListener(address, config.port >= 1 ? config.port : Port + 1);
            tlsListener.Start(LongestQueue);
            TlsPort = ((IPEndPoint)tlsListener.LocalEndpoint).Port;
            Guard.Watch(Task.Run(() => AcceptLoop(tlsListener, tls: true)), "Profile service (TLS)");
            var hash = CertSha256(certificate);
            Log.Info($"Profile service TLS on {address}:{TlsPort} cert sha256={hash} expires {certificate.NotAfter:yyyy-MM-dd}");
        }
        catch (Exception e) { Log.Error($"Profile service TLS failed to start: {e.Message}"); }
    }

    async Task AcceptLoop(TcpListener from, bool tls)
    {
        while (running)
        {
            TcpClient connection;
            try { connection = await from.AcceptTcpClientAsync(); }
            catch (Exception) when (!running) { return; }
            catch (Exception e)
            {
                Log.Warning($"Profile service can't take connections: {e.Message}");
                await Task.Delay(100);      // out of handles, perhaps: some will be free soon
                continue;
            }
            var address = (connection.Client.RemoteEndPoint as IPEndPoint)?.Address;
            if (ConnAdmit(address)) Guard.Watch(Task.Run(() => Attend(connection, address, tls)), "Profile connection");
            else connection.Dispose();
        }
    }

    async Task Attend(TcpClient connection, IPAddress? address, bool tls)
    {
        try { await Serve(connection, tls); }
        catch (Exception e) { Log.Warning($"Profile connection{(tls ? " (TLS)" : "")} from {address?.ToString() ?? "?"}: {Cause(e)}"); }
        finally
        {
            connection.Dispose();
            ConnDone(address);
        }
    }

    static string Cause(Exception e) => e is OperationCanceledException ? "too slow" : e.Message;

    /// The program's own machine is always served.
    internal bool ConnAdmit(IPAddress? address)
    {
        lock (admission)
        {
            if (address == null || IPAddress.IsLoopback(address)) { open++; return true; }
            var now = Clock.Real;
            var name = address.ToString();
            if (!callers.TryGetValue(name, out var caller)) callers[name] = caller = new Caller();
            while (caller.Admitted.TryPeek(out var oldest) && now - oldest > NewWithin) caller.Admitted.Dequeue();
            if (open < MostOpen && caller.Open < MostOpenFromOne && caller.Admitted.Count < MostNewFromOne)
            {
                caller.Open++;
                caller.Admitted.Enqueue(now);
                open++;
                return true;
            }
            if (now - lastRefusalLog <= RefusalLogPause) return false;
            lastRefusalLog = now;
            Log.Security($"Profile service refused a connection from {name}: {caller.Open} open, {caller.Admitted.Count} in 10 s, {open} total");
            return false;
        }
    }

    internal void ConnDone(IPAddress? address)
    {
        lock (admission)
        {
            open--;
            if (address != null && callers.TryGetValue(address.ToString(), out var caller) && caller.Open > 0) caller.Open--;
        }
    }

    /// Forgets addresses that have nothing open and did not come back.
    void ForgetCallers()
    {
        lock (admission)
            foreach (var (name, caller) in callers)
                if (caller.Open == 0 && caller.Admitted.All(at => Clock.Real - at > NewWithin)) callers.Remove(name);
    }

    async Task Serve(TcpClient connection, bool tls)
    {
        connection.NoDelay = true;
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(LongestSilence));
        await using var stream = await Open(connection, tls, patience.Token);
        using var line = new ProfileLine(ProfileLine.LongestRequest);
        for (var until = Clock.Real + LongestLineTime; !line.IsComplete;)
        {
            patience.CancelAfter(TimeSpan.FromSeconds(Math.Clamp(until - Clock.Real, 0, LongestSilence)));
            line.Add(await stream.ReadAsync(line.Room, patience.Token));
        }
        var reply = ProfileLine.Of(Answer(line.Text));
        patience.CancelAfter(TimeSpan.FromSeconds(LongestReplyTime));
        await stream.WriteAsync(reply, patience.Token);
        await stream.FlushAsync(patience.Token);
        if (line.HasMore) await Drain(connection, stream, patience);
    }

    async ValueTask<Stream> Open(TcpClient connection, bool tls, CancellationToken patience)
    {
        if (!tls) return connection.GetStream();
        var secured = new SslStream(connection.GetStream());
        await secured.AuthenticateAsServerAsync(new SslServerAuthenticationOptions
        {
            ServerCertificate = certificate,
            EnabledSslProtocols = SslProtocols.Tls12,
            CertificateRevocationCheckMode = X509RevocationMode.NoCheck,
        }, patience);
        return secured;
    }

    ProfileResponse Answer(ReadOnlySpan<byte> line)
    {
        try { return Json.Read<ProfileRequest>(line) is { } request ? Handle(request) : Err("bad request"); }
        catch (Exception e)
        {
            Log.Warning($"Profile request failed: {e.Message}");
            return Err("server error");
        }
    }

    /// Closing on a caller who is still sending would reset the connection before he has read the reply.
    static async Task Drain(TcpClient connection, Stream stream, CancellationTokenSource patience)
    {
        connection.Client.Shutdown(SocketShutdown.Send);
        patience.CancelAfter(TimeSpan.FromSeconds(LongestDrain));
        var ignored = new byte[1 << 14];
        try { while (await stream.ReadAsync(ignored, patience.Token) > 0) { } }
        catch (Exception e) when (e is IOException or OperationCanceledException) { }
    }
}
