namespace Harrowdeep.UI.Settings;

/// Which settings were changed here and have not reached the captain's copy yet. They outlive a quit: what is fetched later
/// must not undo what the player chose last.
static class UnsentSettings
{
    /// As it lies in the preferences. Changes made before the first sign-in belong to whoever signs in next.
    sealed class Note
    {
        public string captain = "";
        public List<string> keys = [];
    }

    const string NoteKey = "Harrowdeep.UnsentSettings";

    static Note? note;

    public static bool Any => Read().keys.Count > 0;

    public static bool Has(string key) => Read().keys.Contains(key);

    public static void Add(string key)
    {
        if (Has(key))
            return;
        Read().keys.Add(key);
        Keep();
    }

    public static void BelongTo(string captain)
    {
        var known = Read();
        if (known.captain.Length > 0 && known.captain != captain)
            known.keys.Clear();
        known.captain = captain;
        Keep();
    }

    public static void Clear()
    {
        Read().keys.Clear();
        Keep();
    }

    static Note Read() => note ??= Json.TryRead<Note>(Preferences.GetString(NoteKey), out var kept) ? kept! : new Note();

    static void Keep()
    {
        if (Any)
            Preferences.Set(NoteKey, Json.Write(Read()));
        else
            Preferences.Delete(NoteKey);
    }

    /// As after a fresh start, for tests that change the folder.
    internal static void Forget() => note = null;
}
