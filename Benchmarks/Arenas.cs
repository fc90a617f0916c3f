using System.Diagnostics;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// What it costs the sea server when a captain's arena gets its islands, and when they go again.
static class Arenas
{
    const int Runs = 60;
    const double Limit = 10;        // milliseconds, in any frame

    [Benchmark("arenas", "a sea server's frames in which a bonus map opens or closes, the first of each included")]
    static int Run(string[] _)
    {
        using var sea = JoinedSea.Load();
        ShipNavGrid.EnsureBuilt(720);
        var longest = 0.0;
        foreach (var bonus in BonusMaps.All)
        {
            var map = BonusMaps.MapOf(bonus);
            var opening = new double[Runs];
            var closing = new double[Runs];
            for (var i = 0; i < Runs; i++)
            {
                var slot = i % SeaWorld.Arenas.Count;
                opening[i] = Frame(() => BonusInstances.Open(slot, map));
                closing[i] = Frame(() => BonusInstances.Close(slot));
            }
            Tell($"{bonus.Name} opens", opening);
            Tell($"{bonus.Name} closes", closing);
            longest = Math.Max(longest, Math.Max(opening.Max(), closing.Max()));
        }
        Console.WriteLine($"Longest frame {longest:0.0} ms (limit {Limit})");
        return longest <= Limit ? 0 : 1;
    }

    static double Frame(Action work)
    {
        var start = Stopwatch.GetTimestamp();
        work();
        Loop.Frame();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static void Tell(string what, double[] frames) =>
        Console.WriteLine($"{what}: first {frames[0]:0.0} ms, median {frames.Order().ElementAt(Runs / 2):0.0} ms, longest {frames.Max():0.0} ms");
}
