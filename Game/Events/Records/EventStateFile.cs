namespace Harrowdeep.Events;

/// What a sea server must know of its events when it starts again.
public sealed class EventStateFile
{
    public string realm = "";
    public double savedAt;
    public List<EventInstance> instances = [];
    public List<EventSchedule> schedule = [];
    public List<PendingReward> pending = [];
    public List<string> rewardedKeys = []; // oldest first
}
