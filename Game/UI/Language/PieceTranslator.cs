using System.Text.RegularExpressions;

namespace Harrowdeep.UI;

/// Translates texts that were put together from parts: whole, then by lines, sentences, labels, markup and runs of words.
static partial class PieceTranslator
{
    const int LongestText = 600,
        LongestLine = 160,
        LongestPiece = 80,
        ShortestRun = 4;

    [GeneratedRegex("[A-Za-z][A-Za-z'’]*(?: [A-Za-z][A-Za-z'’]*)*")]
    private static partial Regex Words { get; }

    [GeneratedRegex("(<[^<>]{1,40}>)")]
    private static partial Regex Tags { get; }

    /// To the end of the text where a mark is missing.
    [GeneratedRegex("(\uE000[^\uE001]*\uE001?)")]
    private static partial Regex Names { get; }

    /// Between sentences, and between the facts of one line. Splitting keeps them, as every second part.
    [GeneratedRegex("((?<=[.!?]) +| +[·|] +)")]
    private static partial Regex Breaks { get; }

    /// Before the name of a map: "2-1  Corsair Reefs".
    [GeneratedRegex(@"^\d-\d  (?=\p{L})")]
    private static partial Regex MapCode { get; }

    // Windows that are built anew ask for the same texts again.
    const int MostRemembered = 4000;
    static readonly Dictionary<string, string> remembered = [];
    static Dictionary<string, string>? rememberedOf;

    public static string Translate(string text)
    {
        if (text.Length is 0 or > LongestText || L10n.Code == "en")
            return text;
        if (rememberedOf != L10n.Texts || remembered.Count >= MostRemembered)
            remembered.Clear();
        rememberedOf = L10n.Texts;
        if (!remembered.TryGetValue(text, out var translated))
            remembered[text] = translated = ByPieces(text);
        return translated;
    }

    /// News of the sea, "Who: what". Operators write some of them: who and what are each translated whole or not at all.
    public static string News(string said)
    {
        if (L10n.Code == "en")
            return said;
        var colon = said.IndexOf(": ", StringComparison.Ordinal);
        if (colon < 0 || L10n.Knows(said))
            return Translate(said);
        var (who, what) = (said[..colon], said[(colon + 2)..]);
        var told = WholeOrNot(what);
        // Nobody but the game marks names.
        return told == what && said.Contains(AsIs.Begin) ? Translate(said) : $"{WholeOrNot(who)}: {told}";
    }

    /// Never half of it: each sentence is known, and so is what is filled in, unless it is a number or a marked name.
    public static string WholeOrNot(string text)
    {
        if (WholeSentence(text) is { } whole)
            return whole;
        var parts = Sentences(text);
        for (var i = 0; i < parts.Count; i += 2)
            if (WholeSentence(parts[i]) is { } sentence)
                parts[i] = sentence;
            else
                return text;
        return string.Concat(parts);
    }

    /// Null when some of it would stay English.
    static string? WholeSentence(string text)
    {
        var translated = L10n.TAnyCase(text);
        if (translated != text)
            return translated;
        var isWhole = true;
        var filled = L10n.Filled(text, part =>
        {
            var known = Whole(part);
            isWhole &= known != part || part.StartsWith(AsIs.Begin) || !part.Any(char.IsLetter) || L10n.Knows(part);
            return known;
        });
        return isWhole ? filled : null;
    }

    /// Every second part is what stands between two of them. A name may look like several.
    static List<string> Sentences(string text)
    {
        var parts = new List<string>();
        foreach (var part in Breaks.Split(text))
            if (parts.Count > 0 && parts[^1].LastIndexOf(AsIs.Begin) > parts[^1].LastIndexOf(AsIs.End))
                parts[^1] += part;
            else
                parts.Add(part);
        return parts;
    }

    static string ByPieces(string text)
    {
        var whole = Whole(text);
        if (whole != text)
            return whole;
        if (text.Contains(AsIs.Begin))
        {
            // A sentence with a name in it may be known, however many stand beside it.
            var parts = Sentences(text);
            if (parts.Count > 1)
                return string.Concat(parts.Select(static (part, i) => i % 2 == 0 ? Translate(part) : part));
            return string.Concat(Names.Split(text).Select(static part => part.StartsWith(AsIs.Begin) ? part : Translate(part)));
        }
        if (!text.Contains('\n'))
            return Line(text);
        return string.Join('\n', text.Split('\n').Select(Line));
    }

    static string Line(string line)
    {
        if (line.Length <= 1)
            return line;
        var whole = Trimmed(line);
        if (whole != line)
            return whole;
        if (Breaks.Split(line) is { Length: > 1 } parts)
            return string.Concat(parts.Select(static (part, i) => i % 2 == 0 ? Line(part) : part));

        var colon = line.IndexOf(": ", StringComparison.Ordinal);
        if (colon >= 2)
        {
            var label = L10n.TAnyCase(line[..colon]);
            if (label != line[..colon])
                return label + line[colon..];
        }
        if (line.Length > LongestLine)
            return line;
        if (!line.Contains('<'))
            return Runs(line);
        return string.Concat(Tags.Split(line).Select(part => part.Length == 0 || part[0] == '<' ? part : Runs(part)));
    }

    static string Runs(string piece)
    {
        var whole = Trimmed(piece);
        if (whole != piece || piece.Length > LongestPiece)
            return whole;
        return Words.Replace(piece, static run => run.Length < ShortestRun ? run.Value : L10n.TAnyCase(run.Value));
    }

    /// The text without the white space round it is looked up; the white space stays.
    static string Trimmed(string text)
    {
        var core = text.Trim();
        if (core.Length <= 1)
            return text;
        var translated = Whole(core);
        return translated == core ? text : text.Replace(core, translated);
    }

    static string Whole(string text)
    {
        if (MapCode.Match(text) is { Success: true } code)
            return code.Value + Whole(text[code.Length..]);
        var translated = L10n.TAnyCase(text);
        return translated == text ? L10n.Filled(text, Whole) ?? text : translated;
    }
}
