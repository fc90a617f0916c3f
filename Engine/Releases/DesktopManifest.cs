namespace Harrowdeep.Engine;

/// Every file of an installed game, as the patch host lists it.
public sealed class DesktopManifest
{
    public string version = "";
    public string built = "";
    public string exe = "";
    public string published = "";
    public List<DesktopFile> files = [];

    /// What makes a list from outside unusable, or null: one without files would delete the game.
    public string? Fault()
    {
        if (Stamp.Of(version).Length == 0)
            return "it has no version";
        if (exe.Length == 0)
            return "it names no program";
        // One key signs the games of all systems.
        if (exe.EndsWith(".exe", StringComparison.OrdinalIgnoreCase) != OperatingSystem.IsWindows())
            return "it is for another system";
        foreach (var needed in new[] { exe, InstalledVersion.File })
            if (!files.Exists(f => f.path == needed))
                return $"it lacks \"{needed}\"";
        if (files.Find(f => !Outside.IsGamePath(f.path) || !Outside.IsDigest(f.sha256) || f.size < 0) is { } slip)
            return $"it names \"{slip.path}\" wrongly";
        return files.DistinctBy(f => f.path, StringComparer.OrdinalIgnoreCase).Count() == files.Count ? null : "it names a file twice";
    }
}

public sealed class DesktopFile
{
    /// From the game's folder, with "/".
    public string path = "";
    public string sha256 = "";
    public long size;
    public List<ChunkRef> chunks = [];
}

/// What lies in an installed game's folder: its version, and every file that came with it.
public sealed class InstalledVersion
{
    public const string File = "version.json";

    public string version = "";
    public List<string> files = [];
}
