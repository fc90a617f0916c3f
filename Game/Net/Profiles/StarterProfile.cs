/*
 * Builds the document of a new captain in memory and words the ledger line that goes with it;
 * saving either is left to the caller. Both take their amounts from the same constants, so a
 * changed amount reaches both.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Net.Profiles;

/// What a new captain begins with.
public static class StarterProfile
{
    public const long Gold = 2500000;
    public const long Pearls = 500000;
    public const long Crystals = 20;
    public const string FirstCannon = "pdr12";
    public const int FirstCannonCount = 20;
    public const string FirstDesign = "elite_1";

    public static ProfileData Create(string uid, string name)
    {
        var p = new ProfileData
        {
            version = ProfileMigrations.Current,
            uid = uid,
            name = name,
            createdUnix = Clock.SettledUnix,
            activeDesign = FirstDesign,
            designs = [FirstDesign],
            cannons = [FirstBattery()],
            gold = Gold,
            pearls = Pearls,
            crystals = Crystals,
        };
        // Unlimited and retired items get no count; the others begin with the catalogue's own
        // StartCount.
        foreach (var item in LoadoutCatalog.All)
            if (!item.Unlimited && !item.Retired)
                p.SetCount(item.Id, item.StartCount);
        return p;
    }

    /// The ledger's line of a new account.
    public static string Describe() =>
        $"gold:+{Gold},pearls:+{Pearls},crystals:+{Crystals},{FirstCannon}:+{FirstCannonCount},design:{FirstDesign}";

    /// <summary>
    /// Owned and equipped are both 20, so no cannon of the first battery lies spare.
    /// </summary>
    internal static CannonStack FirstBattery() =>
        new()
        {
            type = FirstCannon,
            owned = FirstCannonCount,
            equipped = FirstCannonCount,
        };
}
