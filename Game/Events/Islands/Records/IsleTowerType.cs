namespace Harrowdeep.Events;

/// A tower that can be ordered, with its levels from 1 on.
public sealed class IsleTowerType
{
    public string id = "";
    public string type = ""; // of the NPC catalog
    public List<IsleTowerLevel> levels = [];
}
