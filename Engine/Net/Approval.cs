namespace Harrowdeep.Engine;

/// A client at the door. The game admits or refuses it, at once or some seconds later.
public sealed class Approval
{
    readonly Func<bool> admit;
    readonly Action<string> refuse;

    internal Approval(ulong client, byte[] payload, string machine, Func<bool> admit, Action<string> refuse)
    {
        Client = client;
        Payload = payload;
        Machine = machine;
        this.admit = admit;
        this.refuse = refuse;
    }

    /// The number that the client has from now on; 0 is the host's own client.
    public ulong Client { get; }

    /// The bytes that came with its request, whole.
    public byte[] Payload { get; }

    /// The internet address that the request came from.
    public string Machine { get; }

    /// False as soon as it is answered, has waited too long or has left.
    public bool IsOpen { get; internal set; } = true;

    /// Lets the client in; "connected" is raised inside. False when there is nobody to let in any more.
    public bool Admit()
    {
        if (!IsOpen)
            return false;
        IsOpen = false;
        return admit();
    }

    /// Turns the client away; it reads the reason.
    public void Refuse(string reason = "")
    {
        if (!IsOpen)
            return;
        IsOpen = false;
        refuse(reason);
    }
}
