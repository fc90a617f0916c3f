namespace Harrowdeep.Operations;

/// A sea server as its operators see it.
public sealed class OpsSnapshot
{
    public string utc = "";
    public OpsHealth server = new();
    public List<OpsPlayer> players = []; // those whose ships linger come last
    public List<OpsEvent> events = []; // newest first
    public List<string> claims = []; // what else only one server of a realm runs, by the names of its claims
    public List<OpsEventDef> definitions = [];
    public List<OpsFeed> feed = []; // newest last
    public List<OpsMap> maps = [];
    public List<OpsNpc> npcs = [];
    public List<string> validation = []; // each begins with "error: " or "warn: "
    public OpsCrusade crusade = new();
    public OpsJolly jolly = new();
}
