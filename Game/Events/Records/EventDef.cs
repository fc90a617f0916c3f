namespace Harrowdeep.Events;

/// A world event as its document tells it: who comes and where, how the captains win, what it pays. The fields' names are the document's keys.
public sealed class EventDef
{
    public const string SinkBoss = "sink_boss",
        SinkAll = "sink_all",
        SinkCount = "sink_count";

    public string id = "";
    public string name = "";
    public string description = ""; // for operators
    public bool enabled = true; // begins by itself
    public List<string> zones = []; // region codes, to be shown
    public float firstDelayMinutes = 10;
    public float intervalMinutes = 60; // from one beginning to the next
    public float cooldownSeconds = 1200; // of quiet after an end
    public float startingSeconds = 60;
    public float durationSeconds = 900;
    public float endingSeconds = 20;
    public int minPlayers = 1; // to begin by itself
    public int minLevel = 1; // for a captain's damage to count
    public string objective = SinkBoss;
    public int objectiveCount; // of "sink_count"
    public float nextWaveAtFraction = 0.75f; // sunk, of all ships planned so far
    public List<EventSpawnDef> spawns = [];
    public EventRewardDef reward = new();

    // What everybody reads; "{s}" becomes the countdown.
    public string announceStarting = "";
    public string announceActive = "";
    public string announceWave = "";
    public string announceSuccess = "";
    public string announceFail = "";
}
