using System.Runtime.Intrinsics;
using Harrowdeep.World;

namespace Harrowdeep.Ships;

/// Makes a ship float: its height and lean follow the water under it, smoothed as a heavy hull would. The server decides whether
/// it does; clients then find both by themselves, as the waves are the same everywhere.
[Order(50)]
public sealed class ShipBuoyancy : Component
{
    public float sampleHalfLength = 8,
        sampleHalfBeam = 2.2f;
    public float waterlineOffset;
    public float heightSmooth = 14,
        tiltSmooth = 10; // a second
    public float trim,
        list; // degrees that she leans in still water, bow down and to port
    public float maxPitch = 14,
        maxRoll = 12; // degrees

    const float ToDegrees = 180 / MathF.PI;

    // Where the water is asked for: bow, stern, port, starboard and middle.
    static readonly Vector256<float> lengthwise = Vector256.Create(1f, -1, 0, 0, 0, 0, 0, 0),
        sidewise = Vector256.Create(0f, 0, -1, 1, 0, 0, 0, 0);

    NetPose? pose;
    float height,
        pitch,
        roll;
    bool isSettled;

    protected override void OnEnable()
    {
        pose = Get<NetPose>();
        isSettled = false;
        SetAfloat(true);
    }

    protected override void OnDisable() => SetAfloat(false);

    void SetAfloat(bool isAfloat)
    {
        if (pose is { HasAuthority: true })
            pose.Floats = isAfloat;
    }

    protected override void OnLateUpdate()
    {
        if (pose is { HasAuthority: false, Floats: false })
            return;
        var at = Position;
        var forward = Flat(Object.Forward);
        var right = new Vector3(forward.Z, 0, -forward.X);
        var now = OceanWaves.Now();
        var (along, across) = (lengthwise * sampleHalfLength, sidewise * sampleHalfBeam);
        var x = Vector256.Create(at.X) + along * forward.X + across * right.X;
        var z = Vector256.Create(at.Z) + along * forward.Z + across * right.Z;
        var water = OceanWaves.SampleHeights(x, z, now);
        var (bow, stern, port, starboard, middle) = (water[0], water[1], water[2], water[3], water[4]);
        var wanted = waterlineOffset + 0.25f * (bow + stern) + 0.5f * middle;

        // Up with the slope: the bow rises where the water before it is higher.
        var wantedPitch = Math.Clamp(-Lean(bow - stern, sampleHalfLength), -maxPitch, maxPitch);
        var wantedRoll = Math.Clamp(Lean(starboard - port, sampleHalfBeam), -maxRoll, maxRoll);
        var (rise, tilt) = isSettled ? (Share(heightSmooth), Share(tiltSmooth)) : (1, 1);
        isSettled = true;
        height += (wanted - height) * rise;
        pitch += (wantedPitch - pitch) * tilt;
        roll += (wantedRoll - roll) * tilt;
        Position = at with { Y = height };
        Rotation = Turn.Euler(pitch + trim, MathF.Atan2(forward.X, forward.Z) * ToDegrees, roll + list);
    }

    static float Lean(float rise, float half) => MathF.Atan2(rise, Math.Max(2 * half, 0.5f)) * ToDegrees;

    static float Share(float rate) => 1 - MathF.Exp(-rate * Clock.Delta);

    internal static Vector3 Flat(Vector3 way)
    {
        way.Y = 0;
        return way.LengthSquared() > 1e-4f ? Vector3.Normalize(way) : Vector3.UnitZ;
    }
}
