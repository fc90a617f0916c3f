using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Harrowdeep.Engine;

/// What lies between the packet library and the socket: knows every remote address and counts what it sends.
abstract class Wire(int overhead) : PacketLayerBase(overhead)
{
    /// Longer than the time-out of a connection, so that a line never ends under one.
    const int ForgetAfterMs = 12_000;
    const int LongestIdleMs = 10_000;

    /// Addresses known at a time; a flood from invented ones must not eat the memory.
    public static readonly Places UsualPlaces = new(4096);

    public Places Places { get; set; } = UsualPlaces;

    protected readonly ConcurrentDictionary<RemoteAddress, WireLine> Lines = new();
    readonly ConcurrentQueue<WireLine> opened = new();
    readonly List<WireLine> known = []; // the main thread's own list of the lines

    /// Set as soon as the packet library is made; it sends what the wire itself has to say.
    public NetManager Net { protected get; set; } = null!;

    long refused;

    /// Datagrams that were too short, forged, damaged, repeated or from nobody we know.
    public long Refused => Volatile.Read(ref refused);

    /// Main thread, every frame: reports the bytes of each line since the last call, and the lines that ended.
    public void Count(Action<ulong, int>? received, Action<ulong>? ended)
    {
        while (opened.TryDequeue(out var line))
            known.Add(line);
        for (var i = known.Count - 1; i >= 0; i--)
        {
            var line = known[i];
            if (line.TakeCount() is var bytes and > 0)
                received?.Invoke(line.Id, bytes);
            if (line.SilentMs > ForgetAfterMs || EndsIdle && !line.IsCut && line.IdleMs > LongestIdleMs)
                Close(line);
            if (Lines.TryGetValue(line.Key, out var current) && current == line)
                continue;
            known.RemoveAt(i);
            ended?.Invoke(line.Id);
        }
    }

    /// Stops reading one line; null when it has ended.
    public WireLine? Cut(ulong id)
    {
        var line = known.Find(l => l.Id == id);
        if (line != null)
            line.IsCut = true;
        return line;
    }

    public WireLine? Find(IPEndPoint remote) => Lines.GetValueOrDefault(RemoteAddress.Of(remote));

    /// Nothing will come or go any more.
    public void End()
    {
        foreach (var (_, line) in Lines)
            Close(line);
    }

    public abstract override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length);

    /// Lines over which nobody joins make room for others.
    protected virtual bool EndsIdle => true;

    protected void Refuse() => Interlocked.Increment(ref refused);

    protected bool TryOpen(WireLine line)
    {
        if (Lines.Count >= Places.Most || !Lines.TryAdd(line.Key, line))
            return false;
        opened.Enqueue(line);
        return true;
    }

    protected virtual void Close(WireLine line) => Lines.TryRemove(new(line.Key, line));

    protected bool TryFind(IPEndPoint remote, [NotNullWhen(true)] out WireLine? line) =>
        Lines.TryGetValue(RemoteAddress.Of(remote), out line);
}
