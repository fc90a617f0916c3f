namespace Harrowdeep.Net.Profiles;

/// A sea server that reported lately.
public sealed class LiveServer
{
    public string map = "";
    public int port;
    public int players;
    public int cap;
    public float age; // seconds since its last report
}
