namespace Harrowdeep.Tests.Engine;

/// A canvas of 1920 × 1080 units and pixels without a window, with a hand on the mouse and the keys.
sealed class Sheet : IDisposable
{
    readonly Stage stage = new();

    public Sheet()
    {
        Input.Reset();
        Screen.Fix(1920, 1080);
        Canvas = Canvas.Make("Sheet", 10);
        Frame();
    }

    public Canvas Canvas { get; }
    public SceneObject Root => Canvas.Object;

    public void Frame(double seconds = 0.02) => stage.Frames(1, seconds);

    /// A plain surface that the pointer meets, its middle at this place from the middle of the canvas.
    public Image Surface(string name, float x, float y, float width = 100, float height = 100, SceneObject? on = null)
    {
        var image = Image.Make(name, on ?? Root, null, Colour.White, new(width, height), new(x, y));
        image.IsTarget = true;
        return image;
    }

    public void Move(float x, float y) => Do(InputKind.PointerMove, x, y);

    public void Down(float x, float y) => Do(InputKind.PointerDown, x, y);

    public void Up(float x, float y) => Do(InputKind.PointerUp, x, y);

    public void Turn(float x, float y, float notches) =>
        Input.Inject(new InputEvent(InputKind.Scroll, Position: Pixel(x, y), Scroll: new(0, notches)));

    public void Click(float x, float y)
    {
        Down(x, y);
        Up(x, y);
        Frame();
    }

    public void Type(string text)
    {
        Input.Inject(new InputEvent(InputKind.Text, Text: text));
        Frame();
    }

    /// Pressed together, the last one let go first.
    public void Press(params Key[] keys)
    {
        foreach (var key in keys)
            Input.Inject(new InputEvent(InputKind.KeyDown, Key: key));
        foreach (var key in keys.Reverse())
            Input.Inject(new InputEvent(InputKind.KeyUp, Key: key));
        Frame();
    }

    public void Dispose()
    {
        Interface.Focus = null;
        Move(-2000, -2000);
        Frame();
        Root.Destroy();
        Frame();
        Input.Reset();
        stage.Dispose();
    }

    void Do(InputKind kind, float x, float y) => Input.Inject(new InputEvent(kind, Position: Pixel(x, y)));

    static Vector2 Pixel(float x, float y) => new(960 + x, 540 - y);
}
