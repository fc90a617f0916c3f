using System.Diagnostics;

namespace Harrowdeep.Benchmarks;

/// Clients join and leave, twenty at a time. Afterwards the server must look as before.
static class NetJoins
{
    const int Together = 20;
    const int ForgetSeconds = 14; // lines are forgotten 12 s after their last datagram

    public static int Run(int count)
    {
        var pem = Spawned.Certificate();
        using var server = Spawned.Server(pem, out var port);
        using var crew = new Crew();
        Round(crew, port, pem); // warm-up
        Settle(server, "before");
        var watch = Stopwatch.StartNew();
        for (var done = 0; done < count; done += Together)
            Round(crew, port, pem);
        Console.WriteLine($"{count} joins and leaves in {watch.Elapsed.TotalSeconds:F1} s");
        Console.WriteLine($"at once: {server.Last("figures")}");
        Settle(server, "after");
        return 0;
    }

    static void Round(Crew crew, int port, string pem)
    {
        for (var i = 0; i < Together; i++)
            crew.Send(port, pem);
        crew.Until(() => crew.Clients.All(c => c.IsConnected), 20, "joining");
        crew.Dismiss();
    }

    static void Settle(Spawned server, string when)
    {
        Thread.Sleep(ForgetSeconds * 1000);
        Console.WriteLine($"{when}: {server.Last("figures")}");
    }
}
