using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Ledger;

/// What the captain owns and orders: one page for each subject, drawn from his last snapshot. Every change is an order to the sea server.
public sealed partial class CaptainsLedgerWindow : GameWindow
{
    public enum Tab { Captain, Ships, Foundry, Decks, Chandlery, Crew, Rank, Equipment }

    sealed record Page(Tab Tab, string Title, string Line, Bind? Key, Func<CaptainsLedgerWindow, ProfileData, IEnumerable<LedgerCard>> Cards, Filter[]? Filters = null);

    /// A part of a long page.
    sealed record Filter(string Name, string Icon);

    const double AnswerWithin = 5, ResultShown = 3;
    const float BodyW = 1240, BodyH = 600;

    static readonly Colour paper = new(0.96f, 0.91f, 0.78f), good = new(0.6f, 1, 0.62f), bad = new(1, 0.52f, 0.44f), foam = new(0.91f, 0.96f, 0.94f), muted = new(0.66f, 0.76f, 0.76f);

    static readonly Filter[] shelves =
    [
        new("Cannons", Econ + "cannon_pdr24"), new("Sails", "HudV2/Bar/buff_speed"), new("Ammunition", Things + "ammo_chain"), new("Harpoons", Things + "bar_harpoon"),
        new("Items", Things + "bar_items"), new("Buffs", Things + "bar_buffs"), new("Materials", Things + "bar_materials"),
    ];

    static readonly Page[] pages =
    [
        new(Tab.Captain,   "Captain",         "Your captain's record: levels, ranks and the purse", Bind.Captain, static (_, p) => CaptainCards(p)),
        new(Tab.Ships,     "Shipyard",        "Elite designs come with your elite level · open anywhere at sea, not in combat", Bind.Shipyard, static (w, p) => w.ShipCards(p)),
        new(Tab.Foundry,   "Shop",            "Cannons, sails, ammunition, items and materials · open anywhere at sea, not in combat", Bind.Foundry, static (w, p) => w.ShopCards(p), shelves),
        new(Tab.Decks,     "Decks",           "More decks: more cannon slots and hull", null, static (w, p) => w.DeckCards(p)),
        new(Tab.Crew,      "Crew",            "Hired crew serve at once · Crown officers are brought aboard and take a berth", Bind.Crew, static (w, p) => w.CrewCards(p)),
        new(Tab.Rank,      "Rank",            "Your pirate rank among all captains", Bind.Rank, static (_, p) => RankCards(p)),
        new(Tab.Equipment, "Ship Equipment",  "Mount cannons from storage · hoist sails for speed · not in combat", Bind.Equipment, static (w, p) => w.EquipmentCards(p)),
    ];

    const int AmmoShelf = 2;

    readonly Dictionary<Tab, float> scrolled = [];
    readonly List<Image> tabFaces = [];
    Page page = pages[0];
    int filter;
    SceneObject body = null!;
    ScrollView? scroll;
    Label title = null!, line = null!, result = null!;
    Label gold = null!, pearls = null!, crystals = null!;
    double orderedAt = -100, resultUntil;

    public static CaptainsLedgerWindow? Instance { get; private set; }
    public static bool IsOpen => Instance.OrNull()?.IsShown == true;

    protected override Vector2 WindowSize => new(1320, 800);
    protected override int Layer => 120;

    [StartUp(LoadType.AfterFirstScene)]
    static void Boot()
    {
        if (App.Headless || Instance) return;
        var home = new SceneObject("CaptainsLedger");
        home.KeepAcrossScenes();
        home.Add<CaptainsLedgerWindow>();
    }

    protected override void OnCreate()
    {
        Instance = this;
        CaptainProfile.SnapshotReceived += OnSnapshot;
        ShipLoadout.LocalNotice += OnNotice;
        L10n.Changed += Rebuild;
    }

    protected override void OnDestroy()
    {
        CaptainProfile.SnapshotReceived -= OnSnapshot;
        ShipLoadout.LocalNotice -= OnNotice;
        L10n.Changed -= Rebuild;
        base.OnDestroy();
        if (Instance == this) Instance = null;
    }

    public static void Toggle(Tab tab)
    {
        if (Instance.OrNull() is not { } window) return;
        if (window.IsShown && window.page.Tab == tab) window.Hide();
        else window.Open(tab);
    }

    /// Shows what is known, and asks for what is new.
    public void Open(Tab tab)
    {
        if (CaptainProfile.Local.OrNull() is not { } captain) return;
        filter = tab == Tab.Chandlery ? AmmoShelf : 0;
        page = Array.Find(pages, page => page.Tab == (tab == Tab.Chandlery ? Tab.Foundry : tab)) ?? pages[0];
        captain.RequestSnapshotServerRpc();
        if (IsShown) Rebuild();
        else Show();
        Click(2.2f, 0.12f);
    }

    /// 1 is the top of the page, 0 its end.
    public void DebugScrollAll(float to) { if (scroll) scroll.Vertical = to; }
    public string DebugScrollPositions => scroll ? $"{scroll.Vertical:0.00}" : "none";

    protected override void OnShow() => Rebuild();
    void OnSnapshot(ProfileData profile) => Rebuild();

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!CaptainProfile.Local) { Hide(); return; }
        if (KeyBindings.Typing) return;
        foreach (var one in pages) if (one.Key is { } key && KeyBindings.Pressed(key)) Toggle(one.Tab);
    }

    protected override void Step()
    {
        if (CaptainProfile.Local.OrNull() is not { } captain) return;
        gold.Write($"{captain.Gold:N0}");
        pearls.Write($"{captain.Pearls:N0}");
        crystals.Write($"{captain.Crystals:N0}");
        result.Alpha = (float)Math.Clamp((resultUntil - Clock.Unscaled) / 0.35, 0, 1);
    }

    protected override void Build()
    {
        title = Heading("", 38);
        line = Text(Plate.Object, LoginChrome.Italic, 19, paper, new(800, 26), TextPlace.MiddleLeft);
        line.Rect.Tie(0, 1, new(40, -78));
        result = Text(Plate.Object, LoginChrome.Heading, 17, good, new(560, 30), TextPlace.MiddleRight);
        result.Rect.Tie(1, 1, new(-40, -78));
        gold = Chip("cur_gold", -560);
        pearls = Chip("cur_pearl", -380);
        crystals = Chip("cur_crystal", -220);
        for (var i = 0; i < pages.Length; i++) TabFace(i);
    }

    static Label Text(SceneObject parent, Font font, float size, Colour colour, Vector2 box, TextPlace place)
    {
        var text = Label.Make(parent, "", font, size, colour, place, box);
        text.SmallestSize = size * 0.6f;
        return text;
    }

    Label Chip(string icon, float x)
    {
        Image.Make("Icon_" + icon, Plate.Object, HudArt.Legacy("HudV2/Econ/" + icon), Colour.White, new(32)).Rect.Pin(1, 1, new(x, -46));
        var amount = Text(Plate.Object, LoginChrome.Heading, 20, foam, new(120, 30), TextPlace.MiddleLeft);
        amount.IsAsIs = true;
        amount.Rect.Tie(1, 1, new(x + 142, -31));
        return amount;
    }

    void TabFace(int number)
    {
        const float Width = 168;
        var to = pages[number].Tab;
        var face = Image.Make("Tab_" + to, Plate.Object, null, Colour.White, new(Width, 42));
        face.Rect.Tie(0, 1, new(40 + number * (Width + 10), -112));
        face.Object.Add<Button>().Clicked += () => Open(to);
        UiStyle.Button(face, UiStyle.Kind.Normal, 10);
        var name = Text(face.Object, LoginChrome.Heading, 18, UiStyle.ButtonText, new(Width - 14, 40), TextPlace.Middle);
        name.Text = pages[number].Title;
        tabFaces.Add(face);
    }

    /// The whole page anew, where it was scrolled to.
    void Rebuild()
    {
        if (!IsShown) return;
        if (scroll && body) scrolled[builtTab] = scroll.Vertical;
        if (body) body.Destroy();
        body = Rect.Make("Body", Plate.Object, new(BodyW, BodyH)).Tie(0.5f, 0, new(0, 28)).Object;
        (title.Text, line.Text) = (page.Title, page.Line);
        for (var i = 0; i < pages.Length; i++) tabFaces[i].Colour = UiStyle.Fill(pages[i] == page ? UiStyle.Kind.Selected : UiStyle.Kind.Normal);
        if (CaptainProfile.LastSnapshot is not { } profile)
        {
            Text(body, LoginChrome.Italic, 26, muted, new(800, 40), TextPlace.Middle).Text = "Opening the ledger...";
            return;
        }
        builtTab = page.Tab;
        Lay([.. page.Cards(this, profile)]);
        if (scroll) scroll.Vertical = scrolled.GetValueOrDefault(page.Tab, 1);
    }

    Tab builtTab;

    /// The answer comes as a notice, and after a success as a new snapshot.
    void Order(ShopOp order, string id, int level = 0, int amount = 1)
    {
        orderedAt = Clock.Unscaled;
        CaptainProfile.Local.OrNull()?.Shop(order, id, level, amount);
        Click(1.7f, 0.18f);
    }

    void OnNotice(string text, bool isGood)
    {
        if (!IsShown || text.Length == 0 || Clock.Unscaled - orderedAt > AnswerWithin) return;
        (result.Text, result.Colour) = (text, isGood ? good : bad);
        resultUntil = Clock.Unscaled + ResultShown;
    }
}
