/*
 * Makes up guild data in the shape of the server's replies: a list of guilds, a new guild with one
 * member, and a grown one seen as leader and as member. Everything is built once, when the class
 * is first used, from the list of names and a fixed present. The small functions at the end fill
 * in one record each and turn an age in hours or days into a time before that present.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tools;

/// Guilds as the harbour office would describe them: one just founded, one long at sea. Some of their names are words that the game translates.
static class MadeUpGuilds
{
    /// <summary>
    /// The present for all of this data, in seconds. Ages are subtracted from it and not from the
    /// clock, so the data holds the same times on every run.
    /// </summary>
    const long Now = 1_798_000_000;

    // csharpier-ignore
    static readonly string[] names =
    [
        "Rena Marsh", "Gold", "Çağrı Deniz", "Ιωάννα Θαλασσινού", "Old Tom", "Black Beard", "Marguerite de Saint-Orlo", "Bartolomeu", "Kestrel", "Odalys",
        "Members", "Isak the Lesser", "Hollis", "Wren", "Tamsin Rook", "Joaquín", "Sable", "Pike",
    ];

    /// <summary>
    /// Summary also uses the tag as the guild's id, so two entries with the same tag would share an
    /// id.
    /// </summary>
    public static readonly List<GuildSummary> List =
    [
        Summary("Saltgrave Brethren", "SALT", "Rena Marsh", 48, true),
        Summary("Members", "GOLD", "Gold", 31, false),
        Summary("The Long Watch", "LW", "Wren", 17, false),
        Summary("Αδελφότητα του Αιγαίου", "ΑΙΓ", "Ιωάννα Θαλασσινού", 12, true),
        Summary("Kara Yelken", "KARA", "Çağrı Deniz", 6, true),
        Summary("Two Gulls", "2G", "Pike", 1, true),
    ];

    /// The captain who looks at it is its only one.
    public static readonly GuildReply New = new()
    {
        myRole = GuildMember.Leader,
        mine = new Guild
        {
            id = "new",
            name = "Saltgrave Brethren",
            tag = "SALT",
            open = true,
            created = Now,
            members =
            [
                new()
                {
                    // The viewer's own id, so that the page can find the viewer among the members.
                    // It is read once, when the class is initialised, and does not follow a later
                    // change.
                    uid = ClientSession.Uid,
                    name = names[0],
                    role = GuildMember.Leader,
                    joined = Now,
                },
            ],
            log =
            [
                new()
                {
                    t = Now,
                    kind = "member",
                    who = names[0],
                    text = "Founded the guild",
                },
            ],
        },
    };

    /// <summary>
    /// Static fields are initialised from top to bottom, and Old reads the names, so this must stay
    /// below them. Above them the array would still be null and the class would fail to initialise.
    /// </summary>
    public static readonly GuildReply Grown = new() { myRole = GuildMember.Leader, mine = Old() };

    /// <summary>
    /// Old runs a second time here, so the two replies hold equal but separate guilds, and a change
    /// made to one does not show in the other. They differ in myRole alone.
    /// </summary>
    public static readonly GuildReply AsMember = new() { myRole = GuildMember.Member, mine = Old() };

    static GuildSummary Summary(string name, string tag, string leader, int members, bool open) =>
        new()
        {
            id = tag,
            name = name,
            tag = tag,
            leader = leader,
            members = members,
            open = open,
        };

    /// <summary>
    /// The members come from the names in order, with Select passing each name's index to Member as
    /// its number. The log refers to the same names by index, so reordering them changes who did
    /// what: number 8, Kestrel, is an officer by Member's rule, and the log says so too. Notes and
    /// log lines are written newest first, and the last line, 90 * 24 hours back, falls on the
    /// guild's founding. AsIs.Wrap marks the names inside sentences, among them "Gold" and
    /// "Members", which are also words of the game.
    /// </summary>
    static Guild Old() =>
        new()
        {
            id = "old",
            name = "Saltgrave Brethren",
            tag = "SALT",
            created = Now - 90 * 86400L,
            gold = 18_452_300,
            pearls = 64_120,
            memberRights = 8,
            motd = "Muster at Tidehaven at dusk, guns loaded. Whoever comes late swabs the treasury.",
            description =
                "Founded by those who came back from the Drowned Bastion when nobody else did.\nWe sail together on Friday evenings, share what we sink, and "
                + "leave no captain behind in PvP waters. New captains get a sail and a gun from the treasury.",
            members = [.. names.Select(Member)],
            applicants = [Applicant("Anna Bonny", 2), Applicant("Gold Tooth", 9), Applicant("Μάρκος", 31)],
            announcements =
            [
                Note(
                    "a",
                    "Rena Marsh",
                    3,
                    "Every hull that floats is wanted off the Tooth tomorrow at dusk.\n\nBring chain shot for the escorts and Explosive Ammunition for the Bastion. "
                        + "Kestrel leads the first line, I take the second; whoever is under level 20 stays with the repair guns behind us.\n\nThe treasury pays 500 gold to everybody who is there."
                ),
                Note("b", "Kestrel", 27, "The Frostfell gate is open again."),
                Note("c", "Rena Marsh", 80, "Gold: 40 000 paid out for last week's raid. Thank you all!"),
            ],
            log =
            [
                Line("donation", names[8], 1, "Donated 250 000 gold and 1 200 pearls"),
                Line("payout", names[0], 2, $"Paid 50 000 gold to {AsIs.Wrap("Gold")} (45 000 after the fee)"),
                Line("member", names[0], 5, $"Accepted {AsIs.Wrap("Members")}"),
                Line("info", names[0], 8, "Recruiting by application"),
                Line("member", names[17], 20, "Joined the guild"),
                Line("member", names[0], 21, $"{AsIs.Wrap("Kestrel")} is now officer"),
                Line("info", names[0], 40, "Changed the ranks' rights"),
                Line("donation", names[3], 52, "Donated 4 000 pearls"),
                Line("member", names[0], 90 * 24, "Founded the guild"),
            ],
        };

    /// <summary>
    /// Works out a member from its place in the list. Number 0 is the viewer and leader; 2, 8 and
    /// 14 are officers. Gold shrinks down the list, 2,750,000 for number 0 and 916,666 for number 2
    /// after whole division, and is 0 for numbers 4, 9 and 14. Pearls go to every third member, so
    /// number 3 gave 3,100. Members 4 and 14 gave neither, which shows the page an empty record.
    /// Adding 1 to the number keeps the first division from being by zero.
    /// </summary>
    static GuildMember Member(string name, int number) =>
        new()
        {
            uid = number == 0 ? ClientSession.Uid : "QV-" + number,
            name = name,
            joined = Now - number * 4 * 86400L,
            role =
                number == 0 ? GuildMember.Leader
                : number % 6 == 2 ? GuildMember.Officer
                : GuildMember.Member,
            donatedGold = number % 5 == 4 ? 0 : 2_750_000 / (number + 1),
            donatedPearls = number % 3 == 0 ? 12_400 / (number + 1) : 0,
        };

    /// <summary>
    /// The id is built from the hours, so applicants need different hours: 2 gives "QV-92" and 31
    /// gives "QV-931". The leading 9 keeps these ids apart from those of the 18 members, which end
    /// at "QV-17".
    /// </summary>
    static GuildMember Applicant(string name, int hours) =>
        new()
        {
            uid = "QV-9" + hours,
            name = name,
            role = GuildMember.Applicant,
            joined = Now - hours * 3600,
        };

    static GuildNote Note(string id, string by, int hours, string text) =>
        new()
        {
            id = id,
            by = by,
            t = Now - hours * 3600,
            text = text,
        };

    /// <summary>
    /// The text is stored as a finished English sentence, and who is kept beside it, so the
    /// sentence does not name the one who acted.
    /// </summary>
    static GuildLog Line(string kind, string who, int hours, string text) =>
        new()
        {
            t = Now - hours * 3600,
            kind = kind,
            who = who,
            text = text,
        };
}
