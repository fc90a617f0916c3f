using System.Numerics;

namespace Harrowdeep.Engine;

public enum InputKind : byte
{
    PointerMove,
    PointerDown,
    PointerUp,
    Scroll,
    KeyDown,
    KeyUp,
    Text,
    PadDown,
    PadUp,
}

/// One thing the player did, real or injected: both take the same road. Positions are pixels from the top left.
public readonly record struct InputEvent(
    InputKind Kind,
    int Pointer = 0,
    int Button = 0,
    Vector2 Position = default,
    Vector2 Scroll = default,
    Key Key = Key.None,
    string Text = "",
    bool IsRepeat = false,
    Key Letter = Key.None
)
{
    /// Pointer numbers: 0 is the mouse, 1 and up are fingers.
    public const int Mouse = 0;

    /// Mouse buttons. Fingers only have the first; a gamepad's buttons are those of PadButton.
    public const int LeftButton = 0,
        RightButton = 1,
        MiddleButton = 2;
}
