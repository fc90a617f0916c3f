/*
 * Decides when the great ones appear. BeginSeaRules sets the first times and subscribes OnSunk,
 * and from then on two paths run. OnUpdate goes by the clock: it sends boss and beast and lets
 * hurt Clawmaws call their young. OnSunk goes by events: it counts raiders and sends the
 * commodore. The last ship of each sort stays in a field, so that no second one joins her while
 * she is about. Nothing here runs until hasSeaRules is set.
 */
using System.Globalization;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Npc;

/// What brings out the great ones: time, the sinking of raiders, a Clawmaw in need.
public sealed partial class NpcShipSpawner
{
    const float Fright = 0.95f; // a hull above it has forgotten its wounds
    const float CallDistance = 24,
        CallRadius = 90,
        CommodoreDistance = 180,
        CommodoreRadius = 300,
        BossRadius = 420,
        BeastRadius = 380;
    /// <summary>
    /// Zone code for ships sent out from a place that lies in no region.
    /// </summary>
    const string LastResort = "2-1";

    /// <summary>
    /// Calls made since the hull was last whole, which is also the index of the next threshold in
    /// ClawlingAt. SpawnTyped enters each Clawmaw with 0.
    /// </summary>
    readonly Dictionary<ShipHullHealth, int> clawmaws = [];
    /// <summary>
    /// Kept between frames to spare a new list each time; its content is good only within one
    /// WatchClawmaws.
    /// </summary>
    readonly List<ShipHullHealth> calling = [];
    bool hasSeaRules;
    int raidersSunk;
    double bossAt,
        beastAt;
    ShipHullHealth? commodore,
        boss,
        beast;

    void BeginSeaRules()
    {
        hasSeaRules = true;
        // The command line changes only the first wait; IsDue goes on with the catalogue's
        // interval.
        bossAt = Clock.Time + FirstDelay("--boss-in", NpcCatalog.BossInterval);
        beastAt = Clock.Time + FirstDelay("--beast-in", NpcCatalog.BeastInterval);
        ShipHullHealth.ServerSunk += OnSunk;
        LoadProgress();
        AdmiralsInit();
    }

    void EndSeaRules()
    {
        if (!hasSeaRules)
            return;
        // The event is static and would otherwise go on calling a destroyed spawner.
        ShipHullHealth.ServerSunk -= OnSunk;
    }

    /// <summary>
    /// A missing or unreadable option gives the usual delay. The invariant culture reads "12.5"
    /// alike on all machines.
    /// </summary>
    static double FirstDelay(string option, double usual) =>
        double.TryParse(CommandLine.Get(option), NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) ? seconds : usual;

    protected override void OnUpdate()
    {
        if (!hasSeaRules)
            return;
        if (clawmaws.Count > 0)
            WatchClawmaws();
        // IsDue stands first and moves the clock on, so if the region isn't found, this turn is
        // lost and the next try comes a whole interval later.
        if (IsDue(ref beastAt, NpcCatalog.BeastInterval, beast) && SeaWorld.ByCode(NpcCatalog.BeastZone) is { } shallows)
        {
            beast = Send(NpcCatalog.BeastId, shallows, new(Spread(250), 0, Dice.Shared.Range(-100f, 300f)), BeastRadius);
            Log.Info($"Beast: the Duskwing Ray surfaces in {shallows.Label}");
        }
        if (IsDue(ref bossAt, NpcCatalog.BossInterval, boss) && SeaWorld.ByCode(Dice.Shared.Pick(NpcCatalog.BossZones)) is { } waters)
        {
            boss = Send(NpcCatalog.BossId, waters, new(Spread(300), 0, Dice.Shared.Range(150f, 350f)), BossRadius);
            Log.Info($"Boss: The Drowned Commodore rises in {waters.Label}");
        }
    }

    /// A check that finds the last one still afloat waits a whole interval again.
    static bool IsDue(ref double at, double every, ShipHullHealth? last)
    {
        if (Clock.Time < at)
            return false;
        at = Clock.Time + every;
        // One never sent or already destroyed counts as gone; one that still exists must be lost.
        return !last || last.IsLost;
    }

    /// <summary>
    /// The place is relative to the region's offset, which is also the middle of the ship's
    /// roaming.
    /// </summary>
    ShipHullHealth Send(string kind, SeaWorld.Region region, Vector3 place, float radius) =>
        SpawnOneTyped(
            NpcCatalog.Get(kind)!,
            ShipNavGrid.WaterNear(region.offset + place, region.offset, radius),
            region.code,
            region.offset,
            radius,
            isOneOff: true,
            hpFactor: 1
        );

    static float Spread(float most) => Dice.Shared.Range(-most, most);

    static Vector3 Off(Vector3 from, float distance) =>
        SeaWorld.Clamp(from + Vector3.Transform(Vector3.UnitZ, Turn.Yaw(Dice.Shared.Range(0f, 360f))) * distance);

    /// Each calls its young three times as its shell cracks, once a frame at most; healed, it starts anew.
    void WatchClawmaws()
    {
        calling.Clear();
        // Removing a key or overwriting its value leaves this enumeration valid; adding a key
        // would not.
        foreach (var (claw, calls) in clawmaws)
        {
            if (!claw)
                clawmaws.Remove(claw);
            else if (claw.IsSunk)
                continue;
            else if (claw.Normalized > Fright)
            {
                // Back to 0, so each threshold can call again once the hull is hurt anew.
                if (calls > 0)
                    clawmaws[claw] = 0;
            }
            else if (calls < NpcCatalog.ClawlingAt.Length && claw.Normalized <= NpcCatalog.ClawlingAt[calls])
                calling.Add(claw);
        }
        foreach (var claw in calling)
        {
            // One step per frame: a blow that passes two thresholds at once brings a call in this
            // frame and another in the next, as the raised count then points to the next
            // threshold.
            clawmaws[claw]++;
            var zone = SeaWorld.ZoneAt(claw.Position)?.code ?? LastResort;
            for (var i = 0; i < NpcCatalog.ClawlingsPerCall; i++)
                SpawnOneTyped(
                    NpcCatalog.Get(NpcCatalog.ClawlingId)!,
                    ShipNavGrid.WaterNear(Off(claw.Position, CallDistance), claw.Position, CallRadius),
                    zone,
                    claw.Position,
                    CallRadius,
                    isOneOff: true,
                    hpFactor: 1
                );
            Log.Info(
                $"{claw.Name} at {claw.Normalized:P0} calls {NpcCatalog.ClawlingsPerCall} Clawlings (call {clawmaws[claw]}/{NpcCatalog.ClawlingAt.Length})"
            );
        }
    }

    void OnSunk(ShipHullHealth hull)
    {
        // Event ships count for neither admirals nor raiders, and a hull whose name the catalogue
        // doesn't know is none of the sea's own.
        if (hull.Commission is { IsEvent: true } || NpcCatalog.FromName(hull.Name) is not { } kind)
            return;
        AdmiralSink(hull, kind);
        if (kind.id != NpcCatalog.RaiderId)
            return;
        raidersSunk++;
        Log.Info($"Reef Raiders sunk: {raidersSunk}/{NpcCatalog.RaidersForCommodore}");
        SaveProgress();
        // While a commodore is still about, the count runs on past the mark; the first raider sunk
        // after she is lost then brings the next one at once.
        if (raidersSunk < NpcCatalog.RaidersForCommodore || commodore && !commodore.IsLost)
            return;
        raidersSunk = 0;
        SaveProgress();
        var region = SeaWorld.ZoneAt(hull.Position);
        var place = Off(hull.Position, CommodoreDistance);
        // Outside all regions she roams round her own starting place.
        var middle = region?.offset ?? place;
        commodore = SpawnOneTyped(
            NpcCatalog.Get(NpcCatalog.CommodoreId)!,
            ShipNavGrid.WaterNear(place, middle, CommodoreRadius),
            region?.code ?? LastResort,
            middle,
            CommodoreRadius,
            isOneOff: true,
            hpFactor: 1
        );
        Log.Info($"The Raider Commodore sails out in {region?.Label}");
    }
}
