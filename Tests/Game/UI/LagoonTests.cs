/*
 * Samples the formulas and moving things of the login lagoon and checks them against simple
 * geometry. Waves and ground are computed from coordinates alone, while ships and fish are scene
 * objects moved by hand in fixed time steps. The Stage is made for each test and disposed after
 * it.
 */
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI.KeyArt;

namespace Harrowdeep.Tests.Game.UI;

/// The water, the ground and the life behind the login screen.
[Collection("Engine")]
public sealed class LagoonTests : IDisposable
{
    readonly Stage stage = new();

    [Fact]
    public void Ships_lean_as_the_water_does()
    {
        for (var i = 0; i < 200; i++)
        {
            var (x, z, t) = (i * 7.3f - 700, i * 3.1f - 90, i * 431.7);
            Assert.InRange(LagoonWaves.Height(x, z, t), -LagoonWaves.Amp, LagoonWaves.Amp);
            var normal = LagoonWaves.Normal(x, z, t);
            // Slope along x from two heights 0.2 apart. For a surface, that slope equals -X/Y of
            // its normal, so a ship tilted by the normal lies on the wave.
            var rise = (LagoonWaves.Height(x + 0.1f, z, t) - LagoonWaves.Height(x - 0.1f, z, t)) / 0.2f;
            Assert.Equal(rise, -normal.X / normal.Y, 0.001f);
        }
    }

    [Fact]
    public void The_ship_at_anchor_has_water_under_her_keel_and_no_reef_breaks_the_surface()
    {
        // A circle of radius 9.9 around the anchorage; Hero.Y is used as the z coordinate.
        for (var angle = 0f; angle < MathF.Tau; angle += 0.2f)
            Assert.True(
                LagoonGround.Height(LoginLagoon.Hero.X + 9.9f * MathF.Cos(angle), LoginLagoon.Hero.Y + 9.9f * MathF.Sin(angle)) < -10.2f
            );
        for (var x = -280f; x < 280; x += 3.7f)
        for (var z = -70f; z < 560; z += 5.3f)
            Assert.True(LagoonGround.Height(x, z) <= -0.45f);
    }

    [Fact]
    public void A_ship_on_the_horizon_comes_back_on_the_other_side()
    {
        var sea = new SceneObject("Sea").Add<LoginKeyArt>();
        var sailer = new Sailer(new SceneObject("Ship", null, new Vector3(-401, 0, 520)), 520, -2.4f, 0);
        // -2.4 per second for 0.1 s gives -401.24, still in view. A further second would lead to
        // -403.64, and she reappears at 402.
        sailer.Move(sea, 0, 0.1f);
        Assert.Equal(-401.24f, sailer.Ship.Position.X, 0.01f);
        sailer.Move(sea, 0, 1);
        Assert.Equal(402, sailer.Ship.Position.X, 0.01f);
    }

    [Fact]
    public void Fish_keep_to_their_school_until_something_falls_among_them()
    {
        var school = new School(new(-14, -7), new(7, 4), new(0.11f, 0.17f), 1.7f);
        var fish = new Swimmer
        {
            Body = new SceneObject("Fish"),
            School = school,
            Slot = new(1, 1),
            At = new(-14, -7),
            Depth = 1.4f,
            TopSpeed = 3.4f,
        };
        Swim(10);
        Assert.InRange(Vector2.Distance(fish.At, school.Centre), 0, 5);
        Assert.InRange(fish.Body.Position.Y, -3, -0.5f);
        var place = fish.At;
        fish.Flee(place, 15, 10);
        Swim(0.4);
        // More than 1 unit in about 0.4 s takes some 2.5 per second, within the top speed of 3.4.
        Assert.True(Vector2.Distance(place, fish.At) > 1);

        void Swim(double seconds)
        {
            for (var t = 0.0; t < seconds; t += 0.05)
            {
                // The school moves first, so that the fish follows its place in this step and not
                // in the last.
                school.Move(t, 0.05f);
                fish.Move(t, 0.05f, null);
            }
        }
    }

    public void Dispose() => stage.Dispose();
}
