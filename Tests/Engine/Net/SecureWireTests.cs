/*
 * Tests the encrypted connection between client and server over real UDP sockets: secrecy, refusal
 * of wrong servers, bad networks, forged datagrams and crowding. The tests give the server of a
 * Peers an identity and the clients a TrustedServer to check it against. Where the route matters,
 * the client connects to a Relay's port instead, and the test sets the relay's losses and hooks.
 * Those hooks run on relay threads while the test thread steps the sessions, which is why the
 * counters in Heard go through Interlocked.
 */
using System.Net;
using System.Text;
using LiteNetLib;

namespace Harrowdeep.Tests;

[Collection("Engine")]
public sealed class SecureWireTests
{
    const string Token = "token-that-nobody-may-read";

    static readonly (string Certificate, string Key) sea = Peers.Certificate("harrowdeep-sea");
    /// <summary>
    /// Carries the same name as sea but has its own key, so a refusal of it can't be explained by
    /// the name.
    /// </summary>
    static readonly (string Certificate, string Key) other = Peers.Certificate("harrowdeep-sea");

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_listener_reads_tokens_only_without_encryption(bool isSecure, bool isReadable)
    {
        var token = "";
        using var peers = new Peers(server =>
        {
            if (isSecure)
                server.Identity = new ServerIdentity(sea.Certificate, sea.Key);
            server.Approve = a =>
            {
                token = Encoding.UTF8.GetString(a.Payload);
                a.Admit();
            };
        });
        var seen = 0;
        var heard = 0;
        var relay = peers.Relay();
        relay.Heard = datagram =>
        {
            Interlocked.Increment(ref heard);
            // Latin1 turns one byte into one character, so the ASCII token is found at whatever
            // offset it stands, even among bytes that are no valid text.
            if (Encoding.Latin1.GetString(datagram).Contains(Token))
                Interlocked.Increment(ref seen);
        };
        var trusted = isSecure ? new TrustedServer(sea.Certificate, "harrowdeep-sea") : null;
        var client = peers.Client(Token, relay.Port, c => c.Trusted = trusted);
        client.Messages.HandleOnClient("secret", _ => { });
        peers.Until(() => client.IsConnected);
        // The token now travels once in both directions as a message, after it went along with the
        // join request. So the listener gets its chance at the join and at later traffic.
        peers.Server.Messages.ToAll("secret", Token);
        client.Messages.ToServer("secret", Token);
        peers.For(0.3);

        Assert.Equal(Token, token);
        // Shows that the traffic did pass the relay. Without this, the encrypted case would also
        // succeed if nothing had been heard.
        Assert.True(heard > 8);
        Assert.Equal(isReadable, seen > 0);
    }

    /// <summary>
    /// The first row trusts a certificate of the right name but another key, the second the right
    /// certificate under another name. The last column is a part of the reason that the client must
    /// give.
    /// </summary>
    public static TheoryData<string, string, string> WrongServers =>
        new()
        {
            { other.Certificate, "harrowdeep-sea", "is not the trusted one" },
            { sea.Certificate, "another-sea", "expected \"another-sea\"" },
        };

    [Theory]
    [MemberData(nameof(WrongServers))]
    public void Another_certificate_or_name_is_refused_with_a_reason(string trusted, string name, string reason)
    {
        using var peers = new Peers(server => server.Identity = new ServerIdentity(sea.Certificate, sea.Key));
        var client = peers.Client(Token, prepare: c => c.Trusted = new TrustedServer(trusted, name));

        peers.Until(() => !client.IsListening);

        Assert.Contains(reason, client.DisconnectReason);
    }

    [Fact]
    public void An_identity_needs_the_key_of_its_certificate()
    {
        // Both texts are well formed here, but the key belongs to the other certificate. ThrowsAny
        // also accepts subclasses, so the exact exception type stays open.
        Assert.ThrowsAny<Exception>(() => new ServerIdentity(sea.Certificate, other.Key));
        Assert.ThrowsAny<Exception>(() => new ServerIdentity("not PEM", sea.Key));
        Assert.ThrowsAny<Exception>(() => new TrustedServer("not PEM", "harrowdeep-sea"));
    }

    [Fact]
    public void A_bad_network_only_takes_longer()
    {
        using var peers = new Peers(server => server.Identity = new ServerIdentity(sea.Certificate, sea.Key));
        var relay = peers.Relay();
        (relay.Loss, relay.DelayMs, relay.JitterMs) = (0.05f, 40, 20);
        // Encrypted words of the handshake: the client's last, then the server's, without which the client can't begin.
        var lastWords = 0;
        // The counter moves only for datagrams that fit the pattern, because && stops before it
        // otherwise: the first four that fit give false, true, true, false, so the second and
        // third vanish. Those already lost to Loss aren't counted, as Queue doesn't ask Swallows
        // about them. Queue calls this under its lock, so a plain ++ will do.
        relay.Swallows = datagram => datagram is [22, _, _, _, 1, ..] && ++lastWords is 2 or 3;
        var read = new List<string>();
        var client = peers.Client(Token, relay.Port, c => c.Trusted = new TrustedServer(sea.Certificate, "harrowdeep-sea"));
        client.Messages.HandleOnClient("line", m => read.Add(m.Text[..Math.Min(m.Text.Length, 8)]));
        peers.Until(() => client.IsConnected, 15);

        // Ten of the 200 lines (0, 20, up to 180) carry 30,000 dots, far more than one datagram
        // holds, so they must be split and put together again. The first eight characters are the
        // padded number, which is what the handler keeps.
        for (var i = 0; i < 200; i++)
            peers.Server.Messages.ToAll("line", $"{i, 8}" + new string('.', i % 20 == 0 ? 30_000 : 30));
        peers.Until(() => read.Count == 200, 30);

        Assert.Equal(Enumerable.Range(0, 200).Select(i => $"{i, 8}"), read);
    }

    [Fact]
    public void Forged_and_repeated_datagrams_neither_reach_the_game_nor_count_against_the_player()
    {
        const byte alert = 21;
        var (counted, travelled, alerts) = (0L, 0L, 0);
        using var peers = new Peers(server =>
        {
            server.Identity = new ServerIdentity(sea.Certificate, sea.Key);
            server.Traffic += (_, bytes) => counted += bytes;
        });
        var relay = peers.Relay();
        relay.Heard = datagram =>
        {
            Interlocked.Add(ref travelled, datagram.Length);
            // Heard gets the datagram before the relay damages copies of it, so an alert counted
            // here was sent by one of the two ends and isn't a forgery.
            if (datagram[0] == alert)
                Interlocked.Increment(ref alerts);
        };
        var client = peers.Client(Token, relay.Port, c => c.Trusted = new TrustedServer(sea.Certificate, "harrowdeep-sea"));
        // The join happens on a good network; the losses, repeats and twenty forgeries per
        // datagram begin after it.
        peers.Until(() => client.IsConnected);
        (relay.Loss, relay.Repeats, relay.JitterMs, relay.Forgeries) = (0.05f, 0.5f, 20, 20);

        var read = new List<string>();
        peers.Server.Messages.HandleOnServer("line", new("line", 1000, 1000, MostBytes: 10_000), m => read.Add(m.Text[..4]));
        for (var i = 0; i < 100; i++)
            client.Messages.ToServer("line", $"{i, 4}" + new string('.', i % 10 == 0 ? 9000 : 30));
        peers.Until(() => read.Count == 100, 30);
        // Leaves time for late repeats to arrive, which would lengthen the list if they got
        // through.
        peers.For(0.3);

        Assert.Equal(Enumerable.Range(0, 100).Select(i => $"{i, 4}"), read);
        // The ten long lines alone make 10 × 9004 = 90,040 characters, hence the lower bound. The
        // upper one is what the relay heard before adding its copies; if forgeries counted, the
        // sum would go far beyond it.
        Assert.InRange(counted, 90_000, travelled);
        Assert.Equal(0, alerts);
        Assert.True(client.IsConnected);
    }

    [Fact]
    public void One_machine_can_not_take_all_places_and_lines_without_a_request_end()
    {
        const int places = 80;
        using var peers = new Peers(server => server.Identity = new ServerIdentity(sea.Certificate, sea.Key), linePlaces: places);
        var trusted = new TrustedServer(sea.Certificate, "harrowdeep-sea");
        NetSession Captain(Relay? way = null) => peers.Client(Token, way?.Port ?? 0, c => c.Trusted = trusted);
        var ended = 0;
        peers.Server.TrafficEnded += _ => ended++;

        var silent = Enumerable.Range(0, places / 2).Select(_ => new SilentLine(peers.Server.Port, trusted)).ToArray();
        peers.Until(() => silent.All(line => line.IsSecure), what: "forty lines");
        var late = Captain();
        var stranger = Captain(peers.Relay("127.0.0.2"));
        peers.Until(() => stranger.IsConnected, 5, "another machine's way in");
        // It started before stranger and is still outside, though the silent lines hold just 40 of
        // 80 places. What keeps it out is the share of its address, not a full server.
        Assert.False(late.IsConnected);

        // At least, not exactly: other lines may end in this time too.
        peers.Until(() => ended >= silent.Length, 14, "the end of the silent lines");
        var later = Captain();
        peers.Until(() => later.IsConnected);
        Assert.True(stranger.IsConnected);
        foreach (var line in silent)
            line.Dispose();
    }

    /// Finishes the handshake, then says nothing.
    sealed class SilentLine : IDisposable
    {
        readonly NetManager net;
        readonly Task<string?> reaching;

        public SilentLine(int port, TrustedServer trusted)
        {
            var wire = new SecureWire(null);
            net = new NetManager(new EventBasedNetListener(), wire);
            // Manager and wire need each other. The manager takes the wire in its constructor, so
            // the wire learns of the manager afterwards, but before Start and Reach put it to use.
            wire.Net = net;
            net.Start(IPAddress.Loopback, IPAddress.IPv6Any, 0);
            reaching = wire.Reach(new IPEndPoint(IPAddress.Loopback, port), trusted);
        }

        /// <summary>
        /// A null result means success. A task that is running, has failed or ended with a text
        /// gives false.
        /// </summary>
        public bool IsSecure => reaching is { IsCompletedSuccessfully: true, Result: null };

        public void Dispose() => net.Stop();
    }
}
