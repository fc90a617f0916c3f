namespace Harrowdeep.Catalogs;

/// A quest as its giver tells it. All objectives must be met.
public sealed class QuestDef
{
    public string id = "";
    public string title = "";
    public string giver = "";
    public string brief = ""; // while it is open
    public string done = "";
    public int level; // the captain level it belongs to
    public bool test; // the level's test quest
    public QuestObjective[] objectives = [];
    public long xp;
    public long gold;
    public long pearls;
}
