namespace Harrowdeep.Content;

/// A finished ship: its meshes, and the places that effects ask for.
sealed class ShipModel
{
    public Mesh Hull = null!,
        Rig = null!,
        Sails = null!;
    public Mesh? BowGun;
    public readonly List<Vector3> PortMuzzles = [],
        StarboardMuzzles = [],
        Lamps = [],
        BowGuns = [];
    public float Height;

    public int Triangles => (Hull.Triangles.Length + Rig.Triangles.Length + Sails.Triangles.Length) / 3;

    /// The box round all of it.
    public Bounds Bounds => Hull.Bounds.With(Rig.Bounds).With(Sails.Bounds);
}
