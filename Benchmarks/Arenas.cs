using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// What it costs the sea server when a captain's arena gets its islands, and when they go again.
static class Arenas
{
    const int Runs = 60;
    const double Limit = 10; // milliseconds

    [Benchmark("arenas", "a sea server's frames in which a bonus map opens or closes, the first of each included")]
    static int Run(string[] _)
    {
        using var sea = JoinedSea.Load();
        ShipNavGrid.EnsureBuilt(720);
        BonusInstances.Prepare();
        Thread.Sleep(500); // the optimising compiler works in the background
        var good = true;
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
            good &= Tell($"{bonus.Name} opens", opening) & Tell($"{bonus.Name} closes", closing);
        }
        return good ? 0 : 1;
    }

    /// The processor's own work: others on this machine may make a frame wait.
    static double Frame(Action work)
    {
        var before = Environment.CpuUsage.TotalTime;
        work();
        Loop.Frame();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds;
    }

    /// The compiler's late work falls into some frames here, not into those of a server that has run for a while: one in twenty may be longer.
    static bool Tell(string what, double[] frames)
    {
        var (first, sorted) = (frames[0], frames.Order().ToArray());
        var most = sorted[Runs * 19 / 20];
        Console.WriteLine(
            $"{what}: first {first:0.0} ms, median {sorted[Runs / 2]:0.0} ms, 19 of 20 under {most:0.0} ms (limit {Limit}), longest {sorted[^1]:0.0} ms"
        );
        return Math.Max(first, most) <= Limit;
    }
}
