/*
 * Loads the list of crew on first use and answers lookups by crew id and by family key. The public
 * readers call Load before they touch the shared tables, so callers need no setup. Load picks a
 * document, from the override or from the assembly, and hands it to Use, which rebuilds the
 * tables. Use may also be called directly to swap the catalogue; it marks it as loaded, so no
 * later read replaces it.
 */
namespace Harrowdeep.Catalogs;

/// Everybody a captain can hire. Read once; an operator may put a catalogue of his own beside the sea server.
public static class CrewCatalog
{
    /// The document "crew_catalog.json".
    public sealed class File
    {
        public int version;
        public int baseCapacity = 3;
        public CrewDef[] crew = [];
    }

    const string OverrideFile = "crew_catalog.json";

    /// Families with more levels than this must be brought aboard and take berths; all others serve as soon as hired.
    const int MostLevelsAshore = 5;

    static readonly Dictionary<string, CrewDef> byId = [];
    /// <summary>
    /// Family key to the highest level listed for it, which decides whether the family is movable.
    /// </summary>
    static readonly Dictionary<string, int> maxLevels = [];
    static CrewDef[] all = [];
    static int baseCapacity = 3;
    static bool isLoaded;

    public static IReadOnlyList<CrewDef> All
    {
        get
        {
            Load();
            return all;
        }
    }

    /// Berths that every ship has.
    public static int BaseCapacity
    {
        get
        {
            Load();
            return baseCapacity;
        }
        set
        {
            // Loading comes first, or the first read afterwards would replace the new value with
            // the document's.
            Load();
            baseCapacity = value;
        }
    }

    public static CrewDef? Get(string? id)
    {
        Load();
        return string.IsNullOrEmpty(id) ? null : byId.GetValueOrDefault(id);
    }

    /// <summary>
    /// A key that no entry has gives 0, so such a family never counts as movable.
    /// </summary>
    public static int MaxLevel(string? key)
    {
        Load();
        return maxLevels.GetValueOrDefault(key ?? "");
    }

    /// <summary>
    /// The family's highest listed level decides, not the level of this definition: with six levels
    /// listed even level 1 is movable, with five none is.
    /// </summary>
    public static bool Movable(CrewDef? def) => def != null && MaxLevel(def.key) > MostLevelsAshore;

    public static void Load()
    {
        if (isLoaded)
            return;
        isLoaded = true;
        // Only a headless process looks for an override; when there is none, or it can't be read,
        // the built-in list serves.
        Use(App.Headless && Override() is { } file ? file : BuiltIn());
    }

    internal static void Use(File file)
    {
        isLoaded = true;
        // Held between 1 and 20: a document that says 0 gives 1 berth, one that says 50 gives 20.
        baseCapacity = Math.Clamp(file.baseCapacity, 1, 20);
        all = file.crew;
        byId.Clear();
        maxLevels.Clear();
        foreach (var def in all)
        {
            // An entry without an id stays in All, but can't be looked up and doesn't raise its
            // family's highest level.
            if (def.id == "")
                continue;
            // When two entries share an id, the later one is found.
            byId[def.id] = def;
            maxLevels[def.key] = Math.Max(def.level, maxLevels.GetValueOrDefault(def.key));
        }
    }

    internal static File? Override()
    {
        var path = ServerConfig.PathOf(OverrideFile);
        if (!System.IO.File.Exists(path))
            return null;
        // A failure while reading ends in a warning and null, so that Load falls back on the
        // built-in list.
        try
        {
            var text = HeldFile.ReadText(path);
            Log.Info($"Crew catalogue override: {path}");
            return Json.Read<File>(text) ?? new File();
        }
        catch (Exception e)
        {
            Log.Warning($"Crew override unreadable: {e.Message}");
            return null;
        }
    }

    internal static File BuiltIn() => Json.Read<File>(BuiltInText()) ?? new File();

    static string? BuiltInText()
    {
        using var resource = typeof(CrewCatalog).Assembly.GetManifestResourceStream("Crew/crew_catalog");
        return resource == null ? null : new StreamReader(resource).ReadToEnd();
    }
}
