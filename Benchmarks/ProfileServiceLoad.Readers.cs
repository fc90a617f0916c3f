/*
 * Measures what readers of the rankings cost the saves. Read times three rankings of all accounts,
 * then lets 64 threads send saves as fast as they are answered, first alone and then beside twelve
 * threads that ask for pages of the hall. Saves and readers share three captured variables, the
 * last save's number, the flag that ends the readers and the count of pages, so these are touched
 * only through Interlocked and Volatile while threads run.
 */
using System.Diagnostics;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Benchmarks;

/// What the rankings cost everybody else.
static partial class ProfileServiceLoad
{
    const int Readers = 12;

    [Benchmark("hall", "[accounts] [seconds]: saves with and without readers of the Hall of Fame, and how long ranking everybody takes")]
    static int Read(string[] args)
    {
        var accounts = args.Length > 0 ? int.Parse(args[0]) : 100_000;
        var seconds = args.Length > 1 ? double.Parse(args[1]) : 5;
        var root = Directory.CreateTempSubdirectory("harrowdeep-profiles-").FullName;
        try
        {
            Populate(Path.Combine(root, "data"), accounts);
            var letter = new SaveLetter(Math.Min(accounts, AtSea));
            using var office = new Office(root, secondsToTheHour: 3000);
            ProfileResponse Ask(ProfileRequest request) => ProfileClient.SendTo(new("127.0.0.1", null, office.Port), request, 60_000);
            var token = Ask(new() { op = "guest", device = "benchmark" }).token;

            for (var run = 0; run < 3; run++)
            {
                var began = Stopwatch.GetTimestamp();
                var reply = Ask(new() { op = "rank_run", secret = Secret });
                Console.WriteLine(
                    $"rank_run: {reply.state}{reply.error} in {Stopwatch.GetElapsedTime(began).TotalSeconds:0.0} s (limit 6)"
                );
            }
            // The number runs on through all three calls of Saves, so each save brings ledger keys
            // that were not sent before.
            var (next, isOver, read) = (0, false, 0);
            double Saves() => PerSecond(Senders, seconds, () => letter.Send(office.Port, Interlocked.Increment(ref next)));
            // This result is thrown away: the call warms up both programs, or the run alone would
            // look slower than it is.
            Saves();
            var alone = Saves();
            // Each thread asks for its own page, 0 to 11, and only answers that are ok are
            // counted.
            var readers = Enumerable
                .Range(0, Readers)
                .Select(i => new Thread(() =>
                {
                    while (!Volatile.Read(ref isOver))
                        if (
                            Ask(
                                new()
                                {
                                    op = "hall",
                                    token = token,
                                    hallCategory = "xp",
                                    hallPage = i,
                                }
                            ).ok
                        )
                            Interlocked.Increment(ref read);
                }))
                .ToList();
            readers.ForEach(reader => reader.Start());
            var beside = Saves();
            // Set only after Saves has returned, so that the readers press on the service for the
            // whole measured time.
            Volatile.Write(ref isOver, true);
            readers.ForEach(reader => reader.Join());
            Console.WriteLine(
                $"saves: {alone:0} a second alone, {beside:0} beside {Readers} readers, who got {read / seconds:0} pages a second"
            );
            return 0;
        }
        finally
        {
            Directory.Delete(root, recursive: true);
        }
    }
}
