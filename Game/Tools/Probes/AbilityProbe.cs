/*
 * Brings the local ship to waters where a hostile hull is live, picks the nearest one and casts
 * the three ability slots at it in turn. Play runs the course: Waters names the places to try,
 * Nearest picks the hull, and Cast places the ship, fires and takes the pictures. The target is
 * chosen once and kept for the three slots. Missing ship or missing hostile ends the run through
 * GiveUp.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Casts each of the ship's abilities at the nearest hull that isn't a captain's or a merchant's, and photographs what comes of it.
/// It passes no verdict.
public sealed class AbilityProbe : Probe
{
    const double ShipWithin = 45,
        HostileWithin = 4;
    const float Abeam = 34;

    /// Of the second slot there is no second volley.
    static readonly (string Name, double Pause)[] moments =
    [
        ("a_muzzle", 0.25),
        ("b_flight", 0.35),
        ("c_impact", 0.6),
        ("d_second_volley", 0.3),
    ];

    protected override string PictureName(string name) => $"{Clock.Utc:yyyyMMdd_HHmmss_fff}_{name}.png";

    protected override IEnumerator<Wait> Play()
    {
        // This wait may run out with no ship, so FindShip decides afterwards.
        yield return MapTravel.Patiently(() => MapRuntime.LocalShip(), ShipWithin);
        if (!FindShip())
        {
            GiveUp("no local ship");
            yield break;
        }
        yield return Wait.ForReal(4);
        foreach (var (centre, radius) in Waters())
        {
            // Looked up before each jump, so a hostile already in view leaves the ship where she
            // is. The loop doesn't test after its last jump, which is why the lookup is repeated
            // below.
            if (Nearest(Ship))
                break;
            // Arrives inside the group's circle: for a radius of 50 that is 30 from the centre, on
            // the negative Z side.
            Motor.DevTeleport(centre + new Vector3(0, 0.3f, -0.6f * radius), Quaternion.Identity);
            yield return MapTravel.Patiently(() => Nearest(Ship), HostileWithin);
        }
        if (Nearest(Ship) is not { } target)
        {
            GiveUp("no hostile");
            yield break;
        }
        ShipCameraFollow.Instance.OrNull()?.SetZoom(1);
        for (var slot = 0; slot < 3; slot++)
            yield return Wait.For(Cast(slot, target));
        yield return Wait.ForReal(0.5);
        Finish(true, "done");
    }

    IEnumerator<Wait> Cast(int slot, ShipHullHealth target)
    {
        // Placed anew for each slot, because both ships may have drifted apart during the one
        // before.
        if (target)
            Place(target, Abeam);
        Ship.Get<ShipTargeting>()?.SetManual(target.OrNull());
        yield return Wait.ForReal(2.5);
        var (abilities, before) = (Ship.Get<ShipAbilityController>()!, target.Hp);
        abilities.Cast(slot);
        Log.Info($"AbilityProbe cast slot {slot} at {target.Name} (spirit {Ship.Get<ShipResource>()?.Value ?? -1:F0})");
        // Slot 1 drops the last moment and gets three pictures, the others four; slot 0 starts
        // with "ability1_a_muzzle".
        foreach (var (name, pause) in slot == 1 ? moments[..^1] : moments)
            yield return Wait.For(Snap($"ability{slot + 1}_{name}", pause));
        Log.Info($"AbilityProbe slot {slot} {abilities.NameOf(slot)}: target hp {before:F0} -> {target.Hp:F0}");
        yield return Wait.ForReal(1.5);
    }

    void GiveUp(string why)
    {
        Log.Warning($"AbilityProbe: {why}");
        Finish(false, "ended");
    }

    /// Where ships other than merchants are planned: the map's own groups, then those of the joined sea.
    static IEnumerable<(Vector3 Centre, float Radius)> Waters() =>
        (MapRuntime.Current.OrNull()?.Definition?.npcGroups ?? [])
            .Where(static group => group.kind != NpcKind.Merchant)
            .Select(static group => (group.center, group.radius))
            .Concat(
                from region in SeaWorld.Regions
                from line in NpcCatalog.Sea1.GetValueOrDefault(region.code) ?? []
                where NpcCatalog.Get(line.type) is { hull: not NpcHull.Merchant }
                select (region.offset + line.center, line.radius)
            );

    /// Creatures and towers count too.
    static ShipHullHealth? Nearest(SceneObject me) =>
        Live.All<ShipHullHealth>()
            .ToArray()
            .Where(hull =>
                hull is { IsSunk: false, IsPlayerShip: false }
                && hull.Object != me
                && !hull.Name.StartsWith("Npc_Merchant", StringComparison.Ordinal)
            )
            .MinBy(hull => Vector3.DistanceSquared(hull.Position, me.Position));

    /// Off the target's right side, on her course.
    void Place(ShipHullHealth target, float gap)
    {
        // Keeps the ship's own height and only the level part of the target's heading, so that a
        // pitching target neither lifts nor tilts her.
        var place = target.Position + gap * target.Object.Right;
        Motor.DevTeleport(place with { Y = Ship.Position.Y }, Turn.Along(Flat(target.Object.Forward)));
    }
}
