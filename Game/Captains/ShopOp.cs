namespace Harrowdeep.Captains;

/// What a captain can order for his ship; the numbers are its names on the network.
public enum ShopOp : byte
{
    BuyCannon,
    Equip,
    Unequip,
    Upgrade,
    BuyAmmo,
    BuyDeck,
    BuyDesign,
    EquipDesign,
    MoveToStorage,
    MoveToShip,
    BuyItem,
    BuyAmmoShots,
    BuyCrew,
    CrewAboard,
    CrewAshore,
    UnequipAll,
    PresetSave,
    PresetLoad,
    PresetDelete,
    BuySail,
    EquipSail,
    UnequipSail,
}
