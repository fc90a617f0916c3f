/*
 * Runs the quest window and hosts the tracker and the sea markers on the same object. Everything
 * shown passes through Refresh: it reads the local captain's quest state, settles which quest is
 * selected, fills the rows and hands the selected quest to the detail pane. Opening the window,
 * choosing a row, a change of quests and a change of language each lead there. Build makes the
 * fixed parts that Refresh writes to, while rows are added later, as the list grows.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Quests;

/// The quests of the captain's level: a list, and the story, the objectives and the pay of the one that is chosen.
public sealed class QuestUi : GameWindow
{
    const float ListWidth = 470,
        DetailWidth = 620,
        CardHeight = 600;

    internal static readonly Colour Gold = new(1, 0.86f, 0.42f),
        Body = new(0.93f, 0.92f, 0.88f),
        Muted = new(0.72f, 0.77f, 0.84f),
        Good = new(0.55f, 0.95f, 0.6f),
        Locked = new(0.6f, 0.62f, 0.66f);

    readonly List<QuestRow> rows = [];
    SceneObject list = null!;
    QuestDetail detail = null!;
    Label header = null!;
    /// <summary>
    /// Id of the chosen quest, kept while the window is closed; Refresh replaces it once the
    /// level's list no longer holds it.
    /// </summary>
    string selected = "";

    public static QuestUi? Instance { get; private set; }
    public static bool DialogOpen => Instance.OrNull()?.IsShown == true;

    protected override Vector2 WindowSize => new(1160, 720);
    protected override int Layer => Layers.Book;
    protected override Vector2 Place => new(0, -10);

    /// <summary>
    /// Gives null when headless or without an active sea world, and hands back the living window
    /// rather than making a second one.
    /// </summary>
    public static QuestUi? Create() =>
        App.Headless || !SeaWorld.Active ? null
        : Instance ? Instance
        : new SceneObject("QuestUi").Add<QuestUi>();

    public static void Toggle() => Instance.OrNull()?.ShowOrHide();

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
        Prepare();
    }

    protected override void OnDestroy()
    {
        CaptainProfile.LocalQuestChanged -= Refresh;
        L10n.Changed -= Refresh;
        base.OnDestroy();
        // A newer window may have taken over Instance by now, and its entry must not be wiped.
        if (Instance == this)
            Instance = null;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (KeyBindings.Pressed(Bind.Quests))
            Toggle();
    }

    protected override void Build()
    {
        UiKit.Picture(Plate.Object, "Icon", HudArt.Get("menu_quests"), new(64)).Rect.Pin(0, 1, new(58, -52));
        var title = Heading("Quests", 40);
        (title.Rect.Position, title.Rect.Size) = (new(100, -22), new(330, 60));
        header = UiKit.Words(Plate.Object, "", LoginChrome.Body, 20, Muted, new(630, 30), TextPlace.MiddleRight);
        header.Rect.Tie(1, 1, new(-90, -37));
        list = Card(30, ListWidth);
        detail = new QuestDetail(Card(510, DetailWidth));
    }

    SceneObject Card(float x, float width)
    {
        var card = Image.Make("Card", Plate.Object, null, Colour.White, new(width, CardHeight));
        UiStyle.Card(card, 14);
        card.Rect.Tie(0, 0, new(x, 40));
        return card.Object;
    }

    protected override void OnShow() => Refresh();

    protected override void Step() => detail.Step();

    /// Rows and buttons stay and only say something else: a press that has begun is never lost.
    void Refresh()
    {
        // Changes that arrive while the window is hidden can be dropped here, because OnShow draws
        // everything anew.
        if (!IsShown || CaptainProfile.Local.OrNull() is not { } captain)
            return;
        var state = captain.QuestStateNow;
        var level = Math.Max(1, state.level > 0 ? state.level : captain.Level);
        // A captain at the highest level still sees the quests of the level before it.
        QuestDef[] quests = [.. QuestCatalog.ForLevel(Math.Min(level, QuestCatalog.MaxLevel - 1))];
        // Tests are not counted, since this number decides in IsLocked whether a test opens.
        var done = quests.Count(quest => !quest.test && state.done.Contains(quest.id));
        WriteHeader(level, done, state.active.Count);
        // A choice that is still listed stays. Otherwise the first active quest wins, then the
        // first unfinished one, then the first of all: with A done, B open and C active, C is
        // selected. An empty list gives an empty id.
        if (!Array.Exists(quests, quest => quest.id == selected))
            selected = (
                quests.FirstOrDefault(quest => IsActive(state, quest))
                ?? quests.FirstOrDefault(quest => !state.done.Contains(quest.id))
                ?? quests.FirstOrDefault()
            )?.id
                ?? "";
        // Offsets run downwards from the list's top: three ordinary quests stand at -14, -64 and
        // -114, and a test after them at -164.
        var y = -14f;
        for (var i = 0; i < quests.Length; i++)
        {
            if (i == rows.Count)
                rows.Add(new QuestRow(list, Chosen));
            rows[i]
                .Show(
                    quests[i],
                    y,
                    quests[i].id == selected,
                    state.done.Contains(quests[i].id),
                    IsActive(state, quests[i]),
                    IsLocked(quests[i])
                );
            y -= quests[i].test ? 58 : 50;
        }
        // Rows left over from a longer list are hidden, not destroyed, and serve again when it
        // grows.
        for (var i = quests.Length; i < rows.Count; i++)
            rows[i].Hide();
        detail.Show(Array.Find(quests, quest => quest.id == selected), state, IsLocked);

        bool IsLocked(QuestDef quest) => quest.test && done < QuestCatalog.PerLevel;
    }

    void Chosen(string id)
    {
        Select(id);
        Click(2.6f, 0.06f);
    }

    static bool IsActive(QuestState state, QuestDef quest) => state.active.Exists(one => one.id == quest.id);

    void WriteHeader(int level, int done, int active)
    {
        // From the highest level on there is no giver to name or progress to count.
        if (level >= QuestCatalog.MaxLevel)
        {
            header.Text = L10n.F("Level {0}: every sea is open to you", level);
            return;
        }
        var giver = QuestCatalog.GiverFor(level)?.name;
        header.Text =
            L10n.F("Level {0}  ·  {1} of {2} quests  ·  active {3}/{4}", level, done, QuestCatalog.PerLevel, active, QuestCatalog.MaxActive)
            + (giver == null ? "" : "  ·  " + L10n.T(giver));
    }
}
