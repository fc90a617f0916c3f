using Harrowdeep.UI.Login;

namespace Harrowdeep.UI;

/// The bar of hulls, shields and progress: a dark trough, filled to its very ends and lit from above.
public sealed class HudBar
{
    const float Edge = 1.5f,
        Corner = 3,
        HighEnoughForMarks = 20;

    static readonly Colour ink = Colour.Hex(0x060c18),
        letters = new(1, 0.97f, 0.89f);
    static readonly Colour sound = Colour.Hex(0x4fae48),
        battered = Colour.Hex(0xdf9f2e),
        dying = Colour.Hex(0xd9402c);

    readonly Image back,
        fill;

    /// The name is that of the fill.
    public HudBar(string name, SceneObject parent, Colour colour, Vector2 size, Vector2 at = default)
    {
        back = Image.Make("Bar", parent, null, ink.Faded(0.88f), size, at);
        (back.Radius, back.Border, back.BorderColour) = (Corner, 1, ink);
        fill = Layer(name);
        Colour = colour;
        if (size.Y >= HighEnoughForMarks)
            MarkQuarters();
    }

    public Rect Rect => back.Rect;
    public float Amount
    {
        set => fill.Amount = value;
    }

    public Colour Colour
    {
        set
        {
            fill.Colour = Colour.Lerp(value, Colour.White, 0.2f);
            fill.LowerColour = (value * 0.68f) with { A = 1 };
        }
    }

    /// Sets it off from the water where no plate is behind it.
    public Colour Rim
    {
        set => back.BorderColour = value;
    }

    /// What a hull with that share of its points is painted in, wherever it is shown.
    public static Colour OfHull(float share) =>
        share > 0.5f ? sound
        : share > 0.25f ? battered
        : dying;

    /// Something more that fills the trough from the left, over what is in it.
    public Image Layer(string name)
    {
        var layer = Image.Make(name, back.Object, null, Colour.White);
        layer.Rect.Stretch(Edge, Edge, Edge, Edge);
        (layer.Fill, layer.Radius) = (ImageFill.FromLeft, Corner - Edge);
        return layer;
    }

    public Line Write(float size)
    {
        var text = Label.Make(back.Object, "", LoginChrome.Heading, size, letters, TextPlace.Middle);
        text.Rect.Stretch(4, 0, 4, 0);
        text.SmallestSize = 10;
        HudArt.Outline(text, 1.4f);
        return new Line(text);
    }

    void MarkQuarters()
    {
        for (var i = 1; i < 4; i++)
        {
            var line = Image.Make("Quarter", back.Object, null, ink.Faded(0.45f)).Rect;
            (line.AnchorMin, line.AnchorMax) = (new(i / 4f, 0), new(i / 4f, 1));
            (line.OffsetMin, line.OffsetMax) = (new(-0.6f, Edge), new(0.6f, -Edge));
        }
    }
}
