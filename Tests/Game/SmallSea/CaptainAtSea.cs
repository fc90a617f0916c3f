using System.Text;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Ships;

namespace Harrowdeep.Tests.Game;

/// A captain as the sea server knows one: a connection, and the ship that the server gave. Has no scene, only hears and calls.
sealed class CaptainAtSea
{
    readonly SmallSea sea;
    readonly InsideClient line;
    readonly NetWorld pen;
    readonly HashSet<ulong> seen = [];

    public CaptainAtSea(SmallSea sea, string uid, string token)
    {
        this.sea = sea;
        Uid = uid;
        line = NetSession.Current.JoinInside(Encoding.UTF8.GetBytes(token));
        line.Received += Hear;
        line.MessageReceived += message =>
        {
            Messages.Add(message);
            sea.Names.ReadChat(message);
        };
        pen = new NetWorld(new Quill(line));
        line.Disconnected += _ => pen.Dispose();
    }

    public string Uid { get; }
    public ulong Client => line.LocalClient;
    public bool IsConnected => line.IsConnected;

    /// The server's reason for refusing or ending the connection.
    public string? RefusedWith => line.DisconnectReason;

    public NetObject? Ship => NetObject.PlayerOf(Client).OrNull();
    public ShipHullHealth Hull => Get<ShipHullHealth>();
    public Captain Record => CaptainRegistry.Get(Client)!;

    /// What the captain was told on screen, in order.
    public List<string> Notices { get; } = [];

    /// Names of all calls that reached this client.
    public List<string> Heard { get; } = [];
    public List<NetMessage> Messages { get; } = [];

    public T Get<T>()
        where T : Component => Ship!.Get<T>()!;

    /// The client knows of that ship now.
    public bool Sees(Component ship) => seen.Contains(ship.Get<NetObject>()!.Id);

    public CaptainAtSea At(float x, float z)
    {
        Get<ShipMotor>().ServerTeleport(new Vector3(x, 0.3f, z), Quaternion.Identity);
        return this;
    }

    /// Sends what a client sends for this call, whatever its interface would allow, and lets the server take it in.
    public void Calls<T>(Action<T> call, int frames = 3)
        where T : NetComponent
    {
        var ship = Ship!;
        var world = ship.World;
        ship.World = pen;
        try
        {
            call(Get<T>());
        }
        finally
        {
            ship.World = world;
        }
        sea.Frames(frames);
    }

    public void Says(string message, string text)
    {
        line.Say(message, text);
        sea.Frames(3);
    }

    /// Any bytes, in place of what a client would send.
    public void Sends(ReadOnlySpan<byte> packet) => line.Send(0, Road.Ordered, packet);

    public void Drops() => line.Leave();

    void Hear(ulong from, Road road, ReadOnlySpan<byte> packet)
    {
        if (road != Road.Ordered)
            return;
        var reader = new NetReader(packet);
        while (!reader.IsAtEnd)
        {
            var note = (NetWorld.Note)reader.Byte();
            var body = new NetReader(reader.Take(reader.UInt64()));
            var id = body.UInt64();
            if (note == NetWorld.Note.Spawn)
                seen.Add(id);
            else if (note == NetWorld.Note.Despawn)
                seen.Remove(id);
            else if (note == NetWorld.Note.Call)
                HearCall(id, ref body);
        }
    }

    void HearCall(ulong id, ref NetReader body)
    {
        var (type, number) = (body.UInt32(), body.Int32());
        if (NetObject.Find(id).OrNull() is not { } thing)
            return;
        var part = thing.Parts.First(p => p.NetType is { } known && NetConfig.NumberOf(known) == type);
        var call = part.NetType!.ClientCalls[number].Signature;
        Heard.Add(call);
        if (!call.Contains(nameof(ShipLoadout.NoticeClientRpc)))
            return;
        Notices.Add(body.Text()!);
        sea.Names.Read(Notices[^1], "A notice");
    }

    /// Only writes: what the server says builds nothing here.
    sealed class Quill(InsideClient line) : INetLink
    {
        public bool IsServer => false;
        public ulong LocalClient => line.LocalClient;
        public IReadOnlyList<ulong> Clients => [];
        public int LargestNewest => line.LargestNewest;
        public event Action<ulong>? Connected
        {
            add { }
            remove { }
        }
        public event Action<ulong>? Disconnected
        {
            add { }
            remove { }
        }
        public event PacketHandler? Received
        {
            add { }
            remove { }
        }

        public void Send(ulong to, Road road, ReadOnlySpan<byte> packet) => line.Send(to, road, packet);
    }
}
