/*
 * Draws the guild at a glance: three cards for facts, words and logbook, or one large form while
 * isEditing is set. Clicks that change the view alter isEditing or shownKinds and then call
 * Rebuild, so those fields must be set before the redraw. What is typed in the form lives in the
 * shared drafts until EndEditing forgets it. Orders leave through Call. Guild and Reply must both
 * be there before anything is drawn.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Guilds;

/// The guild at a glance: who it is, what it says of itself, and what has happened.
public sealed partial class GuildWindow
{
    /// <summary>
    /// Each is both a field's name and its key in drafts, so Field, Draft and Forget must agree on
    /// it.
    /// </summary>
    const string EditedName = "EditedName",
        EditedTag = "EditedTag",
        Description = "Description",
        Message = "Message";

    static readonly (string Kind, string Caption)[] logKinds =
    [
        ("info", "Guild info"),
        ("payout", "Payouts"),
        ("donation", "Donations"),
        ("member", "Members"),
    ];

    /// <summary>
    /// Kept in the window so that the filters outlast a redraw. A kind that logKinds lacks never
    /// gets in here, so its entries stay out of this logbook.
    /// </summary>
    readonly HashSet<string> shownKinds = ["member", "donation", "payout", "info"];
    bool isEditing;

    void BuildOverview()
    {
        if (isEditing)
        {
            BuildEditing(Card(body, "Editing", 0, 0, 1, 1));
            return;
        }
        BuildDetails(Card(body, "Details", 0, 0.45f, 0.46f, 1));
        BuildDescription(Card(body, "Words", 0.47f, 0.45f, 1, 1));
        BuildLog(Card(body, "Logbook", 0, 0, 1, 0.44f));
    }

    void BuildDetails(SceneObject card)
    {
        UiKit.Picture(card, "Banner", HudArt.Get("menu_guild"), new(78)).Rect.Pin(0, 1, new(54, -50));
        var name = UiKit.Words(card, $"[{Guild.tag}] {Guild.name}", LoginChrome.Heading, 28, Gold, new(304, 72));
        (name.Wraps, name.SmallestSize) = (true, 17);
        name.Rect.Tie(0, 1, new(104, -14));
        // csharpier-ignore-start
        Fact(card, 0, "Leader",    AsIs.Wrap(Guild.Leader?.name ?? "—"), Body, isName: true);
        Fact(card, 1, "Founded",   GuildWords.Day(Guild.created), Body, isName: true);
        Fact(card, 2, "Members",   $"{Guild.members.Count} / {Guild.MaxMembers}", Body, isName: true);
        Fact(card, 3, "Status",    Guild.open ? "Recruiting: anyone may join" : "By application", Guild.open ? good : Body);
        Fact(card, 4, "Your rank", GuildWords.Cap(Reply!.myRole), Purple);
        // csharpier-ignore-end
        Muster(card, Guild.members.Count);

        var x = 16;
        if (Can(GuildRight.EditInfo))
        {
            Button(card, Guild.open ? "Close recruiting" : "Open recruiting", UiStyle.Kind.Normal, new(170, 36), FlipRecruiting, 16)
                .Tie(0, 0, new(x, 12));
            // Past the recruiting button: 16 + 170 and a gap of 8. Without that button Leave
            // stands at 16, and Disband follows either way at x + 108.
            x = 194;
        }
        Button(card, "Leave", UiStyle.Kind.Danger, new(100, 36), Leave, 16).Tie(0, 0, new(x, 12));
        if (Reply.myRole == GuildMember.Leader)
            Button(card, "Disband", UiStyle.Kind.Danger, new(110, 36), Disband, 16).Tie(0, 0, new(x + 108, 12));
    }

    static void Fact(SceneObject card, int line, string caption, string value, Colour colour, bool isName = false)
    {
        var y = -92 - 28 * line;
        UiKit.Text(card, caption, LoginChrome.Italic, 19, Muted, new(104, 28)).Rect.Tie(0, 1, new(22, y));
        var (font, size) = isName ? (LoginChrome.Heading, 18) : (LoginChrome.Body, 21);
        UiKit.Text(card, value, font, size, colour, new(270, 28)).Rect.Tie(0, 1, new(132, y));
    }

    /// A mark for every berth that a guild has: those of its captains are lit.
    static void Muster(SceneObject card, int members)
    {
        const float Left = 212,
            Top = -154;
        for (var i = 0; i < Guild.MaxMembers; i++)
        {
            var mark = Image.Make("Berth", card, null, i < members ? Gold : Muted.Faded(0.22f), new(5, 7));
            mark.Radius = 2;
            // Twenty-five marks to a row: mark 27 falls in column 2 of row 1, at 212 + 16 = 228
            // and -154 - 10 = -164.
            mark.Rect.Tie(0, 1, new(Left + i % 25 * 8, Top - i / 25 * 10));
        }
    }

    void FlipRecruiting() => Call("guild_open", request => request.release = !Guild.open, "Saved.");

    void Leave() => Confirm("leave", "Click Leave again to leave the guild.", () => Call("guild_leave", null, "You left the guild."));

    void Disband() =>
        Confirm("disband", "Click Disband again: the guild and its treasury are gone for good.", () =>
            Call("guild_disband", null, "The guild is disbanded.")
        );

    void BuildDescription(SceneObject card)
    {
        Head(card, "Description");
        var isBlank = Guild.description.Length == 0;
        if (Can(GuildRight.EditInfo))
            Button(card, "Edit", isBlank ? UiStyle.Kind.Primary : UiStyle.Kind.Normal, new(96, 32), Edit, 16).Tie(1, 1, new(-12, -7));
        if (isBlank)
            Quiet(
                card,
                Can(GuildRight.EditInfo) ? "No description yet.\nWho are you, and what do you sail for?" : "No description yet.",
                10
            );
        else
        {
            var text = UiKit.Words(card, Guild.description, LoginChrome.Body, 20, Body, default, TextPlace.UpperLeft);
            (text.Wraps, text.Truncates, text.SmallestSize) = (true, true, 15);
            text.Rect.Stretch(18, 66, 18, 52);
        }
        var line = Image.Make("Line", card, null, ruled, new(card.Rect!.Width - 36, 1));
        line.Rect.Tie(0.5f, 0, new(0, 60));
        UiKit.Text(card, "Message", LoginChrome.Italic, 18, Muted, new(90, 44)).Rect.Tie(0, 0, new(18, 10));
        var message = UiKit.Words(
            card,
            Guild.motd.Length > 0 ? Guild.motd : "—",
            LoginChrome.Body,
            19,
            Gold,
            new(card.Rect.Width - 130, 52)
        );
        (message.Wraps, message.Truncates, message.SmallestSize) = (true, true, 13);
        message.Rect.Tie(0, 0, new(112, 6));
    }

    void Edit()
    {
        isEditing = true;
        Rebuild();
    }

    /// It takes all the room: a description may be long.
    void BuildEditing(SceneObject card)
    {
        const float Left = 170;
        var width = card.Rect!.Width - Left - 24;
        Head(card, "Description");
        var y = -62f;
        if (Reply!.myRole == GuildMember.Leader)
        {
            Line("Guild name", Field(card, EditedName, "Guild name", 24, new(420, 44), Guild.name));
            Line("Tag", Field(card, EditedTag, "Tag", 4, new(140, 44), Guild.tag));
        }
        // Takes the room left above a fixed foot. y is -62 without the leader's two fields and
        // -174 after them (44 + 12 each), so the height is 308 or 196, and the message begins at
        // -382 in both cases.
        Line("Description", Field(card, Description, "Description…", 600, new(width, 370 + y), Guild.description));
        Line("Message", Field(card, Message, "Message for the guild…", 160, new(width, 44), Guild.motd));
        Button(card, "Cancel", UiStyle.Kind.Normal, new(120, 42), EndEditing).Tie(1, 0, new(-24, 16));
        Button(card, "Save", UiStyle.Kind.Primary, new(140, 42), Save).Tie(1, 0, new(-152, 16));

        // Moves y down by the field's height and 12, so the order of the calls is the order on the
        // card.
        void Line(string caption, InputField field)
        {
            field.Rect.Tie(0, 1, new(Left, y));
            UiKit.Text(card, caption, LoginChrome.Italic, 20, Muted, new(Left - 34, 44)).Rect.Tie(0, 1, new(22, y));
            y -= field.Rect.Height + 12;
        }
    }

    void Save()
    {
        // Read at the press: the second order is made only after the first, when Guild or the
        // draft may already hold something else.
        var message = Draft(Message, Guild.motd);
        // Two orders in a row: the message goes out from the follow-up of the first, and "Saved."
        // belongs to the second. EndEditing comes last, so the form and its drafts stay until
        // then.
        Call(
            "guild_edit",
            request =>
            {
                request.line = Draft(Description, Guild.description);
                // With no draft, name and tag go out as empty strings, while the description falls
                // back to its present text.
                request.user = Draft(EditedName);
                request.pass = Draft(EditedTag);
            },
            null,
            () => Call("guild_motd", request => request.line = message, "Saved.", EndEditing)
        );
    }

    void EndEditing()
    {
        // Field prefers a draft to the guild's own text, so a cancelled draft left here would come
        // back at the next Edit.
        Forget(EditedName, EditedTag, Description, Message);
        isEditing = false;
        Rebuild();
    }

    /// <summary>
    /// The pattern [var first] fits a log of exactly one entry; an empty log gets its note from
    /// LogList.
    /// </summary>
    void BuildLog(SceneObject card)
    {
        Head(card, "Logbook");
        // While the filters hide the first line, they have the word.
        if (Guild.log is [var first] && shownKinds.Contains(first.kind))
            Quiet(card, "The next lines are yours to write.", -22);
        for (var i = 0; i < logKinds.Length; i++)
        {
            // Copied out for the callback: all callbacks share the loop's i, which would be 4 by
            // the time of a click.
            var (kind, caption) = logKinds[i];
            var isShown = shownKinds.Contains(kind);
            var face = Button(
                card,
                isShown ? "✓ " + caption : caption,
                isShown ? UiStyle.Kind.Selected : UiStyle.Kind.Normal,
                new(134, 30),
                () => Flip(kind)
            );
            // Laid from the right edge leftwards, 134 wide with gaps of 6: the right edges stand
            // at -12, -152, -292 and -432, so Members is leftmost.
            face.Tie(1, 1, new(-12 - 140 * i, -8));
        }
        LogList(card, "Log", entry => shownKinds.Contains(entry.kind), "Nothing in the logbook for these filters.");
    }

    void Flip(string kind)
    {
        // Remove tells whether the kind was there, so one call both tests and hides. All four may
        // be off; LogList then shows its note.
        if (!shownKinds.Remove(kind))
            shownKinds.Add(kind);
        Rebuild();
    }
}
