namespace Harrowdeep.World.Maps;

/// All maps, the one to start on, and those that form the joined sea.
public sealed class MapCatalog
{
    public string startMapId = "emerald";
    public bool seamless = true;
    public string[] seaMaps = ["emerald", "palmshade", "lantern", "corsair"];
    public int seaNumber = 1; // for codes of regions whose map has none
    public bool seaPve = true; // unless a map says otherwise
    public MapDefinition[] maps = [];

    static MapCatalog? loaded;
    static bool isLoaded;

    /// The catalog, or null when the program was shipped without one.
    public static MapCatalog? Load()
    {
        if (isLoaded)
            return loaded;
        isLoaded = true;
        if (GameRes.Load<TextAsset>("Maps/MapCatalog") is not { } text)
            return null;
        loaded = Json.Read<MapCatalog>(text.Text);
        if (loaded != null && CommandLine.Has("--single-maps"))
            loaded.seamless = false; // for tests of journeys between servers
        return loaded;
    }

    public MapDefinition? Start => Get(startMapId) ?? maps.FirstOrDefault();

    public MapDefinition? Get(string? id) => Array.Find(maps, m => string.Equals(m.id, id, StringComparison.OrdinalIgnoreCase));

    internal static void Use(MapCatalog? catalog) => (loaded, isLoaded) = (catalog, catalog != null);
}
