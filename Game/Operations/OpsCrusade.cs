namespace Harrowdeep.Operations;

/// The Crimson Crusade.
public sealed class OpsCrusade
{
    public bool running;
    public int afloat;
    public int sunk;
    public int endsIn; // seconds; -1 for no end
    public string mode = "";
    public string config = ""; // its settings, as their document
    public List<string> perMap = []; // "1-1: 5", a line each
}
