/*
 * Counts the sunk ships of each admiral's trigger kind, sends her out when the rule's number is
 * reached, and keeps the counts over a restart. LoadProgress has to run first: it opens the state
 * file SaveProgress writes to and fills the counts AdmiralsInit reads. From then on AdmiralSink
 * takes the sinkings: a trigger kind raises its count, the admiral herself sets it back to 0.
 * SpawnAdmiral records her in admiralAfloat, which IsOut reads so that she is not sent out twice.
 * AdmiralAttackers serves the combat code.
 */
using System.Globalization;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Npc;

/// Admirals come out when enough of their fleet are sunk, and pay everybody who wore them down by his share.
public sealed partial class NpcShipSpawner
{
    /// What of the sea's memory outlives a restart.
    sealed class Progress
    {
        public int raidersSunk;
        public string utc = "";
        public string[] admiralTriggers = [];
        public int[] admiralCounts = [];
    }

    const double ReturnAfter = 10;
    const float AdmiralDistance = 150,
        AdmiralSearch = 400,
        AdmiralRadius = 380;

    readonly Dictionary<string, int> admiralCount = [];
    readonly Dictionary<string, ShipHullHealth> admiralAfloat = [];

    StateFile<Progress>? progress;

    void AdmiralsInit()
    {
        // Who was afloat is not saved, but the count stays full until she sinks. A full count
        // after a restart therefore means she is still owed.
        foreach (var rule in NpcCatalog.Admirals)
            if (admiralCount.GetValueOrDefault(rule.trigger) >= CountFor(rule))
                StartRoutine(RespawnAfterRestart(rule));
    }

    /// <summary>
    /// The command line counts only together with the cheats switch and as a whole number above 0;
    /// otherwise the rule's own number holds.
    /// </summary>
    static int CountFor(NpcCatalog.AdmiralRule rule) =>
        ProfileArgs.Has("--dev-cheats")
        && int.TryParse(CommandLine.Get("--admiral-count"), CultureInfo.InvariantCulture, out var count)
        && count > 0
            ? count
            : rule.count;

    IEnumerator<Wait> RespawnAfterRestart(NpcCatalog.AdmiralRule rule)
    {
        yield return Wait.For(ReturnAfter);
        // The first zone whose plan holds the trigger kind. If there is none the key is null,
        // nobody is spawned and the count stays full.
        var zone = NpcCatalog.Sea1.FirstOrDefault(plan => plan.Value.Any(line => line.type == rule.trigger)).Key;
        if (zone != null && SeaWorld.ByCode(zone) is { } region)
            SpawnAdmiral(rule, region, Off(region.offset, AdmiralDistance), isRestored: true);
    }

    void AdmiralSink(ShipHullHealth hull, NpcType kind)
    {
        foreach (var rule in NpcCatalog.Admirals)
            if (kind.id == rule.admiral)
            {
                admiralAfloat.Remove(rule.admiral);
                admiralCount[rule.trigger] = 0;
                SaveProgress();
                Log.Info($"{kind.name} sunk; {rule.trigger} count back to 0");
            }
            else if (kind.id == rule.trigger && !IsOut(rule))
            {
                // Sinkings while she is out are not counted. With a rule of 10 the tenth brings
                // her; if that one lay outside every region, the eleventh tries again, since the
                // test is for at least 10.
                var count = admiralCount[rule.trigger] = admiralCount.GetValueOrDefault(rule.trigger) + 1;
                SaveProgress();
                Log.Info($"Admiral count {rule.trigger}: {count}/{CountFor(rule)}");
                if (count >= CountFor(rule) && SeaWorld.ZoneAt(hull.Position) is { } region)
                    SpawnAdmiral(rule, region, Off(hull.Position, AdmiralDistance), isRestored: false);
            }
    }

    bool IsOut(NpcCatalog.AdmiralRule rule) => admiralAfloat.TryGetValue(rule.admiral, out var ship) && ship && !ship.IsLost;

    void SpawnAdmiral(NpcCatalog.AdmiralRule rule, SeaWorld.Region region, Vector3 place, bool isRestored)
    {
        // Asked again because RespawnAfterRestart waits first, and a sinking in that time may
        // already have brought her out.
        if (IsOut(rule) || NpcCatalog.Get(rule.admiral) is not { } kind)
            return;
        var hull = SpawnOneTyped(
            kind,
            ShipNavGrid.WaterNear(place, region.offset, AdmiralSearch),
            region.code,
            region.offset,
            AdmiralRadius,
            isOneOff: true,
            hpFactor: 1
        );
        // Rounded after the draw, so the result can lie a little outside hpMin and hpMax.
        hull.ConfigureMaxHp(WholeThousand * MathF.Round(Dice.Shared.Range(rule.hpMin, rule.hpMax) / WholeThousand));
        admiralAfloat[rule.admiral] = hull;
        Log.Info($"{kind.name} sails out in {region.code} with {hull.MaxHp:N0} hull{(isRestored ? " (after a restart)" : "")}");
        EventManager.AnnounceNear(region.code, kind.name, $"{kind.name} has taken command in {region.Label}! Captains, to arms.");
    }

    /// The captains' ships that have hurt her and can still be fought.
    public static void AdmiralAttackers(ShipHullHealth admiral, List<ShipHullHealth> found)
    {
        // Cleared first, so a ship without an AdmiralHunt leaves the caller with an empty list,
        // not the last one.
        found.Clear();
        (admiral.Commission as AdmiralHunt)?.Attackers(found);
    }

    void SaveProgress()
    {
        var saved = progress!.Value;
        saved.raidersSunk = raidersSunk;
        saved.utc = Clock.Utc.ToString("o", CultureInfo.InvariantCulture);
        // Two arrays joined by index: keys and values of an unchanged dictionary come in the same
        // order.
        saved.admiralTriggers = [.. admiralCount.Keys];
        saved.admiralCounts = [.. admiralCount.Values];
        progress.Change();
    }

    void LoadProgress()
    {
        progress = new StateFile<Progress>(EventManager.RealmFile("npc_progress"), "NPC progress not saved");
        if (progress.Fault is { } fault)
            Log.Warning($"NPC progress unreadable, starting at 0: {fault}");
        var saved = progress.Value;
        // Held one below the goal, so a restored number never starts out already complete.
        raidersSunk = Math.Clamp(saved.raidersSunk, 0, NpcCatalog.RaidersForCommodore - 1);
        // Arrays of unequal length are read only as far as both reach, and a negative count
        // becomes 0.
        for (var i = 0; i < Math.Min(saved.admiralTriggers.Length, saved.admiralCounts.Length); i++)
            admiralCount[saved.admiralTriggers[i]] = Math.Max(0, saved.admiralCounts[i]);
        Log.Info($"Reef Raiders sunk (restored): {raidersSunk}/{NpcCatalog.RaidersForCommodore}");
        foreach (var (trigger, count) in admiralCount)
            Log.Info($"Admiral count (restored) {trigger}: {count}");
    }
}
