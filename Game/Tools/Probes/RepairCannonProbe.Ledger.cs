/*
 * Drives the ledger by writing its fields directly, such as filter, amounts, cart and page, and
 * then opening a tab so that the picture shows them. Buy goes through the shop and checks out a
 * cart; Sets saves the fitted guns as a set, strips the ship and loads the set again. Play calls
 * them in that order after the guns have been bought and fired. Success is read from the hold and
 * the battery, with the emptied cart as a further sign in Buy.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools.Probes;

/// The ledger as a captain clicks through it: filters, amounts, cart, equipment sets.
public sealed partial class RepairCannonProbe
{
    /// <summary>
    /// Stands for an amount typed by hand; the cart must deliver exactly this many.
    /// </summary>
    const int Typed = 2345;

    static int Aboard(ShipLoadout hold, string id) => hold.Count(LoadoutCatalog.IndexOf(id));

    /// <summary>
    /// Fields that the picture is to show must be set before this call, since it opens the tab and
    /// photographs it in one go.
    /// </summary>
    IEnumerator<Wait> Shows(CaptainsLedgerWindow ledger, Tab tab, string picture, double pause = 1.5)
    {
        ledger.Open(tab);
        yield return Wait.For(Snap(picture, pause));
    }

    /// <summary>
    /// Replaces the filter instead of adding to it. Called without numbers it leaves the filter
    /// empty, which Buy uses for the picture of the whole shop.
    /// </summary>
    static void Shelves(CaptainsLedgerWindow ledger, params int[] shown)
    {
        ledger.fCat.Clear();
        ledger.fCat.UnionWith(shown);
    }

    IEnumerator<Wait> Buy(CaptainsLedgerWindow ledger)
    {
        Shelves(ledger);
        (ledger.shopDetail, ledger.shopView) = (null, ShopView.Items);
        yield return Wait.For(Shows(ledger, Tab.Foundry, "03_shop_all"));
        Shelves(ledger, 3);
        yield return Wait.For(Shows(ledger, Tab.Foundry, "04_shop_repair"));
        Shelves(ledger, 2);
        ledger.shopAmt["g:shrapnel"] = Typed;
        yield return Wait.For(Shows(ledger, Tab.Foundry, "05_shop_elite_ammo"));
        ledger.shopDetail = "g:depth_charge";
        yield return Wait.For(Shows(ledger, Tab.Foundry, "06_shop_detail"));
        ledger.shopDetail = null;
        Shelves(ledger, 4, 5);
        yield return Wait.For(Shows(ledger, Tab.Foundry, "07_shop_items_buffs"));

        // Taken before the checkout, because shots already aboard must not count as bought.
        var (skulls, shrapnel) = (Aboard(Loadout, "skull"), Aboard(Loadout, "shrapnel"));
        ledger.cart.Clear();
        // The shrapnel line takes its number from the shop's amount field, so the typed amount is
        // what goes through the cart.
        ledger.cart.AddRange([("g:skull", 200), ("c:repair1", 2), ("g:shrapnel", ledger.shopAmt["g:shrapnel"])]);
        ledger.shopView = ShopView.Cart;
        yield return Wait.For(Shows(ledger, Tab.Foundry, "08_shop_cart"));
        // Needs a snapshot to have arrived; Arm asks for one at the start of the run.
        ledger.CheckOut(ShopItems(CaptainProfile.LastSnapshot!));
        // The wait is content with at least the amounts ordered, while isBought wants the shrapnel
        // exact: from 10 aboard it must come to 2355.
        yield return MapTravel.Patiently(
            () => ledger.cart.Count == 0 && Aboard(Loadout, "skull") >= skulls + 200 && Aboard(Loadout, "shrapnel") >= shrapnel + Typed,
            Patience
        );
        // Should more shrapnel arrive within this second, the exact comparison below fails.
        yield return Wait.ForReal(1);
        var (skullsNow, shrapnelNow, isEmpty) = (Aboard(Loadout, "skull"), Aboard(Loadout, "shrapnel"), ledger.cart.Count == 0);
        var isBought = skullsNow >= skulls + 200 && shrapnelNow - shrapnel == Typed && isEmpty;
        Require(isBought);
        Note($"custom amount: shrapnel {shrapnel} -> {shrapnelNow} (+{shrapnelNow - shrapnel}, typed 2 345)");
        Note($"cart checkout: skull {skulls} -> {skullsNow}, cart empty {isEmpty} -> {Said(isBought)}");
    }

    IEnumerator<Wait> Sets(CaptainsLedgerWindow ledger)
    {
        ledger.equipSub = EquipPage.Cannons;
        yield return Wait.For(Shows(ledger, Tab.Equipment, "09_equipment"));
        // Saved while the repair guns are still fitted. After UnequipAll the set would hold no
        // guns, and loading it could not bring them back.
        Captain.Shop(ShopOp.PresetSave, "NPC");
        yield return Wait.ForReal(1);
        Captain.Shop(ShopOp.UnequipAll, "");
        yield return MapTravel.Patiently(() => Battery is { RepairGuns: 0, Guns: 0 }, Patience);
        // Kept now, because loading the set puts the guns back before the verdict is formed.
        var isCleared = Battery is { RepairGuns: 0, Guns: 0 };
        yield return Wait.For(Shows(ledger, Tab.Equipment, "10_equipment_cleared", 1.2));
        Captain.Shop(ShopOp.PresetLoad, "NPC");
        yield return MapTravel.Patiently(() => Battery.RepairGuns == Guns, Patience);
        Require(isCleared && Battery.RepairGuns == Guns);
        Note(
            $"equipment: clear -> repair {Battery.RepairGuns} guns 0 {isCleared}; set 'NPC' loaded -> repair guns 10 {Battery.RepairGuns == Guns}"
        );
        yield return Wait.For(Shows(ledger, Tab.Equipment, "11_equipment_set_loaded", 1.2));
        ledger.equipSub = EquipPage.Boosters;
        yield return Wait.For(Shows(ledger, Tab.Equipment, "12_booster", 1.2));
        // Leaves the equipment tab on the cannons page again before moving on to the depot.
        ledger.equipSub = EquipPage.Cannons;
        yield return Wait.For(Shows(ledger, Tab.Chandlery, "13_depot"));
    }
}
