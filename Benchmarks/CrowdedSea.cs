using System.Diagnostics;
using System.Numerics;
using Harrowdeep.Net;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// A whole sea server under its full load: the joined sea, captains with clients of their own and more hulls, all under way.
static class CrowdedSea
{
    /// A server compiles its busiest code anew in its first half minute, which takes as much of a core as the sea itself.
    const int WarmUp = 25,
        Seconds = 15;

    [Benchmark("sea", "[captains] [ships]: the sea server with 64 captains and 250 more ships under way: frames a second, use of one core")]
    static int Run(string[] arguments)
    {
        var captains = NetBenchmarks.Number(arguments, 0, 64);
        var others = NetBenchmarks.Number(arguments, 1, 250);
        GreyboxShipSpawner.Register(); // both sides must know the same kinds of ships
        using var server = new Spawned("sea-server", others.ToString());
        var port = int.Parse(server.Wait("port ", 60)[5..]);
        using var crew = new Crew();
        var down = new long[2];
        for (var i = 0; i < captains; i++)
            crew.Send(port, "plain").Received += (_, road, packet) => down[road == Road.Newest ? 0 : 1] += packet.Length;
        crew.Until(() => crew.Clients.All(c => c.IsConnected), 120, "joining");
        Sail(WarmUp);
        Array.Clear(down);
        Sail(Seconds);
        var (poses, rest) = (Rate(down[0]), Rate(down[1]));
        Console.WriteLine($"{poses + rest:F1} KB/s a client, {poses:F1} of it poses");
        Console.WriteLine(server.Last("figures"));
        return 0;

        void Sail(int seconds)
        {
            for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; Thread.Sleep(4))
                crew.Step();
        }

        double Rate(long bytes) => bytes / 1024.0 / captains / Seconds;
    }

    [Benchmark("sea-server", "ships: the server process that \"sea\" starts")]
    static int Serve(string[] arguments)
    {
        App.Headless = true;
        return App.Run(() =>
        {
            var bundle = Shipped.Load();
            Scenes.Register("Sea", () =>
            {
                foreach (var region in SeaWorld.Regions)
                    MapContent.Place(region.def, region.def.id, region.offset);
                new SceneObject("Fleet").Add<Fleet>().Others = int.Parse(arguments[0]);
            });
            Scenes.Load("Sea");
        });
    }

    /// Sails every ship to one place after another, and tells how the server keeps up.
    sealed class Fleet : Component
    {
        const double OrderEvery = 12,
            FiguresEvery = 10;

        readonly List<ShipMotor> ships = [];
        readonly Dice dice = new(3);
        double nextFigures = FiguresEvery,
            lastCpu,
            lastAt;
        long lastFrame;

        public int Others { get; set; }

        protected override void OnStart()
        {
            ShipNavGrid.EnsureBuilt(720);
            ShipInterestManager.Install(Object);
            var session = NetSession.Current;
            session.StartServer(0, "127.0.0.1");
            for (var i = 0; i < Others; i++)
                Launch(0);
            session.Connected += Launch;
            Loop.On(Phase.End, Measure, 900);
            Console.WriteLine($"port {session.Port}");
        }

        void Launch(ulong client)
        {
            var ship = NetTemplates.Create(GreyboxShipSpawner.Template, OpenWater(), Quaternion.Identity);
            var net = ship.Get<NetObject>()!;
            if (client == 0)
                net.Spawn();
            else
                net.SpawnAsPlayer(client);
            ships.Add(ship.Get<ShipMotor>()!);
        }

        Vector3 OpenWater()
        {
            while (true)
            {
                var region = SeaWorld.Regions[dice.Range(0, 3)];
                var place = region.offset + new Vector3(dice.Range(-560f, 560), 0, dice.Range(-560f, 560));
                if (!ShipNavGrid.Blocked(place))
                    return place;
            }
        }

        protected override void OnUpdate()
        {
            foreach (var ship in ships)
                if (!ship.Sailing || dice.Chance(Clock.Delta / OrderEvery))
                    ship.SailTo(OpenWater());
        }

        void Measure()
        {
            if (Clock.Real < nextFigures)
                return;
            nextFigures = Clock.Real + FiguresEvery;
            var cpu = Process.GetCurrentProcess().TotalProcessorTime.TotalSeconds;
            Console.WriteLine(
                $"figures ships={ships.Count} fps={(Clock.Frame - lastFrame) / (Clock.Real - lastAt):F0}"
                    + $" cpu={(cpu - lastCpu) / (Clock.Real - lastAt) * 100:F0}%"
            );
            (lastFrame, lastAt, lastCpu) = (Clock.Frame, Clock.Real, cpu);
        }
    }
}
