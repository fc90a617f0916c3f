/*
 * Turns the live ships and the sea's regions into plain rows for a snapshot. SnapshotNpcs lists
 * the spawned ships that have a hull, each with her region and kind. SnapshotMaps then takes those
 * rows, with the captains' and events' rows, and counts them by region code, so it must be called
 * after they are complete. Only the glitters are read from the live sea at that point.
 */
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Operations;

/// The sea's ships and regions, a row each.
[ForOperators]
public static partial class WorldInspector
{
    const int MostNpcs = 400;

    public static List<OpsNpc> SnapshotNpcs()
    {
        var rows = new List<OpsNpc>();
        foreach (var npc in Live.All<NpcIdentity>())
        {
            // Ships passed over for want of a hull don't use up the limit. Those beyond it are
            // missing from the regions' counts as well.
            if (rows.Count == MostNpcs)
                break;
            if (npc.IsSpawned && npc.Get<ShipHullHealth>() is { } hull)
                rows.Add(Row(npc, hull));
        }
        return rows;
    }

    static OpsNpc Row(NpcIdentity npc, ShipHullHealth hull)
    {
        var place = npc.Position;
        return new OpsNpc
        {
            id = npc.Net.Id,
            type = npc.Type?.id ?? npc.Name,
            name = NameOf(npc),
            map = SeaWorld.ZoneAt(place)?.code ?? "?",
            kind = KindOf(npc, hull),
            hp = hull.Hp,
            maxHp = hull.MaxHp,
            x = place.X,
            z = place.Z,
            sunk = hull.IsSunk,
        };
    }

    /// <summary>
    /// The first match wins, so each ship has one kind: a boss spawned by an admin is "admin", a
    /// boss of an event is "event".
    /// </summary>
    static string KindOf(NpcIdentity npc, ShipHullHealth hull) =>
        adminSpawned.Contains(npc.Net.Id) ? "admin"
        : hull.Commission is { IsEvent: true } ? "event"
        : npc.Type is { boss: true } ? "boss"
        : npc.Type is { oneOff: true } ? "rare"
        : "roster";

    /// In the order of the sea's regions.
    public static List<OpsMap> SnapshotMaps(List<OpsPlayer> players, List<OpsNpc> npcs, List<OpsEvent> events)
    {
        var maps = SeaWorld.Regions.Select(region => Row(region, events)).ToList();
        // Codes must differ between regions: ToDictionary throws on a duplicate. The rows are
        // shared with the list, so counting through the dictionary fills what is returned.
        var byCode = maps.ToDictionary(static map => map.code);
        // Captains in "harbour" match no code and are counted nowhere. Sunk and lingering ones do
        // count where they lie.
        foreach (var player in players)
            if (byCode.GetValueOrDefault(player.map) is { } map)
                map.players++;
        foreach (var npc in npcs)
            if (!npc.sunk && byCode.GetValueOrDefault(npc.map) is { } map)
                Count(npc, map);
        foreach (var glitter in SeaGlitters.Live.Values)
            if (SeaWorld.ZoneAt(new Vector3(glitter.x, 0, glitter.z)) is { } region && byCode.GetValueOrDefault(region.code) is { } map)
                map.glitters++;
        return maps;
    }

    static void Count(OpsNpc npc, OpsMap map)
    {
        map.npcs++;
        // Goes by the kind, so bosses of events or admins are not counted here; the former go to
        // eventNpcs, the latter only to npcs.
        if (npc.kind is "boss" or "rare")
            map.bosses++;
        if (npc.kind == "event")
            map.eventNpcs++;
    }

    /// <summary>
    /// The counts start at zero and are filled by SnapshotMaps. The three states form one pattern,
    /// so the test of the zones applies to each of them; an event in another state is not named.
    /// </summary>
    static OpsMap Row(SeaWorld.Region region, List<OpsEvent> events) =>
        new()
        {
            code = region.code,
            id = region.def.id,
            name = region.def.displayName,
            pve = region.pve,
            events =
            [
                .. events
                    .Where(row =>
                        row.state is "Starting" or "Active" or "Ending" && row.zones.Contains(region.code, StringComparison.Ordinal)
                    )
                    .Select(static row => row.name),
            ],
        };
}
