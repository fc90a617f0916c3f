/*
 * Takes six planes from a view-projection matrix and tests boxes against them. The planes are not
 * normalised, which is enough because only the sign of a result counts.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// The space that a camera sees, as planes that look inwards.
readonly struct Frustum
{
    readonly Vector4 left,
        right,
        bottom,
        top,
        near,
        far;

    public Frustum(in Matrix4x4 m)
    {
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41),
            y = new(m.M12, m.M22, m.M32, m.M42);
        Vector4 z = new(m.M13, m.M23, m.M33, m.M43),
            w = new(m.M14, m.M24, m.M34, m.M44);
        // A point is inside while -w <= x <= w, so w + x >= 0 is the left plane; the others follow
        // alike.
        left = w + x;
        right = w - x;
        bottom = w + y;
        top = w - y;
        near = w + z;
        far = w - z;
    }

    public bool Sees(in Bounds bounds)
    {
        if (bounds.IsNone)
            return false;
        var (centre, half) = (new Vector4(bounds.Centre, 1), bounds.Size / 2);
        return Touches(left, centre, half)
            && Touches(right, centre, half)
            && Touches(bottom, centre, half)
            && Touches(top, centre, half)
            && Touches(near, centre, half)
            && Touches(far, centre, half);
    }

    /// <summary>
    /// Adds the box's reach along the plane's normal to its centre's distance: -2 with a reach of 3
    /// gives 1, so it touches.
    /// </summary>
    static bool Touches(Vector4 plane, Vector4 centre, Vector3 half) =>
        Vector4.Dot(plane, centre) + Vector3.Dot(Vector3.Abs(new Vector3(plane.X, plane.Y, plane.Z)), half) >= 0;
}
