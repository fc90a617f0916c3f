/*
 * Names the ship classes and gives each a role text, looked up by using the enum's number as an
 * index.
 */
namespace Harrowdeep.Catalogs;

public enum ShipClassId : byte
{
    Sloop,
    Cutter,
    Brigantine,
    Frigate,
    Galleon,
    Stormcaller,
    Elite,
}

public static class ShipClassCatalog
{
    /// <summary>
    /// In the order of ShipClassId; a class inserted there shifts these texts.
    /// </summary>
    static readonly string[] roles =
    [
        "Scout · focus",
        "Harasser · focus",
        "Fighter · powder",
        "Striker · powder",
        "Tank · powder",
        "Arcane · mana",
        "Flagship · powder",
    ];

    public static string DisplayName(ShipClassId id) => id.ToString();

    /// <summary>
    /// A number past the table gives an empty text.
    /// </summary>
    public static string RoleBlurb(ShipClassId id) => (int)id < roles.Length ? roles[(int)id] : "";
}
