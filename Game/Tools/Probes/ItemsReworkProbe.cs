/*
 * Buys four kinds of goods and checks by numbers what three of them do: a rocket's damage, a range
 * bonus and a mended hull. `Goods` has to come first, since the later steps use up what it bought.
 * `Skyfire`, `Windstorm` and `Blessing` each read a value, use the item, wait and compare.
 * Pictures of the shop and equipment pages come last, if the ledger window exists.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;
using static Harrowdeep.UI.Ledger.CaptainsLedgerWindow;

namespace Harrowdeep.Tools.Probes;

/// A rocket on a hostile ship, a switched-on range bonus, a hull mended at once.
public sealed class ItemsReworkProbe : Probe
{
    static readonly (string Id, int Amount)[] goods =
    [
        ("thunder_rocket", 5),
        ("windstorm", 20),
        ("super_plates", 5),
        ("menders_draught", 2),
    ];

    /// <summary>
    /// Set at the start of `Play`; the other steps rely on it.
    /// </summary>
    ShipLoadout loadout = null!;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        loadout = Ship.Get<ShipLoadout>()!;
        yield return Wait.For(Goods());
        // If there is no such region the offset is zero, and the place is counted from the world's
        // origin.
        Motor.DevTeleport((SeaWorld.Get("emerald")?.offset ?? default) + new Vector3(200, 0, 120), Quaternion.Identity);
        yield return Wait.ForReal(4);
        var npc = Live.All<ShipHullHealth>()
            .ToArray()
            .Where(ship =>
                ship.Object != Ship
                && ship is { IsSunk: false, IsPlayerShip: false }
                && !ship.Name.StartsWith("Npc_Merchant", StringComparison.Ordinal)
            )
            .MinBy(ship => Vector3.Distance(ship.Position, Ship.Position));
        if (npc)
            yield return Wait.For(Skyfire(npc));
        else
        {
            // Counts as a failure, but the other items are still tested.
            Require(false);
            Note("no NPC in sight");
        }
        yield return Wait.For(Windstorm());
        // Moves away from the NPC just fired on, since damage taken while the hull mends would
        // upset the narrow range in `Blessing`.
        Motor.DevTeleport(new Vector3(0, 0, -300), Quaternion.Identity);
        yield return Wait.ForReal(8);
        yield return Wait.For(Blessing());
        if (CaptainsLedgerWindow.Instance.OrNull() is { } ledger)
            yield return Wait.For(Shelves(ledger));
        Finish();
    }

    IEnumerator<Wait> Goods()
    {
        foreach (var (id, amount) in goods)
        {
            var item = LoadoutCatalog.IndexOf(id);
            var before = loadout.Count(item);
            yield return Wait.For(Order(ShopOp.BuyItem, id, amount));
            yield return MapTravel.Patiently(() => loadout.Count(item) > before, 5);
            // The wait ends at any rise, but the count must fit exactly: 3 held and 5 bought must
            // give 8.
            Check(loadout.Count(item) == before + amount, $"bought {id}: {before} -> {loadout.Count(item)}");
        }
    }

    IEnumerator<Wait> Shelves(CaptainsLedgerWindow ledger)
    {
        // The view and filters are set before each `Open`, so that the page comes up with them.
        ledger.shopView = ShopView.Featured;
        ledger.Open(Tab.Foundry);
        yield return Wait.For(Snap("00_shop_featured", 1.5));
        ledger.shopView = ShopView.Items;
        ledger.fCat.Clear();
        ledger.fCat.UnionWith([4, 5]);
        ledger.Open(Tab.Foundry);
        yield return Wait.For(Snap("02_shop_items_buffs", 1.5));
        // Emptied again so that the filter does not carry over to the later shop pages.
        ledger.fCat.Clear();
        ledger.equipSub = EquipPage.Boosters;
        ledger.Open(Tab.Equipment);
        yield return Wait.For(Snap("03_booster", 1.5));
        ledger.equipSub = EquipPage.Cannons;
        ledger.shopView = ShopView.Ships;
        ledger.Open(Tab.Foundry);
        yield return Wait.For(Snap("04_shop_ships", 1.5));
        ledger.shopView = ShopView.Items;
        ledger.Close();
    }

    IEnumerator<Wait> Skyfire(ShipHullHealth npc)
    {
        // Places her 70 m astern of the NPC on the same heading, then gives both time to settle
        // before aiming.
        Motor.DevTeleport(npc.Position - npc.Object.Forward * 70, npc.Rotation);
        yield return Wait.ForReal(2.5);
        Ship.Get<ShipTargeting>()!.SetManual(npc);
        yield return Wait.ForReal(0.5);
        var hull = npc.Hp;
        loadout.Use(LoadoutCatalog.IndexOf("thunder_rocket"));
        yield return Wait.ForReal(3);
        // Asks for 400 points of damage, or all but one of a weaker hull: 1000 needs a loss of
        // 400, 300 needs 299.
        var isHit = hull - npc.Hp >= Math.Min(400, hull - 1);
        Note($"Skyfire on {npc.Name}: hull {hull:0} -> {npc.Hp:0} ({hull - npc.Hp:0}) -> {isHit}");
        Require(isHit);
        yield return Wait.For(Snap("01_skyfire"));
    }

    IEnumerator<Wait> Windstorm()
    {
        var storm = LoadoutCatalog.IndexOf("windstorm");
        // `Use` works as a switch here. If the bonus is already on, it is turned off first;
        // otherwise the next use would end it and `before` would already contain it.
        if (loadout.ToggleOn(storm))
        {
            loadout.Use(storm);
            yield return Wait.ForReal(1.5);
        }
        var before = loadout.RangeMultiplier;
        loadout.Use(storm);
        yield return Wait.ForReal(1.5);
        // Compares the ratio, so other bonuses do not matter: 1.20 to 1.60 is 1.333 and passes.
        // The lower bound of 0.01 keeps a zero from being divided by.
        var reaches = MathF.Abs(loadout.RangeMultiplier / Math.Max(before, 0.01f) - 1.33f) < 0.02f;
        Note($"Windstorm on: range multiplier {before:0.00} -> {loadout.RangeMultiplier:0.00} -> {reaches}");
        Require(reaches);
    }

    IEnumerator<Wait> Blessing()
    {
        // Half a hull leaves room to mend; near full, the gain could be cut short.
        Hull.DevSetHullServerRpc(0.5f);
        yield return Wait.ForReal(1);
        var before = Hull.Hp;
        loadout.Use(LoadoutCatalog.IndexOf("menders_draught"));
        yield return Wait.ForReal(1.5);
        // Both ends are excluded: a gain of 2500 passes, 2400 or 2600 does not.
        var mends = Hull.Hp - before is > 2400 and < 2600;
        Note($"Triton's Blessing: hull {before:0} -> {Hull.Hp:0} (+{Hull.Hp - before:0}) -> {mends}");
        Require(mends);
    }
}
