namespace Harrowdeep.Operations;

/// A date of the holiday's calendar.
public sealed class OpsJollyDay
{
    public string key = ""; // "07-04", or with its year
    public string occasion = "";
    public string countries = "";
    public bool enabled;
    public bool yearly;
}
