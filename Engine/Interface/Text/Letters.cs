/*
 * Draws letters with Skia on a sheet of paper, copies them into the atlas and remembers their
 * patches. Of looks a patch up and calls Draw on first need; Draw measures the glyph, or leaves a
 * sign that the face lacks to DrawShape, and both end in Keep. Paper, canvas, paints and glyph
 * buffer are static and shared by all instances, so two letters must not be drawn at the same
 * time.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Harrowdeep.Engine;

/// The letters of a font at one size and outline, drawn into the atlas when first needed.
sealed class Letters(Typeface face, float pixels, float outline, int look)
{
    /// Letters stand at quarters of a pixel, each drawn for its own place.
    public const int Parts = 4;
    public const int Bold = 1,
        Slanted = 2;

    const int Near = 0x250,
        Row = 16;

    /// Stands for a sign without ink.
    static readonly Patch blank = new(0, 1, 0, 0);

    static readonly ushort[] one = new ushort[1];
    static SKBitmap paper = new(new SKImageInfo(256, 256, SKColorType.Alpha8));
    static SKCanvas canvas = new(paper);
    static readonly SKPaint fill = new() { IsAntialias = true, Color = SKColors.White };
    static readonly SKPaint stroke = new()
    {
        IsAntialias = true,
        Color = SKColors.White,
        Style = SKPaintStyle.Stroke,
        StrokeJoin = SKStrokeJoin.Round,
    };

    /// <summary>
    /// Rows are made on first need and hold 16 signs of 4 parts: 'A' (65) with part 2 is in row 4
    /// at 1 * 4 + 2 = 6.
    /// </summary>
    readonly Patch[]?[] near = new Patch[]?[Near / Row];
    readonly Dictionary<int, Patch> far = [];
    SKFont? font;

    /// <summary>
    /// Part runs from 0 to 3; more would reach the next sign's entries. The reference may point
    /// into the dictionary, so use it before asking for another letter. A sign without ink is
    /// stored as blank, whose V of 1 keeps it from being drawn again.
    /// </summary>
    public ref readonly Patch Of(int sign, int part)
    {
        ref var patch = ref sign < Near
            ? ref (near[sign / Row] ??= new Patch[Row * Parts])[sign % Row * Parts + part]
            : ref CollectionsMarshal.GetValueRefOrAddDefault(far, sign * Parts + part, out _);
        // Nothing lies in the atlas's first row: the patch is not drawn yet.
        if (patch.V == 0)
            patch = Draw(sign, part) is { Width: > 0 } drawn ? drawn : blank;
        return ref patch;
    }

    Patch Draw(int sign, int part)
    {
        if (face.Skia == null || sign <= ' ')
            return default;
        font ??= new SKFont(face.Skia, pixels)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.Slight,
            Edging = SKFontEdging.Antialias,
            Embolden = (look & Bold) != 0,
            SkewX = (look & Slanted) != 0 ? -0.2f : 0,
        };
        one[0] = face.Glyph(sign);
        // Glyph 0 means that the face lacks the sign. Without a shape for it, the face's own glyph
        // 0 is drawn.
        if (one[0] == 0 && Font.Signs.TryGetValue(sign, out var drawn))
            return DrawShape(drawn);
        font.MeasureText((ReadOnlySpan<ushort>)one, out var bounds);
        if (bounds.Width <= 0)
            return default;
        var room = outline + 1.5f;
        var (left, top) = ((int)MathF.Floor(bounds.Left - room), (int)MathF.Floor(bounds.Top - room));
        // The extra pixel at the right takes the shift by part, at most 0.75. Bounds from 0.6 to
        // 7.2 without outline give left -1 and width 10 + 1 = 11.
        var (width, height) = ((int)MathF.Ceiling(bounds.Right + room + 1) - left, (int)MathF.Ceiling(bounds.Bottom + room) - top);
        Unfold(width, height);
        canvas.Clear(SKColors.Transparent);
        // Half of a stroke falls inside the letter's edge, so it is twice as wide as the outline.
        stroke.StrokeWidth = 2 * outline;
        // Drawn as text, not as a path: paths lose the contrast that keeps small letters dark.
        using (var text = SKTextBlob.Create(MemoryMarshal.AsBytes<ushort>(one), SKTextEncoding.GlyphId, font))
            canvas.DrawText(text, -left + part / (float)Parts, -top, outline > 0 ? stroke : fill);
        return Keep(left, top, width, height);
    }

    /// As high as a capital letter and a little more.
    Patch DrawShape(Sprite drawn)
    {
        var side = face.Capital * pixels * 1.15f;
        var room = (int)MathF.Ceiling(outline + 1.5f);
        var size = (int)MathF.Ceiling(side) + 2 * room;
        Unfold(size, size);
        canvas.Clear(SKColors.Transparent);
        canvas.Save();
        canvas.Translate(room, room);
        canvas.Scale(side / drawn.Width);
        // The canvas scales the stroke too, so this undoes it: outline 2, side 24 and a shape 512
        // wide give 85.3 units, which come out as 4 pixels.
        stroke.StrokeWidth = 2 * outline * drawn.Width / side;
        using (var shape = drawn.Shape)
            if (shape != null)
                canvas.DrawPath(shape, outline > 0 ? stroke : fill);
        canvas.Restore();
        // With capitals 20 pixels high, the side is 23 and the top 22 above the baseline: the
        // shape reaches about a pixel below it.
        return Keep((int)(face.Capital * pixels * 0.1f) - room, (int)MathF.Round(-side * 0.94f) - room, size, size);
    }

    /// From the paper into the atlas.
    static unsafe Patch Keep(int left, int top, int width, int height)
    {
        var patch = Atlas.Reserve(width, height) with { X = left, Y = top };
        if (patch.Width == 0)
            return default;
        var from = (byte*)paper.GetPixels();
        for (var y = 0; y < height; y++)
        {
            var row = Atlas.Row(patch, y);
            // Coverage fills all four bytes, 0x80 becoming 0x80808080: white with premultiplied
            // alpha.
            for (var x = 0; x < width; x++)
                row[x] = from[y * paper.RowBytes + x] * 0x01010101u;
        }
        Atlas.Done(patch);
        return patch;
    }

    static void Unfold(int width, int height)
    {
        if (width <= paper.Width && height <= paper.Height)
            return;
        // The canvas draws into the paper, so both are replaced together, before the letter is
        // drawn.
        canvas.Dispose();
        paper.Dispose();
        paper = new SKBitmap(new SKImageInfo(Math.Max(width, 512), Math.Max(height, 512), SKColorType.Alpha8));
        canvas = new SKCanvas(paper);
    }
}
