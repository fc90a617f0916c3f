/*
 * Steers by velocity: Move adds a pull towards a wandering target to a push away from the hero and
 * the pointer, caps the sum at TopSpeed, eases Velocity towards it and then places Body. Follow
 * reads what School.Move last stored, so a school moved after its swimmers is followed a frame
 * late. Flee changes Velocity alone, and the next Move carries that into At.
 */
namespace Harrowdeep.UI.KeyArt;

/// A creature under the water: in a school it keeps its slot, alone it wanders round its home. Ships and pointers scare it.
sealed class Swimmer
{
    const float PointerReach = 5;

    public SceneObject Body = null!;
    public Vector2 At,
        Velocity;
    public float Depth,
        TopSpeed,
        Phase;

    /// Hugs the ground.
    public bool IsLow;

    public School? School;
    public Vector2 Slot;

    public Vector2 Home,
        Radius,
        Pace;

    public void Move(double now, float delta, Vector2? pointer)
    {
        if (!Body)
            return;
        var wanted = (School == null ? Wander(now) : Follow(School, now)) + Shy(LoginLagoon.Hero, LoginLagoon.HeroRadius, 2);
        if (pointer is { } finger && Vector2.Distance(At, finger) > 0.01f)
            wanted += Shy(finger, PointerReach, 2.2f);
        if (wanted.Length() is var speed && speed > TopSpeed)
            wanted *= TopSpeed / speed;
        // The exponential keeps the easing independent of the frame rate: at a delta of 0.05 a
        // lone swimmer closes about 6% of the gap, one in a school 14%. A kick from Flee is not
        // capped but fades here.
        Velocity += (wanted - Velocity) * (1 - MathF.Exp((School == null ? -1.2f : -3) * delta));
        At += Velocity * delta;

        var ground = LagoonGround.Height(At.X, At.Y);
        // The ground wins in the shallows: at Depth 1 over ground at -1.2 the swimmer stays at
        // -0.6.
        var height = IsLow ? ground + 0.9f : MathF.Max(-Depth - 0.25f * Sine(0.8 * now + Phase), ground + 0.6f);
        Body.Position = new Vector3(At.X, height, At.Y);
        if (Velocity.LengthSquared() > 0.02f)
            Body.Rotation = Quaternion.Slerp(Body.Rotation, Turn.Along(new Vector3(Velocity.X, 0, Velocity.Y)), 1 - MathF.Exp(-6 * delta));
    }

    /// Darts away from where something fell into the water.
    public void Flee(Vector2 from, float radius, float strength)
    {
        var (way, far) = (At - from, Vector2.Distance(At, from));
        if (far > radius)
            return;
        var angle = Dice.Shared.Range(0, MathF.Tau);
        var away = far > 0.01f ? way / far : new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        Velocity += away * strength * (1 - far / radius) + 1.5f * Dice.Shared.InCircle();
    }

    Vector2 Follow(School school, double now)
    {
        var heading = school.Heading;
        var spread = 0.8f + 0.35f * Sine(0.23 * now + 2.1 * Phase);
        var wobble = new Vector2(Sine(Phase + (0.5 + 0.07 * Phase) * now), Sine(1.3 * Phase + (0.37 + 0.05 * Phase) * now + Math.PI / 2));
        // Slot.Y counts along the heading and Slot.X to its right, so the formation turns with the
        // school.
        var slot = heading * Slot.Y + new Vector2(heading.Y, -heading.X) * Slot.X;
        return school.Velocity + 1.6f * (school.Centre + spread * slot + 1.4f * wobble - At);
    }

    Vector2 Wander(double now) => 0.5f * (Home + Radius * new Vector2(Sine(Pace.X * now + Phase), Sine(Pace.Y * now + 1.3 * Phase)) - At);

    Vector2 Shy(Vector2 from, float radius, float strength)
    {
        var (way, far) = (At - from, Vector2.Distance(At, from));
        // Grows evenly towards the middle: radius 5, strength 2.2 and distance 3 give a push of
        // 4.4.
        return far > 1e-5f && far < radius ? way * (strength * (radius - far) / far) : Vector2.Zero;
    }

    static float Sine(double angle) => (float)Math.Sin(angle);
}
