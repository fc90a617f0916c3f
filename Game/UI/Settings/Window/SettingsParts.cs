using Harrowdeep.Combat;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Settings;

/// Colours, texts and buttons that the pages of the settings window share.
static class SettingsParts
{
    public static readonly Colour Text1 = new(0.90f, 0.86f, 0.76f),
        Muted = new(0.68f, 0.64f, 0.56f),
        Good = new(0.55f, 0.95f, 0.45f);
    public static readonly Colour Paper = new(0.96f, 0.91f, 0.78f),
        Warm = new(1, 0.92f, 0.75f);

    static readonly Colour caption = new(1, 0.96f, 0.86f);

    /// The sound of a press: the higher, the smaller the thing.
    public static void Click(float pitch, float volume) => CombatAudio.Ensure().PlayImpact(pitch, volume);

    /// From the parent's upper left corner, y up.
    public static Rect TopLeft(Rect rect, float x, float y) => rect.Tie(0, 1, new Vector2(x, y));

    /// Translations may be longer than the English: they shrink rather than run into their neighbour.
    public static Label Text(SceneObject parent, string text, Font font, float size, Colour colour, TextPlace place, Vector2 box) =>
        UiKit.Text(parent, text, font, size, colour, box, place);

    /// Something to read, of several lines where it needs them.
    public static Label Note(SceneObject parent, string text, Font font, float size, Colour colour, float x, float y, float height)
    {
        var label = UiKit.Note(parent, text, font, size, colour, new Vector2(800, height));
        TopLeft(label.Rect, x, y);
        return label;
    }

    public static Image Cell(string name, SceneObject parent, string sprite, float border, float factor, Vector2 size)
    {
        var image = Image.Make(name, parent, HudArt.Get(sprite, border), Colour.White, size);
        (image.Style, image.BorderFactor) = (ImageStyle.Sliced, factor);
        return image;
    }

    public static Rect Button(SceneObject parent, string text, UiStyle.Kind kind, Vector2 size, Vector2 anchor, Vector2 at, Action clicked)
    {
        var face = Image.Make("Btn_" + L10n.T(text), parent, null, Colour.White, size, at);
        face.Rect.Anchor = anchor;
        var button = face.Object.Add<Button>();
        UiStyle.Button(face, kind, 12);
        button.Tints = button.Tints with { Hovered = new Colour(1.5f, 1.4f, 1.3f) };
        button.Clicked += clicked;
        button.Clicked += static () => Click(2.4f, 0.1f);
        var label = Text(face.Object, text, LoginChrome.Heading, 22, caption, TextPlace.Middle, default);
        label.Rect.Stretch(12, 0, 12, 0);
        HudArt.Outline(label, 1.6f);
        return face.Rect;
    }
}
