/*
 * Decides, when the front end opens, whether to show the login, show the choice of realm and ship,
 * or go to sea at once, and then carries that out. OnStart picks the route; a finished login comes
 * back through AfterLogin, and the buttons made by ShowChoice lead to SetSail or Join. Both of
 * these commit the ship and map first and end in PutToSea, which loads the ocean.
 * RealmCatalog.LastRejection brings a refusal into this scene: it steers the route and is cleared
 * once ShowChoice has put it on the canvas.
 */
using Harrowdeep.Audio;
using Harrowdeep.Catalogs;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;
using Harrowdeep.UI.KeyArt;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Login;

/// The road from the title to the sea: signing in, then the choice of realm and ship where there is one.
public sealed class FrontEndStub : Component
{
    const string CanvasName = "FrontEndCanvas";

    static readonly Colour salmon = new(1, 0.72f, 0.62f),
        night = new(0.05f, 0.02f, 0.03f, 0.88f);
    static readonly Colour hintColour = new(0.93f, 0.95f, 0.9f, 0.95f);
    static readonly DropShadow shade = new(Colour.Black.Faded(0.85f), new Vector2(2, -2));

    /// How refusals begin that only a new sign-in helps against.
    static readonly string[] sessionEnded = ["Sign in first", "invalid session"];

    LoginKeyArt keyArt = null!;
    Label welcome = null!,
        refusal = null!;

    static void Build() => new SceneObject("FrontEnd").Add<FrontEndStub>();

    /// <summary>
    /// Null and empty both mean no refusal. It turns false when ShowChoice clears the text, even
    /// though the refusal plate stays visible.
    /// </summary>
    static bool IsRefused => !string.IsNullOrEmpty(RealmCatalog.LastRejection);

    protected override void OnStart()
    {
        // Called here without waiting; PutToSea calls it again and waits on the result before the
        // ocean loads.
        SeaSupplies.Load();
        // The switch stays on the command line, so without the test for a refusal a rejected join
        // that returns here would run straight into the same join again.
        if (CommandLine.Has("--join-local") && !IsRefused)
        {
            Log.Info("--join-local → auto Join Local");
            Join();
            return;
        }
        NetworkGameManager.EnsureExists();
        Object.Add<SeaAmbience>();
        keyArt = LoginKeyArt.Create(LoginChrome.Cfg);
        // Has to come before the IsSignedIn test below, so that a captain with a dead session gets
        // the login screen and not the choice. The match is on the exact beginning: "invalid
        // session, sign in" counts, "Invalid session" does not, and a null rejection matches
        // nothing.
        if (Array.Exists(sessionEnded, static text => RealmCatalog.LastRejection?.StartsWith(text, StringComparison.Ordinal) == true))
            LoginSession.SignOut();
        // The two switches open the choice with nobody signed in; ShowChoice then greets a
        // nameless captain and leaves out the button back to the login.
        if (LoginSession.IsSignedIn || CommandLine.Has("--skip-login") || CommandLine.HasExact("--gold-path"))
            ShowChoice();
        else
            LoginScreen.Show(_ => AfterLogin());
    }

    void AfterLogin()
    {
        // With one server and no refusal there is nothing to choose or to read, so the choice
        // screen is passed over.
        if (!RealmCatalog.SingleServer || IsRefused)
        {
            ShowChoice();
            return;
        }
        Log.Info($"One server ({RealmCatalog.Selected.name}, {RealmCatalog.Selected.host}): joining straight after login");
        Join();
    }

    /// To sea in the selected realm.
    void Join()
    {
        CommitChoice();
        GreyboxShipSpawner.JoinNext();
        StartRoutine(PutToSea());
    }

    static IEnumerator<Wait> PutToSea()
    {
        yield return Wait.For(SeaSupplies.Load());
        Scenes.Load(GameScenes.Ocean);
    }

    /// To the chosen realm; developers open a sea of their own.
    void SetSail()
    {
        // Who may not host has no sea to open, so for him this button does the same as Join.
        if (!RealmCatalog.MayHost)
        {
            Join();
            return;
        }
        CommitChoice();
        // Only a host that has started goes to sea. On failure the player stays on this screen,
        // reads the refusal and can press again.
        if (NetworkGameManager.EnsureExists().StartHost())
            StartRoutine(PutToSea());
        else
            Refuse("The harbour is taken: another sea server is already running on this computer.");
    }

    static void CommitChoice()
    {
        // An unnamed ship is christened with the name it already carries.
        if (!PlayerShipChoice.IsNamed)
            PlayerShipChoice.Christen(PlayerShipChoice.ShipName);
        // With --map the map already set in MapSession is kept; otherwise the voyage begins at the
        // start.
        if (!CommandLine.Has("--map"))
            MapSession.ResetToStart();
        Log.Info($"Sail as {PlayerShipChoice.ShipName} ({PlayerShipChoice.SelectedClass}) map={MapSession.CurrentMapId}");
    }

    void ShowChoice()
    {
        // A second call finds the canvas and builds nothing twice. The key art must exist by now,
        // which holds because OnStart makes it before either way into this method.
        if (Interface.Find(CanvasName))
            return;
        keyArt.HideHero();
        var canvas = Canvas.Make(CanvasName, Layers.FrontEnd);
        canvas.Object.Add<UiScaleExempt>();
        var root = canvas.Object;
        Image.Make("Backdrop", root, null, new Colour(0.024f, 0.12f, 0.16f, 0.35f)).Rect.Stretch();
        LoginChrome.LogoShine(
            Image.Make(
                "Logo",
                root,
                LoginChrome.Sprite("T_LoginLogo"),
                new Colour(1, 0.93f, 0.8f),
                new Vector2(380, 125),
                new Vector2(0, 425)
            )
        );
        var greeting = LoginSession.IsSignedIn ? $"Welcome aboard, {AsIs.Wrap(LoginSession.Account)}" : "Welcome aboard, Captain";
        welcome = UiKit.Text(
            root,
            greeting,
            LoginChrome.Italic,
            28,
            LoginChrome.Gold,
            new Vector2(1200, 60),
            TextPlace.Middle,
            new Vector2(0, 265)
        );
        welcome.Shadow = shade;
        // Builds the plate before Refuse fills it. Refuse also hides the welcome, so that label
        // has to be there first as well.
        BuildRefusal(root);
        if (IsRefused)
            Refuse(RealmCatalog.LastRejection!);
        // Cleared once shown, so that the next visit to this scene does not repeat an old refusal.
        RealmCatalog.LastRejection = null;
        var hasServers = RealmCatalog.ShowServerChoice;
        if (hasServers)
            root.Add<ServerSelectPanel>().Build(root, new Vector2(-500, -20), new Vector2(620, 500));
        ShipSelectPanel.Build(root, new Vector2(hasServers ? 330 : 0, -20));
        // Two buttons of width 320 at -180 and 180 leave a gap of 40 in the middle; a single one
        // stands at 0.
        Button(root, "Set Sail", RealmCatalog.MayHost ? -180 : 0, SetSail, isPrimary: true);
        if (RealmCatalog.MayHost)
            Button(root, "Join Local", 180, Join, isPrimary: false);
        ShowHint(root);
        LoginParts.Cog(root, -50);
        if (LoginSession.IsSignedIn)
            LoginParts.FooterButton(root, "Return to login", 320, 50, SignOut);
    }

    /// The next captain finds the login screen as after a fresh start.
    static void SignOut()
    {
        // Both sessions are cleared before the scene loads again, because its OnStart looks at the
        // sign-in to choose the screen.
        LoginSession.SignOut();
        ClientSession.Clear();
        Scenes.Load(GameScenes.FrontEnd);
    }

    static void ShowHint(SceneObject root)
    {
        var (text, size, width) = MobileControls.Active
            ? ("Steer with the wheel  ·  tap a ship to target it  ·  the cannon attacks  ·  items ring the cannon", 26, 1180)
            : ("Click the sea to sail  ·  double-click a ship to attack  ·  1-0 actions  ·  F1-F10 items", 22, 1000);
        var at = new Vector2(0, -410);
        var ribbon = Image.Make("HintRibbon", root, HudArt.Get("ledger_plate", 24), Colour.White.Faded(0.92f), new Vector2(width, 44), at);
        HudArt.FitSliced(ribbon, 44);
        UiKit.Text(root, text, LoginChrome.Body, size, hintColour, new Vector2(width - 40, 40), TextPlace.Middle, at).Shadow = shade;
    }

    void BuildRefusal(SceneObject root)
    {
        var plate = Image.Make("Refusal", root, null, night, new Vector2(1180, 64), new Vector2(0, 286));
        (plate.Radius, plate.Border, plate.BorderColour) = (14, 2, salmon.Faded(0.8f));
        refusal = UiKit.Note(plate.Object, "", LoginChrome.Body, 28, salmon, new Vector2(1120, 56), TextPlace.Middle);
        refusal.Shadow = shade;
        plate.Object.Active = false;
    }

    /// Takes the place of the welcome.
    void Refuse(string reason)
    {
        welcome.Object.Active = false;
        refusal.Text = Refusals.ForPlayers(reason);
        // The plate keeps its lower edge at 254 and grows upwards. The text gets its width first,
        // since its preferred height depends on where the lines break. A height of 30 gives 50,
        // raised to 64, with the centre at 286; a height of 80 gives 100 and a centre at 304; more
        // than 96 stops at 116.
        var (plate, lowest) = (refusal.Rect.Parent!, 254);
        refusal.Rect.Size = new(1120, 104);
        plate.Size = new(1180, Math.Clamp(refusal.PreferredHeight + 20, 64, 116));
        plate.Position = new(0, lowest + plate.Size.Y / 2);
        plate.Object.Active = true;
    }

    static void Button(SceneObject root, string label, float x, Action clicked, bool isPrimary) =>
        LoginParts.Button(root, label, new Vector2(320, 72), new Vector2(x, -335), clicked, isPrimary, out _);
}
