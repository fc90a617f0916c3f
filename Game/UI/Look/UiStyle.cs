/*
 * Sets colours, borders, corners and tints on images that the caller has made. Button, Window and
 * Card each go through Flat, which clears the sprite and lays the fill, and then add their own
 * lines and depth. A missing image is passed over.
 */
namespace Harrowdeep.UI;

/// The flat, rounded look of buttons, windows and cards.
public static class UiStyle
{
    public enum Kind
    {
        Normal,
        Primary,
        Danger,
        Selected,
    }

    public static readonly Colour ButtonText = new(1, 0.88f, 0.58f);
    public static readonly Colour Title = new(1, 0.91f, 0.63f);
    public static readonly Colour WindowFill = new(0.086f, 0.149f, 0.255f, 0.975f),
        WindowDepth = new(0.035f, 0.067f, 0.125f, 0.985f);
    public static readonly Colour CardFill = new(0, 0, 0, 0.42f);

    /// <summary>
    /// Indexed by Kind, so the order has to follow the enum.
    /// </summary>
    static readonly Colour[] fills =
    [
        new(0.035f, 0.063f, 0.118f, 0.78f),
        new(0.42f, 0.29f, 0.08f, 0.88f),
        new(0.38f, 0.06f, 0.05f, 0.86f),
        new(0.55f, 0.38f, 0.10f, 0.90f),
    ];

    static readonly Colour goldLine = new(0.847f, 0.682f, 0.369f, 0.55f),
        thinLine = new(0.847f, 0.682f, 0.369f, 0.22f);

    /// Above 1 a tint brightens.
    static readonly Tints tints = Tints.Default with
    {
        Normal = Colour.White,
        Hovered = new(1.6f, 1.5f, 1.3f),
        Pressed = new(0.8f, 0.78f, 0.75f),
        Seconds = 0.06f,
    };

    /// <summary>
    /// A value outside the enum gets the fill of Normal instead of an exception.
    /// </summary>
    public static Colour Fill(Kind kind) => fills[(int)kind is > 0 and < 4 ? (int)kind : 0];

    public static void Button(Image? image, Kind kind, float radius)
    {
        if (!image)
            return;
        Flat(image, Fill(kind), radius);
        image.Outline = default;
        (image.Border, image.BorderColour) = (1, thinLine);
        // Only a button component that is already on the object gets the tints. Its own tint for
        // the disabled state is kept.
        if (image.Object.Get<Button>() is { } button)
            button.Tints = tints with { Disabled = button.Tints.Disabled };
    }

    public static void Window(Image? image, float radius)
    {
        if (!image)
            return;
        Flat(image, WindowFill, radius);
        image.LowerColour = WindowDepth;
        (image.Border, image.BorderColour) = (1.5f, goldLine);
        image.Shadow = new DropShadow(Colour.Black.Faded(0.55f), new Vector2(0, -6), 18);
    }

    public static void Card(Image? image, float radius)
    {
        if (!image)
            return;
        Flat(image, CardFill, radius);
        (image.Border, image.BorderColour) = (1, thinLine);
    }

    static void Flat(Image image, Colour fill, float radius)
    {
        image.Sprite = null;
        image.Colour = fill;
        // Without a display the radius is left as it was; the sprite and the colour are set all
        // the same.
        RoundedBar.Apply(image, radius);
    }
}
