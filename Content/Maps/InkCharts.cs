using SkiaSharp;

namespace Harrowdeep.Content;

/// Every map as an engraver would put it on a sea chart: a coast, hills in shade, and lines that follow the shore. Ink alone: the game lays it on paper.
static class InkCharts
{
    const int Width = 372,
        Height = 232; // pixels for the 1200 m of a map each way: charts are wider than high
    const float Side = 1200;

    static readonly Colour ink = Colour.Hex(0x4a2c12);

    /// Pixels off the shore, and how strong the line is there.
    static readonly (float Off, float Strength)[] shoreLines = [(0, 0.95f), (4.5f, 0.42f), (9.5f, 0.28f), (15.5f, 0.17f)];

    [Step("ink charts", "Content/Maps")]
    static void Make(Output output) =>
        Parallel.ForEach(
            Directory.GetFiles(Repository.PathOf("Content/Maps"), "*.json").Where(static file => Path.GetFileName(file) != "catalog.json"),
            file =>
            {
                var recipe = Json.Read<MapRecipe>(File.ReadAllText(file))!;
                output.Add(recipe.contentKey + " ink", "texture", Draw(recipe.Land()));
            }
        );

    static byte[] Draw(Land land)
    {
        var heights = new float[Width * Height];
        for (var i = 0; i < heights.Length; i++)
            heights[i] = land.Height((i % Width + 0.5f) / Width * Side - Side / 2, Side / 2 - (i / Width + 0.5f) / Height * Side);
        var away = FromShore(heights);
        using var picture = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        for (var i = 0; i < heights.Length; i++)
            picture.SetPixel(i % Width, i / Width, ink.Sk(Strength(heights, away, i)));
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    static float Strength(float[] heights, float[] away, int i)
    {
        if (heights[i] > 0)
        {
            // Light comes from the upper left, as on every old chart.
            var (right, below) = (heights[Math.Min(i + 1, heights.Length - 1)], heights[Math.Min(i + Width, heights.Length - 1)]);
            return Math.Clamp(0.2f + 0.06f * (heights[i] - right + heights[i] - below), 0.1f, 0.62f);
        }
        var strongest = 0f;
        foreach (var (off, strength) in shoreLines)
        {
            var wavers = off * 0.12f * Grains.Smooth(i % Width * 0.07f + off, i / Width * 0.07f);
            strongest = Math.Max(strongest, strength * Math.Clamp(1.25f - MathF.Abs(away[i] - 0.8f - off - wavers), 0, 1));
        }
        return strongest;
    }

    /// Pixels from each place at sea to the nearest land, carried over the chart in two passes.
    static float[] FromShore(float[] heights)
    {
        var away = Array.ConvertAll(heights, static height => height > 0 ? 0 : 1e6f);
        for (var i = 0; i < away.Length; i++)
            Spread(away, i, -1);
        for (var i = away.Length - 1; i >= 0; i--)
            Spread(away, i, 1);
        return away;
    }

    static void Spread(float[] away, int at, int step)
    {
        var (x, y) = (at % Width, at / Width);
        foreach (var (dx, dy, cost) in ((int, int, float)[])[(step, 0, 1), (0, step, 1), (step, step, 1.4142f), (-step, step, 1.4142f)])
            if (x + dx is >= 0 and < Width && y + dy is >= 0 and < Height)
                away[at] = MathF.Min(away[at], away[at + dx + dy * Width] + cost);
    }
}
