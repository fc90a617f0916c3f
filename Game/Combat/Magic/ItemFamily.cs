namespace Harrowdeep.Combat.Magic;

/// What an item's magic is about: it gives the colour of whatever the item shows.
public enum ItemFamily
{
    None,
    Damage,
    Defence,
    Speed,
    Wisdom,
    Time,
    Mending,
    Banner,
}

static class ItemFamilies
{
    // csharpier-ignore
    static readonly (ItemFamily Family, int[] Items)[] table =
    [
        (ItemFamily.Damage,  [14, 30, 31, 33, 34, 35, 88, 89]),
        (ItemFamily.Defence, [15, 32, 90, 91]),
        (ItemFamily.Speed,   [16, 36, 37, 94, 95]),
        (ItemFamily.Wisdom,  [38, 39, 96, 97]),
        (ItemFamily.Time,    [40]),
        (ItemFamily.Mending, [7, 17, 41, 42, 43, 44, 50]),
        (ItemFamily.Banner,  [51, 52]),
    ];

    static readonly ItemFamily[] byIndex =
    [
        .. LoadoutCatalog.All.Select(static entry => Array.Find(table, row => row.Items.Contains(entry.Index)).Family),
    ];

    /// Of a thing by its place in the catalog.
    public static ItemFamily Of(int index) => index >= 0 && index < byIndex.Length ? byIndex[index] : ItemFamily.None;
}
