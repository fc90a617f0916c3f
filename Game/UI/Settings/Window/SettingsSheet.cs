/*
 * Lays out a settings page from top to bottom: headings, switches, sliders and notes are placed at
 * a cursor that starts at 0 and sinks. Switches and sliders keep no value of their own: they are
 * given a reader and a writer, write on a press or drag, and register with the window to read
 * again on a refresh. For a page that scrolls, ScrollArea makes a second sheet with its own
 * cursor, and Close must follow that sheet's last row, because it takes the height from the
 * cursor.
 */
using Harrowdeep.UI.Login;
using static Harrowdeep.UI.Settings.SettingsParts;

namespace Harrowdeep.UI.Settings;

/// A page of the settings window, filled with rows from top to bottom. Each row reads its setting again when the window asks for it.
sealed class SettingsSheet(SettingsWindow window, SceneObject page)
{
    const float Left = 6,
        Faded = 0.38f;

    /// Thumbs need larger rows, and a page that scrolls has the room.
    public static readonly float RowHeight = MobileControls.Active ? 54 : 30;
    const float ThumbScale = 1.34f;

    static readonly Sprite? boxOff = HudArt.Get("set_check_off"),
        boxOn = HudArt.Get("set_check_on");
    static readonly Sprite? track = HudArt.Get("set_slider_track"),
        knob = HudArt.Get("set_slider_knob");
    static readonly Tints lit = Tints.Default with { Hovered = new Colour(1.3f, 1.25f, 1.15f), Pressed = new Colour(0.85f, 0.85f, 0.85f) };

    public SceneObject Object => page;

    /// Where the next row begins: 0 at the top, negative below.
    public float Y { get; private set; }

    /// <summary>
    /// A positive step goes down, since y points up. Heading, Check and Slider call this
    /// themselves; after a Note, or rows placed by hand, the caller must, or the next row lies on
    /// top of them.
    /// </summary>
    public void Skip(float by) => Y -= by;

    public void Heading(string text)
    {
        var title = Text(page, text, LoginChrome.Heading, 22, LoginScreen.GoldHi, TextPlace.Middle, new Vector2(285, 30));
        title.Rect.Tie(0.5f, 1, new Vector2(0, Y));
        HudArt.Outline(title, 1.4f);
        // Each rule is 200 wide around ±250, so it runs from 150 to 350 and clears the title's
        // half width of 142.5.
        foreach (var side in (float[])[-250, 250])
        {
            var rule = Image.Make("Rule", page, null, LoginScreen.Gold.Faded(0.45f), new Vector2(200, 2), new Vector2(side, Y - 15));
            rule.Rect.Anchor = new Vector2(0.5f, 1);
        }
        Skip(40);
    }

    public void Check(string label, Func<bool> get, Action<bool> set)
    {
        // Box and text are one target.
        var row = Image.Make("Check_" + label, page, null, Colour.Clear, new Vector2(636, RowHeight));
        TopLeft(row.Rect, Left, Y);
        var box = Image.Make("Check", row.Object, null, Colour.White, new Vector2(26));
        // Centres the 26 high box in the row: 2 below its top at a height of 30, 14 at 54.
        TopLeft(box.Rect, 0, (26 - RowHeight) / 2);
        TopLeft(Text(row.Object, label, LoginChrome.Body, 18, Text1, TextPlace.MiddleLeft, new Vector2(600, RowHeight)).Rect, 36, 0);
        var button = row.Object.Add<Button>();
        (button.Face, button.Tints) = (box, lit);
        button.Clicked += () =>
        {
            // Turns round what the setting says now, not what the box shows. Show reads the
            // setting again after the write, so the box is right even if the value was not taken.
            var on = !get();
            set(on);
            Show();
            window.Say($"{L10n.T(label)}: {L10n.T(on ? "on" : "off")}");
            Click(2.8f, 0.06f);
        };
        window.OnRefresh(Show);
        Skip(RowHeight + 4);

        void Show() => box.Sprite = get() ? boxOn : boxOff;
    }

    public void Slider(
        string label,
        float min,
        float max,
        Func<float> get,
        Action<float> set,
        Func<float, string> format,
        Func<bool>? active = null
    )
    {
        var row = Rect.Make("Row_" + label, page, new Vector2(760, RowHeight));
        TopLeft(row, Left, Y);
        TopLeft(Text(row.Object, label, LoginChrome.Body, 18, Text1, TextPlace.MiddleLeft, new Vector2(220, RowHeight)).Rect, 0, 0);
        var slider = MakeSlider(row.Object, label);
        (slider.Min, slider.Max) = (min, max);
        var value = Text(row.Object, "", LoginChrome.Heading, 18, LoginScreen.GoldHi, TextPlace.MiddleLeft, new Vector2(120, RowHeight));
        TopLeft(value.Rect, 626, 0);
        // The text comes from get and not from the slider's number: a setting that rounds or
        // limits what it is given shows the value it kept.
        slider.Changed += to =>
        {
            set(to);
            value.Text = format(get());
        };
        window.OnRefresh(() =>
        {
            slider.Show(get());
            value.Text = format(get());
        });
        if (active != null)
            FollowSwitch(row.Object.Add<CanvasGroup>(), active);
        Skip(RowHeight + 12);
    }

    static Slider MakeSlider(SceneObject row, string label)
    {
        var field = Image.Make("Slider_" + label, row, null, Colour.Clear, new Vector2(380, RowHeight));
        TopLeft(field.Rect, 230, 0);
        // The clear field, as high as the row, catches the pointer; the visible track is only 14
        // high.
        field.IsTarget = true;
        var line = Image.Make("Track", field.Object, track, Colour.White, new Vector2(0, 14)).Rect;
        (line.AnchorMin, line.AnchorMax) = (new Vector2(0, 0.5f), new Vector2(1, 0.5f));
        // Knob and fill lie in an area 14 short of the track at each end, 352 of its 380.
        var area = Rect.Make("HandleArea", field.Object).Stretch(14, 0, 14, 0);
        var filled = Image.Make("Filled", area.Object, null, LoginScreen.Gold).Rect;
        filled.Anchor = new Vector2(0, 0.5f);
        (filled.OffsetMin, filled.OffsetMax) = (new Vector2(-12, -2), new Vector2(0, 2));
        var handle = Image.Make("Knob", area.Object, knob, Colour.White, new Vector2(MathF.Min(RowHeight, 42)));
        handle.KeepsAspect = true;
        var slider = field.Object.Add<Slider>();
        slider.Handle = handle.Rect;
        slider.Filled = filled;
        slider.Face = handle;
        slider.Tints = lit;
        return slider;
    }

    /// A row whose switch is off is pale and lets the pointer through.
    void FollowSwitch(CanvasGroup row, Func<bool> active) =>
        window.OnFrame(() =>
        {
            // Asked anew each time, so the row follows its switch without a refresh.
            var on = active();
            (row.IsInteractive, row.CatchesPointer, row.Alpha) = (on, on, on ? 1 : Faded);
        });

    /// <summary>
    /// Leaves Y alone. A negative below sets the note lower.
    /// </summary>
    public Label Note(string text, Font font, float size, Colour colour, float height, float below = 0) =>
        SettingsParts.Note(page, text, font, size, colour, Left, Y + below, height);

    /// Rows from here on go into a sheet that scrolls within this page.
    public SettingsSheet ScrollArea(out ScrollView scroll)
    {
        var viewport = Image.Make("Viewport", page, null, Colour.Clear);
        // The 28 kept free on the right hold the scrollbar, which is 22 wide.
        viewport.Rect.Stretch(right: 28);
        viewport.IsTarget = true;
        viewport.Object.Add<SoftClip>().Softness = new Vector2(0, 18);
        var content = Rect.Make("Content", viewport.Object);
        (content.AnchorMin, content.AnchorMax, content.Pivot) = (new Vector2(0, 1), Vector2.One, new Vector2(0.5f, 1));
        if (MobileControls.Active)
        {
            // A stretched width would outgrow the viewport once scaled, so the content gets a
            // fixed one of 808, centred, which the scale turns into about 1083.
            content.AnchorMin = new Vector2(0.5f, 1);
            content.AnchorMax = new Vector2(0.5f, 1);
            content.Scale = new Vector2(ThumbScale);
            content.Size = new Vector2(808, 0);
        }

        var bar = Cell("Scrollbar", page, "menu_cell", 40, 5, new Vector2(22, 0));
        bar.Rect.AnchorMin = new Vector2(1, 0);
        bar.Rect.AnchorMax = Vector2.One;
        bar.Rect.Pivot = new Vector2(1, 0.5f);
        bar.IsTarget = true;
        var sliding = Rect.Make("Sliding", bar.Object).Stretch();
        var handle = Image.Make("Handle", sliding.Object, null, new Colour(1, 0.84f, 0.48f, 0.8f));
        handle.Rect.Stretch(5, 4, 5, 4);
        RoundedBar.Apply(handle, 6);
        var scrollBar = bar.Object.Add<ScrollBar>();
        (scrollBar.Handle, scrollBar.Face, scrollBar.Tints) = (handle.Rect, handle, lit);

        scroll = page.Add<ScrollView>();
        (scroll.Content, scroll.View, scroll.Bar) = (content, viewport.Rect, scrollBar);
        // Starts again at Y = 0 inside the content: the scrolling rows must be added to the sheet
        // returned here, not to this one.
        return new SettingsSheet(window, content.Object);
    }

    /// The sheet becomes as high as its rows.
    public void Close() => page.Rect!.Size = page.Rect.Size with { Y = 20 - Y };
}
