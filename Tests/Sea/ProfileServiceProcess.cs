/*
 * Runs the profile service as a real process and checks what its folder holds after kills,
 * overlapping restarts and a rival on the same data. UnderSail keeps sixteen Sailing captains
 * saving on threads of their own while something happens to the service, then stops them and
 * compares the disk with what each was told. Processes are started through Service and recorded
 * for Dispose. Data, port and secret stay the same from one start to the next, so each new service
 * takes over what the last one left.
 */
using System.Net;
using System.Net.Sockets;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

public sealed class ProfileServiceProcess : IDisposable
{
    const string Secret = "under the anchor";
    const int Captains = 16;

    /// The more, the surer: a hundred take three minutes.
    static readonly int crashes = int.TryParse(Environment.GetEnvironmentVariable("HARROWDEEP_CRASHES"), out var wanted) ? wanted : 8;

    readonly string root = Directory.CreateTempSubdirectory("harrowdeep").FullName;
    readonly int port = FreePort();
    /// <summary>
    /// Holds those already ended as well, so Dispose may be called twice on a process.
    /// </summary>
    readonly List<SeaProcess> started = [];

    string Data => Path.Combine(root, "data");

    [Fact]
    public async Task Kills_hasty_restarts_and_a_second_service_cost_nothing_that_was_acknowledged()
    {
        // The uids are reckoned in advance and fit only if the service numbers its guests upwards
        // from FirstUid. The guests are therefore enlisted in the empty folder before anybody
        // saves.
        var saves = Enumerable.Range(0, Captains).Select(i => new Sailing($"QV-{AccountIndex.FirstUid + i}")).ToArray();
        var enlisted = new List<string>();
        var service = Start();
        for (var i = 0; i < Captains; i++)
            Enlist();

        await UnderSail(() =>
        {
            // A port of its own, so that what stops it is the shared folder and not a port in use.
            using var second = Service(FreePort());
            second.Says("only one may run on a folder");
            Assert.Equal(2, second.Ended(20));
        });

        var dice = new Dice(3);
        for (var crash = 0; crash < crashes; crash++)
        {
            await UnderSail(() =>
            {
                // A varying wait lets the kills fall at different moments of a save.
                Thread.Sleep(dice.Range(30, 400));
                service.Dispose(); // kills it at once
            });
            // Started after UnderSail has returned: its checks thus read the files just as the
            // killed service left them.
            service = Start();
            // Every fourth round adds an orderly handover; with 8 crashes those are rounds 0 and
            // 4.
            if (crash % 4 != 0)
                continue;
            await UnderSail(() =>
            {
                // The old one is still bidding a silent caller farewell when the new one begins.
                using var silent = new TcpClient("127.0.0.1", port);
                var old = service;
                // Ends waits for the process, so it runs aside while the new service starts on the
                // same folder and port.
                var ending = Aside(() => old.Ends());
                service = Start();
                Enlist();
                Assert.Equal(0, ending.Result);
                old.Dispose();
            });
        }

        foreach (var captain in saves)
            captain.Save(Ask); // whatever was still open comes again
        // A known device must get its old uid back; a new one would mean that an account was lost.
        for (var i = 0; i < enlisted.Count; i++)
            Assert.Equal(enlisted[i], Ask(new() { op = "guest", device = $"device {i}" }).uid);
        service.Dispose();
        // A kill can leave a line half written, and such a one lacks its closing brace.
        var lines = Directory.GetFiles(Path.Combine(Data, "ledger")).SelectMany(File.ReadLines).Where(line => line.EndsWith('}'));
        var keys = lines.Select(line => Json.Read<LedgerEntry>(line)!.key).ToList();
        // A save repeated for want of an answer must not be booked twice. Below, keys nobody heard
        // of may be there, but no acknowledged one may be missing.
        Assert.Equal(keys.Distinct().Count(), keys.Count);
        Assert.Empty(saves.SelectMany(captain => captain.Acknowledged).Except(keys));
        foreach (var document in Directory.GetFiles(Data, "*.json", SearchOption.AllDirectories))
            Assert.NotNull(Json.Read<ProfileData>(File.ReadAllText(document)));
        TestContext.Current.TestOutputHelper?.WriteLine(
            $"{crashes} crashes, {saves.Sum(captain => captain.Acknowledged.Count)} saves acknowledged"
        );

        void Enlist()
        {
            var reply = Ask(new() { op = "guest", device = $"device {enlisted.Count}" });
            Assert.True(reply.ok, reply.error);
            enlisted.Add(reply.uid);
        }

        // All captains are saved without a pause while it happens.
        async Task UnderSail(Action happening)
        {
            var isOver = false;
            var senders = saves
                .Select(captain =>
                    Aside(() =>
                    {
                        while (!Volatile.Read(ref isOver))
                            captain.Save(Ask);
                    })
                )
                .ToArray();
            try
            {
                // Should this fail, the finally still stops the senders, which would otherwise go
                // on for ever.
                await Aside(happening);
            }
            finally
            {
                Volatile.Write(ref isOver, true);
            }
            // The senders have to be done before Check, which reads their counters without a lock.
            await Task.WhenAll(senders);
            foreach (var captain in saves)
                captain.Check(Data);
        }
    }

    /// On a thread of its own: so many that wait would keep the pool's from whatever comes after them.
    static Task Aside(Action work) => Task.Factory.StartNew(work, TaskCreationOptions.LongRunning);

    static Task<T> Aside<T>(Func<T> work) => Task.Factory.StartNew(work, TaskCreationOptions.LongRunning);

    [Fact]
    public void Ends_with_code_2_when_its_accounts_are_lost_or_a_database_is_asked_for()
    {
        using (Start())
            Assert.True(Ask(new() { op = "guest", device = "tablet" }).ok);
        // Takes the files at the top of the folder and leaves the subfolders, so the service can
        // see that there were captains once.
        foreach (var file in Directory.GetFiles(Data))
            File.Delete(file);
        using var lost = Service(port);
        lost.Says("restore accounts.json");
        Assert.Equal(2, lost.Ended(20));
        // Nothing but the marker may be there: no new, empty list of accounts in place of the lost
        // one.
        Assert.Equal("in-use", Path.GetFileName(Assert.Single(Directory.GetFiles(Data))));

        using var database = Service(port, "--profile-store", "mongo");
        database.Says("MongoDB storage needs a server build");
        Assert.Equal(2, database.Ended(20));
    }

    /// <summary>
    /// Waits for readiness, unlike Service, which the tests of a refused start need as it is.
    /// </summary>
    SeaProcess Start()
    {
        var service = Service(port);
        service.Says("Profile service ready");
        return service;
    }

    SeaProcess Service(int port, params string[] more)
    {
        var secret = Path.Combine(root, "secret.json");
        File.WriteAllText(secret, Json.Write(new ProfileArgs.SecretFile { secret = Secret }));
        started.Add(
            new SeaProcess([
                "--profile-service",
                "--profile-data",
                Data,
                "--profile-port",
                port.ToString(),
                "--profile-secret-file",
                secret,
                .. more,
            ])
        );
        return started[^1];
    }

    ProfileResponse Ask(ProfileRequest request) => ProfileClient.SendTo(new("127.0.0.1", null, port), request, 3000);

    /// <summary>
    /// Binding to port 0 lets the system choose a free one; the socket closes on return so that a
    /// service can take it.
    /// </summary>
    static int FreePort()
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    public void Dispose()
    {
        // The processes go first, since they work in the folder that is deleted next.
        started.ForEach(process => process.Dispose());
        Directory.Delete(root, true);
    }

    /// One captain whose sea server saves without a pause, one save after the other, and repeats what was not acknowledged.
    sealed class Sailing(string uid)
    {
        public readonly List<string> Acknowledged = [];
        long gold = 1,
            saved;

        /// <summary>
        /// The key comes from the gold, which rises only after an acknowledgement: if 5 goes
        /// unanswered, the next call sends 5 again under the same key.
        /// </summary>
        public void Save(Func<ProfileRequest, ProfileResponse> ask)
        {
            var key = $"{uid}:{gold}";
            var profile = StarterProfile.Create(uid, "Anne");
            profile.gold = gold;
            var reply = ask(
                new()
                {
                    op = "save",
                    secret = Secret,
                    server = "emerald",
                    profile = profile,
                    ledger =
                    [
                        new LedgerEntry
                        {
                            atUnixMs = gold,
                            uid = uid,
                            reason = "combat",
                            key = key,
                            delta = "gold:+1",
                        },
                    ],
                }
            );
            if (!reply.ok)
            {
                // Silence is the one excuse. A service that answers with a refusal fails the test.
                Assert.True(reply.IsUnanswered, reply.error);
                return;
            }
            Acknowledged.Add(key);
            saved = gold++;
        }

        /// The last save may be there although nobody heard of it.
        public void Check(string data)
        {
            var stored = Json.Read<ProfileData>(File.ReadAllText(Path.Combine(data, "profiles", uid + ".json")))!;
            // With 4 acknowledged and 5 under way, 4 or 5 may be stored. Before the first
            // acknowledgement the starter's gold may still be there, so the upper bound is higher.
            Assert.InRange(stored.gold, Math.Max(saved, 1), saved == 0 ? StarterProfile.Gold : gold);
        }
    }
}
