namespace Harrowdeep.Events;

/// The document of all world events.
public sealed class EventDefList
{
    public List<EventDef> events = [];
}
