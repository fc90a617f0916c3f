/*
 * Gives the player a button to leave the sea and, some time after the ship has sunk, a window
 * offering a new start or leaving. OnCreate builds both on one canvas and leaves the window
 * hidden. OnUpdate looks at the local ship's hull every frame and decides from it which is shown,
 * while the presses only send requests to the server through the captain's profile or the hull.
 * The static calls go through the one instance and do nothing while there is none.
 */
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// The two ways off a bad moment at sea: leaving it, and after the ship has sunk a new start.
public sealed class SeaCommandPanel : Component
{
    /// <summary>
    /// The canvas changes between these two, so that it has an order of its own while the sunk
    /// window is open.
    /// </summary>
    const int UsualOrder = Layers.LeaveButtons,
        SunkOrder = Layers.Sunk;
    const double SunkPause = 2.5; // seconds in which the ship is seen to go down

    static readonly Colour gold = new(0.95f, 0.8f, 0.42f),
        paper = new(0.96f, 0.91f, 0.8f),
        bright = new(1, 0.95f, 0.82f);

    static SeaCommandPanel? instance;

    Canvas canvas = null!;
    SceneObject sunk = null!,
        leave = null!;
    Label leaveLabel = null!;
    Line sunkText = null!;
    /// <summary>
    /// The unscaled time at which the hull was first seen sunk, or -1 while it is not.
    /// </summary>
    double sunkSince = -1;
    /// <summary>
    /// No countdown gives -1, so the first CountDown writes the label even for 0 seconds.
    /// </summary>
    int secondsShown = -1;

    /// A button of its own, as long as no other part of the screen has one.
    public static bool ShowLeaveButton { get; set; }

    public static float LeaveSecondsLeft => CaptainProfile.Local.OrNull()?.LeaveSecondsLeft ?? 0;

    /// <summary>
    /// Null without a screen; SeaHud.Make passes over such an answer.
    /// </summary>
    public static SeaCommandPanel? Create() => App.Headless ? null : new SceneObject("SeaCommandPanel").Add<SeaCommandPanel>();

    public static void RequestLeave() => instance.OrNull()?.OnLeave();

    public static void DebugRespawn() => instance.OrNull()?.OnRespawn();

    /// <summary>
    /// Sends true where OnLeave sends false, and does not touch the auto attack.
    /// </summary>
    public static void DebugLeave() => CaptainProfile.Local.OrNull()?.LeaveSeaServerRpc(true);

    /// <summary>
    /// Looked up at each use, so it follows the captain to a new ship.
    /// </summary>
    static ShipHullHealth? Hull => MapRuntime.LocalShip().OrNull()?.Get<ShipHullHealth>();

    /// The first press starts the countdown, the next one stays.
    public void OnLeave()
    {
        if (CaptainProfile.Local.OrNull() is not { } captain)
            return;
        // Only a press that starts the countdown stops the auto attack. LeaveAt above zero means
        // that one is running, and the press that ends it leaves the battery as it is.
        if (captain.LeaveAt <= 0 && captain.Get<ShipCannonBattery>() is { } battery)
            battery.AutoAttack = false;
        captain.LeaveSeaServerRpc(false);
    }

    public void OnRespawn()
    {
        // Asked again at the press, because DebugRespawn comes here too, whether or not the window
        // is open.
        if (Hull is { IsSunk: true } hull)
            hull.RespawnAtSeaServerRpc();
    }

    protected override void OnCreate()
    {
        instance = this;
        canvas = HudCanvas.Make("SeaCommandCanvas", UsualOrder, Object);
        (leave, leaveLabel) = Plain(canvas.Object, "Leave the sea", new(190, 36), OnLeave);
        leaveLabel.Rect.Size = new Vector2(170, 36);
        leave.Rect!.Anchor = Vector2.One;
        leave.Rect.Position = new Vector2(-190, -362);
        // Needs the canvas, so it comes after it.
        BuildSunk();
    }

    protected override void OnDestroy()
    {
        // A newer panel may already have taken the place, and must keep it.
        if (instance == this)
            instance = null;
    }

    void BuildSunk()
    {
        var shade = Image.Make("SunkOverlay", canvas.Object, null, new Colour(0, 0.02f, 0.04f, 0.5f));
        shade.Rect.Stretch();
        shade.IsTarget = true;
        sunk = shade.Object;
        var window = Image.Make("SunkPanel", sunk, null, Colour.White, new(700, 300), new(0, 40));
        window.IsTarget = true;
        UiStyle.Window(window, 20);
        // The bar is optional art. The title is made after it either way, and so lies on top.
        if (HudArt.Get("menu_titlebar", 30) is { } bar)
            HudArt.FitSliced(Image.Make("TitleBar", window.Object, bar, Colour.White, new(640, 62), new(0, 104)), 62);
        var title = Text(window.Object, "YOUR SHIP WAS SUNK", 30, gold, new(500, 60), new(0, 104));
        (title.IsBold, title.Shadow) = (true, new DropShadow(Colour.Black.Faded(0.8f), new Vector2(0, -2)));
        sunkText = new Line(UiKit.Note(window.Object, "", LoginChrome.Body, 21, paper, new(660, 86), TextPlace.Middle, new(0, 16)));
        Art(window.Object, "Respawn at sea", "set_button_green", UiStyle.Kind.Primary, new(-135, -82), OnRespawn);
        Art(window.Object, "Leave the sea", "ledger_button", UiStyle.Kind.Danger, new(135, -82), OnLeave);
        sunk.Active = false;
    }

    static void Art(SceneObject window, string caption, string look, UiStyle.Kind kind, Vector2 at, Action pressed)
    {
        var (button, label) = Plain(window, caption, new(240, 56), pressed);
        button.Rect!.Position = at;
        // Without this art the button keeps the normal look and the small letters that Plain gave
        // it; the look itself comes from the kind.
        if (!HudArt.Has(look))
            return;
        UiStyle.Button(button.Get<Image>(), kind, 12);
        (label.FontSize, label.Colour, label.Shadow) = (21, bright, new DropShadow(Colour.Black.Faded(0.85f), new Vector2(0, -2)));
    }

    static (SceneObject Button, Label Label) Plain(SceneObject parent, string caption, Vector2 size, Action pressed)
    {
        var face = Image.Make("Button_" + L10n.T(caption), parent, null, Colour.White, size);
        face.IsTarget = true;
        face.Object.Add<Button>().Clicked += pressed;
        UiStyle.Button(face, UiStyle.Kind.Normal, 12);
        return (face.Object, Text(face.Object, caption, 20, gold, size, default));
    }

    static Label Text(SceneObject parent, string text, float size, Colour colour, Vector2 box, Vector2 at) =>
        UiKit.Text(parent, text, LoginChrome.Heading, size, colour, box, TextPlace.Middle, at);

    protected override void OnUpdate()
    {
        var hull = Hull;
        // Hidden without a ship and after sinking, when the window has its own button for leaving.
        leave.Active = ShowLeaveButton && hull is { IsSunk: false };
        // No hull counts as not sunk. The reset lets the next sinking start its pause from the
        // beginning.
        if (hull is not { IsSunk: true })
            sunkSince = -1;
        else if (sunkSince < 0)
            sunkSince = Clock.Unscaled;
        // Sunk at 100.0, the window opens once the clock has passed 102.5.
        Show(sunkSince >= 0 && Clock.Unscaled - sunkSince > SunkPause);
        // Written while open, so the number follows the balance settings.
        if (sunk.Active)
            sunkText.Write(
                "Respawn at a random point of open sea with at least {0:N0} hull points,\nor leave the sea and come back later.",
                GameBalanceManager.Settings.respawnHp
            );
        // Rounded up, so 0.2 seconds still read as 1, and 0 appears only when nothing is left.
        CountDown((int)MathF.Ceiling(LeaveSecondsLeft));
    }

    void Show(bool isDue)
    {
        // Leaves the canvas order alone until the state really changes.
        if (sunk.Active == isDue)
            return;
        sunk.Active = isDue;
        canvas.Order = isDue ? SunkOrder : UsualOrder;
    }

    void CountDown(int seconds)
    {
        if (seconds == secondsShown)
            return;
        secondsShown = seconds;
        leaveLabel.Text = seconds > 0 ? L10n.F("Leaving in {0} s · stay", seconds) : "Leave the sea";
    }
}
