using Harrowdeep.Balance;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.UI.Chart;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Quests;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Events;

/// The sea's events at the left edge, a card for each, and their news on the banner.
[Order(534)]
public sealed class EventHud : Component
{
    const float FadesPerSecond = 8;
    const double LooksEvery = 0.5,
        TurnSeconds = 8;

    /// On a touch screen just below the plate of the target, above the quests.
    static readonly Vector2 home = new(38, -500);
    static readonly Vector2 homeOnTouch = new(38, -244);

    static readonly Dictionary<string, EventNotice> live = [];
    static readonly Dictionary<string, double> heardAt = [];
    static EventHud? instance;

    readonly List<EventCard> cards = []; // in the order in which their events were first heard of
    Rect place = null!;
    Rect column = null!;
    CanvasGroup group = null!;
    EventBanner banner = null!;
    double nextLook;
    int shown;

    /// The latest news of every event that goes on, by its run.
    public static IReadOnlyDictionary<string, EventNotice> Live => live;

    public static EventNotice? LastNotice { get; private set; }
    public static string LastAnnouncement { get; private set; } = "";

    public static bool CardsShown => instance.OrNull() is { shown: > 0 } hud && hud.column.Object.IsActive;

    /// The banner has something to say that will have been said in a moment: a restart takes minutes, and makes room meanwhile.
    public static bool TellsNews => !RestartWatch.IsPending && instance.OrNull()?.banner.IsShown == true;

    /// The corners of the column on the screen, upper left and lower right, in pixels.
    public static (Vector2 Near, Vector2 Far) CardsScreenRect
    {
        get
        {
            if (!CardsShown)
                return default;
            var (low, high) = (instance!.column.ToScreen(instance.column.LowerLeft), instance.column.ToScreen(instance.column.UpperRight));
            return (new(low.X, high.Y), new(high.X, low.Y));
        }
    }

    static NetSession Session => NetSession.Current;

    public static EventHud? Create() => App.Headless ? null : new SceneObject("EventHud").Add<EventHud>();

    [StartUp(LoadType.AfterFirstScene)]
    static void Listen()
    {
        Session.Messages.HandleOnClient(EventManager.Channel, OnMessage);
        Session.Disconnected += static _ =>
        {
            if (!Session.IsServer)
                ForgetEvents();
        };
    }

    static void OnMessage(NetMessage message)
    {
        if (Json.TryRead<EventNotice>(message.Text, out var notice) && notice != null)
            Hear(notice);
    }

    internal static void Hear(EventNotice notice)
    {
        // A host has the numbers already.
        if (notice.kind == "tunables" && !Session.IsServer)
            ServerTunables.FromJson(notice.zone);
        else if (notice.kind == "poster")
            EventPosterWindow.Enqueue(notice);
        if (notice.kind is "tunables" or "poster")
            return;

        LastNotice = notice;
        Log.Info($"Event notice {notice.kind} {notice.eventId} {notice.state} {notice.progress}/{notice.total}: {notice.text}");
        if (RestartWatch.Hears(notice))
            return;
        if (notice.text.Length > 0)
        {
            LastAnnouncement = notice.text;
            instance.OrNull()?.banner.Show(notice);
        }
        if (notice.instanceId.Length > 0)
            Follow(notice);
    }

    static void Follow(EventNotice notice)
    {
        if (notice.kind == "ended" || notice.state is "Completed" or "Cancelled")
        {
            live.Remove(notice.instanceId);
            heardAt.Remove(notice.instanceId);
        }
        else
        {
            live[notice.instanceId] = notice;
            heardAt[notice.instanceId] = Clock.Unscaled;
        }
        instance.OrNull()?.MatchCards();
    }

    internal static void ForgetEvents()
    {
        RestartWatch.Forget();
        live.Clear();
        heardAt.Clear();
        instance.OrNull()?.banner.Forget();
        instance.OrNull()?.MatchCards();
    }

    protected override void OnCreate()
    {
        instance = this;
        var canvas = HudCanvas.Make("EventCanvas", Layers.Events, Object);
        place = Rect.Make("Place", canvas.Object, new(EventCard.Width, EventCard.Height)).Tie(0, 1, Home);
        column = Rect.Make("EventTrackers", place.Object, new(EventCard.Width, EventCard.Height)).Tie(0, 1, default);
        group = column.Object.Add<CanvasGroup>();
        group.Alpha = 0;
        banner = new EventBanner(canvas.Object);
        HudLayout.Register("events", "Event tracker", place, new(360, 80));
        HudRoom.Take(HudPart.Events, column);
        MatchCards();
    }

    protected override void OnDestroy()
    {
        if (instance == this)
            instance = null;
    }

    protected override void OnLateUpdate() => Refresh();

    internal void Refresh()
    {
        RestartWatch.Step();
        banner.Step();
        if (Clock.Unscaled >= nextLook)
        {
            nextLook = Clock.Unscaled + LooksEvery;
            Choose();
        }
        var most = FadesPerSecond * Clock.UnscaledDelta;
        group.Alpha += Math.Clamp((IsCovered ? 0 : 1) - group.Alpha, -most, most);
        column.Object.Active = shown > 0 && group.Alpha > 0;
        if (!column.Object.Active)
            return;
        KeepClear();
        foreach (var card in cards)
            if (card.IsShown)
                card.Step();
    }

    static Vector2 Home => MobileControls.Active ? homeOnTouch : home;

    /// On a touch screen the chat opens in their place.
    static bool IsCovered =>
        ActionBarHud.MenuOpen
        || SeaChart.IsOpen
        || SettingsWindow.IsOpen
        || CaptainsLedgerWindow.Instance is { IsOpen: true }
        || MobileControls.Active && ChatHud.Instance is { IsCollapsed: false }
        || ShipLoadout.Local.OrNull() is { BonusSlot: >= 0 };

    void MatchCards()
    {
        for (var i = cards.Count - 1; i >= 0; i--)
        {
            if (live.ContainsKey(cards[i].Run))
                continue;
            cards[i].Destroy();
            cards.RemoveAt(i);
        }
        foreach (var (run, notice) in live)
        {
            var card = cards.Find(card => card.Run == run);
            if (card == null)
                cards.Add(card = new EventCard(column.Object, notice));
            card.Tell(notice, heardAt[run]);
        }
        Choose();
    }

    /// Where there are more than find room, the captain's own waters come first, and the others take turns.
    void Choose()
    {
        var here = MapRuntime.LocalShip().OrNull() is { } ship ? SeaWorld.ZoneAt(ship.Position)?.code : null;
        var own = OneIn(here);
        var others = own == null ? cards.Count : cards.Count - 1;
        var left = own == null ? Room() : Room() - 1;
        var first = left < others ? (int)(Clock.Unscaled / TurnSeconds) % others : 0;
        shown = 0;
        var number = 0;
        foreach (var card in cards)
        {
            card.IsShown = card == own || (number++ + others - first) % others < left;
            if (card.IsShown)
                card.PlaceAt(shown++);
        }
        column.Size = new(EventCard.Width, Math.Max(shown, 1) * EventCard.Pitch - EventCard.Gap);
    }

    EventCard? OneIn(string? region)
    {
        foreach (var card in cards)
            if (region != null && card.IsIn(region))
                return card;
        return null;
    }

    /// One card always finds room: the list of quests gets shorter for it. More of them take only what the quests leave.
    int Room()
    {
        var (floor, ceiling) = Shaft();
        return Math.Max(1, (int)((ceiling - floor - QuestTracker.WantedHeight + EventCard.Gap) / EventCard.Pitch));
    }

    /// What is free below the plates and above the chat or the thumb's buttons. On a touch screen it is the plates that give way.
    (float Floor, float Ceiling) Shaft()
    {
        var top = HudCanvas.Whole.Y + Home.Y;
        var (floor, ceiling) = HudRoom.Along(HudPart.Events, top, Home.X, Home.X + EventCard.Width);
        return (floor, MobileControls.Active ? top : ceiling);
    }

    /// The column stands where the player put it, else as low as the quests above need it, and clear of what is below.
    /// On a touch screen that is settled.
    void KeepClear()
    {
        var lift = 0f;
        if (place.Position == Home && !MobileControls.Active && !HudLayout.Editing)
        {
            var ((floor, ceiling), home) = (Shaft(), HudCanvas.Whole.Y + Home.Y);
            var wanted = Math.Min(home, ceiling - QuestTracker.WantedHeight - EventCard.Gap);
            lift = Math.Max(wanted, floor + column.Size.Y) - home;
        }
        column.Position = new(0, lift);
    }
}
