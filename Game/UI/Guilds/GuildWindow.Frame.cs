/*
 * Lays out the guild window's frame and refills it whenever its content changes. Build makes the
 * lasting parts once: title, status, the line about the tab, and empty holders for tabs, left
 * column and body. Rebuild clears those holders and fills them from Reply: a waiting note without
 * an answer, BuildNone for a captain without a guild, else the tabs and whatever the chosen tab's
 * Build puts into the body. Turn changes the tab and then rebuilds.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Guilds;

/// Title, tabs, the column at the left, and the body that the tabs fill.
public sealed partial class GuildWindow
{
    /// <summary>
    /// BodyLeft is the edge of 30, the left column of 270 and a gap of 12. BodyTop and BodyBottom
    /// are what the window keeps free above and below both.
    /// </summary>
    const float Edge = 30,
        BodyLeft = 312,
        BodyTop = 196,
        BodyBottom = 56;

    /// The number is how others call it.
    sealed record Tab(int Number, string Name, string About, Action<GuildWindow> Build);

    // csharpier-ignore
    static readonly Tab[] tabs =
    [
        new(0, "Overview",      "Your guild at a glance: its details, its description and the logbook.",     static w => w.BuildOverview()),
        new(1, "Announcements", "Messages from the guild's officers to every member.",                       static w => w.BuildNotes()),
        new(2, "Members",       "The crew of the guild: ranks, donations and what each rank may do.",        static w => w.BuildMembers()),
        new(IslandsTab, "Guild Islands", "Islands guilds fight for: take every tower, the guild with the most damage holds the island.", static w => w.BuildIslands()),
        new(4, "Treasury",      "The guild's gold and pearls: donate, and pay out to members (10% fee).",    static w => w.BuildTreasury()),
    ];

    /// <summary>
    /// How far each list was scrolled, by its name; it outlives the lists themselves.
    /// </summary>
    readonly Dictionary<string, float> scrolled = [];
    /// <summary>
    /// The lists now on screen. Rebuild empties this, because their objects are destroyed with the
    /// holders' children.
    /// </summary>
    readonly Dictionary<string, ScrollView> lists = [];

    Tab tab = tabs[0];
    Label status = null!,
        about = null!;
    SceneObject strip = null!,
        left = null!,
        body = null!;
    CanvasGroup work = null!;

    /// For tours: shows a tab, and there one of the members' views or one of the islands.
    public void DebugTab(int number, int view)
    {
        (memberView, island) = (view, view);
        // A number that no tab has falls back to the first tab.
        Turn(Array.Find(tabs, one => one.Number == number) ?? tabs[0]);
    }

    /// <summary>
    /// Leaving a tab also ends editing and writing, and so does pressing the tab that is already
    /// open. The fields must be set before Rebuild, which reads the tab.
    /// </summary>
    void Turn(Tab to)
    {
        (tab, isEditing, isWriting) = (to, false, false);
        Rebuild();
    }

    protected override void Build()
    {
        UiKit.Picture(Plate.Object, "Icon", HudArt.Get("menu_guild"), new(66)).Rect.Pin(0, 1, new(62, -50));
        Heading("Guild", 40).Rect.Position = new(110, -20);
        var rule = UiKit.Picture(Plate.Object, "Rule", LoginChrome.Sprite("T_LoginDivider"), new(440, 14));
        rule.KeepsAspect = false;
        rule.Rect.Tie(0, 1, new(104, -76));
        about = UiKit.Text(Plate.Object, "", LoginChrome.Italic, 20, Muted, new(1190, 36));
        about.Rect.Tie(0, 1, new(Edge + 12, -150));
        status = UiKit.Text(Plate.Object, "", LoginChrome.Body, 20, Gold, new(1200, 28), TextPlace.Middle);
        status.IsRich = false;
        status.Rect.Pin(0.5f, 0, new(0, 29));
        // Tabs, left column and body share this parent and its group, so they can be changed as
        // one while title and status stay outside it.
        var below = Rect.Make("Work", Plate.Object).Stretch();
        work = below.Object.Add<CanvasGroup>();
        strip = Rect.Make("Tabs", below.Object, new(1220, 48)).Tie(0, 1, new(Edge, -94)).Object;
        // The left column and the body get the same height, so they end on one line.
        var height = WindowSize.Y - BodyTop - BodyBottom;
        left = Rect.Make("Left", below.Object, new(270, height)).Tie(0, 1, new(Edge, -BodyTop)).Object;
        body = Rect.Make("Body", below.Object, new(WindowSize.X - BodyLeft - Edge, height)).Tie(0, 1, new(BodyLeft, -BodyTop)).Object;
    }

    /// All of it anew. What was typed and how far lists were scrolled stays.
    void Rebuild()
    {
        // While hidden, a turned tab is only remembered; the next Rebuild with the window shown
        // draws it.
        if (!IsShown)
            return;
        // Has to come before the children are destroyed, or the positions would be lost.
        foreach (var (name, list) in lists)
            scrolled[name] = list.Content.Position.Y;
        lists.Clear();
        // The holders stay and only their children go. The inner loop walks a copy, so destroying
        // a child cannot disturb it.
        foreach (var part in (SceneObject[])[strip, left, body])
        foreach (var child in part.Children.ToArray())
            child.Destroy();
        // No answer yet: tabs and left column stay empty as well, since both need to know whether
        // there is a guild.
        if (Reply == null)
        {
            about.Text = "";
            Quiet(body, "Asking the harbour office…");
            return;
        }
        BuildLeft();
        about.Text = InGuild ? tab.About : "You are not in a guild yet: found one, or find one to join.";
        // Without a guild no tabs are drawn, so the line moves up by 22.
        about.Rect.Position = new(Edge + 12, InGuild ? -150 : -128);
        if (!InGuild)
        {
            BuildNone();
            return;
        }
        // Each face adds its width and a gap of 10. The tabs start at 0, 206, 412, 618 and 864 and
        // end at 1060, within the strip's 1220.
        var x = 0f;
        foreach (var one in tabs)
            x += TabFace(one, x);
        tab.Build(this);
    }

    /// Answers how far it is to the next one.
    float TabFace(Tab to, float x)
    {
        var kind = to == tab ? UiStyle.Kind.Selected : UiStyle.Kind.Normal;
        // The islands' name is longer and gets 40 more.
        var width = to.Number == IslandsTab ? 236 : 196;
        Button(strip, to.Name, kind, new(width, 46), () => Turn(to), 19).Tie(0, 0.5f, new(x, 0));
        return width + 10;
    }

    void BuildLeft()
    {
        // The last four numbers are shares of the column: the portrait takes the upper 66 percent,
        // the funds the lower 33, and one percent stays between them.
        var upper = Card(left, "Portrait", 0, 0.34f, 1, 1);
        UiKit.Picture(upper, "Face", HudArt.Get("guild_portrait"), new(248)).Rect.Tie(0.5f, 1, new(0, -7));
        // A guild's tag is written large; the captain's own name stands in for it at about half
        // that size, to fit the same 236 units.
        Plaque(upper, InGuild ? Guild.tag : ClientSession.Name, InGuild ? 46 : 24);
        var lower = Card(left, "Funds", 0, 0, 1, 0.33f);
        Head(lower, InGuild ? "Guild funds" : "No guild", TextPlace.Middle);
        // Leaves before the lines below, which read the guild's gold, pearls and whether it is
        // open.
        if (!InGuild)
        {
            var why = UiKit.Note(
                lower,
                "Captains in a guild share a chat, a treasury and a place in the Hall of Fame.",
                LoginChrome.Body,
                19,
                Muted,
                new(236, 116),
                TextPlace.UpperCentre
            );
            why.Rect.Tie(0.5f, 1, new(0, -56));
            return;
        }
        Money(lower, "cur_gold", Guild.gold, -76, Gold);
        Money(lower, "cur_pearl", Guild.pearls, -116, Body);
        var (words, colour) = Guild.open ? ("Recruiting", good) : ("By application", Muted);
        UiKit.Text(lower, words, LoginChrome.Italic, 19, colour, new(240, 26), TextPlace.Middle).Rect.Pin(0.5f, 0, new(0, 22));
    }

    /// Under the portrait: for whom it stands.
    static void Plaque(SceneObject card, string name, float size)
    {
        // Name and rule are both placed from the card's lower edge, the name at 56 and the rule
        // under it at 20.
        var label = UiKit.Words(card, name, LoginChrome.Heading, size, Gold, new(236, 56), TextPlace.Middle);
        HudArt.Outline(label, 1.5f);
        label.Rect.Pin(0.5f, 0, new(0, 56));
        var rule = UiKit.Picture(card, "Rule", LoginChrome.Sprite("T_LoginDivider"), new(230, 12));
        rule.KeepsAspect = false;
        rule.Rect.Pin(0.5f, 0, new(0, 20));
    }
}
