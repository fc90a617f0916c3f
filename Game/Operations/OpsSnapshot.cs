namespace Harrowdeep.Operations;

/// A sea server as its operators see it.
public sealed class OpsSnapshot
{
    public string utc = "";
    public List<OpsEvent> events = [];
    public List<OpsEventDef> definitions = [];
    public OpsCrusade? crusade;
    public OpsJolly? jolly;
}
