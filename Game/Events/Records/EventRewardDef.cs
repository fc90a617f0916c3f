namespace Harrowdeep.Events;

/// What each captain with a good share of the damage gets for a won event.
public sealed class EventRewardDef
{
    public long gold;
    public long xp;
    public long pearls;
    public float minDamageShare = 0.05f;
    public float topBonus = 0.5f; // on top, for whoever did most
    public string topCrew = ""; // who joins him, too
    public int topCrewDays = 1;
}
