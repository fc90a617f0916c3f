using System.Numerics;

namespace Harrowdeep.Engine;

/// A text that the player types. Give it a label for the text and one for the hint that shows while it is empty.
public sealed partial class InputField : Control, IPointerClick, IDrag, IKeys
{
    const char Bullet = '•';

    string text = "",
        textBefore = "";
    Label? label,
        hint;
    int caret,
        anchor;
    bool isFocused,
        isMasked;
    double blinkSince;

    /// Raised with the new text on every change.
    public event Action<string>? Changed;

    /// Raised with the text when typing ends: by Enter, by Escape, by Tab, or because the focus went elsewhere.
    public event Action<string>? Ended;

    /// Raised after Ended when Enter ended it.
    public event Action<string>? Entered;

    /// Raised by Tab with 1, with Shift by -1. What is typed next already goes to whichever field takes the focus now: the next one of the
    /// canvas where nobody listens.
    public event Action<int>? Tabbed;

    public string Text
    {
        get => text;
        set
        {
            if (text == (value ?? ""))
                return;
            Show(value ?? "");
            Guard.Raise(Changed, text);
        }
    }

    public Label? Label
    {
        get => label;
        set
        {
            label = value;
            Prepare();
        }
    }

    /// Seen while there is no text.
    public Label? Hint
    {
        get => hint;
        set
        {
            hint = value;
            Redraw();
        }
    }

    /// The most letters it takes; 0 is no limit.
    public int Limit { get; set; }

    /// Says which letters may be typed; the others are dropped.
    public Func<char, bool>? Accepts { get; set; }

    /// Enter begins a new line instead of ending the typing.
    public bool HasLines { get; set; }

    /// Shows dots instead of letters, as for passwords.
    public bool IsMasked
    {
        get => isMasked;
        set
        {
            isMasked = value;
            Redraw();
        }
    }

    /// The first press selects everything: for numbers, which are replaced rather than mended.
    public bool SelectsAll { get; set; }

    public Colour CaretColour { get; set; } = Colour.White;
    public Colour SelectionColour { get; set; } = new(0.91f, 0.72f, 0.29f, 0.35f);
    public float CaretWidth { get; set; } = 2;

    public bool IsFocused => isFocused;

    public int Caret => caret;
    public string Selected => text[Math.Min(caret, anchor)..Math.Max(caret, anchor)];

    /// Without telling anybody.
    public void Show(string value)
    {
        text = Limit > 0 ? value.Within(Limit) : value;
        caret = anchor = Math.Min(caret, text.Length);
        if (!isFocused)
            caret = anchor = text.Length;
        Redraw();
    }

    /// Begins typing, with everything selected.
    public void Activate()
    {
        if (IsInteractive && IsLive)
            Interface.Focus = Object;
    }

    public void Deactivate()
    {
        if (Interface.Focus == Object)
            Interface.Focus = null;
    }

    /// In place of a field that a rebuild has removed.
    internal void GoOnFrom(InputField lost)
    {
        lost.isFocused = false;
        Show(lost.text);
        Activate();
        textBefore = lost.textBefore;
        Select(lost.anchor, lost.caret);
    }

    public void Select(int from, int to)
    {
        (anchor, caret) = (Whole(from), Whole(to));
        Redraw();
    }

    /// Never into the middle of a sign of two letters.
    int Whole(int at) =>
        at <= 0 ? 0
        : at >= text.Length ? text.Length
        : char.IsLowSurrogate(text[at]) ? at - 1
        : at;

    public void OnFocus()
    {
        isFocused = true;
        textBefore = text;
        anchor = 0;
        caret = text.Length;
        Redraw();
    }

    public void OnBlur()
    {
        isFocused = false;
        anchor = caret;
        Redraw();
        Guard.Raise(Ended, text);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (e.Button != InputEvent.LeftButton || !IsInteractive)
            return;
        var wasFocused = isFocused;
        Activate();
        if (SelectsAll && !wasFocused)
            return;
        var at = IndexAt(e.Position);
        if (e.PressCount == 2)
            Select(WordStart(at), WordEnd(at));
        else if (e.PressCount > 2)
            Select(0, text.Length);
        else
            Select(Interface.IsShiftHeld ? anchor : at, at);
    }

    /// A click only keeps the press from reaching what lies behind.
    public void OnPointerClick(PointerEvent e) { }

    public void OnDrag(PointerEvent e)
    {
        if (isFocused)
            Select(anchor, IndexAt(e.Position));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Face is { } shown)
            shown.IsTarget = true;
    }

    protected override void OnUpdate()
    {
        if (isFocused)
            ShowCaret();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Deactivate();
    }

    void Prepare()
    {
        if (!label)
            return;
        label.IsAsIs = true;
        label.Marks ??= new TextMarks();
        Redraw();
    }

    void Redraw()
    {
        blinkSince = Clock.Unscaled;
        if (hint)
            hint.Object.Active = text == "";
        if (!label)
            return;
        label.Text = isMasked ? new string(Bullet, text.Length) : text;
        ScrollToCaret();
        ShowCaret();
        label.Changed();
    }

    void ShowCaret()
    {
        const double blink = 0.53;
        if (label?.Marks is not { } marks)
            return;
        var isOn = isFocused && (Clock.Unscaled - blinkSince) % (2 * blink) < blink;
        var (from, to) = isFocused ? (Math.Min(caret, anchor), Math.Max(caret, anchor)) : (0, 0);
        var at = isOn ? caret : -1;
        if (marks.Caret == at && marks.From == from && marks.To == to)
            return;
        (marks.Caret, marks.From, marks.To) = (at, from, to);
        (marks.CaretColour, marks.SelectionColour, marks.CaretWidth) = (CaretColour, SelectionColour, CaretWidth);
        label.Changed();
    }

    /// A long line runs to the left so that the caret stays in the box.
    void ScrollToCaret()
    {
        if (App.Headless || label?.Marks is not { } marks || label.Wraps || label.Flow.LineCount == 0)
            return;
        var (flow, room) = (label.Flow, label.Rect.Width - CaretWidth);
        var x = TextMarks.XOf(flow, flow.Lines[0], caret);
        if (!isFocused || flow.Width <= room)
            marks.Scroll = 0;
        else
            marks.Scroll = Math.Clamp(marks.Scroll, MathF.Max(0, x - room), MathF.Min(x, flow.Width - room));
    }

    int IndexAt(Vector2 pixel)
    {
        if (App.Headless || !label || label.Flow.LineCount == 0)
            return text.Length;
        return label.IndexAt(pixel);
    }
}
