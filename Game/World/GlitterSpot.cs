namespace Harrowdeep.World;

/// A treasure afloat.
public struct GlitterSpot
{
    public int id;
    public float x,
        z;
    public GlitterKind kind;

    /// Metres on the water, squared.
    public readonly float FarSquared(Vector3 from) => (x - from.X) * (x - from.X) + (z - from.Z) * (z - from.Z);
}
