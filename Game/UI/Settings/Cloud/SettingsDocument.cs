namespace Harrowdeep.UI.Settings;

/// A captain's settings as they lie with the profile service.
sealed class SettingsDocument
{
    /// One value; its letter says which of the three fields holds it.
    public sealed class Entry
    {
        public string k = "",
            t = "",
            s = "";
        public int i;
        public float f;
    }

    public int v = 1;
    public List<Entry> entries = [];

    /// All synced settings that have a value on this device.
    public static SettingsDocument Collect()
    {
        var document = new SettingsDocument();
        foreach (var key in SettingsStore.KnownKeys())
        {
            if (!SyncedKeys.Contain(key) || !SettingsStore.HasKey(key))
                continue;
            var (type, whole, number, text) = SettingsStore.TypedValue(key);
            document.entries.Add(
                new Entry
                {
                    k = key,
                    t = type,
                    s = text ?? "",
                    i = whole,
                    f = number,
                }
            );
        }
        return document;
    }

    /// Puts the values with wanted keys into the store. What is not in here was set back to its default elsewhere, and is here too:
    /// else this device would send its old value and undo that.
    public void Apply(Predicate<string> isWanted)
    {
        foreach (var entry in entries)
        {
            if (!isWanted(entry.k))
                continue;
            if (entry.t == "i")
                SettingsStore.Adopt(entry.k, entry.i);
            else if (entry.t == "f")
                SettingsStore.Adopt(entry.k, entry.f);
            else
                SettingsStore.Adopt(entry.k, entry.s);
        }
        var held = entries.Select(static entry => entry.k).ToHashSet();
        foreach (var key in SettingsStore.KnownKeys())
            if (!held.Contains(key) && SyncedKeys.HaveDefault(key) && isWanted(key))
                Preferences.Delete(key);
    }
}
