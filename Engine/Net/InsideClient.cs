using System.Text;

namespace Harrowdeep.Engine;

/// A client within the server's own process, without a socket or objects of its own: many of them can share one world.
/// What it sends arrives at the server's next frame; what the server sends arrives at once.
internal sealed class InsideClient(NetSession server) : INetLink
{
    readonly Queue<(PacketKind Kind, byte[] Body)> underWay = [];

    public bool IsServer => false;
    public ulong LocalClient { get; internal set; }
    public IReadOnlyList<ulong> Clients => [];
    public int LargestNewest => Connection.LargestPacket;

    public bool IsConnected { get; private set; }

    /// Null until the server has refused or disconnected it.
    public string? DisconnectReason { get; private set; }

    public event Action<ulong>? Connected;
    public event Action<ulong>? Disconnected;
    public event PacketHandler? Received;
    public event Action<NetMessage>? MessageReceived;

    public void Send(ulong to, Road road, ReadOnlySpan<byte> packet) => underWay.Enqueue((PacketKind.Objects, packet.ToArray()));

    public void Say(string name, string text) => underWay.Enqueue((PacketKind.Message, NetMessages.Encode(name, text)));

    /// The connection drops.
    public void Leave() => server.Disconnect(LocalClient);

    internal void Deliver(Action<ulong, PacketKind, byte[]> take)
    {
        while (IsConnected && underWay.TryDequeue(out var letter))
            take(LocalClient, letter.Kind, letter.Body);
    }

    internal void Welcome()
    {
        IsConnected = true;
        Connected?.Invoke(LocalClient);
    }

    internal void End(string reason)
    {
        IsConnected = false;
        DisconnectReason ??= reason;
        Disconnected?.Invoke(LocalClient);
    }

    internal void Hear(Road road, ReadOnlySpan<byte> packet) => Received?.Invoke(0, road, packet);

    internal void HearMessage(PacketKind kind, byte[] letter)
    {
        ReadOnlySpan<byte> body = kind == PacketKind.PackedMessage && MessagePacker.TryUnpack(letter, out var unpacked) ? unpacked : letter;
        var text = body[(1 + body[0])..];
        MessageReceived?.Invoke(
            new NetMessage(0, Encoding.UTF8.GetString(body.Slice(1, body[0])), Encoding.UTF8.GetString(text), text.Length)
        );
    }
}
