namespace Harrowdeep.Engine;

/// The list of a release's files: the content build writes it, the starter plays what it names.
public sealed class HotManifest
{
    /// Numbers starter, engine and libraries together. Raise it with any change of these: game code on an older engine breaks in mid-play.
    public const int Starter = 6;

    /// The list itself.
    public const string File = "hot.json";

    public const string Module = "Harrowdeep.Game.dll.bytes",
        Resources = "res",
        FirstScene = "scene_boot",
        ScenePrefix = "scene_";

    /// In "res": the keys of all its assets.
    public const string ResourceIndex = "__res_index";

    public string version = "";

    /// The lowest starter version able to play the release.
    public int starter;
    public List<HotFile> files = [];

    /// Images that describe code compiled ahead of time.
    public List<string> aot = [];

    /// What makes a list from outside unusable, or null. One key signs several kinds of lists, and a host may swap them.
    public string? Fault()
    {
        if (Stamp.Of(version).Length == 0)
            return "it has no version";
        foreach (var needed in new[] { Module, Resources, FirstScene })
            if (!files.Exists(f => f.name == needed))
                return $"it lacks \"{needed}\"";
        if (files.Find(f => !Outside.IsFileName(f.name) || !Outside.IsDigest(f.sha256) || f.size < 0) is { } slip)
            return $"it names \"{slip.name}\" wrongly";
        return files.DistinctBy(f => f.name).Count() == files.Count ? null : "it names a file twice";
    }
}

public sealed class HotFile
{
    public string name = "";

    /// Lower-case hex.
    public string sha256 = "";
    public long size;
}
