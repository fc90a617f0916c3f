using System.Runtime.Intrinsics;

namespace Harrowdeep.World;

/// Waves die down towards the beaches: a grid over the map tells how much of them is left.
public static class ShoreCalm
{
    static byte[]? calm; // 0 still, 255 untouched; rows along x
    static int nx,
        nz;
    static float minX,
        minZ,
        cell;

    public static void Set(byte[]? values, int columns, int rows, float fromX, float fromZ, float cellSize)
    {
        calm = values;
        nx = columns;
        nz = rows;
        minX = fromX;
        minZ = fromZ;
        cell = cellSize;
    }

    public static void Clear() => calm = null;

    public static Vector256<float> At(Vector256<float> x, Vector256<float> z)
    {
        var left = Vector256<float>.One;
        if (calm == null)
            return left;
        for (var i = 0; i < Vector256<float>.Count; i++)
            left = left.WithElement(i, At(x[i], z[i]));
        return left;
    }

    /// The share of the waves that is left here, 0 to 1; 1 off the grid and on servers.
    public static float At(float x, float z)
    {
        if (calm == null)
            return 1;
        var u = (x - minX) / cell - 0.5f;
        var v = (z - minZ) / cell - 0.5f;
        if (u < -0.5f || v < -0.5f || u > nx - 0.5f || v > nz - 0.5f)
            return 1;
        int i0 = Math.Clamp((int)MathF.Floor(u), 0, nx - 1),
            i1 = Math.Min(i0 + 1, nx - 1);
        int j0 = Math.Clamp((int)MathF.Floor(v), 0, nz - 1),
            j1 = Math.Min(j0 + 1, nz - 1);
        var along = Math.Clamp(u - i0, 0, 1);
        var near = float.Lerp(calm[i0 + j0 * nx], calm[i1 + j0 * nx], along);
        var far = float.Lerp(calm[i0 + j1 * nx], calm[i1 + j1 * nx], along);
        return float.Lerp(near, far, Math.Clamp(v - j0, 0, 1)) / 255;
    }
}
