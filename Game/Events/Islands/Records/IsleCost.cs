namespace Harrowdeep.Events;

/// What a tower costs. Treasuries hold gold and pearls; nothing else is charged.
public sealed class IsleCost
{
    public long gold;
    public long pearls;
    public long crowns;
    public long yulong;
    public long safanad;
}
