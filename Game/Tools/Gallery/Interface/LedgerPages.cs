/*
 * Shows the real ledger window in the gallery, one page for each tab or state worth seeing. The
 * base class sets the scene, replaces any ledger window that is already there and opens its own on
 * the wanted tab with a made-up captain. The small classes below only choose the tab and, where a
 * page needs more than that, an action that sets up the window first.
 */
using Harrowdeep.UI.Ledger;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools;

/// A page of the captain's ledger, as a rich captain sees it, over open sea.
abstract class LedgerPage(Tab tab, Action<CaptainsLedgerWindow>? prepare = null) : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Ship("frigate", new(-22, 0, 0), 20);
        stage.Look(new(0, 0, 10), 0, 49, 115);
        // The program's own window would answer the same keys.
        Instance.OrNull()?.Object.Destroy();
        var ledger = new SceneObject("CaptainsLedger", stage.Root).Add<CaptainsLedgerWindow>();
        // Runs on the new window before it is shown, so the action can only rely on what the
        // window has before it is given a captain.
        prepare?.Invoke(ledger);
        ledger.DebugShow(tab, RichCaptain.Make());
    }
}

[Order(60)]
sealed class LedgerCaptain() : LedgerPage(Tab.Captain);

[Order(60)]
sealed class LedgerShips() : LedgerPage(Tab.Ships);

[Order(61)]
sealed class LedgerShopFeatured() : LedgerPage(Tab.Foundry);

/// <summary>
/// The two measured ledger pages build this one too, so a change here changes what they measure.
/// </summary>
[Order(61)]
sealed class LedgerShopItems() : LedgerPage(Tab.Foundry, static ledger => ledger.DebugShopView(0));

[Order(61)]
sealed class LedgerShopShips() : LedgerPage(Tab.Foundry, static ledger => ledger.DebugShopView(2));

[Order(61)]
sealed class LedgerShopDetail() : LedgerPage(Tab.Foundry, static ledger => ledger.SelectCannon("pdr24"));

[Order(61)]
sealed class LedgerShopCart() : LedgerPage(Tab.Foundry, static ledger =>
    {
        /// <summary>
        /// The cart is filled before the view is chosen, so the view already finds these entries.
        /// </summary>
        ledger.cart.AddRange([("g:skull", 200), ("c:pdr50", 2), ("g:reinforced_explosive", 2345)]);
        ledger.DebugShopView(1);
    });

[Order(62)]
sealed class LedgerDecks() : LedgerPage(Tab.Decks);

[Order(62)]
sealed class LedgerDepot() : LedgerPage(Tab.Chandlery);

[Order(62)]
sealed class LedgerCrew() : LedgerPage(Tab.Crew, static ledger => ledger.SelectCrew("crown_mercenary"));

[Order(62)]
sealed class LedgerRank() : LedgerPage(Tab.Rank);

[Order(63)]
sealed class LedgerEquipment() : LedgerPage(Tab.Equipment);

[Order(63)]
sealed class LedgerSails() : LedgerPage(Tab.Equipment, static ledger => ledger.equipSub = EquipPage.Sails);
