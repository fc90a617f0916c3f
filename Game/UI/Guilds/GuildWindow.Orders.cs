using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Chat;

namespace Harrowdeep.UI.Guilds;

/// What the window asks of the profile service, and what comes back.
public sealed partial class GuildWindow
{
    const int TimeoutMs = 6000;
    const double ConfirmWithin = 4,
        BusyUnseen = 0.3;

    static readonly Colour good = new(0.6f, 1, 0.62f),
        bad = new(1, 0.6f, 0.5f);

    string replyText = "",
        confirmKey = "";
    double confirmAt,
        busySince;
    bool isBusy;
    int changes,
        searches;

    public string StatusText => status.OrNull()?.Text ?? "";

    /// One order at a time; questions go out at any time. `done` is said, and `after` runs in place of a redraw, only when it was carried out.
    public void Call(string op, Action<ProfileRequest>? fill = null, string? done = null, Action? after = null)
    {
        var isOrder = op is not ("guild_me" or "guild_list");
        if (isOrder && isBusy)
            return;
        var request = new ProfileRequest { op = op, token = ClientSession.Token };
        fill?.Invoke(request);
        if (isOrder)
            (isBusy, busySince) = (true, Clock.Unscaled);
        Guard.Watch(Exchange(request, isOrder, done, after), "A guild order");
    }

    async Task Exchange(ProfileRequest request, bool isOrder, string? done, Action? after)
    {
        var asked = request.op == "guild_list" ? ++searches : changes;
        var answer = await ProfileClient.Send(request, TimeoutMs);
        if (isOrder)
            isBusy = false;
        if (!this)
            return;
        if (request.order.Length > 0 && !answer.IsUnanswered && !answer.retry)
            payout = null;
        if (!answer.ok)
        {
            Status(Refusals.ForPlayers(answer.error), false);
            return;
        }
        // Overtaken by a later search, or by an order that has changed the guild since.
        if (!isOrder && asked != (request.op == "guild_list" ? searches : changes))
            return;
        if (isOrder)
            changes++;
        var isNews = Take(request.op, answer.state) || isOrder;
        if (done != null)
            Status(done);
        if (isOrder)
        {
            ChatHud.Instance.OrNull()?.GuildChangedHint();
            officerDraft = memberDraft = Unedited;
        }
        if (after != null)
            after();
        else if (isNews)
            TakeNews();
    }

    /// False when it only says what is known.
    bool Take(string op, string state)
    {
        if (op == "guild_me" && state == replyText || !Json.TryRead<GuildReply>(state, out var read))
            return false;
        if (op == "guild_list")
        {
            Listed = read!.list;
            return true;
        }
        var isOther = (Reply?.mine?.id ?? "") != (read!.mine?.id ?? "");
        (Reply, replyText) = (read, state);
        if (isOther)
            Begin();
        return true;
    }

    /// In another guild, or in none: nothing that was begun for the last one goes on.
    void Begin()
    {
        drafts.Clear();
        (tab, memberView, payout) = (tabs[0], RollView, null);
        (isEditing, isWriting) = (false, false);
    }

    /// Names in it are marked as such.
    void Status(string text, bool isGood = true) => (status.Text, status.Colour) = (text, isGood ? good : bad);

    /// What can't be undone takes a second click.
    void Confirm(string key, string question, Action act)
    {
        if (key == confirmKey && Clock.Unscaled - confirmAt < ConfirmWithin)
        {
            confirmKey = "";
            act();
            return;
        }
        (confirmKey, confirmAt) = (key, Clock.Unscaled);
        Status(question, false);
    }

    /// Only says which controls are there: the service looks again.
    bool Can(GuildRight right) => InGuild && ((GuildRight)Guild.Rights(Reply!.myRole)).HasFlag(right);

    /// Buttons rest until the answer; one sees it when that takes a while.
    void FadeWhileBusy() => work.Alpha = isBusy && Clock.Unscaled - busySince > BusyUnseen ? 0.6f : 1;
}
