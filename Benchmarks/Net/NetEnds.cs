using System.Diagnostics;

namespace Harrowdeep.Benchmarks;

/// Processes that end: with a goodbye, and killed without one.
static class NetEnds
{
    public static int Run()
    {
        var pem = Spawned.Certificate();
        using var server = Spawned.Server(pem, out var port);
        using var victim = new Spawned("net-client", $"{port}", pem);
        using var witness = new Spawned("net-client", $"{port}", pem);
        victim.Wait("joined");
        witness.Wait("joined");

        var watch = Stopwatch.StartNew();
        victim.Kill();
        Console.WriteLine($"client killed: the server says \"{server.Wait("left")}\" after {watch.Elapsed.TotalSeconds:F1} s");
        watch.Restart();
        server.Kill();
        Console.WriteLine($"server killed: the client says \"{witness.Wait("left")}\" after {watch.Elapsed.TotalSeconds:F1} s");

        using var quitting = Spawned.Server(pem, out port);
        using var reader = new Spawned("net-client", $"{port}", pem);
        reader.Wait("joined");
        using var crew = new Crew();
        var captain = crew.Send(port, pem);
        crew.Until(() => captain.IsConnected, 10, "joining");
        watch.Restart();
        captain.Messages.ToServer("quit", "");
        crew.Until(() => quitting.HasEnded && reader.HasEnded, 10, "quitting");
        Console.WriteLine(
            $"server quits right after sending 100,000 letters: the client {reader.Wait("read")} of them,"
                + $" then \"{reader.Wait("left")}\", and both are gone after {watch.Elapsed.TotalSeconds:F1} s"
        );
        return 0;
    }
}
