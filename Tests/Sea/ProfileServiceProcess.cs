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

    string Data => Path.Combine(root, "data");

    [Fact]
    public async Task A_crash_in_a_stream_of_saves_costs_nothing_that_was_acknowledged()
    {
        var saves = Enumerable.Range(0, Captains).Select(i => new Sailing($"QV-{AccountIndex.FirstUid + i}")).ToArray();
        using (Start())
            for (var i = 0; i < Captains; i++)
                Assert.True(Ask(new() { op = "guest", device = $"device {i}" }).ok);

        var dice = new Dice(3);
        for (var crash = 0; crash < crashes; crash++)
        {
            var service = Start();
            var isOver = false;
            var senders = saves.Select(captain => Task.Run(() => { while (!Volatile.Read(ref isOver)) captain.Save(Ask); })).ToArray();
            await Task.Delay(dice.Range(30, 400));
            service.Dispose();      // kills it at once
            Volatile.Write(ref isOver, true);
            await Task.WhenAll(senders);
            foreach (var captain in saves) captain.Check(Data);
        }

        using (Start())
            foreach (var captain in saves) captain.Save(Ask);       // whatever was still open comes again
        var lines = Directory.GetFiles(Path.Combine(Data, "ledger")).SelectMany(File.ReadLines).Where(line => line.EndsWith('}'));
        var keys = lines.Select(line => Json.Read<LedgerEntry>(line)!.key).ToList();
        Assert.Equal(keys.Distinct().Count(), keys.Count);
        Assert.Empty(saves.SelectMany(captain => captain.Acknowledged).Except(keys));
        foreach (var document in Directory.GetFiles(Data, "*.json", SearchOption.AllDirectories))
            Assert.NotNull(Json.Read<ProfileData>(File.ReadAllText(document)));
        TestContext.Current.TestOutputHelper?.WriteLine($"{crashes} crashes, {saves.Sum(captain => captain.Acknowledged.Count)} saves acknowledged");
    }

    [Fact]
    public void Ends_with_code_2_when_its_accounts_are_lost_or_a_database_is_asked_for()
    {
        using (Start()) Assert.True(Ask(new() { op = "guest", device = "tablet" }).ok);
        foreach (var file in Directory.GetFiles(Data)) File.Delete(file);
        using var lost = Service();
        lost.Says("restore accounts.json");
        Assert.Equal(2, lost.Ended(20));
        Assert.Empty(Directory.GetFiles(Data));

        using var database = Service("--profile-store", "mongo");
        database.Says("MongoDB storage needs a server build");
        Assert.Equal(2, database.Ended(20));
    }

    SeaProcess Start()
    {
        var service = Service();
        service.Says("Profile service ready");
        return service;
    }

    SeaProcess Service(params string[] more)
    {
        var secret = Path.Combine(root, "secret.json");
        File.WriteAllText(secret, Json.Write(new ProfileArgs.SecretFile { secret = Secret }));
        return new SeaProcess(["--profile-service", "--profile-data", Data, "--profile-port", port.ToString(), "--profile-secret-file", secret, .. more]);
    }

    ProfileResponse Ask(ProfileRequest request) => ProfileClient.SendTo(new("127.0.0.1", null, port), request, 3000);

    static int FreePort()
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    public void Dispose() => Directory.Delete(root, true);

    /// One captain whose sea server saves without a pause, one save after the other, and repeats what was not acknowledged.
    sealed class Sailing(string uid)
    {
        public readonly List<string> Acknowledged = [];
        long gold = 1, saved;

        public void Save(Func<ProfileRequest, ProfileResponse> ask)
        {
            var key = $"{uid}:{gold}";
            var profile = StarterProfile.Create(uid, "Anne");
            profile.gold = gold;
            var reply = ask(new()
            {
                op = "save", secret = Secret, server = "emerald", profile = profile,
                ledger = [new LedgerEntry { atUnixMs = gold, uid = uid, reason = "combat", key = key, delta = "gold:+1" }],
            });
            if (!reply.ok) { Assert.True(reply.IsUnanswered, reply.error); return; }
            Acknowledged.Add(key);
            saved = gold++;
        }

        /// The last save may be there although nobody heard of it.
        public void Check(string data)
        {
            var stored = Json.Read<ProfileData>(File.ReadAllText(Path.Combine(data, "profiles", uid + ".json")))!;
            Assert.InRange(stored.gold, Math.Max(saved, 1), saved == 0 ? StarterProfile.Gold : gold);
        }
    }
}
