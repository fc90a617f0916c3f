/*
 * Fills the joined sea with 1,000 ships and measures 600 frames against a limit of 2 ms, each
 * moving a manual clock on by 1/60 second.
 */
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// What the ships alone cost the sea server: no captains, no network, no waiting for real time.
static class Underway
{
    const int Ships = 1000;
    const float Frame = 1 / 60f;
    const double LimitMs = 2;

    [Benchmark("underway", "one frame of the sea server with 1,000 ships under way")]
    static int Run(string[] _)
    {
        using var sea = JoinedSea.Load();
        ShipNavGrid.EnsureBuilt(720);
        var clock = new ManualClock(new DateTime(2026, 1, 1));
        Clock.Source = clock;
        var dice = new Dice(3);
        var ships = new ShipMotor[Ships];
        for (var i = 0; i < Ships; i++)
            ships[i] = NetTemplates.Create(GreyboxShipSpawner.Template, OpenWater.Anywhere(dice), Quaternion.Identity).Get<ShipMotor>()!;
        // One frame runs unmeasured, so what new ships do only once stays out of the median.
        Loop.Frame();
        return Median.Of("Frame", Step, LimitMs, runs: 600);

        void Step()
        {
            // Idle ships get a new goal, or the load would dwindle from run to run.
            foreach (var ship in ships)
                if (!ship.Sailing)
                    ship.SailTo(OpenWater.Anywhere(dice));
            clock.Step(Frame);
            Loop.Frame();
        }
    }
}
