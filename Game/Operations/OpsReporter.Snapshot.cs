/*
 * Gathers captains, ships, regions, events and the process's own health into one OpsSnapshot.
 * Report sends the whole record to the harbour office, while Snapshot gives an admin's panel the
 * same with a shorter feed. Build fills in steps that lean on each other: captains and ships
 * first, then the regions, which count both, then the health, which counts the ships. The frame
 * and error watches run all the while and are only read here.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Events.Crusade;
using Harrowdeep.Events.Jolly;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Operations;

/// The whole sea in one record. All of it is new each time: another thread writes it out.
[ForOperators]
public sealed partial class OpsReporter
{
    /// <summary>
    /// The newest of the feed; the office gets all that is kept.
    /// </summary>
    const int FedToPanels = 20;
    const float Degraded = 30; // frames a second
    const string NoDesign = "The Elite";
    const float Mebibyte = 1 << 20;

    readonly FrameWatch frames = new();
    readonly ErrorWatch errors = new();

    /// For an admin's panel. Null where nobody reports.
    public static OpsSnapshot? Snapshot()
    {
        if (!instance || !NetSession.Current.IsServer)
            return null;
        var snapshot = instance.Build();
        // With 60 lines the first 40 go. Build copied the list, so the reporter's own feed stays
        // whole.
        snapshot.feed.RemoveRange(0, Math.Max(0, snapshot.feed.Count - FedToPanels));
        return snapshot;
    }

    internal OpsSnapshot Build()
    {
        var sea = EventManager.Instance.OrNull();
        var snapshot = new OpsSnapshot
        {
            utc = Clock.Utc.ToString("o", CultureInfo.InvariantCulture),
            players = [.. CaptainRegistry.All.Select(static captain => Row(captain, false))],
            // The last report has none: whoever goes on with them need not wait until this server's lease ends.
            events = App.IsQuitting ? [] : sea?.OpsEvents() ?? [],
            claims = App.IsQuitting ? [] : GuildIslands.Claims,
            definitions = sea?.OpsDefinitions() ?? [],
            crusade = CrimsonCrusade.Ops() ?? new(),
            jolly = JollyRogerDay.Ops() ?? new(),
            feed = [.. feed],
            npcs = WorldInspector.SnapshotNpcs(),
            validation = WorldInspector.Validation,
        };
        // Must come before the maps, or lingering ships would be missing from their regions'
        // counts.
        snapshot.players.AddRange(CaptainRegistry.Lingering.Select(static captain => Row(captain, true)));
        // Counts the rows gathered above instead of looking at the sea again, so the regions agree
        // with the lists beside them. In the last report the events are empty, and so are their
        // names here.
        snapshot.maps = WorldInspector.SnapshotMaps(snapshot.players, snapshot.npcs, snapshot.events);
        snapshot.server = Health(sea, snapshot.npcs);
        return snapshot;
    }

    /// <summary>
    /// The status follows the last closed window of FrameWatch alone: 29.9 frames a second is
    /// degraded, 30 is ok, and errors play no part. The npcs are counted from the listed rows, so
    /// their number can't pass the limit of that list.
    /// </summary>
    OpsHealth Health(EventManager? sea, List<OpsNpc> npcs) =>
        new()
        {
            map = MapSession.CurrentMapId,
            realm = sea ? EventManager.Realm : "",
            instance = ProcessInstance,
            status = frames.Fps < Degraded ? "degraded" : "ok",
            version = App.Version,
            port = CaptainRegistry.Port,
            clients = NetSession.Current.Clients.Count,
            objects = NetWorld.Current?.Count ?? 0,
            tickRate = NetConfig.TickRate,
            errors = errors.Errors,
            warnings = errors.Warnings,
            uptime = (float)frames.Uptime,
            fps = frames.Fps,
            cpu = frames.CpuPercent,
            ramMb = Environment.WorkingSet / Mebibyte,
            frameMsAvg = frames.FrameMs,
            frameMsMax = frames.LongestMs,
            stalls = frames.Stalls,
            npcs = npcs.Count(static npc => !npc.sunk),
            lastErrors = errors.Latest,
        };

    /// <summary>
    /// Harbour and joining are what a captain without a ship keeps; Locate replaces them once there
    /// is a hull. The round trip is not asked for a lingering captain: his ping stays at -1,
    /// unknown.
    /// </summary>
    static OpsPlayer Row(Captain captain, bool isLingering)
    {
        var p = captain.Profile;
        var row = new OpsPlayer
        {
            uid = p.uid,
            account = p.uid,
            name = p.name,
            ship = p.activeDesign.Length > 0 ? p.activeDesign : NoDesign,
            rank = RankCatalog.Name(RankCatalog.RankOf(p)),
            map = "harbour",
            status = "joining",
            level = p.level,
            eliteLevel = p.eliteLevel,
            clientId = (int)captain.ClientId,
            ping = isLingering ? -1 : NetSession.Current.RoundTripMsOf(captain.ClientId),
        };
        if (captain.Ship && captain.Ship.Get<ShipHullHealth>() is { } hull)
            Locate(row, hull);
        // Comes after Locate, so it overrides sailing and sunk, while place and hull points
        // remain.
        if (isLingering)
            row.status = "lingering";
        return row;
    }

    static void Locate(OpsPlayer row, ShipHullHealth hull)
    {
        var place = hull.Position;
        // Outside all regions the row keeps "harbour".
        row.map = SeaWorld.ZoneAt(place)?.code ?? row.map;
        row.status = hull.IsSunk ? "sunk" : "sailing";
        row.hp = hull.Hp;
        row.maxHp = hull.MaxHp;
        row.x = place.X;
        row.z = place.Z;
    }
}
