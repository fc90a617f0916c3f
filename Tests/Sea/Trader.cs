using System.Numerics;
using System.Text;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;
using Harrowdeep.Ships;
using Harrowdeep.Tests.Game;

namespace Harrowdeep.Tests.Sea;

/// A captain without a picture: a connection to a real sea server, what he orders there, and what he is told.
sealed class Trader(string name, string token, ulong config) : IDisposable
{
    static readonly NetType profileType = new CaptainProfile().NetType!;

    readonly List<NetSession> left = [];
    NetSession line = new();
    ulong ship;
    byte[]?[] chunks = [];

    public string Name => name;

    /// When he came and went.
    public List<string> Diary { get; } = [];
    public bool IsAtSea => line.IsConnected && ship != 0;

    /// Nothing is open or under way.
    public bool IsAshore => !line.IsListening;

    /// Packets with the places of ships around him: thirty a second from a server in good health.
    public int Poses { get; private set; }

    /// The names of ships and towers around him that aren't captains', by their numbers.
    public Dictionary<ulong, string> Sights { get; } = [];

    /// How the guild islands stand, as he was told last.
    public List<IsleState> Islands { get; private set; } = [];

    /// Why the last connection ended.
    public string Farewell => line.DisconnectReason;

    /// The captain's document as his client has it; null until it was sent anew.
    public ProfileData? Snapshot { get; private set; }

    /// What the sea server answered to an admin's requests.
    public List<AdminReply> AdminReplies { get; } = [];

    /// A new connection; the old one goes on until the server ends it.
    public void SignsIn(int port)
    {
        Note($"signs in at {port}{(Farewell.Length > 0 ? $" after \"{Farewell}\"" : "")}");
        ship = 0;
        Snapshot = null;
        Sights.Clear();
        Islands = [];
        left.Add(line);
        var mine = line = new NetSession { ConfigHash = config };
        line.Received += (_, road, packet) =>
        {
            if (line != mine)
                return;
            if (road == Road.Ordered)
                Hear(packet);
            else
                Poses++;
        };
        line.Messages.HandleOnClient(GuildIslands.Channel, message => Islands = Json.Read<IsleMessage>(message.Text)!.islands);
        line.Messages.HandleOnClient(AdminReply.Channel, reply => AdminReplies.Add(Json.Read<AdminReply>(reply.Text)!));
        Assert.True(line.StartClient("127.0.0.1", port, Encoding.UTF8.GetBytes(token)));
    }

    /// Everybody goes on until it has come true.
    public static void Until(IReadOnlyCollection<Trader> crowd, Func<bool> isTrue, string otherwise, double within = 90)
    {
        for (var until = Clock.Real + within * SeaProcess.Patience; !isTrue(); Thread.Sleep(5))
        {
            Assert.True(Clock.Real < until, otherwise);
            foreach (var trader in crowd)
                trader.Step();
        }
    }

    public void Step()
    {
        left.RemoveAll(static old => !old.IsListening);
        foreach (var one in (NetSession[])[line, .. left])
        {
            one.Receive();
            one.SendOut();
        }
    }

    public void Buys(ShopOp order, string id, int amount) => Calls(nameof(CaptainProfile.ShopServerRpc), body =>
        {
            body.Write((byte)order);
            body.Write(id);
            body.Write(0);
            body.Write(amount);
        });

    public void Donates(long gold, long pearls = 0) => Calls(nameof(CaptainProfile.GuildDonateServerRpc), body =>
        {
            body.Write(gold);
            body.Write(pearls);
        });

    public void Uses(int item, ulong target) => Calls(nameof(ShipLoadout.UseServerRpc), body =>
        {
            body.Write(item);
            body.Write(target);
        });

    public void IsPutTo(Vector3 place) => Calls(nameof(ShipMotor.TeleportServerRpc), body =>
        {
            body.Write(place);
            body.Write(Quaternion.Identity);
        });

    public void BeginsAnew() => Calls(nameof(ShipHullHealth.RespawnAtSeaServerRpc), static _ => { });

    public void AsksForSnapshot()
    {
        Snapshot = null;
        Calls(nameof(CaptainProfile.RequestSnapshotServerRpc), static _ => { });
    }

    public void LogsOut()
    {
        Note("logs out");
        Calls(nameof(CaptainProfile.LeaveSeaServerRpc), static body => body.Write(true));
    }

    public void Drops()
    {
        Note("drops out");
        line.Shutdown();
    }

    public void Dispose() => line.Shutdown();

    void Note(string what) => Diary.Add($"{DateTime.UtcNow:HH:mm:ss.f} {what}");

    public void SailsTo(Vector3 place) => Calls(nameof(ShipMotor.SailServerRpc), body => body.Write(place));

    /// What no client would send.
    public void Tries(ServerCall call, int variant, bool isWrong = false) =>
        line.Send(0, Road.Ordered, call.Packet(ship, variant, isWrong));

    public void Says(string message, string text) => line.Messages.ToServer(message, text);

    void Calls(string call, Action<NetWriter> arguments) => line.Send(0, Road.Ordered, ServerCall.Named(call).Packet(ship, arguments));

    void Hear(ReadOnlySpan<byte> packet)
    {
        var reader = new NetReader(packet);
        while (!reader.IsAtEnd)
        {
            var note = (NetWorld.Note)reader.Byte();
            var body = new NetReader(reader.Take(reader.UInt64()));
            var id = body.UInt64();
            if (note == NetWorld.Note.Spawn)
                HearSpawn(id, ref body);
            else if (note == NetWorld.Note.Despawn)
                Sights.Remove(id);
            else if (note == NetWorld.Note.Call && id == ship)
                HearCall(ref body);
        }
    }

    void HearSpawn(ulong id, ref NetReader body)
    {
        _ = body.UInt32();
        var (owner, isPlayer) = (body.UInt64(), body.Bool());
        if (!isPlayer)
            Sights[id] = body.Text()!;
        if (!isPlayer || owner != line.LocalClient)
            return;
        ship = id;
        Note("is at sea");
    }

    void HearCall(ref NetReader body)
    {
        var (type, number) = (body.UInt32(), body.Int32());
        if (
            type != NetConfig.NumberOf(profileType)
            || !profileType.ClientCalls[number].Signature.StartsWith("SnapshotChunk", StringComparison.Ordinal)
        )
            return;
        var (_, index, count) = (body.Int32(), body.Int32(), body.Int32());
        if (index == 0)
            chunks = new byte[count][];
        chunks[index] = body.Span().ToArray();
        if (index == count - 1)
            Snapshot = Json.Read<ProfileData>(chunks.SelectMany(static chunk => chunk!).ToArray());
    }
}
