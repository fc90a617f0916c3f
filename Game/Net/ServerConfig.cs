namespace Harrowdeep.Net;

/// The operator's own files beside an installed server.
public static class ServerConfig
{
    /// Installed, the folder is Server/config beside the data; in a build made by hand it lies three levels above.
    /// Answers the file that exists, else where to write it.
    public static string PathOf(string file)
    {
        var installed = Path.GetFullPath(Path.Combine(Folders.Data, "..", "Server", "config", file));
        var byHand = Path.GetFullPath(Path.Combine(Folders.Data, "..", "..", "..", "config", file));
        if (File.Exists(installed)) return installed;
        if (File.Exists(byHand)) return byHand;
        return Directory.Exists(Path.GetDirectoryName(installed)) ? installed : byHand;
    }
}
