using Harrowdeep.Ships;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Npc;

/// Where a ship may roam, and how she gets free when she finds herself on land or in a pocket without a way out.
public sealed partial class NpcShipPatrol
{
    const int RoamTries = 16,
        UnstickTries = 40,
        RingTries = 24;
    const float Margin = 110,
        LeastHalf = 60; // of a region, that ships keep from its borders
    const float RoamClearance = 15,
        UnstickClearance = 20;
    const float NearHome = 0.55f; // share of the goals that lie round the ship's own place
    const float LandCheckEvery = 2;

    /// Where ships of single maps like to be: x, z, radius, and up to which draw.
    // csharpier-ignore
    static readonly (float X, float Z, float Radius, float Below)[] singleMapWaters =
    [
        ( 260,  260,  90, 0.28f),
        (  80,   80,  70, 0.5f),
        ( -80,  -40, 120, 0.78f),
        (-300, -260,  80, 0.92f),
    ];

    Routine? unstick;

    public Vector3 PickRoamPoint()
    {
        if (!SeaWorld.Active || SeaWorld.ZoneAt(roamCenter) is not { } region)
            return PickOnSingleMap();
        ShipNavGrid.EnsureBuilt(720);
        var half = HalfOf(region);
        for (var i = 0; i < RoamTries; i++)
        {
            var point = isLeashed || Dice.Shared.Chance(NearHome) ? InCircle(roamCenter, roamRadius) : InSquare(region.offset, half);
            point = Clamp(point, region.offset, half);
            if (ShipNavGrid.OpenWater(point, RoamClearance) && ShipNavGrid.Reachable(Position, point))
                return point;
        }
        return roamCenter;
    }

    Vector3 PickOnSingleMap()
    {
        var draw = (float)Dice.Shared.Unit();
        foreach (var (x, z, radius, below) in singleMapWaters)
            if (draw < below)
                return InCircle(new Vector3(x, 0, z), radius);
        return InCircle(roamCenter, roamRadius);
    }

    /// Now and then; who lies on land is on her way off it.
    bool IsOnLand()
    {
        untilLandCheck -= Clock.Delta;
        if (untilLandCheck > 0)
            return unstick is { IsDone: false };
        untilLandCheck = LandCheckEvery;
        ShipNavGrid.EnsureBuilt(720);
        var (isBlocked, isAground) = (ShipNavGrid.Blocked(Position), ShipNavGrid.KeelOnLand(Position));
        if (!isBlocked && !isAground)
            return unstick is { IsDone: false };
        Log.Info($"NPC on land: {Name} at {Position.InMetres()} (grid land {isBlocked}, island ground {isAground})");
        BeginUnstick();
        return true;
    }

    void BeginUnstick()
    {
        if (unstick is not { IsDone: false })
            unstick = StartRoutine(Unstick(Position));
    }

    /// Looks for water from which the rest of the region can be reached. Searches cost time: they share the common budget.
    IEnumerator<Wait> Unstick(Vector3 from)
    {
        var region = SeaWorld.ZoneAt(roamCenter) ?? SeaWorld.ZoneAt(from);
        var (centre, half) = region == null ? (roamCenter, roamRadius) : (region.offset, HalfOf(region));
        for (var i = 0; i < UnstickTries; i++)
        {
            var place = i < RingTries ? from + Vector3.Transform(Vector3.UnitZ, Turn.Yaw(i * 47)) * (40 + 20 * i) : InSquare(centre, half);
            place = Clamp(place, centre, half);
            if (!ShipNavGrid.OpenWater(place, UnstickClearance) || ShipNavGrid.KeelOnLand(place))
                continue;
            var probe = InSquare(centre, half);
            if (ShipNavGrid.Blocked(probe))
                continue;
            while (!ShipNavGrid.TryPathBudget())
                yield return Wait.NextFrame;
            if (!ShipNavGrid.Reachable(place, probe))
                continue;
            MoveTo(place with { Y = OceanWaves.SampleHeight(place) });
            Log.Info($"NPC unstuck: {Name} {from.InMetres()} -> {place.InMetres()} (no way out of an enclosed pocket)");
            yield break;
        }
    }

    void MoveTo(Vector3 place)
    {
        if (IsSpawned && Get<NetPose>() is { } pose)
            pose.Teleport(place, Rotation);
        else
            Position = place;
        path.Clear();
        needsPath = true;
    }

    static float HalfOf(SeaWorld.Region region) => Math.Max(LeastHalf, region.half - Margin);

    static Vector3 Clamp(Vector3 point, Vector3 centre, float half) =>
        point with
        {
            X = Math.Clamp(point.X, centre.X - half, centre.X + half),
            Z = Math.Clamp(point.Z, centre.Z - half, centre.Z + half),
        };

    static Vector3 InCircle(Vector3 centre, float radius)
    {
        var at = Dice.Shared.InCircle() * radius;
        return centre + new Vector3(at.X, 0, at.Y);
    }

    static Vector3 InSquare(Vector3 centre, float half) =>
        centre + new Vector3(Dice.Shared.Range(-half, half), 0, Dice.Shared.Range(-half, half));
}
