/*
 * Takes one captain through a fixed chain of orders, waits and checks in which each stage starts
 * from what the last one left. The shield must be filled before the blow, emptied by it before the
 * amulet, and still not full when the ship stops, or the later numbers prove nothing. Play reads a
 * value, acts, waits in real time and compares. It then asks the server for the doom check through
 * ShipLoadout and hands over to Hands for the crew that has nothing to do with the shield.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// The voodoo shield comes with a Hexwright, takes a blow before the hull does, amulets refill it, and it mends only where the ship
/// has lain still. Other hands reload harpoons and see farther.
public sealed class VoodooProbe : Probe
{
    /// <summary>
    /// Used for the shield of a third-grade Hexwright and also for the hull before the blow, so a
    /// change to either one breaks the checks.
    /// </summary>
    const float Whole = 27_500;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        var loadout = Ship.Get<ShipLoadout>()!;
        var amulet = LoadoutCatalog.IndexOf("ogoun_amulet");

        Captain.DevGrant(0, 0, 2_000_000, 5_000, 0);
        yield return Wait.ForReal(1.5);
        yield return Wait.For(Order(ShopOp.BuyItem, "ogoun_amulet", 3));
        // Counted after the purchase, so an amulet used up without a shield to fill shows as one
        // fewer.
        var held = loadout.Count(amulet);
        loadout.Use(amulet);
        yield return Wait.ForReal(1.5);
        Check(
            Hull.VpMax <= 0 && loadout.Count(amulet) == held,
            $"no Hexwright: shield {Hull.VpMax:0}, amulet kept {loadout.Count(amulet)}/{held}"
        );
        yield return Wait.For(Order(ShopOp.BuyCrew, "hexwright_3"));

        var before = Hull.Vp;
        yield return MapTravel.Patiently(() => Hull.VpMax > 0 && Hull.Vp >= Hull.VpMax - 1, 20);
        Check(
            MathF.Abs(Hull.VpMax - Whole) < 1 && Hull.Vp > Whole - 1,
            $"Hexwright 3 hired: shield {before:0} -> {Hull.Vp:0} / {Hull.VpMax:0} (expect 27 500, full within 20 s)"
        );
        yield return Wait.For(Snap("01_hud_shield"));

        // The blow is one more than the hull: 27 501 against a shield of 27 500 leaves the shield
        // at 0 and takes 1 from the hull, hence 27 499.
        var hull = Hull.Hp;
        Hull.DevSinkSelfServerRpc();
        yield return Wait.ForReal(1.5);
        Check(
            !Hull.IsSunk && Hull.Vp < 1 && MathF.Abs(Hull.Hp - (Whole - 1)) < 2,
            $"blow of {hull + 1:0}: afloat {!Hull.IsSunk}, shield {Hull.Vp:0}, hull {hull:0} -> {Hull.Hp:0} (expect 27 499)"
        );
        yield return Wait.For(Snap("02_hud_shield_gone"));

        yield return Wait.ForReal(1);
        // Read again just before use, so that only what comes after it counts; the amulet must
        // bring 1 500, less a little for rounding.
        before = Hull.Vp;
        loadout.Use(amulet);
        yield return Wait.ForReal(1.5);
        Check(Hull.Vp - before > 1499, $"Ogoun Amulet: shield {before:0} -> {Hull.Vp:0}");

        before = Hull.Vp;
        Motor.SailTo(Ship.Position + Ship.Forward * 250);
        yield return Wait.ForReal(12);
        Check(Hull.Vp <= before + 1, $"sailing 12 s: shield {before:0} -> {Hull.Vp:0} (no mending under way)");
        Motor.Stop();
        yield return Wait.ForReal(0.5);

        // Mending must not have begun 6 s into this wait, yet must show by 12 s. A gain of 6 000
        // proves it, or a full shield, where there was less than that left to gain.
        before = Hull.Vp;
        yield return Wait.ForReal(6);
        var notYet = Hull.Vp <= before + 1;
        yield return Wait.ForReal(6);
        Check(
            notYet && (Hull.Vp > before + 6000 || Hull.Vp > Hull.VpMax - 1),
            $"stopped: shield {before:0}, after 6 s {(notYet ? "unchanged" : "already mending")}, after 12 s {Hull.Vp:0}"
        );
        yield return Wait.For(Snap("03_hud_shield_mending"));

        // An old report would end the wait at once. The server sends none for a shield below 2
        // 000, and then Require fails on the null.
        loadout.DebugClearAuditReport();
        loadout.DevVoodooDoomCheck();
        yield return MapTravel.Patiently(() => loadout.DebugAuditReport != null, 6);
        Note($"Voodoo Doom: {loadout.DebugAuditReport ?? "no report"}");
        Require(loadout.DebugAuditReport?.Contains("all match", StringComparison.Ordinal) == true);
        yield return Wait.For(Hands());
        Finish();
    }

    /// <summary>
    /// Takes both values before hiring and compares afterwards: the reload with a fixed 4.5 s, the
    /// sight with its own earlier range.
    /// </summary>
    IEnumerator<Wait> Hands()
    {
        var battery = Ship.Get<ShipCannonBattery>()!;
        var (reload, sight) = (battery.HarpoonReloadNow, World.FogOfWar.Range);
        yield return Wait.ForReal(12); // nobody hires in a fight, and the doom was one
        yield return Wait.For(Order(ShopOp.BuyCrew, "deck_hands_1"));
        yield return Wait.For(Order(ShopOp.BuyCrew, "lookout_2"));
        // The same limit as in the check below, so the wait ends as soon as the check can pass.
        yield return MapTravel.Patiently(() => World.FogOfWar.Range > 1.09f * sight, 6);
        var (reloadNow, sightNow) = (battery.HarpoonReloadNow, World.FogOfWar.Range);
        Check(MathF.Abs(reloadNow - 4.5f) < 0.01f, $"Deck Hands: harpoon reload {reload:0.#} -> {reloadNow:0.#} s (expect 4.5)");
        Check(sightNow > 1.09f * sight, $"Lookout II: sight {sight:0} -> {sightNow:0} m");
    }
}
