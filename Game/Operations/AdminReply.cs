namespace Harrowdeep.Operations;

/// The sea server's answer to the one panel that asked.
public sealed class AdminReply
{
    public const string Channel = "qvdr.admin.rep";

    public int rid;
    public bool ok; // something was done; what the text says doesn't tell
    public string text = "";
    public OpsSnapshot state = new(); // only after "state"
}
