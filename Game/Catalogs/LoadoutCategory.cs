/*
 * Sorts catalog entries into kinds; LoadoutCatalog compares them to answer IsAmmo and IsHarpoon.
 */
namespace Harrowdeep.Catalogs;

public enum LoadoutCategory
{
    Ammo,
    Harpoon,
    Item,
    BonusMap,
    Buff,
    Material,
}
