/*
 * Shows the rights of each rank as a table of ticks, which only the leader can flip. Officers and
 * members each have one whole number, with a bit for each right. A click stores both numbers as
 * drafts and redraws; Save sends the pair in one order. Until there is a draft, the table follows
 * what Guild holds.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Guilds;

/// What each rank may do. Only the leader changes it.
public sealed partial class GuildWindow
{
    /// <summary>
    /// Below zero, because 0 is a real draft: a rank with no rights at all.
    /// </summary>
    const int Unedited = -1;
    const float LeaderX = 420,
        OfficerX = 560,
        MemberX = 700;

    /// A right that has no row here goes back to the service as it came.
    // csharpier-ignore
    static readonly (GuildRight Right, string Caption)[] rightRows =
    [
        (GuildRight.EditInfo,     "Edit the guild's details"),
        (GuildRight.Applications, "Decide applications"),
        (GuildRight.Kick,         "Remove members"),
        (GuildRight.Announce,     "Post announcements"),
        (GuildRight.Payout,       "Pay out from the treasury"),
        (GuildRight.ManageRanks,  "Promote and demote"),
    ];

    int officerDraft = Unedited,
        memberDraft = Unedited;

    void BuildRanks(SceneObject card)
    {
        var (officers, members) = (
            officerDraft < 0 ? Guild.officerRights : officerDraft,
            memberDraft < 0 ? Guild.memberRights : memberDraft
        );
        var isLeader = Reply!.myRole == GuildMember.Leader;
        ColumnHeads(card, ("Rights", 36), ("Leader", LeaderX + 24), ("Officer", OfficerX + 24), ("Member", MemberX + 24));
        for (var i = 0; i < rightRows.Length; i++)
        {
            var (right, caption) = rightRows[i];
            var bit = (int)right;
            var row = Row(card, "Right_" + right, 44);
            row.Rect!.Size = new(card.Rect!.Width - 24, 44);
            row.Rect.Tie(0.5f, 1, new(0, -44 - 50 * i));
            Word(row, caption, 24, 380, Body, LoginChrome.Body, 20);
            Tick(row, LeaderX, true, null);
            // XOR turns this one bit and leaves the others, even those without a row: with a bit
            // of 4, a mask of 5 becomes 1, and 5 again at the next click.
            Tick(row, OfficerX, (officers & bit) != 0, isLeader ? () => Edit(officers ^ bit, members) : null);
            Tick(row, MemberX, (members & bit) != 0, isLeader ? () => Edit(officers, members ^ bit) : null);
        }
        if (!isLeader)
        {
            Quiet(card, "Only the leader changes what each rank may do.").Rect.Pin(0.5f, 0, new(0, 40));
            return;
        }
        // Compared with the guild's own numbers, so a right flipped twice counts as unchanged. It
        // only sets the button's look.
        var isChanged = officers != Guild.officerRights || members != Guild.memberRights;
        Button(card, "Save the rights", isChanged ? UiStyle.Kind.Primary : UiStyle.Kind.Normal, new(220, 42), Save)
            .Tie(0.5f, 0, new(0, 18));

        void Save() => Call("guild_rights", request => (request.port, request.hallPage) = (officers, members), "Saved.");

        // Stores both numbers even if one changed, so after the first click neither column follows
        // Guild.
        void Edit(int officer, int member)
        {
            (officerDraft, memberDraft) = (officer, member);
            Rebuild();
        }
    }

    void Tick(SceneObject row, float x, bool isOn, Action? flip)
    {
        var face = Button(
            row,
            isOn ? "✓" : "—",
            isOn ? UiStyle.Kind.Selected : UiStyle.Kind.Normal,
            new(64, 32),
            flip ?? (static () => { })
        );
        face.Tie(0, 0.5f, new(x, 0));
        if (flip != null)
            return;
        // Faded and deaf to the pointer, so the empty action above is never clicked.
        var group = face.Object.Add<CanvasGroup>();
        (group.Alpha, group.CatchesPointer) = (0.6f, false);
    }
}
