using System.Diagnostics;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Benchmarks;

/// What guilds cost the profile service, and everybody else.
static partial class ProfileServiceLoad
{
    const int MembersEach = 20,
        Pages = 200;

    [Benchmark("guilds", "[accounts] [seconds]: pages of the guilds' Hall of Fame, donations, and saves beside them")]
    static int Guilds(string[] args)
    {
        var accounts = args.Length > 0 ? int.Parse(args[0]) : 100_000;
        var seconds = args.Length > 1 ? int.Parse(args[1]) : 10;
        var root = Directory.CreateTempSubdirectory("harrowdeep-profiles-").FullName;
        try
        {
            Populate(Path.Combine(root, "data"), accounts);
            Found(Path.Combine(root, "data"), accounts);
            using var office = new Office(root, secondsToTheHour: 3000);
            Console.WriteLine($"start with {accounts / MembersEach:N0} guilds: {office.StartSeconds:0.00} s");
            ProfileResponse Ask(ProfileRequest request)
            {
                request.secret = Secret;
                var reply = ProfileClient.SendTo(new("127.0.0.1", null, office.Port), request, 60_000);
                return reply.ok ? reply : throw new InvalidOperationException(reply.error);
            }
            var token = Ask(new() { op = "guest", device = "benchmark" }).token;
            Ask(new() { op = "rank_run" });
            var donations = 0;
            void Page(int i, string category) =>
                Ask(
                    new()
                    {
                        op = "hall",
                        token = token,
                        hallCategory = category,
                        hallPage = i,
                        release = true,
                    }
                );
            Time("first page of a table", 5, i => Page(1, new[] { "xp", "renown", "npc_sinks", "damage", "treasures" }[i]));
            Time("page", Pages, i => Page(i + 1, "xp"));
            Time("guilds_for 256 captains", Pages, i =>
                Ask(
                    new()
                    {
                        op = "guilds_for",
                        line = string.Join(',', Enumerable.Range(i, 256).Select(captain => $"QV-{FirstUid + captain}")),
                    }
                )
            );
            void Donate() =>
                Ask(
                    new()
                    {
                        op = "guild_deposit",
                        uid = $"QV-{FirstUid + Interlocked.Increment(ref donations) % accounts}",
                        port = 5,
                        order = Guid.NewGuid().ToString("N"),
                    }
                );
            Time("donation", Pages, _ => Donate());
            Console.WriteLine($"donations side by side: {PerSecond(Senders, seconds, Donate):0} a second");

            var letter = new SaveLetter(Math.Min(accounts, AtSea));
            Print("saves alone", OnTheBeat(seconds, save => letter.Send(office.Port, save)));
            var isOver = false;
            var reader = new Thread(() =>
            {
                for (var i = 0; !Volatile.Read(ref isOver); i++)
                {
                    Page(i % 500, "xp");
                    Donate();
                    Thread.Sleep(20);
                }
            });
            reader.Start();
            Print("saves beside pages and donations", OnTheBeat(seconds, save => letter.Send(office.Port, save)));
            Volatile.Write(ref isOver, true);
            reader.Join();
            return 0;
        }
        finally
        {
            Directory.Delete(root, recursive: true);
        }
    }

    static void Time(string what, int times, Action<int> work)
    {
        var all = Enumerable
            .Range(0, times)
            .Select(i =>
            {
                var began = Stopwatch.GetTimestamp();
                work(i);
                return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
            })
            .Order()
            .ToList();
        Console.WriteLine($"{what}: median {all[times / 2]:0.0} ms, longest {all[^1]:0.0} ms");
    }

    /// Everybody belongs to a guild that has been busy for a while.
    static void Found(string data, int accounts)
    {
        var folder = Directory.CreateDirectory(Path.Combine(data, "guilds")).FullName;
        for (var first = 0; first < accounts; first += MembersEach)
        {
            var guild = new Guild
            {
                id = $"{first:x12}",
                name = $"Guild {first}",
                tag = $"{first / MembersEach:X4}",
                created = first,
            };
            for (var i = first; i < Math.Min(accounts, first + MembersEach); i++)
                guild.members.Add(
                    new GuildMember
                    {
                        uid = $"QV-{FirstUid + i}",
                        name = $"Captain_{i}",
                        role = i == first ? GuildMember.Leader : GuildMember.Member,
                    }
                );
            for (var i = 0; i < Guild.MaxLog; i++)
                guild.log.Add(
                    new GuildLog
                    {
                        t = i,
                        kind = "donation",
                        who = "Captain",
                        text = "Donated 1 000 gold",
                    }
                );
            File.WriteAllText(Path.Combine(folder, guild.id + ".json"), Json.Write(guild));
        }
    }
}
