using System.Text.RegularExpressions;
using Harrowdeep.UI;

namespace Harrowdeep.Tools;

/// For the team: `--missing-texts --lang el` lists, file by file, what players would still read in English.
public static partial class MissingTexts
{
    const string Option = "--missing-texts";

    /// Prints the list and ends the program when the command line asks for it.
    public static bool RunIfAsked()
    {
        if (!CommandLine.Has(Option))
            return false;
        var missing = 0;
        foreach (var file in All().GroupBy(static t => t.File, static t => t.Text))
        {
            Console.WriteLine(file.Key);
            foreach (var text in file)
                Console.WriteLine("    " + text.ReplaceLineEndings("\\n"));
            missing += file.Count();
        }
        Console.WriteLine($"{L10n.Current.Native}: {missing} texts are missing");
        App.Quit(missing > 0 ? 1 : 0);
        return true;
    }

    /// What the player's language lacks, with the file in which it stands.
    internal static IEnumerable<(string File, string Text)> All() =>
        ProgramTexts.All().Where(static t => Lacks(t.Said)).Select(static t => (t.File, t.Said.Text)).Distinct();

    internal static bool Lacks(ProgramTexts.Said said) =>
        said.IsLookedUp && !Named.IsMatch(said.Text) ? !IsThere(said.Text) : Lacks(said.Text);

    /// Letter by letter, whole or by its lines and sentences: the label on which it is put finds those.
    static bool IsThere(string text) =>
        L10n.Has(text)
        || Breaks.Split(text) is { Length: > 1 } parts
            && parts.All(static part => !ProgramTexts.HasWords(part) || IsPartThere(part.Trim()));

    static bool IsPartThere(string part) => L10n.Has(part) || PieceTranslator.Known(Filled.Replace(part, "7")) != null;

    static bool Lacks(string text) =>
        PieceTranslator.Known(text.Trim()) == null
        && Ways(text).Any(static way => !IsKnownFilled(way) && !IsKnownFilled(More.Replace(way, "")));

    /// What has no number's format may be a number or a name; what only goes on, as in "5 gold{more}", may be nothing.
    static bool IsKnownFilled(string way) => IsKnown(Filled.Replace(way, "7")) || IsKnown(Filled.Replace(Number.Replace(way, "7"), "№"));

    /// A text that says one thing or another has a way for each.
    static IEnumerable<string> Ways(string text)
    {
        var choice = Choice.Match(text);
        if (!choice.Success)
            return [text];
        return from said in (string[])["one", "other"]
            from way in Ways(text[..choice.Index] + choice.Groups[said] + text[(choice.Index + choice.Length)..])
            select way;
    }

    static bool IsKnown(string text)
    {
        text = text.Trim(' ', '\n', '·', '|');
        if (PieceTranslator.Known(text) != null)
            return true;
        // Whole lines and sentences are looked up one by one; single words never make one.
        var parts = Breaks.Split(text);
        return parts.Length > 1 ? parts.All(IsKnown) : !Word.IsMatch(text);
    }

    [GeneratedRegex("""\{\([^{}"]*\? \$?"(?<one>[^"]*)" : \$?"(?<other>[^"]*)"\)\}""")]
    private static partial Regex Choice { get; }

    [GeneratedRegex(@"\{[^{}]*:[N0][^{}]*\}")]
    private static partial Regex Number { get; }

    [GeneratedRegex(@"(?<=[a-z])\{[^{}]*\}(?=\W|$)")]
    private static partial Regex More { get; }

    [GeneratedRegex(@"\{(?:[^{}]|\{[^{}]*\})*\}")]
    private static partial Regex Filled { get; }

    [GeneratedRegex(@"(?<=[.!?]) +|\s*\n\s*| +[·|] +|<[^<>]{1,40}>")]
    private static partial Regex Breaks { get; }

    /// Filled in by the code around it, not by the call.
    [GeneratedRegex(@"\{\D")]
    private static partial Regex Named { get; }

    [GeneratedRegex(@"[A-Za-z]{4}|\b(?!ms\b)[a-z]{2}")]
    private static partial Regex Word { get; }
}
