/*
 * Runs the game without frame limits for a given time and files the frame rate, drawing costs and
 * allocations as one line of JSON. Run switches off the named parts, lets the scene settle, then
 * calls Count once a frame; Report works out the figures from what Count gathered. Slow frames
 * also go to a text file of their own. The lists and sums are not cleared, so each measurement
 * needs a new instance.
 */
using System.Globalization;

namespace Harrowdeep.Tools.Probes;

/// Measures frames as fast as the machine makes them, and writes a report. `--perf-off hud,shadows,particles,obj:PREFIX`
/// shows what is won without these.
public sealed class FrameProbe(string map, string folder)
{
    /// <summary>
    /// Seconds: a frame longer than 50 ms, slower than 20 a second, counts as a stall.
    /// </summary>
    const double Stall = 0.05;

    /// <summary>
    /// Room for 4096 frames from the start, so that growing the list does not itself allocate
    /// during a short measurement: at 200 frames a second it lasts about 20 seconds.
    /// </summary>
    readonly List<double> frames = new(4096);
    readonly List<string> stalls = [];
    double triangles,
        calls;

    public IEnumerator<Wait> Run(double seconds)
    {
        // Kept to be put back after the measurement. With either limit on, the figures would show
        // the limit and not the machine.
        var (sync, cap) = (Window.VerticalSync, App.FrameCap);
        (Window.VerticalSync, App.FrameCap) = (false, 0);
        var off = CommandLine.GetExact("--perf-off") ?? "";
        SwitchOff(off);
        yield return Wait.ForReal(1.5);
        // Read only after the wait, so that neither the switching off nor the frames just after it
        // count.
        var (began, garbage, collections) = (Clock.Unscaled, GC.GetTotalAllocatedBytes(), GC.CollectionCount(0));
        while (Clock.Unscaled - began < seconds)
        {
            yield return Wait.NextFrame;
            Count(Clock.Unscaled - began, GC.CollectionCount(0) - collections);
            // Moved on each frame, so that a stall line shows the collections of that frame alone.
            collections = GC.CollectionCount(0);
        }
        // Taken before the report is built, whose own strings would otherwise count as the game's
        // garbage.
        garbage = GC.GetTotalAllocatedBytes() - garbage;
        (Window.VerticalSync, App.FrameCap) = (sync, cap);

        var stamp = $"{Clock.Utc:yyyyMMdd_HHmmss}_fps";
        if (stalls.Count > 0)
            AtomicFile.Write(Path.Combine(folder, $"{stamp}_stalls_{map}.txt"), string.Join('\n', stalls));
        var report = Report(seconds, garbage, off);
        // Tells runs with different parts apart by file name: "hud,obj:Rock" becomes
        // "_off-hud-obj_Rock". The colon must go, as Windows does not allow it in file names.
        var suffix =
            (World.PlanarReflections.AreOn ? "" : "_norefl") + (off.Length == 0 ? "" : "_off-" + off.Replace(',', '-').Replace(':', '_'));
        AtomicFile.Write(Path.Combine(folder, $"{stamp}_{map}{suffix}.json"), report);
        Log.Info($"FPS probe {report}");
    }

    void Count(double at, int collections)
    {
        var time = Clock.UnscaledDelta;
        frames.Add(time);
        triangles += Costs.Triangles / 1000.0;
        calls += Costs.Calls;
        if (time <= Stall)
            return;
        var line = string.Create(
            CultureInfo.InvariantCulture,
            $"t={at:0.00}s frame={Clock.Frame} dt={time * 1000:0}ms gc0+{collections} heap={GC.GetTotalMemory(false) >> 20:0}MB"
        );
        stalls.Add(line);
        Log.Info($"FPS stall {line}");
    }

    string Report(double seconds, long garbage, string off)
    {
        var (count, sum) = (Math.Max(1, frames.Count), Math.Max(0.0001, frames.Sum()));
        // Ascending, so the slowest frames stand at the end. With 250 frames the 1% low reads
        // index 247, the third slowest: if that one took 0.02 s, the figure is 50. The order in
        // time is lost here; the stall lines have kept theirs.
        frames.Sort();
        var line = new ResultLine()
            .Time()
            .Text("map", map)
            .Number("frames", frames.Count)
            .Number("seconds", seconds, "0.0")
            .Number("fps_avg", frames.Count / sum, "0.0")
            .Number("fps_1pct_low", 1 / frames[Math.Min((int)(count * 0.99), count - 1)], "0.0")
            .Number("fps_worst", 1 / frames[^1], "0.0")
            .Flag("reflections", World.PlanarReflections.AreOn)
            .Text("resolution", $"{Screen.Width}x{Screen.Height}")
            .Text("gpu", Window.DeviceName)
            .Number("gc_alloc_kb", garbage / 1024.0 / count, "0.###")
            .Number("draw_calls", calls / count, "0.###")
            .Number("tris_k", triangles / count, "0.###")
            .Number("cameras", Live.All<Camera>().Length)
            .Number("renderers", Active<Renderer>().Count())
            .Number("particle_systems", Active<ParticleSystem>().Count());
        if (off.Length > 0)
            line.Text("off", off);
        // Counts systems by root and name, such as "Ship/Smoke=3", in ordinal order so that two
        // reports can be compared line by line.
        var systems = Active<ParticleSystem>()
            .CountBy(static system => $"{system.Object.Root.Name}/{system.Name}")
            .Select(static kind => $"{kind.Key}={kind.Value}")
            .Order(StringComparer.Ordinal);
        return line.Text("ps", string.Join("; ", systems).Replace("\"", "")).ToString();
    }

    static void SwitchOff(string parts)
    {
        // An empty text splits into one empty part, which matches no branch. The obj branch has to
        // stay last: its inner if would catch an else written after it. Run puts back the sync and
        // the cap, but not what is switched off here.
        foreach (var part in parts.Split(','))
            if (part == "hud")
                foreach (var canvas in Active<Canvas>().Where(static canvas => !canvas.IsInWorld))
                    canvas.Enabled = false;
            else if (part == "shadows")
                Quality.ShadowSize = 0;
            else if (part == "particles")
                foreach (var system in Active<ParticleSystem>())
                    system.Object.Active = false;
            else if (part.StartsWith("obj:", StringComparison.Ordinal))
                foreach (var root in Scenes.Roots.Concat(Scenes.Kept).ToArray())
                    if (root.Name.StartsWith(part[4..], StringComparison.OrdinalIgnoreCase))
                        root.Active = false;
        if (parts.Length > 0)
            Log.Info($"perf-off {parts}");
    }

    /// <summary>
    /// Walks over a copy, so that callers may switch parts off while they go through it.
    /// </summary>
    static IEnumerable<T> Active<T>()
        where T : Component => Live.All<T>().ToArray().Where(static part => part.IsLive);
}
