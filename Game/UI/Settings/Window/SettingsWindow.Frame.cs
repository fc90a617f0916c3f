using Harrowdeep.Boot;
using Harrowdeep.Captains;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Settings;

/// What the window does in every frame, also while it is closed: its keys, what other components may undo, and the end of a voyage.
public sealed partial class SettingsWindow
{
    const double TickEvery = 0.5;
    const float AllButLeft = 1.5f;          // seconds before the end of the countdown

    readonly OwnShipVeil veil = new();
    double nextTick;
    bool wasLeaving;

    /// The player has left the sea, or is about to: the next scene may close the game.
    public static bool LeftSea { get; set; }

    protected override void OnCreate()
    {
        Instance = this;
        Scenes.Loaded += OnScene;
        Window.FocusChanged += OnFocus;
    }

    protected override void OnDestroy()
    {
        Scenes.Loaded -= OnScene;
        Window.FocusChanged -= OnFocus;
        if (Instance == this) Instance = null;
    }

    protected override void OnUpdate()
    {
        CountFrame();
        HandleKeys();
        WatchLeave();
        if (isOpen)
        {
            FitWindow();
            foreach (var step in live) step();
        }
        if (Clock.Unscaled < nextTick) return;
        nextTick = Clock.Unscaled + TickEvery;
        veil.Cover(MapRuntime.LocalShip(), GameSettings.HideOwnShip);
    }

    void HandleKeys()
    {
        // Set a frame late on purpose: the key that was bound must not do its new work at once.
        KeyBindings.Capturing = capture != null;
        if (capture is { } action) Capture(action);
        else if (KeyBindings.Typing) return;
        else if (KeyBindings.Pressed(Bind.Settings)) Toggle();
        else if (!Input.WasPressed(Key.Escape)) return;
        else if (isOpen) Hide();
        else if (HudLayout.Editing) EndEditing();
    }

    /// On large interface scales the window keeps its size on the screen instead of growing out of it.
    void FitWindow()
    {
        const float aboveAndBelow = 118 + 245, beside = 40;
        var room = canvas!.Extent;
        var fit = Math.Min((room.Y - aboveAndBelow) / size.Y, (room.X - beside) / size.X);
        var least = Math.Max(0.55f, Math.Min(1, 1 / Math.Max(GameSettings.UiScale, 0.75f)));
        window.Scale = new Vector2(fit < least ? least : Math.Min(fit, 1));
        window.Position = new Vector2(0, 63.5f);
    }

    /// An attack that stops the countdown also stops what would follow it.
    void WatchLeave()
    {
        var captain = CaptainProfile.Local.OrNull();
        if (captain == null) return;
        var isLeaving = captain.LeaveAt > 0;
        if (isLeaving && captain.LeaveSecondsLeft < AllButLeft) LeftSea = true;
        if (wasLeaving && !isLeaving) LeftSea = false;
        wasLeaving = isLeaving;
    }

    static void OnScene(string scene)
    {
        if (!LeftSea || scene == BootLoader.OceanScene) return;
        LeftSea = false;
        if (!GameSettings.QuitOnLeave) return;
        Log.Info("Closing the game after leaving the sea");
        App.Quit();
    }

    static void OnFocus(bool isFocused) => Mixer.IsMuted = !isFocused && GameSettings.MuteInBackground;
}
