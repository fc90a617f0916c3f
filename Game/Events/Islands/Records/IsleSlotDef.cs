namespace Harrowdeep.Events;

/// A stand for a tower.
public sealed class IsleSlotDef
{
    public string id = "";
    public string role = ""; // the type of the garrison's tower
    public float x; // from the region's middle
    public float z;
}
