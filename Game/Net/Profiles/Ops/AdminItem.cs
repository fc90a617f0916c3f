/*
 * One item in the AdminItemList of what operators can give.
 */
namespace Harrowdeep.Net.Profiles;

public sealed class AdminItem
{
    public string id = "";
    public string name = "";
    public string category = "";
    public bool locked;
    public bool retired;
}
