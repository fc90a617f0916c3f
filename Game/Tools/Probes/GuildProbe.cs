/*
 * Checks the guild features from one captain's side, through the guild window, the chat and the
 * ledger's Hall. Play founds a guild if there is none, then posts, donates, draws a payout, speaks
 * in guild chat and looks for the guild's tag in the ranking. Each stage leaves a flag, and Finish
 * passes the run only if they all hold. The order counts: the payout follows the donation that
 * covers it, and leaving comes last because chat and ranking need the tag.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Guilds;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain founds a guild, speaks to it, pays into its treasury and out of it, and leaves it again. Registered, with 1000 gold.
public sealed class GuildProbe : Probe
{
    /// <summary>
    /// Set at the start of Play; IsIn, Own and the helpers below may only be used after that.
    /// </summary>
    GuildWindow window = null!;

    protected override string NoShip => "no ship or guild window";

    protected override string PictureName(string name) => name + ".png";

    bool IsIn => window.InGuild;
    /// <summary>
    /// Valid only while IsIn holds. It reads the window's latest reply, so its figures are as old
    /// as the last call that was answered.
    /// </summary>
    Guild Own => window.Reply!.mine!;

    protected override IEnumerator<Wait> Play()
    {
        if (GuildWindow.Instance.OrNull() is not { } found)
        {
            Finish(false, NoShip);
            yield break;
        }
        window = found;
        yield return Wait.ForReal(3);
        window.Open();
        yield return Wait.ForReal(1.5);
        yield return Wait.For(Snap("01_window_none"));
        // Taken before anything is founded, since it decides at the end whether the captain leaves
        // the guild.
        var hadGuild = IsIn;
        if (!hadGuild)
            yield return Wait.For(FoundGuild());
        // The name is kept now because Own can't be read any more once the guild has been left,
        // and the final line needs it.
        var (isFounded, name) = (IsIn, IsIn ? Own.name : "none");
        yield return Wait.For(Snap("02_window_guild", 0.6));

        // These stay false if no guild came about, so the skipped stages count as failed.
        bool isAnnounced = false,
            isDonated = false,
            isPaid = false;
        if (isFounded)
        {
            window.Call("guild_announce", static request => request.line = "Muster at Tidehaven at dusk, guns loaded.", "posted");
            yield return MapTravel.Patiently(() => Own.announcements.Count > 0, 6);
            isAnnounced = Own.announcements.Count > 0;
            yield return Wait.For(Look(1, 0, "05_tab_announcements"));

            // The sea takes donations once it knows the captain's guild.
            yield return MapTravel.Patiently(HasTag, 30);
            // The goal is relative to what the treasury holds: with 300 in it, 1300 must be
            // reached.
            var wanted = Own.gold + 1000;
            Captain.GuildDonate(1000, 0);
            // The donation goes through the captain and not the window, so the guild is asked for
            // again after each half second, up to 20 times or about 10 seconds.
            for (var looks = 0; looks < 20 && Own.gold < wanted; looks++)
            {
                yield return Wait.ForReal(0.5);
                window.Call("guild_me");
            }
            isDonated = Own.gold >= wanted;

            // Pays the captain 500, half of what was just given, under a new order id for each
            // request.
            window.Call(
                "guild_payout",
                static request => (request.uid, request.Gold, request.order) = (ClientSession.Uid, 500, Guid.NewGuid().ToString("N")),
                "paid"
            );
            yield return MapTravel.Patiently(WasPaid, 6);
            isPaid = WasPaid();
            yield return Wait.For(Look(4, 0, "06_tab_treasury"));
            yield return Wait.For(Look(2, 0, "07_tab_members"));
            yield return Wait.For(Look(2, 1, "08_tab_ranks"));
            yield return Wait.For(Look(0, 0, "09_tab_overview"));
        }
        // Waited for here as well, because the stage above is skipped without a guild. The tag is
        // read once, and chat and ranking are searched for that same text.
        yield return MapTravel.Patiently(HasTag, 30);
        var tag = Captain.GuildTag;
        window.Close();
        var isHeard = false;
        if (ChatHud.Instance.OrNull() is { } chat)
        {
            chat.DebugTab(3);
            chat.Send("guild muster at the harbour");
            yield return Wait.ForReal(1.5);
            // Needs both the line and the tag in brackets; an empty tag would leave only "[]" to
            // look for, so the verdict also demands that the tag has a length.
            isHeard = chat.Visible.Contains("guild muster at the harbour") && chat.Visible.Contains($"[{tag}]");
            yield return Wait.For(Snap("03_guild_chat_tag", 0.2));
        }

        var isRanked = false;
        if (CaptainsLedgerWindow.Instance.OrNull() is { } ledger)
        {
            ledger.Open(CaptainsLedgerWindow.Tab.Rank);
            ledger.DebugHall("xp", "all", true);
            // One function serves the wait and the result, so both use the same test; a position
            // of 0 counts as not ranked.
            bool IsRanked() => ledger.DebugHallMe is { position: > 0 } own && own.name.Contains($"[{tag}]");
            yield return MapTravel.Patiently(IsRanked, 8);
            isRanked = IsRanked();
            yield return Wait.For(Snap("04_hall_guilds", 0.3));
            ledger.Close();
        }

        // A guild that the captain had before stays his.
        if (isFounded && !hadGuild)
        {
            window.Call("guild_leave", null, "left");
            yield return Wait.ForReal(2);
        }
        // Having had a guild before doesn't affect the verdict, only the last words of the line.
        Finish(
            isFounded && isAnnounced && isDonated && isPaid && isHeard && isRanked && tag.Length > 0,
            $"captain {Captain.CaptainName}: guild {name}, tag [{tag}] {tag.Length > 0}, guild chat {isHeard}, ranked in the Hall {isRanked}, announcement {isAnnounced}, donation {isDonated}, payout {isPaid}; "
                + (hadGuild ? "stayed" : "left after")
        );
    }

    IEnumerator<Wait> FoundGuild()
    {
        // At 21:07:45 the stamp is 210745, giving "Probe Fleet 210745" and "P745". Success isn't
        // returned: Play reads IsIn afterwards.
        var stamp = $"{Clock.Utc:HHmmss}";
        window.Call(
            "guild_create",
            request => (request.user, request.pass, request.release) = ("Probe Fleet " + stamp, "P" + stamp[^3..], true),
            "founded"
        );
        yield return MapTravel.Patiently(() => IsIn, 8);
    }

    bool HasTag() => Captain.GuildTag.Length > 0;

    bool WasPaid() => Own.log.Exists(static entry => entry.kind == "payout");

    IEnumerator<Wait> Look(int tab, int view, string picture)
    {
        window.DebugTab(tab, view);
        yield return Wait.For(Snap(picture, 0.4));
    }
}
