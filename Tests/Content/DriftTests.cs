/*
 * Searches the shader sources for speeds multiplied by time and requires each to cover a whole
 * number of units in 10,000 s. Drift collects the speeds, while Swing finds sines and cosines fed
 * with time directly, which fail at once. The shaders are read from the Content folder, four
 * levels above the test binaries.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Harrowdeep.Tests.Content;

/// The shaders' time begins anew every 10,000 s; nobody may notice.
public partial class DriftTests
{
    static readonly string content = Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "..", "Content");

    /// "t * 0.011", "view.eye.w * vec2(0.0021, 0.0008)"
    [GeneratedRegex(@"(?<![\w.])(t|view\.eye\.w) \* (vec2\()?(?<pace>[\d.]+)(, (?<pace>[\d.]+)\))?")]
    private static partial Regex Drift { get; }

    [GeneratedRegex(@"(sin|cos)\([^;()]*(?<![\w.])(t|view\.eye\.w) \*")]
    private static partial Regex Swing { get; }

    [Fact]
    public void Everything_that_drifts_over_the_water_meets_itself_when_time_begins_anew()
    {
        var paces = new List<float>();
        foreach (var file in Directory.GetFiles(Path.Combine(content, "Shaders"), "*.glsl"))
        {
            var text = File.ReadAllText(file);
            Assert.False(Swing.IsMatch(text), $"{Path.GetFileName(file)}: {Swing.Match(text).Value} must ask swing() for its angle");
            // A vec2 fills the group twice, so its captures are read and not just its last value.
            foreach (Match drift in Drift.Matches(text))
            foreach (Capture pace in drift.Groups["pace"].Captures)
                paces.Add(float.Parse(pace.Value, CultureInfo.InvariantCulture));
        }
        // Without this, patterns that match nothing would let the next check pass on an empty
        // list.
        Assert.True(paces.Count > 30);
        // 0.0021 gives 21 and passes; 0.00215 gives 21.5 and fails.
        Assert.All(paces, static pace => Assert.Equal(MathF.Round(pace * 10_000), pace * 10_000, 0.01f));
    }
}
