namespace Harrowdeep.Net.Profiles;

/// A guild in the list from which captains choose one.
public sealed class GuildSummary
{
    public string id = "";
    public string name = "";
    public string tag = "";
    public string leader = ""; // the captain's name; empty without one
    public string motd = "";
    public bool open;
    public int members;
}
