using System.Diagnostics;

namespace Harrowdeep.Benchmarks;

static class ProcessStart
{
    [Benchmark("start", "a headless process from nothing to its loop; the argument is the program")]
    static int Run(string[] arguments)
    {
        var times = new List<double>();
        double megabytes = 0;
        for (var i = 0; i < 7; i++)
        {
            var clock = Stopwatch.StartNew();
            using var process = Process.Start(
                new ProcessStartInfo(arguments.FirstOrDefault("out/game/Harrowdeep"), "--headless") { RedirectStandardOutput = true }
            )!;
            while (process.StandardOutput.ReadLine() is { } line && !line.Contains("Boot →")) { }
            times.Add(clock.Elapsed.TotalSeconds);
            Thread.Sleep(500);
            process.Refresh();
            megabytes = Math.Max(megabytes, process.WorkingSet64 / 1048576.0);
            process.Kill();
            process.WaitForExit();
        }
        times.Sort();
        Console.WriteLine($"Started in {times[3]:0.00} s (limit 1), {megabytes:0} MB (limit 100)");
        return times[3] <= 1 && megabytes <= 100 ? 0 : 1;
    }
}
