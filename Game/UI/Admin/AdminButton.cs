using Harrowdeep.UI.Ledger;

namespace Harrowdeep.UI.Admin;

/// Opens the admin's window, for admins alone. With the touch layout it is a tile of the menu instead.
public sealed class AdminButton : Component
{
    const float FromRight = 420;
    const double LookEvery = 0.5;

    static readonly Vector2 size = new(170, 46);

    /// Below the screen's upper edge: beside the compass, or under it where the screen is narrow.
    static readonly float[] heights = [66, 118];

    Rect button = null!;
    double lookAt;

    public static AdminButton? Create() =>
        App.Headless || MobileControls.Active ? null : HudCanvas.Make("AdminButton", Layers.Hud).Object.Add<AdminButton>();

    protected override void OnCreate()
    {
        button = UiKit.Button(Object, "Btn_Admin", "Admin", UiStyle.Kind.Normal, size, AdminPanel.Toggle, 20).Rect;
        button.Pin(1, 1, default);
        button.Object.Active = false;
        HudRoom.Take(HudPart.Admin, button);
    }

    protected override void OnUpdate()
    {
        if (Clock.Unscaled < lookAt)
            return;
        lookAt = Clock.Unscaled + LookEvery;
        var isThere = AdminPanel.MayShow && CaptainsLedgerWindow.Instance is not { IsOpen: true };
        button.Object.Active = isThere;
        if (isThere)
            Place();
    }

    void Place()
    {
        var whole = HudCanvas.Whole;
        var home = whole.X - FromRight;
        foreach (var below in heights)
        {
            var top = whole.Y - below;
            var (left, right) = HudRoom.Across(HudPart.Admin, home, top - size.Y, top);
            if (right - left < size.X)
                continue;
            var x = Math.Clamp(home, left + size.X / 2, right - size.X / 2);
            button.Position = new(x - whole.X, -below - size.Y / 2);
            return;
        }
    }
}
