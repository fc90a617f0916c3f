using System.Text.RegularExpressions;
using Harrowdeep.Catalogs;
using Harrowdeep.Events.Jolly;

namespace Harrowdeep.Tools;

/// Every text in the sources that looks as if players read it: what the code says, and what data and catalogs call and describe.
static partial class ProgramTexts
{
    /// What is looked up must be in the language's table letter by letter; the rest is put on labels, which find more.
    public readonly record struct Said(string Text, bool IsLookedUp);

    static readonly string[] otherFolders = ["Tools", "obj", "bin", "node_modules"];

    public static IEnumerable<(string File, Said Said)> All()
    {
        var root = Root();
        var takers = new TextTakers();
        foreach (var folder in (string[])["Engine", "Game"])
        foreach (var file in Files(root, folder, "*.cs"))
            takers.Learn(file, WithoutTexts(Joined(File.ReadAllText(file))));
        return Read(root, "Game", "*.cs", (file, code) => InCode(file, code, takers))
            .Concat(
                Read(root, "Content/Data", "*.json", static (file, json) =>
                    file.EndsWith("jolly_roger_days.json", StringComparison.Ordinal)
                        ? Json.Read<JollyCalendar.DayFile>(json)!.days.Select(static day => new Said(day.Title, IsLookedUp: true))
                        : InData(json, file.EndsWith("events.json", StringComparison.Ordinal) ? Announced : Described)
                )
            )
            .Concat(Read(root, "Content/Maps", "*.json", static (_, json) => InData(json, MapTitle)))
            .Concat(Titles());
    }

    /// What the catalogs' rows are called. In the sources nothing tells such a title from a name that only the program reads.
    static IEnumerable<(string, Said)> Titles()
    {
        // csharpier-ignore
        (string File, IEnumerable<string> Titles)[] catalogs =
        [
            ("NpcCatalog.Kinds.cs",       NpcCatalog.All.Select(static kind => kind.name)),
            ("LoadoutCatalog.cs",         LoadoutCatalog.All.Select(static item => item.Name)),
            ("EconomyCatalog.cs",         EconomyCatalog.Sails.Select(static sail => sail.Name)),
            ("EconomyCatalog.cs",         [EconomyCatalog.GoldDeck.Name, EconomyCatalog.EliteDeck.Name]),
            ("EconomyCatalog.Cannons.cs", EconomyCatalog.Cannons.Select(static cannon => cannon.Name)),
            ("DesignCatalog.cs",          DesignCatalog.All.Select(static design => design.Name)),
        ];
        return from catalog in catalogs
            from title in catalog.Titles
            let isNumbered = title.Any(char.IsDigit) // "Elite 7" is found by "Elite {0}"
            select (Path.Combine("Game", "Catalogs", catalog.File), new Said(title, IsLookedUp: !isNumbered));
    }

    /// Texts that begin with a capital or have several words, outside of what goes to logs, command lines and other code.
    internal static IEnumerable<Said> InCode(string file, string code, TextTakers takers)
    {
        List<Said> texts = [],
            statement = [];
        if (code.Contains("Console.") || code.Contains("[ForOperators]"))
            return texts; // speak to operators
        code = Joined(code);
        var bare = WithoutTexts(code);
        var (begin, lastEnd) = (0, -1);
        foreach (Match token in Token.Matches(code))
        {
            if (token.Groups["end"].Success)
            {
                if (!ForMachines.IsMatch(code.AsSpan(begin, token.Index - begin)))
                    texts.AddRange(statement.Where(IsForPlayers));
                statement.Clear();
                begin = token.Index + 1;
            }
            else if (
                token.Groups["text"] is { Success: true } text
                && !Name.IsMatch(code.AsSpan(begin, token.Index - begin))
                && !takers.IsForMachines(file, bare, token.Index, text.Value)
                && !(text.Value.IndexOf(' ') < 0 && Constant.IsMatch(code.AsSpan(begin, token.Index - begin)))
            )
            {
                texts.AddRange(InHoles(file, text.Value, takers));
                // "One " + "text" is one text; what is added without quotes is filled in.
                var goesOn = lastEnd >= begin && statement.Count > 0 && code.AsSpan(lastEnd, token.Index - lastEnd).Trim() is "+";
                var before = !goesOn && Continues.IsMatch(code.AsSpan(begin, token.Index - begin)) ? "{it}" : "";
                lastEnd = token.Index + token.Length;
                var said = before + Unescaped(text.Value) + (IsContinued.IsMatch(code, lastEnd) ? "{it}" : "");
                if (goesOn)
                    statement[^1] = statement[^1] with { Text = statement[^1].Text + said };
                else
                    statement.Add(new(said, takers.IsLookedUp(file, bare, token.Index, text.Value)));
            }
        }
        return texts;
    }

    /// $"{L10n.T("Damage")}  {damage}" has a text in its hole.
    static IEnumerable<Said> InHoles(string file, string text, TextTakers takers) =>
        Hole.Matches(text)
            .Where(static hole => hole.Value.Contains('"'))
            .SelectMany(hole => InCode(file, hole.Value, takers))
            .Where(static said => said.IsLookedUp);

    static IEnumerable<Said> InData(string json, Regex field) =>
        field.Matches(json).Select(static m => new Said(Unescaped(m.Groups[1].Value), IsLookedUp: true));

    static bool IsForPlayers(Said said) =>
        !Identifier.IsMatch(said.Text) && (said.IsLookedUp ? HasWords(said.Text) : Prose.IsMatch(said.Text));

    /// Or at least a unit behind a number.
    internal static bool HasWords(string text) => WordOrUnit.IsMatch(Hole.Replace(Tag.Replace(text, ""), "7"));

    static string Unescaped(string text)
    {
        try
        {
            return Regex.Unescape(text);
        }
        catch (ArgumentException)
        {
            return text;
        }
    }

    /// The same code with each statement on one line: where a call or a sum is broken says nothing about its texts.
    static string Joined(string code) => Token.Replace(code, token => !token.Groups["break"].Success ? token.Value
            : code.AsSpan(0, token.Index) is [.., '(' or '['] || code.AsSpan(token.Index + token.Length) is [')' or ']' or '.', ..] ? ""
            : " ");

    /// The same code with spaces for its texts and comments.
    internal static string WithoutTexts(string code) =>
        Token.Replace(code, static token => token.Groups["end"].Success ? token.Value : new string(' ', token.Length));

    static IEnumerable<(string, Said)> Read(string root, string folder, string pattern, Func<string, string, IEnumerable<Said>> texts) =>
        from file in Files(root, folder, pattern)
        from text in texts(file, File.ReadAllText(file))
        select (Path.GetRelativePath(root, file), text);

    static IEnumerable<string> Files(string root, string folder, string pattern) =>
        from file in Directory.GetFiles(Path.Combine(root, folder), pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)
        where !Path.GetRelativePath(root, file).Split(Path.DirectorySeparatorChar).Intersect(otherFolders).Any()
        select file;

    static string Root()
    {
        for (var at = AppContext.BaseDirectory; at != null; at = Path.GetDirectoryName(at))
            if (File.Exists(Path.Combine(at, "Harrowdeep.slnx")))
                return at;
        throw new DirectoryNotFoundException("The texts are read from the sources: start the program inside the repository");
    }

    // Comments and letters are tokens too, so that what is in them is not taken for a text.
    [GeneratedRegex(
        """
            (?<break>(?:[ ]*(?://[^\n]*)?\n)+[ ]*)
            |//[^\n]*|/\*.*?\*/|'(?:\\.|[^'\\])+'
            |\$?"{3,}(?<text>.*?)"{3,}
            |@\$?"(?:""|[^"])*"
            |\$"(?<text>(?:\\.|\{\{|\{(?:[^{}"]|"(?:\\.|[^"\\])*"|\{[^{}]*\})*\}|[^"\\{])*)"
            |"(?<text>(?:\\.|[^"\\])*)"
            |(?<end>[;{}])
            """,
        RegexOptions.Singleline | RegexOptions.IgnorePatternWhitespace
    )]
    private static partial Regex Token { get; }

    [GeneratedRegex(
        @"\b(?:Log|Guard|StateFile|CommandLine|Environment|Regex|GeneratedRegex|Shader|Preferences|Strike)\b|Exception|\bHasArg\b|\bscript\b|\bDeveloperOnly\b|\.(?:Info|Warning|Error|Security)\("
    )]
    private static partial Regex ForMachines { get; }

    /// Behind these stand names of objects and files, which nobody sees.
    [GeneratedRegex(
        @"(?:SceneObject|\bMake|Find|Below|Sprite|Load\w*<[^>]+>|Get|Is|Has|StartsWith|Contains|Split|Replace|Combine|Place|Material)\($"
            + @"|UiKit\.(?:Picture|Button|Sign|List)\([\w.]+, $|[=!]= $|\bis $|\bor $|\bcase $|Name =>? [^""]*$"
    )]
    private static partial Regex Name { get; }

    /// A constant of one word is a name.
    [GeneratedRegex(@"\bconst string .*= $")]
    private static partial Regex Constant { get; }

    [GeneratedRegex(@"[\w)] \+ $")]
    private static partial Regex Continues { get; }

    [GeneratedRegex("""\G(?: : \$?"[^"]*")?\)* \+ [\w(]""")]
    private static partial Regex IsContinued { get; }

    [GeneratedRegex(@"\{(?:[^{}]|\{[^{}]*\})*\}")]
    private static partial Regex Hole { get; }

    [GeneratedRegex("<[^<>]{1,40}>")]
    private static partial Regex Tag { get; }

    [GeneratedRegex(@"[A-Za-z]{2}|\d ?[A-Za-z]\b")]
    private static partial Regex WordOrUnit { get; }

    [GeneratedRegex("^[^a-z]*[A-Z].*[A-Za-z]{2}|[A-Za-z]{2}.* [A-Za-z]", RegexOptions.Singleline)]
    private static partial Regex Prose { get; }

    [GeneratedRegex(
        @"_(?![^{]*\})|^\w+/|^[yMdHms\W]+0*'?$|^\w+\.\w+|^[A-Za-z]?[a-z]+[A-Z]\w*$|^\S*[A-Z]{2}-\S*$|^-+[A-Za-z]|^\W*$|\|\||\$\w|^[A-Z]+\d+$"
    )]
    private static partial Regex Identifier { get; }

    [GeneratedRegex(@"""(?:name|description|title)"":\s*""((?:\\.|[^""\\])*)""")]
    private static partial Regex Described { get; }

    /// What events are described for is the operators' eyes.
    [GeneratedRegex(@"""(?:name|announce\w+)"":\s*""((?:\\.|[^""\\])*)""")]
    private static partial Regex Announced { get; }

    [GeneratedRegex(@"""(?:displayName|subtitle)"":\s*""((?:\\.|[^""\\])*)""")]
    private static partial Regex MapTitle { get; }
}
