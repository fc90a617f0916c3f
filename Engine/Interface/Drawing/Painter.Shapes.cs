/*
 * Draws convex shapes with slanted or round edges, which an upright quad cannot show. Shape brings
 * the corners to screen pixels in `here`; a smooth shape goes to Fill as the smaller core from
 * Inset and one rim quad for each edge, any other in one piece. Fill works in `there`: Halve cuts
 * it against the clip's four sides in turn, and WriteFan stores the rest in the same vertices and
 * pages as upright quads. Fill overwrites `there` each time, so nothing may be kept in it between
 * shapes.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// Shapes with slanted edges: turned elements, radial fills, round windows on a camera's picture.
sealed partial class Painter
{
    const int MostCorners = 96;

    readonly Corner[] here = new Corner[MostCorners],
        there = new Corner[MostCorners];

    /// A convex shape in flat pixels. Smooth ones fade out over the pixel round their edge.
    public void Shape(ReadOnlySpan<Corner> corners, bool isSmooth)
    {
        // The eight free places are for clipping: each of the four Halve passes may return two
        // corners more than it got, so 88 can grow to 96 and still fit `there`. Corners past 88
        // are dropped.
        var count = Math.Min(corners.Length, MostCorners - 8);
        for (var i = 0; i < count; i++)
        {
            var at = way == Way.Direct ? corners[i].Place : Vector2.Transform(corners[i].Place, toScreen);
            here[i] = corners[i] with { X = at.X, Y = at.Y };
        }
        if (!isSmooth)
        {
            Fill(here.AsSpan(0, count));
            return;
        }
        Span<Corner> inner = stackalloc Corner[count],
            outer = stackalloc Corner[count];
        Inset(here.AsSpan(0, count), inner, outer);
        Fill(inner);
        Span<Corner> rim = stackalloc Corner[4];
        for (var i = 0; i < count; i++)
        {
            var next = (i + 1) % count;
            (rim[0], rim[1], rim[2], rim[3]) = (inner[i], inner[next], outer[next], outer[i]);
            Fill(rim);
        }
    }

    /// The shape half a pixel smaller, and half a pixel larger without colour.
    static void Inset(ReadOnlySpan<Corner> shape, Span<Corner> inner, Span<Corner> outer)
    {
        var count = shape.Length;
        var middle = Vector2.Zero;
        foreach (var corner in shape)
            middle += corner.Place / count;
        for (var i = 0; i < count; i++)
        {
            var (before, at, after) = (shape[(i + count - 1) % count].Place, shape[i].Place, shape[(i + 1) % count].Place);
            var (a, b) = (Outward(before, at, middle), Outward(at, after, middle));
            // Two unit normals: on a straight edge their sum is 2 long, and 2 / 4 is half a pixel;
            // at a right angle (1, 1) / 2 gives half a pixel each way. The floor of 0.3 keeps the
            // shift below about 1.83 pixels.
            var sum = a + b;
            // Along the bisector, far enough to shift both edges by half a pixel; not without end at sharp corners.
            var shift = sum / MathF.Max(sum.LengthSquared(), 0.3f);
            inner[i] = shape[i] with { X = at.X - shift.X, Y = at.Y - shift.Y };
            outer[i] = shape[i] with { X = at.X + shift.X, Y = at.Y + shift.Y, Colour = 0 };
        }
    }

    static Vector2 Outward(Vector2 from, Vector2 to, Vector2 middle)
    {
        var along = to - from;
        // Coinciding corners have no direction, and Normalize would give NaN; zero leaves the
        // bisector to the neighbouring edge.
        if (along.LengthSquared() < 1e-6f)
            return Vector2.Zero;
        var side = Vector2.Normalize(new Vector2(along.Y, -along.X));
        // Flipped when it faces the middle, so the corners may run either way round.
        return Vector2.Dot(side, from - middle) < 0 ? -side : side;
    }

    void Fill(ReadOnlySpan<Corner> shape)
    {
        shape.CopyTo(there);
        var count = shape.Length;
        if (!IsInside(shape))
        {
            count = Halve(count, 1, 0, clip.Left);
            count = Halve(count, -1, 0, -clip.Right);
            count = Halve(count, 0, 1, clip.Top);
            count = Halve(count, 0, -1, -clip.Bottom);
            foreach (ref var corner in there.AsSpan(0, count))
                corner = corner with { Colour = Engine.Ink.Fade(corner.Colour, clip.At(corner.X, corner.Y)) };
        }
        // Each quad takes two triangles of the fan round corner 0. Five corners give 0 1 2 3 and 0
        // 3 4 4, the second folded to a triangle; fewer than three give nothing.
        for (var i = 1; i + 1 < count; i += 2)
            WriteFan(there[0], there[i], there[i + 1], there[Math.Min(i + 2, count - 1)]);
    }

    bool IsInside(ReadOnlySpan<Corner> shape)
    {
        foreach (var corner in shape)
            if (!clip.Holds(corner.X, corner.Y, corner.X, corner.Y))
                return false;
        return true;
    }

    /// Keeps what lies on one side of a line: x * a + y * b >= limit.
    int Halve(int count, float a, float b, float limit)
    {
        if (count == 0)
            return 0;
        Span<Corner> kept = stackalloc Corner[count + 2];
        var to = 0;
        var last = there[count - 1];
        var lastSide = last.X * a + last.Y * b - limit;
        for (var i = 0; i < count; i++)
        {
            var next = there[i];
            var side = next.X * a + next.Y * b - limit;
            // The line is crossed between these two. Sides of -2 and 6 give -2 / -8, so the new
            // corner lies a quarter of the way to next; as the signs differ, the divisor is not
            // zero.
            if (side >= 0 != lastSide >= 0 && to < kept.Length)
                kept[to++] = Corner.Mix(last, next, lastSide / (lastSide - side));
            if (side >= 0 && to < kept.Length)
                kept[to++] = next;
            (last, lastSide) = (next, side);
        }
        kept[..to].CopyTo(there);
        return to;
    }

    /// <summary>
    /// The corners come in order round the edge, but a quad is stored row by row, so c and d change
    /// places.
    /// </summary>
    void WriteFan(in Corner a, in Corner b, in Corner c, in Corner d)
    {
        Reserve(1);
        var to = vertices.AsSpan(Count * 4, 4);
        (to[0], to[1], to[2], to[3]) = (Of(a), Of(b), Of(d), Of(c));
        pages[Count++] = page;
    }

    static InkVertex Of(in Corner corner) =>
        new()
        {
            X = corner.X,
            Y = corner.Y,
            Colour = corner.Colour,
            U = InkVertex.Texel(corner.U),
            V = InkVertex.Texel(corner.V),
        };
}
