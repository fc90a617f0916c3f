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
        Seconds = 15,
        Leaving = 11;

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
        crew.Dispose();
        Thread.Sleep(TimeSpan.FromSeconds(Leaving));
        Console.WriteLine($"all left at once: {server.Last("figures")}");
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
}
