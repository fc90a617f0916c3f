using System.Diagnostics;
using System.Numerics;
using Harrowdeep.Net;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// A whole sea server under its full load: the joined sea, 64 captains with clients of their own and 250 more hulls, all under way.
static class CrowdedSea
{
    const int Captains = 64, Others = 250, Seconds = 15;

    [Benchmark("sea", "the sea server with 64 captains and 250 more ships under way: frames a second, use of one core")]
    static int Run(string[] _)
    {
        GreyboxShipSpawner.Register();      // both sides must know the same kinds of ships
        using var server = new Spawned("sea-server");
        var port = int.Parse(server.Wait("port ", 60)[5..]);
        using var crew = new Crew();
        var down = 0L;
        for (var i = 0; i < Captains; i++) crew.Send(port, "plain").Received += (_, _, packet) => down += packet.Length;
        crew.Until(() => crew.Clients.All(c => c.IsConnected), 30, "joining");
        (down, var watch) = (0, Stopwatch.StartNew());
        while (watch.Elapsed.TotalSeconds < Seconds)
        {
            crew.Step();
            Thread.Sleep(4);
        }
        Console.WriteLine($"{down / 1024.0 / Captains / Seconds:F1} KB/s a client");
        Console.WriteLine(server.Last("figures"));
        return 0;
    }

    [Benchmark("sea-server", "the server process that \"sea\" starts")]
    static int Serve(string[] _)
    {
        App.Headless = true;
        return App.Run(() =>
        {
            var bundle = Bundle.Open(Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "..", "out", "game", "Data", "hot", "res"));
            GameRes.Use(bundle);
            GreyboxShipSpawner.Register();
            Scenes.Register("Sea", static () =>
            {
                foreach (var region in SeaWorld.Regions) MapContent.Place(region.def, region.def.id, region.offset);
                new SceneObject("Fleet").Add<Fleet>();
            });
            Scenes.Load("Sea");
        });
    }

    /// Sails every ship to one place after another, and tells how the server keeps up.
    sealed class Fleet : Component
    {
        const double OrderEvery = 12;

        readonly List<ShipMotor> ships = [];
        readonly Dice dice = new(3);
        readonly double[] passes = new double[600];
        double nextFigures = 1, lastCpu, lastAt;
        long lastFrame;

        protected override void OnStart()
        {
            ShipNavGrid.EnsureBuilt(720);
            ShipInterestManager.Install(Object);
            var session = NetSession.Current;
            session.StartServer(0, "127.0.0.1");
            for (var i = 0; i < Others; i++) Launch(0);
            session.Connected += Launch;
            Loop.On(Phase.End, Measure, 900);
            Console.WriteLine($"port {session.Port}");
        }

        void Launch(ulong client)
        {
            var ship = NetTemplates.Create(GreyboxShipSpawner.Template, OpenWater(), Quaternion.Identity);
            var net = ship.Get<NetObject>()!;
            if (client == 0) net.Spawn();
            else net.SpawnAsPlayer(client);
            ships.Add(ship.Get<ShipMotor>()!);
        }

        Vector3 OpenWater()
        {
            while (true)
            {
                var region = SeaWorld.Regions[dice.Range(0, 3)];
                var place = region.offset + new Vector3(dice.Range(-560f, 560), 0, dice.Range(-560f, 560));
                if (!ShipNavGrid.Blocked(place)) return place;
            }
        }

        protected override void OnUpdate()
        {
            foreach (var ship in ships)
                if (!ship.Sailing || dice.Chance(Clock.Delta / OrderEvery)) ship.SailTo(OpenWater());
            var start = Stopwatch.GetTimestamp();
            ShipInterestManager.Instance!.Pass();
            passes[Clock.Frame % passes.Length] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        void Measure()
        {
            if (Clock.Real < nextFigures) return;
            nextFigures = Clock.Real + 1;
            var cpu = Process.GetCurrentProcess().TotalProcessorTime.TotalSeconds;
            Console.WriteLine($"figures ships={ships.Count} fps={(Clock.Frame - lastFrame) / (Clock.Real - lastAt):F0}"
                + $" cpu={(cpu - lastCpu) / (Clock.Real - lastAt) * 100:F0}% interest={Middle(passes):F2} ms a pass (made every frame here)");
            (lastFrame, lastAt, lastCpu) = (Clock.Frame, Clock.Real, cpu);
        }

        static double Middle(double[] times) => times.Order().ElementAt(times.Length / 2);
    }
}
