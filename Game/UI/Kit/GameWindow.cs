using Harrowdeep.Combat;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI;

/// A window over the game: built when it is first opened or before, as large as the screen lets it be, closed by its cross, by Escape and by
/// the next window that it would cover. Whoever inherits fills it.
public abstract class GameWindow : Component
{
    const float Beside = 40,
        AboveAndBelow = 60;

    static readonly Colour dim = Colour.Black.Faded(0.45f),
        crossLit = new(1, 0.85f, 0.85f);

    Canvas? canvas;

    protected abstract Vector2 WindowSize { get; }
    protected virtual int Layer => Layers.Window;

    /// Room that stays free above and below.
    protected virtual float Margin => AboveAndBelow;
    protected virtual Vector2 Place => Vector2.Zero;

    /// Nothing behind it is pressed.
    protected virtual bool DimsGame => true;

    protected Rect Plate { get; private set; } = null!;
    protected SceneObject Root => canvas!.Object;

    public bool IsShown { get; private set; }

    /// Units across the screen.
    public float Width => canvas ? canvas.Extent.X : 0;

    protected abstract void Build();

    protected virtual void OnShow() { }

    protected virtual void OnHide() { }

    /// Every frame in which it is open.
    protected virtual void Step() { }

    /// Builds it while the sea still loads, and unpacks its pictures beside the game, so that it opens without a hitch.
    protected void Prepare()
    {
        MakeFrame();
        Texture[] pictures =
        [
            .. canvas!.Object.AllBelow<Image>().Select(static image => image.Sprite.OrNull()?.Texture).OfType<Texture>().Distinct(),
        ];
        Guard.Watch(
            Task.Run(() =>
            {
                foreach (var picture in pictures)
                    picture.Unpack();
            }),
            "Unpacking a window's pictures"
        );
        canvas.Object.Active = false;
    }

    protected void Show()
    {
        if (!canvas)
            MakeFrame();
        IsShown = true;
        canvas!.Object.Active = true;
        OpenWindows.Opened(this, Hide, Layer);
        Fit();
        OnShow();
    }

    public void Hide()
    {
        if (!IsShown)
            return;
        IsShown = false;
        OpenWindows.Closed(this);
        OnHide();
        canvas!.Object.Active = false;
    }

    /// For keys and tiles: a window that lies under another one is brought to light first.
    protected void ShowOrHide()
    {
        if (IsShown && !OpenWindows.IsCovered(this))
            Hide();
        else
            Show();
    }

    protected override void OnDestroy() => OpenWindows.Closed(this);

    protected override void OnUpdate()
    {
        if (!IsShown)
            return;
        Fit();
        Step();
    }

    void MakeFrame()
    {
        canvas = HudCanvas.Make(GetType().Name + "Canvas", Layer, Object);
        if (DimsGame)
        {
            var back = Image.Make("Dim", canvas.Object, null, dim);
            back.Rect.Stretch();
            back.IsTarget = true;
        }
        var plate = Image.Make("Window", canvas.Object, null, Colour.White, WindowSize);
        (Plate, plate.IsTarget) = (plate.Rect, true);
        UiStyle.Window(plate, 22);
        var close = MakeClose();
        Build();
        close.BringToFront();
    }

    /// The cross in the upper right corner.
    protected virtual Rect MakeClose()
    {
        var cross = Image.Make("Close", Plate.Object, HudArt.Get("menu_close"), Colour.White, new(38));
        cross.Rect.Pin(1, 1, new(-36, -36));
        cross.KeepsAspect = true;
        var button = cross.Object.Add<Button>();
        button.Tints = Tints.Default with { Hovered = crossLit };
        button.Clicked += Hide;
        TouchPad.Add(cross.Rect, new(100));
        return cross.Rect;
    }

    void Fit()
    {
        var (scale, place) = FitInto(canvas!.Extent);
        Plate.Scale = new(scale);
        Plate.Position = place;
    }

    /// Smaller than it was drawn only where the screen has no room.
    protected virtual (float Scale, Vector2 Place) FitInto(Vector2 room) => (Math.Min(1, Largest(room, Margin)), Place);

    /// How large it can be with so much room left above and below it.
    protected float Largest(Vector2 room, float margin) => Math.Min((room.Y - margin) / WindowSize.Y, (room.X - Beside) / WindowSize.X);

    /// The window's name, at its upper left.
    protected Label Heading(string text, float size = 34)
    {
        var title = Label.Make(
            Plate.Object,
            text,
            LoginChrome.Heading,
            size,
            UiStyle.Title,
            TextPlace.MiddleLeft,
            new(WindowSize.X - 160, size * 1.5f)
        );
        title.Rect.Tie(0, 1, new(38, -22));
        title.SmallestSize = size / 2;
        HudArt.Outline(title, 1.5f);
        return title;
    }

    protected static void Click(float pitch = 2.4f, float volume = 0.1f) => CombatAudio.Ensure().PlayImpact(pitch, volume);
}
