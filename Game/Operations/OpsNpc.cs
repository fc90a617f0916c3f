namespace Harrowdeep.Operations;

/// A ship without a captain.
public sealed class OpsNpc
{
    public ulong id;
    public string type = "";
    public string name = "";
    public string map = "";
    public string kind = ""; // admin, event, boss, rare, roster
    public float hp;
    public float maxHp;
    public float x;
    public float z;
    public bool sunk;
}
