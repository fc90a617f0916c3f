namespace Harrowdeep.Operations;

/// A region of the sea, and who is in it.
public sealed class OpsMap
{
    public string code = "";
    public string id = "";
    public string name = "";
    public int players;
    public int npcs;
    public int bosses;
    public int eventNpcs;
    public int glitters;
    public bool pve;
    public List<string> events = []; // names of those that live here
}
