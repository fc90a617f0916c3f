/*
 * Moves a centre along two sine waves round a home and takes its velocity from each step, so that
 * a swimmer can steer by both.
 */
namespace Harrowdeep.UI.KeyArt;

/// Fish that keep together while their middle wanders round its home.
sealed class School(Vector2 home, Vector2 radius, Vector2 pace, float phase)
{
    readonly Vector2 home = home;

    public Vector2 Centre { get; private set; } = home;
    public Vector2 Velocity { get; private set; }
    public Vector2 Heading => Velocity.LengthSquared() > 1e-4f ? Vector2.Normalize(Velocity) : Vector2.UnitY;

    public void Move(double now, float delta)
    {
        var next = home + radius * new Vector2((float)Math.Sin(pace.X * now + phase), (float)Math.Sin(pace.Y * now + 1.7 * phase));
        // A delta of zero gives rest instead of a division by zero.
        Velocity = delta > 0 ? (next - Centre) / delta : Vector2.Zero;
        Centre = next;
    }
}
