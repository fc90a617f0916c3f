namespace Harrowdeep.Net.Profiles;

/// Cannons of one type and upgrade level; also sails, whose type is the sail id.
public sealed class CannonStack
{
    public string type = "";
    public int level;
    public int owned;
    public int equipped;
}
