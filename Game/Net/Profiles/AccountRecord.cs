namespace Harrowdeep.Net.Profiles;

/// One account. A guest's has a device and no password.
public sealed class AccountRecord
{
    public string name = "";
    public string key = ""; // the name in lower case
    public string uid = "";
    public string salt = ""; // Base64
    public string hash = ""; // Base64
    public string device = "";
    public int iterations;
    public long created; // Unix seconds

    public bool IsGuest => device.Length > 0 && hash.Length == 0;
}
