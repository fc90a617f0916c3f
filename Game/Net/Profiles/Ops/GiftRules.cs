namespace Harrowdeep.Net.Profiles;

/// What can be given to captains. Only the game's catalogs know, and they stand behind this block: the game enters its rules at its start.
public static class GiftRules
{
    /// Changes the captain's document, unless it refuses: the thing, how many (fewer than none takes them), and the reason.
    public delegate Gift Rule(ProfileData captain, string id, long amount, string reason);

    public static Rule Goods { get; set; } = static (_, _, _, _) => Gift.No("no goods are known");
    public static Rule Design { get; set; } = static (_, _, _, _) => Gift.No("no designs are known");
    public static Func<AdminItemList> Catalog { get; set; } = static () => new AdminItemList();
}
