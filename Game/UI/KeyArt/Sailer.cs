namespace Harrowdeep.UI.KeyArt;

/// A ship on the front end's stage: at anchor, or sailing to and fro on a lane of its own.
sealed class Sailer(SceneObject ship, float lane, float speed, float phase)
{
    const float Half = 0.9f,
        Settle = 2;

    /// Set, it lies here and heads there (degrees).
    public (Vector3 Place, float Yaw)? Anchor;

    public SceneObject Ship => ship;

    float Farthest => 0.6f * lane + 90;

    public void Move(LoginKeyArt sea, double now, float delta)
    {
        if (!ship)
            return;
        var (at, lean, yaw) = Anchor is { } anchor ? Swing(anchor.Place, anchor.Yaw, sea.Sway, now) : Sail(now, delta);
        ship.Position = at with { Y = Half * sea.WaveY(at.X, at.Z, now) };
        var up = Vector3.Lerp(Vector3.UnitY, sea.WaveN(at.X, at.Z, now), lean);
        ship.Rotation = Quaternion.Slerp(ship.Rotation, Upright(up) * Turn.Yaw(yaw), Math.Clamp(Settle * delta, 0, 1));
    }

    static (Vector3, float, float) Swing(Vector3 home, float yaw, float sway, double now) =>
        (home + sway * new Vector3(2.5f * Sine(0.07 * now), 0, 1.5f * Sine(0.05 * now)), 0.7f, yaw + 2 * Sine(0.25 * now));

    (Vector3, float, float) Sail(double now, float delta)
    {
        var x = ship.Position.X + speed * delta;
        if (speed < 0 && x < -Farthest)
            x = Farthest;
        if (speed > 0 && x > Farthest)
            x = -Farthest;
        return (new Vector3(x, 0, lane), 0.6f, 90 * MathF.Sign(speed) + 2.5f * Sine(0.3 * now + phase));
    }

    /// The shortest turn that takes what stands upright to this direction.
    static Quaternion Upright(Vector3 up)
    {
        up = Vector3.Normalize(up);
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(Vector3.UnitY, up), 1 + up.Y));
    }

    static float Sine(double angle) => (float)Math.Sin(angle);
}
