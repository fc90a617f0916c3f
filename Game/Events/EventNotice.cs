namespace Harrowdeep.Events;

/// News of the whole sea on their way to the clients.
public sealed class EventNotice
{
    public string kind = ""; // what a client does with it
    public string objective = "";
    public string eventId = "";
    public string instanceId = "";
    public string name = "";
    public string text = "";
    public string zone = ""; // region codes; of "tunables" the whole list
    public string state = "Notice";
    public float secondsLeft;
    public float x,
        z;
    public int progress;
    public int total;
}
