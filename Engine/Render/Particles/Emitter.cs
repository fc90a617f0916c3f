/*
 * Picks at random where a new particle starts and which way it leaves. Draw makes a place and a
 * direction for the shape around the origin, with the help of OnCircle, OnSphere and OnEdge, and
 * then applies Turn to both and Offset to the place alone. ParticleSystem.Bear calls it once for
 * each birth and adds the object's own scale, turn and place for systems in the world.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

public enum EmitterShape : byte
{
    Point,
    Sphere,
    Cone,
    Circle,
    Box,
    BoxEdges,
}

/// Where particles are born and which way they leave, in the system's own space; forward is z.
public struct Emitter
{
    public EmitterShape Shape;
    public float Angle; // degrees that a cone opens to each side
    public float Radius;
    public float Thickness; // 1 fills the shape, 0 uses its rim only
    public Vector3 Box;
    public Vector3 Offset;
    public Quaternion Turn;

    /// <summary>
    /// A zeroed Emitter has neither radius nor box, so whatever the shape, all would be born at the
    /// offset.
    /// </summary>
    public static readonly Emitter Default = new()
    {
        Radius = 1,
        Thickness = 1,
        Box = Vector3.One,
        Turn = Quaternion.Identity,
    };

    /// <summary>
    /// Point and both boxes keep the forward way set first; the others choose their own.
    /// </summary>
    internal readonly void Draw(ref Seed seed, out Vector3 place, out Vector3 way)
    {
        (place, way) = (Vector3.Zero, Vector3.UnitZ);
        switch (Shape)
        {
            case EmitterShape.Sphere:
                way = OnSphere(ref seed);
                // The cube root fills the ball evenly: at thickness 1 a draw of 0.125 gives half
                // the radius, which holds an eighth of the volume.
                place = way * Radius * MathF.Cbrt(float.Lerp(1 - Thickness, 1, seed.Unit()));
                break;
            case EmitterShape.Cone:
                var rim = OnCircle(ref seed);
                var far = MathF.Sqrt(float.Lerp(1 - Thickness, 1, seed.Unit()));
                place = rim * Radius * far;
                // The farther out, the steeper: the cone is filled evenly.
                var (sin, cos) = MathF.SinCos(Angle * MathF.PI / 180 * far);
                way = rim * sin + Vector3.UnitZ * cos;
                break;
            case EmitterShape.Circle:
                way = OnCircle(ref seed);
                place = way * Radius * MathF.Sqrt(float.Lerp(1 - Thickness, 1, seed.Unit()));
                break;
            case EmitterShape.Box:
                place = new Vector3(seed.Signed(), seed.Signed(), seed.Signed()) * Box / 2;
                break;
            case EmitterShape.BoxEdges:
                place = OnEdge(ref seed) * Box / 2;
                break;
        }
        place = Offset + Vector3.Transform(place, Turn);
        way = Vector3.Transform(way, Turn);
    }

    static Vector3 OnCircle(ref Seed seed)
    {
        var (sin, cos) = MathF.SinCos(seed.Unit() * MathF.Tau);
        return new Vector3(cos, sin, 0);
    }

    static Vector3 OnSphere(ref Seed seed)
    {
        // Even heights give even areas on a sphere; the root is the ring's radius at that height.
        var z = seed.Signed();
        return OnCircle(ref seed) * MathF.Sqrt(1 - z * z) + new Vector3(0, 0, z);
    }

    static Vector3 OnEdge(ref Seed seed)
    {
        // One coordinate runs free and two sit at a bound, which gives twelve edges, each as
        // likely however long it is.
        var along = seed.Signed();
        var (a, b) = (seed.Signed() < 0 ? -1 : 1, seed.Signed() < 0 ? -1 : 1);
        return (int)(seed.Unit() * 3) switch
        {
            0 => new(along, a, b),
            1 => new(a, along, b),
            _ => new(a, b, along),
        };
    }
}
