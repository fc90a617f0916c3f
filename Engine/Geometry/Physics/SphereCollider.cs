/*
 * Answers ray and overlap tests for a ball in world space. Centre and radius are kept in the
 * object's own units and turned into world values at each call, so a moved or rescaled object
 * needs no update here. The setters store first and then call Changed.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// A ball; it grows with the largest of its object's scales.
public sealed class SphereCollider : Collider
{
    Vector3 centre;
    float radius = 0.5f;

    public Vector3 Centre
    {
        get => centre;
        set
        {
            centre = value;
            Changed();
        }
    }
    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            Changed();
        }
    }

    // A ball stays round under an uneven scale, so its box must hold the widest one.
    public override Bounds LocalBounds
    {
        get
        {
            var scale = Vector3.Abs(Object.WorldScale);
            // Dividing by each axis's scale undoes it: radius 0.5 under scale (1, 2, 4) has world
            // radius 2 and gives (4, 2, 1). The floor avoids dividing by zero on a flat axis.
            return Bounds.Around(centre, new Vector3(2 * WorldRadius) / Vector3.Max(scale, new Vector3(1e-6f)));
        }
    }

    float WorldRadius
    {
        get
        {
            var scale = Vector3.Abs(Object.WorldScale);
            return radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        }
    }

    internal override bool Meets(Vector3 from, Vector3 direction, float length, out RayHit hit)
    {
        hit = default;
        var middle = Object.ToWorld(centre);
        var away = from - middle;
        var r = WorldRadius;
        var outside = away.LengthSquared() - r * r;
        var towards = -Vector3.Dot(away, direction);
        var root = towards * towards - outside;
        // Direction must have unit length. A ray that starts inside, points away or passes by
        // misses. From 5 away, head-on at radius 1: outside 24, towards 5, root 1, distance 4.
        if (outside < 0 || towards < 0 || root < 0)
            return false;
        var distance = towards - MathF.Sqrt(root);
        if (distance > length)
            return false;
        var point = from + direction * distance;
        hit = new RayHit(this, point, Vector3.Normalize(point - middle), distance);
        return true;
    }

    internal override bool Touches(Vector3 at, float reach)
    {
        var both = reach + WorldRadius;
        return Vector3.DistanceSquared(at, Object.ToWorld(centre)) <= both * both;
    }
}
