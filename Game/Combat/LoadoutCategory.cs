/*
 * Sorts loadout entries into kinds; Ammo is 0, hence the default value.
 */
namespace Harrowdeep.Combat;

public enum LoadoutCategory
{
    Ammo,
    Harpoon,
    Item,
    BonusMap,
    Buff,
    Material,
}
