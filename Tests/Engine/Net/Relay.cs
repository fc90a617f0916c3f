using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Harrowdeep.Tests;

/// A bad stretch of network between clients and a server on this machine: loses, delays, reorders, repeats and forges datagrams,
/// and lets a test listen.
public sealed class Relay : IDisposable
{
    readonly Socket front = Bound(IPAddress.Loopback);
    readonly IPEndPoint server;
    readonly IPAddress machine;
    readonly ConcurrentDictionary<SocketAddress, Socket> ways = new();
    readonly PriorityQueue<(Socket From, SocketAddress To, byte[] Data), long> waiting = new();
    readonly Dice dice = new(7);
    volatile bool isOver;

    /// The server takes all who come this way for one machine: this one, or another address of the loopback.
    public Relay(int serverPort, string machine = "127.0.0.1")
    {
        this.machine = IPAddress.Parse(machine);
        server = new IPEndPoint(IPAddress.Loopback, serverPort);
        Run(() => Listen(front, null));
        Run(Deliver);
    }

    public int Port => ((IPEndPoint)front.LocalEndPoint!).Port;

    /// Share of datagrams lost, each way.
    public volatile float Loss;

    /// Share of datagrams that arrive twice, and how many damaged copies go with each.
    public volatile float Repeats;
    public volatile int Forgeries;

    /// Each way; the jitter is added at random.
    public volatile int DelayMs,
        JitterMs;

    /// Datagrams that never arrive, besides the lost ones.
    public Predicate<byte[]>? Swallows;

    /// Every datagram that comes by, before anything happens to it. Called on the relay's threads.
    public Action<byte[]>? Heard;

    /// To the server in the name of one of the clients.
    public void Inject(byte[] datagram)
    {
        foreach (var way in ways.Values)
        {
            Queue(way, server.Serialize(), datagram);
            return;
        }
    }

    public void Dispose()
    {
        isOver = true;
        front.Dispose();
        foreach (var way in ways.Values)
            way.Dispose();
    }

    /// Datagrams of one client arrive at the front; the server's answers at the client's own way.
    void Listen(Socket socket, SocketAddress? client)
    {
        var buffer = new byte[2048];
        var from = new SocketAddress(AddressFamily.InterNetwork);
        var toServer = server.Serialize();
        while (!isOver)
        {
            int length;
            try
            {
                length = socket.ReceiveFrom(buffer, SocketFlags.None, from);
            }
            catch (SocketException) when (!isOver)
            {
                continue;
            } // the other side's port is closed
            catch (Exception) when (isOver)
            {
                return;
            }
            var data = buffer[..length];
            Heard?.Invoke(data);
            if (client != null)
                Queue(front, client, data);
            else
                Queue(WayOf(from), toServer, data);
        }
    }

    Socket WayOf(SocketAddress client)
    {
        if (ways.TryGetValue(client, out var way))
            return way;
        var key = new SocketAddress(client.Family, client.Size);
        client.Buffer.CopyTo(key.Buffer);
        ways[key] = way = Bound(machine);
        Run(() => Listen(way, key));
        return way;
    }

    void Queue(Socket from, SocketAddress to, byte[] data)
    {
        lock (waiting)
        {
            for (var i = 0; i < Forgeries; i++)
                Send(Damaged(data));
            if (dice.Unit() < Loss || Swallows?.Invoke(data) == true)
                return;
            Send(data);
            if (dice.Unit() < Repeats)
                Send(data);
        }

        void Send(byte[] datagram) =>
            waiting.Enqueue((from, to, datagram), Environment.TickCount64 + DelayMs + dice.Range(0, JitterMs + 1));
    }

    byte[] Damaged(byte[] datagram)
    {
        var copy = datagram.ToArray();
        copy[dice.Range(0, copy.Length)] ^= 0x20;
        return copy;
    }

    void Deliver()
    {
        while (!isOver)
        {
            Thread.Sleep(1);
            lock (waiting)
                while (waiting.TryPeek(out var next, out var due) && due <= Environment.TickCount64)
                {
                    waiting.Dequeue();
                    try
                    {
                        next.From.SendTo(next.Data, SocketFlags.None, next.To);
                    }
                    catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
                }
        }
    }

    static Socket Bound(IPAddress address)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveBufferSize = 1 << 20 };
        socket.Bind(new IPEndPoint(address, 0));
        return socket;
    }

    static void Run(Action work) => new Thread(() => work()) { IsBackground = true, Name = "Relay" }.Start();
}
