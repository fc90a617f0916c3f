/*
 * Connects with a token but no certificate, once to this machine and once to a public address, and
 * expects only the first to succeed.
 */
using Harrowdeep.Net.Security;

namespace Harrowdeep.Tests.Game.Net;

[Collection("Engine")]
public sealed class NetSecurityTests
{
    [Fact]
    public void Without_the_seas_certificate_a_captains_token_stays_on_private_networks()
    {
        using var _ = new Player();
        using var peers = new Peers();
        var near = peers.Client("token", prepare: static client => Assert.Null(NetSecurity.ApplyClient(client, "127.0.0.1")));
        peers.Until(() => near.IsConnected);

        var far = new NetSession();
        // No error comes here or at the start. The session ends while receiving, and its reason
        // names the missing setting. The address is from a range reserved for documentation.
        Assert.Null(NetSecurity.ApplyClient(far, "203.0.113.7"));
        Assert.True(far.StartClient("203.0.113.7", 7777, "token"u8));
        peers.Until(() =>
        {
            far.Receive();
            return !far.IsListening;
        });
        Assert.Contains("seaCertPem", far.DisconnectReason);
    }
}
