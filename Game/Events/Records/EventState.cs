namespace Harrowdeep.Events;

/// Where a run of an event stands. Files hold the number, clients and operators read the name.
public enum EventState
{
    Scheduled,
    Starting,
    Active,
    Ending,
    Completed,
    Cancelled,
}
