using System.Numerics;
using System.Runtime.CompilerServices;

namespace Harrowdeep.Engine;

/// A picture for the interface, or a part of one. Its borders keep their size when it is stretched.
public sealed partial class Sprite : Thing
{
    public Sprite(Texture texture, float border = 0, float pixelsPerUnit = 100, PixelArea? part = null)
        : this(texture, new Vector4(border), pixelsPerUnit, part) { }

    /// Borders are left, bottom, right, top, in the texture's pixels.
    public Sprite(Texture texture, Vector4 borders, float pixelsPerUnit = 100, PixelArea? part = null)
    {
        Texture = texture;
        Name = texture.Name;
        Borders = borders;
        PixelsPerUnit = pixelsPerUnit;
        Part = part ?? new PixelArea(0, 0, texture.Width, texture.Height);
    }

    /// A shape given as an SVG path in a square of that side, sharp at every size. White: the image's colour paints it.
    public Sprite(string name, string path, float side = 512)
    {
        Name = name;
        this.path = path;
        Part = new PixelArea(0, 0, side, side);
        PixelsPerUnit = 100;
    }

    static readonly ConditionalWeakTable<Texture, Sprite> whole = [];

    readonly string? path;

    public string Name { get; set; }
    public Texture? Texture { get; }

    /// In the texture's pixels, from its top left.
    public PixelArea Part { get; }
    public Vector4 Borders { get; }
    public float PixelsPerUnit { get; }

    public float Width => Part.Width;
    public float Height => Part.Height;

    /// All of a texture, the same sprite each time.
    public static Sprite Of(Texture texture) => whole.GetValue(texture, static t => new Sprite(t));

    public override string ToString() => Name;
}
