/*
 * Compares a sea server's frame with the guild islands' towers at work and with them switched off,
 * while the same 256 captains are present. Run starts the server on a temporary data folder,
 * clears away the ships that are already there, creates the islands and has Launch place the
 * captains around the towers. Sail then runs frames at a steady 30 a second and answers their mean
 * cost. The order matters, since the towers are told from other ships only by when the list is
 * taken.
 */
using System.Diagnostics;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Npc;
using Harrowdeep.Ships;

namespace Harrowdeep.Benchmarks;

/// What the guild islands' towers cost a sea server's frame while its captains sail among them.
static class IslandTowers
{
    const string Template = "Passing captain";
    const int Captains = 256;
    const int FrameRate = 30,
        Seconds = 12;
    const float Reach = 197; // they see a little farther
    const double Limit = 0.15; // milliseconds

    [Benchmark("islands", "what the towers of all guild islands add to a sea server's frame among 256 captains, and their garbage")]
    static int Run(string[] _)
    {
        using var sea = JoinedSea.Load();
        var folder = Directory.CreateTempSubdirectory("islands");
        var usual = Folders.Data;
        // Data goes to a temporary folder during the run. The finally block puts the old path back
        // and deletes the folder even if the measurement throws.
        Folders.Data = Path.Combine(folder.FullName, "Data");
        try
        {
            ShipNavGrid.EnsureBuilt(720);
            NpcTemplates.Register();
            NetTemplates.Register(Template, static ship =>
            {
                ship.Add<ShipHullHealth>();
                ship.Add<ShipCannonBattery>();
                ship.Add<CaptainProfile>();
            });
            NetSession.Current.StartServer(0, "127.0.0.1");
            new SceneObject("NPC spawner").Add<NpcShipSpawner>();
            Loop.Frame();
            foreach (var ship in Live.All<ShipHullHealth>().ToArray())
                ship.Net.Despawn(); // the sea's common ships have benchmarks of their own
            var islands = GuildIslands.Create();
            Sail(2);
            // Taken after the common ships are gone and before the captains are launched, because
            // captains carry ShipHullHealth too and would otherwise be listed as towers.
            ShipHullHealth[] towers = [.. Live.All<ShipHullHealth>().ToArray()];
            Launch(towers);
            Sail(Seconds);
            var (with, garbage) = Sail(Seconds);
            // The towers stay in the sea and only their combat and the islands' component stop, so
            // the difference leaves out what their mere presence costs.
            islands.Enabled = false;
            foreach (var tower in towers)
                tower.Get<NpcShipCombat>()!.Enabled = false;
            var (without, others) = Sail(Seconds);
            Console.WriteLine(
                $"{towers.Length} towers among {Captains} captains: {with - without:0.000} ms a frame (limit {Limit}), {garbage - others:0} bytes of garbage"
            );
            return with - without <= Limit ? 0 : 1;
        }
        finally
        {
            Folders.Data = usual;
            folder.Delete(true);
        }
    }

    /// A third of them lie as near as one can without being shot at.
    static void Launch(ShipHullHealth[] towers)
    {
        for (var i = 0; i < Captains; i++)
        {
            var near = towers[i % towers.Length];
            var outward = Vector3.Transform(Vector3.UnitZ, near.Rotation);
            // The first 85 captains start on a tower itself, the others 250 out from one. Each is
            // then pushed outward a step at a time until no tower at all is nearer than 197, as a
            // neighbouring tower may be in reach too.
            var place = near.Position + outward * (i < Captains / 3 ? 0 : 250);
            while (Array.Exists(towers, tower => Vector3.Distance(tower.Position, place) < Reach))
                place += outward;
            NetTemplates.Create(Template, place).Get<NetObject>()!.Spawn();
        }
    }

    /// The mean of a frame, without the few in which the machine did something else.
    static (double Milliseconds, double Bytes) Sail(int seconds)
    {
        var times = new double[seconds * FrameRate];
        var watch = Stopwatch.StartNew();
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < times.Length; frame++)
        {
            // Holds frame n back until n/30 seconds have passed. A late frame is followed at once
            // by the next, until the schedule is caught up.
            while (watch.Elapsed.TotalSeconds < frame / (double)FrameRate)
                Thread.Sleep(1);
            var start = Stopwatch.GetTimestamp();
            Loop.Frame();
            times[frame] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
        Array.Sort(times);
        // Twelve seconds give 360 frames, of which the 356 shortest are averaged and the 4 longest
        // dropped. Garbage is shared among all 360.
        return (times.Take(times.Length * 99 / 100).Average(), garbage / (double)times.Length);
    }
}
