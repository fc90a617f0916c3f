/*
 * Moves one gull by a step each frame. Fly chooses between Circle and Follow by whether
 * FollowOffset is set; both store the new Position and return the direction of travel. Show then
 * puts the root there, turns and banks it, and has Beat pose the four wing joints. Angle,
 * velocity, bank and the two wing times carry over from call to call, so Fly expects one call a
 * frame with a clock that only runs forward.
 */
namespace Harrowdeep.World.Birds;

/// A gull on the wing: it circles a place or follows a ship, beats its wings a while and glides.
sealed class Gull
{
    const float BeatsPerSecond = 3.1f, ClimbThatFlaps = 2.5f, TopSpeed = 22;

    public SceneObject Root = null!, WingL = null!, WingR = null!, OuterL = null!, OuterR = null!;
    public Vector3 Centre;
    public float Radius, Height, Angle, AngSpeed, Phase;

    /// Set, it keeps to this side of the player's ship instead of circling.
    public Vector3? FollowOffset;

    public Vector3 Position { get; private set; }

    Vector3 velocity;
    double flapUntil, glideUntil;
    float bank;

    /// Where it was asked to be in the frame's time; false when it has nobody to follow.
    public bool Fly(double now, float delta, SceneObject? ship)
    {
        if (FollowOffset is not { } offset) Show(now, delta, Circle(now, delta));
        else if (ship) Show(now, delta, Follow(offset, ship, now, delta));
        else
        {
            Root.Active = false;
            return false;
        }
        return true;
    }

    Vector3 Circle(double now, float delta)
    {
        Angle += delta * AngSpeed;
        var radius = Radius * (1 + 0.25f * Sine(0.13 * now + Phase));
        var next = new Vector3(Centre.X + radius * MathF.Cos(Angle), Height + 4 * Sine(0.37 * now + Phase), Centre.Z + radius * MathF.Sin(Angle));
        // A Position of zero means not yet placed: without this the first step would look like one
        // huge leap from the origin. The floor on delta avoids a division by zero in a paused
        // frame.
        var way = Position == Vector3.Zero ? Vector3.UnitZ : (next - Position) / MathF.Max(delta, 1e-4f);
        Position = next;
        return way;
    }

    Vector3 Follow(Vector3 offset, SceneObject ship, double now, float delta)
    {
        // A follower that was hidden, or never placed, starts 30 above the ship, so it glides in
        // instead of crossing the map from its old place.
        if (!Root.Active || Position == Vector3.Zero) (Position, Root.Active) = (ship.Position + new Vector3(0, 30, 0), true);
        var side = Vector3.Transform(offset, Turn.Yaw(Turn.HeadingOf(ship.Rotation) + 35 * Sine(0.21 * now + Phase)));
        var target = ship.Position + side + new Vector3(3 * Sine(0.7 * now + Phase), 1.5f * Sine(0.9 * now + 2 * Phase), 3 * Sine(0.5 * now + Phase + Math.PI / 2));
        // The wanted velocity is 1.4 times the gap, and the exponential makes the easing
        // independent of frame length.
        velocity += ((target - Position) * 1.4f - velocity) * (1 - MathF.Exp(-2.2f * delta));
        if (velocity.Length() is > TopSpeed and var speed) velocity *= TopSpeed / speed;
        Position += velocity * delta;
        // When almost still, its own velocity gives no steady heading, so it faces the way the
        // ship does.
        return velocity.Length() > 1 ? velocity : ship.Forward * 6;
    }

    void Show(double now, float delta, Vector3 way)
    {
        Beat(now, way.Y > ClimbThatFlaps);
        Root.Position = Position;
        var ahead = way with { Y = 0 };
        if (ahead.LengthSquared() <= 0.01f) return;
        ahead = Vector3.Normalize(ahead);
        var forward = Root.Forward;
        // Signed degrees about the vertical from the shown heading to the wanted one: from +Z to
        // +X gives atan2(1, 0), which is 90.
        var turn = MathF.Atan2(forward.Z * ahead.X - forward.X * ahead.Z, forward.X * ahead.X + forward.Z * ahead.Z) * 180 / MathF.PI;
        // One degree in 0.02 s is 50 degrees a second and asks for a bank of -17.5.
        bank += (Math.Clamp(-0.35f * turn / MathF.Max(delta, 0.001f), -40, 40) - bank) * (1 - MathF.Exp(-3 * delta));
        var wanted = Turn.Along(ahead) * Turn.Euler(Math.Clamp(-3 * way.Y, -20, 20), 0, bank);
        Root.Rotation = Quaternion.Slerp(Root.Rotation, wanted, 1 - MathF.Exp(-5 * delta));
    }

    void Beat(double now, bool isClimbing)
    {
        if (now > glideUntil)
        {
            // Sines of the clock and Phase stand in for dice: beats last 0.9 to 2.2 s, the glide
            // after them 2 to 5 s.
            flapUntil = now + 0.9 + 1.3 * Math.Abs(Math.Sin(0.03 * now + 7.1 * Phase));
            glideUntil = flapUntil + 2 + 3 * Math.Abs(Math.Sin(0.05 * now + 3.3 * Phase));
        }
        var beat = Sine((now + Phase) * Math.Tau * BeatsPerSecond);
        var (inner, outer) = now < flapUntil || isClimbing ? (8 + 26 * beat, 14 * beat - 6) : (6 + 3 * Sine(0.8 * now + Phase), -10);
        WingL.LocalRotation = Turn.Euler(0, 0, -inner);
        WingR.LocalRotation = Turn.Euler(0, 0, inner);
        OuterL.LocalRotation = Turn.Euler(0, 0, -outer);
        OuterR.LocalRotation = Turn.Euler(0, 0, outer);
    }

    static float Sine(double angle) => (float)Math.Sin(angle);
}
