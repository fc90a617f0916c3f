using System.Numerics;

namespace Harrowdeep.Engine;

/// A corner of a free shape, before it is clipped.
readonly record struct Corner(float X, float Y, float U, float V, uint Colour)
{
    public Vector2 Place => new(X, Y);

    public static Corner Mix(in Corner a, in Corner b, float share) =>
        new(
            a.X + (b.X - a.X) * share,
            a.Y + (b.Y - a.Y) * share,
            a.U + (b.U - a.U) * share,
            a.V + (b.V - a.V) * share,
            Ink.Mix(a.Colour, b.Colour, share)
        );
}
