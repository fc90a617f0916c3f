/*
 * Builds the sign-in screen and runs it frame by frame. Show makes the component, keeps the
 * callback and calls Build, which makes the canvas, sets the first mode and starts the routines; a
 * first status message follows, since its label must exist. OnUpdate then drives the motion,
 * sparks, fields and keys. The widget fields are empty until BuildCanvas has filled them, so
 * nothing may use them earlier.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Login;

/// Where captains sign in or enlist, over the living sea.
public sealed partial class LoginScreen : Component
{
    enum Mode
    {
        SignIn,
        Register,
    }

    const int Order = Layers.Login;
    const float LogoWidth = 760,
        LogoHeight = 250,
        StatusHeight = 44,
        TwoLines = 62,
        MostGrowth = 108;

    internal static readonly Colour Gold = new(0.91f, 0.72f, 0.29f),
        GoldHi = new(1, 0.91f, 0.63f),
        Foam = new(0.91f, 0.96f, 0.94f);
    internal static readonly Colour Muted = new(0.66f, 0.76f, 0.76f),
        ErrorRed = new(1, 0.52f, 0.42f),
        GoodGreen = new(0.55f, 0.92f, 0.62f);

    /// <summary>
    /// The panel's place counts from the middle of the right screen edge to its top centre. The
    /// touch panel is 768 wide after scaling by 1.2, so its centre sits further in: 470 less 384
    /// leaves 86 at the edge, against 80 for the usual one.
    /// </summary>
    static readonly Vector2 logoPlace = new(-390, 250),
        panelPlace = MobileControls.Active ? new(-470, 490) : new(-400, 380);

    Action<string> signedIn = null!;
    Canvas canvas = null!;
    CanvasGroup panelGroup = null!;
    Rect panel = null!,
        crest = null!,
        underline = null!;
    Image logo = null!,
        sunGlow = null!,
        fade = null!,
        flash = null!;
    Label title = null!,
        subtitle = null!,
        status = null!,
        submitLabel = null!,
        realmStatus = null!,
        strengthLabel = null!;
    Label signInTab = null!,
        enlistTab = null!;
    Button submit = null!;
    LoginField account = null!,
        password = null!,
        confirm = null!;
    SceneObject rememberRow = null!,
        strengthRow = null!;
    Toggle remember = null!;
    LoginSparks sparks = null!;
    readonly Image[] pips = new Image[4];
    /// <summary>
    /// SlideTo compares this with the mode it was started for and gives up when they differ, so it
    /// must be set before Slide is called.
    /// </summary>
    Mode mode;
    bool isBusy;
    /// <summary>
    /// The part of panel.Size.Y that belongs to a long message. Code that sets the panel's height
    /// must add it, or the next SetStatus takes away height that was not there.
    /// </summary>
    float statusGrowth;

    /// Calls back with the captain's name, once.
    public static LoginScreen Show(Action<string> signedIn)
    {
        var screen = new SceneObject("LoginScreen").Add<LoginScreen>();
        screen.signedIn = signedIn;
        screen.Build();
        // A refusal comes before the storage warning, as there is one status line for both.
        if (RealmCatalog.LastRejection is { Length: > 0 } refusal)
            screen.SetStatus(Refusals.ForPlayers(refusal), ErrorRed);
        else if (!ClientSession.IsDeviceKept)
            screen.SetStatus("The game can't store anything on this computer: settings and sign-ins last until you close it.", ErrorRed);
        return screen;
    }

    /// All of it can be read: a ban tells until when, and why.
    public void SetStatus(string message, Colour colour)
    {
        (status.Text, status.Colour) = (message, colour);
        // The label gets its full 152 units at once; the panel below grows just as far as the text
        // needs.
        status.Rect.Size = status.Rect.Size with { Y = StatusHeight + MostGrowth };
        var height = status.PreferredHeight;
        // Up to 62 nothing grows. A height of 80 gives 80 - 44 + 8 = 44, and 170 would give 134
        // but stops at 108.
        var growth = height > TwoLines ? Math.Min(height - StatusHeight + 8, MostGrowth) : 0;
        // The old growth is already in the size, so the difference alone is added: going from 44
        // to 0 takes 44 away again.
        panel.Size += new Vector2(0, growth - statusGrowth);
        statusGrowth = growth;
        Arrange();
    }

    protected override void OnUpdate()
    {
        // Without a canvas the widgets used below may be missing too.
        if (!canvas)
            return;
        TrackSun();
        MoveIdly();
        // After MoveIdly, because a spark started there gets its colour and size here, before it
        // is first seen.
        sparks.Step();
        account.Show();
        password.Show();
        confirm.Show();
        HandleKeys();
    }

    void Build()
    {
        // Missing art is no reason to stop: the screen is still built and can be used.
        if (LoginChrome.Cfg == null)
            Log.Warning("The login screen's art configuration is missing: plain fonts, no music");
        BuildAudio();
        BuildCanvas();
        remember.Show(LoginSession.RememberedAccount.Length > 0);
        SetMode(Mode.SignIn, atOnce: true);
        // Both listeners join after the tick and the mode have their first state, so setting that
        // state does not reach them.
        remember.Changed += _ => ShowMemory();
        account.Input.Changed += _ => ShowMemory();
        // Last, as it hides and moves widgets that BuildCanvas must have made.
        StartRoutine(Intro());
        StartRoutine(WatchRealm());
    }

    void BuildCanvas()
    {
        // The layers are made from back to front: glow and vignette, sparks, logo and panel, then
        // flash and fade over them. A new layer's place in this order decides what it covers.
        canvas = Canvas.Make("LoginCanvas", Order, Object);
        canvas.Object.Add<UiScaleExempt>();
        var root = canvas.Object;
        sunGlow = LoginParts.Picture(root, "SunGlow", "T_LoginGlow", new Colour(1, 0.72f, 0.42f, 0.55f), new Vector2(1500));
        LoginParts.Picture(root, "Vignette", "T_LoginVignette", Colour.White, default).Rect.Stretch();
        sparks = new LoginSparks(Rect.Make("Sparks", root).Stretch());
        LoginParts.Picture(
            root,
            "LogoShade",
            "T_LoginGlow",
            new Colour(0.01f, 0.05f, 0.07f, 0.42f),
            new Vector2(1400, 760),
            new Vector2(-390, 170)
        );
        BuildLogo(root);
        BuildPanel(root);
        BuildFooter(root);
        BuildCredits(root);
        // Starts with alpha 0, so it is there but unseen.
        flash = LoginParts.Picture(root, "Flash", null, new Colour(1, 0.86f, 0.55f, 0), default);
        flash.Rect.Stretch();
        // Starts opaque and hides the screen until Intro thins it out and switches it off.
        fade = LoginParts.Picture(root, "Fade", null, new Colour(0.01f, 0.04f, 0.05f), default);
        fade.Rect.Stretch();
    }

    void BuildLogo(SceneObject root)
    {
        // The tagline, the line below it and their shade are children of the logo, so they float
        // and scale with it. Their heights count from its centre: -125 - 34 puts the tagline at
        // -159.
        logo = LoginParts.Picture(root, "Logo", "T_LoginLogo", Colour.White, new Vector2(LogoWidth, LogoHeight), logoPlace);
        LoginChrome.LogoShine(logo);
        LoginParts.Picture(
            logo.Object,
            "TaglineShade",
            "T_LoginGlow",
            new Colour(0.01f, 0.05f, 0.08f, 0.55f),
            new Vector2(980, 150),
            new Vector2(0, -LogoHeight / 2 - 56)
        );
        var tagline = UiKit.Text(
            logo.Object,
            "Command the Rozevur Araza",
            LoginChrome.Italic,
            34,
            GoldHi,
            new Vector2(900, 50),
            TextPlace.Middle,
            new Vector2(0, -LogoHeight / 2 - 34)
        );
        tagline.Shadow = new DropShadow(Colour.Black.Faded(0.85f), new Vector2(2, -2));
        var below = UiKit.Text(
            logo.Object,
            "One Elite. One sea. Every broadside counts.",
            LoginChrome.Body,
            22,
            Foam.Faded(0.8f),
            new Vector2(900, 40),
            TextPlace.Middle,
            new Vector2(0, -LogoHeight / 2 - 76)
        );
        below.Outline = new Outline(new Colour(0.01f, 0.04f, 0.06f, 0.85f), 1.5f);
    }

    void BuildPanel(SceneObject root)
    {
        var plate = Image.Make("Panel", root, null, Colour.White, new Vector2(640, 800));
        // With the pivot on the top edge, a change of height moves the lower edge and leaves the
        // crest, title and fields where they are.
        panel = plate.Rect;
        (panel.Anchor, panel.Pivot, panel.Position) = (new Vector2(1, 0.5f), new Vector2(0.5f, 1), panelPlace);
        // For thumbs.
        if (MobileControls.Active)
            panel.Scale = new Vector2(1.2f);
        UiStyle.Window(plate, 24);
        // One group lets Intro fade the whole panel through a single alpha.
        panelGroup = plate.Object.Add<CanvasGroup>();
        var at = plate.Object;
        // The larger panel reaches higher: there the whole crest fits only when it is smaller.
        var (crestSize, crestTop) = MobileControls.Active ? (116, -20) : (170, 8);
        crest = LoginParts.Top(LoginParts.Picture(at, "Crest", "T_LoginCrest", Colour.White, new Vector2(crestSize)).Rect, crestTop);
        title = Line(at, "", LoginChrome.Heading, 40, GoldHi, new Vector2(560, 56), -118);
        title.Shadow = new DropShadow(Colour.Black.Faded(0.9f), new Vector2(2, -2));
        subtitle = Line(at, "", LoginChrome.Italic, 22, Muted, new Vector2(540, 34), -160);
        LoginParts.Tab(at, "Sign In", -120, () => SetMode(Mode.SignIn), out signInTab);
        LoginParts.Tab(at, "Enlist", 120, () => SetMode(Mode.Register), out enlistTab);
        LoginParts.Top(LoginParts.Picture(at, "TabRule", null, Gold.Faded(0.25f), new Vector2(500, 2)).Rect, -240);
        // Made after the rule and at the same height, so the bright bar lies on the faint line.
        underline = LoginParts.Top(LoginParts.Picture(at, "TabUnderline", null, Gold, new Vector2(200, 4)).Rect, -240);

        // Names hold at most 16 ASCII letters, digits and underscores: "Jack_7" passes, while a
        // space or an accented letter is refused.
        account = new LoginField(at, "Captain name", "T_IconUser", isPassword: false, -306);
        (account.Input.Limit, account.Input.Accepts) = (16, static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');
        password = new LoginField(at, "Password", "T_IconLock", isPassword: true, -386);
        password.Input.Changed += _ => ShowStrength();
        rememberRow = LoginParts.Top(Rect.Make("Remember", at, new Vector2(500, 34)), -446).Object;
        remember = LoginParts.Tick(rememberRow, "Remember me on this device");
        // Starts at -466, inside the remember row's stretch from -446 to -480, so the two cannot
        // be shown together as placed here.
        confirm = new LoginField(at, "Confirm password", "T_IconLock", isPassword: true, -466);
        foreach (var field in (LoginField[])[account, password, confirm])
            field.Input.Tabbed += Step;
        BuildStrength(at);

        // From -572 its 44 units end at -616, just 14 above the button. A longer message needs the
        // room that SetStatus makes.
        status = Line(at, "", LoginChrome.Italic, 22, ErrorRed, new Vector2(540, StatusHeight), -572);
        submit = LoginParts.Button(at, "", new Vector2(500, 76), default, OnSubmit, isPrimary: true, out submitLabel);
        LoginParts.Top(submit.Rect, -630);
        // The divider and realm line hang on the lower edge, so they move down with it when the
        // panel grows.
        LoginParts.Bottom(LoginParts.Picture(at, "Divider", "T_LoginDivider", Colour.White, new Vector2(520, 24)).Rect, 96);
        realmStatus = UiKit.Text(at, "", LoginChrome.Body, 22, Muted, new Vector2(540, 30), TextPlace.Middle);
        LoginParts.Bottom(realmStatus.Rect, 58);
    }

    /// <summary>
    /// The top counts from the parent's upper edge and is negative downwards: -118 lies 118 units
    /// below it.
    /// </summary>
    static Label Line(SceneObject parent, string text, Font font, float size, Colour colour, Vector2 box, float top)
    {
        var line = UiKit.Note(parent, text, font, size, colour, box, TextPlace.Middle);
        LoginParts.Top(line.Rect, top);
        return line;
    }

    void BuildStrength(SceneObject at)
    {
        strengthRow = LoginParts.Top(Rect.Make("Strength", at, new Vector2(500, 22)), -520).Object;
        for (var i = 0; i < pips.Length; i++)
        {
            pips[i] = LoginParts.Picture(strengthRow, "Pip" + i, null, Colour.White, new Vector2(70, 6));
            // Pips are 70 wide and start 78 apart, which leaves gaps of 8. Four end at 304, and
            // the label takes the last 190 of 500, from 310, so a fifth would not fit.
            pips[i].Rect.Tie(0, 0.5f, new Vector2(78 * i, 0));
            pips[i].Radius = 3;
        }
        strengthLabel = UiKit.Text(strengthRow, "", LoginChrome.Italic, 20, Muted, new Vector2(190, 28), TextPlace.MiddleRight);
        strengthLabel.Rect.Tie(1, 0.5f, Vector2.Zero);
    }
}
