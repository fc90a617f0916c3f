/*
 * Take sorts each event by type and hands it to a small translator, which builds an InputEvent for
 * Input.Take; types without a case are dropped. Mouse positions go from window units to pixels on
 * the way, finger positions from shares of the window. Between events the code remembers the last
 * mouse position, whether the mouse has just come in, and which finger holds which number.
 */
using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Harrowdeep.Engine;

/// Turns the window system's events into the game's.
static unsafe class NativeInput
{
    /// Fingers by the number the game knows them by, one up; 0 is free.
    static readonly SDL_FingerID[] fingers = new SDL_FingerID[10];
    /// <summary>
    /// In pixels; (-1, -1) once the mouse has left, so that coming back at the old place still
    /// counts as a move.
    /// </summary>
    static Vector2 lastMouse;
    static bool hasJustEntered;

    public static void Take(in SDL_Event next)
    {
        switch (next.Type)
        {
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                TakeKey(next.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Input.Take(new(InputKind.Text, Text: next.text.GetText() ?? ""));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_ENTER:
                hasJustEntered = true;
                break;
            // While input is injected, the real mouse's leaving must not move the pointer, so the
            // event matches no case.
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE when !Input.IsInjected:
                lastMouse = -Vector2.One;
                Input.Take(new(InputKind.PointerMove, Position: lastMouse));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                TakeMotion(next.motion);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                TakeButton(next.button);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                TakeWheel(next.wheel);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION:
                TakeFinger(next.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                TakeFinger(next.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                // Nothing goes to Input here, but SDL sends button events just for gamepads that
                // have been opened.
                SDL_OpenGamepad(next.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                TakePad(next.gbutton);
                break;
        }
    }

    static void TakeKey(in SDL_KeyboardEvent pressed)
    {
        // Keys without an entry are dropped, going up as well as down. Key goes by place and
        // Letter by layout: the key right of Tab on a French keyboard gives Q and A.
        if (NativeKeys.Find(pressed.scancode) is var key && key != Key.None)
            Input.Take(
                new(
                    pressed.down ? InputKind.KeyDown : InputKind.KeyUp,
                    Key: key,
                    IsRepeat: pressed.repeat,
                    Letter: NativeKeys.Letter(pressed.key)
                )
            );
    }

    static void TakeMotion(in SDL_MouseMotionEvent moved)
    {
        var position = Pixels(moved.x, moved.y);
        // A window that opens or moves under an idle mouse reports a motion too: not the player's, so it yields to injected input.
        var isIdle = position == lastMouse || hasJustEntered && Input.IsInjected;
        // Kept up to date even for a dropped motion, or the next report from the same spot would
        // pass as a move.
        lastMouse = position;
        hasJustEntered = false;
        if (!isIdle)
            Input.Take(new(InputKind.PointerMove, Position: position));
    }

    static void TakeButton(in SDL_MouseButtonEvent pressed)
    {
        // SDL counts left 1, middle 2, right 3, so the first side button, 4, becomes 3.
        var button = pressed.Button switch
        {
            SDLButton.SDL_BUTTON_LEFT => InputEvent.LeftButton,
            SDLButton.SDL_BUTTON_RIGHT => InputEvent.RightButton,
            SDLButton.SDL_BUTTON_MIDDLE => InputEvent.MiddleButton,
            var other => (int)other - 1,
        };
        Input.Take(new(pressed.down ? InputKind.PointerDown : InputKind.PointerUp, Button: button, Position: Pixels(pressed.x, pressed.y)));
    }

    static void TakeWheel(in SDL_MouseWheelEvent turned) =>
        Input.Take(new(InputKind.Scroll, Position: Pixels(turned.mouse_x, turned.mouse_y), Scroll: new(turned.x, turned.y)));

    static void TakeFinger(in SDL_TouchFingerEvent finger)
    {
        var at = Array.IndexOf(fingers, finger.fingerID);
        // A free slot is taken on touching down alone. An eleventh finger finds none, so its touch
        // is ignored, and its later moves and lifting too.
        if (at < 0 && finger.type == SDL_EventType.SDL_EVENT_FINGER_DOWN)
            at = Array.IndexOf(fingers, default);
        if (at < 0)
            return;
        var kind = finger.type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => InputKind.PointerDown,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => InputKind.PointerMove,
            _ => InputKind.PointerUp,
        };
        // Lifting or cancelling frees the slot for another finger; `at` is still known, so this
        // last event carries the same number as the touch did.
        fingers[at] = kind == InputKind.PointerUp ? default : finger.fingerID;
        Input.Take(new(kind, Pointer: at + 1, Position: new(finger.x * Window.Width, finger.y * Window.Height)));
    }

    static void TakePad(in SDL_GamepadButtonEvent pressed)
    {
        PadButton? button = pressed.Button switch
        {
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => PadButton.South,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START => PadButton.Start,
            _ => null,
        };
        if (button is { } known)
            Input.Take(new(pressed.down ? InputKind.PadDown : InputKind.PadUp, Button: (int)known));
    }

    /// <summary>
    /// At a density of 2, (100, 50) becomes (200, 100).
    /// </summary>
    static Vector2 Pixels(float x, float y) => new Vector2(x, y) * Window.PixelDensity;
}
