using System.Diagnostics;
using System.Net.Sockets;

namespace Harrowdeep.Benchmarks;

/// How soon a headless process works, and what a sea server holds once captains can sail there.
static class ProcessStart
{
    const int Starts = 7,
        CalmMs = 3000,
        FirstSeaPort = 7777;
    const double LongestStart = 1,
        MostMegabytes = 100;

    [Benchmark("start", "a headless process from nothing to its loop, and a ready sea server's memory; the argument is the program")]
    static int Run(string[] arguments)
    {
        var program = arguments.FirstOrDefault("out/game/Harrowdeep");
        var times = new double[Starts];
        for (var i = 0; i < Starts; i++)
            times[i] = Start(program, "Boot →", static _ => { });
        Array.Sort(times);
        var megabytes = 0.0;
        var ready = Start(program, "Dedicated server map=", sea =>
        {
            Thread.Sleep(CalmMs);
            sea.Refresh();
            megabytes = sea.WorkingSet64 / 1048576.0;
        });
        Console.WriteLine($"Started in {times[Starts / 2]:0.00} s (limit {LongestStart})");
        Console.WriteLine($"The sea ready in {ready:0.0} s with {megabytes:0} MB (limit {MostMegabytes})");
        return times[Starts / 2] <= LongestStart && megabytes <= MostMegabytes ? 0 : 1;
    }

    /// The seconds until a sea server says the words. Another one may run here meanwhile.
    static double Start(string program, string words, Action<Process> look)
    {
        string[] options = ["--headless", "--profile", "127.0.0.1", "--port-offset", $"{FreePort() - FirstSeaPort}"];
        var clock = Stopwatch.StartNew();
        using var process = Process.Start(new ProcessStartInfo(program, options) { RedirectStandardOutput = true })!;
        try
        {
            while (process.StandardOutput.ReadLine() is var line && line?.Contains(words) != true)
                if (line == null)
                    throw new InvalidOperationException($"The server ended before it said \"{words}\"");
            var taken = clock.Elapsed.TotalSeconds;
            look(process);
            return taken;
        }
        finally
        {
            process.Kill();
            process.WaitForExit();
        }
    }

    static int FreePort()
    {
        using var any = new UdpClient(0);
        return ((System.Net.IPEndPoint)any.Client.LocalEndPoint!).Port;
    }
}
