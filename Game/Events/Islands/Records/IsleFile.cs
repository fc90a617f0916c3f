namespace Harrowdeep.Events;

/// What a sea server must know of its islands when it starts again.
public sealed class IsleFile
{
    public long number; // rises with every save and every new server, so that of two documents the newer one is known
    public List<IsleState> islands = [];
    public List<IsleOrder> orders = []; // with the treasuries; oldest first

    /// One that nothing changes any more.
    public IsleFile Copy() =>
        new()
        {
            number = number,
            islands = islands.ConvertAll(static island => island.Copy()),
            orders = orders.ConvertAll(static order => order.Copy()),
        };
}
