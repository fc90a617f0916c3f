using System.Text.RegularExpressions;

namespace Harrowdeep.Tools;

/// Tells by the parameter that takes a text whether players read it: a `name`, `key` or `path` names things for the program, a `why` is for the log.
/// The `Name` of a record, with a capital, is the title of something in the game, and players do read it.
sealed partial class TextTakers
{
    // csharpier-ignore
    static readonly HashSet<string> forMachines =
    [
        "name", "named", "key", "Key", "id", "Id", "uid", "path", "Path", "file", "File", "folder", "option", "arguments", "category", "Begins", "part",
        "scene", "material", "Material", "effect", "Effect", "picture", "Picture", "sprite", "sound", "clip", "what", "why", "cause", "command", "Command",
    ];

    /// In a refusal or a returned text, what begins with a small letter is a short word between programs. `Refusals` has the players' words for it.
    const string Refusal = "refusal";

    /// Whether it makes an object or is called, and whether the last parameter takes all that is left.
    readonly record struct Declared(string Type, bool IsMaker, bool TakesAll, string[] Parameters)
    {
        public string? At(int argument) =>
            argument < Parameters.Length ? Parameters[argument]
            : TakesAll ? Parameters[^1]
            : null;
    }

    readonly Dictionary<string, List<Declared>> methods = new() { ["Combine"] = [new("Path", IsMaker: false, TakesAll: true, ["path"])] };

    /// What the code asks the language for by name: `Title` of `L10n.T(command.Title)`, and `ActionBarHud.seconds` of a parameter
    /// that is handed on.
    readonly HashSet<string> lookedUp = [];

    /// Sources as they are without their texts and comments. A file bears the name of its type.
    public void Learn(string file, string code)
    {
        foreach (Match asked in Asked.Matches(code))
            lookedUp.Add(asked.Groups[1].Value is var name && char.IsLower(name[0]) ? $"{TypeOf(file)}.{name}" : name);
        foreach (Match declaration in Declaration.Matches(code))
        {
            var parameters = Parts(declaration.Groups["parameters"].Value)
                .ConvertAll(static p => p.Contains("string") ? Parameter.Match(p).Groups[1].Value : "");
            var method = declaration.Groups["method"].Value;
            if (!methods.TryGetValue(method, out var known))
                methods[method] = known = [];
            var type = TypeOf(file);
            var takesAll = declaration.Groups["parameters"].Value.Contains("params ");
            known.Add(new(type, declaration.Groups["kind"].Success || method == type, takesAll, [.. parameters]));
        }
    }

    /// Whether the text at this place of the code is given to something that no player reads.
    public bool IsForMachines(string file, string code, int at, string text)
    {
        var taker = TakerOf(file, code, at);
        if (taker != null && forMachines.Contains(taker))
            return true;
        return taker is null or Refusal
            && FirstLetter.Match(text) is { Success: true } first
            && char.IsLower(first.Value[^1])
            && !IsOnScreen(file);
    }

    /// Whether the text at this place is looked up in the language's table as it stands there, capitals and all. Labels are not so strict.
    public bool IsLookedUp(string file, string code, int at, string text) =>
        TakerOf(file, code, at) is { } taker
        && (
            taker.StartsWith("english", StringComparison.Ordinal)
            || lookedUp.Contains($"{TypeOf(file)}.{taker}")
            || lookedUp.Contains(taker) && text.TrimStart() is [>= 'A' and <= 'Z', ..]
        );

    static bool IsOnScreen(string file) => file.Split('/', '\\').Contains("UI");

    /// The name of the parameter, or null for what is no argument.
    string? TakerOf(string file, string code, int at)
    {
        var (argument, depth) = (0, 0);
        for (var i = at - 1; i >= 0; i--)
        {
            switch (code[i])
            {
                case ')' or ']' or '}':
                    depth++;
                    break;
                case '[' when depth == 0:
                    argument = 0;
                    break; // one of several, in a list that is given as one
                case '(' when depth == 0 && Taker(file, code, i, argument) is { } taker:
                    return taker;
                case '(' when depth == 0:
                    argument = 0;
                    break; // only holds together
                case '{' or ';' when depth == 0:
                    return null;
                case '>' when depth == 0 && argument == 0 && code[i - 1] == '=':
                    return null; // what a function answers
                case '(' or '[' or '{':
                    depth--;
                    break;
                case ',' when depth == 0:
                    argument++;
                    break;
            }
        }
        return null;
    }

    string? Taker(string file, string code, int bracket, int argument)
    {
        var called = Called.Match(code, Math.Max(0, bracket - 100), Math.Min(100, bracket));
        if (!called.Success)
            return Column(code, bracket, argument);
        var (type, method) = (called.Groups["type"].Value, called.Groups["method"].Value);
        var isNew = method == "new" || called.Groups["new"].Success;
        if (method == "new")
            method = Created.Match(code, 0, bracket).Groups[1].Value; // new("..."): the nearest type that is named before
        var isAttribute = !methods.TryGetValue(method, out var known) && methods.TryGetValue(method + "Attribute", out known);
        if (known == null)
            return Unknown;
        var home = type.Length > 0 ? type : TypeOf(file);
        var possible = known.FindAll(d => (d.IsMaker == isNew || isAttribute) && d.At(argument) is { Length: > 0 });
        if (possible.Exists(d => d.Type == home))
            possible.RemoveAll(d => d.Type != home);
        var names = possible.ConvertAll(d => d.At(argument)!);
        return names.Find(name => !forMachines.Contains(name)) ?? names.FirstOrDefault();
    }

    /// A row of a table has its columns' names at the table's head.
    static string? Column(string code, int bracket, int argument)
    {
        var head = Table.Match(code, 0, bracket);
        if (!head.Success || code.AsSpan(head.Index, bracket - head.Index).Contains(';'))
            return null;
        var columns = Parts(head.Groups[1].Value);
        return argument < columns.Count ? Parameter.Match(columns[argument]).Groups[1].Value : null;
    }

    const string Unknown = "";

    static string TypeOf(string file) => Path.GetFileName(file).Split('.')[0];

    /// What stands between the commas, but for those within brackets.
    static List<string> Parts(string list)
    {
        var (parts, depth, begin) = (new List<string>(), 0, 0);
        for (var i = 0; i < list.Length; i++)
        {
            if (list[i] is '(' or '[' or '<')
                depth++;
            else if (list[i] is ')' or ']' or '>')
                depth--;
            else if (list[i] == ',' && depth == 0)
                (begin, _) = (i + 1, Add(begin, i));
        }
        Add(begin, list.Length);
        return parts;

        bool Add(int from, int to)
        {
            parts.Add(list[from..to].Trim());
            return true;
        }
    }

    // Only a declaration has parameters with their types; those without a text among them don't matter here.
    [GeneratedRegex(
        @"(?<kind>\b(?:record|class|struct) )?\b(?<method>\w+)(?:<[\w, ]+>)?\((?<parameters>(?:[^();{}]|\((?:[^();{}]|\([^();{}]*\))*\))*\bstring\??(?:\[\])? @?\w+(?:[^();{}]|\((?:[^();{}]|\([^();{}]*\))*\))*)\)"
    )]
    private static partial Regex Declaration { get; }

    [GeneratedRegex(
        @"^(?:\[[^\]]*\]\s*)?(?:(?:this|in|ref|out|params|scoped|readonly)\s+)*[\w.]+(?:<.*>)?[\[\]?,]*\s+@?(\w+)(?:\s*=.*)?$|^\(.*\)\??\s+(\w+)$",
        RegexOptions.Singleline
    )]
    private static partial Regex Parameter { get; }

    [GeneratedRegex(@"(?:\bL10n\.(?:T|F|Format)|\w\.Write)\((?:[\w.?!\[\]]+\.)?(\w+)[,)]")]
    private static partial Regex Asked { get; }

    [GeneratedRegex(@"(?<new>\bnew )?(?:\b(?<type>\w+)[?!]?\.)?\b(?<method>\w+)(?:<[^()<>]*>)?$")]
    private static partial Regex Called { get; }

    [GeneratedRegex(@"\b([A-Z]\w+)(?:\[\])?>?\??(?:\[\])?\s+\w+(?:\([^()]*\))?\s*=>?\s", RegexOptions.RightToLeft)]
    private static partial Regex Created { get; }

    [GeneratedRegex(@"\(([^();]*\bstring \w+[^();]*)\)\[\] \w+ =", RegexOptions.RightToLeft)]
    private static partial Regex Table { get; }

    /// Not in what is filled in.
    [GeneratedRegex(@"^(?:\{(?:[^{}]|\{[^{}]*\})*\}|[^A-Za-z{])*[A-Za-z]")]
    private static partial Regex FirstLetter { get; }
}
