namespace Harrowdeep.Operations;

/// A day in the calendar of Jolly Roger Days.
public sealed class OpsJollyDay
{
    public string key = "";
    public string occasion = "";
    public string countries = "";
    public bool enabled;
    public bool yearly;
}
