namespace Harrowdeep.Net.Profiles;

/// A captain's guild, as a sea server needs it. Without a guild there may still be gold due to the captain.
public sealed class GuildTag
{
    public string uid = "";
    public string id = "";
    public string name = "";
    public string tag = "";
    public long pendingGold;
}
