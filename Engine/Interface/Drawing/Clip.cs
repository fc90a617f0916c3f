namespace Harrowdeep.Engine;

/// The part of the screen in which something may appear, in pixels, with edges over which it fades.
struct Clip
{
    public static readonly Clip None = new()
    {
        Left = -1e6f,
        Top = -1e6f,
        Right = 1e6f,
        Bottom = 1e6f,
    };

    public float Left,
        Top,
        Right,
        Bottom,
        SoftX,
        SoftY;

    public readonly bool IsEmpty => Right <= Left || Bottom <= Top;

    public readonly Clip Within(in Clip outer) =>
        new()
        {
            Left = MathF.Max(Left, outer.Left),
            Top = MathF.Max(Top, outer.Top),
            Right = MathF.Min(Right, outer.Right),
            Bottom = MathF.Min(Bottom, outer.Bottom),
            SoftX = SoftX > 0 ? SoftX : outer.SoftX,
            SoftY = SoftY > 0 ? SoftY : outer.SoftY,
        };

    public readonly bool Contains(float x, float y) => x >= Left && x < Right && y >= Top && y < Bottom;

    /// Nothing of it is cut or faded.
    public readonly bool Holds(float x0, float y0, float x1, float y1) =>
        x0 >= Left + SoftX && y0 >= Top + SoftY && x1 <= Right - SoftX && y1 <= Bottom - SoftY;

    /// How much is left of something at this point.
    public readonly float At(float x, float y)
    {
        var share = 1f;
        if (SoftX > 0)
            share *= Math.Clamp(MathF.Min(x - Left, Right - x) / SoftX, 0, 1);
        if (SoftY > 0)
            share *= Math.Clamp(MathF.Min(y - Top, Bottom - y) / SoftY, 0, 1);
        return share;
    }
}
