using System.Numerics;

namespace Harrowdeep.Engine;

/// Places and ways as on a chart.
public static class Level
{
    /// Without its height.
    public static Vector3 Flat(this Vector3 way) => way with { Y = 0 };

    /// "(12, 0, -340)", as logs tell a place.
    public static string InMetres(this Vector3 place) => $"({place.X:F0}, {place.Y:F0}, {place.Z:F0})";
}
