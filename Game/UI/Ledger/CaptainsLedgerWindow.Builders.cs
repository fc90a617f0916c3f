using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using LabelText = Harrowdeep.Engine.Label;

namespace Harrowdeep.UI.Ledger;

/// Colours and parts that all pages are built of. Places are those of the middle, from the parent's middle, y up.
public sealed partial class CaptainsLedgerWindow
{
    internal static readonly Colour Gold = new(0.91f, 0.72f, 0.29f),
        GoldHi = new(1, 0.91f, 0.63f),
        Foam = new(0.91f, 0.96f, 0.94f),
        Muted = new(0.66f, 0.76f, 0.76f);
    internal static readonly Colour Teal = new(0.49f, 0.88f, 0.94f),
        Purple = new(0.8f, 0.6f, 1),
        Spectral = new(0.55f, 0.95f, 1),
        XpGreen = new(0.55f, 0.86f, 0.42f);
    internal static readonly Colour Good = new(0.6f, 1, 0.62f),
        Bad = new(1, 0.52f, 0.44f);

    static readonly Colour paper = new(0.96f, 0.91f, 0.78f),
        goldLine = new(0.86f, 0.66f, 0.3f, 0.7f),
        ink = new(0.02f, 0.05f, 0.07f, 0.9f);
    static readonly Colour dull = new(0.62f, 0.58f, 0.5f);

    static readonly Dictionary<string, Sprite?> sprites = [];

    static Font Heading => LoginChrome.Heading;
    static Font Body => LoginChrome.Body;
    static Font Italic => LoginChrome.Italic;

    /// Null for one that doesn't exist; that is remembered too.
    static Sprite? S(string path)
    {
        if (sprites.TryGetValue(path, out var known))
            return known;
        return sprites[path] = HudArt.Load(path);
    }

    static Sprite? Econ(string? name) => string.IsNullOrEmpty(name) ? null : S("HudV2/Econ/" + name);

    static Sprite? Bar(string? name) => string.IsNullOrEmpty(name) ? null : S("HudV2/Bar/" + name);

    static Sprite? DesignSprite(string id) => S("HudV2/Designs/design_" + id);

    static Sprite? Glow => S("Login/T_LoginGlow");

    /// A picture keeps its proportions; without one it isn't drawn.
    static Image Img(Rect parent, Sprite? sprite, Colour colour, float w, float h, float x = 0, float y = 0)
    {
        var image = UiKit.Picture(parent.Object, "Img", sprite, new(w, h));
        (image.Colour, image.Rect.Position) = (colour, new(x, y));
        return image;
    }

    /// A framed plate whose border is so many times finer than painted.
    static Image Board(Rect parent, float w, float h, float x, float y, float finer)
    {
        var board = Img(parent, HudArt.Get("ledger_plate", 24), Colour.White, w, h, x, y);
        (board.Style, board.BorderFactor, board.KeepsAspect) = (ImageStyle.Sliced, finer, false);
        return board;
    }

    /// A plain surface.
    static Image Fill(Rect parent, string name, Colour colour, float w, float h, float x = 0, float y = 0) =>
        Image.Make(name, parent.Object, null, colour, new(w, h), new(x, y));

    /// A soft light behind a picture.
    static void Halo(Rect parent, Colour colour, float w, float h, float x = 0, float y = 0) =>
        Img(parent, Glow, colour, w, h, x, y).KeepsAspect = false;

    /// One line of ours. Longer translations are written smaller.
    static LabelText Label(
        Rect parent,
        string text,
        Font font,
        float size,
        Colour colour,
        float x,
        float y,
        float width,
        TextPlace place = TextPlace.MiddleLeft
    )
    {
        var label = UiKit.Text(parent.Object, text, font, Math.Max(15, size), colour, new(width, size + 12), place);
        label.Rect.Position = new(x, y);
        return label;
    }

    /// Players' words.
    static LabelText Names(
        Rect parent,
        string text,
        Font font,
        float size,
        Colour colour,
        float x,
        float y,
        float width,
        TextPlace place = TextPlace.MiddleLeft
    )
    {
        var label = UiKit.Words(parent.Object, text, font, Math.Max(15, size), colour, new(width, size + 12), place);
        label.Rect.Position = new(x, y);
        return label;
    }

    /// Something to read, of several lines.
    static LabelText Note(
        Rect parent,
        string text,
        Font font,
        float size,
        Colour colour,
        float x,
        float y,
        float w,
        float h,
        TextPlace place = TextPlace.Middle
    )
    {
        var label = Label(parent, text, font, size, colour, x, y, w, place);
        (label.Wraps, label.Rect.Size) = (true, new(w, h));
        return label;
    }

    static void Shadow(LabelText text) => text.Outline = new Outline(ink, 1.6f);

    static void Framed(Image image, float width = 1.5f) => (image.Border, image.BorderColour, image.Radius) = (width, goldLine, 8);

    /// From the parent's upper left corner, y down below zero.
    static Rect Corner(Rect rect, float x, float y) => rect.Tie(0, 1, new(x, y));

    /// A card. A strongly tinted one is marked by its colour.
    static Image Card(Rect parent, string name, float w, float h, float x = 0, float y = 0, Colour? tint = null)
    {
        var card = Fill(parent, name, Colour.White, w, h, x, y);
        UiStyle.Card(card, 12);
        card.IsTarget = true;
        if (tint is { } mark)
            card.Colour = new(0.32f * mark.R, 0.22f * mark.G, 0.08f * mark.B, 0.7f);
        return card;
    }

    static Rect Panel(Rect parent, float w, float h, float x, float y) => Card(parent, "Panel", w, h, x, y).Rect;

    Button Btn(
        Rect parent,
        string caption,
        float w,
        float h,
        float x,
        float y,
        Action act,
        bool isSelected = false,
        float size = 18,
        UiStyle.Kind kind = UiStyle.Kind.Normal
    )
    {
        var face = Fill(parent, "Btn_" + caption, Colour.White, w, h, x, y);
        var button = face.Object.Add<Button>();
        UiStyle.Button(face, isSelected ? UiStyle.Kind.Selected : kind, 12);
        var text = Label(
            face.Rect,
            caption,
            Heading,
            w < 80 ? size + 2 : size,
            isSelected ? Colour.White : GoldHi,
            0,
            0,
            w - 12,
            TextPlace.Middle
        );
        text.Rect.Size = new(w - 12, h);
        Shadow(text);
        Hover(face.Rect, 1.05f);
        button.Clicked += () =>
        {
            lastClicked = face.Rect;
            act();
        };
        return button;
    }

    /// Looks as if nothing came of pressing it.
    static void Dull(Button button) => Caption(button).Colour = dull;

    /// Its words take two lines, clear of its edges, before they get too small to read.
    static Button Wrapped(Button button)
    {
        var text = Caption(button);
        (text.Wraps, text.Rect.Size) = (true, text.Rect.Size - new Vector2(0, 6));
        return button;
    }

    static LabelText Caption(Button button) => button.Object.Children[0].Get<LabelText>()!;

    /// One line to type into, in a card of its own. `ended` gets the trimmed text; the page is drawn anew after it.
    InputField Field(
        Rect parent,
        string name,
        string value,
        string hint,
        int limit,
        float w,
        float h,
        float x,
        float y,
        Action<string> ended,
        Func<char, bool>? accepts = null,
        TextPlace place = TextPlace.MiddleLeft
    )
    {
        var field = UiKit.Field(parent.Object, name, hint, limit, new(w, h), place);
        (field.Rect.Position, field.Accepts) = (new(x, y), accepts);
        field.Show(value);
        field.Ended += typed =>
        {
            ended(typed.Trim());
            Rebuild();
        };
        return field;
    }

    /// A whole number above 0; what is too large is cut to `most`, anything else is ignored.
    InputField AmountField(Rect parent, string name, long value, float x, float y, float width, long most, Action<long> set)
    {
        var field = Field(
            parent,
            name,
            $"{value}",
            "",
            7,
            width,
            34,
            x,
            y,
            typed =>
            {
                if (long.TryParse(typed, out var amount) && amount > 0)
                    set(Math.Min(amount, most));
            },
            char.IsAsciiDigit,
            TextPlace.Middle
        );
        field.SelectsAll = true;
        Tip(field.Face!, L10n.F("<b>Type any amount</b>\n1 to {0:N0}", most));
        return field;
    }

    static void Click() => CombatAudio.Ensure().PlayImpact(1.7f, 0.18f);

    /// A whole number with a space between thousands.
    static string Short(long value) => NumberStyle.Full(value);

    /// The currency's word in a sentence.
    static string Cur(Currency currency) =>
        L10n.T(
            currency switch
            {
                Currency.Gold => "gold",
                Currency.Pearls => "pearls",
                _ => "event",
            }
        );

    static Sprite? Coin(Currency currency) => Econ(currency == Currency.Pearls ? "cur_pearl" : "cur_gold");
}
