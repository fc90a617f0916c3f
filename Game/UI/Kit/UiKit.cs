using Harrowdeep.Combat;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI;

/// Makes the labels, buttons, pictures and lists of all windows. Place them with `Tie`, `Pin` or `Stretch`.
public static class UiKit
{
    const float SmallestShare = 0.6f;

    static readonly Colour trough = Colour.Black.Faded(0.35f),
        thumbGold = new(1, 0.82f, 0.42f, 0.95f);
    static readonly Colour fieldFill = Colour.Black.Faded(0.55f),
        fieldLine = new(0.847f, 0.682f, 0.369f, 0.4f);

    /// One line that is translated. Other languages need more room: what doesn't fit its box is written smaller.
    public static Label Text(
        SceneObject parent,
        string text,
        Font font,
        float size,
        Colour colour,
        Vector2 box,
        TextPlace place = TextPlace.MiddleLeft,
        Vector2 at = default
    )
    {
        var label = Label.Make(parent, text, font, size, colour, place, box, at);
        label.SmallestSize = size * SmallestShare;
        return label;
    }

    /// Names, numbers and players' words: never translated, never read as tags.
    public static Label Words(
        SceneObject parent,
        string text,
        Font font,
        float size,
        Colour colour,
        Vector2 box,
        TextPlace place = TextPlace.MiddleLeft
    )
    {
        var label = Text(parent, "", font, size, colour, box, place);
        label.IsAsIs = true;
        label.Text = text;
        return label;
    }

    /// Something to read, of several lines where it needs them.
    public static Label Note(
        SceneObject parent,
        string text,
        Font font,
        float size,
        Colour colour,
        Vector2 box,
        TextPlace place = TextPlace.UpperLeft,
        Vector2 at = default
    )
    {
        var label = Text(parent, text, font, size, colour, box, place, at);
        label.Wraps = true;
        return label;
    }

    /// Keeps its proportions, and isn't drawn without a sprite.
    public static Image Picture(SceneObject parent, string name, Sprite? sprite, Vector2 size)
    {
        var picture = Image.Make(name, parent, sprite, Colour.White, size);
        (picture.KeepsAspect, picture.Enabled) = (true, sprite);
        return picture;
    }

    /// A button in the look of its kind, with its caption; the press is heard.
    public static Button Button(
        SceneObject parent,
        string name,
        string caption,
        UiStyle.Kind kind,
        Vector2 size,
        Action clicked,
        float textSize = 0
    )
    {
        var face = Image.Make(name, parent, null, Colour.White, size);
        face.IsTarget = true;
        var button = face.Object.Add<Button>();
        UiStyle.Button(face, kind, Math.Min(12, size.Y / 4));
        button.Clicked += Click;
        button.Clicked += clicked;
        if (caption.Length == 0)
            return button;
        var text = Text(
            face.Object,
            caption,
            LoginChrome.Heading,
            textSize > 0 ? textSize : MathF.Round(size.Y * 0.42f),
            UiStyle.ButtonText,
            default,
            TextPlace.Middle
        );
        text.Rect.Stretch(6, 2, 6, 2);
        return button;
    }

    /// A text to type, with a hint while there is none. What is higher than a line takes several.
    public static InputField Field(
        SceneObject parent,
        string name,
        string hint,
        int limit,
        Vector2 size,
        TextPlace place = TextPlace.MiddleLeft
    )
    {
        const float HighestLine = 50,
            Side = 12;
        var (hasLines, edge, letters) = (size.Y > HighestLine, 2, Math.Min(21, size.Y * 0.55f));
        if (hasLines)
            (place, edge) = (TextPlace.UpperLeft, 8);
        var box = Image.Make(name, parent, null, Colour.White, size);
        UiStyle.Card(box, 9);
        (box.Colour, box.BorderColour) = (fieldFill, fieldLine);
        var text = Label.Make(box.Object, "", LoginChrome.Body, letters, Colour.White, place);
        (text.IsAsIs, text.Wraps, text.SmallestSize) = (true, hasLines, hasLines ? 12 : 0);
        text.Rect.Stretch(Side, edge, Side, edge);
        var faint = Label.Make(box.Object, hint, LoginChrome.Italic, letters - 2, Colour.White.Faded(0.45f), place);
        faint.SmallestSize = 12;
        faint.Rect.Stretch(Side, edge, Side, edge);
        var field = box.Object.Add<InputField>();
        field.Label = text;
        field.Hint = faint;
        field.Limit = limit;
        field.HasLines = hasLines;
        return field;
    }

    /// A sign that is pressed. A small one needs a `TouchPad`.
    public static Button Sign(SceneObject parent, string name, Sprite? sprite, Vector2 size, Action clicked)
    {
        var face = Picture(parent, name, sprite, size);
        face.IsTarget = true;
        var button = face.Object.Add<Button>();
        button.Clicked += Click;
        button.Clicked += clicked;
        return button;
    }

    /// What is laid into `Content`, y down from its upper edge, scrolls by wheel, bar and finger. Set the content's height when it is known.
    public static ScrollView List(SceneObject parent, string name, Vector2 size, float contentHeight = 1)
    {
        const float BarWidth = 10,
            Gap = 6;
        var view = Image.Make(name, parent, null, Colour.Clear, size);
        view.IsTarget = true;
        view.Object.Add<SoftClip>().Softness = new(0, 12);
        var content = Rect.Make("Content", view.Object, new(size.X - BarWidth - Gap, Math.Max(1, contentHeight))).Tie(0, 1, default);
        var bar = Image.Make("Scrollbar", view.Object, null, trough, new(BarWidth, size.Y - 8));
        (bar.IsTarget, bar.Radius) = (true, RoundedBar.Pill);
        bar.Rect.Tie(1, 0.5f, default);
        var thumb = Image.Make("Thumb", Rect.Make("Sliding", bar.Object).Stretch().Object, null, thumbGold);
        thumb.Rect.Stretch();
        thumb.Radius = RoundedBar.Pill;
        var scrollBar = bar.Object.Add<ScrollBar>();
        (scrollBar.Handle, scrollBar.Face, scrollBar.HidesWhenIdle) = (thumb.Rect, thumb, true);
        var scroll = view.Object.Add<ScrollView>();
        (scroll.Content, scroll.View, scroll.Bar) = (content, view.Rect, scrollBar);
        return scroll;
    }

    static void Click() => CombatAudio.Ensure().PlayImpact(2.4f, 0.1f);
}
