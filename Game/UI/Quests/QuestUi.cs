using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Quests;

/// The quests of the captain's level: a list, and the story, the objectives and the pay of the one that is chosen.
public sealed class QuestUi : GameWindow
{
    const float ListWidth = 470, DetailWidth = 620, CardHeight = 600;

    internal static readonly Colour Gold = new(1, 0.86f, 0.42f), Body = new(0.93f, 0.92f, 0.88f), Muted = new(0.72f, 0.77f, 0.84f), Good = new(0.55f, 0.95f, 0.6f),
        Locked = new(0.6f, 0.62f, 0.66f);

    static readonly Colour chosen = new(1, 0.86f, 0.42f, 0.18f), test = new(0.35f, 0.12f, 0.1f, 0.45f), plain = Colour.Black.Faded(0.28f);

    SceneObject list = null!, detail = null!;
    Label header = null!;
    string selected = "";

    public static QuestUi? Instance { get; private set; }
    public static bool DialogOpen => Instance.OrNull()?.IsShown == true;

    protected override Vector2 WindowSize => new(1160, 720);
    protected override int Layer => 122;
    protected override Vector2 Place => new(0, -10);

    public static QuestUi? Create() => App.Headless || !SeaWorld.Active ? null : Instance ? Instance : new SceneObject("QuestUi").Add<QuestUi>();

    public static void Toggle()
    {
        if (DialogOpen) Instance!.Hide();
        else Instance.OrNull()?.Open();
    }

    public void Open() => Show();
    public void Close() => Hide();

    public void Select(string id)
    {
        selected = id;
        Refresh();
    }

    protected override void OnCreate()
    {
        Instance = this;
        CaptainProfile.LocalQuestChanged += Refresh;
        L10n.Changed += Refresh;
        Object.Add<QuestTracker>();
        Object.Add<QuestMarkers>();
    }

    protected override void OnDestroy()
    {
        CaptainProfile.LocalQuestChanged -= Refresh;
        L10n.Changed -= Refresh;
        base.OnDestroy();
        if (Instance == this) Instance = null;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!KeyBindings.Typing && KeyBindings.Pressed(Bind.Quests)) Toggle();
    }

    protected override void Build()
    {
        Image.Make("Icon", Plate.Object, HudArt.Get("menu_quests"), Colour.White, new(64)).Rect.Pin(0, 1, new(58, -52));
        Heading("Quests", 40).Rect.Position = new(100, -22);
        header = Text(Plate.Object, UiFonts.Regular, 18, Muted, new(700, 30), TextPlace.MiddleRight);
        header.Rect.Tie(1, 1, new(-90, -37));
        list = Card(30, ListWidth);
        detail = Card(510, DetailWidth);
    }

    SceneObject Card(float x, float width)
    {
        var card = Image.Make("Card", Plate.Object, null, Colour.White, new(width, CardHeight));
        UiStyle.Card(card, 14);
        card.Rect.Tie(0, 0, new(x, 40));
        return card.Object;
    }

    static Label Text(SceneObject parent, Font font, float size, Colour colour, Vector2 box, TextPlace place = TextPlace.MiddleLeft)
    {
        var text = Label.Make(parent, "", font, size, colour, place, box);
        (text.IsAsIs, text.SmallestSize) = (true, size * 0.6f);
        return text;
    }

    protected override void OnShow() => Refresh();

    void Refresh()
    {
        if (!IsShown || CaptainProfile.Local.OrNull() is not { } captain) return;
        var state = captain.QuestStateNow;
        var level = Math.Max(1, state.level > 0 ? state.level : captain.Level);
        QuestDef[] quests = [.. QuestCatalog.ForLevel(Math.Min(level, QuestCatalog.MaxLevel - 1))];
        var done = quests.Count(quest => !quest.test && state.done.Contains(quest.id));
        WriteHeader(level, done, state.active.Count);
        if (!Array.Exists(quests, quest => quest.id == selected))
            selected = (quests.FirstOrDefault(quest => IsActive(state, quest)) ?? quests.FirstOrDefault(quest => !state.done.Contains(quest.id)) ?? quests.FirstOrDefault())?.id ?? "";
        Empty(list);
        var y = -14f;
        foreach (var quest in quests)
        {
            Row(quest, state, quest.test && done < QuestCatalog.PerLevel, y);
            y -= quest.test ? 58 : 50;
        }
        Empty(detail);
        if (Array.Find(quests, quest => quest.id == selected) is { } shown) Detail(shown, state, shown.test && done < QuestCatalog.PerLevel);
    }

    static void Empty(SceneObject card) { foreach (var child in card.Children.ToArray()) child.Destroy(); }
    static bool IsActive(QuestState state, QuestDef quest) => state.active.Exists(one => one.id == quest.id);

    void WriteHeader(int level, int done, int active)
    {
        if (level >= QuestCatalog.MaxLevel)
        {
            header.Text = L10n.F("Level {0}: every sea is open to you", level);
            return;
        }
        var giver = QuestCatalog.GiverFor(level)?.name;
        header.Text = L10n.F("Level {0}  ·  {1} of {2} quests  ·  active {3}/{4}", level, done, QuestCatalog.PerLevel, active, QuestCatalog.MaxActive)
            + (giver == null ? "" : "  ·  " + L10n.T(giver));
    }

    void Row(QuestDef quest, QuestState state, bool isLocked, float y)
    {
        var row = Image.Make("Quest_" + quest.id, list, null, Colour.White, new(440, quest.test ? 50 : 44));
        UiStyle.Card(row, 9);
        (row.Colour, row.IsTarget) = (quest.id == selected ? chosen : quest.test ? test : plain, true);
        row.Rect.Tie(0.5f, 1, new(0, y));
        row.Object.Add<HudPointer>().Click = () =>
        {
            Select(quest.id);
            Click(2.6f, 0.06f);
        };
        var isDone = state.done.Contains(quest.id);
        var (sign, ink) = isDone ? ("✓", Good) : IsActive(state, quest) ? ("●", Gold) : isLocked ? ("🔒", Locked) : ("○", Muted);
        var glyph = Text(row.Object, UiFonts.Bold, 18, ink, new(30), TextPlace.Middle);
        glyph.Rect.Pin(0, 0.5f, new(24, 0));
        glyph.Text = sign;
        var title = Text(row.Object, quest.test ? LoginChrome.Heading : UiFonts.SemiBold, quest.test ? 19 : 17, isDone ? Muted : isLocked ? Locked : Body, new(380, 30));
        title.Rect.Tie(0, 0.5f, new(46, 0));
        title.Text = L10n.T(quest.title);
    }

    void Detail(QuestDef quest, QuestState state, bool isLocked)
    {
        var (isDone, active) = (state.done.Contains(quest.id), state.active.Find(one => one.id == quest.id));
        Line(LoginChrome.Heading, 30, Gold, 44, -12, L10n.T(quest.title));
        Line(LoginChrome.Italic, 18, Muted, 26, -53, L10n.F("From {0}", L10n.T(quest.giver)));
        var story = Line(LoginChrome.Italic, 19, Body, 136, -86, L10n.T(isDone ? quest.done : quest.brief));
        (story.Wraps, story.Place) = (true, TextPlace.UpperLeft);
        Line(UiFonts.SemiBold, 17, Gold, 26, -224, L10n.T("Objectives"));
        for (var i = 0; i < quest.objectives.Length; i++)
        {
            var objective = quest.objectives[i];
            var progress = isDone ? objective.count : active != null && i < active.progress.Length ? active.progress[i] : 0;
            var isMet = progress >= objective.count;
            var line = Line(UiFonts.Regular, 17, isMet ? Good : Body, 28, -252 - 28 * i, "");
            line.IsAsIs = false;
            line.IsRich = false;
            line.Text = (isMet ? "✓ " : "• ") + QuestCatalog.Describe(objective, progress);
        }
        var reward = L10n.F("Reward: {0} gold  ·  {1} XP  ·  {2} pearls", $"{quest.gold:N0}", $"{quest.xp:N0}", $"{quest.pearls:N0}") + (quest.test ? "  ·  " + L10n.T("Level up!") : "");
        Line(UiFonts.SemiBold, 18, Gold, 28, -(CardHeight - 88), reward);
        if (isDone) Note(L10n.T("Done."));
        else if (active != null) Act("Abandon", UiStyle.Kind.Danger, QuestOp.Abandon, quest);
        else if (isLocked) Note(L10n.F("Finish all {0} quests of this level to take the Pirate Test.", QuestCatalog.PerLevel));
        else if (state.active.Count >= QuestCatalog.MaxActive) Note(L10n.F("You already have {0} quests: finish or abandon one.", QuestCatalog.MaxActive));
        else Act("Accept", UiStyle.Kind.Primary, QuestOp.Accept, quest);
    }

    Label Line(Font font, float size, Colour colour, float height, float y, string text)
    {
        var line = Text(detail, font, size, colour, new(580, height));
        line.Rect.Tie(0, 1, new(20, y));
        line.Text = text;
        return line;
    }

    void Note(string text)
    {
        var note = Text(detail, LoginChrome.Italic, 17, Muted, new(580, 40), TextPlace.MiddleRight);
        note.Rect.Tie(1, 0, new(-20, 10));
        note.Text = text;
    }

    void Act(string caption, UiStyle.Kind kind, QuestOp order, QuestDef quest)
    {
        var face = Image.Make("Btn_" + caption, detail, null, Colour.White, new(160, 44));
        face.IsTarget = true;
        face.Rect.Tie(1, 0, new(-20, 10));
        face.Object.Add<Button>().Clicked += () =>
        {
            CaptainProfile.Local.OrNull()?.Quest(order, quest.id);
            Click();
        };
        UiStyle.Button(face, kind, 10);
        Label.Make(face.Object, caption, UiFonts.SemiBold, 19, UiStyle.ButtonText, TextPlace.Middle, new(150, 44)).SmallestSize = 12;
    }
}
