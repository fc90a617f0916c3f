/*
 * Builds a sea server with a spawner and an event archive in a temporary folder, then measures
 * twice. SendWaves times how long a new run takes to send out its ships; Fight keeps three runs
 * going without ships and compares the processor's use with and without blows. Begin makes the
 * runs for both, and all of them write to the one archive. Each part answers whether it kept its
 * limits, and the exit code is 0 only if both did.
 */
using System.Diagnostics;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;
using Harrowdeep.Ships;

namespace Harrowdeep.Benchmarks;

/// What world events cost the sea server beside their ships: sending them out, counting blows, telling everybody, saving.
static class EventFleets
{
    const int Captains = 256,
        Events = 3,
        ShipsEach = 20,
        OldRuns = 20,
        Waves = 15;
    const int FrameRate = 30,
        Seconds = 20;
    /// <summary>
    /// Seconds between two blows of one captain: 256 captains strike about 183 times a second.
    /// </summary>
    const double Reload = 1.4;
    const double WaveLimitMs = 10,
        HoldUpLimitMs = 1,
        CoreLimit = 0.02;

    static readonly ProfileData[] captains =
    [
        .. Enumerable.Range(1, Captains).Select(static i => StarterProfile.Create($"QV-{100_000 + i}", $"Captain {i}")),
    ];

    [Benchmark("events", "256 captains fight 60 event ships, with 20 old runs in the state: a wave's arrival, saves, use of one core")]
    static int Run(string[] _)
    {
        using var sea = JoinedSea.Load();
        ShipNavGrid.EnsureBuilt(720);
        NpcTemplates.Register();
        NetSession.Current.StartServer(0, "127.0.0.1");
        new SceneObject("NPC spawner").Add<NpcShipSpawner>();
        Loop.Frame();
        var folder = Directory.CreateTempSubdirectory("events").FullName;
        try
        {
            var archive = new EventArchive(Path.Combine(folder, "state.json")) { HasOfficeCopy = true }; // no office is here: it writes all the same
            // Each old run lists all 256 captains, so the saved state carries 5,120 more
            // participants.
            for (var i = 0; i < OldRuns; i++)
                archive.State.instances.Add(OldRun(i));
            var wave = SendWaves(archive);
            // Fight runs even when a wave was too slow, so one start prints all the figures.
            return Fight(archive) & wave ? 0 : 1;
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    static EventInstance OldRun(int number) =>
        new()
        {
            instanceId = $"old-{number}",
            eventId = "old",
            state = EventState.Completed,
            participants =
            [
                .. captains.Select(static captain => new EventParticipant
                {
                    uid = captain.uid,
                    name = captain.name,
                    damage = 1234.5f,
                    rewarded = true,
                }),
            ],
        };

    static EventRun Begin(EventArchive archive, int number)
    {
        var def = new EventDef
        {
            id = $"fleet_{number}",
            name = "Fleet",
            spawns =
            [
                new()
                {
                    npcType = "reef_raider",
                    count = ShipsEach,
                    radius = 200,
                },
            ],
        };
        var record = new EventInstance
        {
            instanceId = def.id,
            eventId = def.id,
            state = EventState.Starting,
        };
        // The record goes into the archive's state as well as to the run. SendWaves must take it
        // out again, because Fight begins with the ids fleet_0 to fleet_2 once more.
        archive.State.instances.Add(record);
        return new EventRun(archive, new EventRewards(archive), def, record) { IsOurs = true };
    }

    /// The compiler has seen all this when a sea has its common ships.
    static bool SendWaves(EventArchive archive)
    {
        var times = new List<double>();
        for (var i = 0; i < Waves; i++)
        {
            var run = Begin(archive, i);
            var start = Stopwatch.GetTimestamp();
            // The first step of a starting run sends out its ships, and it alone is timed;
            // cancelling and clearing up come after the clock was read.
            run.Step();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            run.Cancel("the clock");
            archive.State.instances.Remove(run.Record);
            Loop.Frame();
        }
        Console.WriteLine(
            $"A wave of {ShipsEach} ships: {times[(Waves / 2)..].Max():0.0} ms (limit {WaveLimitMs}), the first {times[0]:0.0} ms"
        );
        // Only waves 7 to 14 are judged, by the slowest of them. The seven before are practice.
        return times[(Waves / 2)..].Max() <= WaveLimitMs;
    }

    static bool Fight(EventArchive archive)
    {
        var runs = Enumerable.Range(0, Events).Select(i => Begin(archive, i)).ToArray();
        foreach (var run in runs)
            run.Step();
        // What the ships themselves do isn't the events' work.
        foreach (var ship in Live.All<ShipHullHealth>().ToArray())
            ship.Net.Despawn();
        // Goes with its ships, so that it adds no work of its own to the figures below.
        Live.First<NpcShipSpawner>()!.Object.Destroy();
        // Its answer is dropped: this round only warms up the code. The next two differ in the
        // blows alone, so busy less quiet is what the fight costs: 5% less 4% is 1%, within the
        // limit.
        Sail(archive, runs, isFighting: true);
        var (quiet, _) = Sail(archive, runs, isFighting: false);
        var (busy, holdUp) = Sail(archive, runs, isFighting: true);
        Console.WriteLine($"A frame in which something is saved: {holdUp:0.00} ms (limit {HoldUpLimitMs})");
        Console.WriteLine($"Use of one core: {busy - quiet:P1} (limit {CoreLimit:P0}); {quiet:P1} without a fight");
        return holdUp <= HoldUpLimitMs && busy - quiet <= CoreLimit;
    }

    /// Answers the processor time of all threads as a share of one core, and how long the frames with a save take: they are the longest,
    /// two every two seconds. The longest of all only tell what else this machine does.
    static (double Core, double SavingMs) Sail(EventArchive archive, EventRun[] runs, bool isFighting)
    {
        var turn = 0.0;
        var frames = new List<double>();
        var process = Process.GetCurrentProcess();
        var (cpu, sailing) = (process.TotalProcessorTime, Stopwatch.StartNew());
        for (var frame = 0; frame < Seconds * FrameRate; frame++)
        {
            // Keeps to real time, since the share of a core depends on it: frame 30 doesn't begin
            // before one second has passed. A late frame starts at once.
            while (sailing.Elapsed.TotalSeconds < frame / (double)FrameRate)
                Thread.Sleep(1);
            var start = Stopwatch.GetTimestamp();
            // Each frame adds 256 / 1.4 / 30, about 6.1 blows. Six are struck and the rest stays
            // in turn, so about every eleventh frame has a seventh. A frame's blows all go to one
            // run, from captains next to each other.
            if (isFighting)
                for (turn += Captains / Reload / FrameRate; turn >= 1; turn--)
                    runs[frame % Events].Count(captains[(frame * 7 + (int)turn) % Captains], 100);
            // Every 15th frame, so each run steps twice a second.
            if (frame % (FrameRate / 2) == 0)
                foreach (var run in runs)
                    run.Step();
            archive.SaveIfDue();
            Loop.Frame();
            frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        // Drops the values that Process keeps, so that the processor time below is a new reading.
        process.Refresh();
        frames.Sort();
        // 0.8 seconds of work in 20 are 0.04 of a core. The tenth longest frame stands in the
        // middle of the twenty or so with a save.
        return ((process.TotalProcessorTime - cpu) / sailing.Elapsed, frames[^(Seconds / 2)]);
    }
}
