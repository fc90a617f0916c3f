namespace Harrowdeep.UI;

/// A red dot with a number, at the upper right corner of a button; not there while there is nothing to count.
public sealed class CountBadge
{
    const int Most = 99;

    readonly Image dot;
    readonly Label number;
    int shown;

    public CountBadge(SceneObject button, float size, float letters, Vector2 inside)
    {
        dot = Image.Make("Badge", button, null, Colour.White, new(size));
        UiStyle.Button(dot, UiStyle.Kind.Danger, size / 2);
        dot.Colour = dot.Colour with { A = 1 };
        dot.Rect.Pin(1, 1, inside);
        number = Label.Make(dot.Object, "", LoginChrome.Heading, letters, Colour.White, TextPlace.Middle, new(size - 4, size));
        (number.IsAsIs, number.SmallestSize) = (true, letters / 2);
        dot.Object.Active = false;
    }

    public void Show(int count)
    {
        if (count == shown)
            return;
        shown = count;
        dot.Object.Active = count > 0;
        number.Text = count > Most ? $"{Most}+" : $"{count}";
    }
}
