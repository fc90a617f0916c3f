using System.Numerics;

namespace Harrowdeep.Engine;

/// Where a ray met a collider.
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
