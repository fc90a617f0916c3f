namespace Harrowdeep.UI;

/// Round corners for panels and fill bars.
public static class RoundedBar
{
    /// As round as the image allows.
    public const float Pill = 999;

    public static Image? Apply(Image? image, float radius)
    {
        if (!image || App.Headless)
            return null;
        image.Radius = radius;
        return image;
    }
}
