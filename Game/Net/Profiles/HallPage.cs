namespace Harrowdeep.Net.Profiles;

/// One page of a table of the Hall of Fame.
public sealed class HallPage
{
    public string category = "";
    public string period = "";
    public int page; // from 1
    public int pages;
    public int total;
    public HallRow[] rows = [];
    public HallRow me = new();
}
