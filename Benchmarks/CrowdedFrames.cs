/*
 * Captains join inside this process, and a clock moved by hand drives the frames one after
 * another. After a warm-up, Run takes processor time and garbage for each of 2,400 frames, while
 * Read adds up what some of the clients receive. Both the counters and the readers serve Rate,
 * which turns sums into a figure for one client.
 */
using Harrowdeep.Ships;

namespace Harrowdeep.Benchmarks;

/// The sea server's frames in a crowd, without sockets and without waiting: so they can be compared on a busy machine.
static class CrowdedFrames
{
    const int WarmUp = 1200,
        Frames = 2400,
        FramesPerSecond = 60;

    /// Every so many clients one reads what it gets.
    const int ReaderEvery = 16;

    /// <summary>
    /// The place in this list is the note's number in Read, with 0 also for packets on the newest
    /// road. A new kind needs its name here, or Read runs past the end of bytes.
    /// </summary>
    static readonly string[] kinds = ["poses", "spawns", "ends", "values", "calls"];
    static readonly long[] bytes = new long[kinds.Length];

    [Benchmark(
        "crowd",
        "[captains] [ships]: frames of a sea server with 512 captains and 2,000 more ships: processor time, garbage, bytes"
    )]
    static int Run(string[] arguments)
    {
        var captains = NetBenchmarks.Number(arguments, 0, 512);
        using var sea = JoinedSea.Load();
        var clock = new ManualClock(new DateTime(2026, 1, 1));
        Clock.Source = clock;
        new SceneObject("Fleet").Add<Fleet>().Others = NetBenchmarks.Number(arguments, 1, 2000);
        Loop.Frame();
        var readers = 0;
        for (var i = 0; i < captains; i++)
        {
            var client = NetSession.Current.JoinInside([]);
            if (i % ReaderEvery != 0)
                continue;
            // Of 512 captains, numbers 0, 16, 32 and so on read: 32 in all. Rate divides by this
            // count, not by captains.
            readers++;
            client.Received += static (_, road, packet) => Read(road, packet);
        }
        for (var i = 0; i < WarmUp; i++)
            Step();
        Array.Clear(bytes);
        var times = new double[Frames];
        // Read after times is made, so that array isn't counted as the frames' garbage. Only this
        // thread's allocations count.
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
        {
            var before = Environment.CpuUsage.TotalTime;
            Step();
            times[i] = (Environment.CpuUsage.TotalTime - before).TotalMilliseconds;
        }
        garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
        Array.Sort(times);
        Console.WriteLine(
            $"frame    {times.Average():F2} ms, half under {times[Frames / 2]:F2}, 99 of 100 under {times[Frames * 99 / 100]:F2}, longest {times[^1]:F2}"
        );
        Console.WriteLine($"garbage  {garbage / Frames} bytes a frame");
        for (var i = 0; i < kinds.Length; i++)
            Console.WriteLine($"{kinds[i], -8} {Rate(bytes[i]):F2} KB/s a client");
        Console.WriteLine($"all      {Rate(bytes.Sum()):F2} KB/s a client");
        return 0;

        void Step()
        {
            clock.Step(1.0 / FramesPerSecond);
            Loop.Frame();
        }

        // The seconds are the hand-moved clock's: 2400 / 60 = 40. With 32 readers, 1,310,720 bytes
        // are 1,280 KB, and so 1 KB/s a client.
        double Rate(long sum) => sum / 1024.0 / readers / ((double)Frames / FramesPerSecond);
    }

    static void Read(Road road, ReadOnlySpan<byte> packet)
    {
        if (road == Road.Newest)
        {
            bytes[0] += packet.Length;
            return;
        }
        var reader = new NetReader(packet);
        while (!reader.IsAtEnd)
        {
            var note = reader.Byte();
            var length = reader.UInt64();
            reader.Take(length);
            // The 2 is for the kind and the length before the body: a body of 30 bytes counts as
            // 32.
            bytes[note] += (long)length + 2;
        }
    }
}
