/*
 * Carries packets both ways for server and client. Outgoing data is handed directly to an inside
 * client, or else goes to a connection by the road chosen. Incoming events fire while Receive
 * polls the transport; Take checks the sender's standing, joins split packets and passes the whole
 * to the messages, to Received or to the handlers for welcome, goodbye and time. On a server,
 * departures only queue in leavers, which DropLeavers works off after the poll; a client ends at
 * once.
 */
using System.Buffers.Binary;
using System.Text;
using LiteNetLib;

namespace Harrowdeep.Engine;

/// What goes over a connection, and what comes out of it.
public sealed partial class NetSession
{
    /// <summary>
    /// One length byte and up to 255 bytes of name precede a text, so a server's limit for a joined
    /// packet is 65,536 + 256 = 65,792 bytes.
    /// </summary>
    const int NameAndMark = 256;

    public void Send(ulong to, Road road, ReadOnlySpan<byte> packet)
    {
        if (inside.TryGetValue(to, out var near))
        {
            near.Hear(road, packet);
            return;
        }
        if (Find(to) is not { } connection)
            return;
        switch (road)
        {
            case Road.Ordered:
                connection.Send(PacketKind.Objects, packet);
                break;
            case Road.Newest:
                connection.SendLoose(PacketKind.Objects, packet);
                break;
            case Road.Bulk:
                // The span is only valid during this call, but the outbox sends later, so it gets
                // its own array.
                connection.Outbox.Add(PacketKind.Objects, 0, packet.ToArray());
                break;
        }
    }

    internal void SendText(ulong to, PacketKind kind, int lane, byte[] body)
    {
        if (inside.TryGetValue(to, out var near))
            near.HearMessage(kind, body);
        else
            Find(to)?.Outbox.Add(kind, lane, body);
    }

    /// Who is sent away, or leaves, still gets what this frame has for it.
    Connection? Find(ulong client)
    {
        // Reachable still holds clients that are being sent away, until their Goodbye goes out.
        if (role != Role.Client)
            return reachable.GetValueOrDefault(client);
        // A client has one connection at most, so the number asked for plays no part; before the
        // Welcome there is nobody to send to.
        return connections is [{ Standing: not Standing.Waiting, SaidGoodbye: false } server] ? server : null;
    }

    EventBasedNetListener Listener()
    {
        var listener = new EventBasedNetListener();
        listener.ConnectionRequestEvent += request => Try(() => OnRequest(request));
        listener.PeerDisconnectedEvent += (peer, info) => Try(() => OnPeerGone(peer, info));
        listener.DeliveryEvent += static (_, sender) =>
        {
            // The sender is the object given along with the packet; it learns here that the packet
            // was delivered.
            if (sender is Outbox outbox)
                outbox.Confirm();
            else
                (sender as Receipts)?.Confirm();
        };
        listener.NetworkReceiveEvent += OnPacket;
        return listener;
    }

    // What escapes here would cost all events that arrived with this one.
    static void Try(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            NetFaults.Report("Connection", e);
        }
    }

    void OnPacket(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method)
    {
        try
        {
            if (peer.Tag is Connection connection && !Take(connection, RoadOf(channel, method), reader.GetRemainingBytesSpan()))
                dropped++;
        }
        catch (Exception e)
        {
            dropped++;
            NetFaults.Report("Packet", e);
        }
    }

    /// False for a packet that makes no sense.
    bool Take(Connection connection, Road road, ReadOnlySpan<byte> packet)
    {
        if (packet.IsEmpty)
            return false;
        var mark = new PacketMark(packet[0]);
        var body = packet[1..];
        connection.Outbox.IsOpen = true;
        // Only members are heard, the server by those who wait for its answer, and the last word always.
        if (connection.Standing == Standing.Leaving)
        {
            if (mark.Kind == PacketKind.Goodbye)
                OnGoodbye(connection, body);
            // Late packets from someone leaving are ignored without counting as dropped.
            return true;
        }
        // The "or" joins the two kinds, so !IsServer covers both: a server refuses even a Goodbye
        // from someone still waiting.
        var isAnswer = !IsServer && mark.Kind is PacketKind.Welcome or PacketKind.Goodbye;
        if (connection.Standing == Standing.Waiting && !isAnswer)
            return false;

        if (road != Road.Newest)
        {
            var limit = (IsServer ? NetMessages.LargestToServer : NetMessages.LargestToClient) + NameAndMark;
            // Join also fails while pieces are missing, which is normal and returns true; only an
            // oversized packet counts as dropped.
            if (!connection.PiecesOf(road, mark.Lane).Join(body, mark.More, limit, out body, out var tooLong))
                return !tooLong;
        }
        switch (mark.Kind)
        {
            case PacketKind.Objects:
                Received?.Invoke(connection.Client, road, body);
                return true;
            case PacketKind.Message:
                return Messages.Receive(connection.Client, body);
            // The "when" guards bind a kind to its direction; one sent the wrong way falls through
            // to default and is dropped.
            case PacketKind.PackedMessage when !IsServer:
                return MessagePacker.TryUnpack(body, out var unpacked) && Messages.Receive(connection.Client, unpacked);
            case PacketKind.Welcome when !IsServer:
                return OnWelcome(connection, body);
            case PacketKind.Goodbye:
                OnGoodbye(connection, body);
                return true;
            case PacketKind.AskTime when IsServer:
                return TellTime(connection, body);
            case PacketKind.TellTime when !IsServer:
                return OnTime(body);
            default:
                return false;
        }
    }

    static Road RoadOf(byte channel, DeliveryMethod method) =>
        method == DeliveryMethod.Unreliable ? Road.Newest
        : channel == Outbox.Channel ? Road.Bulk
        : Road.Ordered;

    void OnGoodbye(Connection connection, ReadOnlySpan<byte> reason)
    {
        if (role == Role.Client)
        {
            EndClient(Encoding.UTF8.GetString(reason));
            return;
        }
        // The transport may report the same connection again after the cut; DropLeavers skips it
        // once it is gone from connections.
        leavers.Enqueue(connection);
        connection.Cut(connection.LastWord);
    }

    void OnPeerGone(NetPeer peer, DisconnectInfo info)
    {
        if (peer.Tag is not Connection connection)
            return;
        if (role != Role.Client)
        {
            leavers.Enqueue(connection);
            return;
        }
        var text = info.AdditionalData is { AvailableBytes: > 0 } data ? Encoding.UTF8.GetString(data.GetRemainingBytesSpan()) : "";
        // A text sent along by the server, such as that it is busy, wins over the transport's own
        // reason.
        EndClient(text != "" ? text : Explain(info.Reason));
    }

    bool TellTime(Connection connection, ReadOnlySpan<byte> askedAt)
    {
        if (askedAt.Length != sizeof(double))
            return false;
        // Three doubles, 24 bytes: the client's own time echoed, seconds since the server started,
        // and Unix time in seconds. Thanks to the echo the server need not remember who asked
        // when.
        Span<byte> answer = stackalloc byte[3 * sizeof(double)];
        askedAt.CopyTo(answer);
        BinaryPrimitives.WriteDoubleLittleEndian(answer[sizeof(double)..], Clock.Real - startedAt);
        BinaryPrimitives.WriteDoubleLittleEndian(answer[(2 * sizeof(double))..], Clock.SettledUnixMs / 1000.0);
        connection.SendLoose(PacketKind.TellTime, answer);
        return true;
    }

    bool OnTime(ReadOnlySpan<byte> answer)
    {
        // Any other length is refused before reading, as the reads below would throw on a short
        // body.
        if (answer.Length != 3 * sizeof(double))
            return false;
        var askedAt = BinaryPrimitives.ReadDoubleLittleEndian(answer);
        var serverTime = BinaryPrimitives.ReadDoubleLittleEndian(answer[sizeof(double)..]);
        clock.Answer(askedAt, serverTime, BinaryPrimitives.ReadDoubleLittleEndian(answer[(2 * sizeof(double))..]));
        return true;
    }
}
