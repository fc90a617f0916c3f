namespace Harrowdeep.Events;

/// All guild islands of the sea and the towers that can stand on them.
public sealed class IsleConfig
{
    public bool enabled = true;
    public int maximumIslandsPerGuild = 5;
    public float inactivityTimeoutMinutes = 30; // without a hit, until a siege breaks off
    public float postCaptureProtectionMinutes = 10;
    public float announceEverySeconds = 180; // that one island is under attack
    public List<IsleRoleDef> roles = [];
    public List<IsleBiomeDef> biomes = [];
    public List<IsleDef> islands = [];
    public List<IsleTowerType> towerTypes = []; // the first is the garrisons' usual one
}
