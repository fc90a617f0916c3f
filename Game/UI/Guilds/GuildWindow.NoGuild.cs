/*
 * Draws the window for a captain without a guild, with one card to found a guild and one to find
 * it. What is typed lives in the drafts under the keys below, so it outlasts the redraw that
 * FlipAdmission causes, and both the banner and the order to found read it from there. Founding
 * and joining go through Call; when the reply names a guild, Take sees the new id and Begin clears
 * the drafts. The rows to join come from Listed, which the reply to guild_list fills.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Guilds;

/// For captains without a guild: to found one, or to find one.
public sealed partial class GuildWindow
{
    const string NewName = "NewName",
        NewTag = "NewTag",
        Query = "Query";

    /// <summary>
    /// The last text searched for, handed to the query field when the card is built again.
    /// </summary>
    string search = "";
    bool isNewOpen = true;
    /// <summary>
    /// Made anew by each BuildFounding, so ShowBanner may run only after that has set it.
    /// </summary>
    Label banner = null!;

    void BuildNone()
    {
        BuildFounding(Card(body, "Founding", 0, 0, 0.42f, 1));
        BuildFinding(Card(body, "Finding", 0.43f, 0, 1, 1));
    }

    void BuildFounding(SceneObject card)
    {
        Head(card, "Found a guild", TextPlace.Middle);
        var name = Field(card, NewName, "Guild name", 24, new(300, 42));
        name.Rect.Pin(0.5f, 1, new(0, -80));
        var tag = Field(card, NewTag, "Tag (2-4 letters)", 4, new(300, 42));
        tag.Rect.Pin(0.5f, 1, new(0, -134));
        var admission = isNewOpen ? "Open: anyone may join" : "Closed: by application";
        Button(card, admission, UiStyle.Kind.Normal, new(300, 44), FlipAdmission).Pin(0.5f, 1, new(0, -190));
        Button(card, "Found the guild", UiStyle.Kind.Primary, new(300, 50), Found, 20).Pin(0.5f, 1, new(0, -250));
        // pending is empty when no application waits. A waiting one only adds this line; the
        // founding controls stay as they are.
        if (Reply!.pending.Length > 0)
            UiKit
                .Text(card, "Your application is waiting for an answer.", LoginChrome.Italic, 19, Muted, new(350, 34), TextPlace.Middle)
                .Rect.Pin(0.5f, 1, new(0, -304));
        // The banner already flies while its name is being typed.
        UiKit.Picture(card, "Banner", HudArt.Get("menu_guild"), new(132)).Rect.Pin(0.5f, 0, new(0, 134));
        banner = UiKit.Words(card, "", LoginChrome.Heading, 26, Gold, new(350, 36), TextPlace.Middle);
        banner.Rect.Pin(0.5f, 0, new(0, 40));
        name.Changed += ShowBanner;
        tag.Changed += ShowBanner;
        // Neither field has changed yet after a redraw, so the banner is filled once by hand from
        // the drafts.
        ShowBanner("");
    }

    void ShowBanner(string _)
    {
        // Reads both drafts whichever field has changed, which is why the argument goes unused. "
        // Sea Wolves" with the tag "sw" gives "[SW] Sea Wolves".
        var (name, tag) = (Draft(NewName).Trim(), Draft(NewTag).Trim().ToUpperInvariant());
        banner.Text = (tag.Length > 0 ? $"[{tag}] " : "") + name;
    }

    void FlipAdmission()
    {
        isNewOpen = !isNewOpen;
        Rebuild();
    }

    void Found() =>
        Call(
            "guild_create",
            request =>
            {
                // The order borrows general fields of the request: user carries the name, pass the
                // tag and release the open admission. The drafts go out as typed; trimming and
                // capitals are for the banner only.
                request.user = Draft(NewName);
                request.pass = Draft(NewTag);
                request.release = isNewOpen;
            },
            "Your guild is founded."
        );

    void BuildFinding(SceneObject card)
    {
        Head(card, "Find a guild", TextPlace.Middle);
        var query = Field(card, Query, "Name or tag…", 24, new(360, 42), search);
        query.Rect.Pin(0.5f, 1, new(-70, -80));
        query.Entered += _ => SearchAnew();
        Button(card, "Search", UiStyle.Kind.Normal, new(120, 42), SearchAnew).Pin(0.5f, 1, new(182, -80));
        // A list not yet received (null) and an empty one both end here.
        if (Listed is not { Count: > 0 } guilds)
        {
            Quiet(card, "No guilds yet: found the first one.");
            return;
        }
        var list = List(card, "Guilds", 10, 112);
        foreach (var guild in guilds)
            GuildRow(list, guild);
    }

    void SearchAnew()
    {
        search = Draft(Query, search);
        Search();
    }

    void GuildRow(SceneObject list, GuildSummary guild)
    {
        var row = Row(list, "Guild", 58);
        // 166 is the button's 128 and its margin of 10, with 14 on either side of the text.
        var width = row.Rect!.Width - 166;
        Cell(row, $"[{guild.tag}] {guild.name}", 14, width, Gold, LoginChrome.Heading).Rect.Position = new(14, 11);
        var captains = guild.members == 1 ? "1 captain" : $"{guild.members} captains";
        var facts = $"{captains} · {(guild.open ? "open" : "by application")} · {AsIs.Wrap(guild.leader)}";
        UiKit.Text(row, facts, LoginChrome.Body, 18, Muted, new(width, 26)).Rect.Tie(0, 0.5f, new(14, -13));
        // Both cases send guild_join with the guild's id; open only picks the words on the button
        // and in the status line.
        var (caption, done) = guild.open ? ("Join", "Welcome aboard the guild.") : ("Apply", "Application sent.");
        Button(row, caption, UiStyle.Kind.Primary, new(128, 38), () => Call("guild_join", request => request.uid = guild.id, done))
            .Tie(1, 0.5f, new(-10, 0));
    }
}
