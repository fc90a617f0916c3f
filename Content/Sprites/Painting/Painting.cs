/*
 * Holds the bitmap and canvas that all drawing goes through, and the basic strokes, fills and lit
 * bodies the other methods are made of. Body is the centre: it draws outline and shadow, turns the
 * shape into a pixel coverage map with Cover, has Relief light it, and lays the result back at the
 * same pixels. Drawing calls return the painting for chaining, and each lies over the last. Png
 * and Image read the result, after which the owner disposes the painting.
 */
using SkiaSharp;

namespace Harrowdeep.Content;

/// A small picture in the making: lit bodies, one over the other, in units of 512 a side whatever its size in pixels.
sealed partial class Painting : IDisposable
{
    public const float Units = 512;
    static readonly SKColor ink = new(0x08, 0x0b, 0x16);

    readonly SKBitmap picture;
    readonly SKCanvas canvas;

    /// <summary>
    /// A height of 0 makes a square. The scale comes from the width alone: at 64 by 128 pixels a
    /// unit is 0.125 pixels and the picture is 1024 units high.
    /// </summary>
    public Painting(int width, int height = 0, int border = 0)
    {
        Border = border;
        picture = new SKBitmap(new SKImageInfo(width, height > 0 ? height : width, SKColorType.Rgba8888, SKAlphaType.Premul));
        picture.Erase(SKColors.Transparent);
        canvas = new SKCanvas(picture);
        canvas.Scale(width / Units);
    }

    /// <summary>
    /// Already scaled to units. A matrix left on it also moves later bodies, so wrap changes in
    /// Save and Restore.
    /// </summary>
    public SKCanvas Canvas => canvas;
    public int Width => picture.Width;
    public int Height => picture.Height;

    /// Pixels on every side that don't stretch.
    public int Border { get; }

    public byte[] Png()
    {
        canvas.Flush();
        using var image = SKImage.FromBitmap(picture);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>
    /// The caller owns the image and disposes it.
    /// </summary>
    public SKImage Image()
    {
        canvas.Flush();
        return SKImage.FromBitmap(picture);
    }

    /// A body swollen from a shape. With an edge (in units) it is a plate with a rounded rim, without one it is fully round.
    public Painting Body(
        SKPath shape,
        Substance material,
        float edge = 0,
        float bulge = 1,
        float line = 9,
        float shadow = 1,
        float turn = 0,
        Func<float, float, float>? carve = null
    )
    {
        // Drawn before the body, which covers the inner half: of a line of 9 units, 4.5 show
        // outside the shape.
        if (line > 0)
            Stroke(shape, ink, line, 0.88f);
        if (shadow > 0)
            Shadow(shape, shadow);
        // Relief works in pixels, so the shape goes through the whole canvas matrix first.
        var (to, onCanvas) = (canvas.TotalMatrix, shape.Under(canvas.TotalMatrix));
        var area = onCanvas.Bounds;
        // Parts far outside the picture are cut off to save work.
        area.Intersect(new SKRect(-8, -8, picture.Width + 8, picture.Height + 8));
        // Two spare pixels on each side keep the shape off the border, which Relief leaves out
        // when it swells and softens.
        var (left, top) = ((int)MathF.Floor(area.Left) - 2, (int)MathF.Floor(area.Top) - 2);
        var (width, height) = ((int)MathF.Ceiling(area.Right) + 2 - left, (int)MathF.Ceiling(area.Bottom) + 2 - top);
        // A shape wholly outside leaves an empty area, which the margins make 4 by 4, so it stops
        // here.
        if (width < 5 || height < 5)
            return this;
        var back = to.Invert();

        // Lengths change from units to pixels by ScaleX, so an edge of 26 is 3.25 pixels in a
        // picture 64 wide. This holds for an evenly scaled, unturned canvas; turn shapes with
        // Placed instead.
        using var lit = Relief.Paint(
            Cover(onCanvas, left, top, width, height),
            width,
            height,
            material,
            edge * to.ScaleX,
            bulge,
            1 / to.ScaleX,
            turn * MathF.PI / 180,
            carve == null
                ? null
                : (x, y) =>
                {
                    // Relief asks by pixel within the cut-out; carve is given units of the picture
                    // and answers in units.
                    var place = back.MapPoint(x + left, y + top);
                    return carve(place.X, place.Y) * to.ScaleX;
                }
        );
        canvas.Save();
        // The lit bitmap is already in pixels. The clip survives the reset, so bodies drawn within
        // Inside are still cut.
        canvas.ResetMatrix();
        canvas.DrawBitmap(lit, new SKPoint(left, top), SKSamplingOptions.Default);
        canvas.Restore();
        return this;
    }

    /// An outline of the icon package as a carving.
    public Painting Icon(
        string name,
        Substance material,
        float x = 256,
        float y = 256,
        float size = 420,
        float turn = 0,
        float edge = 0,
        float line = 14,
        bool mirrored = false
    ) => Icon(name, [material], x, y, size, turn, edge, line, mirrored);

    /// The same with a material for each of its pieces, the largest first; the last one does for the rest.
    public Painting Icon(
        string name,
        Substance[] materials,
        float x = 256,
        float y = 256,
        float size = 420,
        float turn = 0,
        float edge = 0,
        float line = 14,
        bool mirrored = false
    )
    {
        var pieces = Outlines.Parts(name).Select(p => p.Placed(x, y, size / Units, turn, mirrored)).ToArray();
        // Outlines, shadows and bodies go in three passes, so no piece's line or shadow falls on
        // its neighbour's body.
        if (line > 0)
            foreach (var piece in pieces)
                Stroke(piece, ink, line, 0.9f);
        foreach (var piece in pieces)
            Shadow(piece, 0.6f);
        // With two materials and four pieces the picks are 0, 1, 1, 1. The array must not be
        // empty.
        for (var i = 0; i < pieces.Length; i++)
            Body(pieces[i], materials[Math.Min(i, materials.Length - 1)], edge, line: 0, shadow: 0, turn: turn);
        return this;
    }

    /// Fills without light, for what lies flat or in the dark.
    public Painting Flat(SKPath shape, Colour colour, float blur = 0)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = colour.Sk() };
        if (blur > 0)
            paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        canvas.DrawPath(shape, paint);
        return this;
    }

    /// <summary>
    /// The alpha given here, from 0 to 1, replaces the colour's own.
    /// </summary>
    public Painting Stroke(SKPath shape, SKColor colour, float width, float alpha = 1)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeJoin = SKStrokeJoin.Round,
            Color = colour.WithAlpha((byte)(alpha * 255)),
        };
        canvas.DrawPath(shape, paint);
        return this;
    }

    /// Keeps what follows inside a shape, until it ends.
    public Painting Inside(SKPath shape, Action<Painting> draw)
    {
        // The action gets this same painting; it must undo its own saves, or Restore below would
        // end the wrong one.
        canvas.Save();
        canvas.ClipPath(shape, SKClipOperation.Intersect, true);
        draw(this);
        canvas.Restore();
        return this;
    }

    public void Dispose()
    {
        canvas.Dispose();
        picture.Dispose();
    }

    /// <summary>
    /// Falls down and to the right, away from Relief's main light. Strength must stay within 1.7,
    /// where 150 times it reaches the limit of a byte.
    /// </summary>
    void Shadow(SKPath shape, float strength)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = ink.WithAlpha((byte)(150 * strength)),
            MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9),
        };
        canvas.Save();
        canvas.Translate(7, 13);
        canvas.DrawPath(shape, paint);
        canvas.Restore();
    }

    /// <summary>
    /// Expects a shape in pixels and gives the share of each pixel it covers, from 0 to 1, in rows
    /// without gaps.
    /// </summary>
    static float[] Cover(SKPath shape, int left, int top, int width, int height)
    {
        using var mask = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        mask.Erase(SKColors.Transparent);
        using var brush = new SKCanvas(mask);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        brush.Translate(-left, -top);
        brush.DrawPath(shape, paint);
        brush.Flush();
        var bytes = mask.GetPixelSpan();
        var cover = new float[width * height];
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            cover[y * width + x] = bytes[y * mask.RowBytes + x] / 255f;
        return cover;
    }
}
