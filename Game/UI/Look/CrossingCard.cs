namespace Harrowdeep.UI;

/// The dark card over the whole screen while a client is between two sea servers. It outlives the scenes.
sealed class CrossingCard
{
    static readonly Colour gold = new(1, 0.86f, 0.5f),
        night = new(0.01f, 0.05f, 0.07f);

    readonly CanvasGroup group;

    public CrossingCard(SceneObject owner, string name, int order, Colour? colour = null)
    {
        Canvas = Canvas.Make(name, order, owner);
        group = Canvas.Object.Add<CanvasGroup>();
        group.Alpha = 0;
        var back = Image.Make("Bg", Canvas.Object, null, colour ?? night, Vector2.Zero);
        back.Rect.Stretch();
        back.IsTarget = true;
    }

    public Canvas Canvas { get; }

    public Label Write(string text, float size, Vector2 at, Colour? colour = null) =>
        LoginChrome.MakeText(Canvas.Object, text, LoginChrome.Heading, size, colour ?? gold, at);

    public Wait Fade(float to, float seconds)
    {
        var from = group.Alpha;
        var began = Clock.Unscaled;
        return Wait.Until(() =>
        {
            var t = Math.Clamp((Clock.Unscaled - began) / seconds, 0, 1);
            group.Alpha = from + (to - from) * (float)t;
            return t >= 1;
        });
    }
}
