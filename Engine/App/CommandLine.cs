namespace Harrowdeep.Engine;

/// The arguments this process was started with. Each option's owner says whether case counts.
public static class CommandLine
{
    /// Every argument; the first is the program's path.
    public static IReadOnlyList<string> All { get; private set; } = Environment.GetCommandLineArgs();

    /// Tests and tools give a process other arguments.
    public static void Replace(params string[] arguments) => All = ["Harrowdeep", .. arguments];

    public static bool Has(string flag) => IndexOf(flag, StringComparison.OrdinalIgnoreCase) >= 0;

    public static bool HasExact(string flag) => IndexOf(flag, StringComparison.Ordinal) >= 0;

    /// The argument after the first one that equals the flag in any case, or null.
    public static string? Get(string flag) => After(IndexOf(flag, StringComparison.OrdinalIgnoreCase));

    public static string? GetExact(string flag) => After(IndexOf(flag, StringComparison.Ordinal));

    /// That many arguments after the first one that equals the flag, or null when there are fewer.
    public static IReadOnlyList<string>? Get(string flag, int count, bool isExact = false)
    {
        var index = IndexOf(flag, isExact ? StringComparison.Ordinal : StringComparison.OrdinalIgnoreCase);
        return index >= 0 && index + count < All.Count ? [.. All.Skip(index + 1).Take(count)] : null;
    }

    static string? After(int index) => index >= 0 && index + 1 < All.Count ? All[index + 1] : null;

    static int IndexOf(string flag, StringComparison comparison)
    {
        for (var i = 0; i < All.Count; i++)
            if (string.Equals(All[i], flag, comparison))
                return i;
        return -1;
    }
}
