using System.Text.Json;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Harrowdeep.Content;

/// The signs on sails and flags, side by side in one picture, in the order of the enum `Emblem`.
static partial class Emblems
{
    const int Size = 256;

    static readonly string[] icons = ["anchor", "kraken-tentacle", "skull-crossed-bones", "ship-wheel"];

    public static Texture Paint()
    {
        using var data = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(Repository.Package("@iconify-json/game-icons"), "icons.json")));
        var outlines = data.RootElement.GetProperty("icons");
        using var bitmap = new SKBitmap(new SKImageInfo(Size * icons.Length, Size, SKColorType.Gray8));
        using var canvas = new SKCanvas(bitmap);
        using var white = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.Clear(SKColors.Black);
        for (var i = 0; i < icons.Length; i++)
        {
            canvas.Save();
            canvas.Translate(i * Size + 8, 8);
            canvas.Scale((Size - 16) / 512f);
            foreach (Match path in PathData().Matches(outlines.GetProperty(icons[i]).GetProperty("body").GetString()!))
                using (var outline = SKPath.ParseSvgPathData(path.Groups[1].Value)) canvas.DrawPath(outline, white);
            canvas.Restore();
        }
        canvas.Flush();
        return new Texture("Emblems", bitmap.Width, bitmap.Height, bitmap.Bytes, TextureFormat.One) { HasMips = true };
    }

    [GeneratedRegex("d=\"([^\"]+)\"")]
    private static partial Regex PathData();
}
