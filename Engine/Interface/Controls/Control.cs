namespace Harrowdeep.Engine;

/// What buttons, toggles, sliders and fields share: they can be switched off, and show by tints what the pointer does.
public abstract class Control : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    Graphic? face;
    Tints tints = Tints.Default;
    bool isEnabled = true,
        isHovered,
        isPressed;

    public Rect Rect { get; private set; } = null!;

    /// What is tinted; the object's own graphic if nothing else was set.
    public Graphic? Face
    {
        get => face ? face : Object.Get<Graphic>();
        set
        {
            face = value;
            ShowState();
        }
    }

    public Tints Tints
    {
        get => tints;
        set
        {
            tints = value;
            ShowState();
        }
    }

    /// Off, it shows the disabled tint and does nothing.
    public bool IsInteractive
    {
        get => isEnabled && Rect.IsInteractive;
        set
        {
            isEnabled = value;
            ShowState();
        }
    }

    public virtual void OnPointerEnter(PointerEvent e)
    {
        isHovered = true;
        ShowState();
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        isHovered = false;
        ShowState();
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        isPressed = true;
        ShowState();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        isPressed = false;
        ShowState();
    }

    protected override void OnCreate() => Rect = Object.Rect.OrNull() ?? Object.Add<Rect>();

    protected override void OnDisable()
    {
        isHovered = isPressed = false;
        if (Face is { } shown)
            shown.Tint = tints.Normal;
    }

    void ShowState()
    {
        if (Face is not { } shown)
            return;
        var to =
            !isEnabled ? tints.Disabled
            : isPressed ? tints.Pressed
            : isHovered ? tints.Hovered
            : tints.Normal;
        Fades.Start(shown, to, tints.Seconds);
    }
}
