using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// What the islands' document says about an island and its towers.
public sealed partial class GuildIslands
{
    /// What can be built, with its prices.
    public static IReadOnlyList<IsleTowerType> TowerTypes => Instance.OrNull()?.config?.towerTypes ?? [];

    /// Asked several times a second for each tower in sight.
    public IsleDef? Def(IsleState island)
    {
        foreach (var def in config?.islands ?? [])
            if (def.id == island.id)
                return def;
        return null;
    }

    public IsleBiomeDef Biome(string id) => config?.biomes.Find(biome => biome.id == id) ?? new IsleBiomeDef { id = id };

    public IsleTowerType? TType(string id) => config?.towerTypes.Find(type => type.id == id);

    /// The nearest level that the type has.
    public IsleTowerLevel? Lvl(string typeId, int level) =>
        TType(typeId) is { levels: { Count: > 0 } levels } ? levels[Math.Clamp(level, 1, levels.Count) - 1] : null;

    public float MaxHp(IsleDef? island, IsleTowerState tower) =>
        MathF.Round((Lvl(tower.role, tower.level)?.hp ?? 0) * Biome(island?.biome ?? "").health);

    public static string CostText(IsleCost cost)
    {
        (long Amount, string Name)[] parts =
        [
            (cost.gold, "gold"),
            (cost.pearls, "pearls"),
            (cost.crowns, "crowns"),
            (cost.yulong, "Yulong coins"),
            (cost.safanad, "Safanad coins"),
        ];
        var charged = string.Join(", ", parts.Where(static part => part.Amount > 0).Select(static part => $"{part.Amount:N0} {part.Name}"));
        return charged.Length > 0 ? charged : "free";
    }

    /// "Defensive" for "defensive".
    public static string Cap(string? text) => string.IsNullOrEmpty(text) ? text ?? "" : char.ToUpperInvariant(text[0]) + text[1..];

    static SeaWorld.Region? RegionOf(IsleDef def) => SeaWorld.ByCode(def.map);

    double BuildSeconds(string typeId) => Math.Max(1, (Lvl(typeId, 1)?.buildMinutes ?? 5) * 60.0);
}
