using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Harrowdeep.UI;

/// The player's language. The English text in the code is the key; what has no translation shows in English.
public static partial class L10n
{
    public sealed record Lang(string Code, string Native)
    {
        public string Flag => "flag_" + Code;
    }

    /// A language's texts as they lie in its resource.
    public sealed class Table
    {
        public List<Entry> entries = [];
    }

    public sealed class Entry
    {
        public string k = "",
            v = "";
    }

    const string PrefKey = "qvdr_lang";

    public static readonly Lang[] Languages =
    [
        new("en", "English"),
        new("pt", "Português"),
        new("es", "Español"),
        new("tr", "Türkçe"),
        new("el", "Ελληνικά"),
    ];

    static string? code;
    static Dictionary<string, string>? table,
        lower,
        plain;
    static Phrases? phrases;

    public static event Action? Changed;

    public static string Code => code ??= Choose();
    public static Lang Current => Find(Code) ?? Languages[0];

    /// The player's choice, also for the next start.
    public static void Set(string to)
    {
        if (to == Code || Find(to) == null)
            return;
        Preferences.Set(PrefKey, to);
        Preferences.Flush();
        Speak(to);
    }

    /// For this run only: scenarios that play by themselves leave the player his language.
    internal static void Speak(string to)
    {
        if (to == Code || Find(to) == null)
            return;
        code = to;
        table = null;
        lower = null;
        plain = null;
        phrases = null;
        Guard.Raise(Changed);
    }

    public static string T(string english) => Lookup(english) ?? english;

    /// The translation of a text with holes, however these write their numbers.
    public static string Format(string english)
    {
        if (Lookup(english) is { } exact)
            return exact;
        if (WithPlainHoles(english) is not { } found)
            return english;
        var holes = Hole.Matches(english);
        return Hole.Replace(found, at => holes.FirstOrDefault(own => own.Groups[1].Value == at.Groups[1].Value)?.Value ?? at.Value);
    }

    static string? WithPlainHoles(string english)
    {
        if (Code == "en" || !english.Contains('{'))
            return null;
        if (plain == null)
        {
            plain = [];
            foreach (var (key, value) in Texts)
                if (value.Length > 0 && key.Contains('{'))
                    plain.TryAdd(Hole.Replace(key, "{$1}"), value);
        }
        return plain.GetValueOrDefault(Hole.Replace(english, "{$1}"));
    }

    [GeneratedRegex(@"\{(\d+)[^{}]*\}")]
    private static partial Regex Hole { get; }

    /// Translates the format, then fills it in.
    public static string F(string englishFormat, params object?[] arguments)
    {
        try
        {
            return string.Format(Format(englishFormat), arguments);
        }
        catch (FormatException)
        {
            return string.Format(englishFormat, arguments);
        }
    }

    /// Like T, with a second chance for another case; capitals come back as capitals.
    public static string TAnyCase(string english) => InAnyCase(english) ?? english;

    /// Null for a text that the language lacks.
    internal static string? InAnyCase(string english)
    {
        if (Lookup(english) is { } exact)
            return exact;
        if (english.Length == 0 || Code == "en")
            return null;
        lower ??= LowerTable();
        if (!lower.TryGetValue(english.ToLowerInvariant(), out var found))
            return null;
        if (english == english.ToUpperInvariant() && english != english.ToLowerInvariant())
            return LanguageCase.Upper(found, Code);
        return char.IsUpper(english[0]) && char.IsLower(found[0]) ? LanguageCase.Upper(found[..1], Code) + found[1..] : found;
    }

    /// All texts of the language; another object after a change of language.
    internal static Dictionary<string, string> Texts => table ??= Load();

    /// The translation of a text that is filled in already, or null.
    internal static Translated? Filled(string text, Func<string, Translated?> translate) =>
        Code == "en" ? null : (phrases ??= new Phrases(Texts)).Translate(text, translate);

    /// Whether `T` or `F` finds it, be the translation the same word or not.
    internal static bool Has(string english) => (Lookup(english) ?? WithPlainHoles(english)) != null;

    static string? Lookup(string english)
    {
        if (string.IsNullOrEmpty(english) || Code == "en")
            return null;
        return Texts.TryGetValue(english, out var found) && found.Length > 0 ? found : null;
    }

    static string Choose()
    {
        var wanted = CommandLine.Get("--lang");
        if (string.IsNullOrEmpty(wanted))
            wanted = Preferences.GetString(PrefKey);
        if (string.IsNullOrEmpty(wanted))
            wanted = DeviceLanguage();
        return Find(wanted)?.Code ?? "en";
    }

    /// The two letters at the front of LANG and its kin: the culture says nothing, it is always the invariant one.
    /// Where nothing of that is set, as on Windows, the first of the user's languages that the game speaks.
    static string DeviceLanguage()
    {
        foreach (var name in (string[])["LC_ALL", "LC_MESSAGES", "LANG"])
            if (Environment.GetEnvironmentVariable(name) is { Length: >= 2 } value)
                return value[..2];
        return App.Headless ? "en" : SystemLanguage();
    }

    /// A method of its own: a headless process must not even load what the window is made of.
    [MethodImpl(MethodImplOptions.NoInlining)]
    static string SystemLanguage() => Array.Find(Window.Languages, static name => Find(name) != null) ?? "en";

    static Lang? Find(string wanted) => Array.Find(Languages, l => l.Code == wanted);

    static Dictionary<string, string> Load()
    {
        var texts = new Dictionary<string, string>();
        if (!Json.TryRead<Table>(GameRes.Load<TextAsset>("L10n/" + Code)?.Text, out var read))
            return texts;
        foreach (var entry in read!.entries)
            if (entry.k.Length > 0)
                texts[entry.k] = entry.v;
        return texts;
    }

    static Dictionary<string, string> LowerTable()
    {
        var texts = new Dictionary<string, string>();
        foreach (var (english, translation) in Texts)
            if (translation.Length > 0)
                texts[english.ToLowerInvariant()] = translation;
        return texts;
    }

    /// Texts of a test's own.
    internal static void Use(Dictionary<string, string> texts)
    {
        table = texts;
        lower = null;
        plain = null;
        phrases = null;
    }

    /// As after a fresh start, for tests that change the arguments.
    internal static void Forget()
    {
        code = null;
        table = null;
        lower = null;
        plain = null;
        phrases = null;
    }
}
