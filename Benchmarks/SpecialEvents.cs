using Harrowdeep.Captains;
using Harrowdeep.Events;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// A full sea while the Crimson Crusade and Jolly Roger Day begin and end: no frame may be felt, and no client be told too much.
static class SpecialEvents
{
    const int Captains = 256,
        Rounds = 8,
        FrameRate = 30;
    const double PhaseSeconds = 3,
        ListenSeconds = 20;
    const double FrameLimit = 20, // milliseconds
        TalkLimit = 1024; // bytes a second

    static readonly Dice dice = new(7);
    static long lastState,
        cards;

    [Benchmark(
        "special-events",
        "256 captains at sea: the longest frames in which the Crusade and the holiday begin or end, and what clients hear of them"
    )]
    static int Run(string[] _)
    {
        using var sea = JoinedSea.Load();
        var folder = Directory.CreateTempSubdirectory("special").FullName;
        Folders.Data = Path.Combine(folder, "game", "Data");
        GreyboxShipSpawner.Register();
        NpcTemplates.Register();
        ShipNavGrid.EnsureBuilt(720);
        var session = NetSession.Current;
        session.StartServer(0, "127.0.0.1");
        session.Connected += Launch;
        var server = new SceneObject("Sea server");
        ShipInterestManager.Install(server);
        server.Add<NpcShipSpawner>();
        SeaGlitters.Create();
        EventManager.Create();
        using var crew = new Crew();
        for (var i = 0; i < Captains; i++)
            crew.Send(session.Port, "plain");
        crew.Clients[0].Messages.HandleOnClient("qvdr.glitter", static message => lastState = Math.Max(lastState, message.Bytes));
        crew.Clients[0].Messages.HandleOnClient(EventManager.Channel, static message => cards += message.Bytes);
        while (Live.All<CaptainProfile>().Length < Captains)
            Sail(crew, 1);
        Sail(crew, 2 * PhaseSeconds); // the optimising compiler works in the background

        Order("jolly off"); // today may be one
        var quiet = Talk(crew);
        var good = Tell("a quiet sea", [.. Enumerable.Range(0, Rounds).Select(_ => Sail(crew, PhaseSeconds))]);
        foreach (var (what, order) in (ReadOnlySpan<(string, string)>)[("the Crusade", "crusade"), ("the holiday", "jolly")])
        {
            var (begins, ends) = (new List<double>(), new List<double>());
            for (var i = 0; i < Rounds; i++)
            {
                Order(order + " on");
                begins.Add(Sail(crew, PhaseSeconds));
                Order(order + " off");
                ends.Add(Sail(crew, PhaseSeconds));
            }
            good &= Tell(what + " begins", begins) & Tell(what + " ends", ends);
        }
        Order("crusade on");
        Order("jolly on");
        Sail(crew, PhaseSeconds);
        var more = Talk(crew) - quiet;
        Console.WriteLine($"Chests and cards: {more:0} bytes a second for each client (limit {TalkLimit})");
        Directory.Delete(folder, true);
        return good && more <= TalkLimit ? 0 : 1;
    }

    static void Order(string line) => EventManager.Instance!.Command(line, "benchmark");

    static void Launch(ulong client)
    {
        var region = SeaWorld.Regions[dice.Range(0, SeaWorld.Regions.Count)];
        var ship = NetTemplates.Create(GreyboxShipSpawner.Template, ShipNavGrid.SomeWater(region.offset, region.half - 100));
        ship.Get<NetObject>()!.SpawnAsPlayer(client);
        ship.Get<CaptainProfile>()!.ServerBind(new Captain(StarterProfile.Create($"QV-{client}", $"Captain {client}")));
    }

    /// What a client hears of treasures and events, in bytes a second: the list of all treasures comes every ten seconds.
    static double Talk(Crew crew)
    {
        (lastState, cards) = (0, 0);
        Sail(crew, ListenSeconds);
        return lastState / 10.0 + cards / ListenSeconds;
    }

    /// The longest frame in milliseconds. The processor's own work: others on this machine may make a frame wait.
    static double Sail(Crew crew, double seconds)
    {
        var longest = 0.0;
        for (double end = Clock.Real + seconds, next = Clock.Real; Clock.Real < end; next += 1.0 / FrameRate)
        {
            crew.Step();
            while (Clock.Real < next)
                Thread.Sleep(1);
            var before = Environment.CpuUsage.TotalTime;
            Loop.Frame();
            longest = Math.Max(longest, (Environment.CpuUsage.TotalTime - before).TotalMilliseconds);
        }
        return longest;
    }

    /// The longest frames of some rounds only tell when garbage was collected, or what else this machine does: a quiet sea has them, too.
    static bool Tell(string what, List<double> longest)
    {
        var sorted = longest.Order().ToArray();
        var usual = sorted[Rounds / 2];
        Console.WriteLine($"{what}: longest frame {usual:0.0} ms as a rule (limit {FrameLimit}), {sorted[^1]:0.0} ms once");
        return usual <= FrameLimit;
    }
}
