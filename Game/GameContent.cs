namespace Harrowdeep;

/// The content bundles that are loaded. What they lack comes from the game's own resources.
public static partial class GameContent
{
    const string Root = "assets/_content/";

    static readonly List<Bundle> bundles = [];
    static readonly Dictionary<string, (Bundle Bundle, string Key)> names = [];

    public static bool Ready => bundles.Count > 0;

    /// A folder or a file; null when nothing is loaded.
    public static string? LoadedFrom { get; private set; }

    public static T? Load<T>(string name)
        where T : class
    {
        if (string.IsNullOrEmpty(name))
            return null;
        return (names.TryGetValue(Bundle.KeyOf(name), out var at) ? at.Bundle.Load<T>(at.Key) : null) ?? GameRes.Find<T>(name);
    }

    /// Makes a large asset ready while frames go on; Load then costs nothing.
    public static Task Prepare(string name) =>
        names.TryGetValue(Bundle.KeyOf(name), out var at) ? at.Bundle.Prepare(at.Key) : GameRes.Prepare(name);

    /// Among equal names the bundle that comes later wins.
    public static void Add(Bundle bundle)
    {
        bundles.Add(bundle);
        foreach (var key in bundle.Keys)
            names[NameOf(key)] = (bundle, key);
    }

    /// Closes all files; assets that were taken from them stay.
    public static void Release()
    {
        foreach (var bundle in bundles)
            bundle.Dispose();
        bundles.Clear();
        names.Clear();
        LoadedFrom = null;
    }

    public static void Use(Bundle bundle)
    {
        Release();
        Add(bundle);
    }

    /// "assets/_content/ui/frame.png" is named "ui/frame".
    internal static string NameOf(string key)
    {
        var name = key.StartsWith(Root, StringComparison.Ordinal) ? key[Root.Length..] : key;
        return name.LastIndexOf('.') is > 0 and var dot ? name[..dot] : name;
    }
}
