using System.Text;

namespace Harrowdeep.UI;

/// Capitals as each language writes them: Turkish i keeps its dot, Greek capitals carry no accents.
static class LanguageCase
{
    const string GreekAccented = "άέήίόύώΐΰΆΈΉΊΌΎΏ";

    // csharpier-ignore
    const string GreekPlain    = "ΑΕΗΙΟΥΩΪΫΑΕΗΙΟΥΩ";

    public static string Upper(string text, string language)
    {
        if (language is not ("tr" or "el"))
            return text.ToUpperInvariant();
        var upper = new StringBuilder(text.Length);
        foreach (var letter in text)
            upper.Append(language == "tr" ? Turkish(letter) : Greek(letter));
        return upper.ToString();
    }

    /// Finds texts by a part of them: capitals and small letters are the same, so are the two Turkish i, and Greek letters with or
    /// without an accent.
    public static Func<string, bool> Search(string typed)
    {
        var part = Plain(typed);
        return text =>
            Ascii.IsValid(text)
                ? text.Contains(part, StringComparison.OrdinalIgnoreCase)
                : Plain(text).Contains(part, StringComparison.Ordinal);
    }

    static string Plain(string text) => Upper(text, "el").Replace('İ', 'I').Replace('ı', 'I');

    static char Turkish(char letter) =>
        letter switch
        {
            'i' => 'İ',
            'ı' => 'I',
            _ => char.ToUpperInvariant(letter),
        };

    static char Greek(char letter)
    {
        var at = GreekAccented.IndexOf(letter);
        return at >= 0 ? GreekPlain[at] : char.ToUpperInvariant(letter);
    }
}
