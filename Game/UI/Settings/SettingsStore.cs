namespace Harrowdeep.UI.Settings;

/// The client's small per-user values, each an int, a float or a text under a full key.
/// Automated runs keep them in memory, so that no test reads or writes the player's own.
public static class SettingsStore
{
    const string IndexKey = "Harrowdeep.SettingsIndex";
    const double SavePause = 0.5;

    static readonly string[] memoryFlags =
    [
        "--gold-path",
        "--sea-cross",
        "--projectile-showcase",
        "--ephemeral-settings",
        "--join-local",
        "--hud-sizes",
    ];
    static readonly string[] memoryEndings = ["-test", "-capture", "-probe"];

    static readonly Dictionary<string, object> memory = [];
    static bool? ephemeral;
    static double savedAt = double.NegativeInfinity;
    static bool isDue;
    static OrderedDictionary<string, char>? types;

    /// A stored value changed or went; not raised in memory mode.
    public static event Action<string>? KeyChanged;

    /// Decided once: this run keeps its settings to itself.
    public static bool Ephemeral => ephemeral ??= DecideEphemeral();

    public static int GetInt(string key, int otherwise = 0) =>
        !Ephemeral ? Preferences.GetInt(key, otherwise)
        : memory.GetValueOrDefault(key) is int value ? value
        : otherwise;

    public static float GetFloat(string key, float otherwise = 0) =>
        !Ephemeral ? Preferences.GetFloat(key, otherwise)
        : memory.GetValueOrDefault(key) is float value ? value
        : otherwise;

    public static string GetString(string key, string otherwise = "") =>
        !Ephemeral ? Preferences.GetString(key, otherwise) : memory.GetValueOrDefault(key) as string ?? otherwise;

    // csharpier-ignore-start
    public static void SetInt(string key, int value)       { Adopt(key, value); Tell(key); }
    public static void SetFloat(string key, float value)   { Adopt(key, value); Tell(key); }
    public static void SetString(string key, string value) { Adopt(key, value); Tell(key); }

    // The same for a value that the player did not choose here: it is no news for his copy elsewhere.
    internal static void Adopt(string key, int value)    => Keep(key, value, 'i', Preferences.Set);
    internal static void Adopt(string key, float value)  => Keep(key, value, 'f', Preferences.Set);
    internal static void Adopt(string key, string value) => Keep(key, value, 's', Preferences.Set);
    // csharpier-ignore-end

    public static bool HasKey(string key) => Ephemeral ? memory.ContainsKey(key) : Preferences.Has(key);

    public static void DeleteKey(string key)
    {
        if (Ephemeral)
            memory.Remove(key);
        else
            Preferences.Delete(key);
        Tell(key);
    }

    /// Puts the changes on disk. While a slider is dragged they come in every frame: then only now and then.
    public static void Save()
    {
        if (Ephemeral || isDue)
            return;
        if (Clock.Unscaled - savedAt < SavePause)
        {
            isDue = true;
            Loop.On(Phase.End, SaveLate);
            return;
        }
        savedAt = Clock.Unscaled;
        Preferences.Flush();
    }

    static void SaveLate()
    {
        if (Clock.Unscaled - savedAt < SavePause)
            return;
        Loop.Off(Phase.End, SaveLate);
        isDue = false;
        Save();
    }

    /// Every key whose kind is known, whether or not it has a value now.
    public static List<string> KnownKeys() => [.. Types.Keys];

    /// A stored value with its kind, for the copy that the profile service keeps.
    public static (string Type, int Int, float Float, string? Text) TypedValue(string key) =>
        Types.GetValueOrDefault(key) switch
        {
            'f' => ("f", 0, Preferences.GetFloat(key), null),
            'i' => ("i", Preferences.GetInt(key), 0, null),
            _ => ("s", 0, 0, Preferences.GetString(key)),
        };

    /// The preferences cannot tell a value's kind without its key, nor list their keys: this map does both.
    static OrderedDictionary<string, char> Types
    {
        get
        {
            if (types != null)
                return types;
            types = SettingsIndex.Read(Preferences.GetString(IndexKey));
            foreach (var (key, type) in GameSettings.DeclaredKeys())
                types.TryAdd(key, type);
            foreach (var row in KeyBindings.Defaults)
                types.TryAdd(KeyBindings.Pref(row.Action), 's');
            types.TryAdd("Harrowdeep.ShipName", 's');
            types.TryAdd("Harrowdeep.Muted", 'i');
            return types;
        }
    }

    /// In memory if that is where this run's values belong, else among the preferences, and its kind in their index.
    static void Keep<T>(string key, T value, char type, Action<string, T> store)
        where T : notnull
    {
        if (Ephemeral)
        {
            memory[key] = value;
            return;
        }
        if (Types.GetValueOrDefault(key) != type)
        {
            Types[key] = type;
            Preferences.Set(IndexKey, SettingsIndex.Write(Types.Where(t => SyncedKeys.Contain(t.Key))));
        }
        store(key, value);
    }

    static void Tell(string key)
    {
        if (!Ephemeral)
            Guard.Raise(KeyChanged, key);
    }

    static bool DecideEphemeral()
    {
        if (CommandLine.Has("--lasting-settings"))
            return false; // a probe of what is stored
        var isAutomated = CommandLine.All.Any(a =>
            a.StartsWith("--", StringComparison.Ordinal)
            && (memoryFlags.Contains(a) || memoryEndings.Any(e => a.EndsWith(e, StringComparison.Ordinal)))
        );
        if (isAutomated)
            Log.Info("Settings: in memory for this run (automated probe); the player's saved settings are not read or written");
        return isAutomated;
    }

    /// As after a fresh start, for tests that change the arguments or the folder.
    internal static void Forget()
    {
        ephemeral = null;
        types = null;
        memory.Clear();
    }
}
