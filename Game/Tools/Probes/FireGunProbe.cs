/*
 * Photographs the captain's own ship burning, then buys a design, mends the hull and photographs
 * the shot of its bow gun at the nearest foe. Play runs the steps in order and hands the shooting
 * to Fire; both take their pictures through Shot, which sets the camera on the ship first. The
 * verdict rests on whether the design has a bow gun: with no target, the shot is left out and the
 * report says "none".
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A burning ship; then, in a design with a great gun at her bow, that gun's shot.
public sealed class FireGunProbe : DuelProbe
{
    const float Apart = 45,
        OffTheBow = 30;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        Hull.DevSetHullServerRpc(0.2f);
        yield return Wait.For(Shot("01_burning", 4));
        yield return Wait.For(Shot("02_burning_b", 1.2));

        var design = CommandLine.Get("--fire-gun-design") ?? "admin_frostbyte";
        Captain.Shop(ShopOp.EquipDesign, design, 0, 1);
        // Goes on after 8 seconds even if the design was not put on; the report therefore names
        // the design really worn.
        yield return MapTravel.Patiently(() => Captain.Design == design, 8);
        Hull.DevSetHullServerRpc(1);
        yield return Wait.ForReal(1.5);
        var isBowGun = GunPorts.IsBowGun(Ship);
        var target = Live.All<ShipHullHealth>()
            .ToArray()
            .Where(static ship => ship is { IsSunk: false, IsPlayerShip: false })
            .MinBy(ship => Vector3.DistanceSquared(ship.Position, Ship.Position));
        var name = target ? target.Name : "none";
        if (target)
            yield return Wait.For(Fire(target));
        Finish(isBowGun, $"design {Captain.Design}, bow gun {isBowGun}, npc {name}");
    }

    IEnumerator<Wait> Fire(ShipHullHealth target)
    {
        var way = Flat(target.Position - Ship.Position);
        // Two ships in one place give no direction, and normalizing a zero vector would give NaN,
        // so +Z stands in.
        way = way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.UnitZ;
        // The ship stays on her own side of the target, 45 away, and her heading is turned by
        // OffTheBow from the line to it, so the target lies off the bow and not dead ahead.
        Motor.DevTeleport(target.Position - Apart * way, Turn.Along(Vector3.Transform(way, Turn.Yaw(OffTheBow))));
        yield return Wait.ForReal(1.5);
        // The target may have gone during the wait.
        if (!target)
            yield break;
        NavalFx.Ensure().FireBroadside(Ship, target.Object, 1, impactFx: true, -1, null);
        yield return Wait.For(Shot("03_bow_gun_a", 0.05));
        yield return Wait.For(Shot("04_bow_gun_b", 0.25));
        yield return Wait.For(Shot("05_bow_gun_c", 0.6));
    }

    IEnumerator<Wait> Shot(string name, double pause)
    {
        yield return Wait.ForReal(pause);
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.For(Snap(name));
    }
}
