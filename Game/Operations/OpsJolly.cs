namespace Harrowdeep.Operations;

/// The Jolly Roger Day, and its calendar.
public sealed class OpsJolly
{
    public bool running;
    public string mode = "";
    public string today = ""; // an occasion, empty on an ordinary day
    public string occasion = ""; // of the day that runs
    public string next = "";
    public string serverTime = "";
    public int nextInDays = -1; // -1: no day is left
    public int wrecks;
    public List<string> ships = [];
    public List<string> nextShips = [];
    public List<OpsJollyDay> days = [];
}
