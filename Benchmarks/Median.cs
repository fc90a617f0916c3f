using System.Diagnostics;

namespace Harrowdeep.Benchmarks;

/// Times a piece of work often enough that the figure means something.
static class Median
{
    /// Prints the median in milliseconds and the bytes of garbage for each run; answers 0 when the limit is kept.
    public static int Of(string what, Action work, double limitMs, int runs = 400, int warmUp = 200)
    {
        for (var i = 0; i < warmUp; i++)
            work();
        Thread.Sleep(300); // the optimising compiler works in the background
        for (var i = 0; i < warmUp; i++)
            work();
        var (median, garbage) = Take(work, runs);
        Console.WriteLine($"{what}: {median:0.000} ms (limit {limitMs}), {garbage:0} bytes");
        return median <= limitMs ? 0 : 1;
    }

    /// One measurement, of work that is warm already.
    public static (double Milliseconds, double Bytes) Take(Action work, int runs)
    {
        var times = new double[runs];
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < runs; i++)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
        Array.Sort(times);
        return (times[runs / 2], garbage / (double)runs);
    }
}
