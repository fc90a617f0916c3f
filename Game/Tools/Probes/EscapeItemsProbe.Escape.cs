/*
 * Measures how much hull the ship loses in region 5-2, first in plain sight and then under the
 * tortuga light, and afterwards carries her to 5-1 by compass. Escape runs the steps in order and
 * hands its loadout on to Teleport. Findings gather through Note and Require until Finish closes
 * the run.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Chart;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// The ways out of trouble: a light that hides the ship in the storm, and a compass that carries her off.
public sealed partial class EscapeItemsProbe
{
    /// <summary>
    /// StillSound is the hull loss that still passes for none. HalfAnHour lies 100 s under a full
    /// 1800, which leaves room for the time that passes between lighting the lantern and reading
    /// what is left.
    /// </summary>
    const float StillSound = 0.5f,
        HalfAnHour = 1700,
        FarAway = 500;

    IEnumerator<Wait> Escape()
    {
        var loadout = Ship.Get<ShipLoadout>()!;
        Motor.DevTeleport(SeaWorld.ByCode("5-2")!.offset + new Vector3(170, 0.3f, 60), Quaternion.Identity);
        yield return Wait.For(12);
        // The reading starts only after twelve seconds in the storm, so the loss covers eight
        // seconds of trouble already under way. It is noted and not required.
        var hull = Hull.Hp;
        yield return Wait.For(8);
        var lost = hull - Hull.Hp;
        yield return Wait.For(Shot("5-2_storm_islands"));
        Note($"5-2 visible: hull lost {lost:N0} in 8 s");

        Note($"tortuga count {loadout.Count(LoadoutCatalog.TortugaLight)}");
        loadout.Use(LoadoutCatalog.TortugaLight);
        yield return Wait.For(2);
        var left = loadout.BuffLeft(LoadoutCatalog.TortugaLight);
        Note($"stealthed={loadout.Stealthed} ({left:0} s left)");
        Require(loadout.Stealthed && left > HalfAnHour);
        yield return Wait.For(Snap("tortuga_light_on"));
        yield return Wait.For(3);
        // Read afresh five seconds after the light was used, so that damage already on its way
        // doesn't count against it.
        hull = Hull.Hp;
        yield return Wait.For(10);
        lost = hull - Hull.Hp;
        Note($"hidden: hull lost {lost:N0} in 10 s");
        Require(lost <= StillSound);

        loadout.Use(LoadoutCatalog.AdminTortugaLight);
        yield return Wait.For(1.5);
        var isAdmins = loadout.BuffActive(LoadoutCatalog.AdminTortugaLight);
        Note($"admin lantern as guest: active={isAdmins}");
        // A guest must be refused the admin lantern, so this scenario passes only for a captain
        // without that right.
        Require(!isAdmins);
        yield return Wait.For(Teleport(loadout));
        Finish();
    }

    IEnumerator<Wait> Teleport(ShipLoadout loadout)
    {
        var from = Ship.Position;
        SeaChart.PickDestination(static _ => { });
        yield return Wait.For(2.5);
        yield return Wait.For(Snap("compass_chart_pick"));
        SeaChart.ToggleChart();
        yield return Wait.For(0.5);
        // The compass takes an index into Regions, not a code. The last region coded 5-1 is
        // chosen, and -1 results if there is none.
        loadout.UseTeleport(SeaWorld.Regions.ToList().FindLastIndex(static region => region.code == "5-1"));
        yield return Wait.For(4);
        yield return Wait.For(Shot("teleport_countdown"));
        yield return Wait.For(8);
        var to = Ship.Position;
        Note($"teleport {from.InMetres()} -> {to.InMetres()} ({Code})");
        // Both are asked: the right region, and more than 500 m between the two places.
        Require(Code == "5-1" && Vector3.Distance(from, to) > FarAway);
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.For(1);
        yield return Wait.For(Snap("teleport_arrived"));
    }
}
