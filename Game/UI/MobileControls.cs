/*
 * Builds the stick and the round buttons once below the HUD root, and only where the HUD is meant
 * for thumbs. Pointer events on the stick merely store an offset and move the knob; OnUpdate turns
 * a held offset into sailing orders at a fixed pace. Taps on the buttons act at once on the local
 * ship, the chat or the menus. Each frame OnUpdate also brings the buttons' look in line with the
 * ship's battery and with the windows that are open.
 */
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Harbour;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Quests;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI;

/// The touch layout: a stick for the left thumb, round buttons for both.
public sealed class MobileControls : Component
{
    /// <summary>
    /// DeadZone is a share of StickRadius, and KeepWithin a share of the range of guns or repair,
    /// so that a followed ship stays well in reach.
    /// </summary>
    const float StickRadius = 110,
        DeadZone = 0.18f,
        SailAhead = 60,
        KeepWithin = 0.85f;
    const double OrderEvery = 0.2;

    public static readonly Vector2 AttackCentre = new(-140, 158);

    static readonly Colour unready = new(0.45f, 0.45f, 0.5f),
        fireGlow = new(1, 0.45f, 0.2f),
        captionInk = new(1, 0.92f, 0.7f);
    static readonly Colour unloaded = Colour.Hex(0x060c18, 0.66f);

    Rect stickBase = null!,
        knob = null!;
    Image attack = null!,
        attackGlow = null!,
        reloading = null!;
    SceneObject talk = null!,
        chat = null!,
        menu = null!;
    CountBadge unread = null!;
    CanvasGroup[] thumbs = [];
    Vector2 stick;
    bool isHeld;
    double nextOrder;

    public static bool Active => HudCanvas.IsForThumbs;

    public static Sprite? Art(string name) => HudArt.Get("Mobile/" + name);

    public static MobileControls? Create(SceneObject hudRoot) =>
        Active ? Rect.Make("MobileControls", hudRoot).Stretch().Object.Add<MobileControls>() : null;

    /// Under a round button, or on its rim.
    public static Label Caption(SceneObject parent, string text, float size, float scale = 1, bool onRim = false, float width = 160)
    {
        // The smaller the parent is scaled, the larger the letters: 17 at scale 1, 34 at 0.5 and
        // below, and never under 10.
        var letters = Math.Max(10, MathF.Round(17 / Math.Max(scale, 0.5f)));
        var label = Label.Make(
            parent,
            text,
            LoginChrome.Heading,
            letters,
            captionInk,
            TextPlace.Middle,
            new(width / scale, letters + 6),
            new(0, -size / 2 + (onRim ? 0.45f * letters : -4))
        );
        (label.Outline, label.SmallestSize) = (new Outline(Colour.Black.Faded(0.9f), 1.4f), 8);
        return label;
    }

    protected override void OnCreate()
    {
        var back = Image.Make("StickBase", Object, Art("ui_joystick_base"), Colour.White.Faded(0.85f), new(260));
        back.IsTarget = true;
        stickBase = back.Rect.Pin(0, 0, new(200, 190));
        HudRoom.Take(HudPart.Thumbs, stickBase);
        knob = Image.Make("Knob", back.Object, Art("ui_joystick_knob"), Colour.White, new(120)).Rect;
        back.Object.Add<StickArea>().Owner = this;
        attack = Round("Attack", 200, 1, AttackCentre, "ui_cannon_icon", 0.66f, "", Attack);
        // Round gives the glow this name; both have to change together.
        attackGlow = attack.Object.FindBelow("On")!.Get<Image>()!;
        reloading = Image.Make("Reloading", attack.Object, null, unloaded, new(164));
        (reloading.Fill, reloading.Amount, reloading.Radius) = (ImageFill.CounterClockwise, 0, RoundedBar.Pill);
        var talks = Round("Talk", 96, 0, new(270, 395), "ui_talk_icon", 0.62f, "Talk", KeyBindings.TapTalk);
        Place(talks, "Talk", 110);
        talk = talks.Object;
        // Placed from the attack button's centre, here at (-290, 66), so that it moves along when
        // AttackCentre changes.
        Place(
            Round("Target", 84, 1, AttackCentre + new Vector2(-150, -92), "ui_target_icon", 0.62f, "Target", static () =>
                Part<ShipTargeting>()?.CycleHostile()
            ),
            "Target",
            100
        );
        Place(Round("Stop", 96, 0, new(140, 395), "ui_stop_icon", 0.62f, "Stop", Stop), "Stop", 110);
        var speaks = Round("Chat", 96, 0, new(400, 395), "ui_chat_icon", 0.62f, "Chat", static () =>
            ChatHud.Instance.OrNull()?.ToggleCollapsed()
        );
        var opens = Round("Menu", 96, 0, new(530, 395), "ui_menu_icon", 0.62f, "Menu", static () => TouchMenu.Instance.OrNull()?.Toggle());
        Place(speaks, "Chat button", 110);
        Place(opens, "Menu button", 110);
        (chat, menu, unread) = (speaks.Object, opens.Object, new CountBadge(speaks.Object, 36, 20, new(-10, -10)));
        HudLayout.Register("m_stick", "Joystick", stickBase, new(260));
        // The action bar's cluster has to stand below the HUD root before this runs, or the search
        // finds nothing and the creation fails.
        thumbs = [Object.Add<CanvasGroup>(), Object.Parent!.FindBelow(ActionBarHud.Cluster)!.Add<CanvasGroup>()];
    }

    /// <summary>
    /// The key comes from the object's name: "Talk" is registered as "m_talk", so renaming a button
    /// changes its key.
    /// </summary>
    static void Place(Image button, string label, float size) =>
        HudLayout.Register("m_" + button.Name.ToLowerInvariant(), label, button.Rect, new(size));

    /// <summary>
    /// A side of 0 pins the button to the left edge and 1 to the right, where x has to be negative
    /// to stay on the screen. The icon takes the given share of the size: 0.62 of 96 is about 60
    /// units. An empty caption makes no label.
    /// </summary>
    Image Round(string name, float size, float side, Vector2 at, string icon, float share, string caption, Action tapped)
    {
        var button = Image.Make(name, Object, Art("ui_round_slot"), Colour.White, new(size));
        (button.IsTarget, button.KeepsAspect) = (true, true);
        button.Rect.Pin(side, 0, at);
        HudRoom.Take(HudPart.Thumbs, button.Rect);
        var glow = Image.Make("On", button.Object, HudArt.Legacy("Login/T_LoginGlow"), fireGlow with { A = 0 }, new(1.6f * size));
        glow.Rect.SendToBack();
        Image.Make("Icon", button.Object, Art(icon), Colour.White, new(share * size)).KeepsAspect = true;
        if (caption.Length > 0)
            Caption(button.Object, caption, size);
        var press = button.Object.Add<Button>();
        press.Tints = Tints.Default with { Pressed = new(0.75f, 0.7f, 0.6f), Seconds = 0.05f };
        // The sound follows each tap, even one that found nothing to do.
        press.Clicked += () =>
        {
            tapped();
            CombatAudio.Ensure().PlayImpact(2.6f, 0.08f);
        };
        return button;
    }

    /// <summary>
    /// Looked up anew at each use, as the local ship can be missing or replaced. OrNull turns a
    /// dead object into a real null, which the patterns and "?." of the callers rely on.
    /// </summary>
    static T? Part<T>()
        where T : Component => (MapRuntime.LocalShip().OrNull()?.Get<T>()).OrNull();

    protected override void OnUpdate()
    {
        // The open book would leave halves of them.
        foreach (var group in thumbs)
            group.Alpha = CaptainsLedgerWindow.Instance is { IsOpen: true } ? 0 : 1;
        var battery = Part<ShipCannonBattery>();
        attack.Colour = battery is { TargetInReach: true } ? Colour.White : unready;
        // The share of the reload still to come: 3 of 12 seconds left cover a quarter of the
        // button. The floor of 0.01 keeps a cooldown of zero from dividing by zero.
        reloading.Amount = battery ? Math.Clamp(battery.CooldownRemaining / Math.Max(battery.CooldownSeconds, 0.01f), 0, 1) : 0;
        // While the guns fire by themselves the glow swings between 0.3 and 0.8, about once a
        // second.
        attackGlow.Alpha = battery is { AutoAttack: true } ? 0.55f + 0.25f * (float)Math.Sin(6 * Clock.Unscaled) : 0;
        // Their place is taken by the open menu of the orders.
        chat.Active = menu.Active = !ActionBarHud.MenuOpen;
        talk.Active = (TavernUi.TalkHere || QuestMarkers.TalkHere) && !ActionBarHud.MenuOpen;
        unread.Show(ChatHud.BadgeCount);
        // The thumb has to be at least 19.8 units out. A stick held still goes on giving orders,
        // so the course keeps up with a turning camera.
        if (isHeld && Clock.Unscaled >= nextOrder && stick.Length() >= DeadZone * StickRadius)
            Steer();
    }

    /// Letting go doesn't stop the ship: she sails on to where she was last sent.
    void Steer()
    {
        if (Part<ShipMotor>() is not { } motor)
            return;
        // Set before the camera is looked for, so a try without one waits its 0.2 seconds too.
        // Without a ship no wait begins.
        nextOrder = Clock.Unscaled + OrderEvery;
        if (!Camera.Main)
            return;
        var (ahead, right) = (ShipBuoyancy.Flat(Camera.Main.Object.Forward), ShipBuoyancy.Flat(Camera.Main.Object.Right));
        // The stick is read as the camera sees the sea: up is where it looks, right is its right.
        motor.SailTo(motor.Position + SailAhead * ShipBuoyancy.Flat(right * stick.X + ahead * stick.Y));
    }

    internal void StickDrag(PointerEvent e)
    {
        isHeld = true;
        stick = stickBase.FromScreen(e.Position);
        // A pull beyond the rim keeps its direction and is cut to the radius: (165, 0) becomes
        // (110, 0). The length can't be zero in here.
        if (stick.Length() > StickRadius)
            stick *= StickRadius / stick.Length();
        knob.Position = stick;
    }

    internal void StickUp()
    {
        isHeld = false;
        stick = knob.Position = default;
    }

    /// The next foe if none is chosen; a second tap on the same one ends the attack.
    void Attack()
    {
        if (
            Part<ShipCannonBattery>() is not { } battery
            || Part<ShipTargeting>() is not { } targeting
            || Part<ShipMotor>() is not { } motor
        )
            return;
        // Repair comes first when no foe is chosen but a friend is. The first tap starts it and
        // follows the friend if she is out of reach; the next one ceases it.
        if (!targeting.Current && battery.RepairTarget.OrNull() is { } friend)
        {
            if (battery.AutoRepair)
            {
                battery.CeaseFire();
                return;
            }
            battery.AutoRepair = true;
            if (!battery.RepairInReach)
                motor.Follow(friend.Get<NetObject>(), KeepWithin * battery.RepairRange);
            battery.FireRepair();
            return;
        }
        // With neither a friend nor a foe chosen, the tap picks a foe itself, and does nothing if
        // there is none.
        if (!targeting.Current && !targeting.CycleHostile())
            return;
        // Turns the attack on if it was off, and keeps it on if another ship than the one under
        // fire is selected. With the same ship or none selected it goes off.
        battery.AutoAttack = !battery.AutoAttack || targeting.Selected && targeting.Selected != battery.AttackTarget;
        // Asked only after AutoAttack is set, since the switch may decide whether there is a
        // target.
        if (battery.AttackTarget.OrNull() is { } foe)
            motor.Follow(foe.Get<NetObject>(), KeepWithin * battery.RangeMeters);
        else
            battery.CeaseFire();
    }

    static void Stop()
    {
        Part<ShipMotor>()?.Stop();
        if (Part<ShipCannonBattery>() is { } battery)
            battery.AutoAttack = battery.AutoRepair = false;
    }

    /// Hands the thumb on the stick to the controls.
    sealed class StickArea : Component, IPointerDown, IPointerUp, IDrag
    {
        public MobileControls Owner = null!;

        public void OnPointerDown(PointerEvent e) => Owner.StickDrag(e);

        public void OnDrag(PointerEvent e) => Owner.StickDrag(e);

        public void OnPointerUp(PointerEvent e) => Owner.StickUp();
    }
}
