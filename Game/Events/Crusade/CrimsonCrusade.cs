/*
 * Keeps apart what is wanted and what sails: State.on is the wish, set by operators, the calendar
 * or Resume, and IsRunning is the fact. Watch compares the two and calls Begin or End. Begin
 * queues a launch for each wanted ship; each carries a Crusader, which hands her to Lose when she
 * is sunk, and Lose books her return and pays the captains who hurt her. Wish, end and count lie
 * in the state file, so a restarted server can go on with them.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events.Hunts;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events.Crusade;

/// A hidden fleet in every map, for as long as an operator or the calendar of its settings wants it. On the sea server.
public sealed partial class CrimsonCrusade : SpecialEvent
{
    public const string EventId = "crimson_crusade",
        Title = "Crimson Crusade",
        ShipId = "cc_crusader",
        DesignId = "ev_crusader";
    public const int ShipsPerMap = 5;
    public const long PoolGold = 10_000_000,
        PoolXp = 100_000,
        PoolPearls = 500_000;

    /// <summary>
    /// Holds for a respawnMinutes of zero or less too: 0.1 makes six seconds.
    /// </summary>
    const float SoonestReturn = 0.1f; // minutes
    /// <summary>
    /// Near the upper bound neighbouring floats lie 64 apart, so much smaller hits would round
    /// away.
    /// </summary>
    const float LeastHull = 1000,
        LargestHull = 1_000_000_000; // of which a broadside still takes something

    StateFile<CrusadeConfig> settings = null!;
    StateFile<CrusadeState> state = null!;
    double openUntil; // of the window that its calendar has now; 0 for none

    public static CrimsonCrusade? Instance { get; private set; }

    public static bool Active => Instance is { IsRunning: true };

    public static string ConfigPath => EventManager.RealmFile("crimson_crusade_config");
    public static string StatePath => EventManager.RealmFile("crimson_crusade");

    CrusadeConfig Settings => settings.Value;
    CrusadeState State => state.Value;

    protected override string Id => EventId;
    protected override string Headline => Settings.ToldName;
    protected override string CardText =>
        $"{Fleet.Afloat.Count()} ships afloat · hidden in {(Settings.Maps.Length == 0 ? "every map" : "the seas")}\n{State.sunk:N0} sunk";
    protected override double SecondsLeft => State.endsAt > 0 ? State.endsAt - Now : 0;

    public static CrimsonCrusade Create() => Instance ? Instance : Scenes.Keep<CrimsonCrusade>();

    protected override void OnCreate()
    {
        base.OnCreate();
        Instance = this;
        settings = new StateFile<CrusadeConfig>(ConfigPath, "Crimson Crusade settings not saved");
        if (settings.Fault is { } fault)
            Log.Warning($"Crimson Crusade settings unreadable: {fault}");
        // Has to come before Resume, which walks the windows and weekly hours and would fail on a
        // null list.
        Settings.Whole();
        state = new StateFile<CrusadeState>(StatePath, "Crimson Crusade state not saved");
        if (state.Fault is { } stateFault)
            Log.Warning($"Crimson Crusade state unreadable: {stateFault}");
        Resume();
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        base.OnDestroy();
    }

    protected override void Watch()
    {
        WatchHours();
        // While End waits for the doomed, IsRunning stays true; if the Crusade is switched on
        // again by then, the fleet sails on without a second Begin.
        if (State.on && !IsRunning)
            Begin();
        else if (!State.on && IsRunning && !Fleet.HasDoomed)
            End();
    }

    /// Goes on with what sailed when the server ended. A window that is open already began without this server, unless the last one ended
    /// while nobody was there.
    void Resume()
    {
        var hasMissedEnd = State is { on: true, endsAt: > 0 } && Now >= State.endsAt;
        if (hasMissedEnd || !State.on)
            (State.on, State.endsAt, State.sunk) = (false, 0, 0);
        if (CommandLine.Has("--crimson-crusade"))
            (State.on, State.endsAt) = (true, 0);
        // Taking the open window as known keeps an operator's "off" across a restart: switched off
        // at 19:00 in a window until 22:00, the Crusade stays off at 20:00. After a missed end, 0
        // makes an open window count as new.
        openUntil = hasMissedEnd ? 0 : CrusadeHours.OpenUntil(Settings, Clock.SettledUtc);
    }

    /// The calendar first: where one window ends as the next begins, the fleet stays.
    void WatchHours()
    {
        var open = CrusadeHours.OpenUntil(Settings, Clock.SettledUtc);
        // An operator's word holds inside a window, since the window's end stays the same. From a
        // window until 20:00 into one until 22:00, SwitchOn moves endsAt before the check below;
        // the other way round SwitchOff would come first and the count would start over.
        if (open != openUntil)
        {
            openUntil = open;
            if (open > 0)
                SwitchOn(open);
            else
                SwitchOff();
        }
        // Catches the end that an operator's hours have set, which the calendar doesn't know.
        if (State is { on: true, endsAt: > 0 } && Now >= State.endsAt)
            SwitchOff();
    }

    /// 0 for no end.
    void SwitchOn(double until)
    {
        // Moving the end of a Crusade under way keeps its count.
        if (!State.on)
            State.sunk = 0;
        State.on = true;
        State.endsAt = until;
        state.Change();
    }

    /// <summary>
    /// Takes back the wish only: the ships stay until Watch calls End.
    /// </summary>
    void SwitchOff()
    {
        State.on = false;
        state.Change();
    }

    void Begin()
    {
        // Set at once, or the next Watch would begin again.
        IsRunning = true;
        foreach (var region in Maps())
        foreach (var entry in Settings.fleet)
            for (var i = 0; i < entry.count; i++)
                Fleet.Expect(() => Launch(region, entry.ship));
        Fleet.Expect(Proclaim);
    }

    /// Once all are there.
    void Proclaim()
    {
        var ships = Fleet.Afloat.Count();
        var design = Settings.giveDesign ? DesignCatalog.Find(Settings.designId) : null;
        var prize =
            design != null ? $"Find them: the last shot wins the {design.Name} design." : "Find them: the loot is shared by damage.";
        Tell(
            "announce",
            $"The {Settings.ToldName} has begun! {ships} ships sail the seas, {Settings.ShipsPerMapTotal} in every map. {prize}"
        );
        var end = State.endsAt > 0 ? $", ends {DateTime.UnixEpoch.AddSeconds(State.endsAt):u}" : "";
        Log.Info($"Crimson Crusade started: {ships} ships{end}");
    }

    /// <summary>
    /// The count is not cleared here, so Status still shows it until SwitchOn or a restart.
    /// </summary>
    void End()
    {
        Leave($"The {Settings.ToldName} is over. {State.sunk:N0} ships were sunk.");
        Log.Info($"Crimson Crusade ended ({State.sunk} sunk)");
    }

    /// <summary>
    /// Codes in the settings that fit no map are passed over without a word.
    /// </summary>
    IEnumerable<SeaWorld.Region> Maps()
    {
        var wanted = Settings.Maps;
        return HuntFleet.Waters().Where(region => wanted.Length == 0 || wanted.Contains(region.code));
    }

    void Launch(SeaWorld.Region region, string ship)
    {
        if (TypeFor(ship) is { } kind)
            Fleet.Send(kind, region, new Crusader(this, region, ship));
    }

    /// The kind that the settings name, with their numbers.
    NpcType? TypeFor(string ship)
    {
        // A clone, because the numbers below must not reach the catalog's own entry.
        if (KindOf(ship)?.Clone() is not { } kind)
            return null;
        // Swapped bounds meet at the smaller: hpMin 1,500,000 and hpMax 1,000,000 give 1,000,000
        // for both. As kind.hpMin never passes LargestHull, the next Clamp has its bounds in
        // order.
        kind.hpMin = Math.Clamp(Math.Min(Settings.hpMin, Settings.hpMax), LeastHull, LargestHull);
        kind.hpMax = Math.Clamp(Settings.hpMax, kind.hpMin, LargestHull);
        kind.damageMin = Math.Max(0, Math.Min(Settings.damageMin, Settings.damageMax));
        kind.damageMax = Math.Max(kind.damageMin, Settings.damageMax);
        kind.fireCooldown = Math.Max(0.5f, Settings.fireCooldown);
        kind.cruise = Math.Clamp(Settings.cruise, 1, 20);
        kind.damageSlowMin = Math.Clamp(Settings.slowMin, 0.1f, 1);
        kind.creature = kind.structure = false;
        kind.oneOff = true;
        return kind;
    }

    static NpcType? KindOf(string ship) =>
        ship.StartsWith(NpcType.DesignPrefix, StringComparison.Ordinal)
            ? NpcCatalog.DesignShip(ship[NpcType.DesignPrefix.Length..])
            : NpcCatalog.Get(ship.Length > 0 ? ship : ShipId);

    /// A Crusader goes down.
    internal void Lose(ShipHullHealth sunk, Crusader crusader, DamageTally tally)
    {
        Fleet.Lose(sunk);
        State.sunk++;
        Guard.Watch(state.Keep(), "Crimson Crusade state");
        var (waters, kind) = (crusader.Waters, crusader.Ship);
        // Booked before the look at the tally, so a ship that no captain hurt returns too. 10
        // minutes make 600 seconds.
        Return(waters, 60 * Math.Max(SoonestReturn, Settings.respawnMinutes), () => Launch(waters, kind));
        if (tally.Entries.Count == 0)
            return;
        var ship = sunk.Get<NpcIdentity>()?.Type?.name ?? "Crusader";
        var bounty = new Bounty
        {
            Ship = ship,
            Reward = ship,
            Ledger = EventId,
            Key = "ccr",
            Gold = Settings.poolGold,
            Xp = Settings.poolXp,
            Pearls = Settings.poolPearls,
            LeastShare = Settings.minSharePct / 100,
            Design = Settings.giveDesign ? DesignCatalog.Find(Settings.designId) : null,
            PearlsInstead = Settings.designFallbackPearls,
        };
        // Pay comes first, because it fills in the prize that the announcement names.
        Fleet.Keep(bounty.Pay(sunk, tally, out var prize));
        Tell("announce", bounty.Tell(prize, tally, "A " + ship));
    }
}
