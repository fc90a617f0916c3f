/*
 * Sails a fixed course over region borders and takes a picture in each region it reaches, then one
 * of the sea chart. Play teleports to the start and sails the legs from there, so that the
 * crossing itself is tried out, and Require holds each leg to its region. In the 5- regions
 * Portrait also teleports the captain to the region's offset and then beside a ship, so the next
 * leg starts from wherever that left him.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.UI.Chart;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Sails into the two northern regions and back south, hidden by a Tortuga Light, and looks at the ships there and at the sea chart.
public sealed class NorthRowProbe : Probe
{
    const double Patience = 150;
    const float Waterline = 0.3f,
        PortraitDistance = 55;

    /// <summary>
    /// The order matters, since each leg starts where the one before ended. The code is the region
    /// that must be entered on the way to the point.
    /// </summary>
    static readonly (Vector3 Point, string Region)[] course =
    [
        (new(-150, 0, 1000), "5-1"),
        (new(1100, 0, 1000), "5-2"),
        (new(1100, 0, 300), "2-1"),
    ];

    /// <summary>
    /// Worked out afresh at each read, which lets the waiting below notice the crossing.
    /// </summary>
    string Region => RegionOf(Ship);

    protected override ResultLine Result(bool ok, string log) => new ResultLine().Flag("ok", ok).Text("log", log);

    /// <summary>
    /// The time in front keeps pictures of different runs apart.
    /// </summary>
    protected override string PictureName(string name) => $"{Clock.Utc:HHmmss}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.For(3);
        Motor.DevTeleport(new(-150, Waterline, 520), Quaternion.Identity);
        yield return Wait.For(2);
        Note($"start {Region} at {Ship.Position.InMetres()}");
        // A ship without a loadout sails on unhidden.
        if (Ship.Get<ShipLoadout>() is { } loadout)
        {
            loadout.Use(LoadoutCatalog.TortugaLight);
            yield return Wait.For(1.5);
            Note($"tortuga={loadout.Stealthed}");
        }
        foreach (var (point, region) in course)
        {
            Motor.SailTo(point);
            var since = Clock.Unscaled;
            // This ends when the region changes, not on arrival: the ship may still be under way
            // to the point while the pictures are taken.
            yield return MapTravel.Patiently(() => Region == region, Patience);
            Note($"→ {region}: {Region} after {Clock.Unscaled - since:0}s");
            Require(Region == region);
            yield return Wait.For(4);
            yield return Wait.For(Picture("in_" + region));
            if (region.StartsWith("5-"))
                yield return Wait.For(Portrait(region));
        }
        SeaChart.ToggleChart();
        yield return Wait.For(2.5);
        yield return Wait.For(Snap("sea_chart"));
        Finish();
    }

    /// <summary>
    /// Outside the zones this gives an empty text, which equals no region on the course.
    /// </summary>
    static string RegionOf(SceneObject ship) => SeaWorld.ZoneAt(ship.Position)?.code ?? "";

    IEnumerator<Wait> Picture(string name)
    {
        // The camera jumps to the ship first, or it could still be on its way after a teleport.
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.For(Snap(name));
    }

    /// The nearest of the region's own ships, from ahead of her side.
    IEnumerator<Wait> Portrait(string region)
    {
        if (SeaWorld.ZoneAt(Ship.Position) is not { } here)
            yield break;
        Motor.DevTeleport(here.offset + new Vector3(0, Waterline, 0), Ship.Rotation);
        yield return Wait.For(4);
        var seen = Live.All<NpcIdentity>().ToArray().Where(npc => RegionOf(npc.Object) == region).ToArray();
        Note($"{region} NPCs seen {seen.Length}");
        // With no ships of the region in view MinBy gives null, and the count noted above is all
        // that remains.
        if (seen.MinBy(npc => Vector3.Distance(npc.Position, Ship.Position)) is not { } nearest)
            yield break;
        var middle = nearest.Position with { Y = Waterline };
        // Her heading is turned by 35 degrees and stretched to 55: about 45 ahead of her and 32 to
        // the side. The captain then faces back along the same line.
        var aside = Vector3.Transform(Flat(nearest.Object.Forward), Turn.Yaw(35)) * PortraitDistance;
        Motor.DevTeleport(middle + aside, Turn.Along(-aside));
        yield return Wait.For(3);
        yield return Wait.For(Picture("ships_" + region));
        Note($"framed {nearest.Type?.id}");
    }
}
