using System.Text.Json;
using Harrowdeep.Catalogs;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// The events that this sea knows, in their document's order.
sealed class EventDefinitions
{
    const string Shipped = "Events/events";
    const int MostWaves = 100;
    const int MostShips = 400; // of one row

    readonly OrderedDictionary<string, EventDef> byId = [];

    public IReadOnlyList<EventDef> All => byId.Values;
    public string Ids => string.Join(", ", byId.Keys);

    public EventDef? Get(string id) => byId.GetValueOrDefault(id);

    /// When the sea opens: without a sound document of the operators' the shipped events sail.
    public void Open()
    {
        if (Load() != null)
            Use(Json.Read<EventDefList>(ShippedText));
    }

    /// The operators' own document, else the one that comes with the game. Null, or why the old events stay in force.
    public string? Load()
    {
        EventDefList? document;
        try
        {
            document = Json.Read<EventDefList>(Text());
        }
        catch (Exception e)
            when (e is IOException or UnauthorizedAccessException or JsonException or FormatException or InvalidOperationException)
        {
            Log.Warning($"Events: definitions unreadable: {e.Message}");
            return e.Message;
        }
        Use(document);
        return null;
    }

    void Use(EventDefList? document)
    {
        byId.Clear();
        foreach (var def in document?.events ?? [])
            if (def is { id.Length: > 0 })
                byId[def.id] = WithSoundRows(def);
    }

    static string? ShippedText => GameRes.Load<TextAsset>(Shipped)?.Text;

    static string? Text()
    {
        var own = ServerConfig.PathOf("events.json");
        if (!File.Exists(own))
            return ShippedText;
        Log.Info($"Events: definitions from {own}");
        return HeldFile.ReadText(own);
    }

    /// Ships that can't come must not be waited for.
    static EventDef WithSoundRows(EventDef def)
    {
        def.spawns.RemoveAll(row =>
        {
            if (
                row is { count: > 0 and <= MostShips, wave: >= 0 and < MostWaves }
                && NpcCatalog.Get(row.npcType) != null
                && RegionOf(row) != null
            )
                return false;
            Log.Warning($"Events: bad spawn {row?.npcType} in {row?.zone} ({def.id})");
            return true;
        });
        return def;
    }

    public static SeaWorld.Region? RegionOf(EventSpawnDef row) => SeaWorld.ByCode(row.zone);
}
