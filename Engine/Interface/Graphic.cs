using System.Numerics;

namespace Harrowdeep.Engine;

/// A line round an element's shape.
public readonly record struct Outline(Colour Colour, float Width);

/// The element's shape once more behind it, shifted; a soft one is blurred over so many units.
public readonly record struct DropShadow(Colour Colour, Vector2 Offset, float Softness = 0);

/// What can be seen of an element: an Image or a Label. One for each object.
public abstract class Graphic : Component
{
    Colour colour = Colour.White,
        tint = Colour.White;
    Outline outline;
    DropShadow shadow;

    public Rect Rect { get; private set; } = null!;

    /// Multiplies the picture; parts above 1 make it brighter.
    public Colour Colour
    {
        get => colour;
        set => Set(ref colour, value);
    }

    public float Alpha
    {
        get => colour.A;
        set => Colour = colour with { A = value };
    }

    /// None while its width is 0.
    public Outline Outline
    {
        get => outline;
        set => Set(ref outline, value);
    }

    /// None while its colour is clear.
    public DropShadow Shadow
    {
        get => shadow;
        set => Set(ref shadow, value);
    }

    /// The pointer meets it, also when it is clear. Off for labels and for pictures that only decorate.
    public bool IsTarget { get; set; }

    /// What a control lays over the colour: its state.
    internal Colour Tint
    {
        get => tint;
        set => Set(ref tint, value);
    }

    internal abstract void Draw(Painter painter);

    protected override void OnCreate()
    {
        Rect = Object.Rect.OrNull() ?? Object.Add<Rect>();
        Rect.Graphic = this;
        Changed();
    }

    protected override void OnEnable() => Changed();

    protected override void OnDisable() => Changed();

    protected override void OnDestroy()
    {
        if (Rect.Graphic != this)
            return;
        Rect.Graphic = null;
        Rect.TouchOwn();
    }

    protected internal virtual void Changed() => Rect?.TouchOwn();

    protected void Set<T>(ref T field, T value)
        where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        Changed();
    }
}
