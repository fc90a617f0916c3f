/*
 * An axis-aligned box as an immutable value: growing, merging and moving answer a new one. `None`
 * is turned inside out, with Min above Max, so that the first point or box added replaces it;
 * members for which that would give nonsense ask `IsNone` first.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// A box along the axes.
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    /// Holds nothing; growing it by a point gives that point.
    public static readonly Bounds None = new(new Vector3(float.MaxValue), new Vector3(float.MinValue));

    /// <summary>
    /// The size must not be negative, or Min and Max change places.
    /// </summary>
    public static Bounds Around(Vector3 centre, Vector3 size) => new(centre - size / 2, centre + size / 2);

    public bool IsNone => Min.X > Max.X;
    public Vector3 Centre => (Min + Max) / 2;
    /// <summary>
    /// Without the test, `None` would overflow to minus infinity.
    /// </summary>
    public Vector3 Size => IsNone ? Vector3.Zero : Max - Min;
    public float Radius => Size.Length() / 2;

    public Bounds With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public Bounds With(Bounds other) => other.IsNone ? this : new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>
    /// Boxes that only share a face touch; a gap on one axis is enough to part them.
    /// </summary>
    public bool Touches(Bounds other) =>
        Min.X <= other.Max.X
        && Max.X >= other.Min.X
        && Min.Y <= other.Max.Y
        && Max.Y >= other.Min.Y
        && Min.Z <= other.Max.Z
        && Max.Z >= other.Min.Z;

    public Vector3 Nearest(Vector3 point) => Vector3.Clamp(point, Min, Max);

    /// The box round this one after a change of place.
    public Bounds Transform(in Matrix4x4 by)
    {
        // `None` has centre and size zero and would otherwise become a real box at one point.
        if (IsNone)
            return this;
        var centre = Vector3.Transform(Centre, by);
        var half = Size / 2;
        // Each row shows where an axis goes; absolute values add up the farthest reach. Half sizes
        // (2, 1, 1) turned a quarter round Z give (1, 2, 1).
        var reach =
            Vector3.Abs(new Vector3(by.M11, by.M12, by.M13)) * half.X
            + Vector3.Abs(new Vector3(by.M21, by.M22, by.M23)) * half.Y
            + Vector3.Abs(new Vector3(by.M31, by.M32, by.M33)) * half.Z;
        return new Bounds(centre - reach, centre + reach);
    }
}
