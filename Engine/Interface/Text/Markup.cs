/*
 * Keeps the look of a rich text while it is read: Take applies one tag, after which Font, Look,
 * Size and Colour hold for the letters that follow. Bold and slant are counted, sizes and colours
 * stacked, so closing a nested tag brings back what was there before. All this state lies in the
 * struct itself, so a copy goes its own way from then on.
 */
using System.Globalization;

namespace Harrowdeep.Engine;

/// The tags of a rich text: b, i, color=#rrggbb or a name, size=n. What is no tag stays text.
struct Markup(in TextStyle style)
{
    const int Deepest = 8,
        LongestTag = 40;

    [System.Runtime.CompilerServices.InlineArray(Deepest)]
    struct Sizes
    {
        float first;
    }

    [System.Runtime.CompilerServices.InlineArray(Deepest)]
    struct Colours
    {
        Colour first;
    }

    static readonly Dictionary<string, Colour> names = new()
    {
        ["white"] = Colour.White,
        ["black"] = Colour.Black,
        ["red"] = Colour.Hex(0xff0000),
        ["green"] = Colour.Hex(0x008000),
        ["blue"] = Colour.Hex(0x0000ff),
        ["yellow"] = Colour.Hex(0xffeb04),
        ["orange"] = Colour.Hex(0xffa500),
        ["grey"] = Colour.Hex(0x808080),
    };
    static readonly Dictionary<string, Colour>.AlternateLookup<ReadOnlySpan<char>> nameOf = names.GetAlternateLookup<ReadOnlySpan<char>>();

    Sizes sizes;
    Colours colours;
    readonly Font font = style.Font;
    int bold = style.IsBold ? 1 : 0,
        slanted = style.IsSlanted ? 1 : 0,
        sizeDepth,
        colourDepth;

    public float Size { get; private set; } = style.Size;
    public Colour Colour { get; private set; }
    /// <summary>
    /// While no colour tag is open, Colour holds just its default and says nothing about the text.
    /// </summary>
    public readonly bool HasColour => colourDepth > 0;

    /// The face of the font's own family, when it has one for this look.
    public readonly Font Font =>
        slanted > 0 && font.Italic ? font.Italic
        : bold > 0 && font.Bold ? font.Bold
        : font;

    /// <summary>
    /// Asks for an imitation where the family has no face of its own: with Italic but no Bold set,
    /// bold and slanted text uses the Italic font, thickened.
    /// </summary>
    public readonly byte Look => (byte)((bold > 0 && !font.Bold ? Letters.Bold : 0) | (slanted > 0 && !font.Italic ? Letters.Slanted : 0));

    /// Reads a tag at this place and moves to its end.
    public bool Take(ReadOnlySpan<char> text, ref int at)
    {
        // The place must be that of the opening bracket, which is not checked here. For a b tag at
        // 0, end is 2 and the place moves to 2, the closing bracket itself, so the reader still
        // has to step past it. Empty brackets give end 1 and stay text.
        var end = text.Slice(at, Math.Min(LongestTag, text.Length - at)).IndexOf('>');
        if (end < 2)
            return false;
        var tag = text.Slice(at + 1, end - 1);
        if (!Take(tag))
            return false;
        at += end;
        return true;
    }

    bool Take(ReadOnlySpan<char> tag)
    {
        switch (tag)
        {
            case "b":
                bold++;
                return true;
            case "/b":
                // Stops at zero, or a stray closing tag would cancel the next opening one. It can
                // also switch off the bold that came with the style.
                bold = Math.Max(0, bold - 1);
                return true;
            case "i":
                slanted++;
                return true;
            case "/i":
                slanted = Math.Max(0, slanted - 1);
                return true;
            case "/color":
                // With nothing open, the closing tag is still taken out of the text but changes
                // nothing.
                if (colourDepth > 0)
                    Colour = colours[--colourDepth];
                return true;
            case "/size":
                if (sizeDepth > 0)
                    Size = sizes[--sizeDepth];
                return true;
        }
        // With eight colours open, a further one is refused and stays text. Quotes round the value
        // are allowed.
        if (tag.StartsWith("color=") && colourDepth < Deepest && Read(tag[6..].Trim('"'), out var colour))
        {
            colours[colourDepth++] = Colour;
            Colour = colour;
            return true;
        }
        if (!tag.StartsWith("size=") || sizeDepth == Deepest)
            return false;
        if (!float.TryParse(tag[5..], CultureInfo.InvariantCulture, out var size))
            return false;
        sizes[sizeDepth++] = Size;
        Size = Math.Clamp(size, 1, 500);
        return true;
    }

    static bool Read(ReadOnlySpan<char> text, out Colour colour)
    {
        if (nameOf.TryGetValue(text, out colour))
            return true;
        if (text.Length is not (7 or 9) || text[0] != '#')
            return false;
        if (!uint.TryParse(text[1..], NumberStyles.HexNumber, null, out var value))
            return false;
        // Nine signs carry the alpha in the last byte: #ff000080 is 0xff0000 with 128 / 255, about
        // 0.5.
        colour = text.Length == 9 ? Colour.Hex(value >> 8, (value & 255) / 255f) : Colour.Hex(value);
        return true;
    }
}
