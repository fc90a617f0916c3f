namespace Harrowdeep.Engine;

// A component takes part in what the pointer does by saying so here. An event goes to the element under the pointer, or
// to the nearest one above it in the tree that asks for that event; all components there hear it.

/// The pointer came over the element or something below it.
public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent e);
}

/// The pointer left the element and everything below it.
public interface IPointerExit
{
    void OnPointerExit(PointerEvent e);
}

public interface IPointerDown
{
    void OnPointerDown(PointerEvent e);
}

/// Goes to the element that was pressed, wherever the pointer is now.
public interface IPointerUp
{
    void OnPointerUp(PointerEvent e);
}

/// Pressed and let go on the same element, with no drag between.
public interface IPointerClick
{
    void OnPointerClick(PointerEvent e);
}

public interface IDragBegin
{
    void OnDragBegin(PointerEvent e);
}

/// Asks for drags: without it, the other two are never called.
public interface IDrag
{
    void OnDrag(PointerEvent e);
}

/// Comes after the drop.
public interface IDragEnd
{
    void OnDragEnd(PointerEvent e);
}

/// Something was let go over the element.
public interface IDrop
{
    void OnDrop(PointerEvent e);
}

public interface IScroll
{
    void OnScroll(PointerEvent e);
}

/// Takes the keys while it has the focus.
public interface IKeys
{
    void OnFocus();
    void OnBlur();
    void OnKey(in InputEvent key);
}
