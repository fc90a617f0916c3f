/*
 * Renders the interface's pictures and arranges them on PNG sheets for review. Write first fills
 * the shared pictures table, from painters and then from ship models, and only then builds the
 * sheets, because Draw and Stretch look pictures up there by key. Icons and Gallery choose rows by
 * maker, work out a grid and hand a drawing callback to Sheet, which supplies bitmap and
 * background. Save encodes the result and releases it.
 */
using SkiaSharp;

namespace Harrowdeep.Content;

/// Contact sheets, to judge the pictures as players see them: icons on their slots, faces, frames.
static class Sheets
{
    /// <summary>
    /// Mipmaps matter here because pictures are often drawn far below their own size.
    /// </summary>
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);
    static readonly Dictionary<string, (SKImage Image, Sprites.Row Row)> pictures = [];
    static readonly Lazy<SKTypeface> letters = new(() =>
        SKTypeface.FromFile(Path.Combine(Repository.Package("@expo-google-fonts/eb-garamond"), "500Medium/EBGaramond_500Medium.ttf"))
    );

    public static void Write(string folder)
    {
        Directory.CreateDirectory(folder);
        Parallel.ForEach(Sprites.Read().Where(row => row.IsPainted), row =>
        {
            using var painting = row.Paint();
            // A Dictionary can't take writes from several threads at once. Painting stays outside
            // the lock so that it still runs in parallel; the sheets read the table only after
            // both loops have ended.
            lock (pictures)
                pictures[row.Key] = (painting.Image(), row);
        });
        Parallel.ForEach(Sprites.Read().Where(row => row.IsModel), row =>
        {
            var image = ShipPictures.Take(row);
            lock (pictures)
                pictures[row.Key] = (image, row);
        });
        Save(folder, "items", Icons("AmmunitionIcons", "ItemIcons", "BuffIcons", "CommandIcons"));
        Save(folder, "fittings", Icons("GunIcons", "FittingIcons", "MenuIcons"));
        Save(folder, "faces", Gallery(8, 192, "CrewPortraits"));
        Save(folder, "medals", Gallery(10, 116, "Medals"));
        Save(folder, "pieces", Gallery(10, 150, "Ornaments", "Lights", "Heraldry"));
        Save(folder, "places", Gallery(2, 960, "Backdrops"));
        Save(folder, "frames", Gallery(6, 256, "Frames"));
        Save(folder, "ships", Gallery(8, 352, "(model)"));
    }

    /// Each icon on the action bar's slot, 80 and 40 pixels wide.
    static SKBitmap Icons(params string[] makers)
    {
        const int columns = 12,
            width = 150,
            height = 112;
        var rows = Of(makers);
        // Adding columns - 1 rounds the division up: 13 icons in 12 columns give (13 + 11) / 12 =
        // 2 rows.
        return Sheet(columns * width, (rows.Length + columns - 1) / columns * height, canvas =>
        {
            for (var i = 0; i < rows.Length; i++)
            {
                var (x, y) = (i % columns * width + 6, i / columns * height + 4);
                Stretch(canvas, "HudV3/hud3_slot", 6, x, y, 92, 92);
                Draw(canvas, rows[i].Key, x + 6, y + 6, 80, 80);
                // The small slot starts 40 lower, so both slots end at y + 92. Its larger
                // multiplier gives it thinner borders.
                Stretch(canvas, "HudV3/hud3_slot", 8, x + 94, y + 40, 52, 52);
                Draw(canvas, rows[i].Key, x + 100, y + 46, 40, 40);
                Caption(canvas, rows[i], x + 2, y + 104);
            }
        });
    }

    /// <summary>
    /// A cell is the picture's square plus 10 across and 24 down, which leaves room for the caption
    /// beneath.
    /// </summary>
    static SKBitmap Gallery(int columns, int size, params string[] makers)
    {
        var rows = Of(makers);
        return Sheet(columns * (size + 10), (rows.Length + columns - 1) / columns * (size + 24), canvas =>
        {
            for (var i = 0; i < rows.Length; i++)
            {
                var (x, y, row) = (i % columns * (size + 10) + 5, i / columns * (size + 24) + 5, rows[i]);
                // Shrinks to fit but never enlarges: at size 192, a picture of 512 by 256 gets
                // 0.375 and is drawn 192 by 96. The casts keep whole-number division from turning
                // this into 0.
                var scale = Math.Min(1, Math.Min((float)size / row.Width, (float)size / row.Height));
                Draw(canvas, row.Key, x, y, row.Width * scale, row.Height * scale);
                Caption(canvas, row, x, y + size + 13);
            }
        });
    }

    /// <summary>
    /// Pictures come in the order of the table, whatever the order of the makers.
    /// </summary>
    static Sprites.Row[] Of(string[] makers) => [.. Sprites.Read().Where(row => makers.Contains(row.Maker))];

    /// <summary>
    /// The caller owns the bitmap that comes back; Save disposes it.
    /// </summary>
    static SKBitmap Sheet(int width, int height, Action<SKCanvas> draw)
    {
        var sheet = new SKBitmap(width, height);
        using var canvas = new SKCanvas(sheet);
        using var sea = new SKPaint();
        sea.Shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(width, height),
            [new(0x0c, 0x3c, 0x5c), new(0x1c, 0x72, 0x86), new(0x0a, 0x35, 0x52)],
            SKShaderTileMode.Clamp
        );
        canvas.DrawRect(0, 0, width, height, sea);
        draw(canvas);
        return sheet;
    }

    /// <summary>
    /// Throws when the key isn't in the table, as for a row that is neither painted nor a model.
    /// </summary>
    static void Draw(SKCanvas canvas, string key, float x, float y, float width, float height) =>
        canvas.DrawImage(pictures[key].Image, SKRect.Create(x, y, width, height), smooth);

    static void Caption(SKCanvas canvas, Sprites.Row row, float x, float y)
    {
        using var font = new SKFont(letters.Value, 12);
        using var paint = new SKPaint { IsAntialias = true, Color = new(0xe0, 0xe8, 0xf0) };
        canvas.DrawText(Path.GetFileName(row.Key), x, y, SKTextAlign.Left, font, paint);
    }

    /// Draws a plate as the game does: its borders keep their size, divided by the multiplier.
    static void Stretch(SKCanvas canvas, string key, float multiplier, float x, float y, float width, float height)
    {
        var (image, row) = pictures[key];
        // Capped at half the shorter side so that opposite borders can't overlap. A border of 48
        // with a multiplier of 8 gives 6.
        var edge = Math.Min(row.Border / multiplier, Math.Min(width, height) / 2);
        // Four cuts each way make nine pieces: corners keep their proportions, edges stretch along
        // one axis and the middle along both. With a border of 0 the outer pieces are empty and
        // the middle fills the plate.
        float[] fromX = [0, row.Border, row.Width - row.Border, row.Width],
            fromY = [0, row.Border, row.Height - row.Border, row.Height];
        float[] toX = [x, x + edge, x + width - edge, x + width],
            toY = [y, y + edge, y + height - edge, y + height];
        for (var i = 0; i < 3; i++)
        for (var j = 0; j < 3; j++)
            canvas.DrawImage(
                image,
                new SKRect(fromX[i], fromY[j], fromX[i + 1], fromY[j + 1]),
                new SKRect(toX[i], toY[j], toX[i + 1], toY[j + 1]),
                smooth
            );
    }

    /// <summary>
    /// Takes over the sheet and disposes it once the file is written, so it can't be used
    /// afterwards.
    /// </summary>
    static void Save(string folder, string name, SKBitmap sheet)
    {
        using var image = SKImage.FromBitmap(sheet);
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), png.ToArray());
        sheet.Dispose();
    }
}
