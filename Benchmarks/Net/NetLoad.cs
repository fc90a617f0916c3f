using System.Diagnostics;

namespace Harrowdeep.Benchmarks;

/// Clients at sea, as far as the transport feels it: 30 times a second poses and values down, ten small packets a second up.
static class NetLoad
{
    const int Seconds = 15;

    public static int Run(bool isSecure, int count)
    {
        var pem = isSecure ? Spawned.Certificate() : "plain";
        using var server = Spawned.Server(pem, out var port, "--load");
        using var crew = new Crew();
        var (newest, ordered, down) = (0L, 0L, 0L);
        for (var i = 0; i < count; i++)
            crew.Send(port, pem).Received += (_, road, packet) =>
            {
                if (road == Road.Newest)
                    newest++;
                else
                    ordered++;
                down += packet.Length;
            };
        crew.Until(() => crew.Clients.All(c => c.IsConnected), 30, "joining");
        var (asked, answered, slowest, sum) = (0, 0, 0.0, 0.0);
        foreach (var client in crew.Clients)
            client.Messages.HandleOnClient("echo", m =>
            {
                var took = Clock.Real - BitConverter.Int64BitsToDouble(long.Parse(m.Text));
                answered++;
                sum += took;
                slowest = Math.Max(slowest, took);
            });
        Console.WriteLine($"{count} clients connected");
        (newest, ordered, down) = (0, 0, 0);
        var watch = Stopwatch.StartNew();
        for (var next = 0.0; watch.Elapsed.TotalSeconds < Seconds; )
        {
            crew.Step();
            Thread.Sleep(4);
            if (watch.Elapsed.TotalSeconds < next)
                continue;
            next += 0.1;
            var now = $"{BitConverter.DoubleToInt64Bits(Clock.Real)}";
            foreach (var client in crew.Clients)
                client.Messages.ToServer("echo", now);
            asked += count;
        }
        var ticks = watch.Elapsed.TotalSeconds * 30 * count;
        var rate = down / 1024.0 / count / watch.Elapsed.TotalSeconds;
        Console.WriteLine($"arrived: poses {newest / ticks:P1}, values {ordered / ticks:P1}, {rate:F1} KB/s a client");
        Console.WriteLine($"echoes: {answered} of {asked}, mean {sum / answered * 1000:F1} ms, slowest {slowest * 1000:F0} ms");
        Console.WriteLine(server.Last("figures"));
        return 0;
    }
}
