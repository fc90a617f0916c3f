namespace Harrowdeep.Net.Profiles;

/// One line of the economy ledger: a change of what a captain owns or has reached.
public sealed class LedgerEntry
{
    public long atUnixMs;
    public string uid = "";
    public string server = ""; // who wrote it: a sea server's map, "profile" or "admin"
    public string reason = "";
    public string key = ""; // the same key written twice means the same change
    public string delta = ""; // name:+amount, separated by commas
}
