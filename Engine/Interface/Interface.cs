namespace Harrowdeep.Engine;

/// The interface's part of a frame: input first, then layout, then what changed is drawn.
public static partial class Interface
{
    static readonly Painter painter = new();
    static readonly List<Canvas> canvases = [];
    static bool isStarted;

    /// What all sizes in the atlas were made for, and since when.
    static (int, int, float) scale;
    static double scaledAt;
    static bool isAtlasOld;

    /// Elements whose pictures are stretched until they stop growing.
    internal static readonly List<Rect> Settling = [];

    /// Raised after all updates, before the canvases are drawn: the last moment to change a text for this frame.
    public static event Action? BeforeDraw;

    /// Called by the first canvas.
    internal static void Start()
    {
        if (isStarted)
            return;
        isStarted = true;
        Loop.On(Phase.Input, ReadInput);
        Loop.On(Phase.Interface, Prepare);
        Loop.On(Phase.Draw, Show, Engine.Drawing.InterfaceAt);
    }

    /// Arranges everything now, for code that needs sizes which depend on layouts.
    public static void Arrange()
    {
        // Inner layouts first: the outer ones ask for their sizes.
        for (var pass = 0; pass < 2; pass++)
            foreach (var layout in Live.All<Layout>())
                if (layout.IsLive)
                    layout.ArrangeIfStale();
    }

    static void Prepare()
    {
        for (var i = Settling.Count - 1; i >= 0; i--)
            if (Settling[i].HasSettled())
                Settling.RemoveAt(i);
        KeepTyping();
        Fades.Advance();
        Arrange();
        Image.WatchTextures();
        Guard.Raise(BeforeDraw);
        Arrange();
        if (App.Headless)
            return;
        FindCanvases();
        DrawCanvases();
        if (!Atlas.IsFull && !HasNewScale())
            return;
        // Nothing that was drawn holds any more; what is needed now fits again.
        Atlas.Empty();
        foreach (var canvas in canvases)
            canvas.Rect.TouchAll();
        DrawCanvases();
    }

    /// True once the window or the interface has kept a new size for a while: then the pictures of the old one are thrown away.
    static bool HasNewScale()
    {
        const double calm = 1;
        var now = (Screen.Width, Screen.Height, Canvas.InterfaceScale);
        if (now != scale)
        {
            isAtlasOld = scale != default;
            (scale, scaledAt) = (now, Clock.Unscaled);
        }
        if (!isAtlasOld || Clock.Unscaled - scaledAt < calm)
            return false;
        isAtlasOld = false;
        return true;
    }

    static void DrawCanvases()
    {
        // Parents come before the canvases within them, which learn their place from them.
        foreach (var canvas in canvases)
            if (canvas.IsRoot)
                Draw(canvas);
        foreach (var canvas in canvases)
            if (!canvas.IsRoot)
                Draw(canvas);
    }

    static void Draw(Canvas canvas)
    {
        try
        {
            canvas.Draw(painter);
        }
        catch (Exception e)
        {
            Guard.Report($"Drawing the canvas {canvas.Name}", e);
        }
    }

    static void FindCanvases()
    {
        canvases.Clear();
        foreach (var canvas in Live.All<Canvas>())
        {
            if (!canvas.IsLive || !canvas.HasOwnBatch)
                continue;
            var at = canvases.Count;
            while (at > 0 && LiesAbove(canvases[at - 1], canvas))
                at--;
            canvases.Insert(at, canvas);
        }
    }

    /// What lies in the world is always under what lies on the screen.
    static bool LiesAbove(Canvas a, Canvas b) => a.IsInWorld == b.IsInWorld ? a.Order > b.Order : b.IsInWorld;
}
