namespace Harrowdeep.Net.Profiles;

/// Gold on its way between a captain's purse and a guild's treasury. It stays in the captain's document until it is answered.
public sealed class GuildOrder
{
    public const string Deposit = "guild_deposit",
        Claim = "guild_claim";

    public string order = ""; // its name, under which it is carried out once
    public string op = "";
    public string guild = ""; // the donor's, when he gave it
    public int gold; // has left the purse
    public int pearls;
}
