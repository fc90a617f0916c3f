namespace Harrowdeep.UI.Settings;

/// Puts the settings into effect. Every write of a setting comes by here, so equal values must cost next to nothing.
public static partial class GameSettings
{
    const int PhoneShadowDistance = 70;
    const float PhoneDetailFall = 1.25f;

    static readonly Property waterStill = "_QV_WaterStill",
        noFoam = "_QV_NoFoam";
    static bool isPhoneLogged;

    /// Kept on this device: 0 a window, 1 over the whole display, 2 exclusive.
    const string ModeKey = "Harrowdeep.DisplayMode";

    /// The window as the player left it, in the pixels of a display that isn't scaled. The starter opens it so: some window systems give an
    /// open window no other place. No choice of a display size: full screen must not shrink to it.
    const string WidthKey = "Harrowdeep.WindowWidth",
        HeightKey = "Harrowdeep.WindowHeight",
        MaximisedKey = "Harrowdeep.WindowMaximised";

    [StartUp(LoadType.AfterFirstScene)]
    static void Start()
    {
        if (App.Headless)
            return;
        Apply();
        var mode = SettingsStore.GetInt(ModeKey);
        if (mode == 0 && SettingsStore.HasKey(MaximisedKey) && !Overridden("displayW", out _))
            OpenLastWindow();
        else if (mode > 0 || DisplayW > 0)
            Show(DisplayW, DisplayH, mode > 0); // this window is none that the player chose
        Screen.Resized += KeepWindow; // a maximised one no longer tells the size that it had
        App.Quitting += KeepWindow;
    }

    public static void Apply()
    {
        if (App.Headless)
            return;
        Window.VerticalSync = VSync;
        App.FrameCap = FpsLimitOn ? FpsLimit : 0;
        Globals.Set(waterStill, AnimatedWater ? 0 : 1);
        Globals.Set(noFoam, MinimalEffects ? 1 : 0);
        ApplyRendering();
        ApplyUiScale();
    }

    public static void ApplyRendering()
    {
        if (App.Headless)
            return;
        Quality.RenderScale = RenderScale;
        if (!Phone)
            return;
        Quality.Samples = 1;
        Quality.ShadowDistance = Math.Min(Quality.ShadowDistance, PhoneShadowDistance);
        Quality.DetailFall = Math.Max(Quality.DetailFall, PhoneDetailFall);
        if (isPhoneLogged)
            return;
        isPhoneLogged = true;
        Log.Info(
            $"Phone: 3D at {RenderScale * 100:0} % of {Window.Width}x{Window.Height}, "
                + (FpsLimitOn ? $"{FpsLimit} fps cap" : "no fps cap")
                + $", reflections {(Reflections ? "on" : "off")}, screen kept on"
        );
    }

    public static void ApplyUiScale() => Canvas.InterfaceScale = UiScale;

    /// Size and mode of the desktop window; a size below 1 means the display's own.
    public static void SetDisplay(int width, int height, bool fullScreen)
    {
        if (fullScreen)
            KeepWindow();
        DisplayW = Math.Max(width, 0);
        DisplayH = Math.Max(height, 0);
        Show(width, height, fullScreen);
    }

    static void Show(int width, int height, bool fullScreen)
    {
        var (wide, high) = Window.DisplaySize;
        var isNative = width < 1 || height < 1;
        if (isNative)
            (width, height) = (wide, high);
        var mode =
            !fullScreen ? WindowMode.Windowed
            : !isNative && (width < wide || height < high) ? WindowMode.Exclusive
            : WindowMode.Borderless;
        SettingsStore.SetInt(ModeKey, (int)mode);
        Window.Resize(width, height, mode);
    }

    /// The player may have dragged the window to another size. One that an option gave it holds for this run.
    static void KeepWindow()
    {
        if (Window.Mode != WindowMode.Windowed || Window.IsMinimised || Overridden("displayW", out _))
            return;
        SettingsStore.SetInt(MaximisedKey, Window.IsMaximised ? 1 : 0);
        if (!Window.IsMaximised)
        {
            SettingsStore.SetInt(WidthKey, (int)MathF.Round(Window.Width / Window.DisplayScale));
            SettingsStore.SetInt(HeightKey, (int)MathF.Round(Window.Height / Window.DisplayScale));
        }
        SettingsStore.Save();
    }

    static void OpenLastWindow()
    {
        SettingsStore.SetInt(ModeKey, (int)WindowMode.Windowed);
        SettingsStore.Save();
        Window.Resize(Stored(WidthKey, Window.Width), Stored(HeightKey, Window.Height), WindowMode.Windowed);
        if (SettingsStore.GetInt(MaximisedKey) > 0)
            Window.Maximise();

        static int Stored(string key, int otherwise) =>
            SettingsStore.HasKey(key) ? (int)MathF.Round(SettingsStore.GetInt(key) * Window.DisplayScale) : otherwise;
    }

    public static void SetFullscreen(bool on)
    {
        if (on || DisplayW > 0)
            SetDisplay(DisplayW, DisplayH, on);
        else
            OpenLastWindow();
    }
}
