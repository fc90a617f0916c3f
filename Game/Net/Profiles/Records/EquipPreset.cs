namespace Harrowdeep.Net.Profiles;

/// A battery under a name, to be mounted again in one go.
public sealed class EquipPreset
{
    public string name = "";
    public List<CannonStack> stacks = [];
}
