using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Logbook;

namespace Harrowdeep.Tools.Probes;

/// What a captain pays for stands in his logbook, and a category shows its own lines only.
public sealed class LogbookProbe : Probe
{
    protected override string NoShip => "no ship or logbook window";
    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        if (LogbookWindow.Instance.OrNull() is not { } window) { Finish(false, NoShip); yield break; }
        yield return Wait.ForReal(3);
        Captain.Shop(ShopOp.BuyAmmoShots, "stone", 0, 100);
        yield return Wait.ForReal(1.5);
        window.Open();
        var isPaid = false;
        yield return Wait.For(Look(16, () => isPaid = Lines(window).Any(static line => line.c == "paid" && line.text.Contains("Stone Ammunition"))));
        var total = window.Last?.total ?? -1;
        yield return Wait.For(Snap("01_logbook_all", 0.3));
        window.Show("paid");
        var isOnlyPaid = false;
        yield return Wait.For(Look(12, () => isOnlyPaid = window.Last?.cat == "paid" && Lines(window).Length > 0 && Lines(window).All(static line => line.c == "paid")));
        yield return Wait.For(Snap("02_logbook_paid", 0.3));
        window.Close();
        Finish(isPaid && isOnlyPaid, $"captain {Captain.CaptainName}: paid line on page 1 {isPaid} ({total} entries), Paid filter {isOnlyPaid}; desktop layout");
    }

    static LogbookEntry[] Lines(LogbookWindow window) => window.Last?.rows ?? [];

    /// Every half second, until it is so.
    static IEnumerator<Wait> Look(int times, Func<bool> isSo)
    {
        for (var i = 0; i < times; i++)
        {
            yield return Wait.ForReal(0.5);
            if (isSo()) break;
        }
    }
}
