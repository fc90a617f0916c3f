/*
 * Blends linearly between neighbouring points and holds the end colours outside them. There must
 * be at least one point, and they must be in rising order, as At takes the first that is not below
 * t.
 */
namespace Harrowdeep.Engine;

/// A colour over 0 to 1, given by a few points.
public sealed class Gradient(params (float At, Colour Colour)[] points)
{
    readonly (float At, Colour Colour)[] points = points;

    public static readonly Gradient White = Colour.White;

    /// Colours and their strength with points of their own.
    public static Gradient Of((float At, Colour Colour)[] colours, (float At, float Alpha)[] alphas)
    {
        var (colour, alpha) = (new Gradient(colours), new Curve(alphas));
        // Every place of either list becomes a point: colours at 0 and 1 with alphas at 0, 0.5 and
        // 1 give three.
        var places = colours.Select(static c => c.At).Concat(alphas.Select(static a => a.At)).Distinct().Order();
        return new Gradient([.. places.Select(t => (t, colour.At(t) with { A = alpha.At(t) }))]);
    }

    public Colour At(float t)
    {
        if (t <= points[0].At)
            return points[0].Colour;
        for (var i = 1; i < points.Length; i++)
        {
            if (t > points[i].At)
                continue;
            var (a, b) = (points[i - 1], points[i]);
            return Colour.Lerp(a.Colour, b.Colour, (t - a.At) / (b.At - a.At));
        }
        return points[^1].Colour;
    }

    public static implicit operator Gradient(Colour colour) => new((0, colour));
}
