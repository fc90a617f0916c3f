using System.Diagnostics;

namespace Harrowdeep.Benchmarks;

/// What shared objects cost the server, without the sockets: time, garbage and bytes for 64 clients.
static class ObjectsBenchmark
{
    const int Clients = 64,
        Seconds = 60,
        FramesPerSecond = 60;

    /// IP, UDP, the packet library, our mark and DTLS.
    const int Envelope = 28 + 4 + 1 + 37;

    [Benchmark("net-objects", "64 clients and 400 ships without the sockets: time, garbage and bytes on the server")]
    static int Run(string[] arguments)
    {
        var clock = new ManualClock(new DateTime(2026, 1, 1));
        App.Install();
        Clock.Source = clock;
        var link = new CountingLink(Clients);
        using var world = new NetWorld(link);
        var sea = new BenchSea();
        Loop.On(Phase.Update, sea.Sail);
        Step(10);

        link.Reset();
        var (garbage, watch) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.StartNew());
        Step(Seconds);
        var share = watch.Elapsed.TotalSeconds / Seconds;
        garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
        Console.WriteLine($"time     {share:P1} of a core, the ships' own motion included");
        Console.WriteLine($"garbage  {(double)garbage / link.Packets:F2} bytes a packet");
        Console.WriteLine(
            $"down     {(link.Bytes + link.Packets * Envelope) / 1000.0 / Seconds / Clients:F1} KB/s a client, "
                + $"{link.Packets / (double)Seconds / Clients:F1} packets/s, all headers included"
        );
        return 0;

        void Step(int seconds)
        {
            for (var i = 0; i < seconds * FramesPerSecond; i++)
            {
                clock.Step(1.0 / FramesPerSecond);
                Loop.Frame();
            }
        }
    }

    sealed class CountingLink(int clients) : INetLink
    {
        public long Bytes,
            Packets;

        public bool IsServer => true;
        public ulong LocalClient => 0;
        public IReadOnlyList<ulong> Clients { get; } = [.. Enumerable.Range(1, clients).Select(i => (ulong)i)];
        public int LargestNewest => 1190;

        public event Action<ulong>? Connected
        {
            add { }
            remove { }
        }
        public event Action<ulong>? Disconnected
        {
            add { }
            remove { }
        }
        public event PacketHandler? Received
        {
            add { }
            remove { }
        }

        public void Reset() => Bytes = Packets = 0;

        public void Send(ulong to, Road road, ReadOnlySpan<byte> packet)
        {
            Packets++;
            Bytes += packet.Length;
        }
    }
}
