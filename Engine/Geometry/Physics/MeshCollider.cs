using System.Numerics;

namespace Harrowdeep.Engine;

/// The surface of a mesh, both sides of it. Set Mesh again after bending it.
public sealed class MeshCollider : Collider
{
    Mesh? mesh;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            Changed();
        }
    }

    public override Bounds LocalBounds => mesh ? mesh.Bounds : Bounds.Around(Vector3.Zero, Vector3.Zero);

    internal override bool Meets(Vector3 from, Vector3 direction, float length, out RayHit hit)
    {
        hit = default;
        var world = Object.World;
        if (!mesh || !Matrix4x4.Invert(world, out var inverse))
            return false;
        // The direction keeps its scaled length, so that distances along it are the world's.
        var (start, way) = (Vector3.Transform(from, inverse), Vector3.TransformNormal(direction, inverse));
        if (!mesh.Tree.Meets(start, way, length, out var distance, out var normal))
            return false;
        normal = Vector3.Normalize(Vector3.TransformNormal(normal, Matrix4x4.Transpose(inverse)));
        hit = new RayHit(this, from + direction * distance, Vector3.Dot(normal, direction) > 0 ? -normal : normal, distance);
        return true;
    }

    internal override bool Touches(Vector3 at, float radius)
    {
        var world = Object.World;
        return mesh
            && Matrix4x4.Invert(world, out var inverse)
            && mesh.Tree.Touches(at, radius, Bounds.Around(at, new Vector3(2 * radius)).Transform(inverse), world);
    }
}
