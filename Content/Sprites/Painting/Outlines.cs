/*
 * Looks up icon outlines in an installed package and turns them into paths. Get joins all path
 * data of an icon into one new path. Parts splits that path into loops, sorts out which are pieces
 * and which are holes, and caches the result by name. The icon file is read once, on first use.
 */
using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Harrowdeep.Content;

/// The icon outlines of the npm package, by name, 512 units wide and high.
static partial class Outlines
{
    public const string Package = "@iconify-json/game-icons";

    static readonly Lazy<JsonElement> all = new(() =>
        JsonDocument.Parse(File.ReadAllText(Path.Combine(Repository.Package(Package), "icons.json"))).RootElement.GetProperty("icons")
    );
    /// <summary>
    /// Callers of Parts share these arrays and paths, so they must not change or dispose them.
    /// </summary>
    static readonly ConcurrentDictionary<string, SKPath[]> parts = [];

    public static SKPath Get(string name) => Shapes.Svg(string.Join(' ', Paths(name)));

    /// The separate pieces of an outline, each with its holes, from the largest to the smallest.
    public static SKPath[] Parts(string name) => parts.GetOrAdd(name, Split);

    static IEnumerable<string> Paths(string name)
    {
        if (!all.Value.TryGetProperty(name, out var icon))
            throw new ArgumentException($"No outline is called {name}");
        return PathData().Matches(icon.GetProperty("body").GetString()!).Select(m => m.Groups[1].Value);
    }

    static SKPath[] Split(string name)
    {
        using var whole = Get(name);
        var loops = whole
            .ToSvgPathData()
            .Split('M', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .Select(loop => "M" + loop)
            .Select(text => (Text: text, Path: Shapes.Svg(text)))
            .Where(l => Size(l.Path) > 1)
            .OrderByDescending(l => Size(l.Path))
            .ToArray();
        var pieces = new List<(string Text, SKPath Edge)>();
        foreach (var (text, path) in loops)
        {
            var start = path.GetPoint(0);
            // Counts the larger loops around this one. In a ring with a dot inside, the depths are
            // 0, 1 and 2: piece, hole, piece.
            var depth = loops.Count(other => other.Path != path && Size(other.Path) > Size(path) && other.Path.Contains(start.X, start.Y));
            // Larger loops come first, so the last match is the innermost piece found so far, and
            // the hole belongs to it.
            var home = pieces.FindLastIndex(p => p.Edge.Contains(start.X, start.Y));
            if (depth % 2 == 0 || home < 0)
                pieces.Add((text, path));
            else
                pieces[home] = (pieces[home].Text + text, pieces[home].Edge);
        }
        return pieces
            .Select(p => Shapes.Svg(p.Text))
            .Select(p =>
            {
                // Even-odd filling leaves the appended loops open whichever way they were drawn.
                p.FillType = SKPathFillType.EvenOdd;
                return p;
            })
            .ToArray();
    }

    static float Size(SKPath path) => path.Bounds.Width * path.Bounds.Height;

    [GeneratedRegex("\\bd=\"([^\"]+)\"")]
    private static partial Regex PathData();
}
