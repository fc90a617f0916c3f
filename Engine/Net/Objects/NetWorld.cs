namespace Harrowdeep.Engine;

/// The shared objects of one peer. They end with its session; the next one starts empty.
public sealed partial class NetWorld : IDisposable
{
    internal const ulong AllClients = ulong.MaxValue;

    /// Longer batches travel as several packets.
    const int LargestBatch = 16 * 1024;

    /// What a packet on the ordered road is made of: one of these, a length, and so many bytes.
    internal enum Note : byte
    {
        Spawn = 1,
        Despawn,
        Value,
        Call,
    }

    /// Arguments wait in the log until the tick ends; each entry reaches to the beginning of the next.
    readonly record struct Call(NetObject Thing, ulong To, int Start);

    readonly INetLink link;
    readonly Dictionary<ulong, NetObject> objects = [];
    readonly Dictionary<ulong, NetObject> players = []; // by client
    readonly List<Call> calls = [];
    readonly NetWriter callLog = new(),
        scratch = new();
    readonly PoseClock poseClock = new();
    bool wasServer;

    public NetWorld(INetLink link)
    {
        this.link = link;
        Current ??= this;
        link.Connected += Joined;
        link.Disconnected += Left;
        link.Received += Receive;
        foreach (var client in link.Clients)
            Joined(client);
        Loop.On(Phase.Receive, Watch, -40);
        Loop.On(Phase.Late, poseClock.Step, -1000);
        Loop.On(Phase.End, EndFrame, 500);
    }

    /// The one of this process.
    public static NetWorld? Current { get; internal set; }

    /// Asked with client, key, rate and burst before a server call runs; false drops the call.
    public static Func<ulong, string, float, float, bool>? FloodGuard { get; set; }

    /// Asked with client, key and refusal before a developer's call runs. Without it none does.
    public static Func<ulong, string?, string?, bool>? DeveloperGuard { get; set; }

    internal static bool AllowsDeveloper(ulong client, in NetMember call) => DeveloperGuard?.Invoke(client, call.Key, call.Refusal) == true;

    public bool IsServer => link.IsServer;
    public ulong LocalClient => link.LocalClient;

    /// Spawned objects.
    public int Count => objects.Count;

    /// Packets, or parts of them, that made no sense.
    public long Malformed { get; private set; }

    /// Server calls for objects that the caller does not own.
    public long Refused { get; private set; }

    /// The moment of the server's game time that is on the screen: a little past on clients, whose moving objects all stand
    /// where they were then. What moves by a formula of time, as waves do, must take this one to fit under them.
    public double ShownTime => poseClock.IsSet ? poseClock.Now : Clock.Time;

    public NetObject? Find(ulong id) => objects.GetValueOrDefault(id).OrNull();

    public NetObject? PlayerOf(ulong client) => players.GetValueOrDefault(client).OrNull();

    public void Dispose()
    {
        link.Connected -= Joined;
        link.Disconnected -= Left;
        link.Received -= Receive;
        Loop.Off(Phase.Receive, Watch);
        Loop.Off(Phase.Late, poseClock.Step);
        Loop.Off(Phase.End, EndFrame);
        Clear();
        if (Current == this)
            Current = null;
    }

    /// An object was destroyed without being despawned first.
    internal void Gone(NetObject thing)
    {
        if (!thing.IsSpawned)
            return;
        if (IsServer)
            Despawn(thing);
        else
            Leave(thing);
    }

    /// Runs after the link's own step, so that no component meets a server that is none any more.
    void Watch()
    {
        if (wasServer && !IsServer)
            Clear();
        if (!wasServer)
            nextTick = 0;
        wasServer = IsServer;
    }

    void Clear()
    {
        foreach (var thing in objects.Values.ToArray())
            Leave(thing);
    }

    /// Its components hear of it; on a client they can read their values.
    void Enter(NetObject thing)
    {
        objects[thing.Id] = thing;
        if (thing.IsPlayer)
            players[thing.OwnerId] = thing;
        thing.IsSpawned = true;
        foreach (var part in thing.Parts)
            part.Spawned();
    }

    void Leave(NetObject thing)
    {
        if (!objects.Remove(thing.Id))
            return;
        if (players.GetValueOrDefault(thing.OwnerId) == thing)
            players.Remove(thing.OwnerId);
        foreach (var part in thing.Parts)
            part.Despawned();
        thing.IsSpawned = false;
        thing.Object.Destroy();
    }

    void EndFrame()
    {
        if (IsServer)
            EndServerFrame();
        else
            SendServerCalls();
    }

    void Receive(ulong from, Road road, ReadOnlySpan<byte> packet)
    {
        if (road == Road.Newest && !IsServer)
        {
            ReadPoses(packet);
            return;
        }
        if (road != Road.Ordered)
        {
            Malformed++;
            return;
        }
        var reader = new NetReader(packet);
        while (!reader.IsAtEnd)
        {
            var note = (Note)reader.Byte();
            var body = new NetReader(reader.Take(reader.UInt64()));
            try
            {
                if (reader.IsBroken || !Take(from, note, ref body))
                    Malformed++;
            }
            catch (Exception e)
            {
                Guard.Report($"{note} from {(IsServer ? $"client {from}" : "the server")}", e);
            }
        }
    }

    /// False when it cannot be read.
    bool Take(ulong from, Note note, ref NetReader body)
    {
        if (IsServer)
            return note == Note.Call && TakeServerCall(from, ref body);
        return note switch
        {
            Note.Spawn => TakeSpawn(ref body),
            Note.Despawn => TakeDespawn(ref body),
            Note.Value => TakeValues(ref body),
            Note.Call => TakeClientCall(ref body),
            _ => false,
        };
    }

    static NetComponent? Part(NetObject thing, uint type)
    {
        foreach (var part in thing.Parts)
            if (part.NetType is { } known && NetConfig.NumberOf(known) == type)
                return part;
        return null;
    }

    void Log(NetComponent part, int call, ulong to)
    {
        calls.Add(new Call(part.Net, to, callLog.Length));
        callLog.Write(part.Net.Id);
        callLog.Write(NetConfig.NumberOf(part.NetType!));
        callLog.Write(call);
    }

    ReadOnlySpan<byte> Logged(int index) =>
        callLog.Written[calls[index].Start..(index + 1 < calls.Count ? calls[index + 1].Start : callLog.Length)];

    void ForgetCalls()
    {
        calls.Clear();
        callLog.Clear();
    }

    void Post(ulong to, NetWriter outbox, Note note, ReadOnlySpan<byte> body)
    {
        if (outbox.Length > 0 && outbox.Length + body.Length > LargestBatch)
            Send(to, outbox);
        outbox.Write((byte)note);
        outbox.Write((ulong)body.Length);
        outbox.Append(body);
    }

    void Send(ulong to, NetWriter outbox)
    {
        if (outbox.Length > 0)
            link.Send(to, Road.Ordered, outbox.Written);
        outbox.Clear();
    }
}
