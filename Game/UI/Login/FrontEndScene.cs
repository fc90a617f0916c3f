/*
 * Sets up a stage with mirror, light, islands and two ships once in OnStart, then moves only the
 * view, which OnUpdate aims anew on each frame.
 */
using Harrowdeep.Tools;

namespace Harrowdeep.UI.Login;

/// The living sea behind the login screen.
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
        Object.Add<Audio.SeaAmbience>();
    }

    /// The view drifts, as from another deck.
    protected override void OnUpdate()
    {
        // The remainder is taken before the cast to float, so the sines below keep their precision
        // however long the clock has run.
        var t = (float)(Clock.Time % 4000);
        stage.Look(lookAt + new Vector3(0, MathF.Sin(t * 0.31f) * 0.8f, 0), -28 + MathF.Sin(t * 0.07f) * 7, 11 + MathF.Sin(t * 0.23f), 92, 42);
    }
}
