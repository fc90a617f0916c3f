namespace Harrowdeep.Events;

/// A line of an island's history.
public sealed class IsleHistory
{
    public long t; // seconds since 1970
    public string kind = ""; // siege, broke_off, garrison, captured, held, building, upgrading, built, upgraded, repaired, bare, reset
    public string guildId = "";
    public string tag = "";
    public string text = "";
}
