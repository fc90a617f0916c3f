namespace Harrowdeep.Engine;

/// A value over 0 to 1 (or any other span), given by a few points; straight or smooth between them.
public sealed class Curve(params (float At, float Value)[] points)
{
    readonly (float At, float Value)[] points = points;

    /// Eases out of and into every point.
    public bool IsSmooth { get; init; }

    public static readonly Curve One = new((0, 1));

    public float At(float t)
    {
        if (t <= points[0].At)
            return points[0].Value;
        for (var i = 1; i < points.Length; i++)
        {
            if (t > points[i].At)
                continue;
            var (a, b) = (points[i - 1], points[i]);
            var share = (t - a.At) / (b.At - a.At);
            if (IsSmooth)
                share = share * share * (3 - 2 * share);
            return a.Value + (b.Value - a.Value) * share;
        }
        return points[^1].Value;
    }

    public static implicit operator Curve(float value) => new((0, value));
}
