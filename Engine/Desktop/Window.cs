using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Harrowdeep.Engine;

/// The one window of a client, with its graphics device. Nothing here runs in a headless process.
public static unsafe partial class Window
{
    static SDL_Window* window;
    static SDL_GLContextState* context;
    static bool isHeld;

    public static bool IsOpen => window != null;

    /// The graphics device; null until the window is open.
    public static GL Gl { get; private set; } = null!;

    /// The graphics device as its driver names it.
    public static string DeviceName => IsOpen ? Gl.GetStringS(StringName.Renderer) : "";

    /// What can be drawn on, in pixels. A minimised window keeps its last size.
    public static int Width { get; private set; }
    public static int Height { get; private set; }

    /// Raised when the drawable size changed.
    public static event Action? Resized;

    /// Raised after the last drawing of a frame, before it is shown.
    public static event Action? Finished;

    /// Opens the window, larger where the player lets everything be shown larger. A hidden one draws like any other, for tools that only
    /// want pictures.
    public static void Open(string title, int width, int height, WindowMode mode = WindowMode.Windowed, bool isHidden = false)
    {
        if (IsOpen)
            throw new InvalidOperationException("There is a window already");
        try
        {
            Create(title, width, height, isHidden);
        }
        catch
        {
            Destroy();
            throw;
        }
        Measure();
        if (mode != WindowMode.Windowed)
            Resize(width, height, mode);
        else if (!isHidden)
            Fit();
        ApplySync();
        if (Input.WantsText)
            TakeText(true);
        Loop.On(Phase.Input, Pump, -100);
        Loop.On(Phase.Draw, Show, 1000);
        App.Ended += Close;
        Log.Info($"Window: {Width} x {Height}, {SDL_GetCurrentVideoDriver()}, {DeviceName}");
    }

    /// Says something where there is no window to say it in. Returns when the player has read it.
    public static void Tell(string title, string text) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);

    public static void Close()
    {
        if (!IsOpen)
            return;
        App.Ended -= Close;
        Loop.Off(Phase.Input, Pump);
        Loop.Off(Phase.Draw, Show);
        Destroy();
    }

    static void Create(string title, int width, int height, bool isHidden)
    {
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // the program ends by itself when it is told to
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // a finger is a finger only
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "0");
        SDL_SetAppMetadata(title, null, title); // for lists of programs, the mixer's too
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new InvalidOperationException($"No window system: {SDL_GetError()}");
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD))
            Log.Warning($"No gamepads: {SDL_GetError()}");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        var flags =
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (isHidden)
            flags |= SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        (width, height) = Times(width, height, ContentScale);
        window = SDL_CreateWindow(title, width, height, flags);
        if (window == null)
            throw new InvalidOperationException($"No window: {SDL_GetError()}");
        context = SDL_GL_CreateContext(window);
        if (context == null)
            throw new InvalidOperationException($"There is no OpenGL 3.3 here, which a newer graphics driver may have: {SDL_GetError()}");
        Gl = GL.GetApi(static name => SDL_GL_GetProcAddress(name));
        SDL_AddEventWatch(&GoOn, 0);
    }

    static void Destroy()
    {
        SDL_RemoveEventWatch(&GoOn, 0);
        if (context != null)
            SDL_GL_DestroyContext(context);
        if (window != null)
            SDL_DestroyWindow(window);
        context = null;
        window = null;
        Gl = null!;
        (Width, Height) = (0, 0);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    static void Pump()
    {
        SDL_Event next;
        while (isHeld ? TakeWaiting(&next) : SDL_PollEvent(&next))
        {
            NativeInput.Take(next);
            switch (next.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    App.Quit();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                    Measure();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                    SetFocused(true);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    SetFocused(false);
                    break;
                case SDL_EventType.SDL_EVENT_KEYMAP_CHANGED:
                    Guard.Raise(KeyboardChanged);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                case SDL_EventType.SDL_EVENT_WINDOW_OCCLUDED or SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                    ApplySync();
                    break;
            }
        }
    }

    /// Windows keeps the main thread for as long as somebody holds the title bar or an edge, and asks for a picture now and then:
    /// the game goes on.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool GoOn(nint _, SDL_Event* next)
    {
        const int whileHeld = 1;
        if (next->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && next->window.data1 == whileHeld && !isHeld)
        {
            isHeld = true;
            Loop.Frame();
            isHeld = false;
        }
        return true;
    }

    /// Leaves new ones to who holds the window: he waits for the button to be let go.
    static bool TakeWaiting(SDL_Event* next) =>
        SDL_PeepEvents(next, 1, SDL_EventAction.SDL_GETEVENT, (uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST) > 0;

    static void Measure()
    {
        int width,
            height;
        DisplayScale = Density * ContentScale;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        if (width <= 0 || height <= 0 || width == Width && height == Height)
            return;
        (Width, Height) = (width, height);
        Guard.Raise(Resized);
    }

    static void Show()
    {
        Guard.Raise(Finished);
        SDL_GL_SwapWindow(window);
    }
}
