/*
 * Turns a text into placed signs, the looks they share and the lines they stand on. Set walks the
 * text once: Markup supplies the current font, size and colour, Add and LookOf store the results,
 * and End closes each line and adds it to Width and Height. Cut can then shorten the result to a
 * box; it must follow Set, which leaves at least one line even for an empty text. Entries beyond
 * SignCount, LineCount and LookCount are left from earlier texts and mean nothing.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// A text set in lines: where each sign stands, in units. Its arrays are used again for the next text.
sealed class TextFlow
{
    const char Dots = '…';

    /// Without tags, sign and letter numbers agree: line ends and second halves of pairs hold their place.
    public struct Sign
    {
        public int Code;
        public float X,
            Advance;
        public int Look;
    }

    /// What neighbouring signs have in common.
    public record struct Look(Typeface Face, float Size, byte Strokes, bool HasColour, Colour Colour);

    public struct Line
    {
        public int First,
            End;
        public float Width,
            Size;
    }

    public Sign[] Signs = [];
    /// <summary>
    /// LookOf doubles this array when it is full, so it must not start at length 0.
    /// </summary>
    public Look[] Looks = new Look[1];
    public Line[] Lines = [];
    public int SignCount,
        LineCount,
        LookCount;
    public float Width,
        Height;

    /// Height of a line of size 1.
    public float LineHeight { get; private set; }

    /// A limit of 0 means that lines only end where the text says so.
    public void Set(ReadOnlySpan<char> text, in TextStyle style, float limit)
    {
        SignCount = 0;
        LineCount = 0;
        LookCount = 0;
        Width = 0;
        Height = 0;
        if (Signs.Length < text.Length)
            Signs = new Sign[text.Length];
        LineHeight = style.Font.Face.LineHeight * style.LineSpacing;
        var mark = new Markup(style);
        var (x, lineStart, lastBreak, previous) = (0f, 0, -1, 0);
        var (isWordOver, isAsIs) = (false, false);
        for (var i = 0; i < text.Length; i++)
        {
            var c = text[i];
            if (c is AsIs.Begin or AsIs.End)
            {
                isAsIs = c == AsIs.Begin;
                continue;
            }
            if (style.IsRich && !isAsIs && c == '<' && mark.Take(text, ref i))
            {
                // Letters on either side of a tag may differ in font or size, so they are not
                // kerned.
                previous = 0;
                continue;
            }
            if (c == '\n')
            {
                // The line end keeps a sign without width, which belongs to the line it closes.
                Add(new Sign { Code = c, X = x });
                End(lineStart, SignCount, mark.Size);
                x = 0;
                lineStart = SignCount;
                lastBreak = -1;
                previous = 0;
                continue;
            }
            var isPair = char.IsHighSurrogate(c) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1]);
            var code = isPair ? char.ConvertToUtf32(c, text[++i]) : c;
            var face = mark.Font.For(code).Face;
            if (previous != 0)
                x += face.Kern(previous, code) * mark.Size;
            var advance = face.Advance(code) * mark.Size;
            var isSpace = code is ' ' or '\t';
            // A line may break before the first sign after a space: in "to 1 234" before the 1,
            // but not before the 2.
            if (isWordOver && !isSpace && !IsInNumber(text, i))
                lastBreak = SignCount;
            isWordOver = isSpace;
            // Spaces may hang over the limit, and a line takes its first sign however wide it is,
            // so a narrow limit makes no empty lines.
            if (limit > 0 && !isSpace && x + advance > limit + 0.01f && SignCount > lineStart)
            {
                // The whole word goes down; a word longer than the line is broken where it must.
                var end = lastBreak > lineStart ? lastBreak : SignCount;
                End(lineStart, end, mark.Size);
                // Signs carried down move left until the first stands at 0. With a word begun at
                // 80 and x at 98, the shift is 80 and x becomes 18; with nothing to carry, the
                // shift is x itself.
                var shift = end < SignCount ? Signs[end].X : x;
                for (var s = end; s < SignCount; s++)
                    Signs[s].X -= shift;
                x -= shift;
                (lineStart, lastBreak) = (end, -1);
            }
            var look = LookOf(new Look(face, mark.Size, mark.Look, mark.HasColour, mark.Colour));
            Add(
                new Sign
                {
                    Code = code,
                    X = x,
                    Advance = advance,
                    Look = look,
                }
            );
            x += advance;
            // The second half has Code 0 and no width, so trimming passes over it as over a space.
            if (isPair)
                Add(new Sign { X = x });
            previous = isSpace ? 0 : code;
        }
        End(lineStart, SignCount, mark.Size);
    }

    /// "1 234 567" is one word, and so is "100 %".
    static bool IsInNumber(ReadOnlySpan<char> text, int at) =>
        at > 1 && text[at - 1] == ' ' && char.IsAsciiDigit(text[at - 2]) && (char.IsAsciiDigit(text[at]) || text[at] == '%');

    /// Leaves out the lines that a box has no room for, but for the first. The last one shown ends in dots, unless it is empty.
    public void Cut(Vector2 box)
    {
        var (shown, height) = (0, 0f);
        while (shown < LineCount && (shown == 0 || height + LineHeight * Lines[shown].Size <= box.Y + 1))
            height += LineHeight * Lines[shown++].Size;
        var isMissed = false;
        // Hidden lines without width are no loss, so they bring no dots.
        for (var left = shown; left < LineCount; left++)
            isMissed |= Lines[left].Width > 0;
        (LineCount, Height) = (shown, height);
        ref var line = ref Lines[shown - 1];
        if (!isMissed || line.Width == 0)
            return;
        // Steps back to a visible sign behind which the dots fit, or to the line's first sign if
        // there is none.
        var last = line.End - 1;
        while (last > line.First && (Signs[last].Code <= ' ' || After(last).Right > box.X))
            last--;
        (Signs[last + 1], line.Width) = After(last);
        // The dots stand at last + 1, which may be the next line's first sign; it exists because a
        // hidden line with text follows.
        line.End = last + 2;

        (Sign Dots, float Right) After(int sign)
        {
            ref readonly var before = ref Signs[sign];
            ref readonly var look = ref Looks[before.Look];
            var dots = before with { Code = Dots, X = before.X + before.Advance, Advance = look.Face.Advance(Dots) * look.Size };
            return (dots, dots.X + dots.Advance);
        }
    }

    void Add(in Sign sign)
    {
        if (SignCount == Signs.Length)
            Array.Resize(ref Signs, SignCount * 2 + 4);
        Signs[SignCount++] = sign;
    }

    int LookOf(in Look look)
    {
        // Only the latest look is compared: red, white, red stores three entries.
        if (LookCount > 0 && Looks[LookCount - 1] == look)
            return LookCount - 1;
        if (LookCount == Looks.Length)
            Array.Resize(ref Looks, LookCount * 2);
        Looks[LookCount] = look;
        return LookCount++;
    }

    void End(int first, int end, float size)
    {
        var last = end;
        // Blanks and line ends at the end do not count for the width: of "Hi \n" two signs are
        // measured.
        while (last > first && Signs[last - 1].Code <= ' ')
            last--;
        // The given size stays only if trimming leaves nothing; otherwise the largest sign
        // decides, so 12, 20, 12 give 20.
        for (var i = first; i < last; i++)
            size = i == first ? Looks[Signs[i].Look].Size : MathF.Max(size, Looks[Signs[i].Look].Size);
        var width = last > first ? Signs[last - 1].X + Signs[last - 1].Advance : 0;
        if (LineCount == Lines.Length)
            Array.Resize(ref Lines, Math.Max(1, LineCount * 2));
        Lines[LineCount++] = new Line
        {
            First = first,
            End = end,
            Width = width,
            Size = size,
        };
        Width = MathF.Max(Width, width);
        Height += LineHeight * size;
    }
}
