/*
 * Lets a captain go ashore at the tavern's berth, hear rumours and buy a grog. OnUpdate follows
 * the local ship, closes the window when the ship is not at the berth or is sunk, shows the prompt
 * outside, and turns the Talk key into Enter or Leave. While the window is open, Step moves the
 * room and keeps the grog button current. A grog goes out through the captain's profile, and its
 * answer comes back as a notice through the static event LocalNotice. The static TalkHere tells
 * other code whether Talk belongs to the tavern.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Quests;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Harbour;

/// The Salty Lantern. Who lies at its berth may go ashore, hear what Old Marl has to tell, and drink a grog while the crew mends the hull.
public sealed class TavernUi : GameWindow
{
    const float BandWidth = 1560,
        BandHeight = 300,
        AboveEdge = 22;
    const float BelowShip = -190,
        PromptHeight = 40,
        SmallestPrompt = 0.6f;
    const float StillBelow = 1.2f; // metres a second
    const float SettlesPerSecond = 13;

    internal static readonly Colour Gold = new(1, 0.84f, 0.3f),
        Cream = new(0.98f, 0.93f, 0.82f);

    static readonly Colour wood = new(0.13f, 0.075f, 0.04f, 0.93f),
        keeperInk = new(0.85f, 0.75f, 0.55f),
        good = new(0.6f, 1, 0.62f),
        bad = new(1, 0.55f, 0.45f);

    readonly Awaited grog = new();
    TavernRoom room = null!;
    Line prompt = null!,
        grogLabel = null!;
    Label rumour = null!,
        answer = null!;
    Button grogButton = null!;
    Vector3 lastPlace;
    float speed;
    /// <summary>
    /// Index of the rumour on show, kept so that Tell can write it again when the language changes.
    /// </summary>
    int told;

    public static TavernUi? Instance { get; private set; }

    /// The captain is ashore.
    public static bool Inside => Instance.OrNull()?.IsShown == true;

    /// Talk leads into the tavern now, or out of it.
    public static bool TalkHere { get; private set; }

    protected override Vector2 WindowSize => new(BandWidth, BandHeight);
    protected override int Layer => Layers.Tavern;
    protected override bool DimsGame => false;
    /// <summary>
    /// Measured from the middle of the screen. At scale 1 and a height of 1080 this gives -368, so
    /// the band's lower edge is at -518, 22 above the screen's.
    /// </summary>
    protected override Vector2 Place => new(0, AboveEdge + (BandHeight * Plate.Scale.Y - Root.Rect!.Extent.Y) / 2);

    public static TavernUi? Create() =>
        App.Headless || !SeaWorld.Active ? null
        : Instance ? Instance
        : new SceneObject("TavernUi").Add<TavernUi>();

    public void Enter() => Show();

    public void Leave() => Hide();

    public void NextRumour()
    {
        // Starts over after the last one. The list must not be empty, or the remainder divides by
        // zero.
        told = (told + 1) % TavernCatalog.Rumours.Length;
        Tell();
    }

    protected override void OnCreate()
    {
        Instance = this;
        ShipLoadout.LocalNotice += OnNotice;
        L10n.Changed += Tell;
        // The prompt has a canvas of its own because it is needed just when the window is hidden.
        var hint = HudCanvas.Make("TavernPrompt", Layers.AdmiralPlate, Object);
        hint.CatchesPointer = false;
        prompt = new Line(UiKit.Words(hint.Object, "", LoginChrome.Heading, 26, Gold, new(1000, PromptHeight), TextPlace.Middle));
        HudArt.Outline(prompt.Label, 2);
        Object.Add<HarbourSigns>();
        Prepare();
    }

    protected override void OnDestroy()
    {
        ShipLoadout.LocalNotice -= OnNotice;
        L10n.Changed -= Tell;
        base.OnDestroy();
        // No further update will correct it, and a stale true would keep Talk claimed for the
        // tavern.
        TalkHere = false;
        if (Instance == this)
            Instance = null;
    }

    protected override void OnUpdate()
    {
        var ship = MapRuntime.LocalShip().OrNull();
        MeasureSpeed(ship);
        // Who is sunk has to read it.
        var isAtBerth = ship != null && TavernCatalog.AtBerth(ship.Position) && ship.Get<ShipHullHealth>() is not { IsSunk: true };
        if (!isAtBerth)
            Leave();
        base.OnUpdate();
        Invite(isAtBerth && !Inside);
        // An open quest dialogue keeps the key for itself, even at the berth.
        TalkHere = isAtBerth && !QuestUi.DialogOpen;
        // Talk is used up by whoever asks for it: the place counts first.
        if (!TalkHere || KeyBindings.Typing || !KeyBindings.Pressed(Bind.Talk))
            return;
        // Leaving is possible at any speed; only going ashore needs a ship that lies still.
        if (Inside)
            Leave();
        else if (speed < StillBelow)
            Enter();
    }

    void MeasureSpeed(SceneObject? ship)
    {
        if (ship == null)
            return;
        // The lower bound keeps a frame of no length from dividing by zero.
        var now = Vector3.Distance(ship.Position, lastPlace) / Math.Max(Clock.Delta, 0.0001f);
        // Smooths, so that one frame without movement does not pass for a stop. The weight follows
        // the frame's length: about 0.2 at 60 frames a second and 0.35 at 30, which settles
        // equally fast in real time.
        speed += (now - speed) * (1 - MathF.Exp(-SettlesPerSecond * Clock.Delta));
        lastPlace = ship.Position;
    }

    void Invite(bool isDue)
    {
        prompt.Label.Object.Active = isDue;
        if (!isDue)
            return;
        // The same limit as in OnUpdate, so the prompt offers to go ashore only when Talk would do
        // it.
        var isStill = speed < StillBelow;
        if (MobileControls.Active)
            prompt.Write(isStill ? "The Salty Lantern — tap Talk to go ashore" : "The Salty Lantern — tap Stop to tie up");
        else if (isStill)
            prompt.Write("The Salty Lantern — press {0} to go ashore", KeyBindings.Label(Bind.Talk));
        else
            prompt.Write("The Salty Lantern — heave to (RMB) to tie up");
        PlacePrompt();
    }

    /// Below the ship, above the orders and between the thumbs, beside an open menu. Where that leaves too little, it waits.
    void PlacePrompt()
    {
        var (place, middle) = (prompt.Label.Rect, HudCanvas.Whole / 2);
        // Counted from the bottom of the screen. With a height of 1080 the line below the ship is
        // at 350; a floor of 400 over the notices would win.
        var low = Math.Max(middle.Y + BelowShip, HudRoom.Along(HudPart.Notices, middle.Y, middle.X, middle.X + 1).Floor);
        // Turns the lower edge into a middle measured from the screen's centre: 350 becomes -170.
        place.Position = new(0, low + PromptHeight / 2 - middle.Y);
        HudRoom.Centre(HudPart.Invitation, place, prompt.Label.PreferredWidth, low, low + PromptHeight);
        // Reads the scale that holds after Centre, so it has to come last. The label stays active
        // and only turns invisible.
        prompt.Label.Alpha = place.Scale.X < SmallestPrompt ? 0 : 1;
    }

    protected override void Build()
    {
        room = new TavernRoom(Root);
        if (Plate.Object.Get<Image>() is { } band)
            band.Colour = wood;
        var keeper = UiKit.Text(
            Plate.Object,
            "Old Marl, the tavern keeper:",
            LoginChrome.Italic,
            25,
            keeperInk,
            new(1300, 32),
            TextPlace.Middle
        );
        keeper.Rect.Tie(0.5f, 1, new(0, -16));
        rumour = UiKit.Note(Plate.Object, "", LoginChrome.Italic, 32, Cream, new(1400, 92), TextPlace.Middle);
        rumour.Rect.Tie(0.5f, 1, new(0, -52));
        // Tell hands over text that is already translated.
        rumour.IsAsIs = true;
        answer = UiKit.Text(Plate.Object, "", LoginChrome.Heading, 21, good, new(1400, 30), TextPlace.Middle);
        answer.Rect.Tie(0.5f, 1, new(0, -150));
        grogButton = Act("Grog", 0, 620, UiStyle.Kind.Primary, "", OrderGrog);
        grogLabel = new Line(
            UiKit.Text(grogButton.Object, "", LoginChrome.Heading, 22, UiStyle.ButtonText, new(590, 60), TextPlace.Middle)
        );
        Act("Rumour", 650, 440, UiStyle.Kind.Normal, "Another rumour", NextRumour);
        Act("CastOff", 1120, 360, UiStyle.Kind.Normal, "Cast off", Leave);
    }

    Button Act(string name, float x, float width, UiStyle.Kind kind, string caption, Action pressed)
    {
        var button = UiKit.Button(Plate.Object, "Btn_" + name, caption, kind, new(width, 72), pressed, 22);
        // With 40 added, the three buttons end at 1520 of 1560, which leaves the same margin on
        // the right, with gaps of 30 between them.
        button.Rect.Tie(0, 0, new(40 + x, 26));
        return button;
    }

    protected override void OnShow()
    {
        answer.Text = "";
        told = Dice.Shared.Range(0, TavernCatalog.Rumours.Length);
        Tell();
        // Invite has already run in the frame that opens the window, so the prompt is put away
        // here.
        prompt.Label.Object.Active = false;
    }

    protected override void Step()
    {
        // Passes the height of the band's upper edge, 322 at scale 1, so that the room can keep
        // its bar above it.
        room.Step(AboveEdge + BandHeight * Plate.Scale.Y);
        grogLabel.Write("Buy a grog  ({0} gold) — +{1:0}% hull", TavernCatalog.GrogCost, TavernCatalog.GrogHullFraction * 100);
        if (grogButton.IsInteractive == grog.IsResting)
            grogButton.IsInteractive = !grog.IsResting;
    }

    void Tell()
    {
        // A change of language can come before Build has made the label.
        if (rumour)
            rumour.Text = $"“{PieceTranslator.Translate(TavernCatalog.Rumours[told])}”";
    }

    public void OrderGrog()
    {
        // Neither gold nor hull is checked here; a refusal comes back as a notice.
        if (grog.IsResting || CaptainProfile.Local.OrNull() is not { } captain)
            return;
        captain.TavernGrog();
        grog.Sent();
    }

    /// The HUD, where notices appear else, lies behind the room.
    void OnNotice(string text, bool isGood)
    {
        // A notice does not say what it belongs to, so the first one during the wait is taken as
        // the answer, and those before or after it are ignored.
        if (!IsShown || !grog.IsOpen)
            return;
        grog.Answered();
        (answer.Text, answer.Colour) = (text, isGood ? good : bad);
    }
}
