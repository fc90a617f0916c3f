using System.Text.RegularExpressions;

namespace Harrowdeep.Tools;

/// Every text in the sources that looks as if players read it: what the code says, and the names and descriptions in the data.
static partial class ProgramTexts
{
    static readonly string[] otherFolders = ["Tools", "obj", "bin", "node_modules"];

    public static IEnumerable<(string File, string Text)> All()
    {
        var root = Root();
        return Read(root, "Game", "*.cs", InCode)
            .Concat(Read(root, "Content/Data", "*.json", static json => InData(json, Described)))
            .Concat(Read(root, "Content/Maps", "*.json", static json => InData(json, MapTitle)));
    }

    /// Texts that begin with a capital or have several words, outside of what goes to logs, command lines and other code.
    internal static IEnumerable<string> InCode(string code)
    {
        List<string> texts = [], statement = [];
        if (code.Contains("Console.")) return texts;    // speaks to operators
        var (begin, lastEnd) = (0, -1);
        foreach (Match token in Token.Matches(code))
        {
            if (token.Groups["end"].Success)
            {
                if (!ForMachines.IsMatch(code.AsSpan(begin, token.Index - begin))) texts.AddRange(statement.Where(IsForPlayers));
                statement.Clear();
                begin = token.Index + 1;
            }
            else if (token.Groups["text"] is { Success: true } text && !Name.IsMatch(code.AsSpan(begin, token.Index - begin)))
            {
                // "One " + "text" is one text.
                var goesOn = lastEnd >= begin && statement.Count > 0 && code.AsSpan(lastEnd, token.Index - lastEnd).Trim() is "+";
                if (goesOn) statement[^1] += Unescaped(text.Value);
                else statement.Add(Unescaped(text.Value));
                lastEnd = token.Index + token.Length;
            }
        }
        return texts;
    }

    static IEnumerable<string> InData(string json, Regex field) => field.Matches(json).Select(static m => Unescaped(m.Groups[1].Value));

    static bool IsForPlayers(string text) => Prose.IsMatch(text) && !Identifier.IsMatch(text);

    static string Unescaped(string text)
    {
        try { return Regex.Unescape(text); }
        catch (ArgumentException) { return text; }
    }

    static IEnumerable<(string, string)> Read(string root, string folder, string pattern, Func<string, IEnumerable<string>> texts) =>
        from file in Directory.GetFiles(Path.Combine(root, folder), pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)
        let name = Path.GetRelativePath(root, file)
        where !name.Split(Path.DirectorySeparatorChar).Intersect(otherFolders).Any()
        from text in texts(File.ReadAllText(file))
        select (name, text);

    static string Root()
    {
        for (var at = AppContext.BaseDirectory; at != null; at = Path.GetDirectoryName(at))
            if (File.Exists(Path.Combine(at, "Harrowdeep.slnx"))) return at;
        throw new DirectoryNotFoundException("The texts are read from the sources: start the program inside the repository");
    }

    // Comments and letters are tokens too, so that what is in them is not taken for a text.
    [GeneratedRegex("""
        //[^\n]*|/\*.*?\*/|'(?:\\.|[^'\\])+'
        |\$?"{3,}(?<text>.*?)"{3,}
        |@\$?"(?:""|[^"])*"
        |\$"(?<text>(?:\\.|\{\{|\{(?:[^{}"]|"(?:\\.|[^"\\])*")*\}|[^"\\{])*)"
        |"(?<text>(?:\\.|[^"\\])*)"
        |(?<end>[;{}])
        """, RegexOptions.Singleline | RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Token { get; }

    [GeneratedRegex(@"\b(?:Log|Guard|CommandLine|Environment|Regex|GeneratedRegex|Shader|Preferences|Strike)\b|Exception|\bHasArg\b")]
    private static partial Regex ForMachines { get; }

    /// Behind these stand names of objects and files, which nobody sees.
    [GeneratedRegex(@"(?:SceneObject|\bMake|Find|Below|Sprite|Load\w*<[^>]+>|Get|Is|Has|StartsWith|Contains|Split|Place|Material)\($"
        + @"|UiKit\.(?:Picture|Button|Sign|List)\([\w.]+, $|[=!]= $|const string .*= $")]
    private static partial Regex Name { get; }

    [GeneratedRegex("^[^a-z]*[A-Z].*[A-Za-z]{2}|[A-Za-z]{2}.* [A-Za-z]", RegexOptions.Singleline)]
    private static partial Regex Prose { get; }

    [GeneratedRegex(@"_|^\w+/|^[yMdHms\W]+0*'?$|^\w+\.\w+|^[A-Za-z]?[a-z]+[A-Z]\w*$|^\S*[A-Z]{2}-\S*$|^---|^\W*$")]
    private static partial Regex Identifier { get; }

    [GeneratedRegex(@"""(?:name|description|title)"":\s*""((?:\\.|[^""\\])*)""")]
    private static partial Regex Described { get; }

    [GeneratedRegex(@"""(?:displayName|subtitle)"":\s*""((?:\\.|[^""\\])*)""")]
    private static partial Regex MapTitle { get; }
}
