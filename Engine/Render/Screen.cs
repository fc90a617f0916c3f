namespace Harrowdeep.Engine;

/// The finished picture: cameras, then the interface, draw into it; the window only shows it. So pictures never
/// depend on the window, covered or not.
public static class Screen
{
    static bool isFixed;

    /// Full size, no depth. The interface draws into it after the cameras.
    public static RenderTarget Target { get; } = new("Screen", 1280, 720) { HasDepth = false };

    public static int Width => Target.Width;
    public static int Height => Target.Height;

    /// Raised when the size changed.
    public static event Action? Resized;

    /// Keeps a size of its own from now on, whatever the window does.
    public static void Fix(int width, int height)
    {
        isFixed = true;
        Resize(width, height);
    }

    internal static void FollowWindow()
    {
        if (!isFixed && Window.Width > 0 && Window.Height > 0)
            Resize(Window.Width, Window.Height);
    }

    static void Resize(int width, int height)
    {
        if (width == Width && height == Height)
            return;
        Target.Resize(width, height);
        Guard.Raise(Resized);
    }
}
