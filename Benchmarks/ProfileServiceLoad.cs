/*
 * Loads the profile service with whole saves over sockets and holds the tools that the class's
 * other benchmarks use too. Run writes the accounts, measures the bare disk at the same beat for
 * comparison, then starts an Office and lets OnTheBeat call SaveLetter.Send. Office starts this
 * same program again under the name profile-service, which leads to Serve, and its constructor
 * returns only when the service reports that it is ready. Populate must come first, since the
 * service is started on the folder that it fills.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Benchmarks;

/// The profile service with many accounts under the saves of about a hundred full sea servers, over real sockets and a real disk.
/// The hour turns in the middle, so that the ranking of all captains and the Hall of Fame are written meanwhile.
static partial class ProfileServiceLoad
{
    const int Senders = 64,
        SavesPerSecond = 400,
        AtSea = 6400,
        ProfileBytes = 100_000;
    const int LeadIn = 2; // seconds until both programs are compiled; not counted
    const int FirstUid = AccountIndex.FirstUid;
    const string Secret = "benchmark";

    [Benchmark("profiles", "[accounts] [seconds]: the profile service under the saves of a hundred sea servers")]
    static int Run(string[] args)
    {
        var accounts = args.Length > 0 ? int.Parse(args[0]) : 100_000;
        var seconds = args.Length > 1 ? int.Parse(args[1]) : 60;
        var root = Directory.CreateTempSubdirectory("harrowdeep-profiles-").FullName;
        try
        {
            Console.WriteLine($"{accounts:N0} accounts in {root}");
            Populate(Path.Combine(root, "data"), accounts);
            Disk(Path.Combine(root, "disk"), seconds);
            Service(root, accounts, seconds);
            return 0;
        }
        finally
        {
            // Any Office lives in a using inside the try, here or in a called method, so its
            // process has ended before the folder is deleted.
            Directory.Delete(root, recursive: true);
        }
    }

    /// The service in a process of its own; its clock reaches the next full hour after so many seconds.
    [Benchmark("profile-service", "seconds until the hour turns, then the service's options: used by \"profiles\"")]
    static int Serve(string[] args)
    {
        // The clock must be in place before the service starts, or its first look at the time
        // would be at the real one.
        Clock.Source = new ClockBeforeTheHour(int.Parse(args[0]));
        return App.Run(ProfileServiceHost.Init);
    }

    /// <summary>
    /// Writes one profile file for each account and then the index that ties names to uids. Uids
    /// run from FirstUid without gaps, so SaveLetter can reach any of these captains by number, and
    /// nextUid is the first one still free.
    /// </summary>
    static void Populate(string data, int accounts)
    {
        Directory.CreateDirectory(Path.Combine(data, "profiles"));
        var dice = new Dice(7);
        var index = new AccountIndex { nextUid = FirstUid + accounts };
        for (var i = 0; i < accounts; i++)
        {
            var profile = StarterProfile.Create($"QV-{FirstUid + i}", $"Captain_{i}");
            // Last logins lie whole days back (86400 seconds each) and never in the future, which
            // SaveLetter relies on for its own, later login.
            profile.lastLoginUnix = Clock.Unix - dice.Range(0, 30) * 86400;
            profile.loginStreak = dice.Range(0, 9);
            profile.xp = dice.Range(0, 3000000);
            profile.renown = dice.Range(0, 9000);
            profile.sinksNpc = dice.Range(0, 5000);
            profile.damageDealt = dice.Range(0, 90000000);
            profile.treasures = dice.Range(0, 900);
            File.WriteAllText(Path.Combine(data, "profiles", profile.uid + ".json"), Json.Write(profile, indented: true));
            index.accounts.Add(
                new AccountRecord
                {
                    name = profile.name,
                    key = profile.name.ToLowerInvariant(),
                    uid = profile.uid,
                    iterations = 60000,
                    created = profile.createdUnix,
                    salt = Convert.ToBase64String(new byte[16]),
                    hash = Convert.ToBase64String(new byte[32]),
                }
            );
        }
        File.WriteAllText(Path.Combine(data, "accounts.json"), Json.Write(index, indented: true));
    }

    /// What this disk gives to anybody: the same files written, flushed and renamed by as many threads at the same beat.
    static void Disk(string folder, int seconds)
    {
        var text = new string('x', ProfileBytes);
        // With 6400 names at 400 writes a second, the files are new for the first 16 seconds;
        // after that existing ones are replaced. The text is plain ASCII, so its 100,000
        // characters are as many bytes.
        Print("disk alone", OnTheBeat(seconds, save => AtomicFile.Write(Path.Combine(folder, save % AtSea + ".json"), text)));
    }

    static void Service(string root, int accounts, int seconds)
    {
        // Half of the measured time: 60 seconds put the hour 30 seconds after the service's clock
        // starts, in the midst of the saves.
        using var office = new Office(root, secondsToTheHour: seconds / 2);
        Console.WriteLine($"start: {office.StartSeconds:0.00} s");
        var letter = new SaveLetter(Math.Min(accounts, AtSea));
        Print("saves", OnTheBeat(seconds, save => letter.Send(office.Port, save)));
        office.Report();
    }

    /// The service in a process of its own.
    sealed class Office : IDisposable
    {
        /// <summary>
        /// Lines of the service's output, filled by the reader's callback. The constructor takes
        /// out those up to the ready line; later ones stay for Report.
        /// </summary>
        readonly BlockingCollection<string> log = [];
        readonly Process service;

        public Office(string root, int secondsToTheHour)
        {
            var secretFile = Path.Combine(root, "secret.json");
            File.WriteAllText(secretFile, Json.Write(new ProfileArgs.SecretFile { secret = Secret }));
            var began = Stopwatch.GetTimestamp();
            service = Process.Start(
                new ProcessStartInfo(Environment.ProcessPath!)
                {
                    ArgumentList =
                    {
                        "profile-service",
                        secondsToTheHour.ToString(),
                        "--profile-service",
                        "--profile-data",
                        Path.Combine(root, "data"),
                        "--profile-port",
                        Port.ToString(),
                        "--profile-secret-file",
                        secretFile,
                    },
                    RedirectStandardOutput = true,
                }
            )!;
            // The null that marks the end of the output completes the collection. Without it the
            // wait below would never end if the service died before it was ready.
            service.OutputDataReceived += (_, line) =>
            {
                if (line.Data != null)
                    log.Add(line.Data);
                else
                    log.CompleteAdding();
            };
            service.BeginOutputReadLine();
            // Any blocks for line after line and stops at the first match; it answers false only
            // when the output has ended.
            if (!log.GetConsumingEnumerable().Any(line => line.Contains("ready on")))
            {
                service.WaitForExit();
                throw new InvalidOperationException(
                    $"{service.StartInfo.FileName} ended with code {service.ExitCode} before the service was ready"
                );
            }
            StartSeconds = Stopwatch.GetElapsedTime(began).TotalSeconds;
        }

        /// <summary>
        /// Initialized before the constructor's body runs, so the port is known when the arguments
        /// are put together.
        /// </summary>
        public int Port { get; } = FreePort();
        public double StartSeconds { get; }

        public void Report()
        {
            // Walking the collection itself takes a snapshot and does not block, unlike
            // GetConsumingEnumerable. The cut word matches with a capital or a small first letter.
            foreach (var line in log.Where(line => line.Contains("anking") || line.Contains("Hall")))
                Console.WriteLine("  " + line);
            // Process keeps the figures that it has once read, so they are renewed here. This has
            // to happen while the service still runs, before Dispose.
            service.Refresh();
            Console.WriteLine(
                $"memory: at most {service.PeakWorkingSet64 / 1e6:0} MB; processor: {service.TotalProcessorTime.TotalSeconds:0.0} s"
            );
        }

        public void Dispose()
        {
            service.Kill();
            // Kill does not wait for the end, and until then the service may still hold files in
            // the folder that is deleted next.
            service.WaitForExit();
            service.Dispose();
        }
    }

    /// Work begins evenly spread over each second; a late start counts as waiting. Answers all times in milliseconds, sorted.
    static List<double> OnTheBeat(int seconds, Action<int> work)
    {
        var times = new ConcurrentBag<double>();
        // Begins at -1 so that the first Increment gives save 0. Whichever thread is free takes
        // the next number, and with 60 seconds the last is 62 * 400 - 1 = 24,799.
        var next = -1;
        var began = Stopwatch.GetTimestamp();
        var senders = Enumerable
            .Range(0, Senders)
            .Select(_ => new Thread(() =>
            {
                while (Interlocked.Increment(ref next) is var save && save < (LeadIn + seconds) * SavesPerSecond)
                {
                    // Save 1000 is due 2.5 seconds after the start. A thread that comes early
                    // sleeps until then; one that comes late begins at once.
                    var beat = TimeSpan.FromSeconds((double)save / SavesPerSecond);
                    if (beat - Stopwatch.GetElapsedTime(began) is { Ticks: > 0 } early)
                        Thread.Sleep(early);
                    work(save);
                    // The time counts from the beat, not from the call: a save due at 2.5 s that
                    // is sent at 2.6 and answered at 2.61 took 110 ms. So a service that falls
                    // behind cannot hide it. Saves below 800 belong to the lead-in and are left
                    // out.
                    if (save >= LeadIn * SavesPerSecond)
                        times.Add((Stopwatch.GetElapsedTime(began) - beat).TotalMilliseconds);
                }
            }))
            .ToList();
        senders.ForEach(sender => sender.Start());
        senders.ForEach(sender => sender.Join());
        return [.. times.Order()];
    }

    static void Print(string what, List<double> times)
    {
        // Relies on sorted times and at least one of them. Of 24,000 times, a share of 0.99 picks
        // index 23,759 and a share of 1 the last.
        double At(double share) => times[(int)((times.Count - 1) * share)];
        Console.WriteLine(
            $"{what}: {times.Count:N0}, median {At(0.5):0.00} ms, 90 % {At(0.9):0.00}, 99 % {At(0.99):0.00}, longest {At(1):0.0} ms"
        );
    }

    /// <summary>
    /// Port 0 lets the system choose. The socket is closed on return, which frees the number for
    /// the service to bind.
    /// </summary>
    static int FreePort()
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    /// One well-played captain's save, sent for many. Only the digits of uid and ledger keys differ; they are put in place
    /// without any garbage, or the sender's collector would be measured too.
    sealed class SaveLetter
    {
        /// <summary>
        /// The marks are as long as the digits that replace them, six and eight, so no other byte
        /// of the letter has to move. They must not occur elsewhere in the text.
        /// </summary>
        const string Uid = "QV-@@@@@@",
            Key = "########";

        readonly int captains;
        readonly byte[] line;
        readonly int[] uids,
            keys;
        /// <summary>
        /// Each sending thread gets its own copy of the letter and its own reply buffer, since Send
        /// writes into both.
        /// </summary>
        readonly ThreadLocal<(byte[] Line, byte[] Reply)> own;

        public SaveLetter(int captains)
        {
            this.captains = captains;
            var profile = StarterProfile.Create(Uid, "Anna");
            profile.lastLoginUnix = Clock.Unix; // later than any that is stored, or she would have boarded since
            // The size is measured without indentation, so the indented Document comes out larger
            // than ProfileBytes.
            while (Json.Write(profile).Length < ProfileBytes)
                profile.logbook.Add(
                    new LogbookEntry
                    {
                        t = Clock.Unix,
                        c = "battles",
                        text = "You sank the Crimson Widow and took 1 240 gold.",
                    }
                );
            Document = Json.WriteBytes(profile, indented: true);
            var text =
                Json.Write(
                    new ProfileRequest
                    {
                        op = "save",
                        secret = Secret,
                        server = "emerald",
                        profile = profile,
                        ledger = [Line("combat", "a", "gold:+1240,xp:+90"), Line("hall", "b", "damage:52000,npc_sinks:3")],
                    }
                ) + "\n";
            line = Encoding.UTF8.GetBytes(text);
            // Sought without the letters before them, because only the digits are replaced. The
            // spread runs the search to its end here, so line has to be set already.
            uids = [.. Places("@@@@@@")];
            keys = [.. Places(Key)];
            own = new(() => ([.. line], new byte[8192]));
        }

        /// What is stored of it.
        public byte[] Document { get; }

        static LedgerEntry Line(string reason, string end, string delta) =>
            new()
            {
                atUnixMs = Clock.UnixMs,
                uid = Uid,
                server = "emerald",
                reason = reason,
                key = Key + end,
                delta = delta,
            };

        IEnumerable<int> Places(string mark)
        {
            var bytes = Encoding.UTF8.GetBytes(mark);
            // The index found counts from at, as the span is cut there. With six-byte marks at 10
            // and 50, the first search gives 10 and moves at to 16; the second finds 34 and yields
            // 16 + 34 = 50.
            for (var at = 0; line.AsSpan(at).IndexOf(bytes) is >= 0 and var next; at += next + bytes.Length)
                yield return at + next;
        }

        /// <summary>
        /// Sends one save over a connection of its own and returns when the service has answered
        /// it. Captains take turns: with 6400 of them, save 6401 belongs to captain 1. A reply that
        /// does not begin with ok throws, so a refused save is not counted.
        /// </summary>
        public void Send(int port, int save)
        {
            var (letter, reply) = own.Value;
            // Digits of the last save are simply written over, as the places and widths stay the
            // same. The uid must keep to six digits and the save number to eight, or they would
            // run into the text behind them.
            foreach (var at in uids)
                (FirstUid + save % captains).TryFormat(letter.AsSpan(at), out _, "000000");
            foreach (var at in keys)
                save.TryFormat(letter.AsSpan(at), out _, "00000000");
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            socket.Connect(IPAddress.Loopback, port);
            // Send may take only part of the letter, so it is repeated from where the last call
            // stopped.
            for (var sent = 0; sent < letter.Length; )
                sent += socket.Send(letter.AsSpan(sent));
            int held = 0,
                read;
            // The reply may come in pieces; zero bytes mean that the service has closed the
            // connection and the reply is whole.
            while ((read = socket.Receive(reply.AsSpan(held))) > 0)
                held += read;
            if (!reply.AsSpan(0, held).StartsWith("{\"ok\":true"u8))
                throw new InvalidOperationException(Encoding.UTF8.GetString(reply, 0, held));
        }
    }

    /// <summary>
    /// Starts the given seconds before a full hour and runs on at real speed, by Stopwatch, so
    /// changes to the system's clock do not disturb it.
    /// </summary>
    sealed class ClockBeforeTheHour : IClockSource
    {
        readonly long start = Stopwatch.GetTimestamp();
        readonly DateTime began;

        public ClockBeforeTheHour(int seconds)
        {
            var now = DateTime.UtcNow;
            // At 14:25 with 30 seconds the clock starts at 14:59:30 and reaches 15:00 after half a
            // minute. In the last hour of a day, 24 hours are added and the hour turns at
            // midnight.
            began = now.Date.AddHours(now.Hour + 1).AddSeconds(-seconds);
        }

        public double Seconds => Stopwatch.GetElapsedTime(start).TotalSeconds;
        public DateTime Utc => began.AddSeconds(Seconds);
        public TimeZoneInfo Zone => TimeZoneInfo.Utc;
    }
}
