using System.Numerics;

namespace Harrowdeep.Engine;

/// A finger on the screen, from the frame in which it came down to the frame in which it was lifted.
public readonly record struct Touch(
    int Id,
    Vector2 Start,
    double StartedAt,
    Vector2 Position,
    bool IsHeld,
    bool WasPressed,
    bool WasReleased
);
