/*
 * Carries out the text commands with which operators check the maps and list, send out, remove or
 * sink NPC ships. Command chooses by the first word and leaves all but "validate" and "maps" to
 * NpcCommand, which chooses by the second and answers the rest with the usage. The handlers test
 * their words in turn and refuse with No at the first that does not fit, before anything in the
 * sea has changed. Ids of ships sent out here are kept in adminSpawned, and what was done to ships
 * goes to OpsReporter.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Operations;

/// What operators ask about the sea's own ships and maps, and the ships that they send out or take away.
[ForOperators]
public static partial class WorldInspector
{
    const string Usage = "usage: npc list [MAP] | npc spawn TYPE MAP [COUNT] | npc despawn NETID | npc sink NETID";
    /// <summary>
    /// The usage text in Spawn spells out this 10, so change both together. PlacesTried counts for
    /// each ship, not for the whole command.
    /// </summary>
    const int MostAtOnce = 10,
        PlacesTried = 40;
    /// <summary>
    /// Spread is half the side of the square in which places are drawn: x and z lie between -480
    /// and 480 from the region's offset.
    /// </summary>
    const float RoamRadius = 260,
        Spread = 480,
        KeelRoom = 40;

    /// Ships that operators sent out, by object id.
    static readonly HashSet<ulong> adminSpawned = [];

    /// <summary>
    /// Needs at least one word, as words[0] is read unchecked. The log gets only the first line of
    /// the answer, which may be a long list.
    /// </summary>
    public static Answer Command(string[] words, string by)
    {
        var answer = words[0].ToLowerInvariant() switch
        {
            "validate" => Done(Validated()),
            "maps" => Done(DescribeMaps()),
            _ => NpcCommand(words, by),
        };
        Log.Info($"World command by {by}: {string.Join(' ', words)} → {OpsReporter.FirstLine(answer.Text)}");
        return answer;
    }

    static string Validated()
    {
        validation = null;
        return Validation is { Count: > 0 } findings ? string.Join('\n', findings) : "maps and NPC roster valid";
    }

    static string DescribeMaps() =>
        string.Join(
            '\n',
            SnapshotMaps([], SnapshotNpcs(), [])
                .Select(static map =>
                    $"{map.code} {map.name}: {map.npcs} NPCs ({map.bosses} rare/boss, {map.eventNpcs} event), {map.glitters} glitters"
                )
        );

    static Answer NpcCommand(string[] words, string by) =>
        words.ElementAtOrDefault(1)?.ToLowerInvariant() switch
        {
            "list" => Done(List(words.ElementAtOrDefault(2))),
            "spawn" => Spawn(words, by),
            "despawn" => Remove(words, by),
            "sink" => Sink(words, by),
            _ => No(Usage),
        };

    static string List(string? map)
    {
        // The map must match the code exactly, case included; an unknown one gives "no NPCs" and
        // no error. Groups are sorted by map, then by type.
        var lines = SnapshotNpcs()
            .Where(npc => map == null || npc.map == map)
            .GroupBy(static npc => (npc.map, npc.type))
            .OrderBy(static group => group.Key)
            .Select(static group =>
                $"{group.Key.map} {group.Key.type}: {group.Count(static npc => !npc.sunk)} afloat, {group.Count(static npc => npc.sunk)} sunk"
            )
            .ToArray();
        return lines.Length > 0 ? string.Join('\n', lines) : "no NPCs" + (map == null ? "" : $" in {map}");
    }

    static Answer Spawn(string[] words, string by)
    {
        if (words.Length < 4)
            return No("usage: npc spawn TYPE MAP [COUNT]");
        if (NpcCatalog.Get(words[2]) is not { } kind)
            return No($"unknown NPC type '{words[2]}' ({string.Join(", ", NpcCatalog.All.Select(static kind => kind.id))})");
        if ((SeaWorld.ByCode(words[3]) ?? SeaWorld.Get(words[3])) is not { } region)
            return No($"unknown map '{words[3]}' ({string.Join(", ", SeaWorld.Regions.Select(static region => region.code))})");
        var count = 1;
        // Without a fifth word the count stays 1. "0", "11" and "x" are all refused here.
        if (words.Length > 4 && (!int.TryParse(words[4], CultureInfo.InvariantCulture, out count) || count is < 1 or > MostAtOnce))
            return No("usage: npc spawn TYPE MAP [COUNT 1..10]");
        if (!ShipNavGrid.Built)
            return No("failed: the nav grid is not built yet");
        if (!NpcShipSpawner.Instance)
            return No("failed: no NPC spawner on this server");
        // Sinking by command leaves the id in the set; it goes here, once its object can no longer
        // be found.
        adminSpawned.RemoveWhere(static id => !NetObject.Find(id)); // sunk since
        var sent = 0;
        // Each ship draws a place of her own, and one that finds none does not stop those after
        // her.
        for (var i = 0; i < count; i++)
            if (
                OpenWater(region, out var place)
                && NpcShipSpawner.Instance.SpawnEventNpc(kind, place, region.code, place, RoamRadius, 1, 1) is { } ship
            )
            {
                adminSpawned.Add(ship.Net.Id);
                sent++;
            }
        OpsReporter.Feed("npc", $"{by} spawned {sent} × {kind.name} in {region.code}");
        // A partial success is answered as a failure, but the ships that were sent stay: 3 of 5
        // leaves three at sea.
        return sent == count
            ? Done($"spawned {count} × {kind.name} in {region.Label}")
            : No($"failed: spawned {sent} of {count} (no open water found)");
    }

    /// False when none was found.
    static bool OpenWater(SeaWorld.Region region, out Vector3 place)
    {
        // Three points in a line along Z must be free: a place at z 100 is also tested at 60 and
        // 140.
        var keel = Vector3.UnitZ * KeelRoom;
        for (var i = 0; i < PlacesTried; i++)
        {
            place = region.offset + new Vector3(Dice.Shared.Range(-Spread, Spread), 0, Dice.Shared.Range(-Spread, Spread));
            if (!ShipNavGrid.Blocked(place) && !ShipNavGrid.Blocked(place + keel) && !ShipNavGrid.Blocked(place - keel))
                return true;
        }
        // Only fills the out parameter; this spot was not tested, so use the place only when the
        // result is true.
        place = region.offset;
        return false;
    }

    /// Takes a ship away as if she had never been there: nobody is paid for her, and whoever sent her is told.
    static Answer Remove(string[] words, string by)
    {
        if (!ulong.TryParse(words.ElementAtOrDefault(2), CultureInfo.InvariantCulture, out var id))
            return No("usage: npc despawn NETID");
        if (NpcWith(id) is not { } npc)
            return No($"no NPC with id {id}");
        if (npc.Type is { structure: true })
            return No($"failed: {NameOf(npc)} is an island's tower: use isle hp");
        var hull = npc.Get<ShipHullHealth>();
        if (hull?.Commission is { IsRemovable: false })
            return No($"failed: {NameOf(npc)} belongs to a captain's bonus map");
        // Name and region are read while the ship is still there, for the messages after the
        // despawn.
        var (name, region) = (NameOf(npc), SeaWorld.ZoneAt(npc.Position)?.code ?? "?");
        adminSpawned.Remove(id);
        hull?.SettleSinking();
        // Asked after SettleSinking, so that only a hull still afloat is recalled from its
        // commission. An NPC without a hull skips both steps and is despawned all the same.
        if (hull is { IsSunk: false })
            hull.Commission?.Recall(hull);
        npc.Net.Despawn();
        OpsReporter.Feed("npc", $"{by} removed {name} #{id} in {region}");
        return Done($"removed {name} #{id} in {region}");
    }

    static Answer Sink(string[] words, string by)
    {
        if (!ulong.TryParse(words.ElementAtOrDefault(2), CultureInfo.InvariantCulture, out var id))
            return No("usage: npc sink NETID");
        if (NpcWith(id) is not { } npc)
            return No($"no NPC with id {id}");
        if (npc.Get<ShipHullHealth>() is not { IsSunk: false } hull)
            return No($"NPC {id} is already sunk");
        // One point more than a full hull, so it does not matter how much is left: MaxHp 500 gives
        // 501. Unlike Remove, this goes the way of damage, with Nobody as the one who dealt it.
        hull.ApplyDamage(hull.MaxHp + 1, ShipHullHealth.Nobody);
        OpsReporter.Feed("npc", $"{by} sank {NameOf(npc)} #{id}");
        return Done($"sank {NameOf(npc)} #{id}");
    }

    /// <summary>
    /// Null when there is no object with this id, or when it has no NpcIdentity, so ids of other
    /// things are refused as well.
    /// </summary>
    static NpcIdentity? NpcWith(ulong id) => (NetObject.Find(id).OrNull()?.Get<NpcIdentity>()).OrNull();

    static string NameOf(NpcIdentity npc) => npc.Type?.name ?? npc.Name;
}
