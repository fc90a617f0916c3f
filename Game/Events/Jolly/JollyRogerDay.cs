/*
 * Decides when the holiday begins and ends, and does what belongs to both moments. Watch is the
 * centre: it compares the calendar with IsRunning and calls StartDay, SendShips or EndDay.
 * OnCreate must have made the calendar before anything reads it. Other code reaches the holiday
 * through Instance and Active, while Proclaim carries its news to everybody.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Events.Hunts;
using Harrowdeep.World;

namespace Harrowdeep.Events.Jolly;

/// The sea's holiday, from one local midnight to the next: event ships, wrecks, Lion Chests and quests of its own. On the sea server.
public sealed partial class JollyRogerDay : SpecialEvent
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

    /// <summary>
    /// Null until OnCreate, hence the null! here.
    /// </summary>
    JollyCalendar calendar = null!;

    public static JollyRogerDay? Instance { get; private set; }

    public static bool Active => Instance is { IsRunning: true };

    protected override string Id => EventId;
    protected override string Headline => Title;
    protected override string CardText => string.Join('\n', ships.Select(Whereabouts));

    /// The holiday can go on from one date into the next.
    string Occasion => calendar.On(JollyCalendar.Today)?.Title ?? "a special occasion";

    /// <summary>
    /// On a day that was forced on without a date in the calendar, this falls back to "a special
    /// occasion".
    /// </summary>
    string ToldOccasion => calendar.On(JollyCalendar.Today) is { } day ? JollyCalendar.Told(day) : Occasion;

    /// To the next local midnight.
    protected override double SecondsLeft => (Clock.UtcOfMidnight(JollyCalendar.Today.AddDays(1)) - Clock.SettledUtc).TotalSeconds;

    public static JollyRogerDay Create() => Instance ? Instance : Scenes.Keep<JollyRogerDay>();

    protected override void OnCreate()
    {
        base.OnCreate();
        Instance = this;
        calendar = new JollyCalendar();
        if (CommandLine.Has("--jolly-roger-day"))
            calendar.Force(true);
    }

    protected override void OnDestroy()
    {
        // Clears the reference only if it is still this object, so a successor that has already
        // registered is not wiped out.
        if (Instance == this)
            Instance = null;
        base.OnDestroy();
    }

    protected override void Watch()
    {
        // Must come first, as the next line already relies on Forced.
        calendar.DropOldDecision();
        // The comparison binds tighter than ??, so this reads Forced ?? (On(today) != null): an
        // operator's true or false wins, and null leaves it to the date.
        var isHoliday = calendar.Forced ?? calendar.On(JollyCalendar.Today) != null;
        // The call that starts the day sends no ship; SendShips has its turn from the next call
        // on. The end is put off while the fleet has doomed ships.
        if (isHoliday && !IsRunning)
            StartDay();
        else if (isHoliday)
            SendShips();
        else if (IsRunning && !Fleet.HasDoomed)
            EndDay();
    }

    void StartDay()
    {
        IsRunning = true;
        // Forgets times left over from an earlier run, so both ships are due from the start.
        foreach (var ship in ships)
            ship.NextAt = 0;
        // Each region gets three wrecks, each as an entry of its own: ten regions would make 30.
        // The lambda holds its own region, as foreach makes a new variable for each pass.
        foreach (var region in HuntFleet.Waters(LastMap))
            for (var i = 0; i < WrecksPerMap; i++)
                Fleet.Expect(() => SendWreck(region));
        // SeaGlitters is looked up when the job runs, not when it is queued, and may be missing
        // then.
        Fleet.Later(static () => SeaGlitters.Instance.OrNull()?.ServerLionChests(true, LionChestsPerMap, LionChestRespawnSeconds));
        TellQuests();
        Proclaim(
            $"Jolly Roger Day! We celebrate {ToldOccasion}. Freedom and Freedom II sail every 20 minutes; load elite shot (Flare hits harder), harpoon the wrecks, open Lion Chests."
        );
        Log.Info($"Jolly Roger Day started: {Occasion}");
    }

    void EndDay()
    {
        Leave("Jolly Roger Day is over. Your Lion Keys stay with you for the next one.");
        Fleet.Later(static () => SeaGlitters.Instance.OrNull()?.ServerLionChests(false, 0, 0));
        TellQuests();
        Log.Info("Jolly Roger Day ended");
    }

    /// The holiday's quests come and go with it, also for captains without any other.
    void TellQuests()
    {
        // One job for each captain. He may be gone before his turn comes, hence OrNull inside the
        // job.
        foreach (var captain in Live.All<CaptainProfile>())
            Fleet.Later(() => captain.OrNull()?.ServerTellQuests());
    }

    /// News for everybody, and the captains who were paid for it.
    internal void Proclaim(string text, IEnumerable<Captain>? paid = null)
    {
        Tell("announce", text);
        Fleet.Keep(paid ?? []);
    }

    /// "Freedom 1-1 · 03 AC", or when she comes.
    static string Whereabouts(Berth ship)
    {
        // Rounded up, so 61 seconds read as 2 min, and an overdue ship reads as 0 min rather than
        // a negative time.
        if (!ship.IsAfloat)
            return $"{ship.Design.Label} in {Math.Max(0, Math.Ceiling((ship.NextAt - Clock.Real) / 60)):0} min";
        // The chart cell is reckoned within the region, so the region's offset in the world is
        // taken off first.
        var place = ship.Ship!.Position - ship.Waters.offset;
        return $"{ship.Design.Label} {ship.Waters.code} · {QuestCatalog.Cell(place.X, place.Z)}";
    }
}
