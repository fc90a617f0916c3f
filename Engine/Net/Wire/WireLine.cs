using System.Net;

namespace Harrowdeep.Engine;

/// How far the other side has come over a line.
enum LineUse : byte
{
    /// Nobody has asked to join, or who did has gone.
    None,
    Request,
    Member,
}

/// One remote address as the socket sees it: what it sent, when, and whether it was cut off.
class WireLine(IPEndPoint remote)
{
    static long lastId;

    int uncounted;

    /// Counted up from 1 over the life of the process.
    public readonly ulong Id = (ulong)Interlocked.Increment(ref lastId);

    // A copy: the packet library reuses and changes its own.
    public readonly IPEndPoint Remote = new(remote.Address, remote.Port);
    public readonly RemoteAddress Key = RemoteAddress.Of(remote);

    /// Nothing that it sends is read any more.
    public volatile bool IsCut;

    long lastHeard = Environment.TickCount64;
    long usedSince = Environment.TickCount64;
    volatile LineUse use;

    public long SilentMs => Environment.TickCount64 - Volatile.Read(ref lastHeard);

    public void Heard() => Volatile.Write(ref lastHeard, Environment.TickCount64);

    /// The internet address at the other end.
    public string Machine => Remote.Address.ToString();

    public LineUse Use
    {
        get => use;
        set
        {
            use = value;
            Rest();
        }
    }

    /// How long it has been of no use.
    public long IdleMs => use == LineUse.None ? Environment.TickCount64 - Volatile.Read(ref usedSince) : 0;

    /// The time without use begins now.
    protected void Rest() => Volatile.Write(ref usedSince, Environment.TickCount64);

    public void Count(int bytes) => Interlocked.Add(ref uncounted, bytes);

    /// The bytes since the last call.
    public int TakeCount() => Interlocked.Exchange(ref uncounted, 0);
}
