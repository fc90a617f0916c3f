/*
 * Writes a table of a page's costs into the folder and the log. Measure yields once per frame and
 * makes three passes in order: plain frames with processor time, frames with the steps measured,
 * and uncapped frames with the device skipped. The passes share the switches in Costs, which are
 * set back before the routine ends, and one list of times, which Median empties between them.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;

namespace Harrowdeep.Tools;

/// A page whose frames are measured: what each step costs, and what is left without the graphics device's own work.
abstract class MeasuredPage : GalleryPage
{
    const int Frames = 300,
        Drawn = 12;

    public override bool IsMeasure => true;

    public override IEnumerator<Wait> Measure(string folder)
    {
        var report = new StringBuilder(
            $"{GetType().Name}, {Screen.Width} x {Screen.Height}\n\n| step | ms | of work | triangles | calls |\n|---|---|---|---|---|\n"
        );
        var whole = new List<double>(Frames);
        // Processor time is summed over the threads of the process, so per frame it can exceed the
        // frame's own milliseconds.
        var busy = Environment.CpuUsage.TotalTime;
        for (var frame = 0; frame < Drawn; frame++)
        {
            var began = Stopwatch.GetTimestamp();
            yield return Wait.NextFrame;
            whole.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        }
        var drawn = Median(whole);
        busy = Environment.CpuUsage.TotalTime - busy;
        Costs.IsMeasuring = true;
        for (var frame = 0; frame < 4; frame++)
            yield return Wait.NextFrame;
        var times = Costs.Steps.ToDictionary(static step => step, static _ => (Passed: new List<double>(), Worked: new List<double>()));
        for (var frame = 0; frame < Drawn; frame++)
        {
            yield return Wait.NextFrame;
            foreach (var (step, (passed, worked)) in times)
            {
                passed.Add(step.Milliseconds);
                worked.Add(step.Worked);
            }
        }
        // Times are medians of 12 samples, but triangles and calls are read as they stand after
        // the last frame.
        foreach (var (step, (passed, worked)) in times)
            report.Append(
                CultureInfo.InvariantCulture,
                $"| {step.Name} | {Median(passed):0.0} | {Median(worked):0.0} | {step.Triangles} | {step.Calls} |\n"
            );
        report.Append(CultureInfo.InvariantCulture, $"| all | | | {Costs.Triangles} | {Costs.Calls} |\n");

        (Costs.IsMeasuring, Costs.SkipsDevice) = (false, true);
        var (cap, garbage) = (App.FrameCap, 0L);
        App.FrameCap = 0;
        for (var frame = 0; frame < Frames + 30; frame++)
        {
            // The first 30 frames are left out of both the byte count and the times, so both cover
            // the same 300 frames.
            if (frame == 30)
                garbage = GC.GetAllocatedBytesForCurrentThread();
            var began = Stopwatch.GetTimestamp();
            yield return Wait.NextFrame;
            if (frame >= 30)
                whole.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        }
        garbage = (GC.GetAllocatedBytesForCurrentThread() - garbage) / Frames;
        (Costs.SkipsDevice, App.FrameCap) = (false, cap);
        report.Append(
            CultureInfo.InvariantCulture,
            $"\nA frame: {drawn:0.0} ms ({busy.TotalMilliseconds / Drawn:0} ms of processor time on {Environment.ProcessorCount} cores); without the device's work {Median(whole):0.00} ms (median of {Frames}) and {garbage} bytes of garbage\n"
        );
        File.WriteAllText(Path.Combine(folder, GetType().Name + ".md"), report.ToString());
        Log.Info(report.ToString());
    }

    /// <summary>
    /// Sorts and empties the caller's list, which must hold at least one value. For an even count
    /// it takes the upper middle: index 6 of 12, 150 of 300.
    /// </summary>
    static double Median(List<double> times)
    {
        times.Sort();
        var median = times[times.Count / 2];
        times.Clear();
        return median;
    }
}
