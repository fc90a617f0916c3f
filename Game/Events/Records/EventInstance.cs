namespace Harrowdeep.Events;

/// One run of an event. Times are seconds since 1970.
public sealed class EventInstance
{
    public string instanceId = "";
    public string eventId = "";
    public string startedBy = "schedule";
    public string result = "";
    public EventState state;
    public double createdAt;
    public double stateSince;
    public double activeAt; // 0 before
    public double endsAt;
    public int wave;
    public int sunk;
    public int total;
    public int bossSunk;
    public int bossTotal;
    public List<int> waveSunk = [];
    public int bossRecalled; // by operators: they count as neither sunk nor missing
    public List<int> waveRecalled = [];
    public List<EventParticipant> participants = [];

    public bool IsLive => state is EventState.Starting or EventState.Active or EventState.Ending;

    /// One that nothing changes any more.
    public EventInstance Copy()
    {
        var copy = (EventInstance)MemberwiseClone();
        copy.waveSunk = [.. waveSunk];
        copy.waveRecalled = [.. waveRecalled];
        copy.participants = participants.ConvertAll(static captain => captain.Copy());
        return copy;
    }
}
