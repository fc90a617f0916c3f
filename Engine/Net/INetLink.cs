namespace Harrowdeep.Engine;

/// How a packet travels.
public enum Road : byte
{
    /// Reliable and in order: spawns, values, calls, small messages.
    Ordered,

    /// May be lost or overtaken: poses. Each packet tells of other objects, so late ones are heard too.
    Newest,

    /// Reliable, in order among themselves, never in the way of the others: large texts.
    Bulk,
}

/// The road between this process and its peers, as networked objects see it. Everything happens on the main thread.
public interface INetLink
{
    bool IsServer { get; }

    /// 0 on the server and on the host's own client.
    ulong LocalClient { get; }
    IReadOnlyList<ulong> Clients { get; }

    /// To one client (server) or to the server (client; `to` is ignored).
    void Send(ulong to, Road road, ReadOnlySpan<byte> packet);

    /// Largest packet that travels unsplit on Road.Newest.
    int LargestNewest { get; }
    event Action<ulong>? Connected;
    event Action<ulong>? Disconnected;

    /// Sender (0 = the server) and the packet; the span is valid only during the call.
    event PacketHandler? Received;
}

public delegate void PacketHandler(ulong from, Road road, ReadOnlySpan<byte> packet);
