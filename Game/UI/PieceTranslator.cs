/*
 * Tries the largest piece first and goes down to smaller ones only when the lookup gives a text
 * back unchanged, which counts as "no translation". Translate takes the whole text and then its
 * lines, Line takes a line, its label and the parts between tags, and Runs takes the words.
 * English, empty and overlong texts come back as they are.
 */
using System.Text.RegularExpressions;

namespace Harrowdeep.UI;

/// Translates texts that were put together from parts: whole, then by lines, labels, markup and runs of words.
static partial class PieceTranslator
{
    const int LongestText = 600, LongestLine = 160, LongestPiece = 80, ShortestRun = 4;

    [GeneratedRegex("[A-Za-z][A-Za-z'’]*(?: [A-Za-z][A-Za-z'’]*)*")]
    private static partial Regex Words { get; }

    /// <summary>
    /// The group makes Split hand back the tags as well, so that joining the parts restores the
    /// line.
    /// </summary>
    [GeneratedRegex("(<[^<>]{1,40}>)")]
    private static partial Regex Tags { get; }

    [GeneratedRegex("(\uE000[^\uE001]*\uE001)")]
    private static partial Regex Names { get; }

    public static string Translate(string text)
    {
        if (text.Length is 0 or > LongestText || L10n.Code == "en") return text;
        if (text.Contains(AsIs.Begin)) return string.Concat(Names.Split(text).Select(p => p.StartsWith(AsIs.Begin) ? p : Translate(p)));
        var whole = L10n.TAnyCase(text);
        if (whole != text) return whole;
        if (!text.Contains('\n')) return Line(text);
        return string.Join('\n', text.Split('\n').Select(Line));
    }

    static string Line(string line)
    {
        if (line.Length <= 1) return line;
        var whole = Trimmed(line);
        if (whole != line) return whole;

        var colon = line.IndexOf(": ", StringComparison.Ordinal);
        if (colon >= 2)
        {
            var label = L10n.TAnyCase(line[..colon]);
            // Only the label is replaced: in "Cargo: 12 rum" the part from the colon on stays as
            // it is.
            if (label != line[..colon]) return label + line[colon..];
        }
        if (line.Length > LongestLine) return line;
        if (!line.Contains('<')) return Runs(line);
        return string.Concat(Tags.Split(line).Select(part => part.Length == 0 || part[0] == '<' ? part : Runs(part)));
    }

    static string Runs(string piece)
    {
        var whole = Trimmed(piece);
        // The length is checked after the lookup, so a long piece can still be translated whole,
        // but not by its words.
        if (whole != piece || piece.Length > LongestPiece) return whole;
        // Runs of up to three characters, such as "XP", are left alone.
        return Words.Replace(piece, static run => run.Length < ShortestRun ? run.Value : L10n.TAnyCase(run.Value));
    }

    /// The text without the white space round it is looked up; the white space stays.
    static string Trimmed(string text)
    {
        var core = text.Trim();
        if (core.Length <= 1) return text;
        var translated = L10n.TAnyCase(core);
        return translated == core ? text : text.Replace(core, translated);
    }
}
