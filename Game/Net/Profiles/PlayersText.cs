using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Harrowdeep.Net.Profiles;

/// What players may write for others to read: letters and signs that are seen, and nothing that hides or turns what follows.
public static partial class PlayersText
{
    const int MostMarks = 3; // on one letter

    /// So many signs are read for each that may stay. Texts from outside can be endless, and a search for tags in one would take seconds.
    const int MostRead = 8;

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tags { get; }

    [GeneratedRegex(@"\s+")]
    public static partial Regex Blanks { get; }

    /// Without tags, and with single blanks.
    public static string OnOneLine(string text, int longest) => Cut(Blanks.Replace(Plain(text, longest), " "), longest);

    /// The same for a text that may have several lines.
    public static string OnLines(string text, int longest) => Cut(Plain(text, longest), longest);

    /// Our own words with names of players in them.
    public static string News(string text, int longest) => Cut(Blanks.Replace(Seen(text), " "), longest);

    /// Whatever comes from outside, as it may stand in a log: it forges no lines, and turns or hides none.
    public static string Logged(string text)
    {
        var line = new StringBuilder(text.Length);
        foreach (var sign in text.EnumerateRunes())
            switch (Rune.GetUnicodeCategory(sign))
            {
                case UnicodeCategory.Format:
                    break;
                case UnicodeCategory.Control or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator:
                    line.Append(' ');
                    break;
                default:
                    line.Append(sign);
                    break;
            }
        return line.ToString();
    }

    static string Plain(string text, int longest) => Tags.Replace(Composed(Seen(text.Within(longest * MostRead))), "");

    static string Seen(string text)
    {
        var seen = new StringBuilder(text.Length);
        foreach (var sign in text.EnumerateRunes())
            if (sign.Value == '\n')
                seen.Append('\n');
            else if (sign.Value is '\t' or '\v' or '\f')
                seen.Append(' ');
            else if (!IsUnseen(sign))
                seen.Append(sign);
        return seen.ToString();
    }

    /// Also letters and marks that are only there to be blank.
    static bool IsUnseen(Rune sign) =>
        Rune.GetUnicodeCategory(sign) is UnicodeCategory.Control or UnicodeCategory.Format
        || sign.Value is 0x34F or 0x115F or 0x1160 or 0x3164 or 0xFFA0 or (>= 0xFE00 and <= 0xFE0F) or (>= 0xE0100 and <= 0xE01EF);

    /// Letters in one piece with their marks, as keyboards write them, and few marks on those that don't exist so.
    static string Composed(string text)
    {
        var composed = new StringBuilder(text.Length);
        var marks = 0;
        foreach (var sign in text.EnumerateRunes())
        {
            if (!IsMark(sign))
                marks = 0;
            else if (
                marks == 0
                && composed.Length > 0
                && sign.IsBmp
                && ReadyLetters.Compose(composed[^1], (char)sign.Value) is not '\0' and var whole
            )
            {
                composed[^1] = whole;
                continue;
            }
            else if (++marks > MostMarks)
                continue;
            composed.Append(sign);
        }
        return composed.ToString();
    }

    static bool IsMark(Rune sign) =>
        Rune.GetUnicodeCategory(sign)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.EnclosingMark;

    /// Never through the middle of a sign. Marks round names are no letters, and no name loses its end.
    static string Cut(string text, int longest)
    {
        text = text.Trim();
        var (letters, isName) = (0, false);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] is AsIs.Begin or AsIs.End)
                isName = text[i] == AsIs.Begin;
            else if (++letters > longest)
                return text[..(char.IsLowSurrogate(text[i]) ? i - 1 : i)] + (isName ? AsIs.End : "");
        }
        return text;
    }
}
