/*
 * Shows on the clients what captains use: casts, rocket hits and repairs. The server's calls
 * arrive with an item index and a target, and the catalog entry decides which effect is played. A
 * rocket's damage is known when the call comes, but number and sound wait for the callback at the
 * end of its flight. Without ItemFx, casts and repairs show nothing, and a rocket shows only its
 * number, at once.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Fx;
using Harrowdeep.Combat.Magic;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// What everyone in sight sees of the things a captain uses.
public sealed partial class ShipLoadout
{
    const float LeastNumber = 0.5f;

    /// Something was used; the target is a ship, a region of the sea or nobody.
    [ClientCall]
    public partial void ItemCastClientRpc(int item, ulong target);

    void OnItemCastClientRpc(int item, ulong target)
    {
        if (!ItemFx.Available || item < 0 || item >= catalog.Length)
            return;
        var (entry, fx) = (catalog[item], ItemFx.Ensure());
        // The number is a ship's id only for these two kinds of target; for a teleport it is a
        // region, which must not be looked up as a ship.
        var other = entry.Target is ActionTarget.Enemy or ActionTarget.Ally ? NetObject.Find(target).OrNull()?.Object : null;
        // csharpier-ignore
        switch (entry)
        {
            // The first case that fits wins, so whatever is aimed at an enemy ends here, even when
            // it shows nothing. Fog goes before the mark, and the mark is only for items that
            // neither slow nor carry a rocket.
            case { Target: ActionTarget.Enemy }:
                if (other && entry.TargetStun) fx.Fog(other, entry.Duration);
                else if (other && entry is { TargetTakenMul: > 1, TargetSlow: >= 1, RocketDamage: <= 0 }) fx.Mark(other, entry.Duration);
                break;
            case { Target: ActionTarget.Ally }: if (other) fx.Thread(Object, other, item); break;
            case { MineDamage: > 0 }:           fx.MinePulse(Object, entry.MineRadius); break;
            case { TeleportDelay: > 0 }:        fx.TeleportAura(Object, entry.TeleportDelay, hull, Destination(target)); break;
            case { Stealth: true }:             fx.TortugaLight(Object, entry.Duration, IsOwner); break;
            // A buff is greeted when it begins to run.
            case { Duration: <= 0 }:            fx.Cast(Object, item); break;
        }
    }

    /// <summary>
    /// A number beyond the list of regions gets the plain word instead of failing.
    /// </summary>
    static string Destination(ulong region) =>
        region < (ulong)SeaWorld.Regions.Count ? "To " + SeaWorld.Regions[(int)region].Label : "Teleport";

    /// Damage is told where the blow lands, and when.
    void ShowRocket(ulong target, float dealt, int item)
    {
        if (App.Headless || NetObject.Find(target).OrNull() is not { } at)
            return;
        var ship = at.Object;
        if (!ItemFx.Available)
        {
            if (dealt > LeastNumber)
                ShowDamage(target, dealt, 0.95f);
            return;
        }
        // A mine makes no sound of firing, and a hidden ship does not give herself away by one.
        if (item != LoadoutCatalog.SeekerMine && !Object.IsHidden)
            CombatAudio.Ensure().PlayShot(1.35f, 0.8f, Position);
        var seen = SeenHull.On(ship);
        // Await and Take belong together, with the same amount: one before the flight, one at its
        // end.
        seen?.Await(dealt);
        ItemFx
            .Ensure()
            .Rocket(Object, ship, item, place =>
            {
                // Comes before the check below, or a blow on a ship that has gone out of sight
                // would stay awaited.
                seen?.Take(dealt);
                // She may have left meanwhile: the blow is heard all the same.
                if (ship ? ship.IsHidden : Object.IsHidden)
                    return;
                if (item == LoadoutCatalog.FrostRocket)
                    AmmoFx.Ensure().Frozen(ship);
                CombatAudio.Ensure().PlayImpact(item is LoadoutCatalog.SeekerMine or LoadoutCatalog.ThunderRocket ? 1.1f : 0.8f, 1, place);
                if (ship && dealt > LeastNumber)
                    CombatFxPool.Ensure().SpawnDamageText(place, dealt, 0.95f, ship);
            });
    }

    /// <summary>
    /// Runs for the stop as well, but ShowRepair only acts while Repairing is true.
    /// </summary>
    void OnRepairingChanged(bool old, bool now) => ShowRepair();

    void ShowRepair()
    {
        if (Repairing && ItemFx.Available)
            ItemFx.Ensure().Repair(Object, this);
    }
}
