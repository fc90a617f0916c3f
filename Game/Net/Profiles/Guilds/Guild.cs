namespace Harrowdeep.Net.Profiles;

/// One guild: the stored document, and what its members read. Times are Unix seconds.
public sealed partial class Guild
{
    public const int MaxMembers = 50,
        MaxApplicants = 30,
        MaxLog = 120,
        MaxNotes = 20,
        PayoutFeePercent = 10;

    public string id = "";
    public string name = "";
    public string tag = "";
    public string motd = ""; // message of the day
    public string description = "";
    public bool open; // who asks to join is a member at once
    public long created;
    public List<GuildMember> members = [];
    public List<GuildMember> applicants = [];
    public List<GuildNote> announcements = []; // newest first
    public List<GuildLog> log = []; // newest first
    public long gold;
    public long pearls;
    public int officerRights = (int)(
        GuildRight.EditInfo | GuildRight.Applications | GuildRight.Kick | GuildRight.Announce | GuildRight.BuildTowers
    );
    public int memberRights;

    // The office's own books, which no client gets.
    public List<GuildMember> former = []; // who left while gold was due to them
    public List<GuildReceipt> receipts = []; // oldest first

    public GuildMember? Leader => members.Find(member => member.role == GuildMember.Leader);

    /// Not among those who only ask to join.
    public GuildMember? Find(string uid) => members.Find(member => member.uid == uid);

    // csharpier-ignore
    public int Rights(string? role) => role switch
    {
        GuildMember.Leader  => (int)GuildRight.All,
        GuildMember.Officer => officerRights,
        GuildMember.Member  => memberRights,
        _                   => 0,
    };

    public bool Can(string uid, int right) => Find(uid) is { } member && (Rights(member.role) & right) == right;

    public bool Can(string uid, GuildRight right) => Can(uid, (int)right);

    /// What reaches the member of a payout.
    public static long PayoutNet(long amount) => amount * (100 - PayoutFeePercent) / 100;
}
