/*
 * Measures how long the service takes to answer operators who ask for lists and figures, and what
 * that costs the saves sent at the same time. Operate fills a fresh folder with accounts, starts
 * the service on it and asks for a ranking. It then times the questions alone and the saves alone,
 * and lastly sends saves while one thread keeps asking. The limits are only printed beside the
 * times; the exit code does not depend on them.
 */
using System.Diagnostics;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Benchmarks;

/// What operators cost everybody else who needs the profile service.
static partial class ProfileServiceLoad
{
    [Benchmark("operators", "[accounts] [seconds]: how long operators wait for lists and figures, and saves beside them")]
    static int Operate(string[] args)
    {
        var accounts = args.Length > 0 ? int.Parse(args[0]) : 100_000;
        var seconds = args.Length > 1 ? int.Parse(args[1]) : 20;
        var root = Directory.CreateTempSubdirectory("harrowdeep-profiles-").FullName;
        try
        {
            Populate(Path.Combine(root, "data"), accounts);
            var letter = new SaveLetter(Math.Min(accounts, AtSea));
            // 3000 seconds put the turn of the hour 50 minutes off, outside a run of ordinary
            // length.
            using var office = new Office(root, secondsToTheHour: 3000);
            // Populate does not write this file, so it can be read only once the Office
            // constructor has waited for the service. Splitting at the quotes leaves the first
            // property's value at index 3: {"a":"b"} gives {, a, : and b.
            var secret = File.ReadAllText(Path.Combine(root, "config/ops.local.json")).Split('"')[3];
            ProfileClient.SendTo(new("127.0.0.1", null, office.Port), new() { op = "rank_run", secret = Secret }, 60_000);

            void Asks(string op, string line, double limit)
            {
                var times = new List<double>();
                for (var i = 0; i < 5; i++)
                {
                    var began = Stopwatch.GetTimestamp();
                    var reply = ProfileClient.SendTo(
                        new("127.0.0.1", null, office.Port),
                        new()
                        {
                            op = op,
                            secret = secret,
                            line = line,
                            limit = 200,
                        },
                        60_000
                    );
                    if (!reply.ok)
                        throw new InvalidOperationException(reply.error);
                    times.Add(Stopwatch.GetElapsedTime(began).TotalSeconds);
                }
                Console.WriteLine($"{op} \"{line}\": {string.Join(", ", times.Select(static time => $"{time:0.00}"))} s (limit {limit})");
            }

            Asks("admin_players", "", 0.2);
            Asks("admin_players", "captain_77", 0.2);
            Asks("admin_stats", "", 3);
            Print("saves alone", OnTheBeat(seconds, save => letter.Send(office.Port, save)));
            var isOver = false;
            var operators = new Thread(() =>
            {
                // The flag is looked at only between rounds of five requests, so Join waits for
                // the round in hand.
                while (!Volatile.Read(ref isOver))
                    Asks("admin_stats", "", 3);
            });
            operators.Start();
            Print("saves beside them", OnTheBeat(seconds, save => letter.Send(office.Port, save)));
            Volatile.Write(ref isOver, true);
            operators.Join();
            return 0;
        }
        finally
        {
            Directory.Delete(root, recursive: true);
        }
    }
}
