using System.Diagnostics;

namespace Harrowdeep.Engine;

/// What a frame costs, step by step. Measuring waits for the device after every step, so it is off unless asked for.
public static class Costs
{
    public sealed class Step(string name)
    {
        public string Name { get; } = name;
        public double Milliseconds { get; internal set; }

        /// Of processor time, all cores together: where processors draw, it tells more than the clock on a busy machine.
        public double Worked { get; internal set; }
        public int Triangles { get; internal set; }
        public int Calls { get; internal set; }
    }

    static readonly List<Step> steps = [];
    static long since;
    static TimeSpan worked;
    static int triangles,
        calls;

    public static bool IsMeasuring { get; set; }

    /// Does everything but the device's own work, to see what is left for a fast graphics card's processor.
    public static bool SkipsDevice { get; set; }

    /// The steps of the last frame.
    public static IReadOnlyList<Step> Steps => steps;

    public static int Triangles { get; private set; }
    public static int Calls { get; private set; }

    /// Meshes, textures and targets that the graphics device holds now.
    public static int DeviceCopies => Device.CopyCount;

    internal static void Count(int more, int newCalls = 1)
    {
        triangles += more;
        calls += newCalls;
    }

    internal static void Begin()
    {
        (Triangles, Calls) = (0, 0);
        foreach (var step in steps)
        {
            step.Milliseconds = 0;
            step.Worked = 0;
            step.Triangles = 0;
            step.Calls = 0;
        }
        Look();
    }

    /// Ends a step; equal names of one frame add up.
    internal static void Mark(string name)
    {
        Triangles += triangles;
        Calls += calls;
        if (IsMeasuring)
        {
            if (!SkipsDevice)
                Device.Gl.Finish();
            var step = Find(name);
            step.Milliseconds += Stopwatch.GetElapsedTime(since).TotalMilliseconds;
            step.Worked += (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds;
            step.Triangles += triangles;
            step.Calls += calls;
            Look();
        }
        (triangles, calls) = (0, 0);
    }

    static void Look()
    {
        since = Stopwatch.GetTimestamp();
        if (IsMeasuring)
            worked = Environment.CpuUsage.TotalTime;
    }

    static Step Find(string name)
    {
        foreach (var step in steps)
            if (step.Name == name)
                return step;
        steps.Add(new Step(name));
        return steps[^1];
    }
}
