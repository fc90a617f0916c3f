/*
 * Builds the command panel at the bottom of the screen and drives what stands on it. OnCreate
 * makes the parts, rearranges them for touch and subscribes to notices and key changes; OnUpdate
 * then looks up the captain's ship and lets the parts refresh themselves from the shared fields. A
 * missing ship leaves loadout, battery, targeting, hull and motor null, which the parts must
 * expect.
 */
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// What the captain reads and orders at the bottom of the screen.
[Order(529)]
public sealed partial class ActionBarHud : Component
{
    const float RowW = 616,
        PanelW = 740,
        PanelH = 212,
        ActionY = 45,
        ItemY = 109;

    Rect root = null!,
        panel = null!;
    ShipLoadout? loadout;
    ShipCannonBattery? battery;
    ShipTargeting? targeting;
    ShipHullHealth? hull;
    ShipMotor? motor;

    public static ActionBarHud Create(SceneObject canvasRoot) => Rect.Make("ActionBar", canvasRoot).Stretch().Object.Add<ActionBarHud>();

    protected override void OnCreate()
    {
        root = Object.Rect!;
        BuildBuffTray();
        BuildToasts();
        var plate = Image.Make("CommandPanel", Object, null, Colour.Clear, new(PanelW, PanelH));
        // Unseen, it still keeps presses from the sea.
        plate.IsTarget = true;
        panel = plate.Rect;
        (panel.Anchor, panel.Pivot, panel.Position) = (new(0.5f, 0), new(0.5f, 0), new(0, 4));
        HudRoom.Take(HudPart.Orders, panel);
        BuildCommands(Strip("ActionRow", ActionY));
        BuildItems(Strip("ItemRow", ItemY));
        BuildBars();
        BuildTooltip();
        // Needs the slots, items and bars built above, since it moves them instead of making its
        // own.
        if (MobileControls.Active)
            LayForTouch();
        ShipLoadout.LocalNotice += OnNotice;
        KeyBindings.Changed += ShowKeys;
        ShowKeys();
    }

    /// In the middle, or where two thumbs leave it room.
    static float PanelX => HudRoom.Middle(HudPart.Orders, PanelW, 0, PanelH).X;

    SceneObject Strip(string name, float y) => Rect.Make(name, panel.Object, new(RowW, HudSlot.Size)).Pin(0.5f, 0, new(0, y)).Object;

    protected override void OnDestroy()
    {
        // Both events are static and would go on calling a destroyed bar.
        ShipLoadout.LocalNotice -= OnNotice;
        KeyBindings.Changed -= ShowKeys;
        // Also resets the static MenuOpen, which would otherwise outlive this bar.
        CloseMenu();
    }

    protected override void OnUpdate()
    {
        // Comes first, so that keys, rows and notices work with the ship of this frame.
        FindShip();
        HandleKeys();
        UpdateCommands();
        UpdateItems();
        UpdateBars(Clock.UnscaledDelta);
        UpdateRows();
        UpdateTooltip();
        UpdateBuffTray();
        UpdateToasts(Clock.UnscaledDelta);
    }

    /// The ship that the captain has now.
    void FindShip()
    {
        var ship = MapRuntime.LocalShip().OrNull();
        loadout = (ship?.Get<ShipLoadout>()).OrNull();
        battery = (ship?.Get<ShipCannonBattery>()).OrNull();
        targeting = (ship?.Get<ShipTargeting>()).OrNull();
        hull = (ship?.Get<ShipHullHealth>()).OrNull();
        motor = (ship?.Get<ShipMotor>()).OrNull();
        shipName = PlayerShipChoice.ShownName;
        // The item bar is loaded again when the chosen ship is no longer the one in itemsOf.
        if (PlayerShipChoice.ShipName != itemsOf)
            LoadItems();
    }
}
