namespace Harrowdeep.Events;

/// A captain who has hurt an event's ships.
public sealed class EventParticipant
{
    public string uid = "";
    public string name = "";
    public float damage;
    public int kills; // last hits
    public double firstSeen;
    public double lastSeen;
    public bool rewarded;
    public long gold;
    public long xp;
    public long pearls;

    public EventParticipant Copy() => (EventParticipant)MemberwiseClone();
}
