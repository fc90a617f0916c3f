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
        if (!CommandLine.Has(Option)) return false;
        var missing = 0;
        foreach (var file in ProgramTexts.All().GroupBy(t => t.File, t => t.Text))
        {
            var lacking = file.Where(Lacks).Distinct().ToList();
            missing += lacking.Count;
            if (lacking.Count > 0) Console.WriteLine(file.Key);
            foreach (var text in lacking) Console.WriteLine("    " + text.ReplaceLineEndings("\\n"));
        }
        Console.WriteLine($"{L10n.Current.Native}: {missing} texts are missing");
        App.Quit(missing > 0 ? 1 : 0);
        return true;
    }

    /// Something that is filled in stands as a number here, or as the s of a plural.
    internal static bool Lacks(string text) => !IsKnown(Filled.Replace(Plural.Replace(text, "s"), "7"));

    static bool IsKnown(string text)
    {
        text = text.Trim();
        if (L10n.Knows(text)) return true;
        var parts = Breaks.Split(text);
        return parts.Length > 1 ? parts.All(IsKnown) : Words.Matches(text).All(static w => w.Length < 4 || L10n.Knows(w.Value));
    }

    [GeneratedRegex(@"(?<=[a-z])\{[^{}]*\}(?=\W|$)")]
    private static partial Regex Plural { get; }

    [GeneratedRegex(@"\{[^{}]*\}")]
    private static partial Regex Filled { get; }

    [GeneratedRegex(@"(?<=[.!?]) +|\s*\n\s*| +[·|] +|<[^<>]{1,40}>")]
    private static partial Regex Breaks { get; }

    [GeneratedRegex("[A-Za-z][A-Za-z'’]*(?: [A-Za-z][A-Za-z'’]*)*")]
    private static partial Regex Words { get; }
}
