using System.Numerics;
using System.Runtime.InteropServices;

namespace Harrowdeep.Engine;

/// What an element hands down to its children: its place on the screen, its size, how clear it is, what cuts it off.
struct Place
{
    /// Everywhere, for elements outside of any canvas.
    public static readonly Place Nowhere = new()
    {
        World = Matrix3x2.Identity,
        Pivot = new Vector2(0.5f),
        Alpha = 1,
        CanvasAlpha = 1,
        Clip = Clip.None,
    };

    /// From the element's units, seen from its pivot, to pixels from the top left.
    public Matrix3x2 World;
    public float Width,
        Height;
    public Vector2 Pivot;
    public float Alpha,
        CanvasAlpha;
    public Clip Clip;

    public readonly bool IsSame(in Place other) =>
        MemoryMarshal.AsBytes(new ReadOnlySpan<Place>(in this)).SequenceEqual(MemoryMarshal.AsBytes(new ReadOnlySpan<Place>(in other)));

    /// The same but for whole pixels, with nothing that could cut it off.
    public readonly bool IsShifted(in Place from, out Vector2 by)
    {
        by = World.Translation - from.World.Translation;
        if (Clip.Right < Clip.None.Right || by.X != MathF.Round(by.X) || by.Y != MathF.Round(by.Y))
            return false;
        var moved = from;
        moved.World.Translation = World.Translation;
        return IsSame(moved);
    }
}
