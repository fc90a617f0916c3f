using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI;

/// The desktop window and its own title bar. The game draws no buttons of its own into it.
public static class WindowChrome
{
    const float UsualShare = 0.8f; // of the screen, for a window whose size nobody chose

    public static bool Active => false;

    /// Room that other screens keep free for buttons at the right edge.
    public static float ReservedRight => 0;
    public static bool CaptionRemoved => false;

    [StartUp(LoadType.BeforeFirstScene)]
    static void ShowIcon()
    {
        if (!App.Headless && GameRes.Load<Texture>("Login/T_LoginCrest") is { } crest)
            Window.ShowIcon(crest);
    }

    public static bool HasCaption() => Window.HasCaption;

    /// To a window that fills the screen without a frame, and back.
    public static void ToggleMaximize()
    {
        var (width, height) = Window.DisplaySize;
        if (Window.Mode == WindowMode.Windowed)
            Window.Resize(width, height, WindowMode.Borderless);
        else
            Window.Resize(Chosen(GameSettings.DisplayW, width), Chosen(GameSettings.DisplayH, height), WindowMode.Windowed);
    }

    public static void Minimize() => Window.Minimise();

    static int Chosen(int stored, int most) => stored > 0 && stored < most ? stored : (int)MathF.Round(UsualShare * most);
}
