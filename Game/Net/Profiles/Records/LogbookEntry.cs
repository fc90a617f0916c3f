namespace Harrowdeep.Net.Profiles;

/// One line of a captain's logbook.
public sealed class LogbookEntry
{
    public long t; // Unix seconds
    public string c = ""; // one of LogbookCatalog.Categories
    public string text = "";
}
