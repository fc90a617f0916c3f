using LiteNetLib;

namespace Harrowdeep.Engine;

/// How far a peer has come.
enum Standing : byte
{
    /// Not admitted yet: nothing it says counts.
    Waiting,
    Member,

    /// Gone for the game; it still gets what was sent before, and the last word.
    Leaving,
}

/// One peer: on a server a client, on a client the server.
sealed class Connection
{
    /// The packet library's datagram, small enough for every network, the encryption included.
    public const int DatagramSize = 1195;
    const int LibraryHeader = 4;

    /// What fits one packet beside its mark.
    public const int LargestPacket = DatagramSize - LibraryHeader - 1;
    public const byte OrderedChannel = 0;
    public const byte Channels = 2;

    readonly NetPeer peer;
    readonly byte[] scratch = new byte[LargestPacket + 1];
    readonly Pieces ordered = new();
    readonly Pieces?[] lanes = new Pieces?[PacketMark.Lanes];

    public Connection(NetPeer peer, ulong client, double bytesPerSecond)
    {
        this.peer = peer;
        Client = client;
        Outbox = new Outbox(this, bytesPerSecond);
        peer.Tag = this;
    }

    /// On a server the client's number; 0 for the server.
    public ulong Client { get; }
    public Outbox Outbox { get; }
    public Receipts Receipts { get; } = new();
    public Standing Standing { get; set; }
    public Approval? Approval { get; set; }
    public RemoteAddress Address => RemoteAddress.Of(peer);
    public int RoundTripMs => peer.RoundTripTime;

    /// On a server: what the client's datagrams come over.
    public WireLine? Line { get; init; }

    /// When waiting or leaving has lasted too long.
    public double Until { get; set; }
    public string LastWord { get; set; } = "";
    public bool SaidGoodbye { get; set; }

    /// At once and whole, in as many packets as it takes.
    public void Send(PacketKind kind, ReadOnlySpan<byte> body)
    {
        while (body.Length > LargestPacket)
        {
            Post(new PacketMark(kind, more: true), body[..LargestPacket], OrderedChannel, DeliveryMethod.ReliableOrdered);
            body = body[LargestPacket..];
        }
        Post(new PacketMark(kind), body, OrderedChannel, DeliveryMethod.ReliableOrdered);
    }

    /// In one packet that may be lost or overtaken.
    public void SendLoose(PacketKind kind, ReadOnlySpan<byte> body) => Post(new PacketMark(kind), body, 0, DeliveryMethod.Unreliable);

    public void Post(PacketMark mark, ReadOnlySpan<byte> body, byte channel, DeliveryMethod method)
    {
        scratch[0] = mark.Value;
        body.CopyTo(scratch.AsSpan(1));
        var packet = scratch.AsSpan(0, body.Length + 1);
        if (method != DeliveryMethod.ReliableOrdered)
        {
            peer.Send(packet, channel, method);
            return;
        }
        Receipts.Send();
        peer.SendWithDeliveryEvent(packet, channel, method, channel == Outbox.Channel ? Outbox : Receipts);
    }

    public Pieces PiecesOf(Road road, int lane) => road == Road.Bulk ? lanes[lane] ??= new Pieces() : ordered;

    /// Ends it on the packet library's own road, which repeats the text for a while.
    public void Cut(string reason) => peer.Disconnect(Utf8.Bytes(reason, Utf8.OneDatagram));
}
