using System.Numerics;

namespace Harrowdeep.Engine;

/// Places and ways as on a chart.
public static class Level
{
    /// Without its height.
    public static Vector3 Flat(this Vector3 way) => way with { Y = 0 };
}
