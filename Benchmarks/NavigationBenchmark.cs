using System.Diagnostics;
using System.Numerics;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// The joined sea's grid of land and water: building it, and finding ways across all of it.
static class NavigationBenchmark
{
    const int Searches = 400;

    [Benchmark("navigation", "the joined sea's grid and searches across it")]
    static int Run(string[] arguments)
    {
        App.Headless = true;
        App.Install();
        using var bundle = Bundle.Open(Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "..", "out", "game", "Data", "hot", "res"));
        GameRes.Use(bundle);
        Scenes.Register("Sea", static () => { foreach (var region in SeaWorld.Regions) MapContent.Place(region.def, region.def.id, region.offset); });
        Scenes.Load("Sea");
        Loop.Frame();

        var clock = Stopwatch.StartNew();
        ShipNavGrid.EnsureBuilt(720);
        Console.WriteLine($"Grid built in {clock.Elapsed.TotalMilliseconds:0} ms");

        Search(7);      // arrays grow once
        var (times, garbage) = Search(7);
        Console.WriteLine($"Across the sea: median {times[Searches / 2]:0.00} ms, longest {times[^1]:0.00} ms, {garbage} bytes of garbage a search");
        return 0;
    }

    static (double[] Times, long Garbage) Search(ulong seed)
    {
        var dice = new Dice(seed);
        var path = new List<Vector3>(64);
        var times = new double[Searches];
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Searches; i++)
        {
            var from = new Vector3(dice.Range(-500f, 500), 0, dice.Range(-500f, 500));
            var to = new Vector3(dice.Range(3200f, 4000), 0, dice.Range(-500f, 500));
            var start = Stopwatch.GetTimestamp();
            ShipNavGrid.FindPath(from, to, path);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        var garbage = (GC.GetAllocatedBytesForCurrentThread() - before) / Searches;
        Array.Sort(times);
        return (times, garbage);
    }
}
