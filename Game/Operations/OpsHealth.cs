namespace Harrowdeep.Operations;

/// How a sea server's process is doing.
public sealed class OpsHealth
{
    public string map = "";
    public string realm = "";
    public string instance = "";
    public string status = ""; // ok, degraded
    public string version = "";
    public int port;
    public int clients;
    public int objects;
    public int tickRate;
    public int errors;
    public int warnings;
    public float uptime; // seconds
    public float fps;
    public float cpu; // percent of one core
    public float ramMb;
    public float frameMsAvg;
    public float frameMsMax;
    public int stalls;
    public int npcs; // afloat, of those listed
    public List<string> lastErrors = [];
}
