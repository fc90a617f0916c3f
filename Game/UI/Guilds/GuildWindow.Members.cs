/*
 * Draws the members tab as one of three views picked by memberView: the roll, the ranks or the
 * applications. Each redraw builds the chosen view afresh, while the search box only shows and
 * hides rows of the roll kept in memberRows. The buttons on a member or an applicant send that
 * person's uid through Call, and an order that is carried out ends in TakeNews. WatchRoster does
 * the same when the number of captains in the chat's roster changes, as the marks for who is at
 * sea are read from it.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Guilds;

/// The guild's roll, the rights of its ranks, and who asks to join.
public sealed partial class GuildWindow
{
    const int RollView = 0,
        RanksView = 1,
        ApplicationsView = 2;
    const float MemberHeight = 42;
    const string MemberSearch = "MemberSearch";

    static readonly Colour atSea = new(0.45f, 1, 0.5f);

    /// <summary>
    /// The roll's rows as last built, each with the plain name that Filter tests. BuildRoll clears
    /// it first, so rows of an earlier build are not touched again.
    /// </summary>
    readonly List<(string Name, SceneObject Row)> memberRows = [];
    /// <summary>
    /// rosterShown begins at -1, which no count can equal, so the first check that finds a roster
    /// takes the news.
    /// </summary>
    int memberView,
        rosterShown = -1;

    void BuildMembers()
    {
        var mayDecide = Can(GuildRight.Applications);
        // The right can be lost while the view is open. Its button would then be gone, so the view
        // falls back to the roll.
        if (memberView == ApplicationsView && !mayDecide)
            memberView = RollView;
        ViewButton(RollView, $"Members ({Guild.members.Count}/{Guild.MaxMembers})", 0, 200);
        ViewButton(RanksView, "Ranks", 208, 130);
        if (mayDecide)
            ViewButton(ApplicationsView, $"Applications ({Guild.applicants.Count})", 346, 220);
        var card = Card(body, "View", 0, 0, 1, 1);
        // Leaves a strip at the top for the view buttons and the search box, which hang on the
        // body and not on this card.
        card.Rect!.OffsetMax = new(-4, -54);
        if (memberView == RollView)
            BuildRoll(card);
        else if (memberView == RanksView)
            BuildRanks(card);
        else
            BuildApplications(card);
    }

    void ViewButton(int view, string caption, float x, float width) =>
        Button(body, caption, memberView == view ? UiStyle.Kind.Selected : UiStyle.Kind.Normal, new(width, 40), () =>
            {
                memberView = view;
                Rebuild();
            })
            .Tie(0, 1, new(4 + x, -4));

    void BuildRoll(SceneObject card)
    {
        var query = Field(body, MemberSearch, "Find a member…", 24, new(260, 42));
        query.Rect.Tie(1, 1, new(-6, -3));
        query.Changed += Filter;
        ColumnHeads(card, ("Captain", 26), ("Rank", 248), ("Donated", 342), ("At sea", 506));
        var members = GuildWords.Sorted(Guild.members);
        var list = List(card, "Members", 8, 44);
        memberRows.Clear();
        foreach (var member in members)
            memberRows.Add((member.name, MemberRow(list, member)));
        FreeBerths(list, members.Count);
        // What was typed outlives a redraw in the drafts, but the new rows know nothing of it.
        // This has to come after memberRows is filled.
        Filter(Draft(MemberSearch));
    }

    /// Captains come and go while the roll lies open.
    void WatchRoster()
    {
        // Without a chat window the count is null, the pattern fails and nothing happens.
        if (
            !InGuild
            || tab.Number != 2
            || memberView != RollView
            || KeyBindings.Typing
            || ChatHud.Instance.OrNull()?.Roster.Count is not { } now
            || now == rosterShown
        )
            return;
        // Set before the news is taken, so the same count does not set it off again.
        rosterShown = now;
        TakeNews();
    }

    static void ColumnHeads(SceneObject card, params ReadOnlySpan<(string Caption, float X)> columns)
    {
        foreach (var (caption, x) in columns)
            UiKit.Text(card, caption, LoginChrome.Heading, 16, Gold, new(200, 28)).Rect.Tie(0, 1, new(x, -9));
    }

    /// Shows who is looked for, without a redraw.
    void Filter(string typed)
    {
        // One test is made from the trimmed text and used for each row. Rows are hidden, not
        // removed, so the next keystroke can bring them back.
        var isFound = LanguageCase.Search(typed.Trim());
        foreach (var (name, row) in memberRows)
            row.Active = isFound(name);
    }

    SceneObject MemberRow(SceneObject list, GuildMember member)
    {
        var isOwn = member.uid == ClientSession.Uid;
        var row = Row(list, "Member_" + member.uid, MemberHeight);
        var name = UiKit.Text(
            row,
            AsIs.Wrap(member.name) + (isOwn ? "  (you)" : ""),
            LoginChrome.Heading,
            18,
            isOwn ? Gold : Body,
            new(216, 30)
        );
        name.Rect.Tie(0, 0.5f, new(14, 0));
        Word(row, GuildWords.Cap(member.role), 236, 84, Purple, LoginChrome.Body);
        Donated(row, "cur_gold", member.donatedGold, 330, 74);
        Donated(row, "cur_pearl", member.donatedPearls, 432, 46);
        // Names are matched without regard to case. Without a chat window the left side is null,
        // which is not true, so the member is shown as not at sea.
        var isAtSea = ChatHud.Instance.OrNull()?.Roster.Contains(member.name, StringComparer.OrdinalIgnoreCase) == true;
        Cell(row, isAtSea ? "●" : "–", 510, 20, isAtSea ? atSea : Muted, LoginChrome.Body);
        if (!isOwn)
            MemberActs(row, member);
        return row;
    }

    static void Donated(SceneObject row, string coin, long amount, float x, float width)
    {
        UiKit.Picture(row, coin, HudArt.Legacy("HudV2/Econ/" + coin), new(20)).Rect.Tie(0, 0.5f, new(x, 0));
        Cell(row, $"{amount:N0}", x + 24, width, amount > 0 ? Body : Muted, LoginChrome.Heading, 15);
    }

    /// What the captain's own rank lets him do with the member, from the right.
    void MemberActs(SceneObject row, GuildMember member)
    {
        // The right edge for the next button, moved left by each Act: after Remove (92) it stands
        // at -8 - 98 = -106. MemberRow calls this for other members only, so no one gets buttons
        // on himself.
        var x = -8f;
        var isLeader = Reply!.myRole == GuildMember.Leader;
        var (isOfficer, isPlain) = (member.role == GuildMember.Officer, member.role == GuildMember.Member);
        var mayRank = isLeader || Can(GuildRight.ManageRanks);
        var name = AsIs.Wrap(member.name);
        // && binds tighter than ||: the leader may remove anyone else, while a holder of the Kick
        // right may remove plain members only. The uid in the key keeps a first click on one
        // member from being confirmed by a click on another.
        if (isLeader || Can(GuildRight.Kick) && isPlain)
            Act("Remove", UiStyle.Kind.Danger, 92, () =>
                Confirm("kick" + member.uid, $"Click Remove again to remove {name}.", () => Order("guild_kick", "Removed from the guild."))
            );
        if (isOfficer && mayRank)
            Act("Demote", UiStyle.Kind.Normal, 92, () => Order("guild_demote", "Rank changed."));
        // Sends the same op as Promote below. The request does not say which step is meant; only
        // the member's present rank tells them apart.
        if (isOfficer && isLeader)
            Act("Make leader", UiStyle.Kind.Normal, 120, () =>
                Confirm("lead" + member.uid, $"Click again to hand the lead to {name}.", () => Order("guild_promote", "Rank changed."))
            );
        if (isPlain && mayRank)
            Act("Promote", UiStyle.Kind.Normal, 92, () => Order("guild_promote", "Rank changed."));
        // An officer's row has no room left for the word beside what his leader may do.
        if (isOfficer && isLeader)
            Act("✉", UiStyle.Kind.Normal, 38, Whisper);
        else
            Act("✉ Whisper", UiStyle.Kind.Normal, 112, Whisper);

        void Whisper()
        {
            // The chat gets the plain member.name, not the wrapped name that is made for the
            // questions on screen.
            Close();
            ChatHud.Instance.OrNull()?.StartWhisper(member.name);
        }

        void Act(string caption, UiStyle.Kind kind, float width, Action act)
        {
            Button(row, caption, kind, new(width, 30), act).Tie(1, 0.5f, new(x, 0));
            x -= width + 6;
        }

        void Order(string op, string done) => Call(op, request => request.uid = member.uid, done);
    }

    /// The roll goes on in numbered lines that wait for names.
    static void FreeBerths(SceneObject list, int taken)
    {
        const int Seen = 9;
        var free = Guild.MaxMembers - taken;
        for (var berth = taken + 1; berth <= Math.Min(Guild.MaxMembers, Math.Max(taken + 1, Seen)); berth++)
        {
            var row = Rect.Make("Berth", list, new(list.Rect!.Width, MemberHeight)).Object;
            Ruled(row, -MemberHeight, 12);
            Cell(row, $"{berth}", 14, 40, Muted.Faded(0.4f), LoginChrome.Heading, 18);
            if (berth == taken + 1)
                Word(row, free == 1 ? "One berth is still free" : $"{free} berths are still free", 50, 420, Muted, LoginChrome.Italic);
        }
    }

    void BuildApplications(SceneObject card)
    {
        if (Guild.applicants.Count == 0)
        {
            Quiet(card, "No applications waiting.");
            return;
        }
        var list = List(card, "Applications", 8, 8);
        foreach (var applicant in Guild.applicants)
        {
            var row = Row(list, "Applicant_" + applicant.uid, MemberHeight);
            Cell(row, applicant.name, 14, 300, Body, LoginChrome.Heading, 18);
            Cell(row, GuildWords.When(applicant.joined), 330, 200, Muted, LoginChrome.Body);
            Button(row, "Decline", UiStyle.Kind.Danger, new(100, 30), () => Decide("guild_decline", "Declined.")).Tie(1, 0.5f, new(-8, 0));
            Button(row, "Accept", UiStyle.Kind.Primary, new(100, 30), () => Decide("guild_accept", "Accepted.")).Tie(1, 0.5f, new(-114, 0));

            // Each pass of the loop has its own applicant, so the buttons of a row keep that row's
            // uid. Neither button asks for a second click.
            void Decide(string op, string done) => Call(op, request => request.uid = applicant.uid, done);
        }
    }
}
