namespace Harrowdeep.Net.Profiles;

/// How many of one item a captain has.
public sealed class ItemStack
{
    public string id = "";
    public long count;
}
