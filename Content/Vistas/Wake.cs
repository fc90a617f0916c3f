/*
 * Adds up no foam but takes the strongest at each point: two arms spreading from the bow, a band
 * along the hull or a trail astern.
 */
namespace Harrowdeep.Content;

/// White water round a ship under way.
readonly record struct Wake(Vector3 At, float Yaw, float Length, float Beam, float Strength = 1)
{
    public float FoamAt(float x, float z)
    {
        var (sin, cos) = MathF.SinCos(Yaw * MathF.PI / 180);
        var (dx, dz) = (x - At.X, z - At.Z);
        // Along is 1 at the bow and -1 at the stern, so the limit of -6 ends the trail two and a
        // half lengths behind the ship.
        var (across, along) = (MathF.Abs(dx * cos - dz * sin), (dx * sin + dz * cos) / (Length / 2));
        if (along > 1.15f || along < -6 || across > Length * 1.6f)
            return 0;
        var behindBow = (1 - along) * Length / 2;
        var bow =
            MathF.Exp(-Square((across - 0.5f - 0.24f * behindBow) / (0.35f + 0.045f * behindBow)))
            * MathF.Exp(-behindBow / (Length * 0.8f))
            * Noise.Step(1.1f, 0.9f, along);
        if (along < -1)
        {
            var (behind, half) = ((-1 - along) * Length / 2, Beam * 0.42f);
            return Strength
                * MathF.Max(bow, 0.95f * MathF.Exp(-Square(across / (half + 0.05f * behind))) * MathF.Exp(-behind / (Length * 0.9f)));
        }
        // Half the beam up to midships, narrowing to 0 at the bow; the outer Max keeps Pow from a
        // negative base ahead of it.
        var side = Beam / 2 * MathF.Pow(MathF.Max(0, 1 - MathF.Pow(MathF.Max(along, 0), 2.6f)), 0.7f);
        return Strength * MathF.Max(bow, 0.85f * MathF.Exp(-MathF.Max(0, across - side) * 1.4f));
    }

    static float Square(float x) => x * x;
}
