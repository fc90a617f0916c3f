/*
 * Joins the levels of one crew member from the catalogue with what a profile holds of them. All
 * groups the catalogue by key and sorts the families by the fixed order; a key missing there has
 * index -1, which as a uint is the largest number and goes last. Of then picks the level that
 * counts and works out its state for the moment given as now.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// One crew member with all levels, and what the captain holds of it.
sealed class CrewFamily
{
    public enum Group
    {
        Serving,
        Ashore,
        ForHire,
        Later,
    }

    // csharpier-ignore
    static readonly string[] order =
    [
        "master_gunner", "powder_boys", "deck_hands", "carpenter", "bosun", "crown_warden", "crown_mercenary", "helmsman", "lookout",
        "rocketeer", "sailmaker", "quartermaster", "treasure_seeker", "hexwright", "seasoned_buccaneer", "deckhand_buccaneer",
        "tale_spinner", "fury_handler", "swift_handler", "discipline_handler", "endurance_handler",
    ];

    /// Lowest first.
    public required CrewDef[] Levels { get; init; }

    /// The level that counts: one that serves before one that only waits, and that before one that has left.
    public CrewDef? Held { get; private init; }
    /// <summary>
    /// Null exactly when Held is null; both come from the same pair.
    /// </summary>
    public CrewOwned? Contract { get; private init; }

    /// <summary>
    /// A family comes from a group of the catalogue, so it has at least one level.
    /// </summary>
    public CrewDef First => Levels[0];
    public string Key => First.key;
    public bool IsMovable => CrewCatalog.Movable(First);
    public bool IsActive { get; private init; }
    public bool Serves { get; private init; }

    /// <summary>
    /// The order decides: a family without an available level is Later even if a contract is
    /// active, and Serves only matters for an active one.
    /// </summary>
    public Group State =>
        !Levels.Any(static level => level.available) ? Group.Later
        : !IsActive ? Group.ForHire
        : Serves ? Group.Serving
        : Group.Ashore;

    /// <summary>
    /// Null if the captain has no contract with that id.
    /// </summary>
    public static CrewOwned? Owned(ProfileData p, string id) => p.crew.Find(one => one.id == id);

    /// Everybody in the catalogue: those we know in our order, newcomers behind them.
    public static CrewFamily[] All(ProfileData p, long now) =>
        [
            .. CrewCatalog
                .All.GroupBy(static level => level.key)
                .OrderBy(static family => (uint)Array.IndexOf(order, family.Key))
                .Select(family => Of(p, family, now)),
        ];

    static CrewFamily Of(ProfileData p, IEnumerable<CrewDef> family, long now)
    {
        var levels = family.OrderBy(static level => level.level).ToArray();
        // True sorts before false when descending, so a serving level 1 wins over a lapsed level
        // 3; the level itself only breaks ties. With nothing owned the default pair leaves both
        // parts null.
        var held = levels
            .Select(level => (Def: level, Owned: Owned(p, level.id)))
            .Where(static one => one.Owned != null)
            .OrderByDescending(one => CrewEffects.Serving(p, one.Owned, now))
            .ThenByDescending(one => CrewEffects.Active(one.Owned, now))
            .ThenByDescending(static one => one.Def.level)
            .FirstOrDefault();
        // Active and Serving are also asked with a null contract here, so they have to accept one.
        return new CrewFamily
        {
            Levels = levels,
            Held = held.Def,
            Contract = held.Owned,
            IsActive = CrewEffects.Active(held.Owned, now),
            Serves = CrewEffects.Serving(p, held.Owned, now),
        };
    }
}
