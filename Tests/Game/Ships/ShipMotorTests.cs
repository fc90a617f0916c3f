/*
 * Sails a lone ship by a clock the tests move themselves, and checks where she ends up and how
 * fast she goes. Each test gives an order to the motor and then lets Sail pass the time in steps
 * of a thirtieth of a second, without real waiting. Clock and headless flag are shared by the
 * process: the constructor replaces them after App.Install, and Dispose restores them once the
 * ship is gone.
 */
using Harrowdeep.Combat;
using Harrowdeep.Ships;

namespace Harrowdeep.Tests.Game.Ships;

/// A ship without a network, on open water.
[Collection("Engine")]
public sealed class ShipMotorTests : IDisposable
{
    readonly IClockSource usualClock = Clock.Source;
    readonly bool wasHeadless = App.Headless;
    readonly ManualClock clock = new(new DateTime(2026, 1, 1));
    readonly ShipMotor ship;

    public ShipMotorTests()
    {
        App.Install();
        (Clock.Source, App.Headless) = (clock, true);
        ShipNavGrid.Forget();
        ship = new SceneObject("Ship").Add<ShipMotor>();
    }

    /// Answers the slowest speed under way.
    float Sail(double seconds)
    {
        // Stays at float.MaxValue if the ship never sails after the first second, so the answer of
        // a short call such as Sail(0.1) says nothing about speed.
        var slowest = float.MaxValue;
        for (var t = 0.0; t < seconds; t += 1 / 30.0)
        {
            // The clock moves before the frame, so that the frame finds a thirtieth of a second
            // gone.
            clock.Step(1 / 30.0);
            Loop.Frame();
            // The first second is left out because she is still gathering way.
            if (ship.Sailing && t > 1)
                slowest = Math.Min(slowest, ship.CurrentSpeed);
        }
        return slowest;
    }

    [Fact]
    public void Sails_exactly_to_the_point_and_stops_there()
    {
        // The height of 50 is not part of the goal: the check below compares X and Z alone, but
        // those exactly.
        ship.SailTo(new Vector3(80, 50, -40));
        Assert.True(Sail(3) > 15);
        Assert.True(ship.Sailing);
        Sail(8);
        Assert.Equal((new Vector2(80, -40), 0f, false), (new Vector2(ship.Position.X, ship.Position.Z), ship.CurrentSpeed, ship.Sailing));
    }

    [Fact]
    public void Reaches_a_point_close_behind_without_circling_it()
    {
        ship.SailTo(new Vector3(0, 0, -12));
        Sail(6);
        Assert.Equal(new Vector3(0, 0, -12), ship.Position);
    }

    [Fact]
    public void Stops_when_told_and_stays()
    {
        ship.SailTo(new Vector3(0, 0, 300));
        Sail(2);
        ship.Stop();
        // A few frames let the order take effect before the place is noted.
        Sail(0.1);
        var here = ship.Position;
        Sail(2);
        Assert.Equal(here, ship.Position);
    }

    [Fact]
    public void A_battered_hull_slows_the_ship_whenever_it_was_added()
    {
        // The motor runs without a hull first, so it must notice one that is added later.
        Sail(0.1);
        var hull = ship.Object.Add<ShipHullHealth>();
        hull.ServerSetHp(hull.MaxHp * 0.2f);
        ship.SailTo(new Vector3(0, 0, 300));
        Sail(2);
        Assert.InRange(ship.CurrentSpeed, 1, 0.9f * ship.BaseSpeed);
    }

    [Fact]
    public void Follows_another_ship_and_keeps_its_distance_until_she_is_gone()
    {
        var other = new SceneObject("Other").Add<NetObject>();
        other.Position = new Vector3(0, 0, 150);
        ship.Follow(other, 50);
        Sail(10);
        // Told to keep 50, she comes to rest a little nearer, between 44 and 45.
        Assert.InRange(Vector3.Distance(ship.Position, other.Position), 44, 45);
        Assert.False(ship.Sailing);
        // The other ship is now well over 100 away, so the follower must get under way again by
        // herself.
        other.Position = new Vector3(120, 0, 150);
        Sail(0.5);
        Assert.True(ship.Sailing);
        other.Object.Destroy();
        Sail(0.1);
        var here = ship.Position;
        Sail(2);
        Assert.Equal(here, ship.Position);
    }

    public void Dispose()
    {
        ship.Object.Destroy();
        // One more frame runs after the ship is destroyed, still under the test's clock.
        Loop.Frame();
        (Clock.Source, App.Headless) = (usualClock, wasHeadless);
    }
}
