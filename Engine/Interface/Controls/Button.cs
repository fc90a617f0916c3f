namespace Harrowdeep.Engine;

/// Does something when clicked. Its image must catch the pointer; that is switched on with it.
public sealed class Button : Control, IPointerClick
{
    public event Action? Clicked;

    /// What a click does: for tests and keys.
    public void Click()
    {
        if (IsInteractive && IsLive)
            Guard.Raise(Clicked);
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (e.Button == InputEvent.LeftButton)
            Click();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Face is { } shown)
            shown.IsTarget = true;
    }
}
