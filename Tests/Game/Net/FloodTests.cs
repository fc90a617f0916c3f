/*
 * Runs a server and a client over the loopback and checks when PacketGuard refuses requests. The
 * constructor connects the two, and each wait goes through Until, which keeps both sides moving.
 * The guard is asked directly with the client's id, so no real requests are sent; only the end of
 * the connection travels over the network.
 */
using Harrowdeep.Net.Security;

namespace Harrowdeep.Tests.Game.Net;

/// A sea server of this process and one client of it.
[Collection("Engine")]
public sealed class FloodTests : IDisposable
{
    readonly NetSession server = NetSession.Current,
        client = new();
    /// <summary>
    /// The hook is static, so it is remembered before a test replaces it.
    /// </summary>
    readonly Func<ulong, string> usualUidOf = PacketGuard.UidOf;

    public FloodTests()
    {
        App.Install();
        // Port 0 lets the system choose a free one, which the client then reads from the server.
        Assert.True(server.StartServer(0, "127.0.0.1"));
        client.StartClient("127.0.0.1", server.Port);
        Until(() => client.IsConnected);
    }

    ulong Client => client.LocalClient;

    /// <summary>
    /// The client is not the current session, so it is received and sent for by hand after each
    /// frame. Eight seconds without success fail the test instead of hanging it.
    /// </summary>
    void Until(Func<bool> condition)
    {
        for (var start = Environment.TickCount64; !condition(); Thread.Sleep(2))
        {
            Assert.True(Environment.TickCount64 - start < 8000);
            Loop.Frame();
            client.Receive();
            client.SendOut();
        }
    }

    [Fact]
    public void Asking_often_is_fine_asking_too_often_ends_the_connection_and_bars_the_captain()
    {
        PacketGuard.UidOf = _ => "QV-FLOOD";
        // Five requests pass at once and the sixth is refused. "stop" is counted by itself and
        // still passes, and one refusal does not yet bar anyone.
        for (var i = 0; i < 5; i++)
            Assert.True(PacketGuard.Allow(Client, "sail", 0.01f, 5));
        Assert.False(PacketGuard.Allow(Client, "sail", 0.01f, 5));
        Assert.True(PacketGuard.Allow(Client, "stop", 0.01f, 5));
        Assert.False(PacketGuard.Barred("QV-FLOOD"));

        for (var i = 0; i < 30; i++)
            PacketGuard.Allow(Client, "sail", 0.01f, 5);
        // Now even "stop" is refused, though it was hardly used: the whole client is shut out.
        Assert.False(PacketGuard.Allow(Client, "stop", 0.01f, 5));
        Assert.True(PacketGuard.Barred("QV-FLOOD"));
        Until(() => !client.IsListening);
        Assert.Equal("Disconnected: too many requests.", client.DisconnectReason);
    }

    [Fact]
    public void The_server_itself_is_never_refused()
    {
        for (var i = 0; i < 100; i++)
            Assert.True(PacketGuard.Allow(0, "sail", 0.01f, 1));
        // Once the server has stopped, any id passes, not only the server's own 0.
        server.Shutdown();
        Until(() => !server.IsListening);
        for (var i = 0; i < 100; i++)
            Assert.True(PacketGuard.Allow(7, "sail", 0.01f, 1));
    }

    public void Dispose()
    {
        PacketGuard.Forget(Client);
        PacketGuard.UidOf = usualUidOf;
        client.Shutdown();
        server.Shutdown();
        // Closing takes frames too, and the next test starts the same current session again.
        Until(() => !server.IsListening && !client.IsListening);
    }
}
