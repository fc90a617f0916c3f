/*
 * Carries a request to the profile service as one line of JSON over TCP, under TLS when the
 * endpoint has a pin, and parses the line that comes back. Resolve picks the endpoint on the
 * caller's thread; then the private SendTo looks up the host, connects, secures the stream and
 * exchanges the lines, in that order. A failure on that path becomes a reply with IsUnanswered
 * set, so callers look at the reply instead of catching. Each request opens its own socket; only
 * the addresses already warned of outlive it.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using Harrowdeep.Catalogs;

namespace Harrowdeep.Net.Profiles;

/// Sends one request to the profile service and brings its reply. It never throws: what goes wrong is a reply too.
public static class ProfileClient
{
    /// Where a request goes; a pin is the hash of the certificate that must answer, and asks for TLS.
    public readonly record struct Endpoint(string Host, string? Pin, int Port);

    const string CertificateName = "harrowdeep-profile";
    internal const string Closed = "The harbour office is closed";
    internal const string NoAnswer = "No answer from the harbour office.";
    const string Offline = Closed + " (profile service offline).";

    static readonly ConcurrentDictionary<IPAddress, bool> warnedOf = [];

    public static string Host => Plain().Host;
    public static int Port => Plain().Port;

    /// <summary>
    /// The pinned way needs all three realm fields, and neither --profile nor a headless process.
    /// The hash is trimmed and lowered because Secure compares with ==, where a stray space or
    /// another letter case is a mismatch.
    /// </summary>
    public static Endpoint Resolve() =>
        ProfileArgs.Get("--profile") == null
        && !App.Headless
        && RealmCatalog.Selected is { profileTlsPort: >= 1, profileCertSha256.Length: > 0, host.Length: > 0 } realm
            ? new Endpoint(realm.host, realm.profileCertSha256.Trim().ToLowerInvariant(), realm.profileTlsPort)
            : Plain();

    /// For the main thread. The reply comes on a worker thread.
    public static Task<ProfileResponse> Send(ProfileRequest request, int timeoutMs)
    {
        // Resolved before the worker starts, so a realm chosen meanwhile can't redirect the
        // request. The request itself is written out on the worker: leave it unchanged until the
        // task ends.
        var endpoint = Resolve();
        return Task.Run(() => SendTo(endpoint, request, timeoutMs));
    }

    /// A request that was written out before, as one of the sea server's own: it holds its secret.
    internal static Task<ProfileResponse> Send(byte[] line, int timeoutMs)
    {
        var endpoint = Resolve();
        return Task.Run(() => SendTo(endpoint, line, holdsSecrets: true, timeoutMs));
    }

    /// Nobody is held up longer than that, whatever the service does meanwhile.
    public static ProfileResponse SendBlocking(ProfileRequest request, int timeoutMs)
    {
        // The timeout starts anew for the lookup, the connecting and each read, so the task may
        // outlast it: with 3000, a lookup and a connect of 2000 each pass, yet this wait ends at
        // 3000. The worker goes on, and the service may still carry out the request.
        var sending = Send(request, timeoutMs);
        return sending.Wait(timeoutMs) ? sending.Result : Unanswered(Offline);
    }

    /// The time bounds the connecting and every single read and write: a slow line still brings large answers.
    public static ProfileResponse SendTo(Endpoint endpoint, ProfileRequest request, int timeoutMs) =>
        SendTo(endpoint, ProfileLine.Of(request), HoldsSecrets(request), timeoutMs);

    static ProfileResponse SendTo(Endpoint endpoint, byte[] line, bool holdsSecrets, int timeoutMs)
    {
        try
        {
            var looking = Dns.GetHostAddressesAsync(endpoint.Host);
            if (!EndsWithin(looking, timeoutMs))
                return Unanswered(Offline);
            var addresses = looking.Result;
            // Without a pin, secrets go only to addresses that PrivateNetwork.Holds accepts. The
            // assignment inside the condition also narrows what Connect may try, so a host with a
            // public and a private address is reached at the private one.
            if (endpoint.Pin == null && holdsSecrets && (addresses = Array.FindAll(addresses, PrivateNetwork.Holds)).Length == 0)
                return Unanswered("The harbour office takes only sealed letters from afar: this realm's entry needs a certificate.");
            using var socket = Connect(addresses, endpoint.Port, timeoutMs);
            if (socket == null)
                return Unanswered(Offline);
            if (endpoint.Pin == null && holdsSecrets)
                WarnOnce(((IPEndPoint)socket.RemoteEndPoint!).Address);
            socket.NoDelay = true;
            socket.ReceiveTimeout = socket.SendTimeout = timeoutMs;
            using var stream = Secure(new NetworkStream(socket), endpoint.Pin);
            return Exchange(stream, line);
        }
        catch (Exception e)
        {
            return Unanswered($"{Closed} ({KindOf(e)}).");
        }
    }

    static Endpoint Plain()
    {
        var port = ProfileArgs.Port;
        if (ProfileArgs.Get("--profile") is not { } given)
            return new Endpoint(
                !App.Headless && RealmCatalog.Selected is { host.Length: > 0 } realm ? realm.host : "127.0.0.1",
                null,
                port
            );
        // "office:7900" gives that host and 7900, "office:x" falls back to --profile-port, and
        // without a colon past the first character the whole text is the host.
        var colon = given.LastIndexOf(':');
        if (colon < 1)
            return new Endpoint(given, null, port);
        return new Endpoint(given[..colon], null, int.TryParse(given.AsSpan(colon + 1), out var own) ? own : port);
    }

    /// <summary>
    /// One non-empty field is enough. The device counts because a guest signs in by it alone.
    /// </summary>
    static bool HoldsSecrets(ProfileRequest request) =>
        (request.pass + request.token + request.rememberToken + request.secret + request.device).Length > 0;

    static void WarnOnce(IPAddress address)
    {
        // A dual-mode socket reports IPv4 peers in IPv6 form; mapped back, one peer has one key
        // and reads plainly in the log.
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        if (!IPAddress.IsLoopback(address) && warnedOf.TryAdd(address, true))
            Log.Security(
                $"Passwords and tokens go to the profile service at {address} unencrypted: only a private network may lie between"
            );
    }

    /// Null when the time is over.
    static Socket? Connect(IPAddress[] addresses, int port, int timeoutMs)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            if (EndsWithin(socket.ConnectAsync(addresses, port), timeoutMs))
                return socket;
            socket.Dispose();
            return null;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// What becomes of it later is nobody's concern any more.
    static bool EndsWithin(Task work, int timeoutMs)
    {
        // A failure within the time is thrown from here as an AggregateException, which KindOf
        // unwraps.
        if (work.Wait(timeoutMs))
            return true;
        // Reading the exception marks it as observed, so a late failure doesn't reach
        // TaskScheduler.UnobservedTaskException.
        _ = work.ContinueWith(static late => late.Exception, TaskScheduler.Default);
        return false;
    }

    static Stream Secure(Stream stream, string? pin)
    {
        if (pin == null)
            return stream;
        var secured = new SslStream(stream);
        secured.AuthenticateAsClient(
            new SslClientAuthenticationOptions
            {
                TargetHost = CertificateName,
                EnabledSslProtocols = SslProtocols.Tls12,
                CertificateRevocationCheckMode = X509RevocationMode.NoCheck,
                // The pin names one certificate; who signed it, and for which name, adds nothing.
                RemoteCertificateValidationCallback = (_, certificate, _, _) =>
                    certificate != null && ProfileService.CertSha256(certificate) == pin,
            }
        );
        return secured;
    }

    static ProfileResponse Exchange(Stream stream, byte[] request)
    {
        stream.Write(request);
        stream.Flush();
        using var reply = new ProfileLine(ProfileLine.LongestReply);
        while (!reply.IsComplete)
            reply.Add(stream.Read(reply.Room.Span));
        if (reply.Text.IsEmpty)
            return Unanswered(NoAnswer);
        return Json.Read<ProfileResponse>(reply.Text) ?? Unanswered("Bad answer from the harbour office.");
    }

    static ProfileResponse Unanswered(string error) => new() { error = error, IsUnanswered = true };

    /// <summary>
    /// Wrappers are peeled first, so a refused connect reads "ConnectionRefused" rather than
    /// "Aggregate"; an IOException without a socket error inside ends as "IO".
    /// </summary>
    static string KindOf(Exception e) =>
        e switch
        {
            AggregateException { InnerException: { } inner } => KindOf(inner),
            IOException { InnerException: SocketException inner } => KindOf(inner),
            SocketException socket => socket.SocketErrorCode.ToString(),
            AuthenticationException => "bad certificate",
            JsonException => "garbled answer",
            _ => e.GetType().Name.Replace("Exception", ""),
        };
}
