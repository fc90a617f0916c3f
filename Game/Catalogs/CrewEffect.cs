namespace Harrowdeep.Catalogs;

/// One thing that a crew member does for the ship. Effects that aren't supported yet are shown, but change nothing.
public sealed class CrewEffect
{
    public string stat = "";
    public float value;
    public bool supported;
}
