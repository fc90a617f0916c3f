using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI;

/// Keeps a canvas of the sea HUD at 1920 by 1080 units or more. In small windows it rather gives way than becomes too small to read;
/// two thumbs need 1600 by 900 units, however large the player wants the interface.
public sealed class HudCanvas : Component
{
    const float Readable = 0.8f; // pixels a unit

    static readonly Vector2 usual = new(1920, 1080),
        narrow = new(1600, 900);

    Canvas canvas = null!;
    (int, int, float) seen;

    /// The screen's size in units of the HUD.
    public static Vector2 Whole => new Vector2(Screen.Width, Screen.Height) / PixelsPerUnit;

    public static Canvas Make(string name, int order, SceneObject? owner = null)
    {
        var made = Canvas.Make(name, order, owner);
        made.FollowsInterfaceScale = false;
        made.Object.Add<HudCanvas>();
        return made;
    }

    protected override void OnCreate()
    {
        canvas = Get<Canvas>()!;
        Fit();
    }

    protected override void OnUpdate() => Fit();

    void Fit()
    {
        var now = (Screen.Width, Screen.Height, GameSettings.UiScale);
        if (now == seen)
            return;
        seen = now;
        canvas.ScaleFactor = PixelsPerUnit;
    }

    public static float PixelsPerUnit
    {
        get
        {
            var wanted = Math.Max(Share(usual) * GameSettings.UiScale, Math.Min(Readable, Share(narrow)));
            return MobileControls.Active ? Math.Min(wanted, Share(narrow)) : wanted;
        }
    }

    static float Share(Vector2 units) => MathF.Min(Screen.Width / units.X, Screen.Height / units.Y);
}
