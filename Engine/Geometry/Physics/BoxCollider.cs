/*
 * Answers ray and ball questions for a box that may stand turned in the world. Meets and Touches
 * carry the question into a space centred on the box and turned with it but still in world metres,
 * so the box reaches from -Half to Half there. The setters call Changed, so that the next query
 * files the box in the grid anew.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// A box that turns and grows with its object.
public sealed class BoxCollider : Collider
{
    Vector3 centre,
        size = Vector3.One;

    public Vector3 Centre
    {
        get => centre;
        set
        {
            centre = value;
            Changed();
        }
    }
    public Vector3 Size
    {
        get => size;
        set
        {
            size = value;
            Changed();
        }
    }

    public override Bounds LocalBounds => Bounds.Around(centre, size);

    /// <summary>
    /// Abs keeps mirrored sizes or scales positive, as the Clamp in Touches needs.
    /// </summary>
    Vector3 Half => Vector3.Abs(size * Object.WorldScale) / 2;

    internal override bool Meets(Vector3 from, Vector3 direction, float length, out RayHit hit)
    {
        hit = default;
        var rotation = Object.Rotation;
        var back = Quaternion.Inverse(rotation);
        var start = Vector3.Transform(from - Object.ToWorld(centre), back);
        var way = Vector3.Transform(direction, back);
        var half = Half;
        var (enter, leave, side) = (float.MinValue, float.MaxValue, 0);
        for (var axis = 0; axis < 3; axis++)
        {
            if (way[axis] == 0)
            {
                if (MathF.Abs(start[axis]) > half[axis])
                    return false;
                continue;
            }
            // CopySign picks the face reached first: half 1, start 5 and way -1 give near 4 and
            // far 6.
            var near = (-MathF.CopySign(half[axis], way[axis]) - start[axis]) / way[axis];
            var far = (MathF.CopySign(half[axis], way[axis]) - start[axis]) / way[axis];
            if (near > enter)
                (enter, side) = (near, axis);
            leave = MathF.Min(leave, far);
        }
        // A negative enter means the ray starts inside the box or past it.
        if (enter > leave || enter < 0 || enter > length)
            return false;
        var normal = Vector3.Zero;
        normal[side] = -MathF.Sign(way[side]);
        hit = new RayHit(this, from + direction * enter, Vector3.Transform(normal, rotation), enter);
        return true;
    }

    internal override bool Touches(Vector3 at, float radius)
    {
        var local = Vector3.Transform(at - Object.ToWorld(centre), Quaternion.Inverse(Object.Rotation));
        var half = Half;
        return Vector3.DistanceSquared(local, Vector3.Clamp(local, -half, half)) <= radius * radius;
    }
}
