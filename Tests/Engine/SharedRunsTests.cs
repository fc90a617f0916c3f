/*
 * Lets 16 threads join a SharedRuns with 500 numbers each, and checks that batches never overlap,
 * that no Join returns before its number was served, and that a failure reaches only those in the
 * failed batch.
 */
namespace Harrowdeep.Tests.Engine;

public sealed class SharedRunsTests
{
    [Fact]
    public void Everybody_is_served_before_he_returns_and_a_failure_is_told_to_its_own_run_only()
    {
        const int Riders = 16,
            Trips = 500;
        var (served, atOnce, most, runs) = (new bool[Riders * Trips], 0, 0, 0);
        var shared = new SharedRuns<int>(batch =>
        {
            // The count of batches under way is raised here and lowered before the throw below, so
            // the failing batch doesn't look as if it were still running.
            most = Math.Max(most, Interlocked.Increment(ref atOnce));
            runs++;
            Thread.Yield();
            foreach (var rider in batch)
                served[rider] = true;
            Interlocked.Decrement(ref atOnce);
            if (batch.Contains(7))
                throw new IOException("the disk is gone");
        });
        var (failures, leftBehind) = (0, 0);
        var threads = Enumerable
            .Range(0, Riders)
            .Select(first => new Thread(() =>
            {
                // Steps of 16 give each number to exactly one thread: thread 3 takes 3, 19, 35 and
                // so on.
                for (var rider = first; rider < served.Length; rider += Riders)
                {
                    try
                    {
                        shared.Join(rider);
                    }
                    catch (IOException)
                    {
                        Interlocked.Increment(ref failures);
                    }
                    if (!served[rider])
                        Interlocked.Increment(ref leftBehind);
                }
            }))
            .ToList();
        threads.ForEach(thread => thread.Start());
        Assert.All(threads, thread => Assert.True(thread.Join(20000), "somebody waits for ever"));
        Assert.Equal((1, 0), (most, leftBehind));
        // Number 7 comes once, so one batch fails. A thread waits in one Join at a time, so that
        // batch holds at most 16 riders.
        Assert.InRange(failures, 1, Riders);
        Assert.InRange(runs, 1, served.Length);
    }
}
