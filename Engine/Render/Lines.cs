using System.Numerics;

namespace Harrowdeep.Engine;

/// A line through given points, open or closed.
public sealed class Lines : StripRenderer
{
    Vector3[] points = [];

    /// The last point is joined to the first.
    public bool IsLoop { get; set; }

    /// In the world. Call it again after changing width or colours.
    public void Set(ReadOnlySpan<Vector3> through)
    {
        if (points.Length != through.Length)
            points = new Vector3[through.Length];
        through.CopyTo(points);
        Build(points, IsLoop);
    }
}
