/*
 * Runs the guild islands through one component. OnCreate picks the config; OnUpdate, on the
 * server, calls ClaimIfDue every frame and goes no further until Open has set archive. From then
 * on it broadcasts when due and runs Step about once a second, which moves sieges, works and
 * garrisons on. The islands themselves live in the archive's state, so Islands may be read only
 * after Open, and OnDestroy saves that state before it unhooks.
 */
using System.Text.Json;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// The guild islands: the sea server runs them, everybody at sea knows how they stand.
public sealed partial class GuildIslands : Component
{
    const string Shipped = "Events/guild_islands";
    const double StepEvery = 1;

    static IsleConfig? own;

    IsleConfig? config;
    IsleArchive? archive; // once the sea server's part has begun
    double nextStep;

    public static GuildIslands? Instance { get; private set; }

    static NetSession Session => NetSession.Current;

    /// Seconds since 1970, as all of an island's times.
    static long Now => Clock.SettledUnix;

    /// <summary>
    /// Read it anew each time: Take puts another list in place when the office's copy wins.
    /// </summary>
    List<IsleState> Islands => archive!.State.islands;

    public static GuildIslands Create()
    {
        if (Instance)
            return Instance;
        return Scenes.Keep<GuildIslands>();
    }

    /// Islands of a test's own; null brings back those that come with the game.
    internal static void Use(IsleConfig? islands) => own = islands;

    protected override void OnCreate()
    {
        Instance = this;
        config = own ?? ReadConfig();
        Listen();
    }

    protected override void OnDestroy()
    {
        // A second component may have taken Instance by now, and must keep it.
        if (Instance == this)
            Instance = null;
        if (archive == null)
            return;
        SaveLast();
        Close();
    }

    protected override void OnUpdate()
    {
        // An unreadable config is null and stops here too, as does one without islands.
        if (!Session.IsServer || config is not { enabled: true, islands.Count: > 0 } || !SeaWorld.Active || !NpcShipSpawner.Instance)
            return;
        ClaimIfDue();
        if (archive == null)
            return;
        BroadcastIfDue();
        if (Clock.Unscaled < nextStep)
            return;
        // Counted from now, so missed steps aren't made up: if one is due at 10 but reached at
        // 12.5, it runs once and the next is due at 13.5.
        nextStep = Clock.Unscaled + StepEvery;
        Guard.Run(Step, "Guild islands");
    }

    static IsleConfig? ReadConfig()
    {
        try
        {
            return Json.Read<IsleConfig>(GameRes.Load<TextAsset>(Shipped)?.Text) ?? new IsleConfig();
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
        {
            Log.Warning($"Guild islands unreadable: {e.Message}");
            return null;
        }
    }

    void Open(IsleConfig islands)
    {
        // May hold the game up for about three seconds while the office is asked. What follows
        // relies on it, since Islands and SaveLast read archive.
        archive = new IsleArchive(Claim, TakeOver);
        NpcShipCombat.TargetFilter = MayShoot;
        ShipHullHealth.ServerRefuseDamage = Refuse;
        App.Quitting += SaveLast;
        Session.Connected += SendTo;
        Session.Messages.HandleOnServer(OrderChannel, new MessageRule("isle", 2, 6, LongestOrder), OnCommand);
        foreach (var role in islands.roles)
            if (NpcCatalog.Get(role.type) is { } kind)
                kind.damageMin = kind.damageMax = 0; // the island says what a shot does
        SetUp(islands);
        var all = Islands.Select(island =>
            $"{island.name} {island.map} {island.Status(Now)}{(island.IsHeld ? $" [{island.ownerTag}]" : "")}"
        );
        Log.Info($"Guild islands: {Islands.Count} ({string.Join(", ", all)})");
        SendOrders();
    }

    /// The office was silent when this sea opened, and knows its islands better.
    void TakeOver(IsleFile stored)
    {
        if (!this)
            return;
        // Must come before Take, which drops the list that these islands are in.
        foreach (var island in Islands)
            ClearAll(island);
        archive!.Take(stored);
        SetUp(config!);
        archive.Change();
        Broadcast();
        SendOrders();
    }

    void Close()
    {
        App.Quitting -= SaveLast;
        Session.Connected -= SendTo;
        NpcShipCombat.TargetFilter = null;
        ShipHullHealth.ServerRefuseDamage = null;
    }

    /// Quitting destroys nothing.
    void SaveLast() => archive!.Save();

    void Step()
    {
        var now = Now;
        foreach (var island in Islands)
        {
            HoldToClock(island, now);
            // With 30 minutes the limit is 1800 seconds: a last hit 1800 seconds ago keeps the
            // siege, one 1801 seconds ago ends it.
            if (island.siege && now - island.lastDamageAt > config!.inactivityTimeoutMinutes * 60)
            {
                EndSiege(island, $"The siege of {island.name} broke off.");
                Rebuild(island);
            }
            TakeOverTag(island);
            foreach (var tower in island.towers)
                FinishWork(island, tower, now);
            FreeIfBare(island, now);
            if (now >= island.protectedUntil)
                Garrison(island);
            foreach (var tower in island.towers)
                Watch(island, tower, now);
        }
        AskForOwnersIfDue();
        archive!.SaveIfDue();
    }

    /// Whatever began by a clock that ran ahead lasts no longer than if it began now.
    void HoldToClock(IsleState island, long now)
    {
        // A hit dated ahead would make the idle time in Step negative and let the siege outlast
        // its limit.
        island.lastDamageAt = Math.Min(island.lastDamageAt, now);
        island.protectedUntil = Math.Min(island.protectedUntil, now + (long)(config!.postCaptureProtectionMinutes * 60));
        foreach (var tower in island.towers)
        {
            var (next, level) = (Lvl(tower.role, tower.buildingLevel), Lvl(tower.role, tower.level));
            // Without a level to build, the end is at most now. With 5 minutes, an end 900 seconds
            // ahead comes down to 300.
            tower.buildEndsAt = Math.Min(tower.buildEndsAt, now + (long)((next?.buildMinutes ?? 0) * 60));
            tower.repairEndsAt = Math.Min(tower.repairEndsAt, now + (long)((level?.repairMinutes ?? UsualRepairMinutes) * 60));
        }
    }
}
