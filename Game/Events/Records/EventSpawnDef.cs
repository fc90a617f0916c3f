namespace Harrowdeep.Events;

/// Some ships of one kind that come in the same wave of an event.
public sealed class EventSpawnDef
{
    public string npcType = "";
    public int count = 1;
    public string zone = "1-1";
    public float x; // from the region's middle
    public float z;
    public float radius = 120; // they come inside it and stay there
    public float hpMultiplier = 1;
    public float damageMultiplier = 1;
    public int wave; // from 0
    public bool boss;
}
