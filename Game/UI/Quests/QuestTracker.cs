using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Chat;

namespace Harrowdeep.UI.Quests;

/// What the captain has still to do, at the left edge. A press opens the quests.
[Order(535)]
public sealed class QuestTracker : Component
{
    const int Order = Layers.QuestTracker;
    const float Width = 380,
        Small = 17;
    const float Narrow = 318; // leaves room for the plates of attackers
    const float Legible = 14; // pixels that the letters of a phone's list are high
    const float Whisker = 0.5f; // events leave exactly the room that is wanted, but for what places lose between units and pixels

    static readonly Vector2 home = new(38, -400);
    static readonly Colour holiday = new(1, 0.55f, 0.3f);

    readonly record struct Entry(Rect Text, float Top, float Height, bool IsTitle)
    {
        public float Bottom => Top + Height + 9;
    }

    readonly List<Entry> entries = [];
    float width,
        wholeHeight;
    bool hasPlaces;
    double renewAt; // when a line that tells a time says another one
    Image card = null!;
    SceneObject layer = null!;
    Rect place = null!;

    /// How high the list is where nothing is in its way; 0 without quests.
    public static float WantedHeight { get; private set; }

    protected override void OnCreate()
    {
        layer = HudCanvas.Make("QuestTrackerLayer", Order, Object).Object;
        place = Rect.Make("Place", layer, new(Width, 90)).Tie(0, 1, home);
        card = HudPlate.Make("QuestTracker", place.Object, HudPlate.Kind.Quiet, new(Width, 90));
        card.IsTarget = true;
        card.Rect.Tie(0, 1, default);
        card.Object.Add<HudPointer>().Click = static () => QuestUi.Instance.OrNull()?.Open();
        HudRoom.Take(HudPart.Quests, card.Rect);
        HudLayout.Register("quests", "Quest tracker", place, new(Width, MobileControls.Active ? 50 : 90)); // above the thumb's buttons
        CaptainProfile.LocalQuestChanged += Refresh;
        L10n.Changed += Refresh;
        Refresh();
    }

    protected override void OnDestroy()
    {
        CaptainProfile.LocalQuestChanged -= Refresh;
        L10n.Changed -= Refresh;
    }

    /// On a touch screen the chat opens in its place.
    protected override void OnUpdate()
    {
        if (MobileControls.Active)
            layer.Active = ChatHud.Instance is not { IsCollapsed: false };
        if (Clock.Unscaled >= renewAt)
            Refresh();
    }

    /// A long list moves up between the plates and the chat or the thumb's buttons, where it is narrow. What finds no room there either gets
    /// smaller as long as it can be read, then the tasks do without titles, on a phone also without their places, then the last
    /// of them wait.
    protected override void OnLateUpdate()
    {
        if (entries.Count == 0)
            return;
        var legible = Legible / (Small * HudCanvas.PixelsPerUnit);
        var usual = MobileControls.Active ? Math.Max(1, legible) : 1;
        var (left, top) = (place.Position.X, place.Parent!.Height + place.Position.Y);
        var (floor, ceiling) = HudRoom.Along(HudPart.Quests, top, left, left + usual * Width);
        var isShort = ceiling - floor < usual * wholeHeight - Whisker;
        var isNarrow = isShort;
        if (isNarrow)
        {
            var slim = HudRoom.Along(HudPart.Quests, top, left, left + Narrow);
            // Between a phone's events and buttons it gains nothing by that.
            isNarrow = !MobileControls.Active || slim.Ceiling - slim.Floor > ceiling - floor;
            if (isNarrow)
                (floor, ceiling) = slim;
        }
        Write(isNarrow ? Narrow / usual : Width, tellsPlaces: !isShort || !MobileControls.Active);
        if (entries.Count == 0) // the captain has just left
        {
            card.Object.Active = false;
            return;
        }

        var (room, height, least) = (ceiling - floor, entries[^1].Bottom, Math.Min(legible, usual));
        var isTerse = height * least > room + Whisker;
        if (isTerse)
            foreach (var entry in entries)
                height -= entry.IsTitle ? entry.Height : 0;
        var scale = Math.Clamp(room / height, least, usual);
        ShowWhatFits(room / scale, isTerse);
        card.Rect.Scale = new(scale);
        card.Rect.Position = new(0, Math.Min(Math.Max(top, floor + scale * card.Rect.Size.Y), ceiling) - top);
    }

    void ShowWhatFits(float room, bool isTerse)
    {
        var (saved, bottom, isFull) = (0f, 0f, false);
        foreach (var entry in entries)
        {
            var isLeftOut = isTerse && entry.IsTitle;
            saved += isLeftOut ? entry.Height : 0;
            isFull |= !isLeftOut && entry.Bottom - saved > room + Whisker;
            entry.Text.Object.Active = !isLeftOut && !isFull;
            entry.Text.Position = new(entry.Text.Position.X, saved - entry.Top);
            if (entry.Text.Object.Active)
                bottom = entry.Bottom - saved;
        }
        card.Object.Active = bottom > 0;
        if (bottom > 0)
            card.Rect.Size = new(width, bottom);
    }

    void Refresh()
    {
        width = 0;
        renewAt = double.PositiveInfinity;
        Write(Width, tellsPlaces: true);
        card.Object.Active = entries.Count > 0;
        WantedHeight = wholeHeight = entries.Count > 0 ? entries[^1].Bottom : 0;
    }

    void Write(float wanted, bool tellsPlaces)
    {
        if (width == wanted && hasPlaces == tellsPlaces)
            return;
        (width, hasPlaces) = (wanted, tellsPlaces);
        foreach (var entry in entries)
            entry.Text.Object.Destroy();
        entries.Clear();
        var y = 10f;
        // Where room is short the holiday comes first: its quests stand nowhere else. A phone shows one quest, and that is the captain's own.
        var isHolidayFirst = wanted < Width && !MobileControls.Active;
        if (isHolidayFirst)
            y = WriteHoliday(y);
        foreach (var active in CaptainProfile.Local.OrNull()?.QuestStateNow.active ?? [])
        {
            if (QuestCatalog.Get(active.id) is not { } quest)
                continue;
            y += Line(quest.title, LoginChrome.Heading, 19, QuestUi.Gold, 14, y, 26);
            for (var i = 0; i < quest.objectives.Length; i++)
            {
                var (goal, done) = (quest.objectives[i], i < active.progress.Length ? active.progress[i] : 0);
                if (done >= goal.count && i < active.progress.Length)
                    continue;
                var text = tellsPlaces ? QuestCatalog.Describe(goal, done) : QuestCatalog.Task(goal, done);
                y += Line(text, LoginChrome.Body, Small, QuestUi.Body, 20, y, 22) - 1;
            }
            y += tellsPlaces ? 6 : 0; // where room is short, three must do with that of two
        }
        if (!isHolidayFirst)
            WriteHoliday(y);
    }

    /// Jolly Roger Day brings quests that nobody has to take. Answers where the next ones stand.
    float WriteHoliday(float y)
    {
        if (CaptainProfile.Local.OrNull()?.QuestStateNow is not { jrOn: true } state)
            return y;
        y += Line("Jolly Roger Day!", LoginChrome.Heading, 19, holiday, 14, y, 26);
        for (var i = 0; i < JollyQuests.All.Length; i++)
        {
            var quest = JollyQuests.All[i];
            var left = JollyQuests.At(state.jrOpenAt, i) - NetSession.Current.UnixTime;
            var text =
                left > 0
                    ? L10n.F("✓ {0}: again in {1}h {2:00}m", L10n.T(quest.Name), left / 3600, left / 60 % 60)
                    : L10n.F(
                        "{0}: {1} {2:N0}/{3:N0}",
                        L10n.T(quest.Name),
                        L10n.T(quest.Description),
                        JollyQuests.At(state.jrProgress, i),
                        quest.Target
                    );
            if (left > 0)
                renewAt = Math.Min(renewAt, Clock.Unscaled + left % 60 + 1);
            y += Line(text, LoginChrome.Body, Small, left > 0 ? QuestUi.Good : QuestUi.Body, 20, y, 22) - 1;
        }
        return y + 6;
    }

    /// Answers how high it is.
    float Line(string text, Font font, float size, Colour colour, float x, float y, float least)
    {
        var line = Label.Make(card.Object, text, font, size, colour, TextPlace.MiddleLeft, new(width - 26, least));
        (line.Wraps, line.IsRich) = (true, false);
        HudArt.Outline(line, 1);
        var height = Math.Max(least, MathF.Ceiling(line.PreferredHeight) + 3);
        line.Rect.Size = new(width - 26, height);
        line.Rect.Tie(0, 1, new(x, -y));
        entries.Add(new(line.Rect, y, height, size > Small));
        return height;
    }
}
