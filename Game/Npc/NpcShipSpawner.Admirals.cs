using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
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

    /// By admiral: what each client has done to her, in the order of their first blows.
    static readonly Dictionary<ShipHullHealth, List<(ulong Client, float Damage)>> AdmiralDamage = [];

    readonly Dictionary<string, int> admiralCount = [];
    readonly Dictionary<string, ShipHullHealth> admiralAfloat = [];

    static string ProgressFile => EventManager.RealmFile("npc_progress");

    void AdmiralsInit()
    {
        ShipHullHealth.ServerDamaged += OnAdmiralDamaged;
        foreach (var rule in NpcCatalog.Admirals)
            if (admiralCount.GetValueOrDefault(rule.trigger) >= CountFor(rule))
                StartRoutine(RespawnAfterRestart(rule));
    }

    static int CountFor(NpcCatalog.AdmiralRule rule) =>
        ProfileArgs.Has("--dev-cheats")
        && int.TryParse(CommandLine.Get("--admiral-count"), CultureInfo.InvariantCulture, out var count)
        && count > 0
            ? count
            : rule.count;

    IEnumerator<Wait> RespawnAfterRestart(NpcCatalog.AdmiralRule rule)
    {
        yield return Wait.For(ReturnAfter);
        var zone = NpcCatalog.Sea1.FirstOrDefault(plan => plan.Value.Any(line => line.type == rule.trigger)).Key;
        if (zone != null && Region(zone) is { } region)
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
                var count = admiralCount[rule.trigger] = admiralCount.GetValueOrDefault(rule.trigger) + 1;
                SaveProgress();
                Log.Info($"Admiral count {rule.trigger}: {count}/{CountFor(rule)}");
                if (count >= CountFor(rule) && SeaWorld.ZoneAt(hull.Position) is { } region)
                    SpawnAdmiral(rule, region, Off(hull.Position, AdmiralDistance), isRestored: false);
            }
    }

    bool IsOut(NpcCatalog.AdmiralRule rule) => admiralAfloat.TryGetValue(rule.admiral, out var ship) && ship && !ship.IsSunk;

    void SpawnAdmiral(NpcCatalog.AdmiralRule rule, SeaWorld.Region region, Vector3 place, bool isRestored)
    {
        if (IsOut(rule) || NpcCatalog.Get(rule.admiral) is not { } kind)
            return;
        var hull = SpawnOneTyped(
            kind,
            WaterNear(place, region.offset, AdmiralSearch),
            region.code,
            region.offset,
            AdmiralRadius,
            isOneOff: true,
            hpFactor: 1
        );
        hull.ConfigureMaxHp(WholeThousand * MathF.Round(Dice.Shared.Range(rule.hpMin, rule.hpMax) / WholeThousand));
        admiralAfloat[rule.admiral] = hull;
        AdmiralDamage[hull] = [];
        Log.Info($"{kind.name} sails out in {region.code} with {hull.MaxHp:N0} hull{(isRestored ? " (after a restart)" : "")}");
        EventManager.AnnounceNear(region.code, kind.name, $"{kind.name} has taken command in {region.Label}! Captains, to arms.");
    }

    static void OnAdmiralDamaged(ShipHullHealth hull, ulong attacker, float dealt)
    {
        if (dealt <= 0 || attacker is 0 or ShipHullHealth.Nobody || !AdmiralDamage.TryGetValue(hull, out var tally))
            return;
        var known = tally.FindIndex(entry => entry.Client == attacker);
        if (known < 0)
            tally.Add((attacker, dealt));
        else
            tally[known] = (attacker, tally[known].Damage + dealt);
    }

    /// The captains' ships that have hurt her and can still be fought.
    public static void AdmiralAttackers(ShipHullHealth admiral, List<ShipHullHealth> found)
    {
        found.Clear();
        if (!AdmiralDamage.TryGetValue(admiral, out var tally))
            return;
        foreach (var (client, _) in tally)
            if (ShipHullHealth.ShipOf(client) is { IsSunk: false } ship && !ShipLoadout.IsStealthed(ship))
                found.Add(ship);
    }

    public static Dictionary<ulong, float> Shares(IReadOnlyCollection<(ulong Client, float Damage)> damage)
    {
        var total = damage.Sum(static entry => Math.Max(0, entry.Damage));
        return total <= 0
            ? []
            : damage.Where(static entry => entry.Damage > 0).ToDictionary(static entry => entry.Client, entry => entry.Damage / total);
    }

    /// Paid when she goes down; whoever has left the sea by then keeps his share from nobody.
    public static void AdmiralReward(ShipHullHealth sunk, ulong lastAttacker)
    {
        if (NpcCatalog.FromName(sunk.Name) is not { } kind || NpcCatalog.AdmiralFor(kind.id) is not { } rule)
            return;
        AdmiralDamage.Remove(sunk, out var tally);
        var shares = Shares(tally is { Count: > 0 } ? tally : [(lastAttacker, 1)]);
        var present = shares
            .Select(static entry => (Captain: ShipHullHealth.ShipOf(entry.Key)?.Get<CaptainProfile>(), Share: entry.Value))
            .Where(static entry => entry.Captain)
            .ToArray();
        var top = present.Length > 0 ? present.MaxBy(static entry => entry.Share).Captain : null;
        foreach (var (captain, share) in present)
        {
            captain!.ServerGrantAdmiralReward(
                kind.name,
                Part(rule.gold),
                Part(rule.xp),
                Part(rule.pearls),
                share,
                shares.Count,
                hasLoot: true
            );
            if (captain == top && rule.crew.Length > 0)
                captain.ServerGrantCrew(rule.crew, rule.crewDays, "admiral:" + kind.name);
            long Part(long pool) => (long)Math.Round((double)share * pool);
        }
        Log.Info($"{kind.name} reward: {shares.Count} captain(s) fought, {present.Length} paid");
        if (SeaWorld.ZoneAt(sunk.Position)?.code is { } zone)
            EventManager.AnnounceNear(
                zone,
                kind.name,
                shares.Count < 2
                    ? $"{kind.name} has been sunk in {zone}!"
                    : $"{kind.name} has been sunk in {zone} by {shares.Count} captains!"
            );
    }

    void SaveProgress()
    {
        try
        {
            AtomicFile.WriteJson(
                ProgressFile,
                new Progress
                {
                    raidersSunk = raidersSunk,
                    utc = Clock.Utc.ToString("o", CultureInfo.InvariantCulture),
                    admiralTriggers = [.. admiralCount.Keys],
                    admiralCounts = [.. admiralCount.Values],
                }
            );
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"NPC progress not saved: {e.Message}");
        }
    }

    void LoadProgress()
    {
        var file = ProgressFile;
        if (!File.Exists(file))
            return;
        try
        {
            var saved = Json.Read<Progress>(File.ReadAllText(file)) ?? throw new InvalidDataException("it is empty");
            raidersSunk = Math.Clamp(saved.raidersSunk, 0, NpcCatalog.RaidersForCommodore - 1);
            for (var i = 0; i < Math.Min(saved.admiralTriggers.Length, saved.admiralCounts.Length); i++)
                admiralCount[saved.admiralTriggers[i]] = Math.Max(0, saved.admiralCounts[i]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or System.Text.Json.JsonException)
        {
            Log.Warning($"NPC progress unreadable, starting at 0: {e.Message}");
            Guard.Run(() => File.Move(file, file + ".bad", overwrite: true), "Setting the NPC progress aside");
        }
        Log.Info($"Reef Raiders sunk (restored): {raidersSunk}/{NpcCatalog.RaidersForCommodore}");
        foreach (var (trigger, count) in admiralCount)
            Log.Info($"Admiral count (restored) {trigger}: {count}");
    }
}
