using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Events.Hunts;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events.Jolly;

/// The sea's holiday, from one local midnight to the next: event ships, wrecks, Lion Chests and quests of its own. On the sea server.
public sealed partial class JollyRogerDay : Component
{
    public const string EventId = "jolly_roger_day",
        Title = "Jolly Roger Day!",
        FreedomId = "jr_freedom",
        Freedom2Id = "jr_freedom2",
        WreckId = "jr_shipwreck",
        Legacy = "ev_jollyroger";
    public const float MinShare = 0.02f;
    public const long DesignFallbackPearls = 25_000;

    const int LionChestsPerMap = 25,
        WrecksPerMap = 3,
        LastMap = 45;
    const float LionChestRespawnSeconds = 300;
    const double StepEvery = 1,
        CardEvery = 10;

    readonly HuntFleet fleet = new("Jolly Roger Day");
    JollyCalendar? calendar;
    bool isRunning;
    string occasion = "";
    double nextStep,
        nextCard;

    public static JollyRogerDay? Instance { get; private set; }

    public static bool Active => Instance is { isRunning: true };

    static double Now => EventManager.Now;

    /// To the next local midnight.
    static double SecondsLeft => (JollyCalendar.Today.AddDays(1) - Clock.SettledLocal).TotalSeconds;

    public static JollyRogerDay Create()
    {
        if (Instance)
            return Instance;
        var made = new SceneObject("JollyRogerDay");
        made.KeepAcrossScenes();
        return made.Add<JollyRogerDay>();
    }

    protected override void OnCreate()
    {
        Instance = this;
        EventManager.ExtraSnapshots.Add(Snapshots);
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        EventManager.ExtraSnapshots.Remove(Snapshots);
    }

    protected override void OnUpdate()
    {
        if (!NetSession.Current.IsServer || !SeaWorld.Active)
            return;
        fleet.Step();
        if (Clock.Unscaled < nextStep)
            return;
        nextStep = Clock.Unscaled + StepEvery;
        if (calendar == null)
            OpenCalendar();
        calendar!.DropOldDecision();
        var today = calendar.On(JollyCalendar.Today);
        var isHoliday = calendar.Forced ?? today != null;
        if (isHoliday && !isRunning)
        {
            StartDay(today);
            return;
        }
        if (!isHoliday && isRunning)
            EndDay();
        if (!isRunning)
            return;
        SendShips();
        BringWrecksBack();
        if (Clock.Unscaled < nextCard)
            return;
        nextCard = Clock.Unscaled + CardEvery;
        EventManager.Send(Card("progress"));
    }

    void OpenCalendar()
    {
        calendar = new JollyCalendar();
        if (CommandLine.Has("--jolly-roger-day"))
            calendar.Force(true);
    }

    void StartDay(JollyDay? today)
    {
        isRunning = true;
        occasion = today?.Title ?? "a special occasion";
        foreach (var ship in ships)
            ship.NextAt = 0;
        foreach (var region in HuntFleet.Waters(LastMap))
            for (var i = 0; i < WrecksPerMap; i++)
                fleet.Expect(() => SendWreck(region));
        fleet.Later(static () => SeaGlitters.Instance.OrNull()?.ServerLionChests(true, LionChestsPerMap, LionChestRespawnSeconds));
        TellQuests();
        Proclaim(
            $"Jolly Roger Day! We celebrate {occasion}. Freedom and Freedom II sail every 20 minutes; load elite shot (Flare hits harder), harpoon the wrecks, open Lion Chests."
        );
        Log.Info($"Jolly Roger Day started: {occasion}");
    }

    void EndDay()
    {
        isRunning = false;
        fleet.CallHome();
        wreckReturns.Clear();
        fleet.Later(static () => SeaGlitters.Instance.OrNull()?.ServerLionChests(false, 0, 0));
        TellQuests();
        EventManager.Send(
            new EventNotice
            {
                kind = "ended",
                eventId = EventId,
                instanceId = EventId,
                name = Title,
                state = nameof(EventState.Completed),
                text = "Jolly Roger Day is over. Your Lion Keys stay with you for the next one.",
            }
        );
        Log.Info("Jolly Roger Day ended");
    }

    /// The holiday's quests come and go with it, also for captains without any other.
    void TellQuests()
    {
        foreach (var captain in Live.All<CaptainProfile>())
            fleet.Later(() => captain.OrNull()?.ServerTellQuests());
    }

    /// News for everybody, and the captains who were paid for it.
    internal void Proclaim(string text, IEnumerable<Captain>? paid = null)
    {
        EventManager.Send(Card("announce", text));
        fleet.Keep(paid ?? []);
    }

    IEnumerable<EventNotice> Snapshots() => isRunning ? [Card("snapshot")] : [];

    EventNotice Card(string kind, string text = "") =>
        new()
        {
            kind = kind,
            eventId = EventId,
            instanceId = EventId,
            name = Title,
            text = text,
            objective = "jolly", // the card says itself what there is to know
            state = nameof(EventState.Active),
            zone = string.Join('\n', ships.Select(Whereabouts)),
            secondsLeft = (float)SecondsLeft,
        };

    /// "Freedom 1-1 · 03 AC", or when she comes.
    static string Whereabouts(Berth ship)
    {
        if (!ship.IsAfloat)
            return $"{ship.Design.Label} in {Math.Max(0, Math.Ceiling((ship.NextAt - Now) / 60)):0} min";
        var place = ship.Ship!.Position - ship.Waters.offset;
        return $"{ship.Design.Label} {ship.Waters.code} · {QuestCatalog.Cell(place.X, place.Z)}";
    }
}
