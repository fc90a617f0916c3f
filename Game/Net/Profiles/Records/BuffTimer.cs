namespace Harrowdeep.Net.Profiles;

/// A running buff: the item it came from and when it ends.
public sealed class BuffTimer
{
    public string id = "";
    public long endUnix;
}
