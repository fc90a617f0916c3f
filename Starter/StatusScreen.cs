using System.Numerics;

namespace Harrowdeep.Starter;

/// What the player sees while the game starts: one text and a bar. It goes with the starter's scene.
public sealed class StatusScreen
{
    readonly Label status;
    readonly Rect bar;

    public StatusScreen()
    {
        var camera = new SceneObject("StarterCamera").Add<Camera>();
        (camera.Background, camera.BackgroundColour, camera.HasFinish) = (Background.Colour, new Colour(0.04f, 0.09f, 0.14f), false);
        var canvas = Canvas.Make("StarterCanvas", 0).Object;
        // The camera's own colour passes through the tone curve; this one is exact.
        Image.Make("Ground", canvas, null, camera.BackgroundColour).Rect.Stretch();
        status = Label.Make(canvas, "", Font.Builtin, 40, new Colour(0.93f, 0.86f, 0.68f));
        status.Object.Name = "Status";
        status.Wraps = true;
        Span(status.Rect, new Vector2(0.1f, 0.45f), new Vector2(0.9f, 0.65f));
        var back = Image.Make("BarBack", canvas, null, new Colour(0, 0, 0, 0.5f));
        Span(back.Rect, new Vector2(0.25f, 0.38f), new Vector2(0.75f, 0.41f));
        bar = Image.Make("Bar", back.Object, null, new Colour(0.85f, 0.65f, 0.25f)).Rect;
        Span(bar, Vector2.Zero, new Vector2(0, 1));
    }

    public void Show(string text, float fraction)
    {
        status.Text = text;
        bar.AnchorMax = new Vector2(Math.Clamp(fraction, 0, 1), 1);
    }

    static void Span(Rect rect, Vector2 from, Vector2 to)
    {
        rect.Stretch();
        (rect.AnchorMin, rect.AnchorMax) = (from, to);
    }
}
