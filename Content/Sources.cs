using System.Text.RegularExpressions;

namespace Harrowdeep.Content;

/// Which source files a maker depends on: those that declare a name it mentions, and so on from there.
/// So a change reaches the makers behind it, and leaves the others' assets alone.
static partial class Sources
{
    static readonly string[] folders = ["Content", "Engine/Files", "Engine/Geometry", "Engine/Sound"];

    static readonly Lazy<(Dictionary<string, string[]> Mentions, ILookup<string, string> Homes)> all = new(Read);

    public static IEnumerable<string> Behind(Type maker)
    {
        var (mentions, homes) = all.Value;
        var found = new SortedSet<string>(StringComparer.Ordinal);
        var open = new Stack<string>(homes[maker.Name]);
        while (open.TryPop(out var file))
            if (found.Add(file))
                foreach (var name in mentions[file])
                foreach (var home in homes[name])
                    open.Push(home);
        return found;
    }

    static (Dictionary<string, string[]>, ILookup<string, string>) Read()
    {
        var texts = folders
            .SelectMany(f => Directory.GetFiles(Repository.PathOf(f), "*.cs", SearchOption.AllDirectories))
            .Append(Repository.PathOf("Engine/Render/Model.cs")) // how models are written; what it draws with matters to nobody here
            .Where(f => !f.Contains("/obj/") && !f.Contains("\\obj\\") && !f.Contains("node_modules"))
            .ToDictionary(f => f, File.ReadAllText);
        var homes = texts
            .SelectMany(t => Declared().Matches(t.Value).Select(m => (Name: m.Groups[1].Value + m.Groups[2].Value, File: t.Key)))
            .Distinct()
            .ToLookup(d => d.Name, d => d.File);
        return (texts.ToDictionary(t => t.Key, t => Word().Matches(t.Value).Select(m => m.Value).Distinct().ToArray()), homes);
    }

    /// Types, and extension methods, whose class nobody mentions.
    [GeneratedRegex(@"\b(?:class|struct|interface|enum|record)\s+(?:struct\s+|class\s+)?([A-Z]\w*)|\b([A-Z]\w*)(?:<[^>()]*>)?\(\s*this\s")]
    private static partial Regex Declared();

    [GeneratedRegex(@"\b[A-Z]\w*")]
    private static partial Regex Word();
}
