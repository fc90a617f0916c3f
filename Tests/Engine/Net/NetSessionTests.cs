/*
 * Tests sessions between a server and its clients over local sockets: joining, refusal, leaving,
 * timeouts, delivery, clocks and traffic. Each test but the one of the clock alone builds a Peers,
 * whose lambda prepares the server, then lets the sessions work until a condition holds and
 * compares what the event handlers gathered. A relay stands between the two sides where a line
 * must lose, delay or swallow datagrams. Tests that need long waits put a manual clock into
 * Clock.Source and restore it in a finally block, because the whole process shares it.
 */
using System.Net;
using System.Text;
using LiteNetLib;

namespace Harrowdeep.Tests;

[Collection("Engine")]
public sealed class NetSessionTests
{
    static readonly MessageRule any = new("any", 1000, 1000, NetMessages.LargestToServer);

    /// <summary>
    /// A number is not handed out again: Anna, number 1, is gone before Carl comes, and still he
    /// gets 3. Waiting for her to leave also fixes the order of "-1" and "+3".
    /// </summary>
    [Fact]
    public void Clients_bring_their_payload_and_are_numbered_from_one()
    {
        var asked = new List<(ulong, string)>();
        var events = new List<string>();
        using var peers = new Peers(server =>
        {
            server.Approve = a =>
            {
                asked.Add((a.Client, Encoding.UTF8.GetString(a.Payload)));
                a.Admit();
            };
            server.Connected += id => events.Add($"+{id}");
            server.Disconnected += id => events.Add($"-{id}");
        });
        var longest = new string('x', 1000);

        var anna = peers.Joined("anna");
        var bert = peers.Joined(longest);
        anna.Shutdown();
        peers.Until(() => peers.Server.Clients.Count == 1);
        var carl = peers.Joined("carl");

        Assert.Equal([(1, "anna"), (2, longest), (3, "carl")], asked);
        Assert.Equal(["+1", "+2", "-1", "+3"], events);
        Assert.Equal([2UL, 3UL], peers.Server.Clients);
        Assert.Equal((2UL, 3UL), (bert.LocalClient, carl.LocalClient));
    }

    [Theory]
    [InlineData("This sea is full (64/64 captains). Choose another server.")]
    [InlineData("")]
    public void A_refused_client_reads_why_inside_the_event(string reason)
    {
        using var peers = new Peers(server => server.Approve = a => a.Refuse(reason));
        // Differs from both reasons, so that the empty one can be told from an event that never
        // came. The handler reads the property itself, which must therefore be set before the
        // event is raised.
        var read = "nothing";
        var client = peers.Client(prepare: c => c.Disconnected += _ => read = c.DisconnectReason);

        peers.Until(() => !client.IsListening);

        Assert.Equal(reason, read);
        Assert.Empty(peers.Server.Clients);
    }

    [Fact]
    public void Another_configuration_is_refused_before_the_game_is_asked()
    {
        var asked = 0;
        using var peers = new Peers(server =>
        {
            server.ConfigHash = 1;
            server.Approve = _ => asked++;
        });

        var client = peers.Client(prepare: c => c.ConfigHash = 2);
        peers.Until(() => !client.IsListening);

        Assert.Contains("different versions", client.DisconnectReason);
        Assert.Equal(0, asked);
    }

    /// <summary>
    /// The approval is kept without an answer. Once the client is gone it closes by itself, a late
    /// Admit returns false, and neither Connected nor Disconnected is raised for a client that was
    /// never let in.
    /// </summary>
    [Fact]
    public void A_client_that_leaves_while_it_waits_leaves_no_trace()
    {
        Approval? approval = null;
        var events = 0;
        using var peers = new Peers(server =>
        {
            server.Approve = a => approval = a;
            server.Connected += _ => events++;
            server.Disconnected += _ => events++;
        });
        var client = peers.Client();
        peers.Until(() => approval != null);

        client.Shutdown();
        peers.Until(() => !approval!.IsOpen);

        Assert.False(approval!.Admit());
        Assert.Empty(peers.Server.Clients);
        Assert.Equal(0, events);
    }

    [Fact]
    public void A_client_that_leaves_before_it_has_found_the_way_never_arrives()
    {
        var asked = 0;
        using var peers = new Peers(server => server.Approve = _ => asked++);
        var client = peers.Client();

        client.Shutdown();
        Thread.Sleep(200); // the way is found meanwhile
        // Nothing is supposed to happen, so there is no condition to wait for: the server just
        // gets time in which it could wrongly ask.
        peers.For(0.3);

        Assert.False(client.IsListening);
        Assert.Equal(0, asked);
    }

    [Fact]
    public void A_crowd_that_leaves_at_once_is_no_burden_for_a_single_frame()
    {
        using var peers = new Peers();
        var crowd = Enumerable.Range(0, 40).Select(_ => peers.Joined()).ToArray();

        foreach (var client in crowd)
            client.Shutdown();
        foreach (var client in crowd)
            client.Receive();
        foreach (var client in crowd)
            client.SendOut();
        // The server receives nothing during this sleep, so all the goodbyes wait for it together.
        // The loop below then stops after the first Receive that lets anyone go.
        Thread.Sleep(300); // all of it arrives
        while (peers.Server.Clients.Count == crowd.Length)
            peers.Server.Receive();

        // Of 40 clients, a single Receive may remove between 1 and 20; the rest must wait for
        // later calls.
        Assert.InRange(peers.Server.Clients.Count, 20, 39);
        peers.Until(() => peers.Server.Clients.Count == 0);
    }

    /// <summary>
    /// Two ways to reach the limit: by time, with 100 bytes and 31 more seconds, or by amount, with
    /// 20 MiB and no more time at all.
    /// </summary>
    [Theory]
    [InlineData(100, 31)]
    [InlineData(20 * 1024 * 1024, 0)]
    public void A_client_that_confirms_nothing_is_sent_away(int bytes, double seconds)
    {
        var time = new ManualClock(DateTime.UtcNow);
        var before = Clock.Source;
        Clock.Source = time;
        try
        {
            using var peers = new Peers();
            var relay = peers.Relay();
            peers.Joined(port: relay.Port);
            const int ping = 4,
                pong = 5;
            // The low five bits of the first byte tell the packet's kind. Pings and pongs pass, so
            // the connection looks alive, while confirmations are lost with everything else.
            relay.Swallows = static datagram => (datagram[0] & 31) is not (ping or pong);
            peers.Server.Send(1, Road.Ordered, new byte[100]);
            time.Step(29);
            peers.For(0.1);
            // 29 seconds without a confirmation are still forgiven. In the first case the next
            // step makes it 60 since the first message; in the second the clock stays at 29, so
            // only the bytes can be the cause.
            Assert.Single(peers.Server.Clients);

            peers.Server.Send(1, Road.Bulk, new byte[bytes]);
            time.Step(seconds);
            peers.Until(() => peers.Server.Clients.Count == 0, 2);
            relay.Swallows = null;
            time.Step(5);
        }
        finally
        {
            Clock.Source = before;
        }
    }

    [Fact]
    public void An_answer_may_take_twenty_seconds_and_no_more()
    {
        var time = new ManualClock(DateTime.UtcNow);
        var before = Clock.Source;
        Clock.Source = time;
        try
        {
            var approvals = new List<Approval>();
            using var peers = new Peers(server => server.Approve = approvals.Add);
            var patient = peers.Client();
            var forgotten = peers.Client();
            peers.Until(() => approvals.Count == 2);

            time.Step(19.9);
            peers.For(0.1);
            // At 19.9 seconds an answer still counts; the next step, to 20.1, closes the other
            // approval.
            Assert.True(approvals[0].Admit());
            peers.Until(() => patient.IsConnected || forgotten.IsConnected);
            time.Step(0.2);
            peers.Until(() => !approvals[1].IsOpen);
            peers.Until(() => !patient.IsListening || !forgotten.IsListening);

            // Either client may have been asked first, so the test does not know which one was
            // admitted. It waits for one or the other and looks for the reason in both texts
            // joined.
            Assert.Contains("in time", patient.DisconnectReason + forgotten.DisconnectReason);
        }
        finally
        {
            Clock.Source = before;
        }
    }

    [Fact]
    public void A_client_sent_away_gets_what_was_sent_before_and_then_the_reason()
    {
        var log = new List<string>();
        using var peers = new Peers(server => server.Disconnected += id => log.Add($"server: {id} left"));
        var client = peers.Joined();
        client.Messages.HandleOnClient("last", m => log.Add($"client: {m.Text.Length}"));
        client.Disconnected += _ => log.Add($"client: {client.DisconnectReason}");

        peers.Server.Messages.ToClient(1, "last", new string('m', 300_000));
        peers.Server.Disconnect(1, "Signed in elsewhere.");
        log.Add("disconnect call over");
        peers.Until(() => !client.IsListening);

        // The server's event is raised inside the Disconnect call, hence before "disconnect call
        // over". On the client the 300,000 characters come before the reason, so the disconnect
        // must not overtake a long message that is still under way.
        Assert.Equal(["server: 1 left", "disconnect call over", "client: 300000", "client: Signed in elsewhere."], log);
    }

    [Fact]
    public void Shutting_down_lets_everything_arrive_and_frees_the_port()
    {
        using var peers = new Peers();
        var port = peers.Server.Port;
        var read = 0;
        var clients = Enumerable.Range(0, 4).Select(_ => peers.Joined()).ToList();
        foreach (var client in clients)
            client.Messages.HandleOnClient("end", m => read += m.Text.Length);
        var duringShutdown = false;
        peers.Server.Disconnected += _ => duringShutdown = peers.Server.IsShuttingDown;

        peers.Server.Messages.ToAll("end", new string('e', 100_000));
        peers.Server.Shutdown();

        // Shutdown does part of its work at once: by its return the clients are off the list, and
        // their events have seen IsShuttingDown set. The session goes on listening until the
        // messages are delivered, which is why the sum, 4 times 100,000, is read only after the
        // waits.
        Assert.True(duringShutdown);
        Assert.Empty(peers.Server.Clients);
        peers.Until(() => !peers.Server.IsListening, 3.5);
        peers.Until(() => clients.TrueForAll(c => !c.IsListening));
        Assert.Equal(400_000, read);
        // Starting on the same port again proves that the socket was let go.
        Assert.True(peers.Server.StartServer(port, "127.0.0.1"));
    }

    [Fact]
    public void A_port_in_use_is_an_error()
    {
        using var peers = new Peers();
        var second = new NetSession();

        // The failure is told by the return value and not by an exception, and the session is left
        // not listening.
        Assert.False(second.StartServer(peers.Server.Port, "127.0.0.1"));
        Assert.False(second.IsListening);
    }

    [Fact]
    public void A_hosts_own_client_is_number_zero_and_needs_no_socket()
    {
        var asked = new List<ulong>();
        using var peers = new Peers(
            server =>
                server.Approve = a =>
                {
                    asked.Add(a.Client);
                    a.Admit();
                },
            isHost: true
        );
        var host = peers.Server;
        var heard = new List<string>();
        host.Messages.HandleOnServer("chat", any, m =>
        {
            heard.Add($"server {m.From} {m.Text}");
            host.Messages.ToAll("chat", "all");
        });
        host.Messages.HandleOnClient("chat", m => heard.Add($"client {m.Text}"));

        // The host is connected as soon as it has started. Its own client goes through Approve
        // like the others, so 0 stands before 1 in the list of those asked.
        Assert.True(host is { IsServer: true, IsClient: true, IsConnected: true, LocalClient: 0 });
        host.Messages.ToServer("chat", "ahoy");
        peers.Joined();

        Assert.Equal(["server 0 ahoy", "client all"], heard);
        Assert.Equal([0UL, 1UL], asked);
        Assert.Equal([0UL, 1UL], host.Clients);
    }

    [Fact]
    public void A_vanished_client_and_a_vanished_server_are_noticed()
    {
        using var peers = new Peers();
        var relay = peers.Relay();
        var client = peers.Joined(port: relay.Port);

        // From here on nothing gets through in either direction, not even a goodbye. Each side can
        // only conclude from the silence that the other is gone, so the first wait is a long one.
        relay.Loss = 1;

        peers.Until(() => peers.Server.Clients.Count == 0, 13);
        peers.Until(() => !client.IsListening, 3);
        Assert.Equal("The connection to the server was lost.", client.DisconnectReason);
    }

    [Fact]
    public void All_peers_agree_on_the_servers_time()
    {
        using var peers = new Peers();
        var relay = peers.Relay();
        (relay.DelayMs, relay.JitterMs) = (40, 10);
        var client = peers.Joined(port: relay.Port);
        peers.For(2);

        var last = client.ServerTime;
        for (var i = 0; i < 100; i++)
        {
            peers.For(0.01);
            // Time may neither run backwards nor leap by more than 0.2 seconds between two looks.
            Assert.InRange(client.ServerTime - last, 0, 0.2);
            // The relay holds datagrams back for about 0.04 seconds. A client that took the
            // server's time just as it arrived would lag by that much and miss the 0.015 allowed
            // here, so the journey must be reckoned in.
            Assert.InRange(client.ServerTime - peers.Server.ServerTime, -0.015, 0.015);
            last = client.ServerTime;
        }
    }

    /// Unix seconds; the player's machine lives in another century.
    [Fact]
    public void A_client_has_the_servers_time_of_day()
    {
        var (time, before) = (new ManualClock(new DateTime(1926, 12, 24)), Clock.Source);
        Clock.Source = time;
        try
        {
            var clock = new NetClock();
            clock.Start(serverTime: 50, serverUnix: 1_800_000_000);
            time.Step(10);
            // Ten seconds on the local clock are added to the server's time of day, 1,800,000,000
            // + 10; the local date, in 1926, plays no part.
            clock.Advance();
            Assert.Equal(DateTime.UnixEpoch.AddSeconds(1_800_000_010), clock.Utc);
            // It was wrong itself, and is put right.
            clock.Answer(askedAt: time.Seconds, serverTime: 60, serverUnix: 1_800_003_610);
            // The answer is one hour, 3,600 seconds, ahead of what the clock showed. It is asked
            // and answered at the same instant, so no travel time blurs the result, and the
            // correction applies at once.
            Assert.Equal(DateTime.UnixEpoch.AddSeconds(1_800_003_610), clock.Utc);
        }
        finally
        {
            Clock.Source = before;
        }
    }

    /// Each tells of other ships.
    [Fact]
    public void Packets_of_poses_that_overtake_each_other_all_arrive()
    {
        using var peers = new Peers();
        var relay = peers.Relay();
        var client = peers.Joined(port: relay.Port);
        var heard = new HashSet<byte>();
        client.Received += (_, road, packet) =>
        {
            if (road == Road.Newest)
                heard.Add(packet[0]);
        };
        // Packets leave about every 5 ms but may be held back by up to 50, so later ones pass
        // earlier ones. Each carries its own number and the set counts a number once, so 100 is
        // reached only if none is thrown away for being late.
        relay.JitterMs = 50;
        for (byte i = 0; i < 100; i++)
        {
            peers.Server.Send(1, Road.Newest, [i]);
            peers.For(0.005);
        }
        peers.Until(() => heard.Count == 100);
    }

    [Fact]
    public void Packets_leave_no_garbage_behind()
    {
        using var peers = new Peers();
        var client = peers.Joined();
        var heard = 0;
        client.Received += (_, _, packet) => heard += packet.Length > 0 ? 1 : 0;
        var packet = new byte[300];
        void Tick()
        {
            for (var i = 0; i < 10; i++)
                peers.Server.Send(1, i % 2 == 0 ? Road.Ordered : Road.Newest, packet);
            peers.Server.SendOut();
            Thread.Sleep(1);
            client.Receive();
            peers.Server.Receive();
        }
        // A warm-up: what is allocated once, such as buffers that grow to their size, must not
        // count in the measured round.
        for (var i = 0; i < 300; i++)
            Tick();

        var (before, heardBefore) = (GC.GetAllocatedBytesForCurrentThread(), heard);
        for (var i = 0; i < 300; i++)
            Tick();

        // Only this thread's allocations are counted, so Tick steps both sides right here. Even
        // the smallest object takes more than 8 bytes, so one for each packet would fail the test.
        // If no packet were heard, the quotient would be infinite or not a number, and that fails
        // too.
        var each = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)(heard - heardBefore);
        Assert.True(each < 8, $"{each:F0} bytes a packet");
    }

    /// It speaks the packet library's language, and nonsense above it.
    [Fact]
    public void A_member_that_sends_nonsense_disturbs_nobody()
    {
        using var peers = new Peers();
        var honest = peers.Joined();
        var heard = 0;
        peers.Server.Messages.HandleOnServer("chat", any, _ => heard++);
        var mad = new NetManager(new EventBasedNetListener())
        {
            IPv6Enabled = false,
            ChannelsCount = 8,
            MtuOverride = 1195,
        };
        mad.Start();
        // A proper greeting with the server's own hash gets it in as a member; the nonsense starts
        // only after that.
        var peer = mad.Connect(new IPEndPoint(IPAddress.Loopback, peers.Server.Port), Hello.Write(peers.Server.ConfigHash, []));
        peers.Until(() => peers.Server.Clients.Count == 2);

        var dice = new Dice(3);
        for (var i = 0; i < 5000; i++)
        {
            var nonsense = new byte[dice.Range(0, i % 50 == 0 ? 20_000 : 900)];
            for (var at = 0; at < nonsense.Length; at++)
                nonsense[at] = (byte)dice.Next();
            // Clears the bits worth 2 and 8, so 0x0f becomes 0x05. An empty packet has no first
            // byte and is sent as it is.
            if (nonsense.Length > 0)
                nonsense[0] &= 0xf5; // mostly kinds that exist
            // The library splits a packet that is too big for one datagram only on some reliable
            // methods and throws on the others, so the large ones go reliable and ordered.
            var method = nonsense.Length > 1000 ? DeliveryMethod.ReliableOrdered : (DeliveryMethod)dice.Range(0, 5);
            peer.Send(nonsense, (byte)dice.Range(0, 8), method);
            if (i % 20 == 0)
                peers.For(0.002);
        }
        honest.Messages.ToServer("chat", "ahoy");
        peers.Until(() => heard > 0);
        mad.Stop();

        Assert.True(honest.IsConnected);
        // Shows that the nonsense really got as far as the server's checks; without this the test
        // could pass because nothing arrived.
        Assert.True(peers.Server.Dropped > 100, $"{peers.Server.Dropped} dropped");
    }

    [Fact]
    public void Traffic_is_counted_from_the_first_datagram_and_can_be_cut()
    {
        var bytes = new Dictionary<ulong, int>();
        using var peers = new Peers(server => server.Traffic += (line, count) => bytes[line] = bytes.GetValueOrDefault(line) + count);
        var client = peers.Joined(new string('x', 500));
        // Single also checks that one client makes one line. The greeting with its 500 characters
        // is already in the count, so it lies above 500 before any message is sent.
        var (line, before) = bytes.Single();
        Assert.InRange(before, 500, 2000);

        client.Messages.ToServer("load", new string('x', 50_000));
        peers.Until(() => bytes[line] > before + 50_000);
        // The cut takes the line's number from the Traffic event and not the client's. The client
        // is off the list when the call returns, and the reason still reaches it.
        peers.Server.CutTraffic(line, "Too much data.");

        Assert.Empty(peers.Server.Clients);
        peers.Until(() => !client.IsListening);
        Assert.Equal("Too much data.", client.DisconnectReason);
    }
}
