/*
 * Orders the same cannon many times in one burst through the ledger window, in two rounds, and
 * checks that the answers and the guns owned add up. The answers come back as local notices:
 * Count, subscribed for the probe's lifetime, sorts them into the two counters that Buy resets,
 * waits on and compares.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain who buys one gun after the other from his ledger, twice, and holds the helm meanwhile. Every order has its answer, and only one.
/// `--orders-test GUNS FOLDER`
public sealed class OrdersProbe : Probe
{
    const string Gun = "pdr8";
    const double SteerEvery = 0.15,
        Patience = 60;

    int bought,
        refused;

    protected override IEnumerator<Wait> Play()
    {
        ShipLoadout.LocalNotice += Count;
        var guns = int.Parse(Values[0], CultureInfo.InvariantCulture);
        yield return Wait.For(Buy(guns, "at first"));
        yield return Wait.For(Buy(guns, "then"));
        Finish();
    }

    protected override void OnDestroy() => ShipLoadout.LocalNotice -= Count;

    IEnumerator<Wait> Buy(int guns, string when)
    {
        var owned = Owned;
        // Cleared before the first order goes out, so that the sums cover this round only.
        bought = refused = 0;
        for (var i = 0; i < guns; i++)
            CaptainsLedgerWindow.Instance!.Order(ShopOp.BuyCannon, Gun);
        for (var until = Clock.Unscaled + Patience; bought + refused < guns && Clock.Unscaled < until; )
        {
            Motor.SailTo(Ship.Position + new Vector3(0, 0, 100));
            yield return Wait.ForReal(SteerEvery);
        }
        // The notice may arrive before the profile snapshot that holds the new guns.
        yield return MapTravel.Patiently(() => Owned == owned + bought, 5);
        // With 5 orders, 3 bought and 2 refused, the pairs are (5, 3) and (5, 3); a lost answer
        // leaves 4 and fails.
        Check(
            (bought + refused, Owned - owned) == (guns, bought),
            $"{when} {guns} orders: {bought} carried out, {refused} refused, {Owned - owned} more guns"
        );
    }

    static int Owned => CaptainProfile.LastSnapshot?.Cannon(Gun, 0)?.owned ?? 0;

    void Count(string text, bool isGood)
    {
        if (text.StartsWith("Bought 1 ", StringComparison.Ordinal))
            bought++;
        else if (text.StartsWith("In combat", StringComparison.Ordinal))
            refused++;
    }
}
