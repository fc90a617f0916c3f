namespace Harrowdeep.Net.Profiles;

/// A captain in an operator's list.
public sealed class AdminPlayerRow
{
    public string uid = "";
    public string name = "";
    public string lastMap = "";
    public string leasedBy = ""; // the sea server that has him
    public int level;
    public int eliteLevel;
    public long gold;
    public long pearls;
    public long created; // Unix seconds
    public long lastLogin;
    public bool guest;
    public bool banned;
    public float leaseAge = -1; // seconds since that server's last word of him; -1: none has him
}
