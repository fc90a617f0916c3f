namespace Harrowdeep.Net.Profiles;

/// A rise to a new highest pirate rank.
public sealed class RankStep
{
    public int rank;
    public long atUnix;
}
