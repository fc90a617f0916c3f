namespace Harrowdeep.Events;

/// A tower of one level, before the island's biome.
public sealed class IsleTowerLevel
{
    public float hp;
    public float damage; // of a shot
    public IsleCost cost = new(); // to reach it
    public float buildMinutes;
    public float repairMinutes;
}
