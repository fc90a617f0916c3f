namespace Harrowdeep.Events;

/// When an event may next begin by itself.
public sealed class EventSchedule
{
    public string eventId = "";
    public double nextAt;
    public double cooldownUntil;

    public EventSchedule Copy() => (EventSchedule)MemberwiseClone();
}
