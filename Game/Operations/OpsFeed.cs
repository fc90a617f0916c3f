namespace Harrowdeep.Operations;

/// Something that operators want to know of.
public sealed class OpsFeed
{
    public int seq;
    public string utc = ""; // the time of day
    public string kind = ""; // join, leave, map, admin, command, npc, event
    public string text = "";
}
