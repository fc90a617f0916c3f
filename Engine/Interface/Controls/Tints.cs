namespace Harrowdeep.Engine;

/// The colours that a control lays over its picture, by its state; it fades from one to the next.
public record struct Tints(Colour Normal, Colour Hovered, Colour Pressed, Colour Disabled, float Seconds)
{
    public static readonly Tints Default = new(
        Colour.White,
        new Colour(0.96f, 0.96f, 0.96f),
        new Colour(0.78f, 0.78f, 0.78f),
        new Colour(0.78f, 0.78f, 0.78f, 0.5f),
        0.1f
    );

    /// Always as it is.
    public static readonly Tints None = new(Colour.White, Colour.White, Colour.White, Colour.White, 0);
}
