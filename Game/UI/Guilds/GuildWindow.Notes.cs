/*
 * Draws the announcements tab: the list on the left and one page on the right, which is the form
 * for a new note, the note being read, or a blank page. isWriting and shownNote decide which; the
 * clicks change these two and call Rebuild. Posting and deleting go through Call, so the list
 * changes only when the service's reply has been taken.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Guilds;

/// What the officers have to say: a list, and the one that is read or written.
public sealed partial class GuildWindow
{
    const string NewNote = "NewNote";
    const int PreviewLength = 40;

    string shownNote = "";
    bool isWriting;

    void BuildNotes()
    {
        var notes = Guild.announcements;
        // An id no longer in the list, as after a deletion, gives way to the first note, or to ""
        // when there are none. This must come before the list and the page are built, since both
        // read shownNote.
        if (!notes.Exists(note => note.id == shownNote))
            shownNote = notes.FirstOrDefault()?.id ?? "";
        BuildNoteList(Card(body, "Notes", 0, 0, 0.37f, 1));
        var page = Card(body, "Page", 0.38f, 0, 1, 1);
        if (isWriting)
            BuildWriting(page);
        else if (notes.Find(note => note.id == shownNote) is { } note)
            BuildReading(page, note);
        else
            BuildBlankPage(page);
    }

    void BuildNoteList(SceneObject card)
    {
        Head(card, "Announcements");
        var mayWrite = Can(GuildRight.Announce);
        if (mayWrite)
            Button(card, "Create new", UiStyle.Kind.Primary, new(200, 40), Write).Tie(0.5f, 0, new(0, 14));
        if (Guild.announcements.Count == 0)
        {
            Quiet(card, "No announcements yet.");
            return;
        }
        // 64 leaves room for the button below: 14 from the edge, 40 high and 10 of gap.
        var list = List(card, "Notes", mayWrite ? 64 : 8);
        foreach (var note in Guild.announcements)
        {
            // While a new note is being written no row is marked, though shownNote still holds the
            // last one read.
            var row = Row(list, "Note_" + note.id, 58, () => Read(note.id), note.id == shownNote && !isWriting);
            var width = row.Rect!.Width - 24;
            Cell(row, $"{GuildWords.When(note.t)} · {note.by}", 12, width, Muted, LoginChrome.Body, 16).Rect.Position = new(12, 13);
            Cell(row, Preview(note.text), 12, width, Body, LoginChrome.Body, 18).Rect.Position = new(12, -11);
        }
    }

    static string Preview(string text)
    {
        // Line breaks become spaces to keep the preview on one line. A text of 40 characters is
        // shown whole; from 41 on it is cut and the ellipsis is added.
        var line = text.Replace('\n', ' ');
        return line.Length <= PreviewLength ? line : line.Within(PreviewLength) + "…";
    }

    /// <summary>
    /// Leaves the form without forgetting its draft, unlike EndWriting, so a half-written note is
    /// still there when Write opens the form again.
    /// </summary>
    void Read(string id)
    {
        (shownNote, isWriting) = (id, false);
        Rebuild();
    }

    void Write()
    {
        isWriting = true;
        Rebuild();
    }

    void BuildReading(SceneObject card, GuildNote note)
    {
        const float TimeWidth = 150;
        Head(card, $"From {AsIs.Wrap(note.by)}", taken: TimeWidth + 10);
        UiKit
            .Words(card, GuildWords.When(note.t), LoginChrome.Body, 18, Muted, new(TimeWidth, 30), TextPlace.MiddleRight)
            .Rect.Tie(1, 1, new(-18, -9));
        var page = List(card, "Text_" + note.id, 64);
        page.Get<Stack>()!.Margin = new(12, ListEnd, 12, ListEnd);
        var text = UiKit.Words(page, note.text, LoginChrome.Body, 23, Body, new(page.Rect!.Width - 24, 0), TextPlace.UpperLeft);
        (text.Wraps, text.SmallestSize) = (true, 0);
        // The label is made with a height of 0. Its width and wrapping must be set before this
        // line, as the height needed depends on where the lines break.
        text.Rect.Size = text.Rect.Size with { Y = text.PreferredHeight };
        if (!Can(GuildRight.Announce))
            return;
        Button(card, "Delete", UiStyle.Kind.Danger, new(110, 40), Delete).Tie(1, 0, new(-14, 14));

        // The note's id is part of the key, so a first click on one note does not confirm the
        // deletion of another.
        void Delete() =>
            Confirm("note" + note.id, "Click Delete again to remove the announcement.", () =>
                Call("guild_unannounce", request => request.uid = note.id, "Deleted.")
            );
    }

    /// Who may write reads what it is for.
    void BuildBlankPage(SceneObject card)
    {
        UiKit.Picture(card, "Picture", HudArt.Get("menu_logbook"), new(150)).Rect.Position = new(0, 84);
        Quiet(
            card,
            Can(GuildRight.Announce)
                ? "Nothing has been called out yet.\nThe first word is yours: every member will read it here."
                : "Nothing has been called out yet.",
            -46
        );
    }

    void BuildWriting(SceneObject card)
    {
        Head(card, "New announcement");
        Field(card, NewNote, "Write to every member of the guild…", 500, new(540, 260)).Rect.Pin(0.5f, 1, new(0, -190));
        Button(card, "Cancel", UiStyle.Kind.Normal, new(110, 40), EndWriting).Tie(1, 0, new(-14, 14));
        Button(card, "Post", UiStyle.Kind.Primary, new(120, 40), Post).Tie(1, 0, new(-132, 14));
    }

    /// <summary>
    /// On a refusal the last argument does not run, so the form and its draft stay for another try.
    /// </summary>
    void Post() =>
        Call(
            "guild_announce",
            request => request.line = Draft(NewNote),
            "Posted.",
            () =>
            {
                // The reply has been taken by now, so with no id set BuildNotes opens the first
                // note of the new list.
                shownNote = "";
                EndWriting();
            }
        );

    void EndWriting()
    {
        // Dropped before the redraw, for Cancel and Post alike, so that the next form starts
        // without the old text.
        Forget(NewNote);
        isWriting = false;
        Rebuild();
    }
}
