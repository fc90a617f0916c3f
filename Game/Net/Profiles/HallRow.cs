namespace Harrowdeep.Net.Profiles;

/// A captain's or a guild's place in a table of the Hall of Fame; position 0 outside it.
public sealed class HallRow
{
    public int position;
    public string uid = "";
    public string name = "";
    public long score;
    public int rank; // the captain's pirate rank, or the guild's number of members
}
