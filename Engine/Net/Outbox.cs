using LiteNetLib;

namespace Harrowdeep.Engine;

/// Texts on their way to one peer. Short ones go at once; long ones in pieces, a few at a time, so that nothing waits behind
/// them. Texts of one lane keep their order.
sealed class Outbox(Connection connection, double bytesPerSecond)
{
    public const byte Channel = 1;
    const int PieceSize = 32 * 1024;
    const int ShortText = 4 * 1024;

    /// The next piece follows when no more packets than these are unconfirmed: half a piece.
    const int FewPackets = 14;

    readonly Lane[] lanes = [.. Enumerable.Range(0, PacketMark.Lanes).Select(_ => new Lane())];
    int nextLane;
    int unconfirmed;
    double allowance = PieceSize;
    double lastFeed = Clock.Real;

    /// Closed until the peer has shown that it knows it is connected.
    public bool IsOpen { get; set; }
    public bool IsEmpty => unconfirmed == 0 && Array.TrueForAll(lanes, lane => lane.Texts.Count == 0);

    public void Add(PacketKind kind, int lane, byte[] text)
    {
        lanes[lane].Texts.Enqueue((kind, text));
        connection.Receipts.Queue(text.Length);
    }

    /// One of the packets has arrived.
    public void Confirm()
    {
        unconfirmed--;
        connection.Receipts.Confirm();
    }

    /// Every frame.
    public void Feed()
    {
        if (!IsOpen)
            return;
        var now = Clock.Real;
        allowance = Math.Min(PieceSize, allowance + (now - lastFeed) * bytesPerSecond);
        lastFeed = now;
        SendShort();
        while (unconfirmed <= FewPackets && allowance > 0 && SendPiece()) { }
    }

    void SendShort()
    {
        for (var lane = 0; lane < lanes.Length; lane++)
            while (lanes[lane].Texts.TryPeek(out var next) && next.Text.Length <= ShortText)
                SendPart(lane, next.Text.Length);
    }

    /// The lanes take turns.
    bool SendPiece()
    {
        for (var i = 0; i < lanes.Length; i++)
        {
            var lane = nextLane++ % lanes.Length;
            if (lanes[lane].Texts.Count == 0)
                continue;
            SendPart(lane, PieceSize);
            return true;
        }
        return false;
    }

    void SendPart(int number, int size)
    {
        var lane = lanes[number];
        var (kind, text) = lane.Texts.Peek();
        var until = Math.Min(text.Length, lane.Sent + size);
        do
        {
            var length = Math.Min(Connection.LargestPacket, until - lane.Sent);
            var isLast = lane.Sent + length == text.Length;
            var mark = new PacketMark(kind, number, !isLast);
            connection.Post(mark, text.AsSpan(lane.Sent, length), Channel, DeliveryMethod.ReliableOrdered);
            lane.Sent += length;
            allowance -= length;
            unconfirmed++;
        } while (lane.Sent < until);
        if (lane.Sent < text.Length)
            return;
        lane.Texts.Dequeue();
        connection.Receipts.Unqueue(text.Length);
        lane.Sent = 0;
    }

    sealed class Lane
    {
        public readonly Queue<(PacketKind Kind, byte[] Text)> Texts = [];
        public int Sent; // bytes of the first text
    }
}
