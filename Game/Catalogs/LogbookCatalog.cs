/*
 * Holds the logbook's limits and one ordered table of category ids and labels. Both the id list
 * and the label lookup read that table, so a new row reaches both at once.
 */
namespace Harrowdeep.Catalogs;

/// What a logbook may hold and how its categories are called.
public static class LogbookCatalog
{
    public const int KeepDays = 7;
    public const int MaxEntries = 1500;
    public const int PerPage = 16;

    // csharpier-ignore
    static readonly (string Id, string Label)[] categories =
    [
        ("paid",      "Paid"),
        ("received",  "Received"),
        ("used",      "Used"),
        ("boarding",  "Boarding"),
        ("cauldron",  "Cauldron of Aruba"),
        ("treasures", "Treasures"),
        ("battles",   "Battles"),
        ("npcs",      "NPCs"),
        ("monsters",  "Monsters"),
        ("guild",     "Guild"),
        ("quests",    "Quests"),
        ("events",    "Events"),
        ("rank",      "Rank"),
    ];

    /// <summary>
    /// Must stay below the categories table: static fields are initialized in the order they are
    /// written, and above it Select would be handed null and the class would fail to initialize.
    /// </summary>
    public static readonly string[] Categories = [.. categories.Select(category => category.Id)];

    public static string Label(string? c)
    {
        foreach (var (id, label) in categories)
            if (id == c)
                return label;
        // Null and any unlisted id end here. The comparison is case-sensitive, so "paid" gives
        // "Paid", but "PAID" gives this label.
        return "Select all";
    }
}
