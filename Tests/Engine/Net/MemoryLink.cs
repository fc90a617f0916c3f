/*
 * Carries packets between one server link and its numbered client links within the process. Send
 * hands a packet to the network's Carry, which picks the receiver, works out a due time and queues
 * a copy in the receiver's inbox. Nothing sent this way is heard until Deliver runs with
 * Clock.Unscaled at or past that time, so a test has to move the clock and then deliver.
 */
namespace Harrowdeep.Tests;

/// One end of a network inside this process. Packets take their time; poses may get lost or overtake each other.
sealed class MemoryLink(MemoryNetwork network, bool isServer, ulong client) : INetLink
{
    readonly List<(double Due, long Order, ulong From, Road Road, byte[] Packet)> inbox = [];
    readonly List<ulong> clients = [];

    public bool IsServer { get; private set; } = isServer;
    public ulong LocalClient => client;
    public IReadOnlyList<ulong> Clients => clients;
    public int LargestNewest => 980;

    public event Action<ulong>? Connected,
        Disconnected;
    public event PacketHandler? Received;

    public long BytesIn { get; private set; }

    public void Send(ulong to, Road road, ReadOnlySpan<byte> packet) => network.Carry(this, to, road, packet);

    public void Join(ulong id)
    {
        clients.Add(id);
        Connected?.Invoke(id);
    }

    public void Leave(ulong id)
    {
        clients.Remove(id);
        Disconnected?.Invoke(id);
    }

    /// The session is over.
    public void End() => IsServer = false;

    /// What a hostile client may do: any bytes at once.
    public void Hear(ulong from, Road road, ReadOnlySpan<byte> packet) => Received?.Invoke(from, road, packet);

    public void Queue(double due, long order, ulong from, Road road, ReadOnlySpan<byte> packet) =>
        inbox.Add((due, order, from, road, packet.ToArray()));

    public void Deliver()
    {
        // The array is a snapshot: the loop takes letters out of the inbox, and a handler may
        // queue new ones, which wait for the next Deliver. Order settles equal due times in favour
        // of the packet sent first.
        foreach (var letter in inbox.Where(l => l.Due <= Clock.Unscaled).OrderBy(l => (l.Due, l.Order)).ToArray())
        {
            inbox.Remove(letter);
            BytesIn += letter.Packet.Length;
            Received?.Invoke(letter.From, letter.Road, letter.Packet);
        }
    }
}

sealed class MemoryNetwork
{
    readonly Dictionary<ulong, MemoryLink> clients = [];
    readonly Dictionary<(MemoryLink, Road), double> lastDue = [];
    readonly Dice dice = new(7);
    long sent;

    public double Delay,
        Jitter,
        Loss;

    public MemoryNetwork(bool isHost = false)
    {
        Server = new MemoryLink(this, true, 0);
        if (isHost)
            Server.Join(0);
    }

    public MemoryLink Server { get; }

    /// To be sent again by somebody who must not.
    public byte[] LastToServer { get; private set; } = [];

    public MemoryLink Connect(ulong id)
    {
        // The link is entered before the server hears of the client, so that a packet sent from
        // its Connected handler already finds a receiver in Carry.
        clients[id] = new MemoryLink(this, false, id);
        Server.Join(id);
        clients[id].Join(id);
        return clients[id];
    }

    public void Disconnect(ulong id)
    {
        clients.Remove(id, out var link);
        Server.Leave(id);
        link!.Leave(id);
    }

    public void Carry(MemoryLink from, ulong to, Road road, ReadOnlySpan<byte> packet)
    {
        if (!from.IsServer)
            LastToServer = packet.ToArray();
        if (road == Road.Newest && dice.Chance(Loss))
            return;
        var link = from.IsServer ? clients.GetValueOrDefault(to) : Server;
        if (link == null)
            return;
        // A draw of 0 gives Delay - Jitter, a draw of 1 Delay + Jitter: 0.05 and 0.02 span 0.03 to
        // 0.07 seconds.
        var due = Clock.Unscaled + Delay + (dice.Unit() * 2 - 1) * Jitter;
        // Off the Newest road a packet is due no earlier than the last one to the same receiver:
        // after one due at 1.07, one reckoned for 1.04 comes at 1.07 too, and the sending order
        // decides.
        if (road != Road.Newest)
            lastDue[(link, road)] = due = Math.Max(due, lastDue.GetValueOrDefault((link, road)));
        link.Queue(due, sent++, from.LocalClient, road, packet);
    }

    public void Deliver()
    {
        Server.Deliver();
        foreach (var client in clients.Values.ToArray())
            client.Deliver();
    }
}
