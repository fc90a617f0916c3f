using Harrowdeep.Combat;

namespace Harrowdeep.UI.Hud;

/// What the captain reads and orders at the bottom of the screen.
public sealed partial class ActionBarHud : Component
{
    public static ActionBarHud Create(SceneObject canvasRoot) =>
        Rect.Make("ActionBar", canvasRoot).Stretch().Object.Add<ActionBarHud>();

    protected override void OnCreate()
    {
        BuildToasts();
        ShipLoadout.LocalNotice += OnNotice;
    }

    protected override void OnDestroy() => ShipLoadout.LocalNotice -= OnNotice;

    protected override void OnUpdate()
    {
        HandleKeys();
        UpdateToasts(Clock.UnscaledDelta);
    }
}
