namespace Harrowdeep.Events;

/// A captain's order for one of his guild's stands.
public sealed class IsleCommand
{
    public string isle = "";
    public string slot = "";
    public string action = ""; // build, upgrade, repair
    public string type = ""; // of the tower to build
}
