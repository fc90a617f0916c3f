namespace Harrowdeep.Content;

/// A finished ship: its mesh with the parts "Hull", "Ropes" and "Sails", and the places that effects ask for.
sealed class ShipModel
{
    public Mesh Mesh = null!;
    public readonly List<Vector3> PortMuzzles = [], StarboardMuzzles = [], Lamps = [];
    public float Height;
}
