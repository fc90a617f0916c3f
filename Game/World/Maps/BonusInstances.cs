using Harrowdeep.Ships;

namespace Harrowdeep.World.Maps;

/// The islands of bonus maps, laid into an arena while a captain fights there.
public static class BonusInstances
{
    static readonly Dictionary<int, SceneObject> open = [];

    static bool KnowsLand => App.Headless || NetSession.Current is { IsServer: true } or { IsListening: false };

    /// Lays every bonus map once while nobody is at sea yet: reading one would hold up a frame.
    public static void Prepare()
    {
        foreach (var bonus in Combat.BonusMaps.All)
        {
            Open(0, Combat.BonusMaps.MapOf(bonus));
            Close(0);
        }
    }

    /// Takes the place of whatever lay there. Without a map the arena is open water.
    public static void Open(int slot, MapDefinition? map)
    {
        if (slot < 0 || slot >= SeaWorld.Arenas.Count)
            return;
        Close(slot);
        var arena = SeaWorld.Arenas[slot];
        SeaWorld.SetArenaMap(slot, map);
        var name = "BonusContent_" + arena.code + "_";
        var content = map == null ? null : MapContent.Place(map, name + map.id, arena.offset);
        open[slot] = content ? content : new SceneObject(name + "empty");
        Stamp(arena);
        Log.Info($"Bonus instance {arena.code} opened: {map?.displayName ?? "?"}{(content == null ? " (no content)" : "")}");
    }

    public static void Close(int slot)
    {
        if (!open.Remove(slot, out var content))
            return;
        content.Destroy();
        SeaWorld.SetArenaMap(slot, null);
        if (slot < SeaWorld.Arenas.Count)
            Stamp(SeaWorld.Arenas[slot]);
        Log.Info($"Bonus instance B-{slot + 1} closed");
    }

    /// Ships steer by the land that is there now.
    static void Stamp(SeaWorld.Region arena)
    {
        const float Half = MapGrid.Half;
        if (KnowsLand)
            ShipNavGrid.Restamp(arena.offset.X - Half, arena.offset.Z - Half, 2 * Half, 2 * Half);
    }
}
