/*
 * Checks the map catalogue, the sea's grid and the NPC tables, and gives one line of text for each
 * finding. Validation is the way in: it runs Validate, which chains lazy iterators, so they do
 * their work only when the getter spreads them into a list. That list may stay in the static field
 * validation, so whoever wants fresh findings sets the field to null before reading the property,
 * as LogValidation does. The prefix of a line is its only mark of severity.
 */
using System.Globalization;
using Harrowdeep.Catalogs;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Operations;

/// Finds what is wrong with the maps and with the plans of who sails where.
[ForOperators]
public static partial class WorldInspector
{
    /// <summary>
    /// Holds the findings of a run that was made with the nav grid built; null means that the next
    /// read checks anew.
    /// </summary>
    static List<string>? validation;

    /// Each begins with "error: " or "warn: ".
    public static List<string> Validation
    {
        get
        {
            if (validation != null)
                return validation;
            List<string> found = [.. Validate()];
            // Without the grid nobody knows yet what lies on land.
            if (ShipNavGrid.Built)
                validation = found;
            return found;
        }
    }

    public static void LogValidation()
    {
        validation = null;
        var errors = Validation.Count(static finding => finding.StartsWith("error", StringComparison.Ordinal));
        Log.Info(
            $"Map validation: {errors} errors, {Validation.Count - errors} warnings{string.Concat(Validation.Select(static finding => $"\n  {finding}"))}"
        );
    }

    static IEnumerable<string> Validate()
    {
        if (MapCatalog.Load() is not { } catalog)
            return ["error: Resources/Maps/MapCatalog missing"];
        var findings = OfMaps(catalog).Concat(OfStart(catalog));
        // Sea, plans and kinds are looked at only in a seamless catalogue; for others the maps and
        // the start map are all.
        return catalog.seamless ? findings.Concat(OfSea(catalog)).Concat(OfPlans()).Concat(OfKinds()) : findings;
    }

    static IEnumerable<string> OfMaps(MapCatalog catalog)
    {
        var seen = new HashSet<string>();
        foreach (var map in catalog.maps)
        {
            if (map == null)
            {
                yield return "error: empty slot in MapCatalog.maps";
                continue;
            }
            // A map without an id is named by its display name and skipped, since the duplicate
            // check and the later findings go by id.
            if (map.id.Length == 0)
            {
                yield return $"error: map '{map.displayName}' has no id";
                continue;
            }
            if (!seen.Add(map.id))
                yield return $"error: duplicate map id '{map.id}'";
            if (map.displayName.Length == 0)
                yield return $"warn: map {map.id} has no display name";
            if (Reach(map.playerSpawn) > MapGrid.Half)
                yield return $"error: map {map.id} player spawn {At(map.playerSpawn)} is outside the map (±{MapGrid.Half:0} m)";
            foreach (var gate in map.gates.Where(static gate => gate.targetMap.Length > 0))
            {
                if (catalog.Get(gate.targetMap) == null)
                    yield return $"error: map {map.id} link '{gate.id}' points to unknown map '{gate.targetMap}'";
                if (!MapGrid.TryParse(gate.id, out _))
                    yield return $"warn: map {map.id} link '{gate.id}' is not a compass direction (ignored by the grid)";
            }
        }
    }

    static IEnumerable<string> OfStart(MapCatalog catalog)
    {
        if (catalog.Get(catalog.startMapId) == null)
            yield return $"error: start map '{catalog.startMapId}' is not in the catalog";
    }

    static IEnumerable<string> OfSea(MapCatalog catalog)
    {
        var cells = new Dictionary<(int, int), string>();
        foreach (var id in catalog.seaMaps)
        {
            if (catalog.Get(id) == null)
                yield return $"error: sea map '{id}' is not in the catalog";
            if (!MapGrid.TryCoord(id, out var cell))
            {
                yield return $"error: sea map '{id}' has no grid position (no links to the others)";
                continue;
            }
            // The first map keeps the cell, so a third one in it is reported against the first
            // too.
            if (!cells.TryAdd(cell, id))
                yield return $"error: sea maps '{cells[cell]}' and '{id}' share grid cell ({cell.X}, {cell.Y})";
            // A way out must lead back: if A has B at one edge, B must have A at the opposite one.
            // An edge without a neighbour passes, but a neighbour with nothing on the way back is
            // reported, because "is var back" matches null as well.
            foreach (var edge in Enum.GetValues<EdgeDir>())
                if (
                    MapGrid.Neighbour(id, edge) is { } next
                    && MapGrid.Neighbour(next.id, MapGrid.Opposite(edge)) is var back
                    && back?.id != id
                )
                    yield return $"error: {id} → {edge} is {next.id}, but {next.id} → {MapGrid.Opposite(edge)} is {back?.id ?? "nothing"}";
        }
    }

    static IEnumerable<string> OfPlans()
    {
        foreach (var (code, plan) in NpcCatalog.Sea1)
        {
            if (SeaWorld.ByCode(code) is not { } region)
            {
                yield return $"warn: NPC table '{code}' has no map in the sea";
                continue;
            }
            foreach (var line in plan)
            {
                if (NpcCatalog.Get(line.type) == null)
                {
                    yield return $"error: {code} spawns unknown NPC type '{line.type}'";
                    continue;
                }
                if (line.count < 1)
                    yield return $"warn: {code} {line.type} count {line.count}";
                // The group is measured as a square, like the map: centre (300, 0, -400) with
                // radius 50 reaches 450.
                if (Reach(line.center) + line.radius > MapGrid.Half)
                    yield return $"warn: {code} {line.type} group (centre {At(line.center)}, radius {line.radius:0}) reaches past the map edge";
                // Plan centres are relative to their region, so its offset is added before the
                // grid is asked.
                if (ShipNavGrid.Built && ShipNavGrid.Blocked(region.offset + line.center))
                    yield return $"warn: {code} {line.type} group centre {At(line.center)} is on land (ships spawn around it)";
            }
        }
    }

    static IEnumerable<string> OfKinds()
    {
        foreach (var kind in NpcCatalog.All)
        {
            // Either value above 0 is enough: hp 0 with hpMax 500 passes.
            if (kind is { hp: <= 0, hpMax: <= 0 })
                yield return $"error: NPC type {kind.id} has no hull points";
            if (kind.name.Length == 0)
                yield return $"warn: NPC type {kind.id} has no name";
        }
    }

    /// <summary>
    /// The larger of the distances along X and Z, so that one comparison tests a square: (-300, 20,
    /// 120) gives 300. Height plays no part.
    /// </summary>
    static float Reach(Vector3 point) => Math.Max(MathF.Abs(point.X), MathF.Abs(point.Z));

    static string At(Vector3 point) => string.Create(CultureInfo.InvariantCulture, $"({point.X:0.00}, {point.Y:0.00}, {point.Z:0.00})");
}
