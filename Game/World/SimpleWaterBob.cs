/*
 * Sets height and tilt anew in each late update from wave samples, on top of the height and
 * rotation read in OnEnable; moves along x and z made elsewhere are kept.
 */
namespace Harrowdeep.World;

/// Makes a prop float: it rides the waves and leans with their slope.
public sealed class SimpleWaterBob : Component
{
    const float Step = 1.5f,
        Lean = 0.15f;

    public float pitchRoll = 4;

    float baseY;
    Quaternion baseRot;

    protected override void OnEnable() => (baseY, baseRot) = (Position.Y, Rotation);

    protected override void OnLateUpdate()
    {
        var (x, z, now) = (Position.X, Position.Z, OceanWaves.Now());
        var height = OceanWaves.SampleHeight(x, z, now);
        // A rise of 1.5 over the step of 1.5 is 45 degrees; times 4 * 0.15 that leaves a lean of
        // 27.
        var pitch = -MathF.Atan2(OceanWaves.SampleHeight(x, z + Step, now) - height, Step);
        var roll = MathF.Atan2(OceanWaves.SampleHeight(x + Step, z, now) - height, Step);
        Position = new Vector3(x, height + baseY, z);
        Rotation = baseRot * Quaternion.CreateFromYawPitchRoll(0, pitch * pitchRoll * Lean, roll * pitchRoll * Lean);
    }
}
