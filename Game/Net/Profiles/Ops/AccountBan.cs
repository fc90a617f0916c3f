namespace Harrowdeep.Net.Profiles;

/// A captain who may not sign in.
public sealed class AccountBan
{
    public string uid = "";
    public string name = ""; // when he was banned
    public string reason = "";
    public string by = "";
    public long at; // Unix seconds
    public long until; // 0: for good

    public bool IsActive => until == 0 || Clock.SettledUnix < until;
}
