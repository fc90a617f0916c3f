/*
 * Turns key and text events into edits and caret moves. The selection lies between anchor and
 * caret, in either order, and is empty when they are equal. OnKey picks the action: moves go
 * through Go, which clamps the target, while typing, pasting, cutting and erasing end in Replace,
 * which alone here splices the text and raises Changed. Tab, Enter and Escape lead out of the
 * field through Leave, Tabbed or End.
 */
namespace Harrowdeep.Engine;

/// What the keys do in a text.
public sealed partial class InputField
{
    public void OnKey(in InputEvent happened)
    {
        if (happened.Kind == InputKind.Text)
        {
            Insert(happened.Text);
            return;
        }
        if (happened.Kind != InputKind.KeyDown)
            return;
        var (isWord, isSelecting) = (Interface.IsControlHeld, Interface.IsShiftHeld);
        // Shortcuts go by the letters on the keys, wherever these are.
        switch (isWord && happened.Letter != Key.None ? happened.Letter : happened.Key)
        {
            // These two cases must stand before the plain arrows: without Shift, an arrow first
            // collapses a selection to its edge on that side, even with Control held.
            case Key.LeftArrow when caret != anchor && !isSelecting:
                Go(Math.Min(caret, anchor), false);
                break;
            case Key.RightArrow when caret != anchor && !isSelecting:
                Go(Math.Max(caret, anchor), false);
                break;
            case Key.LeftArrow:
                Go(isWord ? WordStart(caret - 1) : Step(caret, -1), isSelecting);
                break;
            case Key.RightArrow:
                Go(isWord ? WordEnd(caret + 1) : Step(caret, 1), isSelecting);
                break;
            case Key.Home:
                Go(HasLines && !isWord ? LineStart(caret) : 0, isSelecting);
                break;
            case Key.End:
                Go(HasLines && !isWord ? LineEnd(caret) : text.Length, isSelecting);
                break;
            case Key.UpArrow when HasLines:
                Go(LineUp(-1), isSelecting);
                break;
            case Key.DownArrow when HasLines:
                Go(LineUp(1), isSelecting);
                break;
            case Key.Backspace:
                // The target only counts when nothing is selected; otherwise Erase removes the
                // selection.
                Erase(isWord ? WordStart(caret - 1) : Step(caret, -1));
                break;
            case Key.Delete:
                Erase(isWord ? WordEnd(caret + 1) : Step(caret, 1));
                break;
            case Key.Enter or Key.NumpadEnter when HasLines && !isWord:
                Insert("\n");
                break;
            // Reached by Enter in a field of one line, and by Control with Enter in one of
            // several.
            case Key.Enter or Key.NumpadEnter:
                End(true);
                break;
            case Key.Tab when Tabbed == null:
                Leave(isSelecting ? -1 : 1);
                break;
            case Key.Tab:
                Guard.Raise(Tabbed, isSelecting ? -1 : 1);
                break;
            case Key.Escape:
                // Whoever has written several lines only stops typing.
                if (!HasLines)
                    Text = textBefore;
                End(false);
                break;
            case Key.A when isWord:
                Select(0, text.Length);
                break;
            case Key.C when isWord:
                Copy();
                break;
            case Key.X when isWord:
                // Copy is false for a masked field or an empty selection, and then nothing is cut
                // either.
                if (Copy())
                    Replace("");
                break;
            case Key.V when isWord:
                Insert(Input.Clipboard);
                break;
        }
    }

    /// Where there is no other field, what was typed may bring one.
    void Leave(int by)
    {
        // Set before Pass is tried, so a handler of Ended already finds which field was left and
        // in which direction.
        Interface.Left = (Interface.PathOf(Object), by);
        if (!Pass(by))
            Guard.Raise(Ended, text);
    }

    /// Goes round the fields of its canvas that can be seen or scrolled to, in the order in which they were made. False when it is alone.
    internal bool Pass(int by)
    {
        InputField[] fields =
        [
            .. Rect.NearestCanvas!.Object.AllBelow<InputField>().Where(static field => field is { IsLive: true, IsInteractive: true }),
        ];
        var at = Array.IndexOf(fields, this); // -1 when its window is closing
        foreach (var _ in fields)
        {
            // Adding the length keeps the remainder from going negative: from 0 by -1 among 3
            // fields gives 2. From -1, a step of 1 lands on the first.
            at = (at + by + fields.Length) % fields.Length;
            var next = fields[at];
            var list = next.Object.GetAbove<ScrollView>();
            // A field in a scroll view is judged by the view's area, since the field itself may be
            // scrolled out; Show then brings it in.
            if (next == this || Interface.IsCovered(list?.View ?? next.Rect))
                continue;
            next.Activate();
            list?.Show(next.Rect);
            return true;
        }
        return false;
    }

    void End(bool isEntered)
    {
        // Read before Deactivate, so Entered gets the text as it stood when the key came, though
        // it is raised after the field is let go.
        var typed = text;
        Deactivate();
        if (isEntered)
            Guard.Raise(Entered, typed);
    }

    /// Passwords stay out of the clipboard.
    bool Copy()
    {
        if (isMasked || caret == anchor)
            return false;
        Input.Clipboard = Selected;
        return true;
    }

    void Insert(string typed)
    {
        // Line breaks survive only in a field with lines and other control characters are dropped,
        // so a pasted "a\r\nb" becomes "a\nb" or "ab". If nothing is left, the selection stays
        // untouched.
        var kept = new System.Text.StringBuilder(typed.Length);
        foreach (var c in typed)
            if ((c == '\n' ? HasLines : !char.IsControl(c)) && (Accepts == null || Accepts(c)))
                kept.Append(c);
        if (kept.Length > 0)
            Replace(kept.ToString());
    }

    void Erase(int to)
    {
        // Erasing is selecting up to the target and replacing that with nothing. At either end of
        // the text the clamped target equals the caret, and no change is raised.
        if (caret == anchor)
            anchor = Math.Clamp(to, 0, text.Length);
        if (caret != anchor)
            Replace("");
    }

    /// In place of what is selected.
    void Replace(string with)
    {
        var (from, to) = (Math.Min(caret, anchor), Math.Max(caret, anchor));
        // What is about to be replaced frees its room: with Limit 10, 9 characters and 2 of them
        // selected, 3 may come in. A Limit of 0 or less sets no bound.
        if (Limit > 0)
            with = with.Within(Math.Max(0, Limit - (text.Length - (to - from))));
        if (with == "" && from == to)
            return;
        text = string.Concat(text.AsSpan(0, from), with, text.AsSpan(to));
        // Both marks go behind the new text before Redraw and Changed, so neither sees a position
        // from the old text.
        caret = anchor = from + with.Length;
        Redraw();
        Guard.Raise(Changed, text);
    }

    void Go(int to, bool isSelecting)
    {
        to = Math.Clamp(to, 0, text.Length);
        // Keeping the anchor stretches the selection; moving it along leaves none.
        Select(isSelecting ? anchor : to, to);
    }

    /// Signs of two letters are passed in one step.
    int Step(int from, int by)
    {
        var to = Math.Clamp(from + by, 0, text.Length);
        // A low surrogate at the target means the step ended inside a pair, so it goes one further
        // the same way: with a pair at 1 and 2, 1 leads to 3 and 3 back to 1.
        return to > 0 && to < text.Length && char.IsLowSurrogate(text[to]) ? to + by : to;
    }

    int WordStart(int at)
    {
        at = Math.Clamp(at, 0, text.Length);
        // Callers pass caret - 1, so a caret already at a word's start gets to the word before: in
        // "one two", 4 leads to 0 and 7 to 4. The length is tested first because no character
        // stands there.
        while (at > 0 && (at == text.Length || !char.IsLetterOrDigit(text[at])))
            at--;
        while (at > 0 && char.IsLetterOrDigit(text[at - 1]))
            at--;
        return at;
    }

    int WordEnd(int at)
    {
        at = Math.Clamp(at, 0, text.Length);
        // Gaps are skipped first, then the word: in "one two", a caret at 3 comes in as 4 and ends
        // at 7.
        while (at < text.Length && !char.IsLetterOrDigit(text[at]))
            at++;
        while (at < text.Length && char.IsLetterOrDigit(text[at]))
            at++;
        return at;
    }

    /// <summary>
    /// The search begins before the position, so a caret standing on a line break belongs to the
    /// line it ends. Zero is apart because there is nothing before it to search.
    /// </summary>
    int LineStart(int at) => at == 0 ? 0 : text.LastIndexOf('\n', at - 1) + 1;

    int LineEnd(int at) => text.IndexOf('\n', at) is >= 0 and var end ? end : text.Length;

    int LineUp(int by)
    {
        var column = caret - LineStart(caret);
        // Going up, this is the break that ends the line above; going down, the first position
        // after this line's break. Off the first or last line the caret goes to the text's start
        // or end.
        var line = by < 0 ? LineStart(caret) - 1 : LineEnd(caret) + 1;
        if (line < 0 || line > text.Length)
            return by < 0 ? 0 : text.Length;
        var start = LineStart(line);
        // A shorter line takes the caret at its end: in "abcd\nef", down from 4 gives 7, not 9.
        // The column is counted anew at each move.
        return Math.Min(start + column, LineEnd(start));
    }
}
