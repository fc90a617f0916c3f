using Harrowdeep.UI.Login;
using static Harrowdeep.UI.Settings.SettingsParts;

namespace Harrowdeep.UI.Settings;

/// The player's settings: one window for the whole run, built when it is first opened. Every change takes effect at once.
public sealed partial class SettingsWindow : GameWindow
{
    /// A tab, what the status line says on it, and what "Restore default values" resets there.
    sealed record Page(string Name, string Hint, string[] Keys, string Restored);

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

    static readonly Vector2 size = new(880, 790),
        tabSize = new(172, 50);

    readonly (Image Face, Label Name)[] tabs = new (Image, Label)[pages.Length];
    readonly SceneObject[] sheets = new SceneObject[pages.Length];
    readonly List<Action> refresh = [],
        live = [];
    Label status = null!;
    int tabIndex;

    public static SettingsWindow? Instance { get; private set; }
    public static bool IsOpen => Instance.OrNull()?.IsShown == true;

    protected override int Layer => Layers.Settings;
    protected override Vector2 WindowSize => size;

    // The command bar and the chart stay in sight: one sees what one changes.
    protected override float Margin => 118 + 245;
    protected override Vector2 Place => new(0, 63.5f);

    [StartUp(LoadType.AfterFirstScene)]
    static void Boot()
    {
        if (App.Headless || Instance)
            return;
        var home = new SceneObject("SettingsWindow");
        home.KeepAcrossScenes();
        home.Add<SettingsWindow>();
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
        Show();
        ShowTab(tab);
        Click(2.2f, 0.12f);
    }

    protected override void OnHide() => StopCapture();

    void ShowTab(int tab)
    {
        StopCapture();
        tabIndex = Math.Clamp(tab, 0, pages.Length - 1);
        for (var i = 0; i < pages.Length; i++)
        {
            var isShown = i == tabIndex;
            sheets[i].Active = isShown;
            tabs[i].Face.Colour = UiStyle.Fill(isShown ? UiStyle.Kind.Selected : UiStyle.Kind.Normal);
            tabs[i].Name.Colour = isShown ? LoginScreen.GoldHi : Text1;
        }
        Refresh();
        Say(tabIndex == 0 && GameSettings.Phone ? "Settings are saved on this device." : pages[tabIndex].Hint);
        nextConnection = 0;
    }

    void RestoreTab()
    {
        StopCapture();
        var page = pages[tabIndex];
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
        BuildGeneral(new SettingsSheet(this, sheets[0]));
        BuildControls(new SettingsSheet(this, sheets[1]));
        BuildSound(new SettingsSheet(this, sheets[2]));
        BuildGraphics(new SettingsSheet(this, sheets[3]));
        BuildEditBanner();
    }

    (Image, Label) BuildTab(int number)
    {
        const float step = 180;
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
        var plate = Cell("Status", Plate.Object, "menu_cell", 40, 3, new Vector2(270, 52));
        (plate.Rect.Anchor, plate.Rect.Position) = (Vector2.Zero, new Vector2(473, row));
        status = Text(plate.Object, "", LoginChrome.Italic, 17, Muted, TextPlace.Middle, new Vector2(250, 44));
        status.Wraps = true;
        Button(
            Plate.Object,
            "Restore default values",
            UiStyle.Kind.Normal,
            new Vector2(290, 52),
            Vector2.Zero,
            new Vector2(179, row),
            RestoreTab
        );
        Button(Plate.Object, "OK", UiStyle.Kind.Primary, new Vector2(210, 54), Vector2.UnitX, new Vector2(-154, row), Close);
    }
}
