namespace Harrowdeep.Engine;

/// Where the program finds and keeps its files. Options name other places, for tests and for several installations.
public static class Folders
{
    /// The data folder and its parents, as far up as a server's own folder is looked for.
    const int SearchedForServer = 6;

    /// Shipped with the program, read only.
    public static string Data { get; set; } = Named("--data-folder") ?? Path.Combine(AppContext.BaseDirectory, "Data");

    /// The user's own: preferences, downloads.
    public static string Persistent { get; set; } =
        Named("--persistent-folder")
        ?? Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
            "Harrowdeep"
        );

    /// The operators' folder "Server" with "config" and "data": beside or above the data folder, else the user's own.
    public static string Server
    {
        get
        {
            var at = Path.GetFullPath(Data);
            for (var i = 0; i < SearchedForServer && at != null; i++, at = Path.GetDirectoryName(at))
            {
                if (Path.GetFileName(at) == "Server" && Directory.Exists(Path.Combine(at, "config")))
                    return at;
                if (Directory.Exists(Path.Combine(at, "Server", "config")))
                    return Path.Combine(at, "Server");
            }
            return Path.Combine(Persistent, "Server");
        }
    }

    static string? Named(string option) => CommandLine.Get(option) is { } path ? Path.GetFullPath(path) : null;
}
