/*
 * Builds the bar at the top of the screen with gold and pearls, the spots that can be pressed, the
 * countdown for leaving the sea and one shared tooltip. OnCreate makes the parts and hands the
 * menu's rows to TouchMenu. Hook ties each spot to its pointer events, which do no more than set
 * hovered or run the action; OnUpdate reads hovered every frame to draw glow, size and tooltip.
 * The purse and the countdown are polled there as well, from CaptainProfile and SeaCommandPanel,
 * so no one has to tell the bar of a change.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Chart;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Guilds;
using Harrowdeep.UI.Harbour;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Logbook;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Quests;
using Harrowdeep.UI.Settings;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.UI.Hud;

/// The strip along the top edge: the captain's purse, the menu, and the way off the sea.
public sealed class TopMenuBar : Component
{
    const float Height = 48,
        CountdownBelow = 174;

    static readonly Colour light = new(1, 0.8f, 0.35f),
        ink = new(0.03f, 0.02f, 0.02f, 0.95f),
        warning = new(1, 0.82f, 0.6f);

    /// What the menu leads to. A window adds its row when it comes.
    // csharpier-ignore
    static readonly TouchMenu.Entry[] entries =
    [
        new("menu_quests",    "Quests",    QuestUi.Toggle),
        new("menu_crew",      "Crew",      static () => CaptainsLedgerWindow.Toggle(Tab.Crew)),
        new("menu_chandlery", "Equipment", static () => CaptainsLedgerWindow.Toggle(Tab.Equipment)),
        new("menu_decks",     "Decks",     static () => CaptainsLedgerWindow.Toggle(Tab.Decks)),
        new("menu_foundry",   "Shop",      static () => CaptainsLedgerWindow.Toggle(Tab.Foundry)),
        new("menu_logbook",   "Logbook",   LogbookWindow.Toggle),
        new("menu_profile",   "Captain",   static () => CaptainsLedgerWindow.Toggle(Tab.Captain)),
        new("menu_rank",      "Rank",      static () => CaptainsLedgerWindow.Toggle(Tab.Rank)),
        new("menu_guild",     "Guild",     GuildWindow.Toggle),
        new("menu_cauldron",  "Cauldron",  CauldronWindow.Toggle),
        new("menu_chart",     "Sea chart", SeaChart.ToggleChart),
        new("menu_settings",  "Settings",  SettingsWindow.Toggle),
        new("menu_admin",     "Admin",     AdminPanel.Toggle, static () => AdminPanel.IAmAdmin, Special: true),
    ];

    /// A control that glows under the pointer and says what it is.
    sealed record Spot(Rect Rect, Image? Glow, string Tip);

    /// <summary>
    /// Filled by Hook while the bar is built; OnUpdate goes through it to set glow and scale.
    /// </summary>
    readonly List<Spot> spots = [];
    CanvasGroup group = null!;
    Label gold = null!,
        pearls = null!;
    Line countdown = null!,
        leave = null!,
        tipText = null!;
    Image tip = null!;
    /// <summary>
    /// Stays null on touch screens, where the chat button is not built.
    /// </summary>
    CountBadge? unread;
    /// <summary>
    /// The spot under the pointer, and the one whose text the tooltip holds. They differ for a
    /// moment when the pointer moves on, which tells ShowTip to write anew.
    /// </summary>
    Spot? hovered,
        tipOf;
    /// <summary>
    /// Negative means that no sum has been shown yet, so the first one appears at once instead of
    /// rolling up from zero.
    /// </summary>
    double goldShown = -1,
        pearlsShown = -1;

    public static TopMenuBar Create(SceneObject canvasRoot)
    {
        var bar = Rect.Make("TopMenuBar", canvasRoot, new(0, Height));
        bar.AnchorMin = new(0, 1);
        bar.AnchorMax = Vector2.One;
        bar.Pivot = new(0.5f, 1);
        bar.Position = default;
        HudRoom.Take(HudPart.Bars, bar);
        return bar.Object.Add<TopMenuBar>();
    }

    protected override void OnCreate()
    {
        group = Object.Add<CanvasGroup>();
        // Starts invisible; OnUpdate fades the bar in once there is a local captain.
        group.Alpha = 0;
        var strip = HudPlate.Make("Strip", Object, HudPlate.Kind.Strip, default);
        strip.Rect.Stretch(-6, 0, -6, -6);
        strip.IsTarget = true;
        gold = Purse("cur_gold", 30, CombatHud.GoldHi);
        pearls = Purse("cur_pearl", 200, CombatHud.Foam);
        if (!MobileControls.Active)
        {
            BuildMenuButton();
            BuildChatButton();
        }
        BuildLeave();
        BuildMedallion();
        // Happens on touch screens too, although the button that toggles the menu from this bar is
        // missing there.
        TouchMenu.Create(entries);
        tip = Image.Make("Tip", Object, null, Colour.White, new(220, 30));
        UiStyle.Window(tip, 10);
        tip.Rect.Pin(0.5f, 1, new(0, -112));
        tipText = new Line(Text(tip.Object, "", 18, CombatHud.GoldHi, new(220, 30), default));
        tip.Object.Active = false;
    }

    Label Purse(string icon, float x, Colour colour)
    {
        Image.Make("Icon_" + icon, Object, HudArt.Legacy("HudV2/Econ/" + icon), Colour.White, new(30)).Rect.Pin(0, 0.5f, new(x, 1));
        var amount = Text(Object, "", 21, colour, new(130, 30), default);
        (amount.Place, amount.IsAsIs) = (TextPlace.MiddleLeft, true);
        amount.Rect.Pin(0, 0.5f, new(x + 82, 1));
        return amount;
    }

    static Label Text(SceneObject parent, string text, float size, Colour colour, Vector2 box, Vector2 at)
    {
        var label = UiKit.Text(parent, text, LoginChrome.Heading, size, colour, box, TextPlace.Middle, at);
        label.Outline = new Outline(ink, 1.4f);
        return label;
    }

    /// <summary>
    /// Makes a styled button and hooks it up. The anchor is a share of the bar's width, 0.5 for the
    /// middle and 1 for the right end, and x counts from there. The glow is larger than the button
    /// so that it shows around it: 150 by 36 gets 198 by 70.
    /// </summary>
    Image Button(string name, Vector2 size, float anchor, float x, string tip, Action pressed)
    {
        var button = Image.Make(name, Object, null, Colour.White, size);
        button.IsTarget = true;
        UiStyle.Button(button, UiStyle.Kind.Normal, HudPlate.Radius);
        button.Rect.Pin(anchor, 0.5f, new(x, 0));
        Hook(button.Rect, Glow(button.Object, size + new Vector2(48, 34)), tip, pressed);
        return button;
    }

    static Image Glow(SceneObject behind, Vector2 size)
    {
        // Made with alpha 0, so it cannot be seen until OnUpdate raises it for the hovered spot.
        var glow = Image.Make("Glow", behind, HudArt.Legacy("Login/T_LoginGlow"), light with { A = 0 }, size);
        glow.Rect.SendToBack();
        return glow;
    }

    void BuildMenuButton()
    {
        // Looks the menu up at the moment of the press: it does not exist yet when this button is
        // built, and TouchMenu.Create may replace it later.
        var button = Button("Btn_menu", new(150, 36), 0.5f, 150, "Menu", static () => TouchMenu.Instance.OrNull()?.Toggle());
        Label.Make(button.Object, "☰", UiFonts.Bold, 22, CombatHud.GoldHi, TextPlace.Middle, new(40), new(-46, 1));
        Text(button.Object, "Menu", 20, CombatHud.GoldHi, new(90, 30), new(14, 0));
    }

    void BuildChatButton()
    {
        var button = Button("Btn_chat", new(150, 36), 0.5f, -150, "Chat", static () => ChatHud.Instance.OrNull()?.ToggleCollapsed());
        Image.Make("Icon", button.Object, HudArt.Get("menu_chat"), Colour.White, new(28), new(-46, 0)).KeepsAspect = true;
        Text(button.Object, "Chat", 20, CombatHud.GoldHi, new(90, 30), new(14, 0));
        unread = new CountBadge(button.Object, 30, 18, new(-6, -4));
    }

    /// The shipyard, hanging from the middle of the bar.
    void BuildMedallion()
    {
        var coin = Image.Make("Medallion", Object, HudArt.Get("hud3_medallion"), Colour.White, new(86));
        coin.IsTarget = true;
        coin.Rect.Pin(0.5f, 1, new(0, -36));
        // Goes to Hook directly, which gives the coin the glow, tip and click of the other spots
        // without the styling of Button.
        Hook(coin.Rect, Glow(coin.Object, new(150)), "Shipyard  (H)", static () => CaptainsLedgerWindow.Toggle(Tab.Ships));
    }

    void BuildLeave()
    {
        var button = Button(
            "Btn_leave",
            MobileControls.Active ? new(150, 46) : new(132, 36),
            1,
            -82,
            "Leave the sea: 30 s, an attack stops it",
            SeaCommandPanel.RequestLeave
        );
        Image.Make("Icon", button.Object, HudArt.Get("menu_logout"), Colour.White, new(30), new(-42, 0)).KeepsAspect = true;
        // Empty at first; OnUpdate writes "Leave" or the seconds left. The press runs RequestLeave
        // in either state, so only the wording changes here.
        leave = new Line(Text(button.Object, "", 18, CombatHud.GoldHi, new(84, 30), new(16, 0)));
        // A child of the bar rather than of the button, as it stands in the middle of the screen.
        countdown = new Line(Text(Object, "", 19, warning, new(520, 26), default));
        countdown.Label.Rect.Pin(0.5f, 1, new(0, -CountdownBelow));
        HudRoom.Take(HudPart.Countdown, countdown.Label.Rect);
    }

    void Hook(Rect rect, Image? glow, string tip, Action pressed)
    {
        var spot = new Spot(rect, glow, tip);
        spots.Add(spot);
        var pointer = rect.Object.Add<HudPointer>();
        pointer.Enter = () => hovered = spot;
        pointer.Exit = () =>
        {
            // Clears hovered only if it is still this spot. When the pointer enters the next spot
            // before the exit of this one is reported, the new one must not be lost.
            if (hovered == spot)
                hovered = null;
        };
        pointer.Click = () =>
        {
            pressed();
            CombatAudio.Ensure().PlayImpact(2.4f, 0.1f);
        };
    }

    protected override void OnUpdate()
    {
        var captain = CaptainProfile.Local.OrNull();
        // Fades by 3 a second in unscaled time, so a full fade takes a third of a second even when
        // the game's clock is slowed.
        group.Alpha += (captain != null ? 3 : -3) * Clock.UnscaledDelta;
        group.CatchesPointer = captain != null;
        // Without a captain the sums keep their last value while the bar fades out.
        if (captain != null)
        {
            Roll(gold, ref goldShown, captain.Gold);
            Roll(pearls, ref pearlsShown, captain.Pearls);
        }
        foreach (var spot in spots)
        {
            var isOn = spot == hovered;
            // The hovered glow swings between 0.45 and 0.6, once in about 1.26 seconds; the others
            // are dark.
            if (spot.Glow)
                spot.Glow.Alpha = isOn ? 0.45f + 0.15f * (0.5f + 0.5f * (float)Math.Sin(5 * Clock.Unscaled)) : 0;
            spot.Rect.Scale = new(isOn ? 1.05f : 1);
        }
        unread?.Show(ChatHud.BadgeCount);
        // Rounded up, so 0.2 seconds left still reads 1, and the countdown goes when the time is
        // really over.
        var left = (int)MathF.Ceiling(SeaCommandPanel.LeaveSecondsLeft);
        countdown.Label.Object.Active = left > 0;
        if (left > 0)
        {
            countdown.Write("Leaving the sea in {0} s  ·  an attack stops it", left);
            // Turned into a height above the lower edge: on a canvas 1080 high the middle is 906,
            // and the text may use 893 to 919. The text is written before this, because its
            // preferred width decides how much room is asked for.
            var middle = HudCanvas.Whole.Y - CountdownBelow;
            HudRoom.Centre(HudPart.Countdown, countdown.Label.Rect, countdown.Label.PreferredWidth, middle - 13, middle + 13);
            leave.Write("Stay {0}s", left);
        }
        else
        {
            leave.Write("Leave");
        }
        ShowTip();
    }

    /// Large sums roll to their new value, so that one sees them change.
    static void Roll(Label text, ref double shown, long value)
    {
        // Covers a share of the remaining way that depends on the time passed, not on the number
        // of frames: a frame of 0.1 seconds takes 1000 about halfway to 2000, to 1503. Such a
        // curve never quite arrives, so a difference below 1 is closed at once.
        shown = shown < 0 || Math.Abs(value - shown) < 1 ? value : shown + (value - shown) * (1 - Math.Exp(-7 * Clock.UnscaledDelta));
        text.Write($"{Math.Round(shown):N0}");
    }

    void ShowTip()
    {
        tip.Object.Active = hovered != null && GameSettings.ShowTooltips;
        if (hovered == null)
        {
            // Forgotten when the pointer leaves, so that the next hover writes the text again,
            // with the key bound by then.
            tipOf = null;
            return;
        }
        if (tipOf != hovered)
            tipText.Plain(KeyHint.Own(hovered.Tip, Bind.Shipyard)); // the only one of them with a key
        tipOf = hovered;
        // Comes after the text was written, as the width follows from it: 18 units to spare on
        // either side, and 160 at least.
        var (bar, width) = (Object.Rect!, Math.Max(160, tipText.Label.PreferredWidth + 36));
        tip.Rect.Size = tipText.Label.Rect.Size = new(width, 30);
        var at = hovered.Rect.To(bar, default).X;
        // Positions count from the middle of the bar. The tip follows its spot but stays 8 units
        // inside the ends: on a bar of 1280, a tip of 220 can go from -522 to 522.
        tip.Rect.Position = new(Math.Min(Math.Max(at, width / 2 - bar.Width / 2 + 8), bar.Width / 2 - width / 2 - 8), -112);
    }
}
