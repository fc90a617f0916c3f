/*
 * Paints backdrops and lights: an opaque tile computed pixel by pixel, and glows, halos, glints
 * and sparks. Each call draws at once on the canvas shared with the rest of the class and returns
 * the painting, so the order of a chain is the order of its layers. Ground belongs first, since
 * its tile hides what it covers. Glint and Sparks build on Glow and set a small bright core over
 * it.
 */
using SkiaSharp;

namespace Harrowdeep.Content;

/// The ground behind a thing, and light that lies over it.
sealed partial class Painting
{
    /// A painted tile: the colour glows in the middle and sinks into its shade.
    public Painting Ground(uint colour, uint deep = 0, float rays = 0)
    {
        // A deep of 0 means none was given: the shade is then 30% of the colour, drawn 30% of the
        // way to a dark blue.
        var (near, far) = (
            Colour.Hex(colour),
            deep == 0 ? Colour.Lerp(Colour.Hex(colour) * 0.30f, Colour.Hex(0x0c142c), 0.30f) : Colour.Hex(deep)
        );
        var size = picture.Width;
        // One tile pixel for each picture pixel across, since the tile is later stretched over 512
        // units, which is the picture's full width.
        using var tile = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var pixels = tile.GetPixelSpan();
        for (var j = 0; j < size; j++)
        for (var i = 0; i < size; i++)
        {
            // Pixel centres run from -1 to 1 on both axes. The glow's middle lies a little up and
            // left of the picture's, at (-0.08, -0.16).
            var (x, y) = ((i + 0.5f) / size * 2 - 1, (j + 0.5f) / size * 2 - 1);
            var (dx, dy) = (x + 0.08f, y + 0.16f);
            var away = MathF.Sqrt(dx * dx + dy * dy);
            var brushed = Grains.Cloudy(x * 2.2f + y * 1.3f + 11, y * 3.4f - x * 1.5f);
            var light = Math.Clamp(1.12f - away * 0.80f + brushed * 0.24f, 0, 1);
            // The sine is above zero in nine stretches of a full turn, which gives nine beams;
            // they fade out at a distance of 1.1.
            if (rays > 0)
                light += rays * Math.Max(0, MathF.Sin(MathF.Atan2(dy, dx) * 9 + brushed)) * Math.Clamp(1.1f - away, 0, 1);
            // The lower half darkens steadily, by 18% at the bottom edge.
            var c = (Colour.Lerp(far, near, light) * (1 - 0.18f * Math.Max(0, y))).Bytes;
            (pixels[(j * size + i) * 4], pixels[(j * size + i) * 4 + 1], pixels[(j * size + i) * 4 + 2]) = (c.R, c.G, c.B);
            pixels[(j * size + i) * 4 + 3] = 255;
        }
        var frame = new SKRoundRect(new SKRect(4, 4, 508, 508), 46);
        // Save and Restore keep the rounded clip from cutting what is drawn later.
        canvas.Save();
        canvas.ClipRoundRect(frame, SKClipOperation.Intersect, true);
        canvas.DrawBitmap(tile, new SKRect(0, 0, Units, Units), new SKSamplingOptions(SKFilterMode.Linear));
        canvas.Restore();
        using var edge = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = 10,
        };
        edge.Shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(0, Units),
            [near.Sk(0.75f), far.Sk(0.2f), SKColors.Black.WithAlpha(130)],
            SKShaderTileMode.Clamp
        );
        canvas.DrawRoundRect(frame, edge);
        return this;
    }

    /// A soft light.
    public Painting Glow(float x, float y, float radius, uint colour, float strength = 0.8f)
    {
        var c = Colour.Hex(colour);
        // Screen blending only brightens, so overlapping lights add up without darkening what lies
        // below.
        using var paint = new SKPaint { IsAntialias = true, BlendMode = SKBlendMode.Screen };
        paint.Shader = SKShader.CreateRadialGradient(
            new(x, y),
            radius,
            [c.Sk(strength), c.Sk(strength * 0.35f), c.Sk(0)],
            [0, 0.4f, 1],
            SKShaderTileMode.Clamp
        );
        canvas.DrawCircle(x, y, radius, paint);
        return this;
    }

    /// The shape's own light, spilling over its edge.
    public Painting Halo(SKPath shape, uint colour, float blur = 22, float strength = 0.9f)
    {
        // The body itself is not left out, so call this before Body, as Flames and Rocket do, to
        // have only the spill show.
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = Colour.Hex(colour).Sk(strength),
            BlendMode = SKBlendMode.Screen,
        };
        paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        canvas.DrawPath(shape, paint);
        return this;
    }

    /// A star of light with four long points.
    public Painting Glint(float x, float y, float size, uint colour = 0xffffff, float strength = 1)
    {
        Glow(x, y, size * 0.9f, colour, strength * 0.7f);
        using var paint = new SKPaint { IsAntialias = true, Color = Colour.Lerp(Colour.Hex(colour), Colour.White, 0.6f).Sk(strength) };
        canvas.DrawPath(Shapes.Star(x, y, size, size * 0.11f, 4), paint);
        return this;
    }

    /// Sparks strewn over the picture, alike in every run.
    public Painting Sparks(uint colour, int count = 12, int seed = 1, float size = 11)
    {
        for (var i = 0; i < count; i++)
        {
            // Place and size hang on the index and seed alone, so a higher count adds sparks
            // without moving the first ones. Up to 40 sparks, the three index ranges don't
            // overlap.
            var (x, y, big) = (Grains.Hash(i, seed), Grains.Hash(i + 50, seed), Grains.Hash(i + 90, seed));
            Glow(40 + 432 * x, 40 + 432 * y, size * (1 + 2 * big), colour, 0.9f);
            Flat(Shapes.Disc(40 + 432 * x, 40 + 432 * y, size * (0.2f + 0.3f * big)), Colour.Lerp(Colour.Hex(colour), Colour.White, 0.7f));
        }
        return this;
    }
}
