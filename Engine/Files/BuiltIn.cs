namespace Harrowdeep.Engine;

/// Assets that come with the program's own code, each under its exact path. They serve while no bundle is installed.
public static class BuiltIn
{
    static readonly SortedDictionary<string, object> assets = new(StringComparer.Ordinal);

    public static void Add(string path, object asset) => assets[path] = asset;

    public static void Remove(string path) => assets.Remove(path);

    public static T? Load<T>(string path)
        where T : class => assets.GetValueOrDefault(path) as T;

    /// Every asset of the type at the path or below it.
    public static IEnumerable<T> All<T>(string path)
        where T : class =>
        assets
            .Where(a => path.Length == 0 || a.Key == path || a.Key.StartsWith(path + '/', StringComparison.Ordinal))
            .Select(a => a.Value)
            .OfType<T>();
}
