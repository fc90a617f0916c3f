using System.Diagnostics;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Harrowdeep.Benchmarks;

/// The same sea over real sockets, encrypted: a server process, measured, and a second process with all its clients.
static class SeaBenchmark
{
    const int Clients = 64;
    const double WarmUp = 8,
        Measured = 20;
    const string Name = "bench-sea";

    [Benchmark("net-sea", "64 clients and 400 ships over encrypted sockets: the server's use of one core, bytes, delay")]
    static int Run(string[] arguments)
    {
        BenchShip.Register();
        var session = NetSession.Current;
        var (certificatePem, keyPem) = Certificate();
        session.Identity = new ServerIdentity(certificatePem, keyPem);
        App.Install();
        if (!session.StartServer(0, "127.0.0.1"))
            return 1;
        var sea = new BenchSea();
        Loop.On(Phase.Update, sea.Sail);
        using var clients = Process.Start(Spawned.Itself("net-sea-clients", session.Port.ToString(), certificatePem))!;

        Until(() => session.Clients.Count == Clients);
        Wait(WarmUp);
        var (cpu, garbage, frames, start) = (Cpu(), GC.GetTotalAllocatedBytes(), Clock.Frame, Clock.Real);
        Wait(Measured);
        var seconds = Clock.Real - start;
        Console.WriteLine(
            $"server   {(Cpu() - cpu) / seconds:P1} of a core at {(Clock.Frame - frames) / seconds:F0} frames/s, "
                + $"{session.Clients.Count} clients"
        );
        Console.WriteLine($"garbage  {(GC.GetTotalAllocatedBytes() - garbage) / seconds / 1000:F0} KB/s, the packet library's included");
        clients.WaitForExit();
        return 0;
    }

    [Benchmark("net-sea-clients", "port certificate: the clients' process that net-sea starts")]
    static int RunClients(string[] arguments)
    {
        BenchShip.Register();
        App.Install();
        var (port, trusted) = (int.Parse(arguments[0]), new TrustedServer(arguments[1], Name));
        var sessions = new List<NetSession>();
        var received = 0L;
        Loop.On(Phase.Receive, () =>
        {
            foreach (var session in sessions)
                session.Receive();
        });
        Loop.On(
            Phase.End,
            () =>
            {
                foreach (var session in sessions)
                    session.SendOut();
            },
            800
        );
        for (var i = 0; i < Clients; i++)
        {
            var session = new NetSession { Trusted = trusted };
            session.Traffic += (_, bytes) => received += bytes;
            sessions.Add(session);
            _ = new NetWorld(session);
            session.StartClient("127.0.0.1", port);
        }
        Until(() => sessions.TrueForAll(s => s.IsConnected));
        Wait(WarmUp + 2);
        BenchShip.Delays.Clear();
        var (bytes, start) = (received, Clock.Real);
        Wait(Measured - 4);
        var seconds = Clock.Real - start;
        BenchShip.Delays.Sort();
        Console.WriteLine($"down     {(received - bytes) / seconds / Clients / 1000:F1} KB/s a client, without the 28 bytes of IP and UDP");
        Console.WriteLine($"seen     {Live.All<BenchShip>().Length / (double)Clients:F1} ships a client");
        Console.WriteLine(
            $"delay    median {BenchShip.Delays[BenchShip.Delays.Count / 2] * 1000:F0} ms, "
                + $"99 of 100 under {BenchShip.Delays[BenchShip.Delays.Count * 99 / 100] * 1000:F0} ms"
        );
        return 0;
    }

    static (string Certificate, string Key) Certificate()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        using var certificate = new CertificateRequest($"CN={Name}", key, HashAlgorithmName.SHA256).CreateSelfSigned(
            DateTimeOffset.UtcNow.AddDays(-1),
            DateTimeOffset.UtcNow.AddDays(1)
        );
        return (certificate.ExportCertificatePem(), key.ExportPkcs8PrivateKeyPem());
    }

    static double Cpu() => Process.GetCurrentProcess().TotalProcessorTime.TotalSeconds;

    static void Wait(double seconds)
    {
        var until = Clock.Real + seconds;
        Until(() => Clock.Real >= until);
    }

    static void Until(Func<bool> condition)
    {
        var next = Clock.Real;
        while (!condition())
        {
            Loop.Frame();
            next = Math.Max(next + 1 / 60.0, Clock.Real);
            while (Clock.Real < next)
                Thread.Sleep(1);
        }
    }
}
