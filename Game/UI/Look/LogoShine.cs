namespace Harrowdeep.UI;

/// A light that runs over the picture on its object now and then, and only where the picture is. It begins when it is enabled.
public sealed class LogoShine : Component
{
    const float Every = 6,
        Crossing = 1,
        FirstAfter = 0.5f; // seconds
    const float Width = 0.4f; // of the picture's

    static readonly Colour light = new(1.75f, 1.7f, 1.55f);

    /// The same picture, brighter, behind a window with soft edges that moves over it.
    Image picture = null!,
        copy = null!;
    Rect window = null!;
    double since;

    protected override void OnEnable() => since = Clock.Unscaled + FirstAfter - Every;

    protected override void OnStart()
    {
        picture = Object.Get<Image>()!;
        var size = picture.Rect.Extent;
        window = Rect.Make("Shine", Object, size with { X = size.X * Width });
        window.Object.Add<SoftClip>().Softness = new Vector2(size.X * Width / 2, 0);
        copy = Image.Make("Light", window.Object, picture.Sprite, light, size);
        copy.KeepsAspect = picture.KeepsAspect;
        window.Object.Active = false;
    }

    protected override void OnUpdate()
    {
        if (Clock.Unscaled - since >= Every)
            since += Every;
        var way = (float)(Clock.Unscaled - since) / Crossing;
        window.Object.Active = way is >= 0 and <= 1;
        if (!window.Object.Active)
            return;
        var farthest = picture.Rect.Extent.X * (1 + Width) / 2;
        window.Position = new Vector2(float.Lerp(-farthest, farthest, way), 0);
        copy.Rect.Position = -window.Position;
        copy.Alpha = picture.Alpha;
    }
}
