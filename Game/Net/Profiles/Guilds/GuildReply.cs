namespace Harrowdeep.Net.Profiles;

/// The answer to every order about guilds.
public sealed class GuildReply
{
    // csharpier-ignore-start
    public Guild? mine;                     // the captain's whole guild; without an id: none
    public string myRole = "";
    public List<GuildSummary> list = [];    // of "guild_list" only
    public List<GuildTag> tags = [];        // of "guilds_for" only
    public List<string> gone = [];          // of "guilds_for" only: the asked guilds that no captain is in any more
    public string pending = "";             // the guild that the captain, still without one, has asked to join
    // csharpier-ignore-end

    public bool InGuild => mine is { id.Length: > 0 };
}
