namespace Harrowdeep.Operations;

/// The Crimson Crusade.
public sealed class OpsCrusade
{
    public bool running;
    public int afloat;
    public int sunk;
    public int endsIn = -1; // seconds; -1: no end is set
    public string mode = "";
    public string config = "";
    public List<string> perMap = [];
}
