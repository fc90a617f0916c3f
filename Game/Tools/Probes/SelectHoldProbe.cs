/*
 * Follows how selecting and attacking act on NPC ships that sail about. Play prepares the ship,
 * looks for two such NPCs and hands them to Fight, which selects and attacks the first, selects
 * the second, and repeats the attack. CeaseFire then uses the first again, if she is still afloat,
 * to see whether cancelling ends the pursuit. The shield is checked at both ends of Play: low at
 * the start, risen after a rest. Targeting and battery are set at the start of Play, before the
 * other methods use them.
 */
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Choosing a ship lets her sail on, attacking her holds her, and another choice doesn't move the attack until it is repeated.
/// Who ceases fire no longer follows her. On the way: the voodoo shield starts low and mends at rest.
public sealed class SelectHoldProbe : Probe
{
    /// <summary>
    /// Metres made good between two readings: more than Sailed is not held, less than StoodStill is
    /// held. The two are used on different waits, 6 s and 8 s.
    /// </summary>
    const float Sailed = 3,
        StoodStill = 4,
        OutOfReach = 120; // metres
    const int Looks = 30;

    ShipTargeting targeting = null!;
    ShipCannonBattery battery = null!;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        targeting = Ship.Get<ShipTargeting>()!;
        battery = Ship.Get<ShipCannonBattery>()!;
        yield return Wait.ForReal(3);
        if (Hull.Hp <= 0)
        {
            Hull.RespawnAtSeaServerRpc();
            yield return Wait.ForReal(4);
        }
        var hasShield = Hull.VpMax > 0;
        if (hasShield)
        {
            // Below a fifth counts as empty: with a maximum of 500 it must be under 100.
            var startsEmpty = Hull.Vp < 0.2f * Hull.VpMax;
            Note($"voodoo at start {Hull.Vp:0} / {Hull.VpMax:0} -> starts empty {startsEmpty}");
            Require(startsEmpty);
        }
        else
            Note("no Hexwright aboard: no voodoo shield to check");
        if (SeaWorld.Regions.Count > 0)
        {
            var sea = SeaWorld.Regions[0].offset;
            Motor.DevTeleport(sea + new Vector3(60, 0, 40), Quaternion.Identity);
            Note($"teleported to the first sea {sea:F0}");
            yield return Wait.ForReal(6);
        }
        ShipHullHealth[] sailers = [];
        // Each look searches afresh, up to 30 times with a second between, until two suitable
        // ships are there at once.
        for (var look = 0; look < Looks && sailers.Length < 2; look++)
        {
            sailers =
            [
                .. Live.All<ShipHullHealth>()
                    .ToArray()
                    .Where(Sailer)
                    .OrderBy(other => Vector3.Distance(other.Position, Ship.Position))
                    .Take(2),
            ];
            if (sailers.Length < 2)
                yield return Wait.ForReal(1);
        }
        if (sailers.Length < 2)
        {
            Finish(false, Notes + Census());
            yield break;
        }
        yield return Wait.For(Fight(sailers[0], sailers[1]));
        // Fight may have sunk her, and she may have been removed since, so both her state and the
        // object itself are tested.
        if (sailers[0] is { IsSunk: false } && sailers[0])
            yield return Wait.For(CeaseFire(sailers[0]));
        if (hasShield)
        {
            var before = Hull.Vp;
            yield return Wait.ForReal(14);
            // A shield within 1 point of its maximum passes too, as it has hardly any room left to
            // rise.
            var mends = Hull.Vp > before || Hull.Vp >= Hull.VpMax - 1;
            Note($"voodoo {before:0} -> {Hull.Vp:0} / {Hull.VpMax:0} lying still, no amulet -> mends {mends}");
            Require(mends);
        }
        targeting.ClearManual();
        Finish();
    }

    IEnumerator<Wait> CeaseFire(ShipHullHealth target)
    {
        const int Cancel = 1;
        // Placed 120 m off so that the attack has to make her sail after the target. From close by
        // there might be no pursuit to cancel.
        Motor.DevTeleport(target.Position + new Vector3(0, 0, OutOfReach), Quaternion.Identity);
        yield return Wait.ForReal(1);
        targeting.SetManual(target);
        battery.AutoAttack = true;
        yield return MapTravel.Patiently(() => Motor.Sailing, 6);
        // Kept before Cancel is pressed: stopping afterwards only means something if she was
        // following.
        var follows = Motor.Sailing;
        Live.All<ActionBarHud>()[0].DebugActivate(Cancel);
        yield return Wait.ForReal(2);
        Note($"attacks from {OutOfReach:0} m: follows {follows}, after Cancel Attack {Motor.Sailing}");
        Require(follows && !Motor.Sailing);
    }

    IEnumerator<Wait> Fight(ShipHullHealth a, ShipHullHealth b)
    {
        targeting.SetManual(a);
        yield return Wait.ForReal(1.5);
        // Taken 1.5 s after the selection, so that any effect it had on her would already show.
        var from = a.Position;
        yield return Wait.ForReal(6);
        var moved = Way(from, a);
        Note($"selected {a.Name}: moved {moved:0.0} m in 6 s -> not held {moved > Sailed}");
        Require(moved > Sailed);
        yield return Wait.For(Snap("01_selected_sails_on"));

        battery.AutoAttack = true;
        // Read at once, so the attack must take the selected ship as its target in the very
        // assignment.
        var isOnA = battery.AttackTarget == a;
        yield return Wait.ForReal(1.5);
        // Her place is taken only now, so that the way she makes while coming to a stop does not
        // count.
        from = a.Position;
        yield return Wait.ForReal(8);
        moved = Way(from, a);
        // A sunk ship counts as held, since she can no longer show whether she would have stayed.
        var isHeld = moved < StoodStill || a.IsSunk;
        Note($"attack A: target A {isOnA}; A moved {moved:0.0} m in 8 s (sunk {a.IsSunk}) -> held {isHeld}");
        Require(isHeld && isOnA);
        if (a.IsSunk)
        {
            Note("A sank during the attack: steps 3-4 skipped");
            yield break;
        }

        // Whoever was near at the beginning may be out of sight by now.
        b = Live.All<ShipHullHealth>().ToArray().Where(ship => ship != a && Sailer(ship)).MinBy(ship => Way(Ship.Position, ship)) ?? b;
        // Only the selection changes here; attack mode stays on and is expected to keep a as its
        // target.
        targeting.SetManual(b);
        // Kept from before the wait, to tell a new shot from an old one. Whether one was fired is
        // only noted, not required.
        var (lastShot, fromB) = (battery.LastFiredAt, b.Position);
        yield return Wait.ForReal(6);
        var stays = battery.AutoAttack && battery.AttackTarget == a;
        moved = Way(fromB, b);
        Note(
            $"selected B while attacking A: attack still on A {stays}, fired at A since {battery.LastFiredAt > lastShot || a.IsSunk}; B moved {moved:0.0} m -> not held {moved > Sailed}"
        );
        Require(stays && moved > Sailed);
        yield return Wait.For(Snap("02_attack_stays_on_A"));

        // Already true, but setting it again is the repeated order that should move the attack to
        // the selected ship. Don't drop it as needless.
        battery.AutoAttack = true;
        var isOnB = battery.AttackTarget == b;
        Note($"attack again with B selected -> attack on B {isOnB}");
        Require(isOnB);
        // CeaseFire, which comes next, switches attack mode on for itself and should find it off.
        battery.AutoAttack = false;
    }

    static float Way(Vector3 from, ShipHullHealth ship) => Vector3.Distance(Flat(from), Flat(ship.Position));

    /// <summary>
    /// Needs a patrol and must be no creature, structure or admiral. A ship without an identity or
    /// type passes this last test, because null matches none of the patterns.
    /// </summary>
    static bool Sailer(ShipHullHealth ship) =>
        !ship.IsSunk
        && !ship.IsPlayerShip
        && ship.Get<NpcShipPatrol>() != null
        && ship.Get<NpcIdentity>()?.Type is not ({ creature: true } or { structure: true } or { admiral: true });

    /// <summary>
    /// Tells why the search failed: no hulls at all, only players, or NPCs without a patrol. At
    /// most six names are listed.
    /// </summary>
    static string Census()
    {
        var all = Live.All<ShipHullHealth>().ToArray();
        ShipHullHealth[] npcs = [.. all.Where(static ship => !ship.IsPlayerShip)];
        var patrols = npcs.Count(static ship => ship.Get<NpcShipPatrol>() != null);
        return $"no two sailing NPCs (hulls {all.Length}, npc {npcs.Length}, with patrol {patrols}: {string.Concat(npcs.Take(6).Select(static ship => ship.Name + ","))})";
    }
}
