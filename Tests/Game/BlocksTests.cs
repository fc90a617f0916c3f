/*
 * Reads the game's source files as text and fails if one names a type from a later block. BlockOf
 * places a file by its folder, Source finds the namespace and types by regular expressions, and
 * LaterThan looks up each name a file uses among the known types. The order of the blocks table is
 * the rule itself: an index may only refer to its own or lower ones.
 */
using System.Text.RegularExpressions;
using Harrowdeep.Tests.Sea;
using Harrowdeep.Tools;

namespace Harrowdeep.Tests.Game;

/// The game stands in six blocks, each using only those before it. The README of `Game/` tells what they are.
public sealed partial class BlocksTests
{
    /// Of two folders that hold a file the deeper one counts; "" are the files outside of any.
    // csharpier-ignore
    static readonly (string Block, string[] Folders)[] blocks =
    [
        ("ground",   ["", "Audio", "UI/Settings", "UI/Language", "UI/Look"]),
        ("catalogs", ["Catalogs", "Net/Profiles/Records"]),
        ("office",   ["Net/Profiles"]),
        ("sea",      ["World", "Ships", "Combat", "Npc", "Captains", "Chat", "Events", "Operations", "Balance", "CameraFx", "Net"]),
        ("screen",   ["UI", "UI/Settings/Cloud", "UI/Settings/Window", "Updates"]),
        ("tools",    ["Tools", "Boot"]),
    ];

    sealed record Source(string File, int Block, string Code)
    {
        public string Home { get; } = NamespaceOf.Match(Code).Groups[1].Value;

        /// Types that other files can name.
        public IEnumerable<string> Types => TypeIn.Matches(Code).Select(static type => type.Groups[1].Value);
    }

    /// <summary>
    /// One type by namespace and name, with the lowest block in which it is declared.
    /// </summary>
    sealed record Known(string Home, string Name, int Block);

    [Fact]
    public void Each_block_uses_only_those_before_it()
    {
        var game = Path.Combine(SeaProcess.Repository, "Game");
        var sources = Directory
            .GetFiles(game, "*.cs", SearchOption.AllDirectories)
            .Select(file => (Name: Path.GetRelativePath(game, file).Replace('\\', '/'), Path: file))
            .Where(static file => !file.Name.StartsWith("obj/") && !file.Name.StartsWith("bin/"))
            .Select(static file => new Source(file.Name, BlockOf(file.Name), File.ReadAllText(file.Path)))
            .ToArray();
        // A partial type can be spread over several blocks. It counts for the earliest, so files
        // there may use it.
        var types = sources
            .SelectMany(static source => source.Types.Select(type => new Known(source.Home, type, source.Block)))
            .GroupBy(static type => (type.Home, type.Name))
            .Select(static parts => parts.MinBy(static type => type.Block)!)
            .ToLookup(static type => type.Name);
        var wrong = sources
            .Select(source => (source.File, Uses: LaterThan(source, types)))
            .Where(static source => source.Uses.Length > 0)
            .Select(static source => $"{source.File} uses {string.Join(", ", source.Uses)}");
        Assert.True(!wrong.Any(), $"These look at a later block:\n{string.Join('\n', wrong.Order())}");
    }

    static int BlockOf(string file)
    {
        var folder = Path.GetDirectoryName(file)!.Replace('\\', '/');
        // Starting at -1 lets the entry of length 0 match files outside of any folder.
        var (found, deepest) = (-1, -1);
        for (var i = 0; i < blocks.Length; i++)
            foreach (var known in blocks[i].Folders)
                if (known.Length > deepest && (folder == known || known.Length > 0 && folder.StartsWith(known + "/")))
                    (found, deepest) = (i, known.Length);
        Assert.True(found >= 0, $"{file} stands in no block");
        return found;
    }

    /// The types of later blocks that a file names, on their own or by a path.
    static string[] LaterThan(Source source, ILookup<string, Known> types)
    {
        var opened = OpenedIn.Matches(source.Code).Select(static line => line.Groups[1].Value).Append(source.Home).ToArray();
        // Each part of a dotted name may be the type, with the parts before it as its path. The
        // name is also tried with "Attribute" added, since C# lets that ending be left out in
        // brackets.
        var found =
            from name in NameIn.Matches(ProgramTexts.WithoutTexts(source.Code)).Select(static name => name.Value).Distinct()
            let path = name.Split('.')
            from i in Enumerable.Range(0, path.Length)
            from type in types[path[i]].Concat(types[path[i] + "Attribute"])
            where type.Block > source.Block && IsMeant(type, path[..i])
            select type.Name;
        return [.. found.Distinct().Order()];

        // A bare name counts only if its namespace is opened, is the file's own or encloses it.
        // After a path, the namespace must end with that path: for Ships.Hull the type's home has
        // to end in ".Ships", so a member of some variable ship doesn't count.
        bool IsMeant(Known type, string[] path) =>
            path.Length == 0
                ? opened.Contains(type.Home) || source.Home.StartsWith(type.Home + ".")
                : ("." + type.Home).EndsWith("." + string.Join('.', path));
    }

    [GeneratedRegex(@"^namespace ([\w.]+);", RegexOptions.Multiline)]
    private static partial Regex NamespaceOf { get; }

    [GeneratedRegex(@"^using ([\w.]+);", RegexOptions.Multiline)]
    private static partial Regex OpenedIn { get; }

    /// <summary>
    /// Only declarations at the start of a line match, which leaves out nested types.
    /// </summary>
    [GeneratedRegex(@"^(?:[a-z]+ )*(?:class|struct|record|enum|interface|delegate \w+) (\w+)", RegexOptions.Multiline)]
    private static partial Regex TypeIn { get; }

    /// <summary>
    /// The lookbehind stops a match from starting inside a word or right after a dot.
    /// </summary>
    [GeneratedRegex(@"(?<![\w.])[A-Za-z_]\w*(?:\.[A-Za-z_]\w*)*")]
    private static partial Regex NameIn { get; }
}
