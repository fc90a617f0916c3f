namespace Harrowdeep.Events;

/// A tower that a guild's treasury is asked to pay. It stays in the islands' document until the treasury has answered,
/// and if nobody can use the tower any more, until the money is back.
public sealed class IsleOrder
{
    public string order = ""; // its name, under which it is carried out once
    public string uid = ""; // the captain who gave it
    public string guild = "";
    public string tag = "";
    public string isle = "";
    public string slot = "";
    public string type = ""; // of the tower
    public int level; // to be reached
    public int gold;
    public int pearls;
    public string line = ""; // for the guild's log
    public bool lapsed; // the stand has changed meanwhile
    public bool undone; // it was paid, and the money is on its way back

    public IsleOrder Copy() => (IsleOrder)MemberwiseClone();
}
