using Harrowdeep.Audio;
using Harrowdeep.Boot;
using Harrowdeep.Net;
using Harrowdeep.Ships;
using Harrowdeep.Tools.Probes;
using Harrowdeep.UI.KeyArt;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Login;

/// The road from the title to the sea: signing in, then the choice of realm and ship where there is one.
public sealed class FrontEndStub : Component
{
    const string CanvasName = "FrontEndCanvas";

    static readonly Colour refusal = new(1, 0.55f, 0.45f), hintColour = new(0.93f, 0.95f, 0.9f, 0.95f);
    static readonly DropShadow shade = new(Colour.Black.Faded(0.85f), new Vector2(2, -2));

    /// How refusals begin that only a new sign-in helps against.
    static readonly string[] sessionEnded = ["Sign in first", "invalid session"];

    LoginKeyArt keyArt = null!;

    static void Build() => new SceneObject("FrontEnd").Add<FrontEndStub>();

    static bool IsRefused => !string.IsNullOrEmpty(RealmCatalog.LastRejection);

    protected override void OnStart()
    {
        if (CommandLine.Has("--join-local") && !IsRefused)
        {
            Log.Info("--join-local → auto Join Local");
            Join();
            return;
        }
        NetworkGameManager.EnsureExists();
        Object.Add<SeaAmbience>();
        keyArt = LoginKeyArt.Create(LoginChrome.Cfg);
        if (Array.Exists(sessionEnded, static text => RealmCatalog.LastRejection?.StartsWith(text, StringComparison.Ordinal) == true)) LoginSession.SignOut();
        if (LoginSession.IsSignedIn || CommandLine.Has("--skip-login") || GoldPathSailDriver.IsDriving) ShowChoice();
        else LoginScreen.Show(_ => AfterLogin());
    }

    void AfterLogin()
    {
        if (!RealmCatalog.SingleServer || IsRefused)
        {
            ShowChoice();
            return;
        }
        Log.Info($"One server ({RealmCatalog.Selected.name}, {RealmCatalog.Selected.host}): joining straight after login");
        Join();
    }

    /// To sea in the selected realm.
    static void Join()
    {
        CommitChoice();
        GreyboxShipSpawner.JoinNext();
        Scenes.Load(BootLoader.OceanScene);
    }

    /// A sea of one's own, for developers.
    static void Host()
    {
        if (!RealmCatalog.ShowServerChoice) { Join(); return; }
        CommitChoice();
        if (NetworkGameManager.EnsureExists().StartHost()) Scenes.Load(BootLoader.OceanScene);
        else if (Interface.Find(CanvasName) is { } canvas) Say(canvas, "The harbour is taken: another sea server runs on this machine.");
    }

    static void CommitChoice()
    {
        if (!PlayerShipChoice.IsNamed) PlayerShipChoice.Christen(PlayerShipChoice.ShipName);
        if (!CommandLine.Has("--map")) MapSession.ResetToStart();
        Log.Info($"Sail as {PlayerShipChoice.ShipName} ({PlayerShipChoice.SelectedClass}) map={MapSession.CurrentMapId}");
    }

    void ShowChoice()
    {
        if (Interface.Find(CanvasName)) return;
        keyArt.HideHero();
        var canvas = Canvas.Make(CanvasName, 40);
        canvas.Object.Add<UiScaleExempt>();
        var root = canvas.Object;
        Image.Make("Backdrop", root, null, new Colour(0.024f, 0.12f, 0.16f, 0.35f)).Rect.Stretch();
        Image.Make("Logo", root, LoginChrome.Sprite("T_LoginLogo"), new Colour(1, 0.93f, 0.8f), new Vector2(380, 125), new Vector2(0, 425));
        var welcome = LoginSession.IsSignedIn ? L10n.F("Welcome aboard, {0}", LoginSession.Account) : "Welcome aboard, Captain";
        Write(root, welcome, 28, LoginChrome.Gold, 265);
        if (IsRefused)
        {
            Say(root, RealmCatalog.LastRejection!);
            RealmCatalog.LastRejection = null;
        }
        var hasServers = RealmCatalog.ShowServerChoice;
        if (hasServers) root.Add<ServerSelectPanel>().Build(root, new Vector2(-500, -20), new Vector2(620, 500));
        ShipSelectPanel.Build(root, new Vector2(hasServers ? 330 : 0, -20));
        Button(root, "Set Sail", hasServers ? -180 : 0, Host, isPrimary: true);
        if (hasServers) Button(root, "Join Local", 180, Join, isPrimary: false);
        var ribbon = Image.Make("HintRibbon", root, HudArt.Get("ledger_plate", 24), Colour.White.Faded(0.92f), new Vector2(1000, 44), new Vector2(0, -410));
        HudArt.FitSliced(ribbon, 44);
        Label.Make(root, "Click the sea to sail  ·  double-click a ship to attack  ·  1-0 actions  ·  F1-F10 items", LoginChrome.Body, 22, hintColour,
            TextPlace.Middle, new Vector2(1300, 50), new Vector2(0, -410)).Shadow = shade;
    }

    static void Say(SceneObject root, string text) => Write(root, text, 24, refusal, -280);

    static void Write(SceneObject root, string text, float size, Colour colour, float y) =>
        Label.Make(root, text, LoginChrome.Italic, size, colour, TextPlace.Middle, new Vector2(1200, 60), new Vector2(0, y)).Shadow = shade;

    static void Button(SceneObject root, string label, float x, Action clicked, bool isPrimary) =>
        LoginParts.Button(root, label, new Vector2(320, 72), new Vector2(x, -335), clicked, isPrimary, out _);
}
