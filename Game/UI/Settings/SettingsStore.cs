namespace Harrowdeep.UI.Settings;

/// The client's small per-user values, each an int, a float or a text under a full key.
/// Automated runs keep them in memory, so that no test reads or writes the player's own.
public static class SettingsStore
{
    const string IndexKey = "Harrowdeep.SettingsIndex";

    static readonly string[] memoryFlags = ["--gold-path", "--sea-cross", "--projectile-showcase", "--ephemeral-settings", "--join-local"];
    static readonly string[] memoryEndings = ["-test", "-capture", "-probe"];

    static readonly Dictionary<string, object> memory = [];
    static bool? ephemeral;
    static OrderedDictionary<string, char>? types;

    /// A stored value changed or went; not raised in memory mode.
    public static event Action<string>? KeyChanged;

    /// Decided once: this run keeps its settings to itself.
    public static bool Ephemeral => ephemeral ??= DecideEphemeral();

    public static int GetInt(string key, int otherwise = 0) =>
        !Ephemeral ? Preferences.GetInt(key, otherwise) : memory.GetValueOrDefault(key) is int value ? value : otherwise;

    public static float GetFloat(string key, float otherwise = 0) =>
        !Ephemeral ? Preferences.GetFloat(key, otherwise) : memory.GetValueOrDefault(key) is float value ? value : otherwise;

    public static string GetString(string key, string otherwise = "") =>
        !Ephemeral ? Preferences.GetString(key, otherwise) : memory.GetValueOrDefault(key) as string ?? otherwise;

    public static void SetInt(string key, int value)
    {
        if (Ephemeral) { memory[key] = value; return; }
        Preferences.Set(key, value);
        Track(key, 'i');
    }

    public static void SetFloat(string key, float value)
    {
        if (Ephemeral) { memory[key] = value; return; }
        Preferences.Set(key, value);
        Track(key, 'f');
    }

    public static void SetString(string key, string value)
    {
        if (Ephemeral) { memory[key] = value; return; }
        Preferences.Set(key, value);
        Track(key, 's');
    }

    public static bool HasKey(string key) => Ephemeral ? memory.ContainsKey(key) : Preferences.Has(key);

    public static void DeleteKey(string key)
    {
        if (Ephemeral) { memory.Remove(key); return; }
        Preferences.Delete(key);
        Guard.Raise(KeyChanged, key);
    }

    public static void Save()
    {
        if (!Ephemeral) Preferences.Flush();
    }

    /// Every key whose kind is known, whether or not it has a value now.
    public static List<string> KnownKeys() => [.. Types.Keys];

    /// A stored value with its kind, for the copy that the profile service keeps.
    public static (string Type, int Int, float Float, string? Text) TypedValue(string key) => Types.GetValueOrDefault(key) switch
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
            if (types != null) return types;
            types = SettingsIndex.Read(Preferences.GetString(IndexKey));
            foreach (var (key, type) in GameSettings.DeclaredKeys()) types.TryAdd(key, type);
            foreach (var row in KeyBindings.Defaults) types.TryAdd(KeyBindings.Pref(row.Action), 's');
            types.TryAdd("Harrowdeep.ShipName", 's');
            types.TryAdd("Harrowdeep.Muted", 'i');
            return types;
        }
    }

    static void Track(string key, char type)
    {
        if (Types.GetValueOrDefault(key) != type)
        {
            Types[key] = type;
            Preferences.Set(IndexKey, SettingsIndex.Write(Types.Where(t => CloudSettings.Synced(t.Key))));
        }
        Guard.Raise(KeyChanged, key);
    }

    static bool DecideEphemeral()
    {
        var isAutomated = CommandLine.All.Any(a => a.StartsWith("--", StringComparison.Ordinal)
            && (memoryFlags.Contains(a) || memoryEndings.Any(e => a.EndsWith(e, StringComparison.Ordinal))));
        if (isAutomated) Log.Info("Settings: in memory for this run (automated probe); the player's saved settings are not read or written");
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
