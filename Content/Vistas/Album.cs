using SkiaSharp;

namespace Harrowdeep.Content;

/// Painted scenes of one size, by the keys under which the game asks for them.
sealed class Album(int width, int height, params (string Key, Func<int, int, Vista> Compose)[] scenes)
{
    public void Make(Output output, SKEncodedImageFormat format)
    {
        foreach (var (key, compose) in scenes)
            output.Add(key, "texture", Encode(compose(width, height).Paint(key), format));
    }

    /// Into a folder, to be looked at while they are composed.
    public void Write(string folder, string only, int shrink)
    {
        foreach (var (key, compose) in scenes)
        {
            if (!key.Contains(only, StringComparison.Ordinal))
                continue;
            var picture = compose(width / shrink, height / shrink).Paint(key);
            File.WriteAllBytes(Path.Combine(folder, Path.GetFileName(key) + ".png"), Encode(picture, SKEncodedImageFormat.Png));
        }
    }

    static byte[] Encode(Texture picture, SKEncodedImageFormat format)
    {
        var shape = new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        using var bitmap = SKImage.FromPixelCopy(shape, picture.Pixels);
        return bitmap.Encode(format, 92).ToArray();
    }
}
