namespace Harrowdeep.Events;

/// A kind of ship that serves as a tower: each of her shots does what the island says.
public sealed class IsleRoleDef
{
    public string id = "";
    public string type = ""; // of the NPC catalog
}
