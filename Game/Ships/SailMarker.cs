/*
 * Draws one flat, looped line as a circle and decides afresh in each late update what it shows.
 * For 0.6 seconds after Ripple it widens round the stored point; later it pulses round the motor's
 * destination while that sails, and otherwise it is hidden.
 */
namespace Harrowdeep.Ships;

/// A ring on the water: a ripple where the player clicked, then a pulse where the ship is going.
[Order(700)]
public sealed class SailMarker : Component
{
    const int Points = 40;
    const float Height = 0.4f,
        RippleSeconds = 0.6f;

    static readonly Colour move = new(1, 0.85f, 0.4f),
        attack = new(1, 0.35f, 0.25f);

    public ShipMotor? Motor;

    readonly Vector3[] ring = new Vector3[Points];
    Lines line = null!;
    Vector3 at;
    Colour colour = move;
    /// <summary>
    /// Starts past RippleSeconds, so no ripple shows before the first call to Ripple.
    /// </summary>
    float since = 99;

    protected override void OnCreate()
    {
        line = Object.Add<Lines>();
        line.IsLoop = true;
        line.IsFlat = true;
        line.Width = 0.6f;
        line.IsForcedOff = true;
    }

    public void Ripple(Vector3 point, bool isAttack = false) => (at, since, colour) = (point, 0, isAttack ? attack : move);

    /// <summary>
    /// Lets a running ripple finish: restarted at each steering order, it would hardly grow.
    /// </summary>
    public void RippleSometimes(Vector3 point)
    {
        if (since > RippleSeconds)
            Ripple(point);
    }

    protected override void OnLateUpdate()
    {
        since += Clock.UnscaledDelta;
        // Halfway, at 0.3 seconds, the radius is 5.5 and the alpha 0.5. The later pulse keeps the
        // last ripple's colour.
        if (since < RippleSeconds)
            Draw(at, 2 + 7 * since / RippleSeconds, 1 - since / RippleSeconds);
        else if (Motor && Motor.Sailing)
            Draw(Motor.Destination, 3.2f + 0.4f * MathF.Sin((float)(3 * Clock.Time % Math.Tau)), 0.55f);
        else
            line.IsForcedOff = true;
    }

    void Draw(Vector3 centre, float radius, float alpha)
    {
        for (var i = 0; i < Points; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Points);
            ring[i] = new Vector3(centre.X + radius * cos, Height, centre.Z + radius * sin);
        }
        line.IsForcedOff = false;
        line.Colours = colour with { A = alpha };
        line.Set(ring);
    }
}
