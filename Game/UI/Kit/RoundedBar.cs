namespace Harrowdeep.UI;

/// Round corners for panels and fill bars.
public static class RoundedBar
{
    /// As round as the image allows.
    public const float Pill = 999;

    public static Image? Apply(Image? image, float radius)
    {
        if (!image || App.Headless) return null;
        image.Radius = radius;
        return image;
    }

    public static Sprite? Frame => HudArt.Load("UI/T_BarFrameRound");

    public static void ApplyFrame(Image? image, float height)
    {
        if (!image || height <= 0 || Frame.OrNull() is not { } frame) return;
        (image.Sprite, image.Style, image.BorderFactor) = (frame, ImageStyle.Sliced, frame.Height / height);
    }
}
