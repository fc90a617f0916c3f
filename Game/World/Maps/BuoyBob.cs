/*
 * Sets a buoy afresh each frame from its starting place and the waves there, so no drift builds
 * up.
 */
namespace Harrowdeep.World.Maps;

/// Rides the waves and sways on its chain, as long as somebody sees it.
public sealed class BuoyBob : Component
{
    MeshRenderer? shape;
    Vector3 home;
    float phase;

    protected override void OnStart()
    {
        shape = Object.GetBelow<MeshRenderer>();
        home = Position;
        phase = home.X * 0.37f + home.Z * 0.21f;
    }

    protected override void OnLateUpdate()
    {
        if (shape is not { IsVisible: true })
            return;
        var now = OceanWaves.Now();
        var up = Vector3.Normalize(Vector3.Lerp(Vector3.UnitY, OceanWaves.SampleNormal(home.X, home.Z, now, 0.35f), 0.8f));
        Position = home with { Y = OceanWaves.SampleHeight(home.X, home.Z, now) - 0.2f };
        var lean = Quaternion.CreateFromAxisAngle(Axis(up), MathF.Acos(Math.Clamp(up.Y, -1, 1)));
        // The remainder is taken in double before the cast, since a float would make the sway
        // jerky once the clock is large.
        Rotation = lean * Turn.Euler(0, phase * 40, MathF.Sin((float)(1.3 * now % Math.Tau) + phase) * 4);
    }

    static Vector3 Axis(Vector3 up)
    {
        var axis = Vector3.Cross(Vector3.UnitY, up);
        // On level water the cross product vanishes and normalising it would give NaN; with no
        // tilt, any axis will do.
        return axis.LengthSquared() > 1e-8f ? Vector3.Normalize(axis) : Vector3.UnitX;
    }
}
