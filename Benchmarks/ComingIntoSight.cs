/*
 * Lets a fleet appear in a single frame, round after round, and keeps the longest frame of each
 * arrival. The middle one of these is held against the limit. A last fleet stays alive and is
 * moved a little each frame for the second measurement, whose result is the exit code unless the
 * arrivals were too slow.
 */
using System.Diagnostics;
using Harrowdeep.Ships;

namespace Harrowdeep.Benchmarks;

/// What a client's frames cost when a whole fleet comes into sight, and from then on. Without the graphics device's own work.
static class ComingIntoSight
{
    const int Fleet = 30,
        Rounds = 40,
        Frames = 60;
    const double Limit = 2; // milliseconds

    [Benchmark("sight", "a client's longest frame while 30 ships come into sight at once, and a frame with all of them under way")]
    static int Run(string[] _)
    {
        App.Install();
        Costs.SkipsDevice = true;
        Shipped.Load();
        var longest = new List<double>();
        for (var round = 0; round < Rounds; round++)
        {
            longest.Add(Arrive(out var ships));
            foreach (var ship in ships)
                ship.Destroy();
            // Nobody times this frame, so work that the removal leaves for it doesn't count in the
            // next arrival.
            Loop.Frame();
        }
        longest.Sort();
        var median = longest[Rounds / 2];
        Console.WriteLine($"The longest frame of an arrival: {median:0.00} ms (limit {Limit})");
        Arrive(out var fleet);
        var underWay = Median.Of(
            "A frame under way",
            () =>
            {
                foreach (var ship in fleet)
                    ship.Position += new Vector3(0, 0, 0.2f);
                Loop.Frame();
            },
            Limit
        );
        return median <= Limit ? underWay : 1;
    }

    static double Arrive(out SceneObject[] ships)
    {
        ships = new SceneObject[Fleet];
        var longest = 0.0;
        for (var frame = 0; frame < Frames; frame++)
        {
            // Taken before the ships are made, so frame 0 holds their creation too; the 59 others
            // show work that comes later.
            var start = Stopwatch.GetTimestamp();
            if (frame == 0)
                for (var i = 0; i < Fleet; i++)
                    ships[i] = NetTemplates.Create(GreyboxShipSpawner.Template, new Vector3(i * 40, 0, 0));
            Loop.Frame();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return longest;
    }
}
