namespace Harrowdeep.Events;

/// What the towers of some islands have more than others.
public sealed class IsleBiomeDef
{
    public string id = "";
    public float health = 1;
    public float damage = 1;
}
