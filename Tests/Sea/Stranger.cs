using System.Globalization;
using System.Numerics;
using System.Text;
using Harrowdeep.Ships;
using Harrowdeep.Tests.Game;

namespace Harrowdeep.Tests.Sea;

/// A captain with a valid session but no client: what he sends to a real sea server is written by hand. Somebody must step him.
sealed class Stranger : IDisposable
{
    static readonly ServerCall sail = Array.Find(ServerCall.All, static call =>
        call.Name.EndsWith(nameof(ShipMotor.SailServerRpc), StringComparison.Ordinal)
    )!;

    readonly NetSession line = new();
    ulong ship;

    public Stranger(Waters waters, string name)
    {
        _ = waters.Captain(name);
        var hash = waters.Sea.Log.Split("configHash=")[1][..16];
        line.ConfigHash = ulong.Parse(hash, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        line.Received += Hear;
        Assert.True(line.StartClient("127.0.0.1", waters.SeaPort, Encoding.UTF8.GetBytes(waters.TokenOf(name))));
    }

    public bool IsAtSea => line.IsConnected && ship != 0;

    /// Why he was sent away.
    public string Farewell => line.DisconnectReason;

    /// Packets of the ships around him; a server in good health sends them thirty times a second.
    public int Poses { get; private set; }

    public void Sends(ServerCall call, int variant, bool isWrong = false) =>
        line.Send(0, Road.Ordered, call.Packet(ship, variant, isWrong));

    public void Sails(Vector3 to) => line.Send(0, Road.Ordered, sail.Packet(ship, writer => writer.Write(to)));

    public void Says(string message, string text) => line.Messages.ToServer(message, text);

    public void Step()
    {
        line.Receive();
        line.SendOut();
    }

    public void Dispose()
    {
        line.Shutdown();
        for (var i = 0; i < 100 && line.IsListening; i++, Thread.Sleep(10))
            Step();
    }

    /// All that matters of the sea is which ship he got.
    void Hear(ulong from, Road road, ReadOnlySpan<byte> packet)
    {
        if (road == Road.Newest)
            Poses++;
        if (road != Road.Ordered)
            return;
        var reader = new NetReader(packet);
        while (!reader.IsAtEnd)
        {
            var note = (NetWorld.Note)reader.Byte();
            var body = new NetReader(reader.Take(reader.UInt64()));
            if (note != NetWorld.Note.Spawn)
                continue;
            var (id, _, owner, isPlayer) = (body.UInt64(), body.UInt32(), body.UInt64(), body.Bool());
            if (isPlayer && owner == line.LocalClient)
                ship = id;
        }
    }
}
