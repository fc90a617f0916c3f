namespace Harrowdeep.World.Maps;

/// An edge of a map that leads on to another map.
public sealed class SeaGateDef
{
    public string id = "east"; // a direction, as MapGrid.TryParse reads it
    public Vector3 position;
    public float yaw; // degrees
    public string targetMap = "";
    public string targetGate = "";
}
