using System.Runtime.InteropServices;

namespace Harrowdeep.Engine;

/// What the player does. Events of the window system and injected ones wait in one queue and take effect together
/// at the start of the next input phase. Main thread only.
public static partial class Input
{
    /// Before every other step of the input phase that reads it; the window hands over its events before that.
    const int AdvanceOrder = -90;

    static List<InputEvent> coming = [],
        now = [];
    static string ownClipboard = "";
    static bool wantsText;

    static Input() => Loop.On(Phase.Input, Advance, AdvanceOrder);

    /// What happened since the last frame, in its order. It stands until the next frame's input phase.
    public static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(now);

    /// The mouse's left button acts as a finger, so that the touch layout can be used and tested on a desktop.
    public static bool MouseIsTouch { get; set; } = CommandLine.HasExact("--mobile");

    /// Does what the player's hand would do.
    public static void Inject(InputEvent happened)
    {
        isInjected = true;
        coming.Add(happened);
    }

    /// Whether a text field is being typed into: only then do typed characters arrive as text events.
    public static bool WantsText
    {
        get => wantsText;
        set
        {
            if (wantsText == value)
                return;
            wantsText = value;
            if (Window.IsOpen)
                Window.TakeText(value);
        }
    }

    /// The system's clipboard; without a window, one of our own.
    public static string Clipboard
    {
        get => Window.IsOpen ? Window.Clipboard : ownClipboard;
        set
        {
            if (Window.IsOpen)
                Window.Clipboard = value;
            else
                ownClipboard = value;
        }
    }

    /// What stands on the key of the player's own keyboard; empty when there is no window, or nothing can be said.
    public static string Printed(Key key) => Window.IsOpen ? NativeKeys.Printed(key) : "";

    /// From the window system.
    internal static void Take(InputEvent happened) => coming.Add(happened);

    static void Advance()
    {
        ForgetLastFrame();
        (now, coming) = (coming, now);
        coming.Clear();
        foreach (ref var happened in CollectionsMarshal.AsSpan(now))
        {
            if (MouseIsTouch && happened.Pointer == InputEvent.Mouse)
                happened = AsTouch(happened);
            Apply(happened);
        }
    }

    static InputEvent AsTouch(InputEvent happened)
    {
        const int finger = 1;
        var isFinger = happened.Kind switch
        {
            InputKind.PointerDown or InputKind.PointerUp => happened.Button == InputEvent.LeftButton,
            InputKind.PointerMove => IsTouching(finger),
            _ => false,
        };
        return isFinger ? happened with { Pointer = finger } : happened;
    }
}
