/*
 * Times how much a frame grows when the tavern or the cauldron window opens in it, and while the
 * window stays open. Run sets up a camera and a previewed ship without starting a server, creates
 * both windows and lets frames pass before it measures. It then gives each window's open and close
 * actions to Measure, which compares medians over repeated rounds. The dearer of the two openings
 * decides the answer: 0 within the limit, 1 above it.
 */
using System.Diagnostics;
using System.Reflection;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Ships;
using Harrowdeep.UI;
using Harrowdeep.UI.Harbour;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// What a window of the harbour costs the frame in which it opens, and those in which it is open. Without the graphics device's own work.
static class HarbourWindows
{
    const int Times = 60;
    const double Limit = 3; // milliseconds

    [Benchmark("harbour", "[language]: what tavern and cauldron cost when they open, while they are open, and their garbage")]
    static int Run(string[] arguments)
    {
        App.Install();
        Costs.SkipsDevice = true;
        Shipped.Load();
        L10n.Set(arguments.Length > 0 ? arguments[0] : "en");
        new SceneObject("MainCamera").Add<Camera>();
        var ship = NetTemplates.Create(GreyboxShipSpawner.Template, TavernCatalog.BerthPos);
        MapRuntime.Preview = ship;
        // Nobody is signed in here.
        typeof(CaptainProfile)
            .GetProperty(nameof(CaptainProfile.Local), BindingFlags.Public | BindingFlags.Static)!
            .SetValue(null, ship.Get<CaptainProfile>());
        var tavern = TavernUi.Create()!;
        CauldronWindow.Ensure();
        for (var i = 0; i < Times; i++)
            Loop.Frame();
        Thread.Sleep(2000); // whoever goes ashore has been at sea for a while, and the pictures are unpacked
        var tavernCost = Measure("The tavern", tavern.Enter, tavern.Leave);
        var cauldronCost = Measure("The cauldron", CauldronWindow.Open, static () => CauldronWindow.Instance!.Hide());
        return Math.Max(tavernCost, cauldronCost) <= Limit ? 0 : 1;
    }

    static double Measure(string name, Action open, Action close)
    {
        var (usual, opening, later) = (new double[Times], new double[Times], new double[Times]);
        var bytes = 0L;
        for (var i = 0; i < Times; i++)
        {
            // A round times three frames in fixed order: closed, opening, open. The close at its
            // end runs outside the timings and readies the next round's closed frame.
            usual[i] = Time(Loop.Frame);
            opening[i] = Time(() =>
            {
                open();
                Loop.Frame();
            });
            var before = GC.GetAllocatedBytesForCurrentThread();
            later[i] = Time(Loop.Frame);
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            close();
        }
        // Read before the sort, which moves the shortest time to index 0 and loses the order of
        // the rounds.
        var first = opening[0];
        foreach (var times in new[] { usual, opening, later })
            Array.Sort(times);
        // With 60 rounds, index 30 is the upper of the two middle values. An opening of 2.5 ms
        // against a usual 0.5 costs 2.0, within the limit of 3.
        var cost = opening[Times / 2] - usual[Times / 2];
        Console.WriteLine(
            $"{name}: opens in {cost:0.00} ms (limit {Limit}; the first time {first:0.0}), then {later[Times / 2] - usual[Times / 2]:0.00} ms and {bytes / Times} bytes a frame"
        );
        return cost;
    }

    static double Time(Action run)
    {
        var start = Stopwatch.GetTimestamp();
        run();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
