using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.UI;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// What the sea's interface adds to a client's frame while the camera glides over a fleet. Without the graphics device's own work.
static class HudFrame
{
    const int Fleet = 40,
        Frames = 600;
    const double Limit = 0.4; // milliseconds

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
            var ship = NetTemplates.Create(GreyboxShipSpawner.Template, new Vector3(i % 8 * 24 - 84, 0, i / 8 * 24));
            if (i == 20)
                MapRuntime.Preview = ship;
        }
        for (var i = 0; i < 2; i++)
            Measure(camera);
        var without = Measure(camera);
        CombatHud.Create();
        ShipNameplates.Create();
        for (var i = 0; i < 2; i++)
            Measure(camera);
        var with = Measure(camera);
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
        return cost <= Limit ? 0 : 1;
    }

    static (double Milliseconds, double Bytes) Measure(Camera camera)
    {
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
