namespace Harrowdeep.Net.Profiles;

/// A sea server and its latest report.
public sealed class OpsServerEntry
{
    public int port;
    public string map = "";
    public string instance = "";
    public string snapshot = "";
    public float age; // seconds
}
