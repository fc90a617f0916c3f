/*
 * Measures two things about 256 ships with running buffs: what their loadouts add to a server's
 * frame, and whether they send anything while nothing changes. Run starts a server with one real
 * client, launches the ships and times frames with the loadouts enabled and disabled. It then
 * enables them again and counts the bytes that reach the client in a quiet spell. The answer is 0
 * only if the time limit is kept and the quiet spell brought nothing.
 */
using System.Diagnostics;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Benchmarks;

/// What the things aboard cost a sea server: in each frame the carpenters look round, and every ship asks how fast they make her.
static class Loadouts
{
    const string Template = "Laden";
    const int Captains = 256,
        Buffs = 10,
        Frames = 600,
        QuietSeconds = 5;
    const double Limit = 0.2; // milliseconds

    [Benchmark(
        "loadouts",
        "what 256 loadouts with ten running buffs each add to a sea server's frame, their garbage, and what they send unchanged"
    )]
    static int Run(string[] _)
    {
        App.Headless = true;
        App.Install();
        Shipped.Load();
        NetTemplates.Register(Template, static ship =>
        {
            ship.Add<ShipHullHealth>();
            ship.Add<ShipLoadout>();
        });
        var session = NetSession.Current;
        session.StartServer(0, "127.0.0.1");
        using var crew = new Crew();
        var sent = 0L;
        crew.Send(session.Port, "plain").Received += (_, _, packet) => sent += packet.Length;
        Rest(crew, 1);

        var ships = new ShipLoadout[Captains];
        for (var i = 0; i < Captains; i++)
            ships[i] = Launch();
        var with = Measure(ships);
        foreach (var ship in ships)
            ship.Enabled = false;
        // The empty array leaves out the questions about speed as well, so the difference holds
        // both the loadouts' own work and the 256 reads of SpeedMultiplier.
        var without = Measure([]);
        foreach (var ship in ships)
            ship.Enabled = true;
        var cost = with.Milliseconds - without.Milliseconds;
        Console.WriteLine(
            $"{Captains} loadouts with {ships[0].Running.Count} buffs each: {cost:0.000} ms a frame (limit {Limit}), {with.Bytes - without.Bytes:0} bytes of garbage"
        );

        // The crew is not stepped while frames are measured. This second lets the client catch up
        // and the newly enabled loadouts settle before the count is noted.
        Rest(crew, 1);
        var first = sent;
        Rest(crew, QuietSeconds);
        Console.WriteLine(
            $"A client in sight of them got {first / 1024} KB, and in the next {QuietSeconds} s without a change {sent - first} bytes"
        );
        // Without the check that something arrived at first, a client that received nothing at all
        // would pass as a quiet one.
        return cost <= Limit && first > 0 && sent == first ? 0 : 1;
    }

    static ShipLoadout Launch()
    {
        var ship = NetTemplates.Create(Template, default).Get<ShipLoadout>()!;
        ship.Net.Spawn();
        var buffs = LoadoutCatalog.All.Where(static entry =>
            entry is { Duration: > 0, Target: ActionTarget.None, Stealth: false, Retired: false }
        );
        // The ends lie 3600 past the ship's own clock, to keep the buffs running throughout. A
        // catalogue with fewer than ten matching entries gives fewer, which is why the report
        // prints the count found on a ship.
        foreach (var entry in buffs.Take(Buffs))
            ship.BuffEnd[entry.Index] = ship.Now + 3600;
        return ship;
    }

    static (double Milliseconds, double Bytes) Measure(ShipLoadout[] ships)
    {
        var speed = 0f;
        void Frame()
        {
            Loop.Frame();
            foreach (var ship in ships)
                speed += ship.SpeedMultiplier;
        }
        // The first two results only warm the code up, with a pause between them; the third
        // counts.
        Median.Take(Frame, Frames);
        Thread.Sleep(300); // the optimising compiler works in the background
        Median.Take(Frame, Frames);
        return Median.Take(Frame, Frames);
    }

    static void Rest(Crew crew, double seconds)
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; Thread.Sleep(10))
        {
            crew.Step();
            Loop.Frame();
        }
    }
}
