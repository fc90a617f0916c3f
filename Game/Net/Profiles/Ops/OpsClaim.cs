namespace Harrowdeep.Net.Profiles;

/// Which server process runs an event.
public sealed class OpsClaim
{
    public string key = "";
    public string instance = "";
    public float age; // seconds since it last told so
}
