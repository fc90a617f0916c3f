namespace Harrowdeep.Events;

/// All islands, as the server tells them to everybody at sea.
public sealed class IsleMessage
{
    public long now; // the server's clock, in seconds since 1970
    public List<IsleState> islands = [];
}
