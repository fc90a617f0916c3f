/*
 * Finds what the interface adds to a frame by timing the same camera flight over 40 ships before
 * and after the interface is created. Measure flies the camera and answers the median time and
 * mean garbage of a frame, and the callers subtract one such result from another. Run does this
 * for the whole interface and, if asked, for its single parts. MeasureEvents does it for the event
 * display alone. The answer is 0 only when both the interface and the events keep their limits.
 */
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.UI;
using Harrowdeep.UI.Events;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// What the sea's interface adds to a client's frame while the camera glides over a fleet. Without the graphics device's own work.
static class HudFrame
{
    const int Fleet = 40,
        Frames = 600;
    const double Limit = 0.4; // milliseconds
    const double EventsLimit = 0.03;
    const int Turns = 11;

    [Benchmark(
        "hud",
        "[language] [parts]: what the sea's interface costs a frame with 40 ships in sight and a gliding camera, and its garbage"
    )]
    static int Run(string[] arguments)
    {
        App.Install();
        Costs.SkipsDevice = true;
        Shipped.Load();
        L10n.Set(arguments.Length > 0 ? arguments[0] : "en");
        var camera = new SceneObject("MainCamera").Add<Camera>();
        camera.Object.Rotation = Turn.Along(new Vector3(0, -1, 0.7f));
        for (var i = 0; i < Fleet; i++)
        {
            // Five rows of eight ships, 24 apart: x runs from -84 to 84, z from 0 to 96. Ship 20
            // stands in column 4 of row 2, at (12, 0, 48), and is the one previewed.
            var ship = NetTemplates.Create(GreyboxShipSpawner.Template, new Vector3(i % 8 * 24 - 84, 0, i / 8 * 24));
            if (i == 20)
                MapRuntime.Preview = ship;
        }
        // These two results are thrown away, so that first-time work does not count against the
        // frame without the interface. The same is done again once the interface exists.
        for (var i = 0; i < 2; i++)
            Measure(camera);
        var without = Measure(camera);
        CombatHud.Create();
        ShipNameplates.Create();
        for (var i = 0; i < 2; i++)
            Measure(camera);
        var with = Measure(camera);
        // Only the presence of a second argument counts, not its text. The list of parts is fixed
        // before the first is switched off, and each is switched on again after its turn, so every
        // figure is one part's absence against the full interface.
        if (arguments.Length > 1)
            foreach (
                var part in Live.All<Canvas>()
                    .ToArray()
                    .SelectMany(static canvas => canvas.Object.Children)
                    .Where(static part => part.Active && !part.Name.StartsWith("Plate_"))
                    .ToArray()
            )
            {
                part.Active = false;
                var less = Measure(camera);
                part.Active = true;
                Console.WriteLine($"  {part.Name}: {with.Milliseconds - less.Milliseconds:0.000} ms, {with.Bytes - less.Bytes:0} bytes");
            }
        var cost = with.Milliseconds - without.Milliseconds;
        Console.WriteLine($"The interface: {cost:0.000} ms a frame (limit {Limit}), {with.Bytes - without.Bytes:0} bytes of garbage");
        // The events are measured only if the interface kept its own limit; otherwise their line
        // is not printed.
        return cost <= Limit && MeasureEvents(camera) ? 0 : 1;
    }

    /// Three cards, and the banner for as long as it is measured.
    static bool MeasureEvents(Camera camera)
    {
        var hud = EventHud.Create()!.Object;
        foreach (var run in (string[])["wasp_swarm", "gilded_convoy", "raider_armada"])
            EventHud.Hear(
                new()
                {
                    kind = "progress",
                    objective = "sink_all",
                    eventId = run,
                    instanceId = run,
                    name = run,
                    zone = "1-1",
                    state = "Active",
                    secondsLeft = 3000,
                    total = 12,
                }
            );
        EventHud.Hear(new() { kind = "restart", secondsLeft = 3000 });
        Measure(camera);
        // So little that the ships' own ups and downs would hide it: with and without them by turns.
        var (costs, garbage) = (new List<double>(), new List<double>());
        // Each turn subtracts two neighbouring measurements, so a slow drift of the machine
        // touches both alike. Of the 11 sorted differences, index 5 has five on either side, and a
        // single disturbed turn cannot move it far.
        for (var i = 0; i < Turns; i++)
        {
            var with = Measure(camera);
            hud.Active = false;
            var without = Measure(camera);
            hud.Active = true;
            costs.Add(with.Milliseconds - without.Milliseconds);
            garbage.Add(with.Bytes - without.Bytes);
        }
        costs.Sort();
        garbage.Sort();
        var cost = costs[Turns / 2];
        Console.WriteLine($"The events: {cost:0.000} ms a frame (limit {EventsLimit}), {garbage[Turns / 2]:0} bytes of garbage");
        return cost <= EventsLimit;
    }

    static (double Milliseconds, double Bytes) Measure(Camera camera)
    {
        // Starts at 0 in each measurement, so all of them fly the same path. The camera moves 0.2
        // a frame and jumps back at 40, about every 200 frames, which makes three passes in 600.
        var frame = 0;
        return Median.Take(
            () =>
            {
                camera.Object.Position = new Vector3(0.2f * frame++ % 40, 90, -60);
                Loop.Frame();
            },
            Frames
        );
    }
}
