/*
 * Fits the ship with repair guns, finds a friend's damaged ship, fires two kinds of repair shot at
 * it and compares hull gained with balls spent; then it walks through shop and equipment sets. The
 * steps depend on each other: Arm supplies guns and shots, FindMate sets the mate that Mend and
 * Volleys need, and Sets saves the guns that Arm fitted. Volleys leaves its result in gained and
 * spent, which Mend reads after each call. Without a mate, or without a ledger window, the probe
 * ends early as failed.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Guns that mend a friend's hull: bought, loaded and fired; and the shop and the sets that they come through.
public sealed partial class RepairCannonProbe : DuelProbe
{
    /// <summary>
    /// Level1 and Level2 are fixed places in LoadoutCatalog.All, whereas hardBoiled is looked up by
    /// its id. Arm buys by id and then counts by these numbers, so the two have to agree when the
    /// catalog changes.
    /// </summary>
    const int Level1 = 86,
        Level2 = 87,
        Guns = 10;
    const double Patience = 20; // for what takes a moment on a machine that does nothing else

    static readonly (string Id, int Amount)[] bought = [("repair_ammo", 2000), ("repair_ammo_2", 1000), ("hard_boiled", 300)];

    static readonly int hardBoiled = LoadoutCatalog.IndexOf("hard_boiled");

    /// <summary>
    /// Null until FindMate succeeds; Volleys relies on it being set.
    /// </summary>
    ShipHullHealth? mate;
    /// <summary>
    /// Overwritten by each call of Volleys, so a value needed later must be copied first.
    /// </summary>
    float gained;
    int spent;

    static string Said(bool holds) => holds ? "ok" : "FAIL";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(Arm());
        yield return Wait.For(FindMate());
        if (!mate)
        {
            Finish(false, Notes + "no mate ship in sight");
            yield break;
        }
        yield return Wait.For(Mend());
        if (CaptainsLedgerWindow.Instance.OrNull() is not { } ledger)
        {
            Note("no ledger window");
            Finish(false, Notes);
            yield break;
        }
        yield return Wait.For(Buy(ledger));
        yield return Wait.For(Sets(ledger));
        ledger.Close();
        Finish();
    }

    IEnumerator<Wait> Arm()
    {
        Captain.DevGrant(0, 0, 2_000_000, 100_000, 0);
        yield return Wait.ForReal(1.5);
        // The loop below reads the fitted cannons from the last snapshot, so a new one is asked
        // for and given time to arrive.
        Captain.RequestSnapshotServerRpc();
        yield return Wait.ForReal(1.5);
        // The old guns come off first to make room. The array is a copy, so it stays whole while
        // the orders and pauses run; without a snapshot there is nothing to take off.
        foreach (var stack in CaptainProfile.LastSnapshot?.cannons.Where(static stack => stack.equipped > 0).ToArray() ?? [])
        {
            Captain.Shop(ShopOp.Unequip, stack.type, stack.level, 10);
            yield return Wait.ForReal(0.3);
        }
        Captain.Shop(ShopOp.BuyCannon, "repair1", 0, Guns);
        yield return Wait.ForReal(0.6);
        Captain.Shop(ShopOp.Equip, "repair1", 0, Guns);
        yield return MapTravel.Patiently(() => Battery.RepairGuns == Guns, Patience);
        foreach (var (id, amount) in bought)
        {
            Captain.Shop(ShopOp.BuyAmmoShots, id, 0, amount);
            // Compares the whole stock, so shots that were already aboard can end the wait early.
            yield return MapTravel.Patiently(() => Aboard(Loadout, id) >= amount, Patience);
        }
        Require(
            Battery.RepairGuns == Guns && Loadout.Count(Level1) >= 2000 && Loadout.Count(Level2) >= 1000 && Loadout.Count(hardBoiled) >= 300
        );
        Note(
            $"repair guns {Battery.RepairGuns} (broadside guns {Battery.Guns}), range {Battery.RepairRange:0} m, reload {Battery.RepairCooldownSeconds:0.0} s; "
                + $"hold repair {Loadout.Count(Level1)} / L2 {Loadout.Count(Level2)} / hard boiled {Loadout.Count(hardBoiled)}"
        );
        // Remembered to show that choosing a repair shot leaves the broadside's own choice alone:
        // one SelectAmmo call serves both, and the two selections must stay apart.
        var shot = Loadout.SelectedAmmo;
        Loadout.SelectAmmo(Level1);
        yield return Wait.ForReal(1);
        var isApart = Loadout.SelectedAmmo == shot && Loadout.SelectedRepairAmmo == Level1;
        Require(isApart);
        Note(
            $"select Repair Ammunition: broadside shot stays {LoadoutCatalog.All[Loadout.SelectedAmmo].Id}, repair guns {LoadoutCatalog.All[Loadout.SelectedRepairAmmo].Id} -> {Said(isApart)}"
        );
    }

    IEnumerator<Wait> FindMate()
    {
        // Looks up to 40 times, a second apart, which gives the friend's client time to join.
        for (var looks = 0; looks < 40 && !mate; looks++)
        {
            mate = Live.All<ShipHullHealth>()
                .ToArray()
                .FirstOrDefault(ship => ship.Object != Ship && ship is { IsPlayerShip: true, IsSunk: false });
            if (!mate)
                yield return Wait.ForReal(1);
        }
        if (!mate)
            yield break;
        // Beside the friend and on the same heading, so the two ships lie broadside to broadside.
        Motor.DevTeleport(mate.Position + 34 * mate.Object.Right, mate.Rotation);
        yield return Wait.ForReal(2.5);
        // Waits up to 15 s for the friend to be battered. His own probe sets the hull to 0.3,
        // under the 0.35 asked for here; a full hull would leave nothing to gain.
        for (var waits = 0; mate.Normalized > 0.35f && waits < 30; waits++)
            yield return Wait.ForReal(0.5);
        Targeting.SetManual(mate);
        yield return Wait.ForReal(0.5);
        Require(Targeting.Friend == mate && Battery.RepairTarget == mate && Battery.RepairInReach);
        Note(
            $"mate {mate.Name} at {100 * mate.Normalized:0} %, gap {ShipReach.Gap(Ship, mate.Object):0} m: friend {Targeting.Friend == mate}, in repair reach {Battery.RepairInReach}"
        );
    }

    IEnumerator<Wait> Mend()
    {
        yield return Wait.For(Volleys(Level1, "01_repair_volley", 1.2));
        var isMended = spent >= Guns && gained > 100;
        // Copied before the second round overwrites gained and spent. With no ball spent it is 0
        // instead of a division by zero.
        var each = spent < 1 ? 0 : gained / spent;
        Require(isMended);
        Note($"Repair Ammunition: mate +{gained:0} hull over 3 volleys, {spent} balls spent -> {Said(isMended)}");
        Loadout.SelectAmmo(Level2);
        yield return Wait.ForReal(1.5);
        yield return Wait.For(Volleys(Level2, "02_repair_level2", 1));
        yield return Wait.ForReal(1);
        // The better shot is judged by the catalog's RepairAmmo values; the measured hull per ball
        // goes into the note but does not decide.
        var isBetter =
            gained > 0
            && spent >= 2 * Guns
            && Loadout.SelectedRepairAmmo == Level2
            && LoadoutCatalog.All[Level2].RepairAmmo > LoadoutCatalog.All[Level1].RepairAmmo;
        Require(isBetter);
        Note(
            $"Level 2: +{gained:0} hull for {spent} balls ({(spent < 1 ? 0 : gained / spent):0.0}/ball vs {each:0.0}/ball) -> {Said(isBetter)}"
        );
        Loadout.SelectAmmo(hardBoiled);
        yield return MapTravel.Patiently(() => Loadout.SelectedAmmo == hardBoiled, Patience);
        Check(Loadout.SelectedAmmo == hardBoiled, "Hard Boiled loaded as broadside shot");
    }

    /// Some volleys at the friend: what they mended and cost.
    IEnumerator<Wait> Volleys(int ammo, string picture, double pause)
    {
        // Hull and stock before the first shot; the results are the differences to these.
        var (hull, shots) = (mate!.Hp, Loadout.Count(ammo));
        Battery.AutoRepair = true;
        Battery.FireRepair();
        yield return Wait.For(Snap(picture, pause));
        // Room for repeated volleys: with a reload of 5 s this waits 12 s, enough for shots at 0,
        // 5 and 10 s. If fewer than 2 * 10 = 20 balls are gone by then, the next line waits up to
        // 20 s more.
        yield return Wait.ForReal(2 * Battery.RepairCooldownSeconds + 2);
        yield return MapTravel.Patiently(() => shots - Loadout.Count(ammo) >= 2 * Guns, Patience);
        // Switched off before measuring, so the guns do not go on firing into the next round.
        Battery.AutoRepair = false;
        (gained, spent) = (mate.Hp - hull, shots - Loadout.Count(ammo));
    }
}
