/*
 * Paints the emblems white on black into one grey picture. Paint gives each emblem but None a
 * cell; one listed in `patterns` is drawn by code, any other is filled from the icon outline whose
 * name NameOf derives. The enum's order thus fixes the cells, and a new member needs a painter or
 * an icon of that name, or Paint throws. Painters count from 0 to Size within their cell and may
 * shift the canvas or draw past the edge, since Paint clips the cell and restores the canvas
 * afterwards.
 */
using System.Text.Json;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Harrowdeep.Content;

/// The signs on sails and flags in one picture: rows of eight, in the order of the enum `Emblem`.
static partial class Emblems
{
    const int Size = 256,
        Columns = 8;

    // csharpier-ignore
    static readonly (Emblem Pattern, Action<SKCanvas, SKPaint> Paint)[] patterns =
    [
        (Emblem.Snowflake, static (at, ink) => Snowflake(at, Line(ink, 17))),
        (Emblem.Stripes,  static (at, ink) => { for (var x = 0; x < 5; x += 2) at.DrawRect(Size * (x + 0.5f) / 5.5f, 0, Size / 5.5f, Size, ink); }),
        (Emblem.Bars,     static (at, ink) => { for (var y = 0; y < 5; y += 2) at.DrawRect(0, Size * (y + 0.5f) / 5.5f, Size, Size / 5.5f, ink); }),
        (Emblem.Border,   static (at, ink) => { at.DrawRect(12, 12, Size - 24, Size - 24, Line(ink, 24)); }),
        (Emblem.Cross,    static (at, ink) => { at.DrawRect(Size * 0.40f, 0, Size * 0.20f, Size, ink); at.DrawRect(0, Size * 0.34f, Size, Size * 0.24f, ink); }),
        (Emblem.Chevrons, static (at, ink) => { for (var y = -1; y < 3; y++) at.DrawPath(Zigzag(y * Size * 0.42f), Line(ink, 34)); }),
        (Emblem.Rays,     static (at, ink) => { for (var i = 0; i < 9; i++) at.DrawPath(Ray(i * 40), ink); }),
        (Emblem.Web,      static (at, ink) => Web(at, Line(ink, 7))),
        (Emblem.Scales,   static (at, ink) => Scales(at, Line(ink, 8))),
    ];

    public static Texture Paint()
    {
        using var data = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(Repository.Package("@iconify-json/game-icons"), "icons.json")));
        var outlines = data.RootElement.GetProperty("icons");
        // Drops None, which is 0 and sorts first, so emblem n lies in cell n - 1.
        var all = Enum.GetValues<Emblem>()[1..];
        // The rows are rounded up: 49 emblems give (49 + 7) / 8 = 7 rows, so 2048 by 1792 pixels
        // of one byte each.
        using var bitmap = new SKBitmap(new SKImageInfo(Size * Columns, Size * ((all.Length + Columns - 1) / Columns), SKColorType.Gray8));
        using var canvas = new SKCanvas(bitmap);
        using var white = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.Clear(SKColors.Black);
        for (var i = 0; i < all.Length; i++)
        {
            canvas.Save();
            // Cell 10 starts at x = 2 * 256, y = 1 * 256. The clip comes after the shift, so its
            // rectangle is counted from the cell's corner.
            canvas.Translate(i % Columns * Size, i / Columns * Size);
            canvas.ClipRect(new SKRect(0, 0, Size, Size));
            // Without a match, Find returns an empty pair whose Paint is null, and the icon is
            // used.
            if (Array.Find(patterns, p => p.Pattern == all[i]).Paint is { } paint)
                paint(canvas, white);
            else
                Icon(canvas, white, outlines.GetProperty(NameOf(all[i])).GetProperty("body").GetString()!);
            canvas.Restore();
        }
        canvas.Flush();
        return new Texture("Emblems", bitmap.Width, bitmap.Height, bitmap.Bytes, TextureFormat.One) { HasMips = true };
    }

    static void Icon(SKCanvas canvas, SKPaint ink, string body)
    {
        canvas.Translate(8, 8);
        // The outlines are taken as 512 wide; 240 / 512 leaves 8 pixels free on every side.
        canvas.Scale((Size - 16) / 512f);
        foreach (Match path in PathData().Matches(body))
            using (var outline = SKPath.ParseSvgPathData(path.Groups[1].Value))
                canvas.DrawPath(outline, ink);
    }

    /// CurledTentacle is the icon "curled-tentacle".
    static string NameOf(Emblem emblem) => Words().Replace(emblem.ToString(), "-$0").ToLowerInvariant();

    /// <summary>
    /// A new paint, because the one passed in is shared: setting it to stroke would turn later
    /// icons into outlines.
    /// </summary>
    static SKPaint Line(SKPaint ink, float width) =>
        new()
        {
            IsAntialias = true,
            Color = ink.Color,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
        };

    /// <summary>
    /// Begins and ends 20 outside the cell, so the clip cuts off the stroke's ends.
    /// </summary>
    static SKPath Zigzag(float y) => SKPath.ParseSvgPathData($"M-20,{y} L{Size / 2},{y + 110} L{Size + 20},{y}");

    /// <summary>
    /// A wedge of 18 degrees; nine of them 40 degrees apart leave gaps of 22. Its tips lie 256 from
    /// the middle, beyond the corners at 181.
    /// </summary>
    static SKPath Ray(float degrees)
    {
        var (one, two) = (Tip(degrees - 9), Tip(degrees + 9));
        return SKPath.ParseSvgPathData($"M{Size / 2},{Size / 2} L{one.X},{one.Y} L{two.X},{two.Y} Z");

        static SKPoint Tip(float degrees)
        {
            var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
            return new(MathF.Round(Size * (0.5f + cos)), MathF.Round(Size * (0.5f + sin)));
        }
    }

    static void Snowflake(SKCanvas at, SKPaint line)
    {
        at.Translate(Size / 2, Size / 2);
        for (var arm = 0; arm < 6; arm++, at.RotateDegrees(60))
        {
            at.DrawLine(0, 0, 0, -118, line);
            foreach (var (from, length) in new[] { (44, 26), (78, 34) })
            foreach (var side in new[] { 1, -1 })
                at.DrawLine(0, -from, side * length, -from - length * 0.75f, line);
        }
    }

    static void Web(SKCanvas at, SKPaint line)
    {
        // Seven spokes, 15 degrees apart, fan out from the cell's upper left corner; at 384 long
        // they pass the far corner at 362.
        for (var i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 12);
            at.DrawLine(0, 0, cos * Size * 1.5f, sin * Size * 1.5f, line);
        }
        for (var ring = 1; ring < 7; ring++)
        for (var i = 0; i < 6; i++)
        {
            var (from, to, radius) = (i * MathF.PI / 12, (i + 1) * MathF.PI / 12, ring * Size * 0.21f);
            at.DrawLine(MathF.Cos(from) * radius, MathF.Sin(from) * radius, MathF.Cos(to) * radius, MathF.Sin(to) * radius, line);
        }
    }

    static void Scales(SKCanvas at, SKPaint line)
    {
        const float width = Size / 6f;
        // An arc from 0 over 180 degrees is the lower half of a circle, as y grows downwards. Odd
        // rows shift by half a width, and column -1 fills the gap this leaves on the left.
        for (var row = 0; row < 9; row++)
        for (var i = -1; i < 7; i++)
            at.DrawArc(new SKRect(0, 0, width, width), 0, 180, i * width + row % 2 * width / 2, row * width * 0.7f - width / 2, line);
    }

    static void DrawArc(this SKCanvas canvas, SKRect oval, float from, float sweep, float x, float y, SKPaint line)
    {
        oval.Offset(x, y);
        canvas.DrawArc(oval, from, sweep, false, line);
    }

    [GeneratedRegex("d=\"([^\"]+)\"")]
    private static partial Regex PathData();

    /// <summary>
    /// The look-behind spares a capital at the start: FleurDeLys becomes fleur-de-lys. A digit gets
    /// a dash wherever it stands.
    /// </summary>
    [GeneratedRegex("(?<=.)[A-Z]|[0-9]")]
    private static partial Regex Words();
}
