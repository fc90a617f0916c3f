/*
 * Builds the admin window and redraws its open page from the last snapshot. Build gives each entry
 * of pages a tab, a sheet with a list and perhaps a foot, then Turn shows one of them. Tell is the
 * redraw path: it runs the page's delegate between List.Begin and List.End, so a page only adds
 * rows. Snapshots come in through Take and answers to orders through Answer, and both are kept
 * even while the window is closed.
 */
using Harrowdeep.Operations;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Admin;

/// Title, pages, the list that the pages fill, and what is typed below it.
public sealed partial class AdminPanel
{
    const float Edge = 30,
        ListTop = 152,
        ListBottom = 56,
        FootHeight = 62;
    const string Loading = "Loading…";

    internal static readonly Colour Gold = new(1, 0.88f, 0.58f),
        Cream = new(0.93f, 0.92f, 0.88f),
        Muted = new(0.74f, 0.79f, 0.86f),
        Good = new(0.6f, 1, 0.62f),
        Bad = new(1, 0.6f, 0.5f);

    /// What lies under a page's list, if anything does.
    sealed record Page(
        string Name,
        string Caption,
        Action<AdminPanel, OpsSnapshot> Tell,
        Action<AdminPanel, SceneObject>? BuildFoot = null
    );

    // csharpier-ignore
    static readonly Page[] pages =
    [
        new("overview", "Overview",    static (w, sea) => w.TellOverview(sea)),
        new("maps",     "Maps & NPCs", static (w, sea) => w.TellMaps(sea),     static (w, foot) => w.BuildSpawn(foot)),
        new("events",   "Events",      static (w, sea) => w.TellEvents(sea),   static (w, foot) => w.BuildAnnounce(foot)),
        new("calendar", "Calendar",    static (w, sea) => w.TellCalendar(sea), static (w, foot) => w.BuildCalendar(foot)),
    ];

    /// <summary>
    /// Filled by BuildPage. List looks up the open page here, so it can't be read before that page
    /// has been built.
    /// </summary>
    readonly Dictionary<Page, (Button Tab, SceneObject Sheet, AdminList List)> sheets = [];
    Page page = pages[0];
    Label status = null!;

    AdminList List => sheets[page].List;

    /// The last picture of the sea, and the last answer to an order.
    internal OpsSnapshot? Sea => sea;
    internal (string Text, bool IsDone) LastAnswer { get; set; } = ("", false);

    protected override Rect MakeClose()
    {
        var button = UiKit.Button(Plate.Object, "Close", "Close", UiStyle.Kind.Normal, new(130, 44), Hide, 18);
        return button.Rect.Tie(1, 1, new(-Edge, -26));
    }

    protected override void Build()
    {
        UiKit.Picture(Plate.Object, "Icon", HudArt.Get("menu_admin"), new(66)).Rect.Pin(0, 1, new(62, -50));
        Heading("Admin · Dareriv Aduvi", 36).Rect.Position = new(110, -22);
        status = UiKit.Words(Plate.Object, "", LoginChrome.Body, 21, Muted, new(1200, 30), TextPlace.Middle);
        status.Rect.Pin(0.5f, 0, new(0, 29));
        for (var i = 0; i < pages.Length; i++)
            BuildPage(pages[i], i);
        // Comes last because it walks through the finished sheets and leaves only the open page's
        // one active.
        Turn(page);
    }

    void BuildPage(Page of, int number)
    {
        var tab = UiKit.Button(Plate.Object, "Btn_" + of.Caption, of.Caption, UiStyle.Kind.Normal, new(232, 46), () => Turn(of), 19);
        // Tabs are 232 wide and start 242 apart, which leaves a gap of 10: the third one starts at
        // 30 + 2 * 242 = 514.
        tab.Rect.Tie(0, 1, new(Edge + number * 242, -94));
        TouchPad.Add(tab.Rect, new(232, 50));
        var sheet = Rect.Make("Page_" + of.Name, Plate.Object).Stretch().Object;
        var card = Image.Make("Card", sheet, null, Colour.White);
        UiStyle.Card(card, 14);
        // With a foot the card ends 56 + 62 = 118 above the lower edge, otherwise 56, so the list
        // never covers the foot.
        card.Rect.Stretch(Edge, ListBottom + (of.BuildFoot == null ? 0 : FootHeight), Edge, ListTop);
        sheets[of] = (tab, sheet, new AdminList(card.Object, Order));
        if (of.BuildFoot == null)
            return;
        var foot = Rect.Make("Foot", sheet, new(WindowSize.X - 2 * Edge, 46)).Tie(0.5f, 0, new(0, ListBottom + 7));
        of.BuildFoot(this, foot.Object);
    }

    /// <summary>
    /// A name that no page has leads to the first page.
    /// </summary>
    internal void Turn(string to) => Turn(Array.Find(pages, one => one.Name == to) ?? pages[0]);

    /// <summary>
    /// Also drops an order that waits for its second press, so that nobody comes back to a page and
    /// confirms it with a single one.
    /// </summary>
    void Turn(Page to)
    {
        (page, armed) = (to, null);
        foreach (var (other, (tab, sheet, _)) in sheets)
        {
            UiStyle.Button(tab.Object.Get<Image>(), other == to ? UiStyle.Kind.Selected : UiStyle.Kind.Normal, 12);
            sheet.Active = other == to;
        }
        Tell();
    }

    internal void Take(OpsSnapshot seen)
    {
        sea = seen;
        // Only the loading note is cleared; an order's answer stays readable when the next
        // snapshot comes. The label holds translated text, so the comparison translates too.
        if (status && status.Text == L10n.T(Loading))
            Status("", Muted);
        Tell();
    }

    void Answer(string text, bool isDone)
    {
        // Kept as the server worded it; the translation goes to the label alone.
        LastAnswer = (text, isDone);
        Status(text, isDone ? Good : Bad);
    }

    /// Translated whole or not at all: half of an answer is no help.
    void Status(string text, Colour colour)
    {
        if (status)
            (status.Text, status.Colour) = (PieceTranslator.WholeOrNot(text), colour);
    }

    /// The open page as the sea is now.
    void Tell()
    {
        // What changes while the window is closed is not drawn; OnShow calls Tell again.
        if (!IsShown)
            return;
        List.Begin();
        if (sea == null)
            List.Row("Waiting", L10n.T("Waiting for the server…"), Muted);
        else
            page.Tell(this, sea);
        List.End(armed);
    }

    /// A sentence of the panel's own with names and numbers in it, which stay as they are.
    static string Say(FormattableString said) => string.Format(L10n.Format(said.Format), said.GetArguments());

    /// <summary>
    /// 5400 gives 1.5 h, 600 gives 10 min, and anything below zero gives 0 s. The unit is chosen
    /// before rounding, so 59.7 reads 60 s.
    /// </summary>
    static string Span(float seconds) =>
        seconds >= 3600 ? Say($"{seconds / 3600:0.0} h")
        : seconds >= 60 ? Say($"{seconds / 60:0} min")
        : Say($"{Math.Max(0, seconds):0} s");

    /// <summary>
    /// 150 of 200 gives 75. A maximum of zero or less gives 0 instead of a division by zero, and
    /// nothing is capped at 100.
    /// </summary>
    static float Percent(float hp, float of) => of > 0 ? 100 * hp / of : 0;
}
