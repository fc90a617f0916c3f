/*
 * Measures the ship's top speed without and with sails, then sinks her and looks at what remains.
 * Play carries out the orders in turn and calls Sail for each speed run, which leaves its result
 * in top. Pages only takes pictures of the ledger in between. The final counts come from Owned,
 * which reads the last profile snapshot, so a new one must be asked for after the sinking.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools.Probes;

/// Sails are bought, hoisted, make the ship faster, and are gone with her when she sinks.
public sealed class SailsProbe : Probe
{
    const double Run = 12;

    /// <summary>
    /// Sails are bought before they are hoisted. The last pause is longer because the sail bonus is
    /// read right after it.
    /// </summary>
    static readonly (ShopOp Order, string Sail, int Amount, double Pause)[] orders =
    [
        (ShopOp.BuySail, "bermuda", 4, 0.5),
        (ShopOp.BuySail, "spirit", 2, 0.5),
        (ShopOp.EquipSail, "bermuda", 4, 0.5),
        (ShopOp.EquipSail, "spirit", 2, 1.5),
    ];

    /// <summary>
    /// An iterator cannot have out parameters, so Sail answers through this field. It starts again
    /// from 0 on each run, which is why Play copies the first result into plain.
    /// </summary>
    float top;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        var loadout = Ship.Get<ShipLoadout>()!;
        Hull.DevSetHullServerRpc(1);
        Captain.DevGrant(0, 0, 200_000, 5_000, 0);
        yield return Wait.ForReal(1.5);
        yield return Wait.For(Sail());
        var plain = top;
        Motor.Stop();
        yield return Wait.ForReal(3);

        foreach (var (order, sail, amount, pause) in orders)
        {
            Captain.Shop(order, sail, 0, amount);
            yield return Wait.ForReal(pause);
        }
        Check(
            MathF.Abs(loadout.SailBonus - 0.212f) < 0.001f,
            $"hoisted 4 Bermuda (+ 2 Spirit refused): sail bonus {loadout.SailBonus:0.000} (expect 0.212)"
        );
        yield return Wait.For(Sail());
        Motor.Stop();
        // With hardly any speed in the first run the ratio becomes 0, which fails the range below
        // instead of dividing by almost nothing. A rise from 10 to 12.12 gives 1.212, one plus the
        // bonus.
        var ratio = plain > 0.1f ? top / plain : 0;
        Check(ratio is > 1.17f and < 1.25f, $"top speed {plain:0.00} -> {top:0.00} m/s, x{ratio:0.000} (expect ~1.212)");

        if (CaptainsLedgerWindow.Instance.OrNull() is { } ledger)
            yield return Wait.For(Pages(ledger));
        Hull.DevSetHullServerRpc(0.01f);
        yield return Wait.ForReal(0.5);
        Hull.DevSinkSelfServerRpc();
        yield return MapTravel.Patiently(() => Hull.IsSunk, 6);
        yield return Wait.ForReal(2);
        // Without this the counts below could still be those from before the sinking.
        Captain.RequestSnapshotServerRpc();
        yield return Wait.ForReal(1.5);
        var (bermuda, spirit) = (Owned("bermuda"), Owned("spirit"));
        Check(
            Hull.IsSunk && bermuda == 0 && spirit >= 2 && loadout.SailBonus < 0.001f,
            $"sunk {Hull.IsSunk}: Bermuda left {bermuda} (expect 0), Spirit in storage {spirit} (expect 2), sail bonus {loadout.SailBonus:0.000}"
        );
        Finish();
    }

    IEnumerator<Wait> Pages(CaptainsLedgerWindow ledger)
    {
        ledger.equipSub = EquipPage.Sails;
        ledger.Open(Tab.Equipment);
        yield return Wait.For(Snap("01_sails_tab", 1.5));
        ledger.fCat.Add(SailShelf);
        ledger.DebugShopView(0);
        ledger.Open(Tab.Foundry);
        yield return Wait.For(Snap("02_shop_sails", 1.5));
        // The filter and the sub-page are set back so that the ledger does not keep what the
        // pictures needed.
        ledger.fCat.Clear();
        ledger.equipSub = EquipPage.Cannons;
        ledger.Close();
    }

    /// The best speed of a straight run.
    IEnumerator<Wait> Sail()
    {
        // At 400 m the goal is too far to reach in 12 s below about 33 m/s, so she need not slow
        // down within the run.
        Motor.SailTo(Ship.Position + Ship.Forward * 400);
        top = 0;
        for (var until = Clock.Time + Run; Clock.Time < until; )
        {
            top = Math.Max(top, MathF.Abs(Motor.CurrentSpeed));
            yield return Wait.NextFrame;
        }
    }

    /// <summary>
    /// Without a snapshot this is 0 for both sails, and the check then fails on the Spirit count.
    /// </summary>
    static int Owned(string sail) =>
        CaptainProfile.LastSnapshot?.sails.Where(stack => stack.type == sail).Sum(static stack => stack.owned) ?? 0;
}
