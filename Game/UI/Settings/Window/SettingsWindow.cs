/*
 * Holds the frame of the settings window: how it opens and closes, its tabs and footer, and the
 * two lists of actions that keep the pages current. Boot keeps one instance, which Open, Close and
 * Toggle reach through Instance; where there is none they do nothing. Build hands each page's
 * sheet to that page's build method, which registers readers with OnRefresh and steps with
 * OnFrame. From then on ShowTab only switches sheets on and off and runs the readers again. The
 * order of pages fixes the index for tabs, sheets and tabIndex alike.
 */
using Harrowdeep.UI.Login;
using static Harrowdeep.UI.Settings.SettingsParts;

namespace Harrowdeep.UI.Settings;

/// The player's settings: one window for the whole run, built when it is first opened. Every change takes effect at once.
public sealed partial class SettingsWindow : GameWindow
{
    /// A tab, what the status line says on it, and what "Restore default values" resets there.
    sealed record Page(string Name, string Hint, string[] Keys, string Restored);

    /// <summary>
    /// HintAtMore knows its own hints by comparing the status line with these two, so a page takes
    /// part only if its Hint is one of them.
    /// </summary>
    const string ScrollHint = "Scroll for more · changes apply at once.",
        EndHint = "Changes apply at once.";

    // csharpier-ignore
    static readonly Page[] pages =
    [
        new("General",  "Settings are saved on this computer.", GameSettings.GeneralKeys,  "General settings restored."),
        new("Controls", "Click a field, press a key.",          GameSettings.ControlKeys,  "Default keys restored."),
        new("Sound",    "Effects: cannons, hits, sinking.",     GameSettings.SoundKeys,    "Sound settings restored."),
        new("Graphics", ScrollHint,                             GameSettings.GraphicsKeys, "Graphics settings restored."),
    ];

    const float Edge = 20;

    /// <summary>
    /// Static fields are set in the order of the text, and the two sizes below read this one. Moved
    /// beneath them, it would still be false when they are worked out.
    /// </summary>
    static readonly bool isForThumbs = MobileControls.Active;
    static readonly Vector2 size = new(isForThumbs ? 1180 : 880, 790),
        tabSize = isForThumbs ? new(240, 62) : new(172, 50);

    readonly (Image Face, Label Name)[] tabs = new (Image, Label)[pages.Length];
    readonly SceneObject[] sheets = new SceneObject[pages.Length];
    readonly List<Action> refresh = [],
        live = [];
    /// <summary>
    /// Null until BuildFooter has run, so nothing may call Say before that.
    /// </summary>
    Label status = null!;
    int tabIndex;

    public static SettingsWindow? Instance { get; private set; }
    public static bool IsOpen => Instance.OrNull()?.IsShown == true;

    protected override int Layer => Layers.Settings;
    protected override Vector2 WindowSize => size;

    /// Command bar and chart stay in sight, because one sees there what one changes: as long as the window's own words can be read beside
    /// them. A larger interface never makes it smaller on the screen, and thumbs get all the room there is.
    protected override (float Scale, Vector2 Place) FitInto(Vector2 room)
    {
        // The bars are 118 at the top and 245 at the bottom. Half the difference, 63.5, moves the
        // window up to the middle of what they leave free.
        const float bars = 118 + 245,
            above = 63.5f;
        // The least scale at which the words can still be read. It falls as the interface grows:
        // at a UiScale of 1.25 it is 0.8, and the two multiply to 1. For a UiScale below 1 it is
        // held at 1.
        var legible = Math.Clamp(1 / GameSettings.UiScale, 0.55f, 1);
        var scale = Math.Clamp(Largest(room, bars), legible, 1);
        // At scale 1 the upper edge lies 63.5 + 395 = 458.5 above the middle, so a room less than
        // 917 high is too small. The window then gives up the bars, goes to the centre and keeps
        // only Edge free.
        var leavesScreen = above + scale * size.Y / 2 > room.Y / 2 || scale * size.X > room.X;
        return leavesScreen || isForThumbs ? (Largest(room, Edge), Vector2.Zero) : (scale, new(0, above));
    }

    [StartUp(LoadType.AfterFirstScene)]
    static void Boot()
    {
        if (App.Headless || Instance)
            return;
        Scenes.Keep<SettingsWindow>();
    }

    /// Opens it where it was left, or closes it.
    public static void Toggle()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    public static void Open()
    {
        // tabIndex outlasts hiding, which is how the window comes back on the tab where it was
        // left.
        if (Instance.OrNull() is { } it)
            it.Show(it.tabIndex);
    }

    /// 0 General, 1 Controls, 2 Sound, 3 Graphics.
    public static void Open(int tab) => Instance.OrNull()?.Show(tab);

    public static void Close() => Instance.OrNull()?.Hide();

    /// The status line.
    internal void Say(string text) => status.Text = text;

    /// Runs whenever the controls read their settings anew, and now.
    internal void OnRefresh(Action read)
    {
        // The action runs at once, so whatever it touches must exist before it is registered.
        refresh.Add(read);
        read();
    }

    /// Runs in every frame in which the window is open.
    internal void OnFrame(Action step) => live.Add(step);

    void Refresh()
    {
        foreach (var read in refresh)
            read();
    }

    void Show(int tab)
    {
        if (HudLayout.Editing)
            EndEditing();
        // This has to come before ShowTab, which needs the sheets, tabs and status line that Build
        // makes at the first opening.
        Show();
        ShowTab(tab);
        Click(2.2f, 0.12f);
    }

    /// <summary>
    /// A key field must not go on listening once the window is closed. ShowTab and RestoreTab stop
    /// it for the same reason.
    /// </summary>
    protected override void OnHide() => StopCapture();

    void ShowTab(int tab)
    {
        StopCapture();
        // Open(int) passes on any number: -1 ends at General, 9 at Graphics.
        tabIndex = Math.Clamp(tab, 0, pages.Length - 1);
        for (var i = 0; i < pages.Length; i++)
        {
            var isShown = i == tabIndex;
            sheets[i].Active = isShown;
            tabs[i].Face.Colour = UiStyle.Fill(isShown ? UiStyle.Kind.Selected : UiStyle.Kind.Normal);
            tabs[i].Name.Colour = isShown ? LoginScreen.GoldHi : Text1;
        }
        // What the controls show may be out of date by now, for example when the window was
        // resized while the settings were closed.
        Refresh();
        Say(tabIndex == 0 && GameSettings.Phone ? "Settings are saved on this device." : pages[tabIndex].Hint);
        nextConnection = 0;
    }

    void RestoreTab()
    {
        StopCapture();
        var page = pages[tabIndex];
        // Arrays are compared by reference, so this works only as long as ControlKeys hands out
        // the same array that pages took.
        if (page.Keys == GameSettings.ControlKeys)
            KeyBindings.ResetAll();
        GameSettings.ResetAll(page.Keys);
        Say(page.Restored);
        Refresh();
    }

    protected override void Build()
    {
        for (var i = 0; i < pages.Length; i++)
            tabs[i] = BuildTab(i);
        BuildFooter();
        for (var i = 0; i < pages.Length; i++)
            sheets[i] = Rect.Make("Page_" + pages[i].Name, Plate.Object).Stretch(34, 104, 34, 84).Object;
        BuildPage(0, BuildGeneral);
        BuildPage(1, BuildControls);
        BuildPage(2, BuildSound);
        BuildPage(3, BuildGraphics, isLong: true);
        BuildEditBanner();
    }

    /// What is longer than the window scrolls. For thumbs all pages are.
    void BuildPage(int page, Action<SettingsSheet> build, bool isLong = false)
    {
        var sheet = new SettingsSheet(this, sheets[page]);
        if (!isLong && !isForThumbs)
        {
            build(sheet);
            return;
        }
        // The rows must go onto the sheet that ScrollArea returns, or they would not scroll. It is
        // closed once they are all on it.
        sheet = sheet.ScrollArea(out var scroll);
        build(sheet);
        sheet.Close();
        scroll.Vertical = 1;
        OnFrame(() => HintAtMore(scroll));
    }

    void HintAtMore(ScrollView scroll)
    {
        // Only the two scroll hints are replaced, so "Graphics settings restored." stays until a
        // tab is shown again. Vertical is 1 at the top and 0 at the end. With thumbs each page
        // adds such a step, and IsLive sorts out whose turn it is.
        if (scroll.IsLive && status.Text is ScrollHint or EndHint)
            Say(scroll.Vertical <= 0.02f ? EndHint : ScrollHint);
    }

    (Image, Label) BuildTab(int number)
    {
        // The row is centred: four tabs give the factors -1.5, -0.5, 0.5 and 1.5, so a step of 180
        // puts them at -270, -90, 90 and 270.
        var step = tabSize.X + 8;
        var face = Image.Make(
            "Tab_" + pages[number].Name,
            Plate.Object,
            null,
            Colour.White,
            tabSize,
            new Vector2((number - (pages.Length - 1) / 2f) * step, -38)
        );
        face.Rect.Anchor = new Vector2(0.5f, 1);
        face.Object.Add<Button>().Clicked += () =>
        {
            ShowTab(number);
            Click(2.6f, 0.08f);
        };
        UiStyle.Button(face, UiStyle.Kind.Normal, 12);
        var name = Text(face.Object, pages[number].Name, LoginChrome.Heading, 22, Text1, TextPlace.Middle, tabSize - new Vector2(16, 10));
        HudArt.Outline(name, 1.4f);
        return (face, name);
    }

    void BuildFooter()
    {
        const float row = 62;
        var height = isForThumbs ? 66 : 52;
        var width = isForThumbs ? 540 : 270;
        // The restore button ends at 179 + 145 = 324, and this cell starts 14 further on, at 338.
        // It must end before the OK button, which begins 259 from the right edge: 608 against 621
        // in the narrow window.
        var plate = Cell("Status", Plate.Object, "menu_cell", 40, 3, new Vector2(width, height));
        (plate.Rect.Anchor, plate.Rect.Position) = (Vector2.Zero, new Vector2(338 + width / 2, row));
        status = Text(
            plate.Object,
            "",
            LoginChrome.Italic,
            isForThumbs ? 21 : 17,
            Muted,
            TextPlace.Middle,
            new Vector2(width - 20, height - 8)
        );
        status.Wraps = true;
        Button(
            Plate.Object,
            "Restore default values",
            UiStyle.Kind.Normal,
            new Vector2(290, height),
            Vector2.Zero,
            new Vector2(179, row),
            RestoreTab
        );
        Button(Plate.Object, "OK", UiStyle.Kind.Primary, new Vector2(210, height + 2), Vector2.UnitX, new Vector2(-154, row), Close);
    }
}
