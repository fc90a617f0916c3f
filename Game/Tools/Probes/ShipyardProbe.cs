/*
 * Opens the captain's ledger at the ships and photographs a row of designs on the turntable, then
 * goes to the foundry, where the turning hull must be gone. The verdict rests on two readings of
 * the same scene object, one for each tab; the pictures, the frame rate and the admin's galley are
 * for whoever looks through the results. The design being sailed is noted before others are
 * selected, so that it can be chosen again at the end.
 */
using Harrowdeep.UI;
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Ledger;

namespace Harrowdeep.Tools.Probes;

/// Looks through the drydock: a locked hull, an event's, an admin's, one turned and brought close; the shop must have no hull on show.
public sealed class ShipyardProbe : Probe
{
    const string Turning = "LedgerCanvas//Drydock//Hull";

    protected override string NoShip => "no ledger";

    protected override IEnumerator<Wait> Play()
    {
        if (CaptainsLedgerWindow.Instance.OrNull() is not { } ledger)
        {
            Finish(false, "no ledger");
            yield break;
        }
        yield return Wait.ForReal(3);
        ledger.Open(CaptainsLedgerWindow.Tab.Ships);
        yield return Wait.For(Snap("01_sailing", 1.6));
        // A hull that is missing and one that is inactive both count as off, here and on the
        // foundry tab.
        var isOn = Interface.Find(Turning) is { IsActive: true };
        yield return Wait.For(CountFrames());
        // Must be read before Show selects another design. With no snapshot it is empty, and the
        // step back to the sailed design is left out.
        var sailed = ledger.Snapshot?.activeDesign ?? "";
        yield return Wait.For(Show(ledger, "elite_22", "02_locked_elite22", 1.2));
        yield return Wait.For(Show(ledger, "ev_reaper", "03_event", 1.2));
        var isAdmin = AdminPanel.IAmAdmin;
        if (isAdmin)
            yield return Wait.For(Show(ledger, "admin_galley", "04_admin_galley", 1.4));

        DesignTurntable.Spin(120);
        DesignTurntable.Zoom(3);
        yield return Wait.For(Snap("05_turned_zoomed", 0.6));
        // Takes back the zoom of 3, so the last hull is seen from the usual distance; the spin is
        // not taken back.
        DesignTurntable.Zoom(-3);
        if (sailed.Length > 0)
            ledger.SelectDesign(sailed);
        yield return Wait.For(Snap("06_back_to_sailing", 1));

        ledger.Open(CaptainsLedgerWindow.Tab.Foundry);
        yield return Wait.ForReal(0.8);
        var isOff = Interface.Find(Turning) is not { IsActive: true };
        yield return Wait.For(Snap("07_foundry_window", 0.2));
        ledger.Close();
        Finish(isOn && isOff, $"drydock on Shipyard {isOn}, off on Foundry {isOff}, admin {isAdmin}, sailing {sailed}");
    }

    /// Without a graphics card, too, the hull must turn.
    static IEnumerator<Wait> CountFrames()
    {
        // Frames passed divided by unscaled seconds passed: 120 frames in 2 seconds are logged as
        // 60.0. The number goes to the log and has no part in the verdict.
        var (frame, at) = (Clock.Frame, Clock.Unscaled);
        yield return Wait.ForReal(2);
        Log.Info($"The drydock turns at {(Clock.Frame - frame) / (Clock.Unscaled - at):0.0} frames a second");
    }

    IEnumerator<Wait> Show(CaptainsLedgerWindow ledger, string design, string picture, double pause)
    {
        ledger.SelectDesign(design);
        yield return Wait.For(Snap(picture, pause));
    }

    protected override string PictureName(string name) => name + ".png";
}
