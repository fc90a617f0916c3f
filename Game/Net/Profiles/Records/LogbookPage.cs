namespace Harrowdeep.Net.Profiles;

/// One page of a captain's logbook, as the sea server sends it to its owner.
public sealed class LogbookPage
{
    public string cat = ""; // empty: every category
    public int page; // from 1
    public int pages;
    public int total;
    public LogbookEntry[] rows = [];
}
