/*
 * One design in the AdminItemList of what operators can give.
 */
namespace Harrowdeep.Net.Profiles;

public sealed class AdminDesign
{
    public string id = "";
    public string name = "";
    public string kind = "";
    public int eliteLevel;
}
