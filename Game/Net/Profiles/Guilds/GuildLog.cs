namespace Harrowdeep.Net.Profiles;

/// A line of a guild's logbook.
public sealed class GuildLog
{
    // csharpier-ignore-start
    public long t;                      // Unix seconds
    public string kind = "";            // "member", "info", "donation" or "payout"
    public string who = "";             // the captain's name
    public string text = "";
    // csharpier-ignore-end
}
