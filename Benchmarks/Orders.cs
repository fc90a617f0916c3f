using System.Diagnostics;
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;

namespace Harrowdeep.Benchmarks;

/// Captains who trade: their orders and all that follows them, which is ships, values and the owners' own copies.
static class Orders
{
    const int Captains = 64,
        EachSecond = 4,
        FrameRate = 30,
        Seconds = 15;
    const double Limit = 0.1;

    static readonly (ShopOp Op, string Id, int Amount)[] errand =
    [
        (ShopOp.BuyCannon, "pdr8", 1),
        (ShopOp.UnequipAll, "", 1),
        (ShopOp.Equip, "pdr8", 1),
        (ShopOp.BuyAmmoShots, "hollow", 10),
    ];

    static readonly List<CaptainProfile> captains = [];

    [Benchmark("orders", "64 captains who each give four orders a second: how much of a core that takes from a sea server")]
    static int Run(string[] _)
    {
        App.Headless = true;
        App.Install();
        using var shipped = Shipped.Load();
        var session = NetSession.Current;
        session.StartServer(0, "127.0.0.1");
        session.Connected += Launch;
        using var crew = new Crew();
        for (var i = 0; i < Captains; i++)
            crew.Send(session.Port, "plain");
        while (captains.Count < Captains)
            Sail(crew, 1, isTrading: false);

        Sail(crew, Seconds, isTrading: true); // the optimising compiler works in the background
        var quiet = Sail(crew, Seconds, isTrading: false);
        var guns = Guns();
        var busy = Sail(crew, Seconds, isTrading: true);
        var share = busy - quiet;
        Console.WriteLine(
            $"{Captains} captains at rest {quiet:P1} of a core, trading {busy:P1}: their orders take {share:P1} (limit {Limit:P0})"
        );
        return share <= Limit && Guns() - guns >= Captains * Seconds * 0.9 ? 0 : 1;
    }

    static void Launch(ulong client)
    {
        var ship = NetTemplates.Create(GreyboxShipSpawner.Template, default);
        ship.Get<NetObject>()!.SpawnAsPlayer(client);
        var profile = StarterProfile.Create($"QV-{client}", $"Captain {client}");
        profile.gold = 1_000_000_000;
        var captain = ship.Get<CaptainProfile>()!;
        captain.ServerBind(new Captain(profile));
        captains.Add(captain);
    }

    static int Guns() =>
        captains.Sum(static captain =>
            captain.Captain!.Profile.cannons.Where(static stack => stack.type == "pdr8").Sum(static stack => stack.owned)
        );

    /// Answers how much of the time the server was at work.
    static double Sail(Crew crew, int seconds, bool isTrading)
    {
        var work = TimeSpan.Zero;
        var sailing = Stopwatch.StartNew();
        for (var frame = 0; frame < seconds * FrameRate; frame++)
        {
            while (sailing.Elapsed.TotalSeconds < frame / (double)FrameRate)
                Thread.Sleep(1);
            crew.Step();
            var start = Stopwatch.GetTimestamp();
            if (isTrading)
                Trade(frame);
            Loop.Frame();
            work += Stopwatch.GetElapsedTime(start);
        }
        return work / sailing.Elapsed;
    }

    /// Every captain's turn comes four times a second, spread over the frames.
    static void Trade(int frame)
    {
        for (var i = 0; i < captains.Count; i++)
        {
            var (before, now) = ((frame * EachSecond + i) / FrameRate, ((frame + 1) * EachSecond + i) / FrameRate);
            if (before == now)
                continue;
            var (op, id, amount) = errand[now % errand.Length];
            captains[i].ShopServerRpc((byte)op, id, 0, amount);
        }
    }
}
