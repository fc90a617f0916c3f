namespace Harrowdeep.UI;

/// Hands what the pointer does on its object to actions.
public sealed class HudPointer : Component, IPointerEnter, IPointerExit, IPointerClick
{
    public Action? Enter,
        Exit,
        Click;

    public void OnPointerEnter(PointerEvent e) => Enter?.Invoke();

    public void OnPointerExit(PointerEvent e) => Exit?.Invoke();

    public void OnPointerClick(PointerEvent e)
    {
        if (e.Button == InputEvent.LeftButton)
            Click?.Invoke();
    }
}
