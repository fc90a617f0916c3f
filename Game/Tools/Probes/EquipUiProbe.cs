/*
 * Walks through the ledger's pages for pictures, then drops a mounted gun on the storage and
 * confirms a smaller number in the window that asks. The proof is in the profile: the mounted guns
 * before and after must differ by exactly that number.
 */
using Harrowdeep.Captains;
using Harrowdeep.UI.Ledger;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools.Probes;

/// Guns are dragged onto the storage: the window asks how many, and so many come down.
public sealed class EquipUiProbe : Probe
{
    const int Taken = 2;

    protected override string PictureName(string name) => name + ".png";

    /// <summary>
    /// Sums all cannon types, and gives 0 before the first snapshot.
    /// </summary>
    static int Mounted => CaptainProfile.LastSnapshot?.cannons.Sum(static stack => stack.equipped) ?? 0;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        if (Instance.OrNull() is not { } ledger)
        {
            Finish(false, "no ledger");
            yield break;
        }
        ledger.Open(Tab.Foundry);
        yield return Wait.For(Snap("01_shop_featured", 1.5));
        ledger.DebugShopView(0);
        yield return Wait.For(Snap("02_shop_items", 1.2));
        ledger.DebugShopView(2);
        yield return Wait.For(Snap("02b_shop_ships", 1.2));
        ledger.Open(Tab.Ships);
        yield return Wait.For(Snap("02c_shipyard", 1.5));
        ledger.Open(Tab.Equipment);
        yield return Wait.For(Snap("03_equipment", 1.4));

        var before = Mounted;
        var type = ledger.DebugDropFirstMounted();
        yield return Wait.ForReal(0.8);
        // Read before the confirmation, while the window should still be open.
        var isAsked = type != null && ledger.DebugMoveDialogOpen;
        yield return Wait.For(Snap("04_amount_window", 0.2));
        ledger.DebugConfirmMove(Taken);
        // Ends at the first snapshot with another count, or after 5 s of pauses; the check then
        // sees no change and fails.
        for (var waited = 0.0; Mounted == before && waited < 5; waited += 0.25)
            yield return Wait.ForReal(0.25);
        yield return Wait.ForReal(0.8);
        var after = Mounted;
        yield return Wait.For(Snap("05_after_unmount_2", 0.2));
        // From 22 mounted guns, 20 passes; 21 or 19 doesn't.
        Finish(
            isAsked && before == after + Taken,
            $"dropped {type} on storage: amount window {isAsked}; mounted {before} -> {after} (expect -{Taken})"
        );
    }
}
