/*
 * Fills the sea with ships once the server's session is up, and spawns more on request. OnStart
 * leads through SpawnWhenReady to SpawnAll, which takes one of two roads: the catalogue's plan for
 * each region, followed by sea rules and census, or plain groups on a single map. Ships with a
 * kind go through SpawnOneTyped, those without through SpawnOne; both finish the setup before they
 * spawn the ship on the network. Other code reaches the running spawner through Instance.
 */
using Harrowdeep.Balance;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Npc;

/// Puts the sea's own ships to sea: each region's plan at the start, and whatever others ask for later. On the sea server.
public sealed partial class NpcShipSpawner : Component
{
    const double Patience = 10;
    /// <summary>
    /// Hull ranges that reach this far are rounded to whole thousands; smaller ones are used as
    /// drawn.
    /// </summary>
    const float WholeThousand = 1000;

    /// <summary>
    /// Goes into the name of each ship with a kind and rises by one each time, so two ships of the
    /// same kind and zone get different numbers.
    /// </summary>
    int serial;

    public static NpcShipSpawner? Instance { get; private set; }

    protected override void OnCreate() => Instance = this;

    protected override void OnDestroy()
    {
        EndSeaRules();
        // A newer spawner may have taken the place already and must keep it.
        if (Instance == this)
            Instance = null;
    }

    protected override void OnStart() => StartRoutine(SpawnWhenReady());

    IEnumerator<Wait> SpawnWhenReady()
    {
        var since = Clock.Unscaled;
        // Waits for a listening server, but no longer than 10 s of unscaled time. After that only
        // IsServer is asked, so a server not yet listening spawns all the same.
        while (!(NetSession.Current is { IsServer: true, IsListening: true }) && Clock.Unscaled - since < Patience)
            yield return Wait.NextFrame;
        if (NetSession.Current.IsServer)
            SpawnAll();
    }

    void SpawnAll()
    {
        if (!SeaWorld.Active)
        {
            SpawnSingleMap();
            return;
        }
        // Centers in the plan are relative to the region's offset. A region without a plan gets no
        // ships from it.
        foreach (var region in SeaWorld.Regions)
        foreach (var line in NpcCatalog.Sea1.GetValueOrDefault(region.code) ?? [])
            SpawnTyped(NpcCatalog.Get(line.type), line.count, region.offset + line.center, line.radius, region.code, line.exact);
        BeginSeaRules();
        StartRoutine(ZoneCensus());
        WorldInspector.LogValidation();
        // The self-test sinks ships of the running sea, so it takes both switches.
        if (ProfileArgs.Has("--npc-selftest") && ProfileArgs.Has("--dev-cheats"))
            StartRoutine(SelfTest());
    }

    /// A ring of one kind round a place.
    void SpawnTyped(NpcType? kind, int count, Vector3 center, float radius, string zone, bool exact)
    {
        if (kind == null || count <= 0)
            return;
        // The balance setting scales only ordinary ships; creatures and lines marked exact keep
        // the planned number.
        if (!kind.creature && !exact)
            count = Multiplied(count);
        for (var i = 0; i < count; i++)
        {
            // With 4 ships and a radius of 100, they stand about a quarter turn apart, by turns 35
            // and 70 from the center. The random angle is drawn for each ship, so the spacing is
            // uneven.
            var place = center + Along(i * MathF.Tau / count + (float)Dice.Shared.Unit()) * (radius * (i % 2 == 0 ? 0.35f : 0.7f));
            var hull = SpawnOneTyped(
                kind,
                ShipNavGrid.WaterNear(place, center, radius),
                zone,
                center,
                radius,
                isOneOff: false,
                hpFactor: 1
            );
            // Only ships entered here are watched for calls; SpawnEventNpc makes no such entry.
            if (kind.id == NpcCatalog.ClawmawId)
                clawmaws.Add(hull, 0);
        }
    }

    /// For events, towers and hunts: a ship that never comes back by herself and stays round her place.
    public ShipHullHealth? SpawnEventNpc(
        NpcType kind,
        Vector3 position,
        string? zone,
        Vector3 roamCenter,
        float roamRadius,
        float hpMul,
        float dmgMul,
        Commission? commission = null
    )
    {
        // The hp factor counts only for a kind without a hull range of its own, see HullOf.
        var hull = SpawnOneTyped(kind, position, zone ?? "", roamCenter, roamRadius, isOneOff: true, hpMul);
        // Replaces the hunt that SpawnOneTyped gives an admiral; with null that hunt stays.
        if (commission != null)
            hull.Commission = commission;
        hull.Get<NpcShipCombat>()!.DamageMultiplier = dmgMul;
        hull.Get<NpcShipPatrol>()!.SetLeashed(true);
        return hull;
    }

    /// Takes a ship off the sea, sunk or not.
    public static void Recall(ShipHullHealth ship)
    {
        if (!ship)
            return;
        ship.SettleSinking();
        // A ship on the network has to leave through it; one that was never spawned is just an
        // object.
        if (ship.IsSpawned)
            ship.Net.Despawn();
        else
            ship.Object.Destroy();
    }

    ShipHullHealth SpawnOneTyped(
        NpcType kind,
        Vector3 position,
        string zone,
        Vector3 roamCenter,
        float roamRadius,
        bool isOneOff,
        float hpFactor
    )
    {
        var ship = NetTemplates.Create(NpcTemplates.For(kind.hull), position, Turn.Yaw(Dice.Shared.Range(0f, 360f)));
        // The name matters beyond the log: OnSunk, FirstAfloat and Afloat find the kind by it, and
        // the census looks in it for the home zone.
        ship.Get<NpcIdentity>()!.ServerSetup(kind, NpcCatalog.ObjectName(kind, zone, serial++));
        var patrol = ship.Get<NpcShipPatrol>()!;
        patrol.ConfigureRoam(roamCenter, roamRadius, kind.cruise);
        // A kind without a respawn time keeps the delay that the patrol has by itself.
        if (isOneOff)
            patrol.SetRespawn(false);
        else if (kind.respawnSeconds > 0)
            patrol.SetRespawnDelay(kind.respawnSeconds);
        if (kind.leashed)
            patrol.SetLeashed(true);
        var hull = ship.Get<ShipHullHealth>()!;
        if (NpcCatalog.AdmiralFor(kind.id) is { } rule)
            hull.Commission = new AdmiralHunt(kind, rule);
        hull.ConfigureMaxHp(HullOf(kind, zone, isOneOff, hpFactor));
        // Comes after name, roaming, commission and hull are set, so the ship enters the network
        // complete.
        ship.Get<NetObject>()!.Spawn();
        Log.Info($"Spawned NPC {kind.name} ({ship.Name}) at {position.InMetres()}");
        return hull;
    }

    /// <summary>
    /// The first case that fits wins: the kind's own range, then the usual hull of the zone, then
    /// the kind's single value. Only the last one heeds the factor and the balance setting.
    /// </summary>
    static float HullOf(NpcType kind, string zone, bool isOneOff, float factor)
    {
        // Left unrounded, since a small hull such as 400 would round to 0 thousands.
        if (kind.hpMax is > 0 and < WholeThousand)
            return Dice.Shared.Range(kind.hpMin, kind.hpMax);
        // A draw of 12,600 becomes 13,000.
        if (kind.hpMax > 0)
            return WholeThousand * MathF.Round(Dice.Shared.Range(kind.hpMin, kind.hpMax) / WholeThousand);
        // One-off and special ships skip the zone's value. A zone missing from the table falls
        // through to the last case.
        if (!isOneOff && !NpcCatalog.IsSpecial(kind) && NpcCatalog.MapHp.TryGetValue(zone, out var usual))
            return MathF.Round(usual * Dice.Shared.Range(1 - NpcCatalog.HpSpread, 1 + NpcCatalog.HpSpread));
        return Math.Max(0.05f, factor) * kind.hp * HpMultiplier;
    }

    /// <summary>
    /// Held at 0.1 or more, so a setting of zero can't leave ships without a hull.
    /// </summary>
    static float HpMultiplier => Math.Max(0.1f, GameBalanceManager.Settings.npcHpMultiplier);

    /// <summary>
    /// Rounded up, so one planned ship stays one: 3 ships at 0.5 make 1.5, hence 2.
    /// </summary>
    static int Multiplied(int count) => (int)MathF.Ceiling(Math.Max(0.1f, GameBalanceManager.Settings.npcCountMultiplier) * count);

    /// <summary>
    /// Direction of length 1 on the water plane; the angle is in radians.
    /// </summary>
    static Vector3 Along(float angle) => new(MathF.Cos(angle), 0, MathF.Sin(angle));

    /// A map of its own has groups of ships without a kind.
    void SpawnSingleMap()
    {
        var map = MapRuntime.Current.OrNull()?.Definition;
        // A map that brings its scene content or has no groups gets the fixed set below instead.
        if (map is { useSceneContent: false, npcGroups.Length: > 0 })
        {
            for (var i = 0; i < map.npcGroups.Length; i++)
            {
                var group = map.npcGroups[i];
                SpawnGroup(NpcTemplates.For(group.kind), group.count, group.center, group.radius, $"Npc_{group.kind}_{i}", group.cruise);
            }
            return;
        }
        SpawnGroup(NpcTemplates.Light, 3, new(220, 0, 240), 120, "Npc_PirateLight", 7);
        SpawnGroup(NpcTemplates.Heavy, 2, new(-100, 0, -60), 160, "Npc_PirateHeavy", 5.5f);
        SpawnOne(NpcTemplates.Merchant, new(-310, 0, -270), "Npc_Merchant", new(-280, 0, -240), 140, 4.5f);
    }

    static void SpawnGroup(string template, int count, Vector3 center, float radius, string label, float cruise)
    {
        if (count < 1)
            return;
        count = Multiplied(count);
        for (var i = 0; i < count; i++)
        {
            // Like the ring in SpawnTyped, but without the random angle and without a search for
            // water: the same data gives the same places.
            var place = center + Along(i * MathF.Tau / count) * (radius * (i % 2 == 0 ? 0.35f : 0.7f));
            SpawnOne(template, place, $"{label}_{i}", center, radius, cruise);
        }
    }

    static void SpawnOne(string template, Vector3 position, string name, Vector3 roamCenter, float roamRadius, float cruise)
    {
        var ship = NetTemplates.Create(template, position, Turn.Yaw(Dice.Shared.Range(0f, 360f)));
        ship.Name = name;
        ship.Get<NpcShipPatrol>()!.ConfigureRoam(roamCenter, roamRadius, cruise);
        var hull = ship.Get<ShipHullHealth>()!;
        // Scales what the template set: a light ship's 480 becomes 240 at a multiplier of 0.5.
        hull.ConfigureMaxHp(hull.MaxHp * HpMultiplier);
        ship.Get<NetObject>()!.Spawn();
        Log.Info($"Spawned NPC {name} at {position.InMetres()} (free roam)");
    }
}
