/*
 * Runs a server session and its clients inside one process and moves them forward from the test's
 * own thread. The constructor starts the server, while Client and Joined add sessions to one
 * shared list. Until and For then pump that list through Step until a condition holds or a time
 * has passed. Dispose shuts the sessions down and keeps pumping until they stop listening, and
 * closes the relays last, so that closing words can still pass through them.
 */
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Harrowdeep.Tests;

/// A server and its clients in one process, over real sockets; a test steps their frames.
sealed class Peers : IDisposable
{
    readonly List<NetSession> all = [];
    readonly List<Relay> relays = [];

    public NetSession Server { get; }

    public Peers(Action<NetSession>? prepare = null, bool isHost = false, int linePlaces = 4096)
    {
        Server = Add(new NetSession { LinePlaces = new(linePlaces) });
        // Runs before the start, so an identity or approval handler is in place before the first
        // client can knock.
        prepare?.Invoke(Server);
        Assert.True(isHost ? Server.StartHost(0, "127.0.0.1") : Server.StartServer(0, "127.0.0.1"));
    }

    /// On its way to the server (or to a relay before it); not admitted yet.
    public NetSession Client(string token = "", int port = 0, Action<NetSession>? prepare = null)
    {
        var client = Add();
        prepare?.Invoke(client);
        Assert.True(client.StartClient("127.0.0.1", port == 0 ? Server.Port : port, Encoding.UTF8.GetBytes(token)));
        return client;
    }

    public NetSession Joined(string token = "", int port = 0)
    {
        var client = Client(token, port);
        Until(() => client.IsConnected);
        return client;
    }

    /// A stretch of network before the server.
    public Relay Relay(string machine = "127.0.0.1")
    {
        var relay = new Relay(Server.Port, machine);
        relays.Add(relay);
        return relay;
    }

    public void Until(Func<bool> condition, double seconds = 8, string what = "the condition")
    {
        // Not the game's clock: tests may hold that one.
        for (var start = Environment.TickCount64; !condition(); )
        {
            Assert.True(Environment.TickCount64 - start < seconds * 1000, $"{what} did not come true within {seconds} s");
            Step();
        }
    }

    public void For(double seconds)
    {
        for (var start = Environment.TickCount64; Environment.TickCount64 - start < seconds * 1000; )
            Step();
    }

    public void Dispose()
    {
        foreach (var session in all)
            session.Shutdown();
        // Shutdown needs further steps to finish. The limit of 4000 ms keeps a session that goes
        // on listening from hanging the test run.
        for (var start = Environment.TickCount64; all.Exists(s => s.IsListening) && Environment.TickCount64 - start < 4000; )
            Step();
        foreach (var relay in relays)
            relay.Dispose();
    }

    /// A new certificate with its key, both as PEM texts.
    public static (string Certificate, string Key) Certificate(string name)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        using var certificate = new CertificateRequest($"CN={name}", key, HashAlgorithmName.SHA256).CreateSelfSigned(
            DateTimeOffset.UtcNow.AddDays(-1),
            DateTimeOffset.UtcNow.AddDays(1)
        );
        return (certificate.ExportCertificatePem(), key.ExportPkcs8PrivateKeyPem());
    }

    void Step()
    {
        // Loops over a copy, since a handler that runs in here may call Client and so change the
        // list.
        foreach (var session in all.ToArray())
            session.Receive();
        // Sending comes after the whole round of receiving, so answers to what just arrived leave
        // in the same step.
        foreach (var session in all.ToArray())
            session.SendOut();
        Thread.Sleep(2);
    }

    NetSession Add(NetSession? made = null)
    {
        var session = made ?? new NetSession();
        // Listed before it is started, so Dispose also reaches a client whose start fails the
        // assertion.
        all.Add(session);
        return session;
    }
}
