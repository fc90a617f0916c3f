namespace Harrowdeep.Operations;

/// A captain at sea.
public sealed class OpsPlayer
{
    public string uid = "";
    public string account = "";
    public string name = "";
    public string ship = ""; // her design
    public string rank = "";
    public string map = ""; // a region's code, or "harbour"
    public string status = ""; // sailing, sunk, joining, lingering
    public int level;
    public int eliteLevel;
    public int clientId;
    public float hp;
    public float maxHp;
    public float x;
    public float z;
    public float ping = -1; // milliseconds; -1: unknown
}
