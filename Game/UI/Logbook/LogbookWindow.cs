/*
 * Shows one page of the captain's logbook for one category, and asks the server for it. Category
 * and page hold what the player wants, Last what the server sent. Turn changes the page and calls
 * Ask, which notes the wish; Request sends it as soon as the pace allows, and Step tries again
 * until then. The answer comes to OnPage, which drops pages no longer wanted and calls Write to
 * fill the lines.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Logbook;

/// What has happened to the captain in the last days, page by page. The sea server keeps the book.
public sealed partial class LogbookWindow : GameWindow
{
    /// <summary>
    /// Seconds between the requests that page 1 makes by itself.
    /// </summary>
    const double RefreshEvery = 10;

    /// The colour of each category's lines; all others are plain.
    // csharpier-ignore
    static readonly (string Category, Colour Ink)[] inks =
    [
        ("paid",      new(1, 0.74f, 0.58f)),
        ("received",  new(0.98f, 0.88f, 0.55f)),
        ("used",      new(1, 0.74f, 0.58f)),
        ("cauldron",  new(0.98f, 0.88f, 0.55f)),
        ("treasures", new(0.98f, 0.88f, 0.55f)),
        ("battles",   new(1, 0.6f, 0.55f)),
        ("guild",     new(0.78f, 0.7f, 1)),
        ("quests",    new(0.65f, 0.92f, 0.7f)),
        ("events",    new(0.65f, 0.92f, 0.7f)),
        ("rank",      new(0.65f, 0.92f, 0.7f)),
    ];

    static readonly Colour plain = new(0.93f, 0.9f, 0.84f);

    /// <summary>
    /// Limits how often the server is asked. A refusal loses nothing, since isWanted stays set.
    /// </summary>
    readonly Pace requests = new(4);
    string category = "";
    int page = 1;
    bool isWanted;
    double refreshAt;

    public static LogbookWindow? Instance { get; private set; }
    public static bool IsOpen => Instance.OrNull()?.IsShown == true;

    /// The page that is shown.
    public LogbookPage? Last { get; private set; }

    protected override Vector2 WindowSize => new(980, 672);
    protected override int Layer => Layers.Book;
    protected override Vector2 Place => new(0, -40);

    /// <summary>
    /// Makes the window at the first call and returns the same one afterwards; there is none when
    /// headless. Toggle makes nothing, so it has no effect before this.
    /// </summary>
    public static LogbookWindow? Ensure() =>
        App.Headless ? null
        : Instance ? Instance
        : new SceneObject("LogbookWindow").Add<LogbookWindow>();

    public static void Toggle() => Instance.OrNull()?.ShowOrHide();

    /// <summary>
    /// Find gives an empty tuple when nothing matches, so a null Category is the sign of a plain
    /// line.
    /// </summary>
    public static Colour Tint(string category) =>
        Array.Find(inks, row => row.Category == category) is { Category: not null } known ? known.Ink : plain;

    public void Open() => Show();

    public void Close() => Hide();

    /// Only this category's lines, or all of them.
    public void Show(string? wanted)
    {
        // Set before Turn, which compares it with the last page's category and sends it to the
        // server.
        category = wanted ?? "";
        ShowChoice();
        Turn(1);
    }

    protected override void OnCreate()
    {
        Instance = this;
        CaptainProfile.LogbookArrived += OnPage;
        L10n.Changed += Write;
        Prepare();
    }

    protected override void OnDestroy()
    {
        // Both events are static and would go on calling a destroyed window.
        CaptainProfile.LogbookArrived -= OnPage;
        L10n.Changed -= Write;
        base.OnDestroy();
        // Leaves the field alone if another window has taken it meanwhile.
        if (Instance == this)
            Instance = null;
    }

    protected override void OnShow()
    {
        ShowChoice();
        Write();
        Ask();
    }

    protected override void OnHide() => CloseMenu();

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (KeyBindings.Pressed(Bind.Logbook))
            Toggle();
    }

    protected override void Step()
    {
        // Other pages stay as they are while they are read; only the first is refreshed.
        if (page == 1 && Clock.Unscaled > refreshAt)
            Ask();
        if (isWanted)
            Request();
    }

    void Turn(int to)
    {
        // The page count is known only from an answer for the same category; after a change of
        // category the limit is 1. With 5 pages known, 9 becomes 5.
        page = Math.Clamp(to, 1, Last != null && Last.cat == category ? Math.Max(1, Last.pages) : 1);
        Ask();
    }

    /// Whoever leafs fast gets only the page at which he stops.
    void Ask()
    {
        refreshAt = Clock.Unscaled + RefreshEvery;
        isWanted = true;
        Request();
    }

    void Request()
    {
        if (CaptainProfile.Local.OrNull() is not { } captain)
        {
            // The wish is dropped, or each step would try again without a captain. Page 1 asks
            // anew when its refresh is due.
            isWanted = false;
            empty.Write("Not connected.");
        }
        else if (requests.Allows())
        {
            isWanted = false;
            captain.LogbookServerRpc(category, page);
        }
    }

    /// <summary>
    /// The server may have fewer pages by now: whoever asked for page 5 accepts page 3 of 3, and
    /// page then becomes 3. Page 1 of 4 is dropped if page 2 is wanted.
    /// </summary>
    internal void OnPage(LogbookPage arrived)
    {
        // Not an answer to an earlier choice, nor a page that was left already.
        if (arrived.cat != category || arrived.page != Math.Min(page, arrived.pages))
            return;
        Last = arrived;
        page = arrived.page;
        Write();
    }

    /// <summary>
    /// Fills the table from Last, after an arrival, on showing and when the language changes. While
    /// the window is hidden it does nothing, and OnShow catches up.
    /// </summary>
    void Write()
    {
        if (!IsShown || Last is not { } book)
            return;
        pageLine.Write(
            book.total == 1 ? "Page {0} of {1}   ·   {2} entry" : "Page {0} of {1}   ·   {2} entries",
            book.page,
            book.pages,
            book.total
        );
        for (var i = 0; i < rows.Length; i++)
        {
            // Lines past the end of a short page are blanked, or they would keep the text of the
            // page before.
            var line = i < book.rows.Length ? book.rows[i] : null;
            // Unix seconds turned into the player's local time; the invariant culture keeps digits
            // and calendar the same in every language.
            rows[i].Date.Text =
                line == null
                    ? ""
                    : DateTimeOffset
                        .FromUnixTimeSeconds(line.t)
                        .ToLocalTime()
                        .ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
            rows[i].Event.Text = line?.text ?? "";
            rows[i].Event.Colour = Tint(line?.c ?? "");
        }
        empty.Write(book.rows.Length == 0 ? "Nothing in the logbook here yet. Entries are kept for 7 days." : "");
    }
}
