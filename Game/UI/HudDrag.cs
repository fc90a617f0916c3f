namespace Harrowdeep.UI;

/// Hands the drags on its object to three actions, unless a list below the finger wants to be scrolled.
public sealed class HudDrag : Component, IDragBegin, IDrag, IDragEnd, IDrop
{
    /// Whether this drag is followed.
    public Func<PointerEvent, bool>? Begin;
    public Action<PointerEvent>? Move,
        End,
        Drop;

    ScrollView? scroll;
    bool isOn;

    public void OnDragBegin(PointerEvent e)
    {
        scroll = TouchScroll.Claim(Object, e);
        isOn = !scroll && e.Button == InputEvent.LeftButton && Begin != null && Begin(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (scroll.OrNull() is { } list)
            list.OnDrag(e);
        else if (isOn)
            Move?.Invoke(e);
    }

    public void OnDragEnd(PointerEvent e)
    {
        if (scroll.OrNull() is { } list)
            list.OnDragEnd(e);
        else if (isOn)
            End?.Invoke(e);
        (scroll, isOn) = (null, false);
    }

    public void OnDrop(PointerEvent e) => Drop?.Invoke(e);
}
