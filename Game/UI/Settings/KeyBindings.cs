/*
 * Holds one key for each action in a table that is filled from the store at the first question,
 * with the defaults for whatever has no usable stored key. Game code asks Pressed and Held, which
 * look up the key and then the input; the settings window changes keys through Set and ResetAll.
 * Changes are saved before Changed is raised, and Changed also comes when the keyboard layout
 * does, since Label depends on it. Code that alters the stored bindings directly must call
 * ReloadFromStore.
 */
namespace Harrowdeep.UI.Settings;

/// Which key does what. The only way for client code to read keyboard actions: silent while the player types or binds a key.
public static class KeyBindings
{
    // csharpier-ignore
    public static readonly (Bind Action, string Caption, Key Key)[] Defaults =
    [
        (Bind.PanUp,        "Pan camera up",                 Key.W),
        (Bind.PanDown,      "Pan camera down",               Key.S),
        (Bind.PanLeft,      "Pan camera left",               Key.A),
        (Bind.PanRight,     "Pan camera right",              Key.D),
        (Bind.ToTheShip,    "To the ship (centre camera)",   Key.Space),
        (Bind.CycleTarget,  "Toggle opponents",              Key.Tab),
        (Bind.StopShip,     "Stop the ship",                 Key.X),
        (Bind.Fire,         "Fire one broadside",            Key.F),
        (Bind.Attack,       "Attack",                        Key.Digit1),
        (Bind.CancelAttack, "Cancel attack",                 Key.Digit2),
        (Bind.Board,        "Board",                         Key.Digit3),
        (Bind.AmmoMenu,     "Ammunition menu",               Key.Digit4),
        (Bind.HarpoonMenu,  "Harpoon menu",                  Key.Digit5),
        (Bind.ItemMenu,     "Item menu",                     Key.Digit6),
        (Bind.BonusMapMenu, "Bonus map menu",                Key.Digit7),
        (Bind.BuffMenu,     "Buff menu",                     Key.Digit8),
        (Bind.MaterialMenu, "Materials menu",                Key.Digit9),
        (Bind.Repair,       "Repair",                        Key.Digit0),
        (Bind.Captain,      "Captain's ledger",              Key.P),
        (Bind.Shipyard,     "Shipyard",                      Key.H),
        (Bind.Foundry,      "Shop",                          Key.B),
        (Bind.SeaChart,     "Sea chart",                     Key.M),
        (Bind.Talk,         "Talk (tavern, harbour master)", Key.T),
        (Bind.Settings,     "Settings",                      Key.O),
        (Bind.Crew,         "Crew",                          Key.C),
        (Bind.Rank,         "Rank & Hall of Fame",           Key.R),
        (Bind.Guild,        "Guild",                         Key.G),
        (Bind.Logbook,      "Logbook",                       Key.L),
        (Bind.Quests,       "Quests",                        Key.Q),
        (Bind.Equipment,    "Ship equipment",                Key.E),
    ];

    /// <summary>
    /// Names for keys whose enum name would read badly. UsualLabel adds the others as they are
    /// asked for, so this grows while the game runs.
    /// </summary>
    static readonly Dictionary<Key, string> labels = new()
    {
        [Key.None] = "—",
        [Key.Space] = "Space",
        [Key.Enter] = "Return",
        [Key.Backquote] = "`",
        [Key.Quote] = "'",
        [Key.Semicolon] = ";",
        [Key.Comma] = ",",
        [Key.Period] = ".",
        [Key.Slash] = "/",
        [Key.Backslash] = "\\",
        [Key.LeftBracket] = "[",
        [Key.RightBracket] = "]",
        [Key.Minus] = "-",
        [Key.Equals] = "=",
        [Key.LeftShift] = "L-Shift",
        [Key.RightShift] = "R-Shift",
        [Key.LeftAlt] = "L-Alt",
        [Key.RightAlt] = "R-Alt",
        [Key.LeftCtrl] = "L-Ctrl",
        [Key.RightCtrl] = "R-Ctrl",
        [Key.LeftArrow] = "Left",
        [Key.RightArrow] = "Right",
        [Key.UpArrow] = "Up",
        [Key.DownArrow] = "Down",
        [Key.OEM1] = "<",
    };

    /// <summary>
    /// Empty means not loaded yet: Load does nothing once there is an entry.
    /// </summary>
    static readonly Dictionary<Bind, Key> keys = [];
    /// <summary>
    /// A flag and not a count: several taps before Pressed asks for Talk are one press.
    /// </summary>
    static bool talkTap;

    /// Other keys, or other labels on them.
    public static event Action? Changed;

    static KeyBindings() => Window.KeyboardChanged += static () => Guard.Raise(Changed);

    /// The settings window waits for the key to bind.
    public static bool Capturing { get; set; }

    /// A text field has the focus, or had it in this frame.
    public static bool Typing => Interface.IsTyping;

    public static Key Get(Bind action)
    {
        Load();
        return keys.GetValueOrDefault(action);
    }

    /// <summary>
    /// An action without a row in Defaults gives the enum's zero value and no error.
    /// </summary>
    public static Key Default(Bind action) => Defaults.FirstOrDefault(d => d.Action == action).Key;

    /// Binds a key; the action that held it takes the old key in exchange.
    public static void Set(Bind action, Key key)
    {
        // Get also loads the table, which the loop needs because it indexes keys directly. With
        // the default keys, binding Attack to Digit3 gives Board the old Digit1, so no action is
        // left without a key.
        var old = Get(action);
        foreach (var row in Defaults)
            if (row.Action != action && keys[row.Action] == key)
                Store(row.Action, old);
        Store(action, key);
        SettingsStore.Save();
        Guard.Raise(Changed);
    }

    public static void ResetAll()
    {
        // With the stored names gone, the reload finds nothing and takes each row's default. It
        // raises Changed as well, so this method needn't.
        foreach (var row in Defaults)
            SettingsStore.DeleteKey(Pref(row.Action));
        SettingsStore.Save();
        ReloadFromStore();
    }

    public static void ReloadFromStore()
    {
        // Without this Load would take the table for loaded and keep the old keys.
        keys.Clear();
        Load();
        Guard.Raise(Changed);
    }

    /// The action's key went down in this frame.
    public static bool Pressed(Bind action)
    {
        // The tap is used up by the first caller who asks, and it counts even while the player
        // types or a key is being captured, since it comes from no keyboard.
        if (action == Bind.Talk && talkTap)
        {
            talkTap = false;
            return true;
        }
        return !Capturing && !Typing && Input.WasPressed(Get(action));
    }

    /// <summary>
    /// A tap on the touch button doesn't count as holding Talk: only the key does.
    /// </summary>
    public static bool Held(Bind action) => !Capturing && !Typing && Input.IsHeld(Get(action));

    /// The touch button's press of Talk; it waits until somebody asks for it.
    public static void TapTalk() => talkTap = true;

    public static string Label(Bind action) => Label(Get(action));

    /// Keys stand for places, their labels for what the player's keyboard has there.
    public static string Label(Key key) =>
        key is (>= Key.Backquote and <= Key.Z) or Key.OEM1 && Input.Printed(key) is { Length: > 0 } printed ? printed : UsualLabel(key);

    /// On a US keyboard: as texts name it.
    internal static string UsualLabel(Key key)
    {
        if (labels.TryGetValue(key, out var label))
            return label;
        var name = key.ToString();
        // Cuts off "Digit", five letters, so Digit7 reads "7". The numpad's six letters go
        // likewise below, and Numpad7 reads "Num 7".
        if (key is >= Key.Digit1 and <= Key.Digit0)
            name = name[5..];
        if (key is >= Key.Numpad0 and <= Key.Numpad9)
            name = "Num " + name[6..];
        return labels[key] = name;
    }

    /// <summary>
    /// The action's enum name is part of the stored key, as in "Harrowdeep.Key.Attack". Renaming a
    /// member of Bind would lose the player's choice for it.
    /// </summary>
    internal static string Pref(Bind action) => "Harrowdeep.Key." + action;

    static void Store(Bind action, Key key)
    {
        keys[action] = key;
        SettingsStore.SetString(Pref(action), key.ToString());
    }

    static void Load()
    {
        if (keys.Count > 0)
            return;
        foreach (var row in Defaults)
        {
            var stored = SettingsStore.GetString(Pref(row.Action));
            // Numbers parse as enum values too: only a key's own name counts.
            var isKey = Enum.TryParse<Key>(stored, out var key) && key != Key.None && key.ToString() == stored;
            // A default is only put into the table, not stored, so an action that the player never
            // bound follows any later change in Defaults.
            keys[row.Action] = isKey ? key : row.Key;
        }
    }
}
