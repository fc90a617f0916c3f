using Harrowdeep.Captains;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Settings;

/// What the window does in every frame, also while it is closed: its keys, what other components may undo, and the end of a voyage.
public sealed partial class SettingsWindow
{
    const double TickEvery = 0.5;
    const float AllButLeft = 1.5f; // seconds before the end of the countdown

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
        Screen.Resized += Refresh;
        KeyBindings.Changed += Refresh;
    }

    protected override void OnDestroy()
    {
        Scenes.Loaded -= OnScene;
        Window.FocusChanged -= OnFocus;
        Screen.Resized -= Refresh;
        KeyBindings.Changed -= Refresh;
        base.OnDestroy();
        if (Instance == this)
            Instance = null;
    }

    protected override void OnUpdate()
    {
        CountFrame();
        HandleKeys();
        WatchLeave();
        base.OnUpdate();
        if (Clock.Unscaled < nextTick)
            return;
        nextTick = Clock.Unscaled + TickEvery;
        GameSettings.ApplyUiScale(); // the usual one follows the window
        veil.Cover(MapRuntime.LocalShip(), GameSettings.HideOwnShip);
    }

    protected override void Step()
    {
        foreach (var step in live)
            step();
    }

    void HandleKeys()
    {
        // Set a frame late on purpose: the key that was bound must not do its new work at once.
        KeyBindings.Capturing = capture != null;
        if (capture is { } action)
            Capture(action);
        else if (!KeyBindings.Typing && KeyBindings.Pressed(Bind.Settings))
            Toggle();
    }

    /// An attack that stops the countdown also stops what would follow it.
    void WatchLeave()
    {
        var captain = CaptainProfile.Local.OrNull();
        if (captain == null)
            return;
        var isLeaving = captain.LeaveAt > 0;
        if (isLeaving && captain.LeaveSecondsLeft < AllButLeft)
            LeftSea = true;
        if (wasLeaving && !isLeaving)
            LeftSea = false;
        wasLeaving = isLeaving;
    }

    static void OnScene(string scene)
    {
        if (scene == GameScenes.Ocean)
            return;
        if (HudLayout.Editing)
            EndConfigurator(); // what it moves has gone with the sea
        if (!LeftSea)
            return;
        LeftSea = false;
        if (!GameSettings.QuitOnLeave)
            return;
        Log.Info("Closing the game after leaving the sea");
        App.Quit();
    }

    static void OnFocus(bool isFocused) => Mixer.IsMuted = !isFocused && GameSettings.MuteInBackground;
}
