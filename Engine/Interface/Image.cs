using System.Numerics;

namespace Harrowdeep.Engine;

public enum ImageStyle : byte
{
    /// The whole picture over the whole element.
    Plain,

    /// The sprite's borders keep their size, its middle is stretched.
    Sliced,
}

public enum ImageFill : byte
{
    All,
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,
    Clockwise,
    CounterClockwise,
}

/// A sprite, a camera's picture or a plain surface, with round corners, a border and a fill on any of them.
public sealed partial class Image : Graphic
{
    /// Images whose texture may change.
    static readonly List<Image> painted = [];

    Sprite? sprite;
    Texture? texture;
    ImageStyle style;
    ImageFill fill;
    Colour lower,
        borderColour = Colour.White;
    float amount = 1,
        borderFactor = 1,
        radius,
        border;
    bool keepsAspect,
        covers;

    /// None leaves a surface of one colour.
    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (sprite != value)
            {
                sprite = value;
                Changed();
            }
        }
    }

    /// A camera's target, or a picture that code paints: it is shown as it is now, also when it changes.
    public Texture? Texture
    {
        get => texture;
        set
        {
            if (texture == value)
                return;
            if (texture == null)
                painted.Add(this);
            texture = value;
            Changed();
        }
    }

    public ImageStyle Style
    {
        get => style;
        set
        {
            if (style != value)
            {
                style = value;
                Changed();
            }
        }
    }

    /// Makes the sprite's borders so many times finer: the "pixels per unit multiplier" of a layout.
    public float BorderFactor
    {
        get => borderFactor;
        set => Set(ref borderFactor, value);
    }

    /// Fits the picture into the element without distorting it.
    public bool KeepsAspect
    {
        get => keepsAspect;
        set => Set(ref keepsAspect, value);
    }

    /// Fills the element without distorting the picture: what is too long is cut off.
    public bool Covers
    {
        get => covers;
        set => Set(ref covers, value);
    }

    /// Which part is left when Amount is below 1.
    public ImageFill Fill
    {
        get => fill;
        set
        {
            if (fill != value)
            {
                fill = value;
                Changed();
            }
        }
    }

    /// From 0 to 1.
    public float Amount
    {
        get => amount;
        set => Set(ref amount, Math.Clamp(value, 0, 1));
    }

    /// Rounds the corners; a large value makes half circles.
    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }

    /// A line inside the edge.
    public float Border
    {
        get => border;
        set => Set(ref border, value);
    }
    public Colour BorderColour
    {
        get => borderColour;
        set => Set(ref borderColour, value);
    }

    /// The colour of the lower edge, when it differs; clear means the same.
    public Colour LowerColour
    {
        get => lower;
        set => Set(ref lower, value);
    }

    internal static void WatchTextures()
    {
        for (var i = painted.Count - 1; i >= 0; i--)
        {
            var image = painted[i];
            if (!image || image.texture == null)
                painted.RemoveAt(i);
            else if (image.IsOutdated(image.texture))
                image.Changed();
        }
    }

    /// What a camera draws is shown at once; only its size matters.
    bool IsOutdated(Texture now) => now is RenderTarget ? shownSize != (now.Width, now.Height) : shownVersion != now.Version;

    protected override void OnCopied()
    {
        if (texture != null)
            painted.Add(this);
    }

    /// A new image in the middle of a parent; the pointer passes through.
    public static Image Make(
        string name,
        SceneObject parent,
        Sprite? sprite,
        Colour colour,
        Vector2 size = default,
        Vector2 position = default
    )
    {
        var image = new Image { sprite = sprite, Colour = colour };
        Rect.Make(name, parent, size, position).Object.Add(image);
        return image;
    }
}
