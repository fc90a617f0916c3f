using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI;

/// Fits a canvas of the sea HUD to the screen: 1920 by 1080 units, fewer where the player wants the interface larger.
/// Two thumbs need 1600 by 900 units, however large he wants it.
public sealed class HudCanvas : Component
{
    const float Readable = 0.8f; // pixels a unit, on a display that isn't scaled

    static readonly Vector2 usual = new(1920, 1080),
        narrow = new(1600, 900);

    Canvas canvas = null!;
    (int, int, float) seen;

    /// One of them has got more units, or fewer.
    public static event Action? Fitted;

    /// On phones, and where a tester asks for it.
    public static bool IsForThumbs { get; } = GameSettings.Phone || CommandLine.HasExact("--mobile");

    /// The interface scale for who has chosen none: in small windows things rather need more room than become too small to read.
    public static float UsualScale
    {
        get
        {
            if (IsForThumbs)
                return 1.25f;
            var legible = Math.Min(Readable * Window.DisplayScale, Share(narrow)) / Share(usual);
            return Math.Max(1, MathF.Round(20 * legible) / 20);
        }
    }

    /// The screen's size in units of the HUD.
    public static Vector2 Whole => new Vector2(Screen.Width, Screen.Height) / PixelsPerUnit;

    public static Canvas Make(string name, int order, SceneObject? owner = null)
    {
        var made = Canvas.Make(name, order, owner);
        made.FollowsInterfaceScale = false;
        made.Object.Add<HudCanvas>();
        return made;
    }

    protected override void OnCreate() => canvas = Get<Canvas>()!;

    /// A window that opens measures the canvas at once.
    protected override void OnEnable() => Fit();

    protected override void OnUpdate() => Fit();

    void Fit()
    {
        var now = (Screen.Width, Screen.Height, GameSettings.UiScale);
        if (now == seen)
            return;
        seen = now;
        canvas.ScaleFactor = PixelsPerUnit;
        Guard.Raise(Fitted);
    }

    public static float PixelsPerUnit
    {
        get
        {
            var wanted = Share(usual) * GameSettings.UiScale;
            return IsForThumbs ? Math.Min(Math.Max(wanted, Readable), Share(narrow)) : wanted;
        }
    }

    static float Share(Vector2 units) => MathF.Min(Screen.Width / units.X, Screen.Height / units.Y);
}
