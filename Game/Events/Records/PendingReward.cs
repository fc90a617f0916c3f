namespace Harrowdeep.Events;

/// A reward on its way to a captain, who may be away for a long time.
public sealed class PendingReward
{
    public string key = "";
    public string uid = "";
    public string eventName = "";
    public long gold;
    public long xp;
    public long pearls;
    public double createdAt;
    public string crew = "";
    public int crewDays;
}
