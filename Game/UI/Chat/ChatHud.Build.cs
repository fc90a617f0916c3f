/*
 * Builds the chat panel once and fits it anew when the room around it changes. Build, run by
 * OnCreate, makes the plate and then the tabs, the log, the input and the mention box on it; until
 * then the fields below are null. Fit measures the free room, sizes the panel, places the collapse
 * button and ends with LayTabs and LayLog. OnUpdate calls it too, so it leaves early when nothing
 * has changed.
 */
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Chat;

public sealed partial class ChatHud
{
    const int Order = Layers.Chat;
    const float W = 480,
        H = 250,
        InputH = 36;
    const float Cross = 56,
        SmallCross = 34,
        TabH = 28,
        Gap = 8,
        SoftEdge = 6;

    static readonly Vector2 corner = new(40, 14),
        cornerOnTouch = new(40, 455);
    static readonly Colour ink = new(0.93f, 0.95f, 0.97f),
        outline = new(0.01f, 0.03f, 0.05f, 0.9f),
        asleep = Colour.White.Faded(0.35f);

    /// <summary>
    /// The index is the tab number: it is compared with Ch values and picks a list in ChatLog, so
    /// order and count must fit both. The names are also the keys that L10n.T translates.
    /// </summary>
    public static readonly string[] TabNames = ["General", "Guild search", "System", "Guild"];

    readonly List<(Image Face, Label Caption)> tabs = [];
    Canvas canvas = null!;
    Rect panel = null!,
        cross = null!;
    CanvasGroup group = null!,
        letters = null!;
    ScrollView scroll = null!;
    Label log = null!;
    InputField input = null!;
    /// <summary>
    /// Where the panel stands unmoved: Fit measures from here, and Sway swings around it.
    /// </summary>
    Vector2 home;
    (float Right, float Height) fitted;

    void Build()
    {
        canvas = HudCanvas.Make("ChatCanvas", Order, Object);
        var plate = HudPlate.Make("Chat", canvas.Object, HudPlate.Kind.Quiet, new(W, H));
        plate.IsTarget = true;
        panel = plate.Rect.Tie(0, 0, home = MobileControls.Active ? cornerOnTouch : corner);
        group = plate.Object.Add<CanvasGroup>();
        var pointer = plate.Object.Add<HudPointer>();
        pointer.Enter = () => isHovered = true;
        pointer.Exit = () => isHovered = false;
        cross = UiKit.Button(plate.Object, "Close", "✕", UiStyle.Kind.Normal, new(Cross), ToggleCollapsed, 24).Rect;
        HudPlate.Wear(cross.Object.Get<Image>()!, HudPlate.Kind.Quiet);
        TouchPad.Add(cross, new(100));
        HudRoom.Take(HudPart.Chat, panel);
        HudRoom.Take(HudPart.Chat, cross);
        for (var i = 0; i < TabNames.Length; i++)
            BuildTab(i);
        BuildLog();
        BuildInput();
        BuildMentions();
        // On a phone quests and events lie in its place, with their handles: its own is beside them.
        if (MobileControls.Active)
            HudLayout.Register("chat", "Chat", panel, new(200, 40), handleOffset: new(390, 0));
        else
            HudLayout.Register("chat", "Chat", panel, new(W, 40));
        if (MobileControls.Active)
        {
            HoldToMove.Attach(plate.Object, "chat", panel);
            HoldToMove.Attach(scroll.Object, "chat", panel);
        }
        Fit();
    }

    /// <summary>
    /// Takes the number as a parameter so that each button's click holds its own; a lambda over the
    /// loop's i would see the value i has after the loop.
    /// </summary>
    void BuildTab(int number)
    {
        var button = UiKit.Button(
            panel.Object,
            "Tab_" + TabNames[number],
            TabNames[number],
            UiStyle.Kind.Normal,
            new(113, TabH),
            () => Show(number),
            14
        );
        var face = button.Get<Image>()!;
        face.Radius = HudPlate.Radius;
        TouchPad.Add(face.Rect, new(113, 64))?.Stretch(0, -18, 0, -18); // as wide as the tab, which may get narrower
        var caption = button.Object.AllBelow<Label>().First();
        caption.SmallestSize = 8;
        caption.IsAsIs = true;
        caption.Rect.Stretch(3, 2, 3, 2);
        tabs.Add((face, caption));
    }

    void BuildLog()
    {
        var view = Image.Make("Log", panel.Object, null, Colour.Clear);
        view.IsTarget = true;
        // 46 below clears the input strip, which ends at 8 + 36 = 44; 40 above clears the tabs,
        // which end at 6 + 28 = 34.
        view.Rect.Stretch(10, 46, 10, 40);
        view.Object.Add<SoftClip>().Softness = new(0, SoftEdge);
        letters = view.Object.Add<CanvasGroup>();
        // Otherwise the plate's fading would dim the words too; Fade sets this alpha by itself.
        letters.IgnoresParents = true;
        var paper = Rect.Make("Lines", view.Object);
        // Anchor and pivot lie at the bottom, so more text grows upwards and position zero shows
        // the newest line.
        paper.AnchorMin = default;
        paper.AnchorMax = new(1, 0);
        paper.Pivot = new(0.5f, 0);
        paper.Size = default;
        log = Label.Make(paper.Object, "", LoginChrome.Body, 17, ink, TextPlace.LowerLeft);
        // Our tags stand between the words of players: the text is put together here and never translated whole.
        log.IsAsIs = true;
        log.IsRich = true;
        (log.Wraps, log.LineSpacing, log.Outline) = (true, 0.86f, new Outline(outline, 1.3f));
        log.Rect.Stretch(0, SoftEdge, 0, 0);
        scroll = view.Object.Add<ScrollView>();
        (scroll.Content, scroll.View, scroll.Sensitivity) = (paper, view.Rect, 30);
    }

    void BuildInput()
    {
        var strip = Image.Make("Input", panel.Object, null, Colour.White);
        strip.IsTarget = true;
        UiStyle.Card(strip, HudPlate.Radius);
        strip.Rect.AnchorMin = default;
        strip.Rect.AnchorMax = new(1, 0);
        strip.Rect.OffsetMin = new(8, 8);
        strip.Rect.OffsetMax = new(-56, 8 + InputH);
        var text = Label.Make(strip.Object, "", LoginChrome.Body, 18, Colour.White, TextPlace.MiddleLeft);
        var hint = Label.Make(
            strip.Object,
            MobileControls.Active ? "Tap to chat…" : "Press Enter to chat…",
            LoginChrome.Italic,
            18,
            Colour.White.Faded(0.4f),
            TextPlace.MiddleLeft
        );
        hint.SmallestSize = 10;
        text.Rect.Stretch(12, 2, 12, 2);
        hint.Rect.Stretch(12, 2, 12, 2);
        input = strip.Object.Add<InputField>();
        input.Tints = Tints.None;
        input.Label = text;
        input.Hint = hint;
        input.Limit = Harrowdeep.Chat.ChatService.MaxLen;
        input.Changed += OnTyping;
        input.Entered += OnEntered;
        input.Ended += _ => lastActivity = Clock.Unscaled;
        input.Tabbed += _ =>
        {
            if (shown.Count > 0)
                Pick(shown[0]);
        };
        UiKit
            .Button(panel.Object, "Send", "➤", UiStyle.Kind.Primary, new(42, InputH), () => OnEntered(input.Text), 18)
            .Rect.Tie(1, 0, new(-8, 8));
    }

    /// Beside the orders at the bottom, or between the thumb's buttons and the plates.
    void Fit()
    {
        // With home.Y 14 and a ceiling of 200 the height is 186; it is never more than 250. The
        // room to the right is asked next, because it depends on this height.
        var height = Math.Min(H, HudRoom.Along(HudPart.Chat, home.Y, home.X, home.X + Cross).Ceiling - home.Y);
        var right = HudRoom.Across(HudPart.Chat, home.X, home.Y, home.Y + height).Right;
        if (fitted == (right, height))
            return;
        fitted = (right, height);
        // Panel and button need 40 + 480 + 8 + 56 = 584. With 500 the panel is narrow and 460
        // wide; with 560 it counts as narrow too, yet keeps its 480.
        var isNarrow = home.X + W + Gap + Cross > right;
        var width = isNarrow ? Math.Min(W, right - home.X) : W;
        panel.Size = new(width, height);
        // Above the tabs it would take the events' place. A thumb needs it large, and then there are no events.
        var isAmongTabs = isNarrow && !MobileControls.Active;
        // Three places, from the panel's upper right corner: outside to the right when there is
        // room, above the corner when narrow on touch, and inside the row of tabs when narrow
        // without touch.
        cross.Size = isAmongTabs ? new(SmallCross, TabH) : new(Cross);
        (cross.Anchor, cross.Pivot) = (Vector2.One, new(isNarrow ? 1 : 0, isNarrow && !isAmongTabs ? 0 : 1));
        cross.Position =
            isAmongTabs ? new(-8, -6)
            : isNarrow ? new(0, Gap)
            : new(Gap, 0);
        LayTabs(width - (isAmongTabs ? 16 + SmallCross : 12), isNarrow);
        LayLog();
    }

    /// Where there is little room, long captions get more of it, and all of them narrower letters.
    void LayTabs(float room, bool isNarrow)
    {
        const int Edges = 2; // letters
        // A caption's share of the row. Narrow, in English, the shares are 9, 14, 8 and 7 of 38,
        // so of 410 units General gets about 97 and Guild search about 151. With room enough each
        // counts 1: 468 / 4 = 117, a button of 113 and a gap of 4.
        float Needs(string caption) => isNarrow ? L10n.T(caption).Length + Edges : 1;
        var (x, whole) = (8f, TabNames.Sum(Needs));
        for (var i = 0; i < tabs.Count; i++)
        {
            var pitch = room * Needs(TabNames[i]) / whole;
            tabs[i].Caption.Font = isNarrow ? LoginChrome.Strong : LoginChrome.Heading;
            tabs[i].Face.Rect.Size = new(pitch - 4, TabH);
            tabs[i].Face.Rect.Tie(0, 1, new(x, -6));
            x += pitch;
        }
    }

    /// As high as its text, seen from the end.
    void LayLog()
    {
        // The text wraps at the panel's width, so this height is right only once the panel has its
        // size and the log its text.
        scroll.Content.Size = new(0, log.PreferredHeight + SoftEdge);
        scroll.Content.Position = default;
    }
}
