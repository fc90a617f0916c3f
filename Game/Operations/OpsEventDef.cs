namespace Harrowdeep.Operations;

/// A world event that can be started.
public sealed class OpsEventDef
{
    public string id = "";
    public string name = "";
    public string description = "";
    public string zones = "";
    public string objective = "";
    public bool enabled;
    public float nextIn; // seconds
    public float cooldownIn;
    public float intervalMinutes;
    public float durationSeconds;
}
