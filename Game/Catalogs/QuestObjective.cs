namespace Harrowdeep.Catalogs;

/// One thing a quest asks for.
public sealed class QuestObjective
{
    public string kind = "";
    public string target = ""; // NPC kind; empty or "any": any ship
    public string map = ""; // empty: anywhere
    public string item = "";
    public string label = "";
    public int count;
    public float x;
    public float z;
    public float r;
}
