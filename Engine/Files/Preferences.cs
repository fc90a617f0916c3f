/*
 * Keeps small typed values in memory, read from one JSON file at first use, and puts changes on
 * disk only when Flush is called. Set and Delete alter `values` and note the key in `changed`;
 * Flush then reads the file afresh under a lock file, applies the noted keys and replaces it.
 * `gate` guards both collections, and Values must only be touched while it is held. Refused or
 * failed file access is logged, not thrown, and leaves the changes noted for a later Flush.
 */
using System.Globalization;
using System.Text.Json;

namespace Harrowdeep.Engine;

/// The user's small values: whole numbers, decimals and texts under one key space, in one file per user.
/// A flush writes only what this process changed into what is on disk, so two running clients keep each other's changes.
public static class Preferences
{
    /// <summary>
    /// Flush holds it throughout, so even a getter may have to wait for the disk or for another
    /// process.
    /// </summary>
    static readonly Lock gate = new();
    /// <summary>
    /// Null until first needed. The type in the box, int, float or string, is the value's kind.
    /// </summary>
    static Dictionary<string, object>? values;
    /// <summary>
    /// A key in here that `values` lacks was deleted: Flush removes it from the file.
    /// </summary>
    static readonly HashSet<string> changed = [];

    /// <summary>
    /// Hides System.IO.File within this class, so Load spells that name out. Built at each use,
    /// because the folder can be changed.
    /// </summary>
    static string File => Path.Combine(Folders.Persistent, "preferences.json");

    public static bool Has(string key)
    {
        lock (gate)
            return Values.ContainsKey(key);
    }

    /// <summary>
    /// Kinds are not converted: a key that holds a float or a text gives `otherwise`, as a missing
    /// one does.
    /// </summary>
    public static int GetInt(string key, int otherwise = 0)
    {
        lock (gate)
            return Values.GetValueOrDefault(key) is int value ? value : otherwise;
    }

    public static float GetFloat(string key, float otherwise = 0)
    {
        lock (gate)
            return Values.GetValueOrDefault(key) is float value ? value : otherwise;
    }

    public static string GetString(string key, string otherwise = "")
    {
        lock (gate)
            return Values.GetValueOrDefault(key) as string ?? otherwise;
    }

    public static void Set(string key, int value) => Put(key, value);

    public static void Set(string key, float value) => Put(key, value);

    public static void Set(string key, string value) => Put(key, value);

    public static void Delete(string key)
    {
        lock (gate)
        {
            // A key that isn't held here is not noted, so Flush leaves it alone on disk.
            if (Values.Remove(key))
                changed.Add(key);
        }
    }

    /// Puts the changes on disk.
    public static void Flush()
    {
        lock (gate)
        {
            if (changed.Count == 0)
                return;
            try
            {
                // Comes before the lock, whose file lies in this folder.
                Directory.CreateDirectory(Folders.Persistent);
                using var onlyOne = TakeLock();
                // Read only once the lock is held: a version read earlier could lack what another
                // process has just written, and writing it back would undo that. Changes of others
                // go into the file but not into `values`.
                var stored = Load();
                foreach (var key in changed)
                    if (Values.TryGetValue(key, out var value))
                        stored[key] = value;
                    else
                        stored.Remove(key);
                AtomicFile.Write(File, Write(stored));
                // Only after the write has succeeded, or a failure would lose the changes.
                changed.Clear();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"Preferences not saved: {e.Message}");
            }
        }
    }

    /// Forgets what was read, for tests that change the folder.
    internal static void Reset()
    {
        lock (gate)
        {
            values = null;
            changed.Clear();
        }
    }

    static Dictionary<string, object> Values => values ??= LoadOrNothing();

    /// The game must start without them. What can't be read is not written over: Flush reads it again.
    static Dictionary<string, object> LoadOrNothing()
    {
        try
        {
            return Load();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Preferences can't be read: {e.Message}");
            return [];
        }
    }

    static void Put(string key, object value)
    {
        lock (gate)
        {
            // An equal value is not noted, so setting it again doesn't overwrite what another
            // client has since stored. Equals on boxes compares the type, too: 1 and 1.0f differ.
            if (Values.TryGetValue(key, out var old) && old.Equals(value))
                return;
            Values[key] = value;
            changed.Add(key);
        }
    }

    static FileStream TakeLock()
    {
        // Pauses up to 200 times for 10 ms, about two seconds in all; the next IOException goes to
        // Flush, which logs it.
        for (var tries = 0; ; tries++)
        {
            // The file stays: one deleted on closing could be locked by two processes at once.
            try
            {
                return new FileStream(File + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (tries < 200)
            {
                Thread.Sleep(10);
            }
        }
    }

    static Dictionary<string, object> Load()
    {
        var read = new Dictionary<string, object>();
        if (!System.IO.File.Exists(File))
            return read;
        try
        {
            using var document = JsonDocument.Parse(HeldFile.ReadBytes(File));
            // An entry left out here is missing from what Flush writes back, so it leaves the file
            // with the next change.
            foreach (var stored in document.RootElement.EnumerateObject())
                if (Parse(stored.Value) is { } value)
                    read[stored.Name] = value;
                else
                    Log.Warning($"Preferences: \"{stored.Name}\" is left out, it holds {stored.Value.GetRawText()}");
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            // Reached for malformed JSON and for a root that is no object. Values read before the
            // fault are dropped as well. An IOException passes by, so a file that is merely
            // refused is not set aside.
            AtomicFile.SetAside(File);
            read.Clear();
        }
        return read;
    }

    /// The kind stands before the value, so that 1 and 1.0 stay apart. Null for what is no value.
    static object? Parse(JsonElement stored)
    {
        if (stored.ValueKind != JsonValueKind.String || stored.GetString() is not { Length: > 0 } text)
            return null;
        var number = text.AsSpan(1);
        // "i5" gives 5, "f0.5" gives 0.5 and "s" alone an empty text; "i" alone or "ix" gives
        // null.
        return text[0] switch
        {
            'i' when int.TryParse(number, CultureInfo.InvariantCulture, out var whole) => whole,
            'f' when float.TryParse(number, CultureInfo.InvariantCulture, out var real) && float.IsFinite(real) => real,
            's' => text[1..],
            _ => null,
        };
    }

    static byte[] Write(Dictionary<string, object> all)
    {
        using var stream = new MemoryStream();
        // The writer must be disposed before ToArray, as its last bytes reach the stream only
        // then.
        using (
            var writer = new Utf8JsonWriter(
                stream,
                new() { Indented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping }
            )
        )
        {
            writer.WriteStartObject();
            // Sorted, so that equal values give an equal file. The int 1 becomes "i1" and the
            // float 1 "f1"; invariant culture lets any locale read them back.
            foreach (var (key, value) in all.OrderBy(p => p.Key, StringComparer.Ordinal))
                writer.WriteString(
                    key,
                    value switch
                    {
                        int whole => "i" + whole.ToString(CultureInfo.InvariantCulture),
                        float number => "f" + number.ToString("R", CultureInfo.InvariantCulture),
                        _ => "s" + value,
                    }
                );
            writer.WriteEndObject();
        }
        return stream.ToArray();
    }
}
