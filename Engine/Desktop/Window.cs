using System.Text;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Harrowdeep.Engine;

/// The one window of a client, with its graphics device. Nothing here runs in a headless process.
public static unsafe class Window
{
    static SDL_Window* window;
    static SDL_GLContextState* context;

    public static bool IsOpen => window != null;

    /// The graphics device; null until the window is open.
    public static GL Gl { get; private set; } = null!;

    /// What can be drawn on, in pixels.
    public static int Width { get; private set; }
    public static int Height { get; private set; }

    /// Raised for every event of the window system, on the main thread.
    internal static event Action<SDL_Event>? Event;

    /// Raised when the drawable size changed.
    public static event Action? Resized;

    /// Raised after the last drawing of a frame, before it is shown.
    public static event Action? Finished;

    public static void Open(string title, int width, int height)
    {
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new InvalidOperationException($"No window system: {SDL_GetError()}");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        fixed (byte* name = Encoding.UTF8.GetBytes(title + "\0")) window = SDL_CreateWindow(name, width, height, flags);
        if (window == null) throw new InvalidOperationException($"No window: {SDL_GetError()}");
        context = SDL_GL_CreateContext(window);
        if (context == null) throw new InvalidOperationException($"No OpenGL 3.3: {SDL_GetError()}");
        SDL_GL_SetSwapInterval(0);
        Gl = GL.GetApi(static name => SDL_GL_GetProcAddress(name));
        Measure();
        Loop.On(Phase.Input, Pump, -100);
        Loop.On(Phase.Draw, Show, 1000);
    }

    public static void Close()
    {
        if (!IsOpen) return;
        Loop.Off(Phase.Input, Pump);
        Loop.Off(Phase.Draw, Show);
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        window = null;
        SDL_Quit();
    }

    static void Pump()
    {
        SDL_Event next;
        while (SDL_PollEvent(&next))
        {
            if (next.Type == SDL_EventType.SDL_EVENT_QUIT) App.Quit();
            if (next.Type == SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED) Measure();
            Event?.Invoke(next);
        }
    }

    static void Measure()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        if (width == Width && height == Height) return;
        (Width, Height) = (width, height);
        Guard.Raise(Resized);
    }

    static void Show()
    {
        Guard.Raise(Finished);
        SDL_GL_SwapWindow(window);
    }
}
