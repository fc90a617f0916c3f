using SkiaSharp;

namespace Harrowdeep.Engine;

/// Puts the sprite into the atlas at the size at which it is seen, so that it is sharp on every screen.
public sealed partial class Sprite
{
    /// Larger ones get a texture of their own.
    const int LargestInAtlas = 512 * 512;

    internal readonly record struct Print(Patch Patch, Texture? Own);

    readonly List<(int Width, int Height, int Radius, Print Print)> prints = [];
    int generation,
        version;

    /// The picture in so many pixels, its corners rounded; made on first need.
    internal Print At(int width, int height, int radius = 0)
    {
        if (width <= 0 || height <= 0)
            return default;
        if (generation != Atlas.Generation || version != (Texture?.Version ?? 0))
        {
            foreach (var print in prints)
                print.Print.Own?.Destroy();
            prints.Clear();
            (generation, version) = (Atlas.Generation, Texture?.Version ?? 0);
        }
        if (width * height > LargestInAtlas && path == null)
        {
            // Nothing is gained by more pixels than the picture has.
            var less = MathF.Min(1, MathF.Max(Part.Width / width, Part.Height / height));
            (width, height, radius) = ((int)(width * less), (int)(height * less), (int)(radius * less));
        }
        foreach (var known in prints)
            if (known.Width == width && known.Height == height && known.Radius == radius)
                return known.Print;
        var made = Draw(width, height, radius);
        prints.Add((width, height, radius, made));
        return made;
    }

    unsafe Print Draw(int width, int height, int radius)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using (var canvas = new SKCanvas(bitmap))
        {
            if (radius > 0)
                canvas.ClipRoundRect(new SKRoundRect(new SKRect(0, 0, width, height), radius), antialias: true);
            if (path != null)
                DrawPath(canvas, width, height);
            else
                DrawTexture(canvas, width, height);
        }
        var texels = new ReadOnlySpan<uint>((void*)bitmap.GetPixels(), width * height);
        if (width * height <= LargestInAtlas)
        {
            var patch = Atlas.Reserve(width, height);
            if (patch.Width == 0)
                return default;
            for (var y = 0; y < height; y++)
                texels.Slice(y * width, width).CopyTo(Atlas.Row(patch, y));
            Atlas.Done(patch);
            return new Print(patch, null);
        }
        var own = new Texture(Name, width, height, System.Runtime.InteropServices.MemoryMarshal.AsBytes(texels), TextureFormat.Raw);
        return new Print(new Patch(0, 0, width, height), own);
    }

    /// A new copy of its outline; null when it is a picture.
    internal SKPath? Shape => path == null ? null : SKPath.ParseSvgPathData(path);

    void DrawPath(SKCanvas canvas, int width, int height)
    {
        using var shape = Shape;
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.Scale(width / Part.Width, height / Part.Height);
        if (shape != null)
            canvas.DrawPath(shape, paint);
    }

    unsafe void DrawTexture(SKCanvas canvas, int width, int height)
    {
        if (Texture is not { IsDestroyed: false } texture)
            return;
        var info = new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        fixed (byte* pixels = texture.Pixels)
        {
            using var source = new SKPixmap(info, (nint)pixels);
            using var image = SKImage.FromPixels(source);
            var isSmaller = width < Part.Width || height < Part.Height;
            var isSame = width == (int)Part.Width && height == (int)Part.Height;
            // A picture as large as the screen would hold up the frame; at more than half its size it needs no smaller copies of itself.
            var isLarge = width * height > LargestInAtlas && width * 2 > Part.Width;
            var sampling =
                !texture.IsSmooth || isSame ? new SKSamplingOptions(SKFilterMode.Nearest)
                : isSmaller && isLarge ? new SKSamplingOptions(SKFilterMode.Linear)
                : isSmaller ? new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
                : new SKSamplingOptions(SKCubicResampler.Mitchell);
            var part = new SKRect(Part.Left, Part.Top, Part.Left + Part.Width, Part.Top + Part.Height);
            canvas.DrawImage(image, part, new SKRect(0, 0, width, height), sampling);
        }
        texture.Drawn();
    }
}
