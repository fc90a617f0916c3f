/*
 * Changes guilds at a captain's request: `petitions` gives each kind of request a test of who may
 * ask, the refusal when the test fails, and the handler that does the work. A Petitioner holds the
 * request and a copy of the captain's guild. Handlers change that copy, or put another guild in
 * its place when the captain founds or joins one, and none of them stores it. They answer null or
 * the reason for a refusal; `KeepsAnyway` marks copies that count in spite of one. Name and tag
 * are brought into form first, then matched against their patterns, then compared with the living
 * guilds.
 */
using System.Text.RegularExpressions;

namespace Harrowdeep.Net.Profiles;

/// What a captain may ask to be changed in guilds. Each answers why not, or null when it is done.
/// Names that players gave are marked as such in what others read in their own language.
public sealed partial class ProfileService
{
    /// <summary>
    /// TooLongName is one above the 24 characters that GuildName allows: a longer name cut to 25
    /// still fails the pattern, while one cut to 24 would pass in a shortened form.
    /// </summary>
    const int LongestMotd = 160,
        LongestDescription = 600,
        LongestNote = 500,
        TooLongName = 25;
    const string LeaveFirst = "Leave your guild first.",
        NoSuchMember = "No such member.",
        MayNotEdit = "Your rank cannot edit the guild.";
    /// <summary>
    /// The limits told here are enforced by GuildName, so the two change together.
    /// </summary>
    const string BadName = "Guild names: 3-24 letters, digits, spaces.",
        TakenName = "That guild name is taken.";
    /// <summary>
    /// GuildTagForm enforces these limits.
    /// </summary>
    const string BadTag = "Tags: 2-4 letters or digits.",
        TakenTag = "That tag is taken.";

    /// <summary>
    /// `CarryOut` relies on what `May` has established: Kick uses `Other` and Leave uses `Own`
    /// without a test of their own. A new entry needs a `May` that rules out each null its handler
    /// would meet.
    /// </summary>
    sealed record Petition(Func<Petitioner, bool> May, string Refusal, Func<Petitioner, string?> CarryOut);

    /// Who asks, and a copy of the guild concerned, which counts once it is kept: the captain's own, if there is one.
    sealed class Petitioner(ProfileService office, ProfileRequest request, string uid, string name)
    {
        public ProfileService Office => office;
        public ProfileRequest Request => request;
        public string Uid => uid;
        public string Name => name;
        /// <summary>
        /// Read once, so all that one petition writes bears the same time.
        /// </summary>
        public long Now { get; } = UnixNow;
        /// <summary>
        /// Null for a captain without a guild, until Found or Join puts one here.
        /// </summary>
        public Guild? Guild { get; set; } = office.guilds.Of(uid)?.Copy();

        /// What was changed before the refusal stays.
        public bool KeepsAnyway { get; set; }

        /// <summary>
        /// Throws at its first use where there is no guild. The tests in `petitions` rule that out,
        /// except for Found and Join, which must set `Guild` first.
        /// </summary>
        public Guild Own => Guild!;
        /// <summary>
        /// Read from the copy at each call, so the answer changes as soon as a handler changes the
        /// captain's own role.
        /// </summary>
        public bool IsLeader => Guild?.Find(uid)?.role == GuildMember.Leader;

        /// <summary>
        /// Without a guild the answer is false, so this test also vouches for `Own`.
        /// </summary>
        public bool Can(GuildRight right) => Guild?.Can(uid, right) == true;

        /// Any member but the captain himself.
        public GuildMember? Other => request.uid == uid ? null : Guild?.Find(request.uid);

        /// <summary>
        /// Writes into `Own`, so `Guild` must be set before.
        /// </summary>
        public void Note(string kind, string text) => Own.Note(kind, name, text, Now);
    }

    // csharpier-ignore
    static readonly Dictionary<string, Petition> petitions = new()
    {
        ["guild_create"]     = new(c => c.Guild == null,                   LeaveFirst,                                     Found),
        ["guild_join"]       = new(c => c.Guild == null,                   LeaveFirst,                                     Join),
        ["guild_leave"]      = new(c => c.Guild != null,                   "You are not in a guild.",                        Leave),
        ["guild_edit"]       = new(c => c.Can(GuildRight.EditInfo),        MayNotEdit,                                       Edit),
        ["guild_motd"]       = new(c => c.Can(GuildRight.EditInfo),        MayNotEdit,                                       SetMotd),
        ["guild_open"]       = new(c => c.Can(GuildRight.EditInfo),        MayNotEdit,                                       SetOpen),
        ["guild_accept"]     = new(c => c.Can(GuildRight.Applications),    "Your rank cannot decide applications.",          Accept),
        ["guild_decline"]    = new(c => c.Can(GuildRight.Applications),    "Your rank cannot decide applications.",          Decline),
        ["guild_kick"]       = new(c => c.Other != null,                   NoSuchMember,                                     Kick),
        ["guild_promote"]    = new(c => c.Other != null,                   NoSuchMember,                                     Promote),
        ["guild_demote"]     = new(c => c.Other != null,                   NoSuchMember,                                     Demote),
        ["guild_payout"]     = new(c => c.Can(GuildRight.Payout),          "Your rank cannot pay out gold.",                 PayOut),
        ["guild_rights"]     = new(c => c.IsLeader,                        "Only the leader sets the ranks' rights.",        SetRights),
        ["guild_disband"]    = new(c => c.IsLeader,                        "Only the leader can disband the guild.",         Disband),
        ["guild_announce"]   = new(c => c.Can(GuildRight.Announce),        "Your rank cannot post announcements.",           Announce),
        ["guild_unannounce"] = new(c => c.Can(GuildRight.Announce),        "Your rank cannot delete announcements.",         Unannounce),
    };

    /// <summary>
    /// The name comes in `user`, the tag in `pass`, and whether anyone may join in `release`. The
    /// guild reaches the captain after the last check, so a refusal leaves nothing behind.
    /// </summary>
    static string? Found(Petitioner captain)
    {
        var (name, tag) = (NameForm(captain.Request.user), TagForm(captain.Request.pass));
        // Made before the checks because IsNameTaken and IsTagTaken leave out the guild with the
        // asker's id; this fresh one lets them compare with all the living guilds.
        var guild = new Guild
        {
            id = Guid.NewGuid().ToString("N")[..12],
            open = captain.Request.release,
            created = captain.Now,
        };
        if (!GuildName().IsMatch(name))
            return BadName;
        if (!GuildTagForm().IsMatch(tag))
            return BadTag;
        if (captain.Office.IsNameTaken(guild, name))
            return TakenName;
        if (captain.Office.IsTagTaken(guild, tag))
            return TakenTag;
        guild.name = name;
        guild.tag = tag;
        // Must come before Note, which writes into the captain's guild.
        captain.Guild = guild;
        guild.Enrol(captain.Uid, captain.Name, GuildMember.Leader, captain.Now);
        captain.Note("member", "Founded the guild");
        // Comes after all refusals, so a bad name or tag costs the captain none of his
        // applications.
        captain.Office.WithdrawApplications(captain.Uid);
        return null;
    }

    /// <summary>
    /// An open guild enrols the captain at once, a closed one puts him among its applicants.
    /// </summary>
    static string? Join(Petitioner captain)
    {
        // Here `uid` of the request is the guild's id, not a captain's. Each call searches anew.
        Guild? Wanted() => Array.Find(captain.Office.LivingGuilds(), guild => guild.id == captain.Request.uid);
        if (Wanted() is not { } wanted)
            return "No such guild.";
        if (wanted.members.Count >= Guild.MaxMembers)
            return "That guild is full.";
        // The guild is looked up again after this, since the withdrawal may concern the very guild
        // that is wanted; a copy of the one found earlier could bring an old application back.
        captain.Office.WithdrawApplications(captain.Uid);
        var guild = Wanted()!.Copy();
        if (guild.open)
        {
            captain.Guild = guild;
            guild.Enrol(captain.Uid, captain.Name, GuildMember.Member, captain.Now);
            captain.Note("member", "Joined the guild");
            return null;
        }
        if (guild.applicants.Count >= Guild.MaxApplicants)
            return "That guild has too many applications waiting.";
        guild.applicants.Add(
            new GuildMember
            {
                uid = captain.Uid,
                name = captain.Name,
                role = GuildMember.Applicant,
                joined = captain.Now,
            }
        );
        // He is no member yet, but this is the guild that was changed and has to be kept.
        captain.Guild = guild;
        return null;
    }

    static string? Leave(Petitioner captain)
    {
        captain.Note("member", "Left the guild");
        // `Of` found this guild by the captain's uid, hence no test of what Find returns.
        captain.Own.Dismiss(captain.Own.Find(captain.Uid)!);
        return null;
    }

    /// Name and tag are the leader's to change; whoever else sends them leaves them as they are.
    static string? Edit(Petitioner captain)
    {
        var (guild, request) = (captain.Own, captain.Request);
        // Open to whoever may edit, while name and tag below are for the leader.
        guild.description = PlayersText.OnLines(request.line, LongestDescription);
        if (!captain.IsLeader)
            return null;
        // A refused name must not undo the description, nor a refused tag the new name.
        captain.KeepsAnyway = true;
        // Empty or unchanged means no wish to rename. A change of case alone, "Sea Wolves" to "sea
        // wolves", goes through, since IsNameTaken passes over the guild itself.
        if (request.user.Trim() is { Length: > 0 } wished && wished != guild.name)
        {
            var name = NameForm(wished);
            if (!GuildName().IsMatch(name))
                return BadName;
            if (captain.Office.IsNameTaken(guild, name))
                return TakenName;
            captain.Note("info", "Renamed the guild to " + AsIs.Wrap(name));
            guild.name = name;
        }
        // Compared in its final form: "abc" sent for the tag ABC is no change and leaves no note.
        if (TagForm(request.pass) is { Length: > 0 } tag && tag != guild.tag)
        {
            if (!GuildTagForm().IsMatch(tag))
                return BadTag;
            if (captain.Office.IsTagTaken(guild, tag))
                return TakenTag;
            captain.Note("info", $"New tag [{AsIs.Wrap(tag)}]");
            guild.tag = tag;
        }
        return null;
    }

    static string? SetMotd(Petitioner captain)
    {
        // Empty text isn't refused here, unlike in Announce.
        captain.Own.motd = PlayersText.OnOneLine(captain.Request.line, LongestMotd);
        return null;
    }

    static string? SetOpen(Petitioner captain)
    {
        captain.Own.open = captain.Request.release;
        captain.Note("info", captain.Own.open ? "Recruiting: anyone may join" : "Recruiting by application");
        return null;
    }

    static string? Accept(Petitioner captain)
    {
        var guild = captain.Own;
        if (TakeApplication(captain) is not { } applicant)
            return "No such application.";
        // From here on a refusal still takes the application off the list; before it nothing was
        // changed.
        captain.KeepsAnyway = true;
        // Asks the office's guilds, not the copy: the applicant may have found a guild since he
        // applied.
        if (captain.Office.guilds.Of(applicant.uid) != null)
            return AsIs.Wrap(applicant.name) + " joined another guild meanwhile.";
        if (guild.members.Count >= Guild.MaxMembers)
            return "The guild is full.";
        guild.Enrol(applicant.uid, applicant.name, GuildMember.Member, captain.Now);
        captain.Note("member", "Accepted " + AsIs.Wrap(applicant.name));
        return null;
    }

    static string? Decline(Petitioner captain) => TakeApplication(captain) == null ? "No such application." : null;

    /// <summary>
    /// Removes the application from the copy as it returns it, so Accept and Decline share the
    /// search. Null when the captain named in the request has none.
    /// </summary>
    static GuildMember? TakeApplication(Petitioner captain)
    {
        var applicant = captain.Own.applicants.Find(applicant => applicant.uid == captain.Request.uid);
        if (applicant != null)
            captain.Own.applicants.Remove(applicant);
        return applicant;
    }

    static string? Kick(Petitioner captain)
    {
        var member = captain.Other!;
        // `&&` binds closer than `||`: the leader may remove any other, whoever else has the right
        // only plain members. An officer can't remove an officer.
        var may = captain.IsLeader || captain.Can(GuildRight.Kick) && member.role == GuildMember.Member;
        if (!may)
            return "You cannot remove that captain.";
        captain.Note("member", "Removed " + AsIs.Wrap(member.name));
        captain.Own.Dismiss(member);
        return null;
    }

    /// From an officer on it is the leader's own place that is handed over.
    static string? Promote(Petitioner captain)
    {
        var member = captain.Other!;
        if (!MayRank(captain, GuildMember.Member))
            return "Your rank cannot change that captain's rank.";
        // The captain steps down to officer as the other becomes leader, or there would be two.
        // Only a leader gets here, because MayRank lets others promote plain members alone.
        if (member.role == GuildMember.Officer)
            captain.Own.Find(captain.Uid)!.role = GuildMember.Officer;
        return SetRank(captain, member.role == GuildMember.Officer ? GuildMember.Leader : GuildMember.Officer);
    }

    /// <summary>
    /// The leader may name a plain member too: the rank stays and the note is written all the same.
    /// </summary>
    static string? Demote(Petitioner captain) =>
        MayRank(captain, GuildMember.Officer) ? SetRank(captain, GuildMember.Member) : "Your rank cannot change that captain's rank.";

    /// <summary>
    /// `from` is the rank that the other must hold now, unless the leader asks.
    /// </summary>
    static bool MayRank(Petitioner captain, string from) =>
        captain.IsLeader || captain.Can(GuildRight.ManageRanks) && captain.Other!.role == from;

    /// <summary>
    /// Checks no right; callers ask MayRank first.
    /// </summary>
    static string? SetRank(Petitioner captain, string role)
    {
        var member = captain.Other!;
        member.role = role;
        captain.Note("member", $"{AsIs.Wrap(member.name)} is now {role}");
        return null;
    }

    /// A sea server fetches the gold for its captain.
    static string? PayOut(Petitioner captain)
    {
        var (guild, gold) = (captain.Own, (long)captain.Request.Gold);
        // Find rather than `Other`, so a captain with the right may pay himself.
        if (guild.Find(captain.Request.uid) is not { } member)
            return NoSuchMember;
        // Also stops negative amounts, which would fill the treasury and lower the member's gold
        // below.
        if (gold < 1)
            return "Choose an amount.";
        if (guild.gold < gold)
            return "The treasury does not hold that much gold.";
        // The last check before gold moves, so a refused order leaves both sums as they were.
        if (!IsOrder(captain.Request))
            return BadOrder;
        var net = Guild.PayoutNet(gold);
        // The treasury loses the full amount and the member is credited with the net; the
        // difference is the fee, credited to nobody here. The receipt bears the full amount.
        guild.gold -= gold;
        member.pendingGold += net;
        captain.Note("payout", $"Paid {gold:N0} gold to {AsIs.Wrap(member.name)} ({net:N0} after the fee)");
        guild.Sign(ReceiptFor(captain.Request, captain.Uid, gold));
        return null;
    }

    static string? SetRights(Petitioner captain)
    {
        // The request carries the officers' rights in `port` and the members' in `hallPage`, as
        // bits. The mask drops bits that are no right.
        captain.Own.officerRights = captain.Request.port & (int)GuildRight.All;
        captain.Own.memberRights = captain.Request.hallPage & (int)GuildRight.All;
        captain.Note("info", "Changed the ranks' rights");
        return null;
    }

    static string? Disband(Petitioner captain)
    {
        // Over a copy of the list, since a list that changes during foreach throws. The leader is
        // dismissed with the rest.
        foreach (var member in captain.Own.members.ToArray())
            captain.Own.Dismiss(member);
        return null;
    }

    static string? Announce(Petitioner captain)
    {
        var text = PlayersText.OnLines(captain.Request.line, LongestNote);
        if (text.Length == 0)
            return "Write the announcement first.";
        var notes = captain.Own.announcements;
        // The newest stands first, so the cut below takes the oldest from the end.
        notes.Insert(
            0,
            new GuildNote
            {
                id = Guid.NewGuid().ToString("N")[..8],
                by = captain.Name,
                text = text,
                t = captain.Now,
            }
        );
        if (notes.Count > Guild.MaxNotes)
            notes.RemoveRange(Guild.MaxNotes, notes.Count - Guild.MaxNotes);
        return null;
    }

    static string? Unannounce(Petitioner captain)
    {
        // `uid` is the note's id here. An unknown one removes nothing and counts as done.
        captain.Own.announcements.RemoveAll(note => note.id == captain.Request.uid);
        return null;
    }

    /// <summary>
    /// Case is ignored: "Sea Wolves" blocks "SEA WOLVES" for others.
    /// </summary>
    bool IsNameTaken(Guild by, string name) =>
        Array.Exists(LivingGuilds(), guild => guild.id != by.id && guild.name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// Plain equality will do, as TagForm has put tags into capitals.
    /// </summary>
    bool IsTagTaken(Guild by, string tag) => Array.Exists(LivingGuilds(), guild => guild.id != by.id && guild.tag == tag);

    static string NameForm(string text) => PlayersText.OnOneLine(text, TooLongName);

    /// <summary>
    /// The invariant capitals leave 'ı' as it is, and the pattern would refuse it as a small
    /// letter. So " kıl " becomes "KIL".
    /// </summary>
    static string TagForm(string text) => text.Trim().Replace('ı', 'I').ToUpperInvariant();

    /// <summary>
    /// `\z` and not `$`, which would let a line break through at the end.
    /// </summary>
    [GeneratedRegex(@"^[\p{L}\p{N}' \-]{3,24}\z")]
    private static partial Regex GuildName();

    /// <summary>
    /// Takes capitals, not small letters, so text must pass through TagForm first.
    /// </summary>
    [GeneratedRegex(@"^[\p{Lu}\p{N}]{2,4}\z")]
    private static partial Regex GuildTagForm();
}
