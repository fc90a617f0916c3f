using System.Text.RegularExpressions;
using Harrowdeep.Net;
using Harrowdeep.UI;

namespace Harrowdeep.Chat;

/// Masks what nobody wants to read at sea.
public sealed partial class ChatService
{
    /// Each masks all words that begin with it, in every language: a short one would hit harmless words, such as Turkish "cunta",
    /// Spanish "retardo" or English "putative". One of only a, e, i, o and s would mask numbers.
    /// "_" is a blank.
    // csharpier-ignore
    internal static readonly string[] BadWords =
    [
        "fuck", "motherfuck", "shit", "bullshit", "bitch", "asshole", "whore", "nigger", "faggot",
        "caralho", "foda", "fodido", "punheta", "cuzão", "filho_da_puta",
        "gilipollas", "hijo_de_puta", "hijoputa", "maricon", "maricón",
        "orospu", "siktir", "yarrak", "pezevenk", "amına_koy",
        "μαλάκα", "πουτάνα", "γαμήσ", "πούστη", "πουστη",
    ];

    static Regex? filter;

    public static string Filter(string text) => (filter ??= BuildFilter()).Replace(text, static found => new string('*', found.Length));

    static Regex BuildFilter()
    {
        // Greek is also written without accents, in capitals always.
        var words = string.Join('|', BadWords.Concat(ExtraWords()).SelectMany(Spellings).Select(Pattern).Distinct());
        return new Regex($@"(?<![\p{{L}}])({words})\w*", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant | RegexOptions.Compiled);
    }

    static string[] Spellings(string word) => [word, LanguageCase.Upper(word, "el")];

    /// The operator's own, one a line.
    static IEnumerable<string> ExtraWords()
    {
        try
        {
            return
            [
                .. HeldFile
                    .Wait(static () => File.ReadAllLines(ServerConfig.PathOf("chat_filter.local.txt")))
                    .Select(static line => line.Trim())
                    .Where(static word => word.Length > 0),
            ];
        }
        catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException)
        {
            return [];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Chat filter: the operator's own words can't be read ({e.Message}), so nobody masks them");
            return [];
        }
    }

    /// Also finds a word whose letters were replaced by signs that look like them.
    static string Pattern(string word) =>
        Regex
            .Escape(word.ToLowerInvariant().Replace('_', ' '))
            .Replace("a", "[a4@]")
            .Replace("e", "[e3]")
            .Replace("i", "[iİ1!]")
            .Replace("ı", "[ıi]")
            .Replace("o", "[o0]")
            .Replace("s", "[s5$]")
            .Replace("σ", "[σς]");
}
