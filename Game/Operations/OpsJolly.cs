namespace Harrowdeep.Operations;

/// Jolly Roger Day and its calendar.
public sealed class OpsJolly
{
    public bool running;
    public string mode = "";
    public string today = ""; // what the calendar has for today
    public string occasion = ""; // what is celebrated now
    public string next = ""; // date and occasion
    public string serverTime = "";
    public int nextInDays; // -1 when the calendar is empty
    public int wrecks;
    public List<string> ships = []; // a line each
    public List<string> nextShips = [];
    public List<OpsJollyDay> days = [];
}
