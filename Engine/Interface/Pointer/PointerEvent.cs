using System.Numerics;

namespace Harrowdeep.Engine;

/// What the pointer does on the interface, told to the components that ask for it. Positions are pixels from the top left.
/// One object serves all events of a pointer: copy what must last.
public sealed class PointerEvent
{
    /// 0 is the mouse, 1 and up are fingers.
    public int Pointer { get; internal init; }
    public int Button { get; internal init; }
    public bool IsTouch => Pointer != InputEvent.Mouse;

    public Vector2 Position { get; internal set; }

    /// Since the last event of this pointer.
    public Vector2 Moved { get; internal set; }
    public Vector2 PressedAt { get; internal set; }

    /// Notches turned; y up is away from the player.
    public Vector2 Scroll { get; internal set; }

    /// 2 for the second of two quick presses in the same place.
    public int PressCount { get; internal set; }

    /// The topmost element under the pointer, or null.
    public SceneObject? Over { get; internal set; }

    /// The object whose drag is under way, or null: what a drop brings.
    public SceneObject? Dragged { get; internal set; }
}
