namespace Harrowdeep.Net.Profiles;

/// All that an operator can give.
public sealed class AdminItemList
{
    public List<AdminItem> items = [];
    public List<AdminDesign> designs = [];
}
