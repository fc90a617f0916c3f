namespace Harrowdeep.Events;

/// News of the whole sea on their way to the clients.
public sealed class EventNotice
{
    public string kind = ""; // progress, announce, ended, snapshot, restart, poster, tunables
    public string objective = "";
    public string eventId = ""; // of a poster its picture
    public string instanceId = ""; // of a poster its id, "#" and its revision
    public string name = ""; // the title
    public string text = "";
    public string zone = ""; // region codes; of "tunables" the whole list
    public string state = "Notice"; // else the name of an `EventState`
    public float secondsLeft;
    public float x; // where to sail
    public float z;
    public int progress;
    public int total;
}
