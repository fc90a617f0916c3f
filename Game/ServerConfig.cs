namespace Harrowdeep;

/// The operator's own files.
public static class ServerConfig
{
    public static string PathOf(string file) => Path.Combine(Folders.Server, "config", file);
}
