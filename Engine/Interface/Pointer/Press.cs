using System.Numerics;

namespace Harrowdeep.Engine;

/// One button or finger, from the press to its end.
sealed class Press(int pointer, int button)
{
    public readonly PointerEvent Event = new() { Pointer = pointer, Button = button };

    /// Who was pressed, who gets the click, who would be dragged.
    public SceneObject? Pressed,
        Clicked,
        Dragged;

    /// Names the clicked control, so that it is known again when a rebuild has replaced it.
    public string ClickedPath = "";
    public bool IsDown,
        IsDragging,
        CanClick,
        BeganOnInterface;
    public long ReleasedIn = -1;

    public double PressedAt = -10;
    public Vector2 PressedPlace;
}
