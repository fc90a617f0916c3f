using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Harrowdeep.Tests;

namespace Harrowdeep.Benchmarks;

/// Random, damaged, cut and repeated datagrams against a running server: from strangers, and in the name of a client that plays on.
/// Goes to this machine only, at a fixed rate, and ends by itself.
static class NetFlood
{
    const int PerSecond = 20_000;
    const int Strangers = 32;
    const int Players = 8;
    const int MostSamples = 4000;

    public static int Run(bool isSecure, int count)
    {
        var pem = isSecure ? Spawned.Certificate() : "plain";
        using var server = Spawned.Server(pem, out var port);
        using var relay = new Relay(port);
        using var crew = new Crew();
        var samples = new List<byte[]>();
        relay.Heard = datagram =>
        {
            lock (samples)
                if (samples.Count < MostSamples)
                    samples.Add(datagram);
        };
        for (var i = 0; i < Players; i++)
            crew.Send(relay.Port, pem);
        crew.Until(() => crew.Clients.All(c => c.IsConnected), 20, "joining");
        var echoes = 0;
        foreach (var client in crew.Clients)
            client.Messages.HandleOnClient("echo", _ => echoes++);
        Talk(crew, 2);
        var sent = echoes;
        lock (samples)
            Console.WriteLine($"{samples.Count} real datagrams to damage; before: {server.Last("figures")}");

        using var stop = new CancellationTokenSource();
        var flood = Task.Run(() => Flood(port, isSecure ? relay : null, samples, count));
        var (asked, next) = (0, 10.0);
        for (var watch = Stopwatch.StartNew(); !flood.IsCompleted; )
        {
            asked += Talk(crew, 1);
            if (watch.Elapsed.TotalSeconds < next)
                continue;
            next += Math.Max(10, count / PerSecond / 10);
            Console.WriteLine($"{watch.Elapsed.TotalSeconds, 4:F0} s: {server.Last("figures")}");
        }
        crew.Until(() => echoes - sent >= asked, 10, "last echoes");
        Console.WriteLine(
            $"{flood.Result} datagrams sent; {crew.Clients.Count(c => c.IsConnected)} of {Players} players still connected,"
                + $" {echoes - sent} of {asked} of their messages answered"
        );
        Thread.Sleep(15_000);
        Console.WriteLine($"after: {server.Last("figures")}");
        return server.HasEnded || crew.Clients.Any(c => !c.IsConnected) ? 1 : 0;
    }

    /// Every player sends a message every tenth of a second.
    static int Talk(Crew crew, double seconds)
    {
        var asked = 0;
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; asked += Players)
        {
            foreach (var client in crew.Clients)
                client.Messages.ToServer("echo", "ahoy");
            for (var i = 0; i < 10; i++)
            {
                crew.Step();
                Thread.Sleep(10);
            }
        }
        return asked;
    }

    static int Flood(int port, Relay? inTheirName, List<byte[]> samples, int count)
    {
        var dice = new Dice(11);
        var server = new IPEndPoint(IPAddress.Loopback, port).Serialize();
        var sockets = new Socket[Strangers];
        for (var i = 0; i < Strangers; i++)
            sockets[i] = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < count; i++)
        {
            while (i > watch.Elapsed.TotalSeconds * PerSecond)
                Thread.Sleep(1);
            var datagram = Next(dice, samples);
            if (inTheirName != null && i % 4 == 0)
                inTheirName.Inject(datagram);
            else
                Send(sockets[i % Strangers], datagram, server);
        }
        foreach (var socket in sockets)
            socket.Dispose();
        return count;
    }

    static void Send(Socket socket, byte[] datagram, SocketAddress server)
    {
        try
        {
            socket.SendTo(datagram, SocketFlags.None, server);
        }
        catch (SocketException) { }
    }

    static byte[] Next(Dice dice, List<byte[]> samples)
    {
        var kind = dice.Range(0, 5);
        if (kind == 0)
        {
            var noise = new byte[dice.Range(0, 1400)];
            for (var i = 0; i < noise.Length; i++)
                noise[i] = (byte)dice.Next();
            return noise;
        }
        byte[] sample;
        lock (samples)
            sample = samples[dice.Range(0, samples.Count)];
        if (kind == 1)
            return sample; // repeated
        if (kind == 2)
            return sample[..dice.Range(0, sample.Length)]; // cut
        var damaged = (byte[])sample.Clone();
        var reach = kind == 3 ? Math.Min(40, damaged.Length) : damaged.Length; // headers are worth more damage
        for (var flips = dice.Range(1, 9); flips > 0; flips--)
            damaged[dice.Range(0, reach)] = (byte)dice.Next();
        return damaged;
    }
}
