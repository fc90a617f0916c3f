/*
 * Paints the selection and the caret over a label's laid-out lines. Draw takes the lines from the
 * label's flow, and XOf turns a sign's index into a distance from the line's start, which Draw
 * scales to pixels.
 */
namespace Harrowdeep.Engine;

/// Caret and selection of a text that is being typed, and how far it has run to the left.
sealed class TextMarks
{
    /// <summary>
    /// Indexes into the flow's signs. A Caret of -1 lies before every line and is not drawn; a
    /// selection needs From below To.
    /// </summary>
    public int Caret = -1,
        From,
        To;
    public float Scroll,
        CaretWidth = 2;
    public Colour CaretColour = Colour.White,
        SelectionColour = new(0.4f, 0.6f, 1, 0.4f);

    public void Draw(Painter painter, Label label)
    {
        var flow = label.Flow;
        for (var l = 0; l < flow.LineCount; l++)
        {
            var line = flow.Lines[l];
            var (start, baseline) = (label.StartOf(painter, line), label.BaselineOf(painter, flow, l));
            var face = label.Font.Face;
            var size = line.Size * painter.Unit;
            var (top, bottom) = (MathF.Round(baseline - face.Ascent * size * 0.95f), MathF.Round(baseline + face.Descent * size));
            if (From != To)
            {
                var (a, b) = (Math.Clamp(From, line.First, line.End), Math.Clamp(To, line.First, line.End));
                if (a < b)
                    painter.Box(
                        MathF.Round(start + XOf(flow, line, a) * painter.Unit),
                        top,
                        MathF.Round(start + XOf(flow, line, b) * painter.Unit),
                        bottom,
                        painter.Ink(SelectionColour)
                    );
            }
            // One line's End is the next one's First; a caret there is drawn once, on the later
            // line.
            var isOnNext = l + 1 < flow.LineCount && flow.Lines[l + 1].First <= Caret;
            if (Caret < line.First || Caret > line.End || isOnNext)
                continue;
            var x = MathF.Round(start + XOf(flow, line, Caret) * painter.Unit);
            painter.Box(x, top, x + MathF.Max(1, MathF.Round(CaretWidth * painter.Unit)), bottom, painter.Ink(CaretColour));
        }
    }

    /// Where a sign begins, from the line's start in units.
    public static float XOf(TextFlow flow, in TextFlow.Line line, int sign) =>
        sign < line.End ? flow.Signs[sign].X
        : line.End > line.First ? flow.Signs[line.End - 1].X + flow.Signs[line.End - 1].Advance
        : 0;
}
