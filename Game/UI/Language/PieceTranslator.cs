using System.Text.RegularExpressions;

namespace Harrowdeep.UI;

/// Translates texts that were put together from parts: whole, then by lines, sentences, labels, markup and runs of words.
static partial class PieceTranslator
{
    const int LongestText = 600,
        LongestLine = 160,
        LongestPiece = 80,
        LongestName = 60,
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

    /// Between a heading and what it is for, and between the things of a list: "Salvage: +8 Gunpowder, +3 Hemp Rope".
    [GeneratedRegex(@"(: |, (?=[+-]?\d)|  (?=[+-]\d))")]
    private static partial Regex Seams { get; }

    /// Round a name: a map's code, how many there are, which one it is. "2-1  Corsair Reefs", "+8 Gunpowder", "Candle x3", "Gold Deck 3".
    [GeneratedRegex(@"(^\d-\d  (?=\p{L})|^[+-]\d[\d ]*x? (?=\p{L})| x\d+$|(?<=\p{L}{4}) \d+$| \(\d+/\d+\)$)")]
    private static partial Regex Numbers { get; }

    /// A sentence is no name, unless it is marked.
    [GeneratedRegex(@"[:·\n\uE000\uE001]|[.!?] |\.$")]
    private static partial Regex NotInNames { get; }

    // Windows that are built anew ask for the same texts again, and so do the many ways to read one text.
    const int MostRemembered = 4000;
    static readonly Dictionary<string, string> remembered = [];
    static readonly Dictionary<string, Translated?> read = [];
    static Dictionary<string, string>? rememberedOf;

    public static string Translate(string text)
    {
        if (text.Length is 0 or > LongestText || L10n.Code == "en")
            return text;
        if (!Remembered(remembered).TryGetValue(text, out var translated))
            remembered[text] = translated = ByPieces(text);
        return translated;
    }

    static Dictionary<string, T> Remembered<T>(Dictionary<string, T> texts)
    {
        if (rememberedOf != L10n.Texts)
        {
            remembered.Clear();
            read.Clear();
            rememberedOf = L10n.Texts;
        }
        if (texts.Count >= MostRemembered)
            texts.Clear();
        return texts;
    }

    /// News of the sea, "Who: what". Operators write some of them: who and what are each translated whole or not at all.
    public static string News(string said)
    {
        if (L10n.Code == "en")
            return said;
        var colon = said.IndexOf(": ", StringComparison.Ordinal);
        if (colon < 0)
            return Translate(said);
        var (who, what) = (said[..colon], said[(colon + 2)..]);
        var (teller, told) = (WholeOrNot(who), WholeOrNot(what));
        // Nobody but the game marks names.
        var isOurs = said.Contains(AsIs.Begin) || Known(said) != null;
        return isOurs && (teller == who || told == what) ? Translate(said) : $"{teller}: {told}";
    }

    /// Never half of it: each sentence is known, and so is what is filled in, unless it is a number or a marked name.
    public static string WholeOrNot(string text)
    {
        if (Known(text) is { } whole)
            return whole;
        var parts = Sentences(text);
        for (var i = 0; i < parts.Count; i += 2)
            if (Known(parts[i]) is { } sentence)
                parts[i] = sentence;
            else
                return text;
        return string.Concat(parts);
    }

    /// Null when some of it would stay English.
    internal static string? Known(string text) =>
        Read(text) is { Left: 0 } told ? told.Text
        : text.EndsWith('.') && Read(text[..^1]) is { Left: 0 } sentence ? sentence.Text + '.'
        : null;

    /// Null for what is neither known nor a name.
    static Translated? Read(string text)
    {
        if (!Remembered(read).TryGetValue(text, out var found))
            read[text] = found = Find(text);
        return found;
    }

    static Translated? Find(string text)
    {
        if (!text.Any(char.IsLetter) || IsMarked(text))
            return new(text, 0);
        if (L10n.InAnyCase(text) is { } known)
            return new(known, 0);
        var phrase = L10n.Filled(text, static part => part.Length > LongestLine && !IsMarked(part) ? null : Read(part));
        if (phrase is { Left: 0 })
            return phrase;
        return ByParts(text, Seams)
            ?? ByParts(text, Numbers)
            ?? phrase
            ?? (text.Length > LongestName || NotInNames.IsMatch(text) ? null : new(text, text.Count(char.IsLetter)));
    }

    static bool IsMarked(string text) => text[0] == AsIs.Begin && text.IndexOf(AsIs.End) == text.Length - 1;

    /// Cut at the first of these places; null unless both sides are known. A name may hold another: "+3 Candle Level 2".
    static Translated? ByParts(string text, Regex between) =>
        between.Split(text, 2) is [var before, var seam, var behind]
        && Read(before) is { Left: 0 } first
        && Read(behind) is { Left: 0 } rest
            ? new(first.Text + seam + rest.Text, 0)
            : null;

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
        if (Whole(text) is { } whole)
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
        if (Trimmed(line) is { } whole)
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
        if (Trimmed(piece) is { } whole)
            return whole;
        if (piece.Length > LongestPiece)
            return piece;
        return Words.Replace(piece, static run => run.Length < ShortestRun ? run.Value : L10n.TAnyCase(run.Value));
    }

    /// The text without the white space round it is looked up; the white space stays.
    static string? Trimmed(string text)
    {
        var core = text.Trim();
        if (core.Length <= 1)
            return text;
        return Whole(core) is { } translated ? text.Replace(core, translated) : null;
    }

    /// Null when all of it would stay English. A translation may be the same word.
    static string? Whole(string text) => Known(text) ?? (Read(text) is { } told && told.Text != text ? told.Text : null);
}
