/*
 * Holds the frame of the book: which page is open, the snapshot it shows and when a new one is
 * asked for. Open, Turn and OnSnapshot change that state and call Rebuild, and the page's Build
 * delegate then makes its contents from the snapshot. OnUpdate drives the rest each frame: keys,
 * orders, delayed requests, the strip at sea and, with the book open, a rebuild that is due. Only
 * one window is meant to exist; Boot makes it after the first scene and it outlives scene changes.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Ledger;

/// The captain's book: what he owns, buys, mounts and hires, a page for each subject. It shows his last snapshot; every change is
/// an order to the sea server.
public sealed partial class CaptainsLedgerWindow : Component
{
    /// <summary>
    /// Each value is an index into pages, so a new one has to be put at the same place in both.
    /// </summary>
    public enum Tab
    {
        Captain,
        Ships,
        Foundry,
        Decks,
        Chandlery,
        Crew,
        Rank,
        Equipment,
    }

    /// <summary>
    /// Key is null for a page without a key of its own. Build gets the window because the table is
    /// static.
    /// </summary>
    sealed record Page(string Title, string Line, Bind? Key, Action<CaptainsLedgerWindow, ProfileData> Build);

    /// In the order of the tabs.
    // csharpier-ignore
    static readonly Page[] pages =
    [
        new("Captain",        "Your captain's record: levels, ranks and the purse",                                       Bind.Captain,   static (w, p) => w.BuildCaptain(p)),
        new("Shipyard",       "Elite designs come with your elite level · open anywhere at sea, not in combat",           Bind.Shipyard,  static (w, p) => w.BuildShips(p)),
        new("Shop",           "Cannons, sails, ammunition, items and materials · open anywhere at sea, not in combat",    Bind.Foundry,   static (w, p) => w.BuildShop(p)),
        new("Decks",          "More decks: more cannon slots and hull",                                                   null,           static (w, p) => w.BuildDecks(p)),
        new("Ship Equipment", "Depot: the ship's hold and your storage ashore",                                           null,           static (w, p) => w.BuildChandlery(p)),
        new("Crew",           "Hired crew serve at once · Crown officers are brought aboard and take a berth",            Bind.Crew,      static (w, p) => w.BuildCrew(p)),
        new("Rank",           "Your pirate rank among all captains, and the Hall of Fame",                                Bind.Rank,      static (w, p) => w.BuildRank(p)),
        new("Ship Equipment", "Mount cannons from storage · save equipment sets · not in combat",                         Bind.Equipment, static (w, p) => w.BuildEquipment(p)),
    ];

    /// The keys' order within one frame.
    static readonly Tab[] byKey = [Tab.Captain, Tab.Ships, Tab.Foundry, Tab.Equipment, Tab.Crew, Tab.Rank];

    Tab tab;
    /// <summary>
    /// Null until an answer has come and again after the captain has changed, so readers have to
    /// check it.
    /// </summary>
    ProfileData? snap;
    /// <summary>
    /// The uid the snapshot belongs to, empty while there is none from the server.
    /// </summary>
    string owner = "";
    /// <summary>
    /// Far enough back that the first request is never held up.
    /// </summary>
    double askedAt = -10;
    /// <summary>
    /// asksAgain marks a request put off by AskSnapshot. isShowpiece lets the book open without a
    /// captain at sea.
    /// </summary>
    bool asksAgain,
        isShowpiece;

    public static CaptainsLedgerWindow? Instance { get; private set; }

    public bool IsOpen { get; private set; }

    /// A page that fills the screen hides the sea.
    public bool DockOpen => IsOpen && Dock;
    public ProfileData? Snapshot => snap;

    [StartUp(LoadType.AfterFirstScene)]
    static void Boot()
    {
        // Without a display there is nothing to show, and a second window would handle each key
        // and event twice.
        if (App.Headless || Instance)
            return;
        var home = new SceneObject("CaptainsLedger");
        home.KeepAcrossScenes();
        home.Add<CaptainsLedgerWindow>();
    }

    protected override void OnCreate()
    {
        Instance = this;
        MakeFrame();
        // These events are static and would go on calling a destroyed window, so each one added
        // here has to be removed in OnDestroy.
        CaptainProfile.SnapshotReceived += OnSnapshot;
        CaptainProfile.LevelUp += QueueLevelUp;
        CaptainProfile.RankUp += QueueRankUp;
        ShipLoadout.LocalNotice += OnNotice;
        L10n.Changed += Rebuild;
        KeyBindings.Changed += Rebuild;
    }

    protected override void OnDestroy()
    {
        CaptainProfile.SnapshotReceived -= OnSnapshot;
        CaptainProfile.LevelUp -= QueueLevelUp;
        CaptainProfile.RankUp -= QueueRankUp;
        ShipLoadout.LocalNotice -= OnNotice;
        L10n.Changed -= Rebuild;
        KeyBindings.Changed -= Rebuild;
        OpenWindows.Closed(this);
        Camera.IsCovered = false;
        // A later window may have taken the place already and must keep it.
        if (Instance == this)
            Instance = null;
    }

    protected override void OnUpdate()
    {
        if (CaptainProfile.Local)
            ReadKeys();
        else if (!isShowpiece)
            Close();
        // Comes before SendOrders, so that the cart and snapshot of a former captain are gone by
        // then.
        ForgetStranger();
        SendOrders();
        if (asksAgain)
            AskSnapshot();
        Move();
        TickTip();
        TickStrip();
        // What stands above also runs with the book closed, such as the strip and a request that
        // was put off.
        if (!IsOpen)
            return;
        // Waits while something in the book is pressed, since a rebuild would replace the control
        // under the pointer.
        if (isStale && !Interface.IsPressed(Object))
            RebuildNow();
        Count();
        TickResult();
        if (tab == Tab.Rank)
            TickRank();
    }

    /// Lists have moved by now.
    protected override void OnLateUpdate() => fillShelves?.Invoke();

    public void Open(Tab to)
    {
        if (!CaptainProfile.Local && !isShowpiece)
            return;
        // Must come before tab is assigned, because ChooseSailedDesign looks at the page that was
        // open until now.
        if (to == Tab.Ships)
            ChooseSailedDesign();
        if (to == Tab.Crew)
            crewScrollTo = crewCardTop = true;
        scrollTo = 1;
        hallAsked = ""; // it has gone on since the last look
        tab = to;
        IsOpen = true;
        OpenWindows.Opened(this, Close, Layers.Ledger);
        // The page is drawn from the snapshot at hand meanwhile; OnSnapshot draws it again when
        // the answer arrives.
        AskSnapshot();
        Rebuild();
    }

    /// <summary>
    /// A number out of range goes to the nearest page: -3 opens the first, 99 the last.
    /// </summary>
    public void Open(int number) => Open((Tab)Math.Clamp(number, 0, pages.Length - 1));

    public void Close()
    {
        if (!IsOpen)
            return;
        IsOpen = false;
        DropTip();
        OpenWindows.Closed(this);
    }

    public static void Toggle(Tab to)
    {
        if (Instance.OrNull() is not { } window)
            return;
        // A key closes the book only if that very page is open and uncovered. If another window
        // lies over it, the page is opened again instead.
        if (window.IsOpen && window.tab == to && !OpenWindows.IsCovered(window))
            window.Close();
        else
            window.Open(to);
    }

    /// Shows a page with a captain who isn't at sea.
    public void DebugShow(Tab to, ProfileData profile)
    {
        // Set before Open, which refuses to go on without a local captain otherwise.
        isShowpiece = true;
        snap = profile;
        Open(to);
        (opened, arrived) = (1, 1);
        RebuildNow();
        arrived = 1;
    }

    void ReadKeys()
    {
        if (KeyBindings.Typing)
            return;
        // byKey may only list pages that have a key, as a null would throw here.
        foreach (var to in byKey)
            if (KeyBindings.Pressed(pages[(int)to].Key!.Value))
                Toggle(to);
    }

    /// Goes to another page of the open book.
    void Turn(Tab to)
    {
        // Lighter than Open: it asks for no new snapshot and leaves the hull looked at in the
        // shipyard alone.
        tab = to;
        scrollTo = 1;
        Click();
        Rebuild();
    }

    void OnSnapshot(ProfileData profile)
    {
        snap = profile;
        // Remembered for ForgetStranger, which compares it with the session's uid.
        owner = profile.uid;
        answeredAt = Clock.Unscaled;
        if (IsOpen)
            Rebuild();
    }

    /// The server takes two a second and counts the others as a flood. Whoever turns pages faster gets the last answer.
    void AskSnapshot()
    {
        // Asked at 10.0 and again at 10.4, the second request is only marked; OnUpdate tries it
        // each frame and sends it from 11.0 on. Several within that second become one.
        asksAgain = Clock.Unscaled - askedAt < 1;
        if (asksAgain)
            return;
        askedAt = Clock.Unscaled;
        CaptainProfile.Local.OrNull()?.RequestSnapshotServerRpc();
    }

    /// Another captain on this client finds nothing of his predecessor.
    void ForgetStranger()
    {
        // An empty session uid doesn't count as another captain, so the snapshot outlasts it. A
        // snapshot from DebugShow sets no owner and isn't dropped on its own account.
        if (owner.Length == 0 || ClientSession.Uid == owner || ClientSession.Uid.Length == 0)
            return;
        owner = "";
        snap = null;
        moveDlg = null;
        cart.Clear();
        ForgetRank();
    }
}
