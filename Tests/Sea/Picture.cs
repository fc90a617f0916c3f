namespace Harrowdeep.Tests.Sea;

/// What can be told of a screenshot without eyes.
static class Picture
{
    const int Shades = 6; // a channel's neighbours that count as the same colour
    const double MostOfOne = 0.9;

    /// The window stayed black, or showed nothing but its background.
    public static bool IsNearlyOneColour(string file) => ShareOfCommonest(Texture.FromPng("picture", File.ReadAllBytes(file))) > MostOfOne;

    public static double ShareOfCommonest(Texture picture)
    {
        var counts = new Dictionary<int, int>();
        var pixels = picture.Pixels;
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var colour = (pixels[i] / Shades << 16) + (pixels[i + 1] / Shades << 8) + pixels[i + 2] / Shades;
            counts[colour] = counts.GetValueOrDefault(colour) + 1;
        }
        return counts.Values.Max() / (pixels.Length / 4.0);
    }
}
