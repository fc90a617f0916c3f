namespace Harrowdeep.UI;

/// The dark card over the whole screen while a client is on the way to a sea server.
sealed class CrossingCard
{
    static readonly Colour gold = new(1, 0.86f, 0.5f),
        night = new(0.01f, 0.05f, 0.07f),
        mist = new(0.66f, 0.76f, 0.76f);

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

    /// Where the way leads.
    public void Name(string goal)
    {
        Write("Sailing on to", 34, new(0, 60), mist);
        var name = Write(goal, 84, new(0, -20));
        name.Outline = new Outline(new Colour(0.13f, 0.086f, 0.04f, 0.9f), 2);
        name.SmallestSize = 30; // operators name their realms as they like
    }

    /// For who doesn't want to wait any longer.
    public void OfferLogin(Action pressed)
    {
        var back = Image.Make("ReturnToLogin", Canvas.Object, null, Colour.White, new Vector2(320, 56), new Vector2(0, -190));
        UiStyle.Button(back, UiStyle.Kind.Danger, 12);
        back.Object.Add<Button>().Clicked += pressed;
        LoginChrome.MakeText(back.Object, "Return to login", LoginChrome.Heading, 22, gold, Vector2.Zero);
    }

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
