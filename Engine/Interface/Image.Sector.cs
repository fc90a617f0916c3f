/*
 * Draws what a radial fill leaves of the image, as a fan of triangles around the middle of the
 * element. DrawSector picks the texture and its patch, walks the box's corners by rising angle and
 * cuts the fan where Amount ends. Its local functions turn an angle into a point on the box's
 * edge, and a point into a textured corner. Soften then lays a fading strip along each of the two
 * straight edges.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// The radial fill: a sector that opens from the top, as over a slot that cools down.
public sealed partial class Image
{
    void DrawSector(Painter painter, float x0, float y0, float x1, float y1, int round, Ink ink)
    {
        if (amount <= 0)
            return;
        // Without rounding the patch has no size, so all corners read the same white texel and
        // only the ink shows.
        var patch = round > 0 ? Shapes.Box((int)(x1 - x0), (int)(y1 - y0), round) : new Patch(Atlas.White.U, Atlas.White.V, 0, 0);
        painter.UseAtlas();
        if (Source)
        {
            var print = Print(painter, (int)(x1 - x0), (int)(y1 - y0), round);
            patch = print.Patch;
            if (print.Own != null)
                painter.Use(print.Own);
            if (patch.Width == 0)
                return;
        }
        var (middle, half) = (new Vector2(x0 + x1, y0 + y1) / 2, new Vector2(x1 - x0, y1 - y0) / 2);
        // Positive runs clockwise. With Amount 0.3 it is 108 degrees, so a square box gets the
        // triangles 0 to 45 and 45 to 108; the later corners are cut to 108 as well and add
        // nothing.
        var turn = amount * 2 * MathF.PI * (fill == ImageFill.Clockwise ? 1 : -1);
        var corner = MathF.Atan2(half.X, half.Y);
        // Seen from the middle, the box's corners lie at these angles from the top.
        ReadOnlySpan<float> corners = [corner, MathF.PI - corner, MathF.PI + corner, 2 * MathF.PI - corner, 2 * MathF.PI];
        var from = 0f;
        Span<Corner> wedge = stackalloc Corner[3];
        foreach (var next in corners)
        {
            var to = MathF.Min(next, MathF.Abs(turn));
            if (to > from)
            {
                (wedge[0], wedge[1], wedge[2]) = (At(middle), At(Edge(from)), At(Edge(to)));
                painter.Shape(wedge, isSmooth: false);
            }
            from = to;
        }
        // The two straight edges fade over a pixel.
        Soften(painter, At(middle), At(Edge(0)), turn > 0 ? -1 : 1);
        Soften(painter, At(middle), At(Edge(MathF.Abs(turn))), turn > 0 ? 1 : -1);

        Vector2 Edge(float angle)
        {
            var (sin, cos) = MathF.SinCos(turn < 0 ? -angle : angle);
            // The ray ends at the side it meets first: at 90 degrees in a box of 100 by 40 that is
            // 50, against two million for the top. The lower bound keeps a zero sine or cosine
            // from dividing.
            var reach = MathF.Min(half.X / MathF.Max(MathF.Abs(sin), 1e-5f), half.Y / MathF.Max(MathF.Abs(cos), 1e-5f));
            return middle + new Vector2(sin, -cos) * reach;
        }

        Corner At(Vector2 point) =>
            new(
                point.X,
                point.Y,
                patch.U + (point.X - x0) / (x1 - x0) * patch.Width,
                patch.V + (point.Y - y0) / (y1 - y0) * patch.Height,
                ink.Plain
            );
    }

    static void Soften(Painter painter, Corner inner, Corner outer, float side)
    {
        var along = outer.Place - inner.Place;
        // An edge of no length has no direction to normalize.
        if (along.LengthSquared() < 1)
            return;
        var beside = Vector2.Normalize(new Vector2(-along.Y, along.X)) * side;
        Span<Corner> strip = [inner, outer, Beside(outer, beside), Beside(inner, beside)];
        painter.Shape(strip, isSmooth: false);
    }

    static Corner Beside(in Corner corner, Vector2 shift) => corner with { X = corner.X + shift.X, Y = corner.Y + shift.Y, Colour = 0 };
}
