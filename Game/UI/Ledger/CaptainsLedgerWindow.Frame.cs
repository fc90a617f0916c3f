/*
 * Builds the fixed parts of the ledger window and animates them frame by frame. MakeFrame creates
 * the canvas, plate, title, purse chips and the `content` rect, and leaves the canvas inactive.
 * Move then drives the picture from three numbers, `opened`, `arrived` and `shake`, and switches
 * the canvas on and off. Count rolls the purse figures toward the live captain's money or, without
 * one, the `snap` profile. MakeFrame has to run before Move, which uses the objects it stores.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Ledger;

/// The book itself: plate, title, purse, answers and their motion. Pages fill `content`.
public sealed partial class CaptainsLedgerWindow
{
    const float Wide = 1320;
    const float OpensIn = 0.18f,
        PageComesIn = 0.22f,
        ShakesFor = 0.35f;

    readonly record struct Purse(
        string Icon,
        string Tip,
        float X,
        float Width,
        Func<CaptainProfile, long> Held,
        Func<ProfileData, long> Known
    );

    // csharpier-ignore
    static readonly Purse[] purses =
    [
        new("cur_gold",    "Gold: buys ammunition, cannons and decks",        260, 150, static c => c.Gold, static p => p.gold),
        new("cur_pearl",   "Pearls: buy premium ammunition, items and decks", 416, 150, static c => c.Pearls, static p => p.pearls),
        new("cur_crystal", "Crystals: upgrade cannons and equipment",         572, 150, static c => c.Crystals, static p => p.crystals),
    ];

    /// <summary>
    /// Band shortens the plate, while the title stays 60 units below its top edge and the content
    /// 17 above its bottom: with Band 40, half the height is 400, TitleY 340 and BodyY -58.
    /// </summary>
    static float High => 840 - Band;
    static float TitleY => 360 - Band / 2;
    static float BodyY => Band / 2 - 78;

    readonly Label[] purseTexts = new Label[purses.Length];
    readonly LedgerTip[] purseTips = new LedgerTip[purses.Length];
    /// <summary>
    /// -1 marks a figure that has not been shown yet. The three entries must keep pace with
    /// `purses`, because Count indexes both with the same number.
    /// </summary>
    readonly double[] purseShown = [-1, -1, -1];

    Canvas canvas = null!;
    Rect windowLayer = null!,
        plate = null!,
        content = null!;
    CanvasGroup windowGroup = null!,
        contentGroup = null!;
    Label title = null!,
        line = null!;
    float opened,
        arrived = 1,
        shake;

    /// A refusal shakes whatever page is shown.
    float Aside => shake / ShakesFor * (float)Math.Sin(70 * Clock.Unscaled) * 9;

    void MakeFrame()
    {
        canvas = HudCanvas.Make("LedgerCanvas", Layers.Ledger, Object);
        windowLayer = Rect.Make("Window", canvas.Object).Stretch();
        windowGroup = windowLayer.Object.Add<CanvasGroup>();
        var dim = Image.Make("Dim", windowLayer.Object, null, new(0, 0.02f, 0.04f, 0.5f));
        dim.Rect.Stretch();
        dim.IsTarget = true;
        var sheet = Image.Make("Ledger", windowLayer.Object, null, Colour.White, new(Wide, High));
        sheet.IsTarget = true;
        UiStyle.Window(sheet, 22);
        plate = sheet.Rect;
        Img(plate, LoginChrome.Sprite("T_LoginCrest"), Colour.White, 96, 96, -590, TitleY);
        title = Label(plate, "", Heading, 40, GoldHi, -268, TitleY + 10, 520);
        Shadow(title);
        Img(plate, LoginChrome.Sprite("T_LoginDivider"), Colour.White.Faded(0.85f), 440, 16, -312, TitleY - 17);
        line = Label(plate, "", Italic, 21, paper, -170, TitleY - 40, 720);
        for (var i = 0; i < purses.Length; i++)
            (purseTexts[i], purseTips[i]) = Chip(purses[i]);
        if (!SinglePages)
            MakeTabs();
        content = Rect.Make("Content", plate.Object, new(1230, 650), new(0, BodyY));
        contentGroup = content.Object.Add<CanvasGroup>();
        MakeResult();
        var close = UiKit.Sign(plate.Object, "Close", HudArt.Get("menu_close"), new(44), Close);
        close.Rect.Position = new(604, TitleY - 38);
        Hover(close.Rect, 1.08f);
        TouchPad.Add(close.Rect, new(100));
        MakeEffects();
        canvas.Object.Active = false;
    }

    (Label Amount, LedgerTip Tip) Chip(Purse purse)
    {
        var chip = Board(plate, purse.Width, 44, purse.X, TitleY + 6, 1.6f);
        Img(chip.Rect, Econ(purse.Icon), Colour.White, 36, 36, 24 - purse.Width / 2);
        return (Label(chip.Rect, "", Heading, 20, Foam, 16, 0, purse.Width - 56, TextPlace.MiddleRight), Tip(chip, ""));
    }

    /// Opening and closing, the shake of a refusal, the page that slides in.
    void Move()
    {
        var dt = Clock.UnscaledDelta;
        // The same step runs forward or back, so a window closed half way fades from where it
        // stands. The clamp lands on exactly 1, which the equality test below relies on.
        opened = Math.Clamp(opened + (IsOpen ? dt : -dt) / OpensIn, 0, 1);
        var isSeen = opened > 0;
        // Set before the early return, so the flag also falls when the window shuts.
        Camera.IsCovered = DockOpen && opened == 1 && builtTab == tab && snap != null;
        if (canvas.Object.Active != isSeen)
            canvas.Object.Active = isSeen;
        if (!isSeen)
            return;
        var eased = Tween.EaseOut(opened);
        windowGroup.Alpha = eased;
        // Input stops as soon as IsOpen falls, while the picture is still fading out.
        windowGroup.CatchesPointer = windowGroup.IsInteractive = IsOpen;
        TickDock();
        shake = Math.Max(0, shake - dt);
        var room = canvas.Extent;
        // On a 1920 by 1080 canvas with Band 0 the height decides: 952 / 840 gives 1.13, against
        // 1.38 for the width.
        var fit = Math.Clamp(Math.Min((room.Y - 128) / High, (room.X - 92) / Wide), 0.8f, 1.25f);
        plate.Scale = new(fit * (0.94f + 0.06f * eased));
        plate.Position = new(Aside, 14 * eased - 66);
        // While closing, the page keeps the alpha and place it had within the plate.
        if (!IsOpen)
            return;
        arrived = Math.Min(1, arrived + dt / PageComesIn);
        contentGroup.Alpha = Tween.EaseOut(arrived);
        content.Position = new(26 - 26 * Tween.EaseOut(arrived), BodyY);
    }

    /// The purse rolls to what it holds.
    void Count()
    {
        var captain = CaptainProfile.Local.OrNull();
        for (var i = 0; i < purses.Length; i++)
        {
            var held =
                captain ? purses[i].Held(captain)
                : snap == null ? 0
                : purses[i].Known(snap);
            ref var shown = ref purseShown[i];
            // A first value, or a gap under 1, is taken at once. Otherwise the gap shrinks
            // exponentially, at a pace that does not depend on the frame rate: at 60 frames a
            // second about 11 percent goes per frame, so a roll from 0 to 1000 starts with about
            // 110.
            if (shown < 0 || Math.Abs(held - shown) < 1)
                shown = held;
            else
                shown += (held - shown) * (1 - Math.Exp(-7 * Clock.UnscaledDelta));
            var colour =
                shown < held - 0.5 ? Good
                : shown > held + 0.5 ? Bad
                : Foam;
            Tell(purseTexts[i], shown, colour);
            Tell(shopPurses[i], shown, colour);
        }

        static void Tell(Label? text, double amount, Colour colour)
        {
            // A missing label is skipped, yet the rolled number still advances.
            if (!text)
                return;
            text.Write($"{Math.Round(amount):N0}");
            text.Colour = colour;
        }
    }
}
