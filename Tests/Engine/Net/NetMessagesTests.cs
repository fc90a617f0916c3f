/*
 * Sends named texts between a server and its clients and checks that they arrive whole, in order
 * and only where they belong. Each test joins its clients to Peers, registers handlers by name on
 * one side or both, sends, and then lets Until run the peers until a variable filled by the
 * handlers shows the arrival. The larger tests also check that big messages neither delay small
 * ones nor pass the size limits, and that neither a failing handler nor an oversized text stops
 * what follows.
 */
using System.Diagnostics;

namespace Harrowdeep.Tests;

[Collection("Engine")]
public sealed class NetMessagesTests
{
    /// <summary>
    /// Wide enough that none of these tests runs into it; its last value is the largest text that
    /// ToServer accepts.
    /// </summary>
    static readonly MessageRule any = new("any", 1000, 1000, NetMessages.LargestToServer);

    [Fact]
    public void Each_side_of_a_name_has_its_own_handler_and_the_last_one_counts()
    {
        using var peers = new Peers();
        var (anna, bert) = (peers.Joined(), peers.Joined());
        var heard = new List<string>();
        peers.Server.Messages.HandleOnServer("chat", any, _ => heard.Add("replaced"));
        peers.Server.Messages.HandleOnServer("chat", any, m => heard.Add($"server from {m.From}: {m.Text} ({m.Bytes})"));
        peers.Server.Messages.HandleOnClient("chat", _ => heard.Add("wrong table"));
        anna.Messages.HandleOnClient("chat", m => heard.Add($"anna: {m.Text}"));
        bert.Messages.HandleOnClient("chat", m => heard.Add($"bert: {m.Text}"));

        bert.Messages.ToServer("chat", "Käpt'n");
        // Each arrival is awaited before the next text goes out, because messages to different
        // peers have no common order and the list is compared in order.
        peers.Until(() => heard.Count == 1);
        peers.Server.Messages.ToClient(1, "chat", "to one");
        peers.Until(() => heard.Count == 2);
        // There is no client 99; the number is passed over and client 2 still gets the text.
        peers.Server.Messages.ToClients([2, 99], "chat", "to some");
        peers.Until(() => heard.Count == 3);

        // Bytes counts UTF-8, not letters: the six characters of the name make 7, as the ä takes
        // two.
        Assert.Equal(["server from 2: Käpt'n (7)", "anna: to one", "bert: to some"], heard);
    }

    [Fact]
    public void Four_mebibytes_hold_nobody_up()
    {
        using var peers = new Peers();
        var client = peers.Joined();
        var log = new List<string>();
        client.Messages.HandleOnClient("picture", m => log.Add($"picture {m.Bytes}"));
        client.Messages.HandleOnClient("chat", m => log.Add(m.Text));
        client.Received += (_, road, packet) => log.Add($"{road} {packet.Length}");
        peers.Server.Messages.ToAll("picture", new string('p', NetMessages.LargestToClient));
        // The condition itself sends. It is tried again until ToAll returns true, which ends the
        // wait, so the caption is taken exactly once and arrives behind the big picture.
        peers.Until(() => peers.Server.Messages.ToAll("picture", "caption"));
        peers.For(0.1);

        var watch = Stopwatch.StartNew();
        peers.Server.Messages.ToAll("chat", "quick");
        peers.Server.Send(1, Road.Ordered, new byte[5000]);
        peers.Server.Send(1, Road.Newest, new byte[client.LargestNewest]);
        peers.Server.Send(1, Road.Bulk, new byte[100_000]);
        peers.Until(() => log.Count >= 3);
        // Three of the four small sendings must be through within 400 ms while the picture is
        // still under way; which three is left open.
        Assert.InRange(watch.ElapsedMilliseconds, 0, 400);
        Assert.DoesNotContain(log, l => l.StartsWith("picture"));
        peers.Until(() => log.Count == 6, 30);

        Assert.Equal([$"picture {NetMessages.LargestToClient}", "picture 7"], log[^2..]);
        // Sorted before comparing, because packets on different roads may arrive in any order.
        Assert.Equal(["Bulk 100000", "Newest 1190", "Ordered 5000", "quick"], log[..4].Order());
    }

    [Fact]
    public void Long_news_travel_small_and_arrive_whole()
    {
        using var peers = new Peers();
        var client = peers.Joined();
        var heard = new List<NetMessage>();
        client.Messages.HandleOnClient("isles", heard.Add);
        var news = string.Concat(Enumerable.Range(0, 300).Select(static i => $"{{\"tower\":\"Käpt'n {i}\",\"hp\":{i * 77}}}"));
        peers.Server.Messages.ToAll("isles", news);
        peers.Server.Messages.ToAll("isles", news[..50]);
        peers.Until(() => heard.Count == 2);
        Assert.Equal([news, news[..50]], heard.Select(static message => message.Text));

        // The text repeats itself 300 times with small differences, so packing must bring it below
        // a quarter of its length.
        var (kind, packed) = MessagePacker.Pack(NetMessages.Encode("isles", news));
        Assert.Equal((PacketKind.PackedMessage, true), (kind, packed.Length < news.Length / 4));
        // A forged size, a cut text.
        Assert.False(MessagePacker.TryUnpack([255, 255, 255, 127, .. packed[4..]], out _));
        Assert.False(MessagePacker.TryUnpack(packed.AsSpan(0, packed.Length / 2), out _));
        // One byte is less than the four that hold the size.
        Assert.False(MessagePacker.TryUnpack([1], out _));
    }

    [Fact]
    public void A_client_may_send_sixty_four_kibibytes()
    {
        using var peers = new Peers();
        var client = peers.Joined();
        var heard = 0;
        peers.Server.Messages.HandleOnServer("order", any, m => heard = m.Bytes);

        // One byte over the limit is turned down at the sender, which returns false; exactly the
        // limit goes through. Each 'o' is one byte.
        Assert.False(client.Messages.ToServer("order", new string('o', NetMessages.LargestToServer + 1)));
        Assert.True(client.Messages.ToServer("order", new string('o', NetMessages.LargestToServer)));
        peers.Until(() => heard == NetMessages.LargestToServer);

        // A changed client asks nobody.
        client.SendText(0, PacketKind.Message, 1, new byte[200_000]);
        // SendText goes past the check in ToServer, so here the server has to drop the text
        // itself. The ten bytes of "still here" then show that the client is still heard.
        peers.Until(() => peers.Server.Dropped > 0, 15);
        client.Messages.ToServer("order", "still here");
        peers.Until(() => heard == 10);
    }

    [Fact]
    public void Messages_wait_some_seconds_for_their_handler()
    {
        using var peers = new Peers();
        var client = peers.Joined();
        for (var i = 0; i < 3; i++)
            peers.Server.Messages.ToAll("news", $"{i}");
        // The three texts reach the client while it has no handler for "news"; registering one
        // later hands them over in the order they were sent.
        peers.For(0.2);

        var heard = new List<string>();
        client.Messages.HandleOnClient("news", m => heard.Add(m.Text));
        peers.Until(() => heard.Count == 3);

        Assert.Equal(["0", "1", "2"], heard);
    }

    [Fact]
    public void A_handler_that_fails_harms_nobody_else()
    {
        using var peers = new Peers();
        var client = peers.Joined();
        var heard = "";
        peers.Server.Messages.HandleOnServer("bad", any, _ => throw new InvalidOperationException("no such ship"));
        peers.Server.Messages.HandleOnServer("good", any, m => heard = m.Text);

        client.Messages.ToServer("bad", "{");
        client.Messages.ToServer("good", "fine");
        peers.Until(() => heard == "fine");

        // The exception on the server must not cost the sender its connection.
        Assert.Equal([1UL], peers.Server.Clients);
    }
}
