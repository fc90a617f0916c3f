/*
 * Fills the captain's logbook, opens the ledger and waits up to ten seconds for a profile snapshot
 * to arrive through CaptainProfile.SnapshotReceived. Take keeps the latest one in a field, which
 * Play polls and then judges: it must be there and show some gold. The shop and the decks are
 * photographed either way.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools.Probes;

/// A logbook full to the brim doesn't keep the captain's record from reaching him.
public sealed class SnapshotProbe : Probe
{
    /// <summary>
    /// Goes into the report alone; the fill itself is not told this number.
    /// </summary>
    const int Lines = 1500;

    ProfileData? arrived;

    protected override string PictureName(string name) => name + ".png";

    void Take(ProfileData profile) => arrived = profile;

    /// <summary>
    /// The event is static and would otherwise hold on to this probe after its end. Removing a
    /// handler that was not added does no harm, as when the run stops for want of a ledger.
    /// </summary>
    protected override void OnDestroy() => CaptainProfile.SnapshotReceived -= Take;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        Captain.DevFillLogbook();
        yield return Wait.ForReal(2);
        if (Instance.OrNull() is not { } ledger)
        {
            Finish(false, "no ledger");
            yield break;
        }
        // Subscribed after the fill and before the ledger opens, so a snapshot from before the
        // fill can't pass for the answer.
        CaptainProfile.SnapshotReceived += Take;
        ledger.Open(Tab.Chandlery);
        for (var waited = 0.0; arrived == null && waited < 10; waited += 0.25)
            yield return Wait.ForReal(0.25);
        yield return Wait.For(Snap("01_shop_full_logbook", 1));
        ledger.Open(Tab.Decks);
        yield return Wait.For(Snap("02_decks_full_logbook", 1.2));
        ledger.Close();
        var isGood = arrived is { gold: > 0 };
        var told = arrived == null ? "NOT received" : $"received (gold {arrived.gold:N0}, {arrived.cannons.Count} cannon stacks)";
        Finish(isGood, $"logbook filled to {Lines}; snapshot after the fill: {told} -> {isGood}");
    }
}
