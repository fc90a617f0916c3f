namespace Harrowdeep.World;

/// The sea server's news of treasures.
public sealed class GlitterMsg
{
    public string op = ""; // "state" names them all, "add" new ones, "take" one by its id
    public List<GlitterSpot> spots = [];
    public int id;
    public string label = ""; // what it held, for its finder alone
}
