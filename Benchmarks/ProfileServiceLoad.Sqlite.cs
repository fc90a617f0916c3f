/*
 * Compares the rate of saves that the service reaches over sockets with that of two SQLite
 * databases called directly, one with a write-ahead log and one with a rollback journal. Race
 * fills all three with the same number of accounts and lets them take turns, round by round,
 * through PerSecond. The verdict rests on the middle of the ratios of single rounds, and the exit
 * code is 1 when it stays below ToReach.
 */
using System.Diagnostics;
using Harrowdeep.Net.Profiles;
using Microsoft.Data.Sqlite;

namespace Harrowdeep.Benchmarks;

/// How many saves a second the disk gets to hold: the service's, asked over sockets, beside a database's that is asked directly.
static partial class ProfileServiceLoad
{
    const int WarmUps = 3,
        Rounds = 7;
    const double ToReach = 1.5;

    [Benchmark("saves", "[accounts] [seconds]: flushed saves a second, the profile service beside SQLite; fails below 1.5 times as many")]
    static int Race(string[] args)
    {
        var accounts = args.Length > 0 ? int.Parse(args[0]) : 100_000;
        var seconds = args.Length > 1 ? double.Parse(args[1]) : 4;
        var root = Directory.CreateTempSubdirectory("harrowdeep-profiles-").FullName;
        try
        {
            Populate(Path.Combine(root, "data"), accounts);
            var letter = new SaveLetter(Math.Min(accounts, AtSea));
            using var office = new Office(root, secondsToTheHour: 3000);
            using var wal = new Database(Path.Combine(root, "wal.db"), "WAL", accounts);
            using var rollback = new Database(Path.Combine(root, "rollback.db"), "DELETE", accounts);
            // The three contestants share this counter. The service's 64 threads need Interlocked
            // for it; the databases have one writer each and never run beside another contestant,
            // so a plain increment does for them.
            var next = 0;
            (string Name, int Writers, Action Save)[] all =
            [
                ("profile service", Senders, () => letter.Send(office.Port, Interlocked.Increment(ref next))),
                ("SQLite, write-ahead log", 1, () => wal.Save(letter.Document, next++ % AtSea)),
                ("SQLite, rollback journal", 1, () => rollback.Save(letter.Document, next++ % AtSea)),
            ];
            // In turns, since other work on this machine comes and goes. The first rounds only warm up.
            var rates = all.Select(_ => new List<double>()).ToArray();
            // Ten rounds of three contestants at 4 seconds each take about two minutes. Warm-up
            // rounds are not added, so index 0 of all three lists is the same counted round.
            for (var round = 0; round < WarmUps + Rounds; round++)
            for (var i = 0; i < all.Length; i++)
            {
                var rate = PerSecond(all[i].Writers, seconds, all[i].Save);
                if (round >= WarmUps)
                    rates[i].Add(rate);
            }
            for (var i = 0; i < all.Length; i++)
                Console.WriteLine(
                    $"{all[i].Name, -25} {Middle(rates[i]), 6:0} a second ({string.Join(' ', rates[i].Select(rate => $"{rate:0}"))})"
                );
            // Each round is judged by itself, so a slow spell of the machine weighs on both sides
            // of the ratio. A service at 900 beside databases at 500 and 600 gives 900 / 600 =
            // 1.5, which just passes.
            var times = Middle(rates[0].Select((rate, round) => rate / Math.Max(rates[1][round], rates[2][round])));
            Console.WriteLine($"{times:0.00} times as many as the faster SQLite of the same round (to reach: {ToReach})");
            return times >= ToReach ? 0 : 1;
        }
        finally
        {
            Directory.Delete(root, recursive: true);
        }
    }

    /// <summary>
    /// Needs exactly Rounds values to find the middle: with 7, index 3 is the fourth smallest.
    /// </summary>
    static double Middle(IEnumerable<double> rates) => rates.Order().ElementAt(Rounds / 2);

    /// <summary>
    /// Lets the writers call save without pause until the time is up. A save begun just before the
    /// end is still finished and counted, so the division uses the time after the last Join and not
    /// the seconds asked for.
    /// </summary>
    static double PerSecond(int writers, double seconds, Action save)
    {
        var (saved, began) = (0, Stopwatch.GetTimestamp());
        var threads = Enumerable
            .Range(0, writers)
            .Select(_ => new Thread(() =>
            {
                while (Stopwatch.GetElapsedTime(began).TotalSeconds < seconds)
                {
                    save();
                    Interlocked.Increment(ref saved);
                }
            }))
            .ToList();
        threads.ForEach(thread => thread.Start());
        threads.ForEach(thread => thread.Join());
        return saved / Stopwatch.GetElapsedTime(began).TotalSeconds;
    }

    /// One row a captain; each save is on disk when it returns.
    sealed class Database : IDisposable
    {
        readonly SqliteConnection connection;
        readonly SqliteCommand save;

        public Database(string path, string journal, int accounts)
        {
            // Without pooling, Dispose really closes the file, and the folder can be deleted
            // afterwards.
            connection = new SqliteConnection($"Data Source={path};Pooling=False");
            connection.Open();
            Run($"PRAGMA journal_mode={journal}; PRAGMA synchronous=FULL; CREATE TABLE profiles(uid INTEGER PRIMARY KEY, document BLOB)");
            save = connection.CreateCommand();
            save.CommandText = "INSERT OR REPLACE INTO profiles VALUES($uid, $document)";
            save.Parameters.Add("$uid", SqliteType.Integer);
            save.Parameters.Add("$document", SqliteType.Blob);
            var starter = Json.WriteBytes(StarterProfile.Create("QV-100001", "Anna"), indented: true);
            using var all = connection.BeginTransaction();
            // One transaction around all starting rows means one flush instead of one for each
            // row. The command has to name the open transaction to run inside it, and must let go
            // of it after the commit: from then on each Save is a transaction of its own and waits
            // for the disk.
            save.Transaction = all;
            for (var i = 0; i < accounts; i++)
                Save(starter, i);
            all.Commit();
            save.Transaction = null;
        }

        public void Save(byte[] document, int captain)
        {
            // The parameters are set anew on one shared command, so a Database serves one thread
            // at a time.
            save.Parameters["$uid"].Value = FirstUid + captain;
            save.Parameters["$document"].Value = document;
            save.ExecuteNonQuery();
        }

        public void Dispose() => connection.Dispose();

        void Run(string command)
        {
            using var order = connection.CreateCommand();
            order.CommandText = command;
            order.ExecuteNonQuery();
        }
    }
}
