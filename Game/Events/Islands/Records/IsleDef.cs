namespace Harrowdeep.Events;

/// One island: its keep and the stands for its towers.
public sealed class IsleDef
{
    public string id = "";
    public string name = "";
    public string biome = "";
    public string map = ""; // the region's code
    public IslePoint keep = new();
    public List<IsleSlotDef> slots = [];
}
