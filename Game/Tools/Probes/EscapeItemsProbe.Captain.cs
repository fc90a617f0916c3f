/*
 * Checks what shop orders do to the captain's crew and to the design he sails. Orders go out
 * through Captain, and results are read back from the last profile snapshot and from the ship
 * herself. CrewCheck hires, compares effects, tries an admin's grant and lets one sailor's time
 * run out; its later steps build on the crew hired at the start. DesignCheck stands alone and
 * needs a design's id as its first value.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Ledger;

namespace Harrowdeep.Tools.Probes;

/// What the captain's own orders change: his crew, and the ship he sails.
public sealed partial class EscapeItemsProbe
{
    const string Boys = "powder_boys_1",
        Granted = "lookout_1";
    const int Explosive = 26;

    /// <summary>
    /// Hired in this order. The units set how long a hand stays: the powder boys' two must come out
    /// as two days.
    /// </summary>
    static readonly (string Id, int Units)[] hired =
    [
        ("master_gunner_1", 1),
        (Boys, 2),
        ("crown_warden_1", 3),
        ("crown_mercenary_1", 1),
        ("carpenter_1", 1),
    ];

    /// One who serves, and one who is yet to come.
    static readonly (string Key, string Picture)[] crewPages =
    [
        ("crown_warden", "crew_page_warden"),
        ("fury_handler", "crew_page_coming_later"),
    ];

    /// <summary>
    /// Read afresh from the battery at each use, so a value for later comparison has to be kept in
    /// a local.
    /// </summary>
    float Reload => Ship.Get<ShipCannonBattery>()!.CooldownSeconds;

    /// <summary>
    /// Doesn't learn whether the order was accepted: the pause gives the answer time to arrive, and
    /// the caller judges by the snapshot.
    /// </summary>
    IEnumerator<Wait> Order(ShopOp order, string id, int amount, double pause)
    {
        Captain.Shop(order, id, 0, amount);
        yield return Wait.For(pause);
    }

    IEnumerator<Wait> CrewCheck(IReadOnlyList<string> values)
    {
        Captain.DevGrant(0, 0, 10_000_000, 100_000, 0);
        yield return Wait.For(2);
        // Taken before the first hire, as the measure for what the crew gains.
        var before = Reload;
        foreach (var (id, units) in hired)
            yield return Wait.For(Order(ShopOp.BuyCrew, id, units, 1.2));
        yield return Wait.For(Order(ShopOp.CrewAboard, "crown_warden_1", 0, 1.2));
        yield return Wait.For(Order(ShopOp.CrewAboard, "crown_mercenary_1", 1, 1.2));
        yield return Wait.For(Order(ShopOp.CrewAshore, "master_gunner_1", 1, 1.5));

        // One `now` serves all the sums below, so no hand can expire between them. Without a
        // snapshot the empty profile fails the Require.
        var (p, now) = (CaptainProfile.LastSnapshot ?? new ProfileData(), CrewEffects.NowUnix);
        var stats = CrewEffects.Compute(p, now);
        string[] serving = [.. p.crew.Where(owned => CrewEffects.Serving(p, owned, now)).Select(static owned => owned.id)];
        // A missing hand makes the whole sum null and so -1. The tolerance of 0.01 days is 864 s,
        // which covers the time since the purchase.
        var (used, reload, days) = (
            CrewEffects.Used(p, now),
            Reload,
            (p.crew.Find(static owned => owned.id == Boys)?.expiresUnix - now) / 86400.0 ?? -1
        );
        // The mercenary must not serve and the gunner must, although the last orders asked for the
        // opposite. A reload of 4.00 s before has to be below 3.40 s now.
        Require(
            serving.Length == 4
                && !serving.Contains("crown_mercenary_1")
                && serving.Contains("master_gunner_1")
                && used == 1
                && stats.Capacity == 4
                && Math.Abs(stats.HitPct - 5) < 0.01
                && stats.NpcDodgePct >= 49
                && reload < 0.85 * before
                && Math.Abs(days - 2) < 0.01
        );
        Note(
            $"aboard [{string.Join(',', serving)}] {used}/{stats.Capacity}; hit +{stats.HitPct}%, npc dodge {stats.NpcDodgePct}%, repair +{stats.RepairValue}, reload {before:0.00}s -> {reload:0.00}s, powder boys {days:0.00} days"
        );

        var shots = Loadout.Count(Explosive);
        Captain.Shop(ShopOp.BuyCrew, "quartermaster_1", 0, 1);
        var waited = 0.0;
        // An admin's shot never runs low.
        bool IsStocked() => Loadout.Count(Explosive) > 499 || Loadout.IsUnlimited(Explosive);
        for (; !IsStocked() && waited < 9; waited += 0.25)
            yield return Wait.For(0.25);
        Note($"quartermaster: explosive {shots} -> {Loadout.Count(Explosive)} in {waited:0.0} s");
        // With 100 shots or more beforehand no refill is asked for; below that the stock must have
        // come within the 9 s.
        Require(shots > 99 || IsStocked());
        var ledger = CaptainsLedgerWindow.Instance.OrNull();
        if (ledger != null)
            yield return Wait.For(CrewPages(ledger));
        yield return Wait.For(AskForGrant(ledger));

        // Two seconds to live and five to wait, so that the end and its snapshot are both past
        // when the profile is read.
        Captain.DevCrewExpireIn(Boys, 2);
        yield return Wait.For(5);
        p = CaptainProfile.LastSnapshot ?? new ProfileData();
        // Someone missing from the list counts as aboard here, so the Require below passes only if
        // the powder boys are still listed but no longer serve.
        var aboard = p.crew.Find(static owned => owned.id == Boys) is not { } boys || CrewEffects.Serving(p, boys, CrewEffects.NowUnix);
        Note($"after expiry: powder boys aboard={aboard}, reload {Reload:0.00}s");
        // The loss has to show in the guns too: at least 0.1 s slower than with the full crew.
        Require(!aboard && Reload > reload + 0.1f);
        Finish();
    }

    IEnumerator<Wait> CrewPages(CaptainsLedgerWindow ledger)
    {
        ledger.Open(CaptainsLedgerWindow.Tab.Crew);
        yield return Wait.For(1.5);
        yield return Wait.For(Shot("crew_page"));
        foreach (var (key, picture) in crewPages)
        {
            ledger.SelectCrew(key);
            yield return Wait.For(1);
            yield return Wait.For(Shot(picture));
        }
    }

    /// As a changed client could send it: a sailor for nothing, whom only an admin gets.
    IEnumerator<Wait> AskForGrant(CaptainsLedgerWindow? ledger)
    {
        var order = new AdminRequest
        {
            rid = 1,
            op = AdminRequest.Command,
            line = $"crew grant {CaptainProfile.LastSnapshot?.uid} {Granted}",
        };
        // Sent straight to the server's channel, past the admin panel, so that the answer rests on
        // what the server decides.
        NetSession.Current.Messages.ToServer(AdminRequest.Channel, Json.Write(order));
        yield return Wait.For(2.5);
        var isGranted = CaptainProfile.LastSnapshot?.crew.Exists(static owned => owned.id == Granted) == true;
        Note($"admin grant {Granted} -> {isGranted}");
        // Works both ways: an admin must get the sailor, and anyone else must not.
        Require(isGranted == AdminPanel.IAmAdmin);
        if (!ledger)
            yield break;
        // Relies on CrewPages having left the ledger open at the crew tab.
        ledger.SelectCrew("lookout");
        yield return Wait.For(1);
        yield return Wait.For(Shot("crew_page_granted"));
        ledger.Close();
    }

    IEnumerator<Wait> DesignCheck(IReadOnlyList<string> values)
    {
        var id = values[0];
        yield return Wait.For(Order(ShopOp.EquipDesign, id, 1, 4));
        // Asks for a fresh snapshot, so that activeDesign isn't read from one older than the
        // order.
        Captain.RequestSnapshotServerRpc();
        yield return Wait.For(1.5);
        var active = CaptainProfile.LastSnapshot?.activeDesign;
        // Looks through hidden parts as well, and accepts either the design's visual by its prefix
        // or a part named just like the id.
        var isSeen = Ship.Tree(withInactive: true)
            .Any(place => place.Name.Contains("Visual_Design_" + id, StringComparison.Ordinal) || place.Name == id);
        yield return Wait.For(Shot($"design_{id}_sea"));
        Motor.SailTo(Ship.Position + Ship.Forward * 80);
        yield return Wait.For(5);
        yield return Wait.For(Shot($"design_{id}_sailing"));
        // Both are needed: the profile may name the design while the ship doesn't wear it.
        Finish(active == id && isSeen, $"active design {active}, visual on the ship {isSeen}, admin {Loadout.AdminStock}");
    }
}
