/*
 * Times the drawing of each ledger page by showing it again before every frame, and compares that
 * with frames in which the page is left alone. Run remembers an admin's record, measures frames
 * without a ledger, then creates the ledger and goes through its tabs. Measure does the timing for
 * all three cases and differs only in the change it is given. The costliest redraw decides the
 * answer.
 */
using System.Diagnostics;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Tools;
using Harrowdeep.UI;
using Harrowdeep.UI.Ledger;

namespace Harrowdeep.Benchmarks;

/// What the captain's ledger costs the frame in which a page is drawn anew, and one at rest. Without the graphics device's own work.
static class LedgerPages
{
    const int Times = 200;
    const double Limit = 3,
        RestLimit = 0.1; // milliseconds

    [Benchmark(
        "ledger",
        "[language] [page]: what it costs to draw each page of an admin's ledger anew, what it costs at rest, and its garbage"
    )]
    static int Run(string[] arguments)
    {
        App.Install();
        Costs.SkipsDevice = true;
        Shipped.Load();
        L10n.Set(arguments.Length > 0 ? arguments[0] : "el");
        new SceneObject("MainCamera").Add<Camera>();
        var record = RichCaptain.Make();
        record.isAdmin = true;
        CaptainProfile.Remember(record);
        // Has to come before the ledger is created: it is the bare frame that is subtracted from
        // the page at rest.
        var empty = Measure(static () => { });
        var ledger = new SceneObject("CaptainsLedger").Add<CaptainsLedgerWindow>();
        var worst = 0.0;
        foreach (var tab in Enum.GetValues<CaptainsLedgerWindow.Tab>())
        {
            if (arguments.Length > 1 && !$"{tab}".Equals(arguments[1], StringComparison.OrdinalIgnoreCase))
                continue;
            ledger.DebugShopView((int)CaptainsLedgerWindow.ShopView.Items);
            ledger.DebugShow(tab, record);
            // Sixty untimed frames let the page settle, so that its first showing does not weigh
            // on the figures.
            for (var i = 0; i < 60; i++)
                Loop.Frame();
            // Redraws are measured first, then rest. With 2.40 ms anew, 0.75 at rest and 0.70
            // empty, a redraw costs 1.65 and resting 0.05.
            var (anew, rest) = (Measure(() => ledger.DebugShow(tab, record)), Measure(static () => { }));
            var cost = anew.Milliseconds - rest.Milliseconds;
            Console.WriteLine(
                $"{tab, -10} anew {cost:0.00} ms (limit {Limit}), {anew.Bytes / 1024:0} KB; at rest {rest.Milliseconds - empty.Milliseconds:0.000} ms (limit {RestLimit}), {rest.Bytes:0} bytes"
            );
            worst = Math.Max(worst, cost);
        }
        return worst <= Limit ? 0 : 1;
    }

    static (double Milliseconds, double Bytes) Measure(Action change)
    {
        var times = new double[Times];
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Times; i++)
        {
            var start = Stopwatch.GetTimestamp();
            change();
            Loop.Frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        // Bytes are a mean over all 200 frames, while the time is a median, so a rare large
        // allocation shows in the bytes only.
        var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Times;
        Array.Sort(times);
        return (times[Times / 2], bytes);
    }
}
