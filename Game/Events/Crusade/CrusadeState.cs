namespace Harrowdeep.Events.Crusade;

/// What of a Crusade outlives the server.
public sealed class CrusadeState
{
    public bool on;
    public double endsAt; // Unix seconds; 0 for no end
    public int sunk;
}
