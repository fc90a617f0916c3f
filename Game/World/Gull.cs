/*
 * Builds a gull's body and jointed wings and flies it. Both public constructors run the private
 * one first, then fix for good whether it circles or follows. Each frame Fly lets Circle or Follow
 * move place and return the direction of travel, Beat sets the wings from the climb, and Head
 * writes place and rotation to Root. Between calls the gull keeps its angle, speed, bank and wing
 * times, so Fly should run once a frame with a rising clock. Root.Active also serves as state:
 * Follow reads it to tell whether the gull has just gained a ship.
 */
namespace Harrowdeep.World;

/// One gull: it circles a place or keeps a ship company, beats its wings and glides, and leans into its turns.
sealed class Gull
{
    const string Look = "Harrowdeep/Building";
    const float BeatsPerSecond = 3.1f,
        SteepClimb = 2.5f,
        TopSpeed = 22;

    public readonly SceneObject Root;

    readonly SceneObject wingLeft,
        wingRight,
        outerLeft,
        outerRight;
    readonly float phase,
        radius,
        height,
        turnSpeed;
    readonly Vector3 centre,
        beside;
    readonly bool isFollower;

    Vector3 place,
        speed;
    float angle,
        bank;
    double flapUntil,
        glideUntil;

    Gull(SceneObject flock, Random chance)
    {
        Root = new SceneObject("Gull", flock) { LocalScale = new Vector3(0.6f + 0.15f * chance.NextSingle()) };
        phase = chance.NextSingle() * 10;
        Show(Root, GullShape.Body);
        (wingLeft, outerLeft) = Wing("WingL", -1);
        (wingRight, outerRight) = Wing("WingR", 1);
    }

    /// Circles a place, one in four the other way round.
    public Gull(SceneObject flock, Random chance, Vector3 centre, float radius, float height, float spread)
        : this(flock, chance)
    {
        this.centre = centre;
        this.radius = (0.7f + 0.6f * chance.NextSingle()) * radius;
        this.height = height + chance.NextSingle() * spread;
        angle = chance.NextSingle() * MathF.Tau;
        // Uses the radius set above, so that must come first. The pace is 8 to 11 metres a second
        // whatever the circle; the sign gives the direction.
        turnSpeed = (8 + 3 * chance.NextSingle()) / this.radius * (chance.Next(4) == 0 ? -1 : 1);
    }

    /// Flies beside the player's ship.
    public Gull(SceneObject flock, Random chance, Vector3 beside, float phase)
        : this(flock, chance)
    {
        isFollower = true;
        this.beside = beside;
        // Overwrites the random phase of the private constructor, so followers get the spacing
        // their caller chose.
        this.phase = phase;
        Root.Active = false;
    }

    public void Fly(double now, float time, SceneObject? ship)
    {
        var way = isFollower ? Follow(now, time, ship) : Circle(now, time);
        // Follow has switched the gull off for want of a ship, and its direction is then empty.
        if (!Root.Active)
            return;
        Beat(now, way.Y);
        Head(way, time);
    }

    Vector3 Circle(double now, float time)
    {
        Root.Active = true;
        // Kept within one turn so that the float does not lose precision over a long session. With
        // a negative turnSpeed it runs from 0 down to minus one turn, which sine and cosine take
        // just as well.
        angle = (angle + time * turnSpeed) % MathF.Tau;
        var (sin, cos) = MathF.SinCos(angle);
        var wide = radius * (1 + 0.25f * Wave(0.13 * now));
        var next = new Vector3(centre.X + wide * cos, height + 4 * Wave(0.37 * now), centre.Z + wide * sin);
        // On the first step there is no earlier place to measure from, so a fixed direction is
        // used.
        var way = place == default ? Vector3.UnitZ : (next - place) / Math.Max(time, 0.0001f);
        place = next;
        return way;
    }

    Vector3 Follow(double now, float time, SceneObject? ship)
    {
        // Must come before Root.Active is set below, or a returning gull would no longer be told
        // from one already flying and would start from its old place.
        if (ship && !Root.Active)
            place = ship.Position + new Vector3(0, 30, 0);
        Root.Active = ship;
        if (!ship)
            return default;
        // The offset turns with the ship and sways up to 35 degrees to either side, with a small
        // bobbing on top.
        var target =
            ship.Position
            + Vector3.Transform(beside, Turn.Yaw(Turn.HeadingOf(ship.Rotation) + 35 * Wave(0.21 * now)))
            + new Vector3(3 * Wave(0.7 * now), 1.5f * Wave(0.9 * now + phase), 3 * Wave(0.5 * now + Math.PI / 2));
        // Steers towards 1.4 times the gap, by a share that depends on time and not on frame
        // count. With a gap of 10 the aim is 14; from rest, a frame of 1/60 s takes 3.6 percent of
        // it, about 0.5.
        speed += ((target - place) * 1.4f - speed) * (1 - MathF.Exp(-2.2f * time));
        // Gaps beyond about 16 metres ask for more than this, so a gull left far behind catches up
        // at a steady 22.
        if (speed.Length() > TopSpeed)
            speed *= TopSpeed / speed.Length();
        place += speed * time;
        return speed.Length() > 1 ? speed : ship.Forward * 6;
    }

    /// Some beats, then a longer glide; a steep climb takes beats at any time.
    void Beat(double now, float climb)
    {
        // glideUntil starts at 0, so the first call with a positive clock sets a round of 0.9 to
        // 2.2 s of beats and 2 to 5 s of glide.
        if (now > glideUntil)
        {
            flapUntil = now + 0.9 + 1.3 * Math.Abs(Math.Sin(0.03 * now + 7.1 * phase));
            glideUntil = flapUntil + 2 + 3 * Math.Abs(Math.Sin(0.05 * now + 3.3 * phase));
        }
        // The gliding pose, replaced below while it beats. Beating swings the inner wing from -18
        // to 34 degrees and the outer from -20 to 8.
        var (inner, outer) = (6 + 3 * Wave(0.8 * now), -10f);
        if (now < flapUntil || climb > SteepClimb)
        {
            var beat = (float)Math.Sin((now + phase) * Math.Tau * BeatsPerSecond);
            (inner, outer) = (8 + 26 * beat, 14 * beat - 6);
        }
        (wingLeft.LocalRotation, wingRight.LocalRotation) = (Turn.Euler(0, 0, -inner), Turn.Euler(0, 0, inner));
        (outerLeft.LocalRotation, outerRight.LocalRotation) = (Turn.Euler(0, 0, -outer), Turn.Euler(0, 0, outer));
    }

    void Head(Vector3 way, float time)
    {
        // Set before the early return, so a gull moving straight up or down still moves; only its
        // heading and bank are left as they were.
        Root.Position = place;
        if (way.X * way.X + way.Z * way.Z <= 0.01f)
            return;
        var facing = Turn.Along(way with { Y = 0 });
        // Takes the short way round: from 350 to 10 the difference is -340, which becomes 20.
        // Without it the gull would lean the wrong way when crossing north.
        var turn = MathF.IEEERemainder(Turn.HeadingOf(facing) - Turn.HeadingOf(Root.Rotation), 360);
        // Leans by the turn still to make, per second, limited to 40 degrees and eased in so that
        // the bank does not jump.
        bank += (Math.Clamp(-0.35f * turn / Math.Max(time, 0.001f), -40, 40) - bank) * (1 - MathF.Exp(-3 * time));
        // Climbing at 5 pitches it by -15 degrees; from about 6.7 on the limit of 20 holds.
        var wanted = facing * Turn.Euler(Math.Clamp(-3 * way.Y, -20, 20), 0, bank);
        Root.Rotation = Quaternion.Slerp(Root.Rotation, wanted, 1 - MathF.Exp(-5 * time));
    }

    /// Each gull is at another point of the same slow movements.
    float Wave(double turn) => (float)Math.Sin(turn + phase);

    (SceneObject Inner, SceneObject Outer) Wing(string name, int side)
    {
        var inner = new SceneObject(name, Root, new(0.1f * side, 0.05f, 0.05f));
        // Hangs on the inner wing, so Beat's outer angle is added to the inner one.
        var outer = new SceneObject("OuterPivot", inner, new(side, 0, -0.02f));
        Show(inner, GullShape.Wing(side, isOuter: false));
        Show(outer, GullShape.Wing(side, isOuter: true));
        return (inner, outer);
    }

    static void Show(SceneObject part, Mesh mesh)
    {
        var renderer = part.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, Model.MaterialOf(Look));
    }
}
