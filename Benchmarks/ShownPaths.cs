/*
 * Runs a server and a client in one process, over a simulated line with delay, jitter and loss,
 * and measures how far the client's picture strays from the truth. In each frame the clock moves
 * on, the loop runs and each Track notes where its ship truly is. Compare then sets the client's
 * copy against the true place at the moment that the client is showing, so the delay itself is
 * told apart, as late. Time is stepped by hand, 60 frames to a second, and does not depend on the
 * machine's speed.
 */
using Harrowdeep.Ships;
using Harrowdeep.Tests;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// How far a client shows ships from where they were at the moment that it shows, on a line that is late, uneven and loses packets.
static class ShownPaths
{
    const string Template = "Shown";
    /// <summary>
    /// Ten seconds to settle and two minutes to measure, at 60 frames a second.
    /// </summary>
    const int WarmUp = 600,
        Frames = 7200;
    const float Frame = 1 / 60f,
        Around = 240, // metres
        Near = 80,
        Far = 160,
        Turning = 20; // degrees a second

    /// Where a ship truly was in each of the last frames.
    sealed class Track(ShipMotor ship)
    {
        /// <summary>
        /// A ring of 64 frames, a little over a second. At counts on it being full, which WarmUp
        /// sees to.
        /// </summary>
        const int Length = 64;
        readonly (double Time, Vector3 Place, float Heading)[] places = new (double, Vector3, float)[Length];
        int count;

        public ShipMotor Ship => ship;
        public Vector3? LastSeen { get; set; }
        public float? LastSpeed { get; set; }

        public void Note() => places[count++ % Length] = (Clock.Time, ship.Position, Turn.HeadingOf(ship.Rotation));

        /// <summary>
        /// Searches backwards from the newest pair of frames for the one around the time and
        /// interpolates between its ends. With frames at 10.000 and 10.0167, a time of 10.010 gives
        /// a share of 0.6. Times older than about a second are no longer held, and then it throws.
        /// </summary>
        public (Vector3 Place, float Heading, float TurnRate) At(double time)
        {
            for (var i = count - 2; i > count - Length; i--)
            {
                var (from, to) = (places[i % Length], places[(i + 1) % Length]);
                if (from.Time > time)
                    continue;
                var share = (float)((time - from.Time) / (to.Time - from.Time));
                // The short way round: from 350 to 10 degrees is a turn of 20, not -340. Divided
                // by the frame's length it becomes a rate, so half a degree in a frame is 30
                // degrees a second.
                var turn = Difference(to.Heading, from.Heading);
                return (Vector3.Lerp(from.Place, to.Place, share), from.Heading + turn * share, turn / Frame);
            }
            throw new InvalidOperationException("Shown later than a second.");
        }
    }

    [Benchmark(
        "shown",
        "130 ships around a captain: how far he sees them from their true places, near, far and turning, and how evenly they sail"
    )]
    static int Run(string[] arguments)
    {
        var ships = NetBenchmarks.Number(arguments, 0, 130);
        using var islands = JoinedSea.Load();
        ShipNavGrid.EnsureBuilt(720);
        var clock = new ManualClock(new DateTime(2026, 1, 1));
        Clock.Source = clock;
        NetTemplates.Register(Template, static ship =>
        {
            ship.Add<NetPose>();
            ship.Add<ShipMotor>();
            ship.Add<ShipBuoyancy>().heightSmooth = 30;
        });
        var network = new MemoryNetwork
        {
            Delay = 0.05,
            Jitter = 0.015,
            Loss = 0.02,
        };
        Loop.On(Phase.Receive, network.Deliver);
        using var server = new NetWorld(network.Server);
        NetWorld.Current = server;
        var link = network.Connect(1);
        using var client = new NetWorld(link);
        var dice = new Dice(3);
        var middle = SeaWorld.Regions[0].offset + new Vector3(100, 0, 100);
        var tracks = new Track[ships];
        for (var i = 0; i < ships; i++)
        {
            // Ship 0 belongs to the client and lies in the middle; the others are strewn around
            // it.
            var ship = NetTemplates.Create(Template, i == 0 ? middle : OpenWater.Around(middle, Around, dice));
            if (i == 0)
                ship.Get<NetObject>()!.SpawnAsPlayer(1);
            else
                ship.Get<NetObject>()!.Spawn();
            tracks[i] = new Track(ship.Get<ShipMotor>()!);
        }
        // Noted at the end of the frame, when the ships have moved, so the places fit the clock's
        // time of that frame.
        Loop.On(Phase.End, () =>
        {
            foreach (var track in tracks)
                track.Note();
        });
        Step(WarmUp);

        var (near, far, turning, sinking, headings, jerks, late) = (
            new List<float>(),
            new List<float>(),
            new List<float>(),
            new List<float>(),
            new List<float>(),
            new List<float>(),
            new List<float>()
        );
        var before = link.BytesIn;
        for (var i = 0; i < Frames; i++)
        {
            Step(1);
            late.Add((float)(Clock.Time - client.ShownTime) * 1000);
            foreach (var track in tracks)
                Compare(track);
        }
        // Frames times Frame is 120 seconds: 1,228,800 bytes in that time would be 10 KB/s.
        Console.WriteLine($"bytes    {(link.BytesIn - before) / 1024.0 / Frames / Frame:F2} KB/s");
        Tell("late", late, "ms");
        Tell("near", near, "cm");
        Tell("far", far, "cm");
        Tell("turning", turning, "cm");
        Tell("heading", headings, "degrees");
        Tell("height", sinking, "cm off the water");
        Tell("jerk", jerks, "cm/s from frame to frame");
        return 0;

        // Adds one frame of one ship to the lists. Positions are in metres and the lists in
        // centimetres, hence the factors of 100. Ships between Near and Far count in neither of
        // the two, while turning takes them at any distance.
        void Compare(Track track)
        {
            var seen = client.Find(track.Ship.Net.Id)!;
            var (place, heading, turnRate) = track.At(client.ShownTime);
            var off = Flat(seen.Position - place) * 100;
            var away = Flat(place - tracks[0].Ship.Position);
            if (away < Near)
                near.Add(off);
            if (away > Far)
                far.Add(off);
            if (MathF.Abs(turnRate) > Turning)
                turning.Add(off);
            headings.Add(MathF.Abs(Difference(Turn.HeadingOf(seen.Rotation), heading)));
            sinking.Add(MathF.Abs(seen.Position.Y - track.At(client.ShownTime).Place.Y) * 100);
            // A change of speed needs three sightings: the first gives a place, the second a
            // speed, and the third the first jerk. From 1000 to 1030 cm/s adds 30.
            if (track.LastSeen is { } last)
            {
                var speed = Flat(seen.Position - last) / Frame * 100;
                if (track.LastSpeed is { } lastSpeed)
                    jerks.Add(MathF.Abs(speed - lastSpeed));
                track.LastSpeed = speed;
            }
            track.LastSeen = seen.Position;
        }

        void Step(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                // Ship 0 is never sent anywhere, so distances are taken from a captain without a
                // course. Another ship gets a new goal when it has arrived, or before that with a
                // chance of 1 in 720 a frame, about once in 12 seconds.
                foreach (var track in tracks)
                    if (track != tracks[0] && (!track.Ship.Sailing || dice.Chance(Frame / 12)))
                        track.Ship.SailTo(OpenWater.Around(middle, Around, dice));
                clock.Step(Frame);
                Loop.Frame();
            }
        }
    }

    /// <summary>
    /// Leaves out the height, which Compare judges by itself.
    /// </summary>
    static float Flat(Vector3 way) => new Vector2(way.X, way.Z).Length();

    /// <summary>
    /// The result lies between -180 and 180, so headings on either side of north compare rightly.
    /// </summary>
    static float Difference(float to, float from) => MathF.IEEERemainder(to - from, 360);

    /// <summary>
    /// Sorts the caller's list in place and needs at least one value. Of 936,000 values, from 130
    /// ships over 7200 frames, index 926,640 marks the 99 of 100.
    /// </summary>
    static void Tell(string what, List<float> values, string unit)
    {
        values.Sort();
        Console.WriteLine(
            $"{what, -8} {values.Average():F2} {unit}, 99 of 100 under {values[values.Count * 99 / 100]:F2}, most {values[^1]:F1}"
        );
    }
}
