namespace Harrowdeep.Net.Profiles;

/// A console command on its way from the operations dashboard to a sea server, and its result on the way back.
public sealed class OpsCommand
{
    public int id;
    public int port; // the sea server's public port
    public string line = "";
    public string by = "";
    public string result = "";
    public string status = ""; // queued, sent, done, failed
    public string at = "";
    public string doneAt = "";

    /// In the office: which run of the server has got it, and when that was last heard of.
    internal string Holder { get; set; } = "";
    internal double HeldAt { get; set; }

    public OpsCommand Copy() => (OpsCommand)MemberwiseClone();
}
