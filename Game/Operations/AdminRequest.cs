namespace Harrowdeep.Operations;

/// What an admin's panel asks of the sea server.
public sealed class AdminRequest
{
    public const string Channel = "qvdr.admin.req";
    public const string State = "state",
        Command = "cmd";

    public int rid; // the client's own number, which the reply repeats
    public string op = "";
    public string line = ""; // a command as an operator types it
}
