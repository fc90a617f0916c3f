/*
 * Puts a button on the HUD that toggles the admin's window, and twice a second decides anew
 * whether it shows and where. `Create` gives null when headless or with touch controls, so callers
 * must allow for that. The button starts hidden until the first update has looked.
 */
using Harrowdeep.UI.Ledger;

namespace Harrowdeep.UI.Admin;

/// Opens the admin's window, for admins alone. With the touch layout it is a tile of the menu instead.
public sealed class AdminButton : Component
{
    const float FromRight = 420,
        Top = 68;
    const double LookEvery = 0.5;

    static readonly Vector2 size = new(150, 40);

    Rect button = null!;
    double lookAt;

    public static AdminButton? Create() =>
        App.Headless || MobileControls.Active ? null : HudCanvas.Make("AdminButton", Layers.Hud).Object.Add<AdminButton>();

    protected override void OnCreate()
    {
        button = UiKit.Button(Object, "Btn_Admin", "Admin", UiStyle.Kind.Normal, size, AdminPanel.Toggle, 20).Rect;
        UiStyle.Button(button.Object.Get<Image>(), UiStyle.Kind.Normal, HudPlate.Radius);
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

    /// Between compass and chart; on the compass's other side where the screen is too narrow.
    void Place()
    {
        var whole = HudCanvas.Whole;
        foreach (var home in (ReadOnlySpan<float>)[whole.X - FromRight, whole.X / 4])
        {
            var (left, right) = HudRoom.Across(HudPart.Admin, home, whole.Y - Top - size.Y, whole.Y - Top);
            // A narrower gap must be passed over before the clamp below, which throws when its
            // lower bound exceeds its upper. If neither home has room, the button keeps its last
            // position.
            if (right - left < size.X)
                continue;
            var x = home < whole.X / 2 ? right - size.X / 2 - 8 : Math.Clamp(home, left + size.X / 2, right - size.X / 2);
            // Pinned to the top right corner, so both offsets are negative: x 1500 on a width of
            // 1920 gives -420.
            button.Position = new(x - whole.X, -Top - size.Y / 2);
            return;
        }
    }
}
