namespace Harrowdeep.Engine;

/// The content sets that the patch host offers.
public sealed class SetManifest
{
    public string version = "";
    public List<ContentEntry> sets = [];
}

/// The same content as one bundle a platform.
public sealed class BundleManifest
{
    public string version = "";
    public List<ContentEntry> bundles = [];
}

public sealed class ContentEntry
{
    public string platform = "";
    public string name = "";

    /// From the patch host's address.
    public string file = "";

    /// Of the file as it is published, enciphered or plain.
    public string sha256 = "";
    public long size;
    public List<ChunkRef> chunks = [];
}
