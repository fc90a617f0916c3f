namespace Harrowdeep.Operations;

/// A run of a world event.
public sealed class OpsEvent
{
    public string instanceId = "";
    public string eventId = "";
    public string name = "";
    public string state = "";
    public string result = "";
    public string zones = "";
    public string objective = "";
    public string startedBy = "";
    public double createdAt; // seconds since 1970, as all times here
    public double activeAt;
    public double endsAt;
    public float secondsLeft;
    public int wave;
    public int sunk;
    public int total;
    public int bossSunk;
    public int bossTotal;
    public int npcsAlive;
    public int participants;
    public List<string> top = []; // who did most, a line each
}
