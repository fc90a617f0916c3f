using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Harrowdeep.Engine;

/// How the window stands on the display: its size and mode, vertical sync, focus and clipboard.
public static unsafe partial class Window
{
    const SDL_WindowFlags Unseen =
        SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED | SDL_WindowFlags.SDL_WINDOW_HIDDEN;

    static bool verticalSync;

    public static WindowMode Mode { get; private set; }

    /// The size of the display that the window is on, whatever size the window or an exclusive mode has.
    public static (int Width, int Height) DisplaySize
    {
        get
        {
            var mode = SDL_GetDesktopDisplayMode(Display);
            return mode == null ? (Width, Height) : Times(mode->w, mode->h, mode->pixel_density);
        }
    }

    /// How much larger than usual the player lets that display show everything: 2 at 200 %.
    public static float DisplayScale { get; private set; } = 1;

    public static bool IsFocused => Has(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);
    public static bool IsMinimised => Has(SDL_WindowFlags.SDL_WINDOW_MINIMIZED);
    public static bool IsMaximised => Has(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED);

    /// The window system draws a title bar.
    public static bool HasCaption => IsOpen && Mode == WindowMode.Windowed && !Has(SDL_WindowFlags.SDL_WINDOW_BORDERLESS);

    /// The languages that the system's user prefers, best first, by their short names ("pt"). Needs no window.
    public static string[] Languages
    {
        get
        {
            int count;
            var locales = SDL_GetPreferredLocales(&count);
            if (locales == null)
                return [];
            var names = new string[count];
            for (var i = 0; i < count; i++)
                names[i] = Marshal.PtrToStringUTF8((nint)locales[i]->language) ?? "";
            SDL_free(locales);
            return names;
        }
    }

    /// The picture that stands for the program in the system's lists of windows.
    public static void ShowIcon(Texture picture)
    {
        if (!IsOpen)
            return;
        fixed (byte* pixels = picture.Pixels)
        {
            var surface = SDL_CreateSurfaceFrom(picture.Width, picture.Height, SDL_PIXELFORMAT_RGBA32, (nint)pixels, picture.Width * 4);
            if (!SDL_SetWindowIcon(window, surface))
                Log.Warning($"The window has no icon: {SDL_GetError()}");
            SDL_DestroySurface(surface);
        }
    }

    /// Shows a web address in the player's browser.
    public static void OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
            return;
        if (!SDL_OpenURL(uri.AbsoluteUri))
            Log.Warning($"{uri} can't be opened: {SDL_GetError()}");
    }

    /// Raised with true when the player turns to the window, with false when away from it.
    public static event Action<bool>? FocusChanged;

    /// Raised when the player has turned to another keyboard layout.
    public static event Action? KeyboardChanged;

    /// Each frame waits for the display, unless nobody can see the window: then the game goes on at its own pace.
    public static bool VerticalSync
    {
        get => verticalSync;
        set
        {
            verticalSync = value;
            ApplySync();
        }
    }

    internal static string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set
        {
            if (!SDL_SetClipboardText(value))
                Log.Warning($"Nothing put on the clipboard: {SDL_GetError()}");
        }
    }

    /// Changes size and mode. A size that the display can't switch to becomes a window over the whole display.
    public static void Resize(int width, int height, WindowMode mode)
    {
        if (!IsOpen)
            return;
        SDL_DisplayMode exclusive;
        if (
            mode == WindowMode.Exclusive
            && !SDL_GetClosestFullscreenDisplayMode(SDL_GetDisplayForWindow(window), width, height, 0, true, &exclusive)
        )
        {
            Log.Warning($"The display has no mode of {width} x {height}: {SDL_GetError()}");
            mode = WindowMode.Borderless;
        }
        Mode = mode;
        if (mode == WindowMode.Windowed)
            LeaveFullScreen(width, height);
        else
            FillScreen(mode == WindowMode.Exclusive ? &exclusive : null);
        SDL_SyncWindow(window);
        Measure();
    }

    static void LeaveFullScreen(int width, int height)
    {
        var wasMaximised = IsMaximised;
        SDL_SetWindowFullscreen(window, false);
        SDL_SetWindowBordered(window, true);
        SDL_RestoreWindow(window);
        SDL_SyncWindow(window); // a size given to a window that is still full screen gets lost
        if (IsMaximised && !wasMaximised)
            return; // some window systems do it for a large one that has just opened
        (width, height) = Times(width, height, 1 / Density);
        var room = RoomFor(width, height);
        // Wayland tells neither where a window is nor what its panels leave of the display.
        if (width >= room.w && height >= room.h)
        {
            Fit(); // the size that it has without being maximised may come from a larger display
            if (Maximise())
                return;
        }
        Place(width, height, room);
    }

    /// The system puts a new window into the middle of the display, however large it is. Its title bar may be out of reach then.
    static void Fit()
    {
        int width,
            height;
        SDL_GetWindowSize(window, &width, &height);
        var room = RoomFor(width, height);
        if (width <= room.w && height <= room.h || IsMaximised)
            return;
        Place(width, height, room);
        SDL_SyncWindow(window);
        Measure();
    }

    /// What panels and this window's own frame leave of the display.
    static SDL_Rect RoomFor(int width, int height)
    {
        SDL_Rect room;
        int top,
            left,
            bottom,
            right;
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(window), &room))
            room = new() { w = width, h = height };
        SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right); // all 0 where nobody draws a frame
        return new()
        {
            x = room.x + left,
            y = room.y + top,
            w = room.w - left - right,
            h = room.h - top - bottom,
        };
    }

    /// A window that grew would reach beyond the display's edge, and its title bar with it.
    static void Place(int width, int height, SDL_Rect room)
    {
        (width, height) = (Math.Min(width, room.w), Math.Min(height, room.h));
        SDL_SetWindowSize(window, width, height);
        SDL_SetWindowPosition(window, room.x + (room.w - width) / 2, room.y + (room.h - height) / 2);
    }

    static void FillScreen(SDL_DisplayMode* exclusive)
    {
        SDL_SetWindowFullscreenMode(window, exclusive);
        SDL_SetWindowFullscreen(window, true);
        SDL_SyncWindow(window);
        if (Has(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN))
            return;
        // A bare virtual display has no window manager that could do it.
        var (width, height) = DisplaySize;
        Mode = WindowMode.Borderless;
        SDL_SetWindowFullscreen(window, false);
        SDL_SetWindowBordered(window, false);
        SDL_SetWindowPosition(window, 0, 0);
        SDL_SetWindowSize(window, width, height);
    }

    public static void Minimise() => SDL_MinimizeWindow(window);

    /// False where nobody can do it, as on a bare virtual display.
    public static bool Maximise()
    {
        SDL_MaximizeWindow(window);
        SDL_SyncWindow(window);
        Measure();
        return IsMaximised;
    }

    internal static void TakeText(bool wanted)
    {
        if (wanted)
            SDL_StartTextInput(window);
        else
            SDL_StopTextInput(window);
    }

    /// Window system's units to pixels.
    internal static float PixelDensity => SDL_GetWindowPixelDensity(window);

    /// The same as long as the window is not full screen.
    static float Density
    {
        get
        {
            var mode = SDL_GetDesktopDisplayMode(Display);
            return mode == null ? 1 : mode->pixel_density;
        }
    }

    /// What is left to the program of the display's scale.
    static float ContentScale => SDL_GetDisplayContentScale(Display) is > 0 and var scale ? scale : 1;

    static SDL_DisplayID Display => IsOpen ? SDL_GetDisplayForWindow(window) : SDL_GetPrimaryDisplay();

    static (int, int) Times(int width, int height, float by) => ((int)MathF.Round(width * by), (int)MathF.Round(height * by));

    static bool Has(SDL_WindowFlags flag) => IsOpen && (SDL_GetWindowFlags(window) & flag) != 0;

    static void SetFocused(bool focused) => Guard.Raise(FocusChanged, focused);

    static void ApplySync()
    {
        if (!IsOpen)
            return;
        // Some drivers hold the swap of an unseen window back for ever.
        var isSeen = !Has(Unseen);
        SDL_GL_SetSwapInterval(verticalSync && isSeen ? 1 : 0);
        App.UnseenCap = isSeen ? 0 : 60;
    }
}
