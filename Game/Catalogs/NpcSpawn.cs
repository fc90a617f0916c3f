namespace Harrowdeep.Catalogs;

/// Some ships of one kind round a place. Exact ones are not multiplied by the balance.
public sealed class NpcSpawn(string type, int count, float x, float z, float radius, bool exact = false)
{
    public string type = type;
    public int count = count;
    public Vector3 center = new(x, 0, z);
    public float radius = radius;
    public bool exact = exact;
}
