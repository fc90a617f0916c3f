using System.Numerics;

namespace Harrowdeep.Engine;

/// What is held, and what changed in this frame: for code that asks instead of listening.
public static partial class Input
{
    const int MouseButtons = 5,
        MostTouches = 10;

    /// Held and changed, for a row of keys or buttons.
    sealed class Switches(int count)
    {
        public readonly bool[] Held = new bool[count],
            Pressed = new bool[count],
            Released = new bool[count];

        public void Set(int at, bool down)
        {
            if ((uint)at >= (uint)Held.Length || Held[at] == down)
                return;
            Held[at] = down;
            (down ? Pressed : Released)[at] = true;
        }

        public void Forget()
        {
            Array.Clear(Pressed);
            Array.Clear(Released);
        }

        public void Clear()
        {
            Forget();
            Array.Clear(Held);
        }
    }

    static readonly Switches keys = new(byte.MaxValue + 1),
        mouse = new(MouseButtons),
        pad = new(Enum.GetValues<PadButton>().Length);
    static readonly Touch[] touches = new Touch[MostTouches];
    static int touchCount;
    static bool isInjected;

    public static bool IsHeld(Key key) => keys.Held[(int)key];

    public static bool WasPressed(Key key) => keys.Pressed[(int)key];

    public static bool WasReleased(Key key) => keys.Released[(int)key];

    public static bool AnyKeyWasPressed => keys.Pressed.AsSpan().Contains(true);

    public static bool IsMouseHeld(int button) => mouse.Held[button];

    public static bool WasMousePressed(int button) => mouse.Pressed[button];

    public static bool WasMouseReleased(int button) => mouse.Released[button];

    public static bool WasPressed(PadButton button) => pad.Pressed[(int)button];

    /// Pixels from the top left; outside the window until the mouse was there.
    public static Vector2 MousePosition { get; private set; } = -Vector2.One;

    /// Notches turned in this frame: y up is away from the player.
    public static Vector2 Scroll { get; private set; }

    /// The fingers on the screen, the one that came first in front, with those lifted in this frame.
    public static ReadOnlySpan<Touch> Touches => touches.AsSpan(0, touchCount);

    /// Code has taken the player's place: a mouse that only happens to lie there must not speak over it.
    internal static bool IsInjected => isInjected;

    /// Everything is let go and forgotten, for tests.
    internal static void Reset()
    {
        keys.Clear();
        mouse.Clear();
        pad.Clear();
        coming.Clear();
        now.Clear();
        touchCount = 0;
        isInjected = wantsText = false;
        MousePosition = -Vector2.One;
        Scroll = default;
    }

    static void ForgetLastFrame()
    {
        keys.Forget();
        mouse.Forget();
        pad.Forget();
        Scroll = default;
        var kept = 0;
        for (var i = 0; i < touchCount; i++)
            if (touches[i].IsHeld)
                touches[kept++] = touches[i] with { WasPressed = false, WasReleased = false };
        touchCount = kept;
    }

    static void Apply(in InputEvent happened)
    {
        switch (happened.Kind)
        {
            case InputKind.KeyDown when !happened.IsRepeat:
                keys.Set((int)happened.Key, true);
                break;
            case InputKind.KeyUp:
                keys.Set((int)happened.Key, false);
                break;
            case InputKind.PadDown:
                pad.Set(happened.Button, true);
                break;
            case InputKind.PadUp:
                pad.Set(happened.Button, false);
                break;
            case InputKind.Scroll:
                Scroll += happened.Scroll;
                break;
            case InputKind.PointerMove or InputKind.PointerDown or InputKind.PointerUp:
                if (happened.Pointer == InputEvent.Mouse)
                    ApplyMouse(happened);
                else
                    ApplyTouch(happened);
                break;
        }
    }

    static void ApplyMouse(in InputEvent happened)
    {
        MousePosition = happened.Position;
        if (happened.Kind != InputKind.PointerMove)
            mouse.Set(happened.Button, happened.Kind == InputKind.PointerDown);
    }

    static void ApplyTouch(in InputEvent happened)
    {
        var at = IndexOfTouch(happened.Pointer);
        if (happened.Kind == InputKind.PointerDown)
        {
            if (at < 0 && touchCount == MostTouches)
                return;
            if (at < 0)
                at = touchCount++;
            touches[at] = new Touch(happened.Pointer, happened.Position, Clock.Unscaled, happened.Position, true, true, false);
        }
        else if (at >= 0 && touches[at].IsHeld)
        {
            var isLifted = happened.Kind == InputKind.PointerUp;
            touches[at] = touches[at] with { Position = happened.Position, IsHeld = !isLifted, WasReleased = isLifted };
        }
    }

    static bool IsTouching(int id) => IndexOfTouch(id) is >= 0 and var at && touches[at].IsHeld;

    static int IndexOfTouch(int id)
    {
        for (var i = 0; i < touchCount; i++)
            if (touches[i].Id == id)
                return i;
        return -1;
    }
}
