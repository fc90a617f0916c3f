/*
 * Shows event posters one at a time and remembers which of them the player has hidden for the day.
 * Enqueue creates the window when first needed and hands the notice to Take, which queues it
 * unless it was already shown or is hidden today. OnUpdate waits for a stretch of quiet and then
 * lets ShowNext move the front of the queue into current, from which OnShow fills the widgets made
 * in Build. OnHide stores the player's choice, clears current and sets a shorter wait for the next
 * poster.
 */
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Events;

/// The harbour master's posters, one after the other, once a captain has a quiet moment at sea.
public sealed class EventPosterWindow : GameWindow
{
    const double FirstAfter = 2.5;
    const float SoftEdge = 12; // of what scrolls
    const double LongestSeconds = 1e11; // until the last year that has a date
    const double NextAfter = 0.6;

    static readonly Colour title = new(1, 0.88f, 0.58f);
    static readonly Colour paper = new(0.94f, 0.92f, 0.87f);
    static readonly Colour bare = new(0.15f, 0.16f, 0.18f);

    /// A poster, and when it comes down.
    sealed record Waiting(EventNotice Notice, DateTime? Ends);

    static EventPosterWindow? instance;

    readonly List<Waiting> queue = [];
    /// <summary>
    /// Instance ids of posters that were opened; Take turns them away for as long as this window
    /// lives.
    /// </summary>
    readonly HashSet<string> shownThisRun = [];
    Waiting? current;
    Image art = null!;
    Label heading = null!;
    Label body = null!;
    Label until = null!;
    ScrollView scroll = null!;
    Toggle hideToday = null!;
    /// <summary>
    /// The moment on the unscaled clock from which a poster may open; -1 while no wait is running.
    /// </summary>
    double readyAt = -1;

    public static bool IsOpen => instance.OrNull() is { IsShown: true };
    public static EventNotice? LastShown { get; private set; }

    protected override Vector2 WindowSize => new(760, 640);
    protected override int Layer => Layers.Poster;

    /// <summary>
    /// The date where the player is, so a hidden poster may return after his own midnight.
    /// </summary>
    static string Today => $"{Clock.Utc.ToLocalTime():yyyy-MM-dd}";

    internal static string Key(EventNotice notice) => "poster_hidden_" + notice.instanceId;

    /// <summary>
    /// The day is stored, not a flag: yesterday's entry no longer matches and needs no clearing.
    /// </summary>
    internal static bool HiddenToday(EventNotice notice) => Preferences.GetString(Key(notice)) == Today;

    public static void Enqueue(EventNotice notice)
    {
        // The instance id is the key for the queue, the shown set and the stored choice, so a
        // notice without one cannot be handled.
        if (App.Headless || notice.instanceId.Length == 0)
            return;
        if (!instance)
        {
            // OnCreate must have set the instance by the time this returns, because it is used
            // straight after.
            Scenes.Keep<EventPosterWindow>();
        }
        instance!.Take(notice);
    }

    protected override void OnCreate() => instance = this;

    internal void Take(EventNotice notice)
    {
        // Newer news of the same run replaces what waits and goes to the back of the queue.
        queue.RemoveAll(other => other.Notice.instanceId == notice.instanceId);
        if (shownThisRun.Contains(notice.instanceId) || HiddenToday(notice))
            return;
        // Written as a negation so that NaN counts as endless too, like zero and less.
        var isEndless = !(notice.secondsLeft > 0);
        // The end is fixed on arrival, so time spent in the queue counts. The cap is about 3,170
        // years; without it AddSeconds would throw for a date past the year 9999.
        queue.Add(new(notice, isEndless ? null : Clock.Utc.AddSeconds(Math.Min(notice.secondsLeft, LongestSeconds))));
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (IsShown || queue.Count == 0)
            return;
        // One unquiet frame starts the wait again. Quiet from 10.0 would show the poster at 12.5;
        // a fight at 12.0 that is over at 15.0 moves that to 17.5.
        if (!IsQuiet())
            readyAt = -1;
        else if (readyAt < 0)
            readyAt = Clock.Unscaled + FirstAfter;
        else if (Clock.Unscaled >= readyAt)
            ShowNext();
    }

    /// Nobody is disturbed in a fight, or while he reads something else. A client only knows of a fight by his own guns and by who hits him.
    static bool IsQuiet() =>
        MapRuntime.LocalShip().OrNull() is { } ship
        && ship.Get<ShipHullHealth>() is { InCombat: false, IsSunk: false }
        && ship.Get<ShipCannonBattery>() is not { Attacking: true }
        && TargetPlates.Attackers.Count == 0
        && !OpenWindows.Any
        && !KeyBindings.Typing
        && !HudLayout.Editing
        && !ZoneBanner.IsShown;

    void ShowNext()
    {
        // Needs a queue that is not empty; OnUpdate has checked that.
        var next = queue[0];
        queue.RemoveAt(0);
        // An endless poster has null here, and null compares as false, so it passes. After a
        // poster is dropped readyAt stays as it was, and OnUpdate can try the next one in the
        // following frame.
        if (next.Ends < Clock.Utc || HiddenToday(next.Notice))
            return;
        // Must be set before Show, since OnShow and OnHide read it without a check.
        current = next;
        LastShown = next.Notice;
        shownThisRun.Add(next.Notice.instanceId);
        Show();
        Log.Info($"Event poster shown: {next.Notice.instanceId} '{next.Notice.name}'");
    }

    protected override void OnShow()
    {
        var (notice, ends) = current!;
        // The tick belongs to one poster and must not carry over to the next.
        hideToday.Show(false);
        heading.Text = PieceTranslator.WholeOrNot(notice.name);
        body.Text = PieceTranslator.WholeOrNot(notice.text);
        // Measured only after the text is set. The content gets that height plus 12 above and 12
        // below.
        var height = body.PreferredHeight;
        body.Rect.Size = new(body.Rect.Size.X, height);
        scroll.Content.Size = new(scroll.Content.Size.X, height + 2 * SoftEdge);
        scroll.Vertical = 1;
        until.Text = ends is { } end ? L10n.F("Until {0}", $"{end.ToLocalTime():yyyy-MM-dd HH:mm}") : "";
        var picture = HudArt.Get($"event_{notice.eventId}_wide") ?? HudArt.Get("event_" + notice.eventId) ?? HudArt.Get("event_notice");
        art.Sprite = picture;
        art.Colour = picture ? Colour.White : bare;
    }

    protected override void OnHide()
    {
        var notice = current!.Notice;
        if (hideToday.IsOn)
        {
            Preferences.Set(Key(notice), Today);
            Preferences.Flush();
        }
        Log.Info($"Event poster closed: {notice.instanceId} (hidden today {hideToday.IsOn})");
        current = null;
        // Holds only if it stays quiet; otherwise OnUpdate drops it and the full 2.5 seconds apply
        // again.
        readyAt = Clock.Unscaled + NextAfter;
    }

    internal static void SetHideToday(bool on) => instance!.hideToday.Show(on);

    internal static void DebugShow(EventNotice notice)
    {
        Enqueue(notice);
        instance!.ShowNext();
    }

    internal static void Close() => instance.OrNull()?.Hide();

    /// <summary>
    /// Texts and picture stay empty until OnShow. Measured from the top of the 640 high window, the
    /// art ends at 320, the scrolling text runs from 372 to 532, and the date begins at 640 - 80 -
    /// 22 = 538.
    /// </summary>
    protected override void Build()
    {
        art = Image.Make("Art", Plate.Object, null, Colour.White, new(720, 300));
        art.KeepsAspect = true;
        art.Rect.Tie(0.5f, 1, new(0, -20));
        RoundedBar.Apply(art, 14);
        heading = UiKit.Words(Plate.Object, "", LoginChrome.Heading, 36, title, new(700, 50), TextPlace.Middle);
        heading.Rect.Tie(0.5f, 1, new(0, -326));
        HudArt.Outline(heading, 1.5f);

        scroll = UiKit.List(Plate.Object, "Text", new(690, 160));
        scroll.Rect.Tie(0.5f, 1, new(4, -372));
        body = UiKit.Words(scroll.Content.Object, "", LoginChrome.Body, 20, paper, new(670, 20), TextPlace.UpperCentre);
        body.Wraps = true;
        body.SmallestSize = 0;
        body.Rect.Tie(0, 1, new(0, -SoftEdge));

        until = UiKit.Words(Plate.Object, "", LoginChrome.Body, 15, Colour.White.Faded(0.55f), new(700, 22), TextPlace.Middle);
        until.Rect.Tie(0.5f, 0, new(0, 80));

        hideToday = LoginParts.Tick(Plate.Object, "Don't show again today");
        hideToday.Rect.Tie(0, 0, new(40, 30));
        TouchPad.Add(hideToday.Rect, new(340, 100));
        UiKit.Button(Plate.Object, "Btn_Close", "Close", UiStyle.Kind.Normal, new(170, 48), Hide).Rect.Tie(1, 0, new(-30, 24));
    }
}
