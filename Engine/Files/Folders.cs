namespace Harrowdeep.Engine;

/// Where the program finds and keeps its files. Options name other places, for tests and for several installations.
public static class Folders
{
    /// The data folder and its parents, as far up as a server's own folder is looked for.
    const int SearchedForServer = 6;

    /// Shipped with the program, read only.
    public static string Data { get; set; } = Named("--data-folder") ?? Path.Combine(AppContext.BaseDirectory, "Data");

    /// The user's own: preferences, downloads. A service's user may have no home: whoever writes there finds out.
    public static string Persistent { get; set; } =
        Named("--persistent-folder")
        ?? Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "Harrowdeep"
        );

    /// The operators' folder "Server" with "config" and "data": beside or above the data folder, else the user's own.
    public static string Server => ServerWith("config") ?? OwnServer;

    /// The one that isn't used, when it holds data: somebody has made or lost the folder "config" since. Else null.
    public static string? OtherServer
    {
        get
        {
            var other = Server == OwnServer ? ServerWith("data") : OwnServer;
            return other != null && Directory.Exists(Path.Combine(other, "data")) ? other : null;
        }
    }

    static string OwnServer => Path.Combine(Persistent, "Server");

    /// Beside or above the data folder; null when none there has such a part.
    static string? ServerWith(string part)
    {
        var at = Path.GetFullPath(Data);
        for (var i = 0; i < SearchedForServer && at != null; i++, at = Path.GetDirectoryName(at))
        {
            if (Path.GetFileName(at) == "Server" && Directory.Exists(Path.Combine(at, part)))
                return at;
            if (Directory.Exists(Path.Combine(at, "Server", part)))
                return Path.Combine(at, "Server");
        }
        return null;
    }

    static string? Named(string option) => CommandLine.Get(option) is { } path ? Path.GetFullPath(path) : null;
}
