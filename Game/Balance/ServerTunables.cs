/*
 * Finds tunable fields by category, entry and path, writes new values into the live objects, and
 * remembers what they held before. ApplyOne is the single way in for a write; Restore uses it to
 * put a remembered value back, and ApplyAll uses both to swap one list of overrides for another.
 * ToJson and FromJson carry the list as text. The shared state is current, the overrides in force,
 * and builtIn, the first values. Changed is raised after a batch is written, not by ApplyOne, so
 * whoever calls that directly must update current and raise the event.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Balance;

/// Changes the game's numbers while the sea is open. The server keeps the list of changes and every client gets it.
public static partial class ServerTunables
{
    /// One changed field, as it was typed.
    public sealed class Override
    {
        public string cat = "",
            id = "",
            field = "",
            value = "";

        public bool IsSame(Override other) => IsAt(other.cat, other.id, other.field);

        /// <summary>
        /// A null part matches anything: IsAt("npcs", null, null) is true for each override of that
        /// category.
        /// </summary>
        public bool IsAt(string? category, string? entry, string? path) =>
            Matches(cat, category) && Matches(id, entry) && Matches(field, path);

        static bool Matches(string own, string? wanted) => wanted == null || own.Equals(wanted, StringComparison.OrdinalIgnoreCase);
    }

    public sealed class OverrideList
    {
        public List<Override> items = [];
    }

    /// A record with tunable fields; without a target, the class itself.
    sealed record Entry(string Id, string Name, object? Target, Type Type)
    {
        /// <summary>
        /// Built anew at each call; the fields found read and write the target directly, not a
        /// copy.
        /// </summary>
        public IEnumerable<Tunable> Fields => Tunable.Of(Target, Type);
    }

    /// <summary>
    /// These have no object to hold their numbers, so their static fields are offered, with the
    /// class name as the entry's id.
    /// </summary>
    static readonly Type[] globals =
    [
        typeof(EconomyCatalog),
        typeof(LoadoutCatalog),
        typeof(DesignCatalog),
        typeof(CrewStats),
        typeof(CrewRewards),
    ];

    // csharpier-ignore
    static readonly (string Key, string Title, Func<IEnumerable<Entry>> Entries)[] categories =
    [
        ("items",   "Ammunition & items", () => LoadoutCatalog.All.Select(e => Of(e.Id.Length > 0 ? e.Id : $"{e.Index}", e.Name, e))),
        ("cannons", "Cannons",            () => EconomyCatalog.Cannons.Select(e => Of(e.Id, e.Name, e))),
        ("sails",   "Sails",              () => EconomyCatalog.Sails.Select(e => Of(e.Id, e.Name, e))),
        ("decks",   "Decks",              () => new[] { EconomyCatalog.GoldDeck, EconomyCatalog.EliteDeck }.Select(e => Of(e.Id, e.Name, e))),
        ("designs", "Ship designs",       () => DesignCatalog.All.Select(e => Of(e.Id, e.Name, e))),
        ("crew",    "Crew",               () => CrewCatalog.All.Select(e => Of(e.id, $"{e.name} {e.level}", e))),
        ("npcs",    "NPC ships",          () => NpcCatalog.All.Select(e => Of(e.id, e.name, e))),
        ("balance", "Combat balance",     () => [Of("settings", "Combat balance", GameBalanceManager.Settings)]),
        ("globals", "Global numbers",     () => globals.Select(type => new Entry(type.Name, type.Name, null, type))),
    ];

    /// What a field held before it was first changed, by category, entry and path.
    static readonly Dictionary<(string, string, string), string> builtIn = [];

    /// <summary>
    /// Set and Reset change this list in place, but ApplyAll puts a new one here. Read Current
    /// again instead of holding on to it.
    /// </summary>
    static List<Override> current = [];

    public static IReadOnlyList<Override> Current => current;
    public static event Action? Changed;

    static Entry Of(string id, string name, object target) => new(id, name, target, target.GetType());

    /// <summary>
    /// The entries are asked for at each call, so "balance" finds the settings in force at that
    /// moment. An unknown category gives an empty sequence, which ApplyOne then reports as a
    /// missing entry.
    /// </summary>
    static IEnumerable<Entry> Entries(string category) => Array.Find(categories, c => c.Key == category).Entries?.Invoke() ?? [];

    /// Null, or why it cannot be.
    public static string? ApplyOne(Override change)
    {
        // Entry and field may be typed in either case; the category must match exactly.
        var entry = Entries(change.cat).FirstOrDefault(e => e.Id.Equals(change.id, StringComparison.OrdinalIgnoreCase));
        if (entry == null)
            return $"no {change.cat} '{change.id}'";
        var field = entry.Fields.FirstOrDefault(f => f.Path.Equals(change.field, StringComparison.OrdinalIgnoreCase));
        if (field == null)
            return $"no field '{change.field}' on {change.cat} {change.id}";
        if (Tunable.Parse(change.value, field.Kind) is not { } value)
            return $"'{change.value}' is not a {(field.Letter == "b" ? "true/false" : "number")}";
        // Must come before the write, and TryAdd keeps the first record. If npcDamage goes from 45
        // to 50 and then to 60, the record stays "45", and a reset leads back there.
        builtIn.TryAdd((change.cat, entry.Id, field.Path), field.Text);
        // Afterwards the change takes on the declared spelling, so that its id and field work as
        // keys into builtIn.
        field.Write(value);
        (change.id, change.field) = (entry.Id, field.Path);
        return null;
    }

    static void Restore(Override change)
    {
        // A fresh Override is used, so the one in the list keeps its typed value. Taking it out of
        // current is left to the caller.
        if (builtIn.TryGetValue((change.cat, change.id, change.field), out var text))
            ApplyOne(
                new Override
                {
                    cat = change.cat,
                    id = change.id,
                    field = change.field,
                    value = text,
                }
            );
    }

    /// Another list takes over: what it does not name goes back to what it was.
    public static void ApplyAll(List<Override> changes)
    {
        // Restoring comes first; a field named in both lists goes straight from its old value to
        // the new one.
        foreach (var old in current)
            if (!changes.Exists(old.IsSame))
                Restore(old);
        // The filter does the work as well: it writes each change in order and keeps those that
        // succeeded. A bad one costs a warning, not the rest of the list.
        current = changes.FindAll(static change =>
        {
            if (ApplyOne(change) is not { } fault)
                return true;
            Log.Warning($"Tunable skipped: {fault}");
            return false;
        });
        Guard.Raise(Changed);
    }

    public static string ToJson() => Json.Write(new OverrideList { items = current });

    /// False when it is no such list; then nothing changes.
    public static bool FromJson(string text)
    {
        try
        {
            // A null result or null items count as an empty list, which puts every override back.
            // Broken JSON throws before ApplyAll starts, so nothing is half applied.
            ApplyAll(Json.Read<OverrideList>(text)?.items ?? []);
            return true;
        }
        catch (System.Text.Json.JsonException e)
        {
            Log.Warning($"Tunables unreadable: {e.Message}");
            return false;
        }
    }
}
