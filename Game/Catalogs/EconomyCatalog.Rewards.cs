/*
 * Turns experience and elite points into levels, and a sunk ship's name into its reward. The level
 * functions climb from the bottom until the next threshold is out of reach or the highest level is
 * met. Rewards come from NpcCatalog when it knows the name.
 */
namespace Harrowdeep.Catalogs;

/// What experience is worth, and what a sunk ship pays. Math.Round goes half to even throughout.
public static partial class EconomyCatalog
{
    public static long XpFor(int level) => level < 2 ? 0 : (long)Math.Round(800 * Math.Pow(level - 1, 1.9));

    /// <summary>
    /// Experience of 799 is level 1 and 800 is level 2; level 3 needs 2986.
    /// </summary>
    public static int LevelOf(long xp)
    {
        var level = 1;
        while (level < MaxLevel && XpFor(level + 1) <= xp)
            level++;
        return level;
    }

    /// <summary>
    /// The lower of two curves counts: the exponential one up to level 10, the flatter power curve
    /// from 11 on.
    /// </summary>
    public static long ElpFor(int level) =>
        level < 1 ? 0 : (long)Math.Round(Math.Min((Math.Pow(1.55, level) - 1) * 1000 / 0.55, Math.Pow(level, 2.2) * 1000));

    public static int EliteLevelOf(long elp)
    {
        var level = 0;
        while (level < MaxEliteLevel && ElpFor(level + 1) <= elp)
            level++;
        return level;
    }

    // Ships without a kind of their own are paid by the word in their name.

    public static long SinkXp(string name) =>
        NpcCatalog.FromName(name)?.xp
        ?? (
            IsHeavy(name) ? 400
            : IsMerchant(name) ? 140
            : 160
        );

    public static long SinkGold(string name) =>
        NpcCatalog.FromName(name)?.gold
        ?? (
            IsHeavy(name) ? 2400
            : IsMerchant(name) ? 1800
            : 900
        );

    public static long SinkPearls(string name) => NpcCatalog.FromName(name)?.pearls ?? 0;

    public static long SinkCrystals(string name, Dice dice)
    {
        var tier = NpcCatalog.FromName(name)?.lootTier ?? (IsHeavy(name) ? 2 : 1);
        if (tier > 2)
            return dice.Range(6, 11);
        if (tier == 2)
            return dice.Range(2, 4);
        return dice.Chance(0.6) ? 1 : 0;
    }

    /// <summary>
    /// Tested before IsMerchant, so a name with both words is paid as heavy. Case matters.
    /// </summary>
    internal static bool IsHeavy(string name) => name.Contains("Heavy", StringComparison.Ordinal);

    internal static bool IsMerchant(string name) => name.Contains("Merchant", StringComparison.Ordinal);
}
