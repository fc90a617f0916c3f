namespace Harrowdeep.Content;

/// The heights of a map's ground as a picture: the water's colours, foam and reefs follow from it.
static class SeaFloor
{
    /// Heights in metres, row by row from the south; the rim is deep, or a beach there would smear to the horizon.
    public static float[] Measure(Land land, float left, float low, float size, int pixels)
    {
        var heights = new float[pixels * pixels];
        Parallel.For(0, pixels, j =>
        {
            for (var i = 0; i < pixels; i++)
                heights[j * pixels + i] =
                    i == 0 || j == 0 || i == pixels - 1 || j == pixels - 1
                        ? Land.Deepest
                        : land.Height(left + (i + 0.5f) / pixels * size, low + (j + 0.5f) / pixels * size);
        });
        return heights;
    }
}
