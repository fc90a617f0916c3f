/*
 * Build fills a table with one slot for each scan code, once, from runs of consecutive keys and
 * the list of single ones. Find reads it for key events; Printed searches it backwards, from Key
 * to scan code, and asks SDL what the player's layout has there. Letter leaves the table alone and
 * works from the key code that the layout has already chosen.
 */
using SDL;
using static SDL.SDL3;

namespace Harrowdeep.Engine;

/// The window system's key codes in our names. Both go by the key's place, not by what is printed on it.
static class NativeKeys
{
    /// <summary>
    /// Keys outside the runs in Build. Two scan codes may share a Key, as the two Backslash entries
    /// do; a code listed twice would keep its last entry.
    /// </summary>
    static readonly (SDL_Scancode Code, Key Key)[] single =
    [
        (SDL_Scancode.SDL_SCANCODE_RETURN, Key.Enter),
        (SDL_Scancode.SDL_SCANCODE_ESCAPE, Key.Escape),
        (SDL_Scancode.SDL_SCANCODE_BACKSPACE, Key.Backspace),
        (SDL_Scancode.SDL_SCANCODE_TAB, Key.Tab),
        (SDL_Scancode.SDL_SCANCODE_SPACE, Key.Space),
        (SDL_Scancode.SDL_SCANCODE_MINUS, Key.Minus),
        (SDL_Scancode.SDL_SCANCODE_EQUALS, Key.Equals),
        (SDL_Scancode.SDL_SCANCODE_LEFTBRACKET, Key.LeftBracket),
        (SDL_Scancode.SDL_SCANCODE_RIGHTBRACKET, Key.RightBracket),
        (SDL_Scancode.SDL_SCANCODE_BACKSLASH, Key.Backslash),
        (SDL_Scancode.SDL_SCANCODE_NONUSHASH, Key.Backslash),
        (SDL_Scancode.SDL_SCANCODE_NONUSBACKSLASH, Key.OEM1),
        (SDL_Scancode.SDL_SCANCODE_SEMICOLON, Key.Semicolon),
        (SDL_Scancode.SDL_SCANCODE_APOSTROPHE, Key.Quote),
        (SDL_Scancode.SDL_SCANCODE_GRAVE, Key.Backquote),
        (SDL_Scancode.SDL_SCANCODE_COMMA, Key.Comma),
        (SDL_Scancode.SDL_SCANCODE_PERIOD, Key.Period),
        (SDL_Scancode.SDL_SCANCODE_SLASH, Key.Slash),
        (SDL_Scancode.SDL_SCANCODE_CAPSLOCK, Key.CapsLock),
        (SDL_Scancode.SDL_SCANCODE_PRINTSCREEN, Key.PrintScreen),
        (SDL_Scancode.SDL_SCANCODE_SCROLLLOCK, Key.ScrollLock),
        (SDL_Scancode.SDL_SCANCODE_PAUSE, Key.Pause),
        (SDL_Scancode.SDL_SCANCODE_INSERT, Key.Insert),
        (SDL_Scancode.SDL_SCANCODE_HOME, Key.Home),
        (SDL_Scancode.SDL_SCANCODE_PAGEUP, Key.PageUp),
        (SDL_Scancode.SDL_SCANCODE_DELETE, Key.Delete),
        (SDL_Scancode.SDL_SCANCODE_END, Key.End),
        (SDL_Scancode.SDL_SCANCODE_PAGEDOWN, Key.PageDown),
        (SDL_Scancode.SDL_SCANCODE_RIGHT, Key.RightArrow),
        (SDL_Scancode.SDL_SCANCODE_LEFT, Key.LeftArrow),
        (SDL_Scancode.SDL_SCANCODE_DOWN, Key.DownArrow),
        (SDL_Scancode.SDL_SCANCODE_UP, Key.UpArrow),
        (SDL_Scancode.SDL_SCANCODE_NUMLOCKCLEAR, Key.NumLock),
        (SDL_Scancode.SDL_SCANCODE_APPLICATION, Key.ContextMenu),
        (SDL_Scancode.SDL_SCANCODE_LCTRL, Key.LeftCtrl),
        (SDL_Scancode.SDL_SCANCODE_LSHIFT, Key.LeftShift),
        (SDL_Scancode.SDL_SCANCODE_LALT, Key.LeftAlt),
        (SDL_Scancode.SDL_SCANCODE_LGUI, Key.LeftMeta),
        (SDL_Scancode.SDL_SCANCODE_RCTRL, Key.RightCtrl),
        (SDL_Scancode.SDL_SCANCODE_RSHIFT, Key.RightShift),
        (SDL_Scancode.SDL_SCANCODE_RALT, Key.RightAlt),
        (SDL_Scancode.SDL_SCANCODE_RGUI, Key.RightMeta),
        (SDL_Scancode.SDL_SCANCODE_KP_DIVIDE, Key.NumpadDivide),
        (SDL_Scancode.SDL_SCANCODE_KP_MULTIPLY, Key.NumpadMultiply),
        (SDL_Scancode.SDL_SCANCODE_KP_MINUS, Key.NumpadMinus),
        (SDL_Scancode.SDL_SCANCODE_KP_PLUS, Key.NumpadPlus),
        (SDL_Scancode.SDL_SCANCODE_KP_ENTER, Key.NumpadEnter),
        (SDL_Scancode.SDL_SCANCODE_KP_PERIOD, Key.NumpadPeriod),
        (SDL_Scancode.SDL_SCANCODE_KP_EQUALS, Key.NumpadEquals),
    ];

    /// <summary>
    /// Must stay below `single`: static fields are set in the order of the text, and Build would
    /// find the list still null.
    /// </summary>
    static readonly Key[] byCode = Build();

    /// <summary>
    /// The casts make a negative code huge, so one comparison covers both ends of the table.
    /// </summary>
    public static Key Find(SDL_Scancode code) => (uint)code < (uint)byCode.Length ? byCode[(int)code] : Key.None;

    /// The letter that the player's own keyboard has there.
    public static Key Letter(SDL_Keycode code) =>
        code is >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z ? (Key)((int)Key.A + (int)(code - SDL_Keycode.SDLK_A)) : Key.None;

    /// What the player's own keyboard has printed on the key; empty when nothing can be said.
    public static string Printed(Key key)
    {
        // The lowest scan code wins where several share a Key: Backslash is looked up at
        // BACKSLASH, not at NONUSHASH.
        var code = (SDL_Scancode)Array.IndexOf(byCode, key);
        var printed = (uint)SDL_GetKeyFromScancode(code, SDL_Keymod.SDL_KMOD_NONE, true);
        // Turkish keyboards have two of them.
        return printed == 'ı' ? "I"
            : printed == 'i' && (uint)SDL_GetKeyFromScancode(code, SDL_Keymod.SDL_KMOD_SHIFT, false) == 'İ' ? "İ"
            : printed is > ' ' and < 0x10000 && !char.IsControl((char)printed) ? char.ToUpperInvariant((char)printed).ToString()
            : "";
    }

    static Key[] Build()
    {
        var keys = new Key[(int)SDL_Scancode.SDL_SCANCODE_COUNT];
        Row(SDL_Scancode.SDL_SCANCODE_A, Key.A, 26);
        // Scan codes put 0 after 9, so the tenth Key from Digit1 must be the one for 0.
        Row(SDL_Scancode.SDL_SCANCODE_1, Key.Digit1, 10);
        Row(SDL_Scancode.SDL_SCANCODE_F1, Key.F1, 12);
        Row(SDL_Scancode.SDL_SCANCODE_KP_1, Key.Numpad1, 9);
        // A row of its own, so Numpad0 need not follow Numpad9 in Key as it does in the scan
        // codes.
        Row(SDL_Scancode.SDL_SCANCODE_KP_0, Key.Numpad0, 1);
        foreach (var (code, key) in single)
            keys[(int)code] = key;
        return keys;

        void Row(SDL_Scancode first, Key key, int count)
        {
            // Holds as long as both enums count on in the same order: with i = 2 the first row
            // sets C, two after A on both sides.
            for (var i = 0; i < count; i++)
                keys[(int)first + i] = (Key)((int)key + i);
        }
    }
}
