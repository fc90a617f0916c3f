namespace Harrowdeep.Engine;

/// On or off; a click changes it.
public sealed class Toggle : Control, IPointerClick
{
    bool isOn;
    Graphic? mark;

    /// Raised with the new state when it changed.
    public event Action<bool>? Changed;

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;
            Show(value);
            Guard.Raise(Changed, value);
        }
    }

    /// Seen while it is on.
    public Graphic? Mark
    {
        get => mark;
        set
        {
            mark = value;
            Show(isOn);
        }
    }

    /// Without telling anybody.
    public void Show(bool on)
    {
        isOn = on;
        if (mark)
            mark.Object.Active = on;
    }

    public void Click()
    {
        if (IsInteractive && IsLive)
            IsOn = !isOn;
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (e.Button == InputEvent.LeftButton)
            Click();
    }
}
