namespace Harrowdeep.Catalogs;

/// The kinds of computer-led ships. A ship's object carries its kind in its name, so everybody who sees it knows it.
public static partial class NpcCatalog
{
    public const string DesignShipPrefix = "dsn.";

    const string DesignShipEnd = "__";

    /// So many of one kind sunk bring out their admiral, whose reward is shared by damage.
    public sealed class AdmiralRule(
        string trigger,
        string admiral,
        int count,
        float hpMin,
        float hpMax,
        long gold,
        long xp,
        long pearls,
        string crew,
        int crewDays
    )
    {
        public string trigger = trigger,
            admiral = admiral;
        public int count = count;
        public float hpMin = hpMin,
            hpMax = hpMax;
        public long gold = gold,
            xp = xp,
            pearls = pearls;
        public string crew = crew; // joins whoever did most
        public int crewDays = crewDays;
    }

    static readonly Dictionary<string, NpcType> designShips = [];
    static Dictionary<string, NpcType>? byId;

    public static NpcType? Get(string? id) =>
        string.IsNullOrEmpty(id) ? null : (byId ??= All.ToDictionary(static kind => kind.id)).GetValueOrDefault(id);

    public static string ObjectName(NpcType kind, string zone, int serial) => $"Npc_{HullWord(kind.hull)}_{kind.id}_{zone}_{serial}";

    public static NpcType? FromName(string? name)
    {
        // A captain may call himself like one of them.
        if (string.IsNullOrEmpty(name) || name.StartsWith("PlayerShip", StringComparison.Ordinal))
            return null;
        var at = name.IndexOf("_" + DesignShipPrefix, StringComparison.Ordinal);
        if (at >= 0)
            return DesignShip(name[(at + 1 + DesignShipPrefix.Length)..].Split(DesignShipEnd)[0]);
        foreach (var kind in All)
            if (Carries(name, kind.id))
                return kind;
        return null;
    }

    static bool Carries(ReadOnlySpan<char> name, string id)
    {
        for (int at; (at = name.IndexOf(id, StringComparison.Ordinal)) >= 0; name = name[(at + 1)..])
            if (at > 0 && name[at - 1] == '_' && (at + id.Length == name.Length || name[at + id.Length] == '_'))
                return true;
        return false;
    }

    /// A ship of an event's fleet, in one of the captains' own designs.
    public static NpcType? DesignShip(string? design)
    {
        if (string.IsNullOrEmpty(design))
            return null;
        if (designShips.TryGetValue(design, out var known))
            return known;
        if (DesignCatalog.Find(design) is not { } found)
            return null;
        return designShips[design] = new NpcType(
            DesignShipPrefix + design + DesignShipEnd,
            found.Name,
            NpcHull.Heavy,
            cruise: 5,
            renown: 10,
            lootTier: 3
        )
        {
            visual = NpcType.DesignPrefix + design,
            oneOff = true,
            hpMin = 100_000,
            hpMax = 100_000,
            damageMin = 500,
            damageMax = 700,
            blurb = "Event fleet ship",
        };
    }

    /// Not one of the zone's common ships.
    public static bool IsSpecial(NpcType? kind) =>
        kind is { boss: true } or { oneOff: true } or { creature: true } or { fixedReward: true };

    public static AdmiralRule? AdmiralFor(string admiral) => Array.Find(Admirals, rule => rule.admiral == admiral);

    static string HullWord(NpcHull hull) =>
        hull switch
        {
            NpcHull.Light => "PirateLight",
            NpcHull.Heavy => "PirateHeavy",
            _ => "Merchant",
        };
}
