namespace Harrowdeep.Net.Profiles;

/// A captain in a guild's roll, or one who asks to be.
public sealed class GuildMember
{
    public const string Leader = "leader",
        Officer = "officer",
        Member = "member",
        Applicant = "applicant";

    public string uid = "";
    public string name = ""; // as it was when the entry was made
    public string role = "";
    public long joined; // or asked to join; Unix seconds
    public long donatedGold; // in all
    public long donatedPearls;
    public long pendingGold; // paid out to the captain, and not yet fetched by a sea server
}
