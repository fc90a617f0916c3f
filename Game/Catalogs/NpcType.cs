namespace Harrowdeep.Catalogs;

/// One kind of ship, creature or tower that the sea server sends out. Its numbers can change while the sea is open.
public sealed class NpcType(
    string id,
    string name,
    NpcHull hull,
    float hp = 0,
    float damage = 1,
    float cruise = 6,
    long gold = 0,
    long xp = 0,
    long pearls = 0,
    long renown = 1,
    int lootTier = 1
)
{
    /// Before a design's id, where a kind's visual or an operator's order names one.
    public const string DesignPrefix = "design:";

    public string id = id,
        name = name;
    public NpcHull hull = hull;
    public string visual = id; // a model below "Npc/Visual_", or a design
    public string? Design => visual.StartsWith(DesignPrefix, StringComparison.Ordinal) ? visual[DesignPrefix.Length..] : null;
    public float hp = hp;
    public float damage = damage; // factor of its shots
    public bool aggressive; // a structure that fires on sight; with other kinds it changes nothing
    public float cruise = cruise;

    public long gold = gold,
        xp = xp,
        pearls = pearls,
        renown = renown;
    public int lootTier = lootTier;

    public bool boss,
        creature;
    public bool oneOff; // for events, calls and timers
    public bool leashed; // stays round its place

    // csharpier-ignore-start
    public float hpMin, hpMax;              // drawn at its start, where there is a range
    public float damageMin, damageMax;      // of every shot, where there is a range
    public float fireCooldown;              // seconds; 0 is the usual time
    public float damageSlowMin = -1;        // what a battered hull still sails of its speed; -1 is the usual curve
    public bool anchored;                   // holds its ground
    public float respawnSeconds;            // 0 is the usual time
    public bool fixedReward;                // pays what stands here, not what the zone pays
    public bool burningSails, admiral, wreck, structure;
    // csharpier-ignore-end

    public string blurb = ""; // a line for the catalog's readers; the game shows it nowhere

    /// A copy that can be changed without touching the catalog.
    public NpcType Clone() => (NpcType)MemberwiseClone();
}
