/*
 * Sets a label's text into lines, turns these into quads and finds the letter boundary under a
 * screen position. Flow keeps the set text: Changed marks it stale, and the next reader sets it
 * anew, shrinking and cutting it if asked. Draw goes over the result up to three times, for
 * shadow, outline and letters. StartOf and BaselineOf place the lines for both DrawSigns and
 * IndexAt, so both must hand them a painter that already has the element's edges.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// How a text is set and becomes quads.
public sealed partial class Label
{
    /// <summary>
    /// Shared by the labels for PreferredWidth, which sets it anew at each use, so that asking for
    /// an unbroken width leaves flow alone.
    /// </summary>
    static readonly TextFlow measure = new();

    TextFlow? flow;
    bool flowIsStale = true;
    Vector2 flowBox;
    float fittingSize;

    /// What an input field shows in the text; null for ordinary labels.
    internal TextMarks? Marks;

    internal TextFlow Flow
    {
        get
        {
            // The box counts only if the text depends on it; otherwise it stays zero, and resizing
            // the element does not set the text again.
            var box = wraps || truncates || smallest > 0 ? Rect.Extent : Vector2.Zero;
            if (flow != null && !flowIsStale && flowBox == box)
                return flow;
            flow ??= new TextFlow();
            (flowIsStale, flowBox) = (false, box);
            fittingSize = size;
            Set(flow, size, box);
            if (smallest > 0)
                Shrink(flow, box);
            // Comes after shrinking, so it cuts only what has no room even at the size found.
            if (truncates)
                flow.Cut(box);
            return flow;
        }
    }

    /// <summary>
    /// Reading Flow comes first on purpose: it brings fittingSize up to date if the text or box has
    /// changed.
    /// </summary>
    float FittingSize => Flow == flow ? fittingSize : size;

    TextStyle StyleAt(float size) => new(Font, size, lineSpacing, isRich, isBold, isSlanted);

    /// <summary>
    /// Width 0 means unbroken lines, so a wrapping text in an empty box asks for at least 1.
    /// </summary>
    void Set(TextFlow to, float size, Vector2 box) => to.Set(Shown, StyleAt(size), wraps ? MathF.Max(1, box.X) : 0);

    /// The largest whole size that fits.
    void Shrink(TextFlow flow, Vector2 box)
    {
        if (Fits(flow, box))
            return;
        var (low, high) = ((int)smallest, (int)size);
        // Halves the range of sizes. From 10 to 20, if 14 is the largest that fits: 15 fails, then
        // 12, 13 and 14 fit. Rounding the middle up keeps low = middle from looping forever.
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            Set(flow, middle, box);
            if (Fits(flow, box))
                low = middle;
            else
                high = middle - 1;
        }
        // The last size tried may have failed, so the text is set once more. The smallest size is
        // taken even if it does not fit.
        Set(flow, fittingSize = low, box);
    }

    static bool Fits(TextFlow flow, Vector2 box) => flow.Width <= box.X + 0.5f && flow.Height <= box.Y + 0.5f;

    internal override void Draw(Painter painter)
    {
        // A single line stays near its box, whatever it says: most of a long list need not be set at all.
        var room = (size * 2 + Outline.Width) * painter.Unit;
        // Asked before Flow is read, since setting the text is the work to be spared. Wrapped or
        // broken texts can reach far past the box and go on.
        if (!wraps && !painter.Shows(-1e6f, painter.Top - room, 1e6f, painter.Bottom + room) && !Shown.Contains('\n'))
            return;
        var set = Flow;
        var before = painter.Clip;
        if (Marks != null)
        {
            // Scrolled text would run out of the field, so the clip is narrowed here and put back
            // at the end.
            painter.Narrow(painter.Left, painter.Top, painter.Right, painter.Bottom);
            Marks.Draw(painter, this);
        }
        var colour = Colour * Tint;
        if (set.SignCount > 0 && colour.A > 0)
        {
            // Behind the letters everything has one colour, whatever the tags say.
            var (behind, offset) = (Shadow.Colour.Faded(colour.A), Shadow.Offset * new Vector2(1, -1) * painter.Unit);
            if (behind.A > 0)
                DrawSigns(painter, set, behind, 0, offset, isOneColour: true);
            var line = Outline.Colour.Faded(colour.A);
            if (Outline.Width > 0)
                DrawSigns(painter, set, line, Outline.Width * painter.Unit, default, isOneColour: true);
            DrawSigns(painter, set, colour, 0, default, isOneColour: false);
        }
        painter.Clip = before;
    }

    /// One pass over all signs, so that no outline covers the letter before it.
    void DrawSigns(Painter painter, TextFlow set, Colour colour, float outline, Vector2 shift, bool isOneColour)
    {
        var ink = painter.Ink(colour);
        var unit = painter.Unit;
        // No look has the number -1, so the first visible sign fetches its letters; later ones
        // fetch only when the look changes.
        var (letters, look, inkNow) = ((Letters?)null, -1, ink);
        painter.UseAtlas();
        for (var l = 0; l < set.LineCount; l++)
        {
            ref readonly var line = ref set.Lines[l];
            var baseline = MathF.Round(BaselineOf(painter, set, l) + shift.Y);
            var start = StartOf(painter, line) + shift.X;
            if (!painter.Shows(-1e6f, baseline - line.Size * unit * 1.3f, 1e6f, baseline + line.Size * unit * 0.6f))
                continue;
            for (var i = line.First; i < line.End; i++)
            {
                ref readonly var sign = ref set.Signs[i];
                if (sign.Code <= ' ')
                    continue;
                if (look != sign.Look)
                {
                    look = sign.Look;
                    ref readonly var next = ref set.Looks[look];
                    letters = next.Face.At(next.Size * unit, outline, next.Strokes);
                    inkNow = next.HasColour && !isOneColour ? painter.Ink(next.Colour.Faded(colour.A)) : ink;
                }
                // Rounds to the nearest part of a pixel. With 4 parts, 10.4 becomes 10.525: pixel
                // 10, part 2, drawn at 10.5.
                var x = start + sign.X * unit + 0.5f / Letters.Parts;
                var whole = MathF.Floor(x);
                ref readonly var patch = ref letters!.Of(sign.Code, (int)((x - whole) * Letters.Parts));
                if (patch.Width == 0)
                    continue;
                var (left, top) = (whole + patch.X, baseline + patch.Y);
                painter.Quad(left, top, left + patch.Width, top + patch.Height, patch, inkNow);
            }
        }
    }

    /// In flat pixels.
    internal float StartOf(Painter painter, in TextFlow.Line line) =>
        ((int)place % 3) switch
        {
            0 => painter.Left,
            1 => (painter.Left + painter.Right - line.Width * painter.Unit) / 2,
            _ => painter.Right - line.Width * painter.Unit,
        }
        - (Marks?.Scroll ?? 0) * painter.Unit;

    /// Texts in the middle are centred by their capitals, not by the room that the font keeps for accents.
    internal float BaselineOf(Painter painter, TextFlow set, int number)
    {
        var face = Font.Face;
        var above = 0f;
        for (var i = 1; i <= number; i++)
            above += set.LineHeight * set.Lines[i].Size;
        var first = set.LineCount > 0 ? set.Lines[0].Size : size;
        // The row of the place; StartOf takes the column from the remainder. In the middle, two
        // lines of size 20 with line height 1.2, capitals 0.7 and a total height of 48 give (14 -
        // 24) / 2: the first baseline lies 5 above the centre, the second 19 below it.
        var top = ((int)place / 3) switch
        {
            0 => painter.Top + face.Ascent * first * painter.Unit,
            1 => (painter.Top + painter.Bottom) / 2 + (face.Capital * first - (set.Height - set.LineHeight * first)) / 2 * painter.Unit,
            _ => painter.Bottom - (set.Height - face.Ascent * first - (set.LineHeight - face.LineHeight) * first) * painter.Unit,
        };
        return top + above * painter.Unit;
    }

    /// The letter boundary nearest to a place on the screen.
    internal int IndexAt(Vector2 pixel)
    {
        var set = Flow;
        var at = Rect.FromScreen(pixel);
        // Must precede StartOf and BaselineOf, which read the edges and unit from this painter.
        painterForMeasuring.Measure(Rect);
        var (x, y) = (at.X - Rect.LowerLeft.X, Rect.UpperRight.Y - at.Y);
        var number = 0;
        while (number + 1 < set.LineCount && y > Foot(number))
            number++;
        var line = set.Lines[number];
        x -= StartOf(painterForMeasuring, line);
        // Before a further line, the last sign is left out: the boundary behind it already belongs
        // to the next line.
        var last = number + 1 < set.LineCount && line.End > line.First ? line.End - 1 : line.End;
        // A letter's left half gives the boundary before it: at 10 with an advance of 8, x = 13
        // stops here and 15 goes on.
        for (var i = line.First; i < last; i++)
            if (x < set.Signs[i].X + set.Signs[i].Advance / 2)
                return i;
        return last;

        float Foot(int line) => BaselineOf(painterForMeasuring, set, line) + Font.Face.Descent * set.Lines[line].Size;
    }

    static readonly Painter painterForMeasuring = new();
}
