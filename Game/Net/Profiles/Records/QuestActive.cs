namespace Harrowdeep.Net.Profiles;

/// A quest under way, with one progress number for each objective.
public sealed class QuestActive
{
    public string id = "";
    public int[] progress = [];
    public long accepted; // Unix seconds
}
