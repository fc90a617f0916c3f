/*
 * Times the navigation grid of the whole sea in three ways: building it, stamping one arena anew,
 * and finding paths. Run loads the sea first, since the grid is made from its islands, and stops
 * with 1 if the stamping breaks its limit. The searches are only reported and have no limit.
 */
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
        using var sea = JoinedSea.Load();
        var clock = Stopwatch.StartNew();
        ShipNavGrid.EnsureBuilt(720);
        Console.WriteLine($"Grid built in {clock.Elapsed.TotalMilliseconds:0} ms");

        if (Restamp() != 0)
            return 1;
        Search("Warming up", 3600); // arrays grow once
        Search("Within a region", 0);
        Search("Across the sea", 3600);
        return 0;
    }

    /// A bonus map's island comes up in the first arena, and goes again.
    static int Restamp()
    {
        var arena = SeaWorld.Arenas[0].offset;
        var isle = MapContent.Place(SeaWorld.Regions[0].def, "Arena", arena)!;
        return Median.Of(
            "One arena stamped anew",
            () =>
            {
                // Each run switches the island, so land and open water are stamped by turns. The
                // 800 runs, warm-up included, are an even number and leave it as it was.
                isle.Active = !isle.Active;
                ShipNavGrid.Restamp(arena.X - MapGrid.Half, arena.Z - MapGrid.Half, 2 * MapGrid.Half, 2 * MapGrid.Half);
            },
            2
        );
    }

    static void Search(string what, float away)
    {
        // A new Dice(7) for each pass, drawn from in the same order, keeps the passes comparable.
        var dice = new Dice(7);
        var path = new List<Vector3>(64);
        var times = new double[Searches];
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Searches; i++)
        {
            var from = new Vector3(dice.Range(-500f, 500), 0, dice.Range(-500f, 500));
            // With 3600 away, x lies between 3100 and 4100, at least 2600 from any start.
            var to = new Vector3(away + dice.Range(-500f, 500), 0, dice.Range(-500f, 500));
            var start = Stopwatch.GetTimestamp();
            ShipNavGrid.FindPath(from, to, path);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        // Whole-number division: 399 bytes over 400 searches print as 0.
        var garbage = (GC.GetAllocatedBytesForCurrentThread() - before) / Searches;
        Array.Sort(times);
        Console.WriteLine($"{what}: median {times[Searches / 2]:0.00} ms, longest {times[^1]:0.00} ms, {garbage} bytes a search");
    }
}
