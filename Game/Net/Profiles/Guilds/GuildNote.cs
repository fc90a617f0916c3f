namespace Harrowdeep.Net.Profiles;

/// An announcement to a guild's members.
public sealed class GuildNote
{
    public string id = "";
    public string by = ""; // the captain's name
    public string text = "";
    public long t; // Unix seconds
}
