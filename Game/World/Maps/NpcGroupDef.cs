namespace Harrowdeep.World.Maps;

/// Ships of one kind that cruise round a place.
public sealed class NpcGroupDef
{
    public NpcKind kind;
    public Vector3 center;
    public float radius = 120;
    public int count = 2;
    public float cruise = 6;
}
