/*
 * Opens the server at its start, launches the ships nobody steers and then one for each client
 * that connects. OnUpdate keeps them all under way, while two hooks in the loop time every frame
 * and Measure prints the figures every ten seconds. Another process reads these lines: CrowdedSea
 * looks for "port " and "figures" at their head, so a change here needs one there.
 */
using System.Diagnostics;
using System.Numerics;
using Harrowdeep.Net;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// Sails every ship to one place after another, and tells how the server keeps up.
sealed class Fleet : Component
{
    const double OrderEvery = 12,
        FiguresEvery = 10;

    readonly List<ShipMotor> ships = [];
    readonly List<double> frames = []; // milliseconds of work
    readonly Dice dice = new(3);
    double nextFigures = FiguresEvery,
        lastCpu,
        lastAt;
    long lastFrame,
        lastGarbage,
        frameBegan;

    /// <summary>
    /// Read once, in OnStart, so it must be set right after the component is added.
    /// </summary>
    public int Others { get; set; }

    protected override void OnStart()
    {
        ShipNavGrid.EnsureBuilt(720);
        ShipInterestManager.Install(Object);
        var session = NetSession.Current;
        session.StartServer(0, "127.0.0.1");
        for (var i = 0; i < Others; i++)
            Launch(0);
        session.Connected += Launch;
        // Measure reads this mark at the end of the same frame, so waiting between two frames
        // isn't counted.
        Loop.On(Phase.Receive, () => frameBegan = Stopwatch.GetTimestamp(), -1000);
        Loop.On(Phase.End, Measure, 900);
        Console.WriteLine($"port {session.Port}");
    }

    void Launch(ulong client)
    {
        var ship = NetTemplates.Create(GreyboxShipSpawner.Template, OpenWater.Anywhere(dice), Quaternion.Identity);
        var net = ship.Get<NetObject>()!;
        // Client 0 means no captain; any other number makes the ship that client's own.
        if (client == 0)
            net.Spawn();
        else
            net.SpawnAsPlayer(client);
        ships.Add(ship.Get<ShipMotor>()!);
    }

    protected override void OnUpdate()
    {
        // A ship at rest gets an order at once. One under way gets a new one every 12 seconds on
        // average: with frames of 1/60 second, the chance is 1 in 720 each.
        foreach (var ship in ships)
            if (!ship.Sailing || dice.Chance(Clock.Delta / OrderEvery))
                ship.SailTo(OpenWater.Anywhere(dice));
    }

    void Measure()
    {
        frames.Add(Stopwatch.GetElapsedTime(frameBegan).TotalMilliseconds);
        if (Clock.Real < nextFigures)
            return;
        nextFigures = Clock.Real + FiguresEvery;
        var cpu = Environment.CpuUsage.TotalTime.TotalSeconds;
        var garbage = GC.GetTotalAllocatedBytes();
        // The places below need the order: of 600 frames, number 300 is the half and 594 the 99%.
        frames.Sort();
        Console.WriteLine(
            $"figures ships={ships.Count} fps={(Clock.Frame - lastFrame) / (Clock.Real - lastAt):F0}"
                + $" cpu={(cpu - lastCpu) / (Clock.Real - lastAt) * 100:F0}%"
                + $" frame={frames.Average():F1}ms half={frames[frames.Count / 2]:F1}ms 99%={frames[frames.Count * 99 / 100]:F1}ms longest={frames[^1]:F1}ms"
                + $" garbage={(garbage - lastGarbage) / frames.Count}"
        );
        frames.Clear();
        (lastFrame, lastAt, lastCpu, lastGarbage) = (Clock.Frame, Clock.Real, cpu, garbage);
    }
}
