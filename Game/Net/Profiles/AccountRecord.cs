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

    /// The order that enlisted it, as long as the service runs.
    internal string Order { get; set; } = "";

    public bool IsGuest => device.Length > 0 && hash.Length == 0;
}
