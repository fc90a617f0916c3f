/*
 * Turns the catalogs and a captain's profile into the flat list of entries for the shop. ShopItems
 * walks cannons, sails and loadout goods in turn, asks the small helpers for shelf, packs, icon
 * and saleability, and finally drops what a non-admin can neither buy nor already has. A new list
 * is built per call, from the profile passed in, the local ship's loadout and the admin flag.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Admin;

namespace Harrowdeep.UI.Ledger;

/// Everything the shop shows to this captain.
public sealed partial class CaptainsLedgerWindow
{
    /// <summary>
    /// Shelf numbers are positions in ShopCatNames, so inserting a name there shifts the meaning of
    /// these constants and of the bare numbers in ShopItems and Shelf.
    /// </summary>
    internal const int RepairShelf = 3,
        SailShelf = 7;
    const int EliteAmmoShelf = 2;

    static readonly string[] ShopCatNames =
    [
        "Cannons",
        "Gold ammunition",
        "Elite ammunition",
        "Repair",
        "Items",
        "Buffs",
        "Materials",
        "Sails",
        "Harpoons",
    ];

    /// Buffs that are better brewed than bought stand last.
    static readonly string[] leastWanted = ["gunners_grog", "iron_plating", "fair_winds", "shipwrights_blessing"];

    internal static List<ShopItem> ShopItems(ProfileData p)
    {
        List<ShopItem> items = [];
        foreach (var cannon in EconomyCatalog.Cannons)
            items.Add(
                new()
                {
                    Key = "c:" + cannon.Id,
                    Name = cannon.Name,
                    Desc = cannon.Description,
                    Icon = Econ(cannon.Icon),
                    Cat = cannon.Repair ? RepairShelf : 0,
                    Cur = cannon.Currency,
                    Sold = !cannon.NotSold,
                    Owned = Owned(p, cannon.Id),
                    Mounted = Mounted(p, cannon.Id),
                    Cannon = cannon,
                    Packs = [1, 10],
                    Order = items.Count,
                }
            );
        foreach (var sail in EconomyCatalog.Sails)
        {
            // A captain without this sail has no stack, and both counts become 0.
            var stack = p.sails.Find(one => one.type == sail.Id);
            items.Add(
                new()
                {
                    Key = "s:" + sail.Id,
                    Name = sail.Name,
                    Desc = sail.Description,
                    Icon = Econ(sail.Icon),
                    Cat = SailShelf,
                    Cur = sail.Currency,
                    Sold = true,
                    Owned = stack?.owned ?? 0,
                    Mounted = stack?.equipped ?? 0,
                    Sail = sail,
                    Packs = [1, 4],
                    Order = items.Count,
                }
            );
        }
        // Without a local ship, goods are counted from storage alone.
        var ship = ShipLoadout.Local.OrNull();
        // Order is the count before adding, so it follows the catalogs; the extra 1000 ranks
        // `leastWanted` goods behind the others as long as the list stays under 1000 entries.
        foreach (var good in LoadoutCatalog.All)
            if (ShopGood(good))
                items.Add(
                    new()
                    {
                        Key = "g:" + good.Id,
                        Name = good.Name,
                        Desc = good.Description,
                        Icon = Icon(good),
                        Cat = Shelf(good),
                        Cur = good.PriceCurrency,
                        Sold = ForSale(good),
                        Owned = p.StorageCount(good.Id) + (ship?.Count(good.Index) ?? 0),
                        Good = good,
                        Packs = Packs(good),
                        Order = items.Count + (leastWanted.Contains(good.Id) ? 1000 : 0),
                    }
                );
        // Unsold things stay listed while some are owned or mounted: a NotSold cannon with 2 owned
        // remains, one with none goes. Removal leaves gaps in Order but does not change the
        // sequence.
        if (!AdminPanel.IAmAdmin)
            items.RemoveAll(static item => !item.Sold && item.Owned <= 0 && item.Mounted < 1);
        return items;
    }

    static Sprite? Icon(LoadoutEntry good) => Econ(good.Icon) ?? Bar(good.Icon);

    /// <summary>
    /// The exclusions come first, so locked or retired goods are hidden from admins too.
    /// </summary>
    static bool ShopGood(LoadoutEntry good) =>
        good switch
        {
            { Unlimited: true } or { Locked: true } or { Retired: true } => false,
            { Category: LoadoutCategory.BonusMap } or { Category: LoadoutCategory.Harpoon, HarpoonDamage: <= 0 } => false,
            _ => !good.AdminOnly || AdminPanel.IAmAdmin,
        };

    /// <summary>
    /// Ammunition is priced per hundred and must cost at least 1 in a currency other than Event;
    /// other goods need a positive PriceEach.
    /// </summary>
    static bool ForSale(LoadoutEntry good) =>
        good.Category == LoadoutCategory.Ammo ? good.PricePer100 >= 1 && good.PriceCurrency != Currency.Event : good.PriceEach > 0;

    /// <summary>
    /// Repair is tested before the category: an Item with RepairAmmo 5 stands on shelf 3, not 4.
    /// </summary>
    static int Shelf(LoadoutEntry good) =>
        good.RepairAmmo > 0
            ? RepairShelf
            : good.Category switch
            {
                LoadoutCategory.Ammo => good.Elite ? EliteAmmoShelf : 1,
                LoadoutCategory.Harpoon => 8,
                LoadoutCategory.Item => 4,
                LoadoutCategory.Buff => 5,
                _ => 6,
            };

    static int[] Packs(LoadoutEntry good) =>
        good.Category switch
        {
            LoadoutCategory.Ammo => [100, 1000, 10000],
            LoadoutCategory.Harpoon => [10, 100, 1000],
            _ => [1, 10, 100],
        };

    /// <summary>
    /// Adds up the stacks of one type, as long so that large counts do not overflow int; no stack
    /// gives 0.
    /// </summary>
    static long Owned(ProfileData p, string cannon) =>
        p.cannons.Where(stack => stack.type == cannon).Sum(static stack => (long)stack.owned);

    static int Mounted(ProfileData p, string cannon) => p.cannons.Where(stack => stack.type == cannon).Sum(static stack => stack.equipped);
}
