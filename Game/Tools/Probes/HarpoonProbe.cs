/*
 * Checks that harpoons are spent and do damage as ordered, first by a single shot and then by
 * automatic attack. Play makes sure of the starter stock, buys and loads iron harpoons, and
 * searches the listed spots for a monster with enough hull. Hunt then compares harpoons used with
 * hull lost, through `loadout`, `battery` and `iron`, which Play must have set before.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Harpoons against sea monsters: one for each order, one for each reload, each for its own damage.
public sealed class HarpoonProbe : Probe
{
    const int StarterHarpoons = 199;
    /// <summary>
    /// The least hull is above the damage of one harpoon, so a monster at full count outlives the
    /// first hit and its loss can be measured.
    /// </summary>
    const float LeastHull = 300,
        IronDamage = 250;

    /// From the middle of the region where monsters live.
    static readonly Vector3[] spots =
    [
        new(0, 0, 320),
        new(-150, 0, 380),
        new(150, 0, 380),
        new(-300, 0, -300),
        new(300, 0, -300),
        new(-350, 0, 100),
        new(350, 0, 100),
        new(0, 0, -380),
        new(0, 0, 0),
    ];

    ShipLoadout loadout = null!;
    ShipCannonBattery battery = null!;
    /// <summary>
    /// The catalog index of the iron harpoon, by which it is counted, loaded and compared with the
    /// selection.
    /// </summary>
    int iron;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        loadout = Ship.Get<ShipLoadout>()!;
        battery = Ship.Get<ShipCannonBattery>()!;
        iron = LoadoutCatalog.IndexOf("harpoon_iron");
        // The comparison is strict, so 200 or more are needed.
        var hasStarters = loadout.Count(LoadoutCatalog.CopperHarpoon) > StarterHarpoons;
        Note($"starter Copper Harpoons {loadout.Count(LoadoutCatalog.CopperHarpoon)} -> {hasStarters}");
        Require(hasStarters);
        yield return Wait.For(Order(ShopOp.BuyItem, "harpoon_iron", 20));
        loadout.Use(iron);
        yield return Wait.ForReal(1);
        var isLoaded = loadout.Count(iron) > 19 && loadout.SelectedHarpoon == iron;
        Note($"Iron Harpoons aboard {loadout.Count(iron)}, loaded {LoadoutCatalog.All[loadout.SelectedHarpoon].Id} -> {isLoaded}");
        Require(isLoaded);

        yield return Wait.For(RiseToLevel2());
        ShipHullHealth? monster = null;
        // If the region isn't found, a fixed offset takes its place and the search goes on there.
        var waters = SeaWorld.Get("palmshade")?.offset ?? new Vector3(1200, 0, 0);
        foreach (var spot in spots)
        {
            Motor.DevTeleport(waters + spot, Quaternion.Identity);
            yield return Wait.ForReal(4);
            // After four seconds at a spot, takes the nearest monster that is afloat and has
            // enough hull; null sends the loop to the next spot.
            monster = Live.All<ShipHullHealth>()
                .ToArray()
                .Where(static ship => !ship.IsSunk && ship.Hp >= LeastHull && ShipCannonBattery.IsMonster(ship))
                .MinBy(ship => Vector3.Distance(ship.Position, Ship.Position));
            if (monster)
                break;
        }
        if (!monster)
        {
            Finish(false, Notes + "no sea monster found in 2-1");
            yield break;
        }
        yield return Wait.For(Hunt(monster));
        Finish();
    }

    IEnumerator<Wait> Hunt(ShipHullHealth monster)
    {
        Hull.DevSetHullServerRpc(1);
        Ship.Get<ShipTargeting>()!.HoldAttackTarget(monster); // or she has swum on before the first throw
        // Puts the ship 22 behind the monster on the same heading; the wait below then makes sure
        // that they are within 40 of each other.
        Motor.DevTeleport(monster.Position - monster.Object.Forward * 22, monster.Rotation);
        yield return Wait.ForReal(1.5);
        yield return MapTravel.Patiently(() => Vector3.Distance(monster.Position, Ship.Position) < 40, 8);
        Ship.Get<ShipTargeting>()!.SetManual(monster);
        yield return Wait.ForReal(0.5);

        // Noted directly before the shot, so that the differences belong to this one order.
        var (hull, held, gap) = (monster.Hp, loadout.Count(iron), ShipReach.Gap(Ship, monster.Object));
        battery.Fire();
        // A running cooldown shows that the order was taken. It is only reported; the verdict
        // rests on harpoon and hull.
        var isThrown = battery.HarpoonCooldownRemaining > 0;
        yield return MapTravel.Patiently(() => HullOf(monster) < hull, 10);
        yield return Wait.ForReal(1);
        // From 1000 the hull must fall by at least 249, one less than the full damage to allow for
        // rounding. If fewer than 250 were left, losing all but one point is enough.
        var isHit = held - loadout.Count(iron) == 1 && hull - HullOf(monster) >= Math.Min(IronDamage - 1, hull - 1);
        Note(
            $"monster {monster.Name}, {gap:0} m away: one Fire, ordered {isThrown} -> {held - loadout.Count(iron)} harpoon, hull {hull:0} -> {HullOf(monster):0} -> {isHit}"
        );
        Require(isHit);
        yield return Wait.ForReal(4.5);

        (hull, held) = (HullOf(monster), loadout.Count(iron));
        battery.AutoAttack = true;
        yield return Wait.ForReal(2.5);
        yield return Wait.For(Snap("01_harpoon_throw"));
        yield return Wait.ForReal(11);
        yield return MapTravel.Patiently(() => held - loadout.Count(iron) > 1, 30); // a busy server's clock is slow
        // The attack stops before the last second's wait, so a harpoon in the air can land before
        // throws and damage are compared.
        battery.AutoAttack = false;
        yield return Wait.ForReal(1);
        var thrown = held - loadout.Count(iron);
        var lost = hull - HullOf(monster);
        // Three throws must take at least 742.5, or, with only 500 left, at least 499. A single
        // throw fails, since repeated reloading is what is tested.
        var isHunted = thrown > 1 && lost >= Math.Min(thrown * IronDamage * 0.99f, hull - 1);
        Note($"harpoons: {thrown} thrown, monster {hull:0} -> {HullOf(monster):0} (-{lost:0}, expect {IronDamage} each) -> {isHunted}");
        Require(isHunted);
        yield return Wait.ForReal(0.3);
        yield return Wait.For(Snap("02_after_harpoons"));
    }

    /// <summary>
    /// A monster that has sunk or gone counts as 0, so a kill shows up as the loss of all the hull
    /// it had left.
    /// </summary>
    static float HullOf(ShipHullHealth monster) => monster && !monster.IsSunk ? monster.Hp : 0;
}
