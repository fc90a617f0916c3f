namespace Harrowdeep.Content;

/// Where the sources lie.
static class Repository
{
    public static readonly string Root = FindRoot();

    /// A file or folder by its path from the root.
    public static string PathOf(string path) => Path.Combine(Root, path);

    /// The folder of an npm package.
    public static string Package(string name) => PathOf($"Content/node_modules/{name}");

    static string FindRoot()
    {
        for (var at = AppContext.BaseDirectory; at != null; at = Path.GetDirectoryName(at))
            if (File.Exists(Path.Combine(at, "Harrowdeep.slnx")))
                return at;
        throw new DirectoryNotFoundException("The content build runs inside the repository");
    }
}
