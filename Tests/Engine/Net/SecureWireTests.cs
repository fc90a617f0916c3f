using System.Text;

namespace Harrowdeep.Tests;

[Collection("Engine")]
public sealed class SecureWireTests
{
    const string Token = "token-that-nobody-may-read";

    static readonly (string Certificate, string Key) sea = Peers.Certificate("harrowdeep-sea");
    static readonly (string Certificate, string Key) other = Peers.Certificate("harrowdeep-sea");

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_listener_reads_tokens_only_without_encryption(bool isSecure, bool isReadable)
    {
        var token = "";
        using var peers = new Peers(server =>
        {
            if (isSecure) server.Identity = new ServerIdentity(sea.Certificate, sea.Key);
            server.Approve = a => { token = Encoding.UTF8.GetString(a.Payload); a.Admit(); };
        });
        var seen = 0;
        var heard = 0;
        var relay = peers.Relay();
        relay.Heard = datagram =>
        {
            Interlocked.Increment(ref heard);
            if (Encoding.Latin1.GetString(datagram).Contains(Token)) Interlocked.Increment(ref seen);
        };
        var trusted = isSecure ? new TrustedServer(sea.Certificate, "harrowdeep-sea") : null;
        var client = peers.Client(Token, relay.Port, c => c.Trusted = trusted);
        client.Messages.HandleOnClient("secret", _ => { });
        peers.Until(() => client.IsConnected);
        peers.Server.Messages.ToAll("secret", Token);
        client.Messages.ToServer("secret", Token);
        peers.For(0.3);

        Assert.Equal(Token, token);
        Assert.True(heard > 8);
        Assert.Equal(isReadable, seen > 0);
    }

    public static TheoryData<string, string, string> WrongServers => new()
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
        var read = new List<string>();
        var client = peers.Client(Token, relay.Port, c => c.Trusted = new TrustedServer(sea.Certificate, "harrowdeep-sea"));
        client.Messages.HandleOnClient("line", m => read.Add(m.Text[..Math.Min(m.Text.Length, 8)]));
        peers.Until(() => client.IsConnected, 15);

        for (var i = 0; i < 200; i++) peers.Server.Messages.ToAll("line", $"{i,8}" + new string('.', i % 20 == 0 ? 30_000 : 30));
        peers.Until(() => read.Count == 200, 30);

        Assert.Equal(Enumerable.Range(0, 200).Select(i => $"{i,8}"), read);
    }
}
