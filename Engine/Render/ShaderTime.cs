using System.Numerics;

namespace Harrowdeep.Engine;

/// The time that shaders know. It begins anew before a float would lose its fineness, and nothing jumps there: pictures that drift
/// by whole ten-thousandths a second meet themselves again, and so does what swings by the shaders' own `swing`.
public static class ShaderTime
{
    public const double Round = 10_000;

    public static float Now => (float)(Clock.Time % Round);

    /// The nearest drifts, in pictures a second, that meet themselves.
    public static Vector4 Closed(Vector4 drifts) => Vector4.Round(drifts * (float)Round) / (float)Round;
}
