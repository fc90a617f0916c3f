namespace Harrowdeep.Net.Profiles;

/// A crew member under contract.
public sealed class CrewOwned
{
    // csharpier-ignore-start
    public string id = "";
    public long expiresUnix;            // 0: never leaves
    public bool equipped;               // aboard
    public long acquiredUnix;           // first hired
    // csharpier-ignore-end
}
