namespace Harrowdeep.Tests;

/// Shared objects over real sockets and a bad line: 5 % loss, 80 ms delay, 20 ms jitter.
[Collection("Engine")]
public sealed class NetSocketsTests
{
    const int Calls = 200;

    [Fact]
    public void On_a_bad_line_nothing_reliable_is_lost_or_out_of_order_and_ships_sail_smoothly()
    {
        App.Install();
        NetTemplates.Register(NetSea.Ship, ship =>
        {
            ship.Add<NetPose>();
            ship.Add<TestShip>();
        });
        using var peers = new Peers();
        using var relay = new Relay(peers.Server.Port)
        {
            Loss = 0.05f,
            DelayMs = 80,
            JitterMs = 20,
        };
        using var world = new NetWorld(peers.Server);
        var near = peers.Client(port: relay.Port);
        NetWorld.Current = world;
        using var nearWorld = new NetWorld(near);
        peers.Until(() => near.IsConnected);

        var ship = NetTemplates.Create(NetSea.Ship).Get<TestShip>()!;
        ship.Net.SpawnAsPlayer(near.LocalClient);
        var speeds = new List<float>();
        TestShip? seen = null;
        var last = Vector3.Zero;
        var (sent, asked) = (0, 0);
        for (var frame = 0; frame < 600; frame++)
        {
            near.Receive();
            peers.Server.Receive();
            Loop.Frame();
            ship.Position += new Vector3(6, 0, 1) * Clock.Delta;
            if (frame > 120 && sent < Calls)
            {
                ship.Hull = sent;
                ship.VolleyClientRpc((ulong)sent++, 0, 0, null);
                seen!.FireServerRpc((ulong)asked++, 0);
            }
            seen = nearWorld.Find(ship.Net.Id)?.Get<TestShip>();
            if (frame > 240 && seen)
                speeds.Add(Vector3.Distance(last, seen.Position) / Clock.Delta);
            if (seen)
                last = seen.Position;
            near.SendOut();
            peers.Server.SendOut();
            Thread.Sleep(15);
        }

        var volleys = seen!.Diary.Where(line => line.StartsWith("volley")).ToArray();
        // Values of a tick go before its calls: the hull is the one of the call or a later one.
        Assert.Equal(Enumerable.Range(0, Calls), volleys.Select(line => int.Parse(line.Split(' ')[1])));
        Assert.All(volleys, line => Assert.InRange(int.Parse(line.Split(' ')[^1]) - int.Parse(line.Split(' ')[1]), 0, 3));
        var shots = ship.Diary.Where(line => line.StartsWith("fire"));
        Assert.Equal(Enumerable.Range(0, Calls).Select(i => $"fire by {near.LocalClient} at {i} 0"), shots);
        speeds.Sort();
        var median = speeds[speeds.Count / 2];
        // This runs in real time: a busy machine spoils some frames. A ship that jumps from message to message stands still in most.
        var few = speeds.Count / 10;
        Assert.InRange(speeds[few], median / 3, median);
        Assert.InRange(speeds[^few], median, median * 3);
    }
}
