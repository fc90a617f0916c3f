/*
 * Builds the General page, whose check boxes read and write GameSettings through pairs of lambdas,
 * and keeps its connection lines current. BuildGeneral lays things out from top to bottom on a
 * SettingsSheet, whose Y is where the next one goes, and at the end hands UpdateConnection to
 * OnFrame. That step writes frame rate, memory, server, camera, pointer and captain into one label
 * twice a second while this tab is shown. The language plates colour themselves through OnRefresh,
 * so a Refresh from anywhere in the window lights the right one.
 */
using Harrowdeep.Captains;
using Harrowdeep.UI.Login;
using static Harrowdeep.UI.Settings.SettingsParts;

namespace Harrowdeep.UI.Settings;

/// The first page: menus, options, language, and how the connection stands.
public sealed partial class SettingsWindow
{
    const double ConnectionEvery = 0.5;

    static readonly Colour chosen = new(0.72f, 0.50f, 0.16f, 0.60f),
        unchosen = new(0, 0, 0, 0.35f);

    Label connection = null!;
    /// <summary>
    /// Both are moments on Clock.Unscaled, in seconds: when the connection text is next due, and
    /// when the present count of frames began.
    /// </summary>
    double nextConnection,
        framesSince;
    int frames;
    float fps;

    void BuildGeneral(SettingsSheet at)
    {
        at.Heading("Menu configurator");
        at.Note(
            "Move the sea chart, target frame, event tracker, buff tray and notices wherever you like. "
                + "To put them back where they started, click \"Reset menus\".",
            LoginChrome.Body,
            17,
            Text1,
            48
        );
        at.Skip(64);
        PageButton(at, "Start configurator", -165, StartEditing);
        PageButton(at, "Reset menus", 165, ResetMenus);
        at.Skip(72);
        at.Heading("Options");
        // csharpier-ignore-start
        at.Check("Show damage numbers",                                 () => GameSettings.ShowDamageNumbers, on => GameSettings.ShowDamageNumbers = on);
        at.Check("Show tooltips",                                       () => GameSettings.ShowTooltips,      on => GameSettings.ShowTooltips = on);
        at.Check("Show where hits come from (red arc round your ship)", () => GameSettings.ShowHitDirection,  on => GameSettings.ShowHitDirection = on);
        at.Check("Close the game after leaving the sea",                () => GameSettings.QuitOnLeave,       on => GameSettings.QuitOnLeave = on);
        at.Check("Play the intro at start",                             () => GameSettings.PlayIntro,         on => GameSettings.PlayIntro = on);
        // csharpier-ignore-end
        at.Skip(10);
        LanguageRow(at);
        at.Heading("Connection details");
        // Made before UpdateConnection is registered, because that step writes to this label.
        connection = at.Note("", LoginChrome.Body, 17, LoginScreen.Gold, 70);
        OnFrame(UpdateConnection);
    }

    /// <summary>
    /// Y falls as the sheet goes down, so 25, half the button's height, puts its upper edge at the
    /// sheet's present Y. The sheet isn't moved, which lets two buttons stand side by side; the
    /// caller skips past them.
    /// </summary>
    static void PageButton(SettingsSheet at, string text, float x, Action clicked) =>
        Button(at.Object, text, UiStyle.Kind.Normal, new Vector2(300, 50), new Vector2(0.5f, 1), new Vector2(x, at.Y - 25), clicked);

    void ResetMenus()
    {
        HudLayout.ResetAll();
        Say("Menus are back in their places.");
    }

    void LanguageRow(SettingsSheet at)
    {
        at.Heading("Language");
        // Each plate is 150 wide and starts 160 after the last: 6, 166, 326. None moves the sheet,
        // so the one Skip below clears the whole row.
        for (var i = 0; i < L10n.Languages.Length; i++)
            LanguagePlate(at, L10n.Languages[i], 6 + 160 * i);
        at.Skip(58);
    }

    void LanguagePlate(SettingsSheet at, L10n.Lang language, float x)
    {
        var plate = Image.Make("Lang_" + language.Code, at.Object, null, unchosen, new Vector2(150, 44));
        TopLeft(plate.Rect, x, at.Y);
        RoundedBar.Apply(plate, 10);
        Image.Make("Flag", plate.Object, HudArt.Get(language.Flag), Colour.White, new Vector2(32), new Vector2(24, 0)).Rect.Anchor =
            new Vector2(0, 0.5f);
        var name = Text(plate.Object, language.Native, LoginChrome.Heading, 16, Text1, TextPlace.MiddleLeft, new Vector2(100, 30));
        name.Rect.Tie(0, 0.5f, new Vector2(46, 0));
        name.IsAsIs = true;
        plate.Object.Add<Button>().Clicked += () =>
        {
            // The language is set before Refresh, because the plates compare themselves with
            // L10n.Code when they are read anew; the other way round the old one would stay lit.
            L10n.Set(language.Code);
            Refresh();
            Say("Language changed: new windows use it, the rest after a restart.");
            Click(2.8f, 0.06f);
        };
        OnRefresh(() => plate.Colour = language.Code == L10n.Code ? chosen : unchosen);
    }

    /// <summary>
    /// Averages over at least half a second, so that the number doesn't flicker: 31 frames in 0.52
    /// s give about 60. Each call counts as one frame.
    /// </summary>
    void CountFrame()
    {
        frames++;
        var time = Clock.Unscaled - framesSince;
        if (time < 0.5)
            return;
        fps = (float)(frames / time);
        (frames, framesSince) = (0, Clock.Unscaled);
    }

    void UpdateConnection()
    {
        // The step runs on whatever tab is open, so it leaves early on the others. ShowTab sets
        // nextConnection to 0, which renews the text as soon as the page appears.
        if (tabIndex != 0 || Clock.Unscaled < nextConnection)
            return;
        nextConnection = Clock.Unscaled + ConnectionEvery;
        var place = Camera.Main.OrNull() is { } camera ? $"{camera.Position.X:0}, {camera.Position.Z:0}" : "—";
        var captain = CaptainProfile.Local.OrNull() is { } local ? AsIs.Wrap(local.CaptainName) : "—";
        connection.Write(
            $"FPS: {fps:0}  |  Memory: {Environment.WorkingSet >> 20:N0} MB  |  Server: {Server}\n"
                + $"Camera: {place}  |  Mouse at sea: {PointerAtSea()}  |  Captain: {captain}  |  Build {App.Version}"
        );
    }

    static string Server
    {
        get
        {
            var session = NetSession.Current;
            // Only a pure client with a live connection has a ping to show. A session that hosts
            // and plays at once falls through to "host". RoundTrip is in seconds, hence the 1000.
            if (session is { IsClient: true, IsServer: false, IsConnected: true })
                return $"{session.Server} · ping {session.RoundTrip * 1000:0} ms · client {session.LocalClient}";
            return session.IsServer ? "host" : "offline";
        }
    }

    /// Where the mouse points at the sea.
    static string PointerAtSea()
    {
        if (Camera.Main.OrNull() is not { } camera)
            return "—";
        var (from, along) = camera.Ray(Input.MousePosition);
        // The sea is the plane Y = 0, and far is how many lengths of along lead there: from a
        // height of 20 with along.Y at -0.8 it is 25. An almost level ray would divide by nearly
        // zero and counts as 0; one that points up from above the sea gives a negative number.
        // Both end in a dash.
        var far = MathF.Abs(along.Y) < 1e-5f ? 0 : -from.Y / along.Y;
        return far > 0 ? $"{from.X + along.X * far:0}, {from.Z + along.Z * far:0}" : "—";
    }
}
