namespace Harrowdeep.Net.Profiles;

/// What the dashboard gets.
public sealed class OpsState
{
    public string utc = "";
    public List<OpsServerEntry> servers = [];
    public List<OpsCommand> commands = []; // oldest first
    public List<OpsClaim> claims = [];
}
