using Harrowdeep.Tools;
using Harrowdeep.World;

namespace Harrowdeep.UI.Login;

/// What a player sees first: the title over a living sea.
public sealed class FrontEndScene : Component
{
    static readonly Vector3 lookAt = new(4, 12, 8);

    Stage stage = null!;

    protected override void OnStart()
    {
        stage = new Stage();
        stage.AddMirror();
        stage.Shine(new(-0.62f, 0.42f, -0.62f));
        stage.Islands();
        stage.Ship("frigate", Vector3.Zero, 64, 7);
        stage.Ship("sloop", new Vector3(70, 0, 84), 52, 8);

        var canvas = Canvas.Make("FrontEndCanvas", 10);
        canvas.Object.Add<UiScaleExempt>();
        var title = ZoneBanner.MakeText(canvas.Object, "Saltgrave", LoginChrome.Heading, 150, new Colour(1, 0.86f, 0.5f), new Vector2(0, 330));
        title.Outline = new Outline(new Colour(0.13f, 0.086f, 0.04f, 0.95f), 4);
        title.Shadow = new DropShadow(Colour.Black.Faded(0.6f), new Vector2(0, -8), 10);
        Object.Add<Audio.SeaAmbience>();
    }

    /// The view drifts, as from another deck.
    protected override void OnUpdate()
    {
        var t = (float)(Clock.Time % 4000);
        stage.Look(lookAt + new Vector3(0, MathF.Sin(t * 0.31f) * 0.8f, 0), -28 + MathF.Sin(t * 0.07f) * 7, 11 + MathF.Sin(t * 0.23f), 92, 42);
    }
}
