namespace Harrowdeep.Npc;

/// One kind of ship, creature or tower that the sea server sends out.
public sealed class NpcType
{
    public string id = "";
    public string name = "";
    public long gold;
    public long xp;
    public long pearls;
    public long renown = 1;
    public int lootTier = 1;
}
