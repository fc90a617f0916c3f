using SkiaSharp;

namespace Harrowdeep.Content;

/// Outlines for makers, in units of a picture 512 wide and high.
static class Shapes
{
    /// Written like the path of an SVG picture.
    public static SKPath Svg(string path) => SKPath.ParseSvgPathData(path) ?? throw new ArgumentException("No path: " + path);

    public static SKPath Disc(float x, float y, float radius) => Oval(x, y, radius, radius);

    public static SKPath Oval(float x, float y, float rx, float ry) => Build(b => b.AddOval(new SKRect(x - rx, y - ry, x + rx, y + ry)));

    public static SKPath Ring(float x, float y, float outer, float inner) =>
        Build(b =>
        {
            b.AddOval(new SKRect(x - outer, y - outer, x + outer, y + outer));
            b.AddOval(new SKRect(x - inner, y - inner, x + inner, y + inner), SKPathDirection.CounterClockwise);
        });

    /// A box by its middle.
    public static SKPath Box(float x, float y, float width, float height, float corner = 0) =>
        Build(b => b.AddRoundRect(new SKRoundRect(new SKRect(x - width / 2, y - height / 2, x + width / 2, y + height / 2), corner)));

    public static SKPath Poly(params float[] corners) =>
        Build(b =>
        {
            b.MoveTo(corners[0], corners[1]);
            for (var i = 2; i < corners.Length; i += 2)
                b.LineTo(corners[i], corners[i + 1]);
            b.Close();
        });

    /// A star, or a saw-toothed disc with many points.
    public static SKPath Star(float x, float y, float outer, float inner, int points, float turn = 0)
    {
        var corners = new float[points * 4];
        for (var i = 0; i < points * 2; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / points - MathF.PI / 2 + turn);
            var radius = i % 2 == 0 ? outer : inner;
            (corners[i * 2], corners[i * 2 + 1]) = (x + radius * cos, y + radius * sin);
        }
        return Poly(corners);
    }

    /// A line with a body: a rope, a wire, a bent bar.
    public static SKPath Line(string path, float width)
    {
        using var paint = new SKPaint
        {
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        using var line = Svg(path);
        return paint.GetFillPath(line)!;
    }

    /// What turns on a lathe: half widths at heights, from top to bottom, round the line x.
    public static SKPath Turned(float x, params (float Y, float Half)[] profile) =>
        Build(b =>
        {
            b.MoveTo(x - profile[0].Half, profile[0].Y);
            foreach (var (y, half) in profile)
                b.LineTo(x + half, y);
            for (var i = profile.Length - 1; i >= 0; i--)
                b.LineTo(x - profile[i].Half, profile[i].Y);
            b.Close();
        });

    /// The same shape with soft corners.
    public static SKPath Rounded(this SKPath path, float radius)
    {
        using var paint = new SKPaint { PathEffect = SKPathEffect.CreateCorner(radius), Style = SKPaintStyle.Fill };
        return paint.GetFillPath(path)!;
    }

    public static SKPath Joined(params SKPath[] parts)
    {
        var all = parts[0];
        foreach (var part in parts[1..])
            all = all.Op(part, SKPathOp.Union) ?? all;
        return all;
    }

    public static SKPath Cut(this SKPath from, SKPath hole) => from.Op(hole, SKPathOp.Difference) ?? from;

    public static SKPath Within(this SKPath shape, SKPath limits) => shape.Op(limits, SKPathOp.Intersect) ?? shape;

    /// Scales and turns round the picture's middle, then moves the middle to the place.
    public static SKPath Placed(this SKPath path, float x = 256, float y = 256, float scale = 1, float turn = 0, bool mirrored = false)
    {
        var matrix = SKMatrix
            .CreateTranslation(-256, -256)
            .PostConcat(SKMatrix.CreateScale(mirrored ? -scale : scale, scale))
            .PostConcat(SKMatrix.CreateRotationDegrees(turn))
            .PostConcat(SKMatrix.CreateTranslation(x, y));
        return path.Under(matrix);
    }

    public static SKPath Under(this SKPath path, SKMatrix matrix)
    {
        var moved = new SKPath();
        path.Transform(in matrix, moved);
        return moved;
    }

    static SKPath Build(Action<SKPathBuilder> draw)
    {
        using var builder = new SKPathBuilder();
        draw(builder);
        return builder.Detach();
    }
}
