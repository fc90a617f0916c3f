using System.Text.RegularExpressions;

namespace Harrowdeep.UI;

/// A text with holes in it. A hole with a number's format, such as "{0:N0}", takes numbers only.
sealed partial class Phrase
{
    readonly string translation;
    readonly string[] words; // before, between and after the holes
    readonly (int Place, bool IsNumber)[] holes;
    readonly int places;

    [GeneratedRegex(@"\{(\d+)(:[^{}]*)?\}")]
    private static partial Regex Hole { get; }

    public Phrase(string english, string translation)
    {
        this.translation = translation;
        holes = [.. Hole.Matches(english).Select(m => (int.Parse(m.Groups[1].ValueSpan), m.Groups[2].Success))];
        words = Hole.Replace(english, "\0").Split('\0');
        places = holes.Length == 0 ? 0 : holes.Max(h => h.Place) + 1;
        Length = words.Sum(w => w.Length);
    }

    /// How much of it is its own.
    public int Length { get; }

    public int Numbers => holes.Count(static hole => hole.IsNumber);

    public bool HasWords => holes.Length > 0 && words.Any(w => w.Any(char.IsLetter));

    /// What fills the holes of a text that was made from this one, by their numbers; null for any other text.
    public string[]? Read(string text)
    {
        if (text.Length <= Length || !text.AsSpan().StartsWith(words[0]) || !text.AsSpan().EndsWith(words[^1]))
            return null;
        var filled = new string[places];
        Array.Fill(filled, "");
        var at = words[0].Length;
        for (var i = 0; i < holes.Length; i++)
        {
            var next = words[i + 1];
            var end = holes[i].IsNumber ? EndOfNumber(text, at, next) : EndOfWords(text, at, next, i == holes.Length - 1);
            if (end <= at)
                return null;
            filled[holes[i].Place] = text[at..end];
            at = end + next.Length;
        }
        return at == text.Length ? filled : null;
    }

    /// Null if the translation is no format.
    public string? Fill(string[] filled)
    {
        try
        {
            return string.Format(translation, filled);
        }
        catch (FormatException)
        {
            return null;
        }
    }

    /// Numbers have spaces between their thousands: the longest one that the next words follow.
    static int EndOfNumber(string text, int at, string next)
    {
        var end = at;
        while (end < text.Length && (char.IsAsciiDigit(text[end]) || text[end] is ' ' or '.' or '-'))
            end++;
        while (end > at && !(char.IsAsciiDigit(text[end - 1]) && text.AsSpan(end).StartsWith(next)))
            end--;
        return end;
    }

    /// What a player wrote is marked: nothing ends within the marks.
    static int EndOfWords(string text, int at, string next, bool isLast)
    {
        if (isLast)
            return text.Length - next.Length;
        for (var end = at + 1; end < text.Length; end++)
        {
            end = text.IndexOf(next, end, StringComparison.Ordinal);
            if (end < 0)
                break;
            var words = text.AsSpan(at, end - at);
            if (words.LastIndexOf(AsIs.Begin) <= words.LastIndexOf(AsIs.End))
                return end;
        }
        return -1;
    }
}
