/*
 * Checks that ships seen by a client move as they do on the server, though poses come late,
 * unevenly or not at all. Most tests set the line's delay, jitter and loss, sail a ship on the
 * server each frame and measure the client's copy from frame to frame: its speed, its height on
 * the waves or its distance from the true course. The clock tests leave the network out and feed a
 * PoseClock by hand, calling Heard for each stamp and then Step once a frame. The last test packs
 * poses and reads them back.
 */
using Harrowdeep.World;

namespace Harrowdeep.Tests;

[Collection("Engine")]
public sealed class NetPoseTests : IDisposable
{
    const float Frame = 1 / 60f;
    readonly NetSea sea = new();

    public void Dispose() => sea.Dispose();

    [Theory]
    [InlineData(6, 0, 0, 0, 0)]
    [InlineData(6, 0, 0.08, 0.02, 0.05)]
    [InlineData(0.5, 0, 0.08, 0.02, 0.05)]
    [InlineData(6, 1.4, 0.08, 0.02, 0.05)]
    public void A_steady_course_looks_steady_on_a_rough_line(float speed, float turn, double delay, double jitter, double loss)
    {
        (sea.Network.Delay, sea.Network.Jitter, sea.Network.Loss) = (delay, jitter, loss);
        sea.Join(1);
        var ship = sea.Launch(1, new Vector3(300, 0.3f, 295));
        ship.Rotation = Quaternion.CreateFromYawPitchRoll(1, 0, 0);
        // Moves by Clock.Delta and runs in the update phase, so the ship keeps its true speed in
        // long and short frames alike.
        void Sail()
        {
            ship.Rotation = Quaternion.Normalize(Quaternion.CreateFromYawPitchRoll(turn * Clock.Delta, 0, 0) * ship.Rotation);
            ship.Position += ship.Object.Forward * speed * Clock.Delta;
        }
        Loop.On(Phase.Update, Sail);
        sea.Frames(60);

        var steps = new List<float>();
        var seen = sea.Seen(1, ship)!;
        for (var i = 0; i < 3000; i++)
        {
            // Every seventh frame lasts 0.03 seconds instead of a sixtieth. Each distance is
            // divided by the length of its own frame, so an even course yields equal speeds
            // whatever the frame.
            var (before, frame) = (seen.Position, i % 7 == 0 ? 0.03 : Frame);
            sea.Frames(1, frame);
            steps.Add(Vector3.Distance(before, seen.Position) / (float)frame);
        }
        // Loop is static and would go on sailing this ship in later tests.
        Loop.Off(Phase.Update, Sail);
        steps.Sort();
        var median = steps[steps.Count / 2];
        Assert.InRange(median, speed * 0.97f, speed * 1.03f);
        // Sorted, the first step is the slowest and the last the fastest: none may fall below half
        // the median or exceed its double, which rules out both standstills and jumps.
        Assert.InRange(steps[0], median / 2, median);
        Assert.InRange(steps[^1], median, median * 2);
        // The dot product of two rotations is the cosine of half the angle between them, so the
        // copy may trail by a quarter of a second of turning: at 1.4 that is 0.35 radians, and the
        // product must reach about 0.985. Abs is needed because q and -q are the same rotation.
        Assert.InRange(MathF.Abs(Quaternion.Dot(ship.Rotation, seen.Rotation)), MathF.Cos(turn * 0.125f) - 0.00001f, 1.00001f);
        // The copy is shown in the past and so lies behind: at speed 6 with a delay of 0.08 by at
        // most 6 * 0.23 = 1.38.
        Assert.InRange(Vector3.Distance(ship.Position, seen.Position), 0, speed * (0.12f + (float)delay + 0.03f));
    }

    /// The poses of far ships come in seldom; what lies between is guessed.
    [Theory]
    [InlineData(0, 0, 0, 0.03)]
    [InlineData(200, 0.02, 0, 0.03)]
    [InlineData(200, 0.02, 0.05, 0.05)]
    public void Ships_near_and_far_ride_the_waves_of_the_moment_that_is_shown(float distance, double jitter, double loss, float mostOff)
    {
        (sea.Network.Delay, sea.Network.Jitter, sea.Network.Loss) = (0.05, jitter, loss);
        sea.Join(1);
        // Client 1's own ship stands this far from the watched one, which makes the watched ship
        // near or far for that client.
        sea.Launch(1, new Vector3(distance, 0, 0));
        var ship = sea.Launch();
        void Sail() => ship.Position = OnTheWater(ship.Position + new Vector3(0.8f, 0, 0.6f) * 6 * Clock.Delta, Clock.Time);
        Loop.On(Phase.Update, Sail);
        sea.Frames(120);
        var (seen, worst) = (sea.Seen(1, ship)!, 0f);
        for (var i = 0; i < 3000; i++)
        {
            sea.Frames(1);
            // Compares with the wave at the place and time the client shows, not with the server's
            // present. The lag along the course drops out, and only a wrong height counts.
            worst = MathF.Max(worst, Vector3.Distance(seen.Position, OnTheWater(seen.Position, sea.World(1).ShownTime)));
        }
        Loop.Off(Phase.Update, Sail);
        Assert.InRange(worst, 0, mostOff);

        static Vector3 OnTheWater(Vector3 place, double time) => place with { Y = OceanWaves.SampleHeight(place.X, place.Z, time) };
    }

    /// Of what floats few poses go out while it sails straight on. It turns sharply every few seconds.
    [Theory]
    [InlineData(0, 0.05, 0.12)]
    [InlineData(200, 0.3, 1.2)]
    public void Whoever_floats_is_seen_on_her_true_course(float distance, float usuallyOff, float mostOff)
    {
        (sea.Network.Delay, sea.Network.Jitter) = (0.05, 0.015);
        var link = sea.Join(1);
        sea.Launch(1, new Vector3(distance, 0, 0));
        // Floats is set before the spawn, so the client's copy starts with it.
        var ship = sea.Launch(before: static ship => ship.Get<NetPose>()!.Floats = true);
        var truth = new List<(double Time, Vector3 Place)>();
        void Sail()
        {
            // Turns during the first of every five seconds and sails straight on for the other
            // four.
            if (Clock.Time % 5 < 1)
                ship.Rotation = Quaternion.Normalize(Turn.Yaw(80 * Clock.Delta) * ship.Rotation);
            ship.Position += ship.Object.Forward * 12 * Clock.Delta;
            truth.Add((Clock.Time, ship.Position));
        }
        Loop.On(Phase.Update, Sail);
        sea.Frames(120);

        var (seen, off, before) = (sea.Seen(1, ship)!, new List<float>(), link.BytesIn);
        for (var i = 0; i < 3000; i++)
        {
            sea.Frames(1);
            // The client shows a moment between two recorded frames. A later entry must exist,
            // which holds as long as the shown time lags behind the server's.
            var at = truth.FindLastIndex(then => then.Time <= sea.World(1).ShownTime);
            // How far the shown time lies between the two: 2.01 between 2.00 and 2.02 gives 0.5,
            // the point halfway.
            var share = (float)((sea.World(1).ShownTime - truth[at].Time) / (truth[at + 1].Time - truth[at].Time));
            off.Add(Vector3.Distance(seen.Position, Vector3.Lerp(truth[at].Place, truth[at + 1].Place, share)));
        }
        Loop.Off(Phase.Update, Sail);
        off.Sort();
        // Of 3000 sorted distances entry 2850 bounds 95 in a hundred; the few worst, around the
        // sharp turns, get the looser limit below.
        Assert.InRange(off[off.Count * 95 / 100], 0, usuallyOff);
        Assert.InRange(off[^1], 0, mostOff);
        // 3000 frames are 50 seconds, at 500 bytes each: 25000 at most for everything the client
        // received.
        Assert.InRange(link.BytesIn - before, 1, 50 * 500);
    }

    /// Near a shore the server's waves are higher than those that clients see.
    [Fact]
    public void What_no_longer_floats_leaves_the_height_at_which_it_was_seen_without_a_jerk()
    {
        sea.Join(1);
        sea.Launch(1, Vector3.UnitX);
        var ship = sea.Launch(before: static ship => ship.Get<NetPose>()!.Floats = true);
        sea.Frames(30);
        ship.Position = new Vector3(0, 0.4f, 0);
        sea.Frames(30);
        var (seen, steepest) = (sea.Seen(1, ship)!, 0f);
        // While she floats, the client takes the height from its own water, which is 0 here, and
        // not the 0.4 set on the server.
        Assert.Equal(0, seen.Position.Y);

        ship.Get<NetPose>()!.Floats = false;
        for (var i = 0; i < 60; i++)
        {
            var before = seen.Position.Y;
            sea.Frames(1);
            steepest = MathF.Max(steepest, MathF.Abs(seen.Position.Y - before));
        }

        // The upper limit forbids covering the 0.4 in one step; the lower one makes sure that the
        // copy moved at all.
        Assert.InRange(steepest, 0.01f, 0.1f);
        Assert.Equal(0.4f, seen.Position.Y, 0.01f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(200)]
    public void A_teleport_is_never_a_flight(float distance)
    {
        sea.Network.Delay = 0.05;
        sea.Join(1);
        sea.Launch(1, new Vector3(distance, 0, 0));
        var ship = sea.Launch();
        // The way before the teleport leads along Z only, so X stays 0 and any X between 0 and
        // 5000 later on can only be a flight.
        sea.Frames(30, each: () => ship.Position += Vector3.UnitZ * 0.1f);
        var seen = sea.Seen(1, ship)!;
        ship.Get<NetPose>()!.Teleport(new Vector3(5000, 100, -3000), Quaternion.Identity);
        var places = new List<Vector3>();
        for (var i = 0; i < 30; i++)
        {
            sea.Frames(1);
            places.Add(seen.Position);
        }
        Assert.All(places, place => Assert.True(MathF.Round(place.X) is 0 or 5000, $"seen on the way at {place}"));
        // The copy must also have arrived by the end, or standing still at the old place would
        // pass.
        Assert.InRange(Vector3.Distance(new Vector3(5000, 100, -3000), places[^1]), 0, 0.001f);
    }

    /// Of a frame longer than a second our clock counts one second.
    [Theory]
    [InlineData(0.05)]
    [InlineData(1.3)]
    [InlineData(2)]
    public void A_machine_too_slow_for_its_own_clock_shows_the_present(double frame)
    {
        using var stage = new Engine.Stage();
        var (shown, server) = (new PoseClock(), 0.0);
        for (var i = 0; i < 40; i++)
        {
            stage.Frames(1, frame);
            // Plays the server: every tick that falls into this frame is heard at once, before the
            // clock steps.
            for (var sent = server; sent < server + frame; sent += 1.0 / NetConfig.TickRate)
                shown.Heard(sent);
            server += frame;
            shown.Step();
        }
        // With frames of two seconds the local clock loses one in each, 40 over the whole run.
        // Only a shown time that is pulled after the stamps stays within 2.7.
        Assert.InRange(server - shown.Now, 0, 0.7 + frame);
    }

    [Fact]
    public void In_quiet_waters_too_a_held_up_client_soon_shows_the_present()
    {
        using var stage = new Engine.Stage();
        var (shown, server) = (new PoseClock(), 0.0);
        void Step(double frame, int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                stage.Frames(1, frame);
                server += frame;
                // True only in a frame that crosses a full second, as from 1.99 to 2.01, so the
                // client hears about one stamp a second.
                if (Math.Floor(server) > Math.Floor(server - frame))
                    shown.Heard(server);
                shown.Step();
            }
        }
        Step(0.02, 200);
        // One frame of four seconds, of which the clock counts one: the shown time falls some
        // three seconds behind and has the next four seconds, with a handful of stamps, to catch
        // up.
        Step(4, 1);
        Step(0.02, 200);
        Assert.InRange(server - shown.Now, 0, 0.7);
    }

    [Fact]
    public void What_a_line_held_up_and_delivers_all_at_once_takes_nobody_back_in_time()
    {
        using var stage = new Engine.Stage();
        var (shown, server, steps, heldUp) = (new PoseClock(), 0.0, new List<double>(), new List<double>());
        for (var i = 0; i < 200; i++)
        {
            var before = shown.Now;
            stage.Frames(1, 1.0 / NetConfig.TickRate);
            heldUp.Add(server += 1.0 / NetConfig.TickRate);
            // From frame 50 to 100 the stamps pile up; in frame 101 all 52 are heard in one go,
            // oldest first.
            if (i is < 50 or > 100)
            {
                heldUp.ForEach(shown.Heard);
                heldUp.Clear();
            }
            shown.Step();
            steps.Add(shown.Now - before);
        }
        // The first step is left out, since the clock only finds its time there. Of the rest not
        // even the smallest may be negative: the shown time may pause but not run back.
        Assert.InRange(steps[1..].Min(), 0, 0.034);
        Assert.InRange(server - shown.Now, 0, 0.2);
    }

    /// The sea is hours old, and she far from its middle.
    [Fact]
    public void Whoever_floats_without_moving_is_seen_to_lie_still()
    {
        // Steps of one second are the longest that the clock counts in full. The client joins only
        // afterwards and so begins with a late time.
        sea.Frames(2000, 1);
        sea.Join(1);
        var ship = sea.Launch(1, new Vector3(1500, 0, 0), static ship => ship.Get<NetPose>()!.Floats = true);
        sea.Frames(30);
        var seen = sea.Seen(1, ship)!;
        LiesStill();
        // One step of 0.4 for each tick, 300 times: she comes to rest 120 further on, after a long
        // steady course.
        sea.Frames(300, 1.0 / NetConfig.TickRate, () => ship.Position += 0.4f * Vector3.UnitZ);
        ship.Position += 0.03f * Vector3.UnitZ; // the last step to where she was ordered is a short one
        sea.Frames(30);
        LiesStill();

        // The distance is checked during every one of the 180 frames, so a brief swing that
        // settles by the end fails too.
        void LiesStill() => sea.Frames(180, each: () => Assert.InRange(Vector3.Distance(ship.Position, seen.Position), 0, 0.01f));
    }

    [Fact]
    public void Whoever_changes_her_speed_a_little_after_a_long_way_is_seen_to_sail_evenly()
    {
        sea.Join(1);
        sea.Launch(1);
        var ship = sea.Launch(0, new Vector3(60, 0, 0), static ship => ship.Get<NetPose>()!.Floats = true);
        sea.Frames(30);
        var seen = sea.Seen(1, ship)!;
        foreach (var speed in new[] { 0, 1, 2, 1.5f })
        {
            // A second at the new speed without measuring gives the change time to reach the
            // client.
            sea.Frames(60, each: Sail);
            for (var i = 0; i < 3600; i++)
            {
                var before = seen.Position.Z;
                sea.Frames(1, each: Sail);
                // Each frame is judged by itself over a whole minute: a speed that is right on
                // average but comes in jerks fails.
                Assert.Equal(speed, (seen.Position.Z - before) / Frame, 0.1f);
            }

            void Sail() => ship.Position += Vector3.UnitZ * speed * Frame;
        }
    }

    [Fact]
    public void Whoever_is_taken_elsewhere_under_way_takes_no_step_back_before()
    {
        sea.Network.Delay = 0.05;
        sea.Join(1);
        sea.Launch(1, new Vector3(200, 0, 0));
        var ship = sea.Launch(before: static ship => ship.Get<NetPose>()!.Floats = true);
        // 0.2 a frame makes 12 a second, so the copy is well under way when the measuring starts.
        sea.Frames(200, each: () => ship.Position += Vector3.UnitZ * 0.2f);
        var (seen, back) = (sea.Seen(1, ship)!, 0f);
        for (var i = 0; i < 60; i++)
        {
            if (i == 20)
                ship.Get<NetPose>()!.Teleport(new Vector3(5000, 0, 5000), Quaternion.Identity);
            var before = seen.Position.Z;
            // From the teleport on she gets no more steps and stays where she was put.
            sea.Frames(1, each: i < 20 ? () => ship.Position += Vector3.UnitZ * 0.2f : null);
            // Keeps the largest fall in Z. The jump to 5000 raises Z and does not count, but a
            // swing backwards just before it would.
            back = MathF.Max(back, before - seen.Position.Z);
        }
        Assert.InRange(back, 0, 0.01f);
    }

    [Fact]
    public void The_last_place_arrives_even_when_packets_are_lost_and_rest_costs_nearly_nothing()
    {
        sea.Network.Loss = 0.5;
        var link = sea.Join(1);
        var ships = Enumerable.Range(0, 20).Select(_ => sea.Launch()).ToArray();
        sea.Frames(30, each: () =>
        {
            foreach (var ship in ships)
                ship.Position += Vector3.UnitX;
        });
        // Poses travel on the road that loses packets, so the final one may be lost; at rest it
        // must be sent again until the client has it.
        sea.Frames(300);
        // Exact equality, with no tolerance: after thirty whole steps each ship lies at a whole
        // number.
        Assert.All(ships, ship => Assert.Equal(ship.Position, sea.Seen(1, ship)!.Position));
        var before = link.BytesIn;
        sea.Frames(600);
        // Ten seconds, twenty ships and 35 bytes for each per second allow 7000 bytes. The lower
        // limit demands that something still goes out at rest.
        Assert.InRange(link.BytesIn - before, 1, 10 * ships.Length * 35);
    }

    [Fact]
    public void Packed_poses_are_exact_to_millimetres_and_a_tenth_of_a_degree()
    {
        var dice = new Dice(3);
        for (var i = 0; i < 2000; i++)
        {
            // Places 60 and 9000 away from the origin take turns, close to the centre used below
            // and far from it.
            var place = dice.OnSphere() * (i % 2 == 0 ? 60 : 9000);
            var turn = Quaternion.CreateFromAxisAngle(dice.OnSphere(), dice.Range(0, MathF.Tau));
            var writer = new BitWriter(PackedPose.MostBytes);
            // The last argument runs through 0 to 7, all that three bits can hold.
            var packed = PackedPose.Of(place, turn, (byte)(i & 7));
            packed.Write(writer, PackedPose.Centre(new Vector3(20, 0, 20)));
            Assert.InRange(writer.Length * 8, PackedPose.LeastBits, PackedPose.MostBytes * 8);
            var reader = new BitReader(writer.Written);
            // Reading needs the same centre that Write was given.
            var read = PackedPose.Read(ref reader, PackedPose.Centre(new Vector3(20, 0, 20)), out _);
            // What precision there is to lose is lost in Of; writing and reading must return the
            // packed pose unchanged.
            Assert.Equal(packed, read);
            Assert.InRange(Vector3.Distance(place, read.Position), 0, 0.005f);
            // The product is the cosine of half the angle between the two rotations, so 0.999995
            // admits about 0.36 degrees.
            Assert.InRange(MathF.Abs(Quaternion.Dot(turn, read.Rotation)), 0.999995f, 1.00001f);
        }
    }
}
