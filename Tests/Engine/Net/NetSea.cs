/*
 * Runs a server's world and its clients' worlds in one process over a network in memory, with time
 * that moves by hand. The constructor hooks delivery into the loop's receive phase and takes over
 * the process-wide clock; Join, Launch and Leave then change the scene, and Frames steps clock and
 * loop together. Dispose must run, or the next test inherits this clock and this network.
 */
namespace Harrowdeep.Tests;

/// A server and its clients in one process, stepped frame by frame.
sealed class NetSea : IDisposable
{
    public const string Ship = "TestShip";

    readonly IClockSource clockBefore = Clock.Source;
    readonly ManualClock clock = new(new DateTime(2026, 1, 1));
    readonly Dictionary<ulong, NetWorld> clients = [];
    readonly Dictionary<ulong, MemoryLink> links = [];

    public NetSea(bool isHost = false)
    {
        App.Install();
        Clock.Source = clock;
        NetTemplates.Register(Ship, ship =>
        {
            ship.Add<NetPose>();
            ship.Add<TestShip>();
        });
        Network = new MemoryNetwork(isHost);
        Loop.On(Phase.Receive, Network.Deliver);
        Server = new NetWorld(Network.Server);
        NetWorld.Current = Server;
    }

    public MemoryNetwork Network { get; }
    public NetWorld Server { get; }

    public MemoryLink Join(ulong client)
    {
        var link = Network.Connect(client);
        clients[client] = new NetWorld(link);
        return links[client] = link;
    }

    public void Leave(ulong client)
    {
        Network.Disconnect(client);
        clients.Remove(client, out var world);
        world!.Dispose();
    }

    /// <summary>
    /// An owner of 0 means a spawn without a player. The callback runs before the spawn, so what it
    /// sets belongs to the ship's first state.
    /// </summary>
    public TestShip Launch(ulong owner = 0, Vector3 at = default, Action<TestShip>? before = null)
    {
        var ship = NetTemplates.Create(Ship, at).Get<TestShip>()!;
        before?.Invoke(ship);
        if (owner == 0)
            ship.Net.Spawn();
        else
            ship.Net.SpawnAsPlayer(owner);
        return ship;
    }

    public NetWorld World(ulong client) => clients[client];

    /// The ship as a client has it, or null.
    public TestShip? Seen(ulong client, TestShip ship) => clients[client].Find(ship.Net.Id)?.Get<TestShip>();

    public void Frames(int count = 4, double seconds = 1 / 60.0, Action? each = null)
    {
        for (var i = 0; i < count; i++)
        {
            clock.Step(seconds);
            each?.Invoke();
            Loop.Frame();
        }
    }

    public void Dispose()
    {
        foreach (var world in clients.Values)
            world.Dispose();
        Server.Dispose();
        Loop.Off(Phase.Receive, Network.Deliver);
        NetWorld.FloodGuard = null;
        // One last frame runs after the worlds and the delivery are gone, but while the manual
        // clock still stands.
        Frames(1);
        Clock.Source = clockBefore;
    }
}
