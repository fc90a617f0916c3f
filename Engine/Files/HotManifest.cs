namespace Harrowdeep.Engine;

/// The list of a release's files: the content build writes it, the starter plays what it names.
public sealed class HotManifest
{
    public string version = "";
    /// The lowest starter version able to play the release.
    public int starter;
    public List<HotFile> files = [];
    /// Images that describe code compiled ahead of time.
    public List<string> aot = [];
}

public sealed class HotFile
{
    public string name = "";
    /// Lower-case hex.
    public string sha256 = "";
    public long size;
}
