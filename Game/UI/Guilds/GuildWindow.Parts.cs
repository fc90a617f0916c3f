using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Guilds;

/// What all views are made of. Names and numbers stand in Cinzel, what is read in Garamond.
public sealed partial class GuildWindow
{
    const float RowGap = 4,
        HeadHeight = 45,
        ListEnd = 8,
        Thumb = 46;

    static readonly Colour Gold = new(1, 0.88f, 0.58f),
        Muted = new(0.74f, 0.79f, 0.86f),
        Body = new(0.93f, 0.92f, 0.88f),
        Purple = new(0.73f, 0.65f, 1);
    static readonly Colour ruled = new(0.847f, 0.682f, 0.369f, 0.16f),
        rowFill = Colour.Black.Faded(0.24f),
        chosenFill = new(1, 0.88f, 0.58f, 0.17f);

    /// What was typed and not yet sent, by the field's name.
    readonly Dictionary<string, string> drafts = [];

    /// A plate over a share of its parent.
    static SceneObject Card(SceneObject parent, string name, float left, float bottom, float right, float top)
    {
        var card = Image.Make(name, parent, null, Colour.White);
        UiStyle.Card(card, 14);
        card.Rect.AnchorMin = new(left, bottom);
        card.Rect.AnchorMax = new(right, top);
        card.Rect.OffsetMin = new(4);
        card.Rect.OffsetMax = new(-4);
        return card.Object;
    }

    /// Something else may stand at its right.
    static void Head(SceneObject card, string text, TextPlace place = TextPlace.MiddleLeft, float taken = 0)
    {
        var width = card.Rect!.Width - 36 - taken;
        UiKit.Text(card, text, LoginChrome.Heading, 23, Gold, new(width, 34), place).Rect.Tie(0, 1, new(18, -6));
        Ruled(card, -43, 18);
    }

    /// A thin line across, this far from both sides.
    static void Ruled(SceneObject parent, float y, float side)
    {
        var line = Image.Make("Line", parent, null, ruled, new(parent.Rect!.Width - 2 * side, 1.5f));
        line.Rect.Tie(0.5f, 1, new(0, y));
    }

    /// In place of something that isn't there.
    static Label Quiet(SceneObject card, string text, float y = 0)
    {
        var label = UiKit.Note(card, text, LoginChrome.Italic, 21, Muted, new(card.Rect!.Width - 48, 80), TextPlace.Middle);
        label.Rect.Position = new(0, y);
        return label;
    }

    static void Money(SceneObject card, string sprite, long amount, float y, Colour colour)
    {
        UiKit.Picture(card, sprite, HudArt.Legacy("HudV2/Econ/" + sprite), new(30)).Rect.Pin(0, 1, new(40, y));
        UiKit.Words(card, $"{amount:N0}", LoginChrome.Heading, 24, colour, new(190, 32)).Rect.Tie(0, 1, new(66, y + 16));
    }

    /// Rests while an order is under way. Place what comes back.
    Rect Button(SceneObject parent, string caption, UiStyle.Kind kind, Vector2 size, Action act, float textSize = 0)
    {
        void Act()
        {
            if (!isBusy)
                act();
        }
        var button = UiKit.Button(
            parent,
            "Btn_" + caption,
            caption,
            kind,
            size,
            Act,
            textSize > 0 ? textSize
                : size.Y < 34 ? 16
                : 17
        );
        TouchPad.Add(button.Rect, size with { Y = Thumb });
        return button.Rect;
    }

    /// Keeps what is typed through every redraw, until it is forgotten.
    InputField Field(SceneObject parent, string name, string hint, int limit, Vector2 size, string value = "")
    {
        var field = UiKit.Field(parent, name, hint, limit, size);
        field.Show(drafts.GetValueOrDefault(name, value));
        field.Changed += typed => drafts[name] = typed;
        return field;
    }

    InputField AmountField(SceneObject parent, string name, string hint)
    {
        var field = Field(parent, name, hint, 12, new(260, 42));
        field.Accepts = static letter => char.IsAsciiDigit(letter) || letter == ' ';
        return field;
    }

    string Draft(string name, string value = "") => drafts.GetValueOrDefault(name, value);

    void Forget(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            drafts.Remove(name);
    }

    /// Rows that scroll, between these distances from the card's edges. A redraw leaves them where they were.
    SceneObject List(SceneObject card, string name, float bottom = 8, float top = HeadHeight)
    {
        var size = card.Rect!.Extent - new Vector2(16, bottom + top);
        var at = scrolled.GetValueOrDefault(name);
        var list = UiKit.List(card, name, size, size.Y + at); // reaches as far until its rows are laid
        list.Rect.Tie(0, 0, new(8, bottom));
        var stack = list.Content.Object.Add<Stack>();
        (stack.Spacing, stack.FollowsContent, stack.Margin) = (RowGap, true, new(0, ListEnd, 0, ListEnd));
        list.Content.Position = new(0, at);
        lists[name] = list;
        return list.Content.Object;
    }

    static SceneObject Row(SceneObject list, string name, float height, Action? chosen = null, bool isChosen = false)
    {
        var row = Image.Make(name, list, null, Colour.White, new(list.Rect!.Width, height));
        UiStyle.Card(row, 8);
        row.Colour = isChosen ? chosenFill : rowFill;
        if (chosen == null)
            return row.Object;
        row.IsTarget = true;
        row.Object.Add<HudPointer>().Click = () =>
        {
            chosen();
            Click(2.6f, 0.06f);
        };
        return row.Object;
    }

    /// One line of a row: names and numbers, which stay as they are.
    static Label Cell(SceneObject row, string text, float x, float width, Colour colour, Font font, float size = 19)
    {
        var cell = UiKit.Words(row, text, font, size, colour, new(width, 30));
        cell.Rect.Tie(0, 0.5f, new(x, 0));
        return cell;
    }

    /// One of our own words in a row.
    static void Word(SceneObject row, string text, float x, float width, Colour colour, Font font, float size = 19) =>
        UiKit.Text(row, text, font, size, colour, new(width, 30)).Rect.Tie(0, 0.5f, new(x, 0));

    /// The guild's logbook, or what of it is asked for. The lines that are still empty are there to be filled.
    void LogList(SceneObject card, string name, Func<GuildLog, bool> isWanted, string none)
    {
        const float LineHeight = 30;
        GuildLog[] entries = [.. Guild.log.Where(isWanted)];
        var free = (int)((card.Rect!.Height - HeadHeight - 8) / (LineHeight + RowGap));
        for (var i = Math.Max(1, entries.Length); i < free; i++)
            Ruled(card, -HeadHeight - ListEnd - (i + 1) * (LineHeight + RowGap), 22);
        if (entries.Length == 0)
        {
            // Written between two lines.
            var top = -HeadHeight - ListEnd - (free / 2 + 0.5f) * (LineHeight + RowGap);
            Quiet(card, none, top + card.Rect.Height / 2);
            return;
        }
        var list = List(card, name);
        var (who, what) = card.Rect.Width < 800 ? (140, 274) : (158, 340);
        foreach (var entry in entries)
        {
            var row = Row(list, "Line", LineHeight);
            Cell(row, GuildWords.When(entry.t), 12, who - 18, Muted, LoginChrome.Body, 17);
            Cell(row, entry.who, who, what - who - 8, Gold, LoginChrome.Heading, 16);
            var text = UiKit.Text(
                row,
                GuildWords.Sockets(entry.text),
                LoginChrome.Body,
                19,
                ColourOf(entry.kind),
                new(list.Rect!.Width - what - 8, 28)
            );
            text.IsRich = false;
            text.Rect.Tie(0, 0.5f, new(what, 0));
        }
    }

    // csharpier-ignore
    static Colour ColourOf(string kind) => kind switch
    {
        "donation" => new(0.98f, 0.88f, 0.55f),
        "payout"   => new(1, 0.74f, 0.58f),
        "member"   => Purple,
        _          => Body,
    };
}
