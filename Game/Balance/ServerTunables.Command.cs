/*
 * Lets an operator read, change and undo tunable numbers from the console, and keeps the changes
 * on disk. Command splits the words into Get, Set and Reset; the last two write through ApplyOne
 * and Restore, update current, save, and then raise Changed so that listeners take over the new
 * numbers. Two files are involved: Kept holds the overrides that ServerLoad applies at the start,
 * while Report describes every category with present and built-in values. ServerLoad has to run
 * before ships are made, since they take their hulls from these numbers.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Events;

namespace Harrowdeep.Balance;

/// The operator's side: the console command "tune", and the files that carry the changes across restarts.
[ForOperators]
public static partial class ServerTunables
{
    /// <summary>
    /// The shape of the report, nested as category, entry and field. It is another type than the
    /// generic StateFile that holds the overrides.
    /// </summary>
    public sealed class StateFile
    {
        public string utc = "";
        public int overrides;
        public CatState[] cats = [];
    }

    /// <summary>
    /// Also what "tune get" prints as JSON, for one category.
    /// </summary>
    public sealed class CatState
    {
        public string cat = "",
            title = "";
        public EntryState[] entries = [];
    }

    public sealed class EntryState
    {
        public string id = "",
            name = "";
        public FieldState[] fields = [];
    }

    public sealed class FieldState
    {
        public string f = "",
            t = "",
            v = "",
            d = ""; // path, kind, value now, built-in value
    }

    const string Usage = "usage: tune cats | get CAT [ID] | set CAT ID FIELD VALUE | reset [CAT [ID [FIELD]]] | list | dump";

    public static string Dir => Path.Combine(Folders.Server, "data");
    public static string FilePath => EventManager.RealmFile("tunables");
    public static string StatePath => Path.Combine(Dir, "tunables_state.json");

    static StateFile<OverrideList>? kept;
    static ReportFile<StateFile>? report;

    /// <summary>
    /// FilePath depends on the realm, so it is compared at each use: when it has changed, the file
    /// is opened anew instead of saving into that of the former realm.
    /// </summary>
    static StateFile<OverrideList> Kept => kept?.Path == FilePath ? kept : kept = Open();

    static ReportFile<StateFile> Report =>
        report?.Path == StatePath ? report : report = new(StatePath, "tunables_state.json not written", State);

    public static Answer Command(string[] words, string by)
    {
        // The first word is the command itself, so "tune" alone counts as "tune list".
        switch (words.Length < 2 ? "list" : words[1].ToLowerInvariant())
        {
            case "cats":
                return Answer.Done(string.Join(", ", categories.Select(c => $"{c.Key} ({c.Entries().Count()})")));
            case "get":
                return Get(words);
            case "set":
                // In "tune set balance settings npcDamage 50" the six words put the category at 2,
                // the entry at 3, the field at 4 and the value at 5. Words after that are ignored.
                return words.Length < 6
                    ? Answer.No("usage: tune set CAT ID FIELD VALUE")
                    : Set(
                        new Override
                        {
                            cat = words[2],
                            id = words[3],
                            field = words[4],
                            value = words[5],
                        },
                        by
                    );
            // Words left out arrive as null, which IsAt takes as "whatever it is": "tune reset
            // npcs" clears that category, "tune reset" clears all.
            case "reset":
                return Reset(words.ElementAtOrDefault(2), words.ElementAtOrDefault(3), words.ElementAtOrDefault(4), by);
            case "list":
                var changes = string.Join("; ", current.Select(o => $"{o.cat} {o.id} {o.field}={o.value}"));
                return Answer.Done(current.Count == 0 ? "no overrides (built-in values)" : changes);
            case "dump":
                return Report.KeepNow() ? Answer.Done($"state written: {StatePath}") : Answer.No($"state not written: {StatePath}");
            default:
                return Answer.No(Usage);
        }
    }

    static Answer Get(string[] words)
    {
        if (words.Length < 3)
            return Answer.No("usage: tune get CAT [ID]");
        // The array holds tuples, so a search without a match gives an empty tuple with a null
        // key, not null itself. The key must be typed in its exact case.
        var (key, title, _) = Array.Find(categories, c => c.Key == words[2]);
        return key == null
            ? Answer.No($"unknown category '{words[2]}' ({string.Join(", ", categories.Select(c => c.Key))})")
            : Answer.Done(Json.Write(Describe(key, title, words.ElementAtOrDefault(3))));
    }

    static Answer Set(Override change, string by)
    {
        // On success ApplyOne has also put the declared spelling of entry and field into the
        // change. The lookup in builtIn below needs that, because its keys are case-sensitive.
        if (ApplyOne(change) is { } fault)
            return Answer.No("not set: " + fault);
        // One field has at most one override after this. A value equal to the built-in one is not
        // listed again: with 45 built in, setting 50 and then 45.0 leaves no override.
        current.RemoveAll(change.IsSame);
        var original = builtIn[(change.cat, change.id, change.field)];
        if (!IsEqual(change.value, original))
            current.Add(change);
        var isKept = Save();
        Guard.Raise(Changed);
        var done = $"{change.cat} {change.id} {change.field} = {change.value} (built-in {original})";
        Log.Info($"Tunable set by {by}: {done}");
        // When saving fails, the new value is in force all the same; the answer tells the operator
        // that it was not kept.
        return isKept ? Answer.Done(done) : EventManager.NotKept;
    }

    /// <summary>
    /// Numbers are compared by value, so "1_000" equals "1000" and "45.0" equals "45"; anything
    /// else is compared as text without regard to case.
    /// </summary>
    static bool IsEqual(string a, string b) =>
        Number(a) is { } x && Number(b) is { } y ? Math.Abs(x - y) < 1e-9 : a.Equals(b, StringComparison.OrdinalIgnoreCase);

    static double? Number(string text) =>
        double.TryParse(text.Replace("_", ""), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null;

    static Answer Reset(string? category, string? entry, string? field, string by)
    {
        // The matches are gathered first, because Restore writes the fields but leaves current
        // alone. Without a match the answer reports 0 overrides.
        var chosen = current.FindAll(o => o.IsAt(category, entry, field));
        chosen.ForEach(Restore);
        current.RemoveAll(chosen.Contains);
        var isKept = Save();
        Guard.Raise(Changed);
        Log.Info($"Tunables reset by {by}: {chosen.Count}");
        return isKept ? Answer.Done($"{chosen.Count} override(s) back to the built-in value") : EventManager.NotKept;
    }

    /// Once, when the sea server has begun and nothing is afloat: ships get their hulls from these numbers.
    public static void ServerLoad()
    {
        kept = Open();
        // An unreadable file leaves the numbers as they are, and the server starts with a warning.
        if (kept.Fault is { } fault)
            Log.Warning($"{(kept.IsGarbled ? "Tunables" : "tunables.json")} unreadable: {fault}");
        else
            ApplyAll(kept.Value.items);
        Report.Change();
        Log.Info($"Server tunables: {current.Count} override(s)");
    }

    static StateFile<OverrideList> Open() =>
        new(EventManager.RealmFile("tunables", Path.Combine(Dir, "tunables.json")), "tunables.json not saved");

    /// False when the disk refused.
    static bool Save()
    {
        // The whole list is handed over, so overrides that ApplyAll skipped at loading drop out of
        // the file with the next successful save.
        Kept.Value.items = current;
        Report.Change();
        return Kept.KeepNow();
    }

    static StateFile State() =>
        new()
        {
            utc = Clock.Utc.ToString("o", CultureInfo.InvariantCulture),
            overrides = current.Count,
            cats = [.. categories.Select(c => Describe(c.Key, c.Title, null))],
        };

    /// <summary>
    /// Without onlyId all entries are described. An id that does not exist gives a category with an
    /// empty list, not an error.
    /// </summary>
    static CatState Describe(string category, string title, string? onlyId) =>
        new()
        {
            cat = category,
            title = title,
            entries =
            [
                .. Entries(category)
                    .Where(e => onlyId == null || e.Id.Equals(onlyId, StringComparison.OrdinalIgnoreCase))
                    .Select(e => Describe(category, e)),
            ],
        };

    /// <summary>
    /// A field that was not changed since the start has no record in builtIn; its present text is
    /// then the built-in value.
    /// </summary>
    static EntryState Describe(string category, Entry entry) =>
        new()
        {
            id = entry.Id,
            name = entry.Name,
            fields =
            [
                .. entry.Fields.Select(f => new FieldState
                {
                    f = f.Path,
                    t = f.Letter,
                    v = f.Text,
                    d = builtIn.GetValueOrDefault((category, entry.Id, f.Path), f.Text),
                }),
            ],
        };
}
