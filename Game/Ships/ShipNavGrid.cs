using Harrowdeep.World.Maps;

namespace Harrowdeep.Ships;

/// Where ships can sail: the land of the loaded sea as cells, and the ways between two points. Built once for each scene.
public static partial class ShipNavGrid
{
    const int SearchesPerFrame = 4;
    const int CellsPerFrame = 30_000; // some 3 ms
    const float KeelFrom = 120,
        KeelLength = 140,
        KeelLand = 0.25f;

    static NavField? cells;
    static MapRuntime? builtFor;
    static long budgetFrame,
        spentFrame;
    static int budget,
        spent; // searches left, cells looked at

    public static bool Built => cells != null;

    /// For pictures and tests.
    internal static NavField? Field => cells;

    public static bool Blocked(Vector3 point) => cells == null || cells.Blocked(point);

    public static bool LineFree(Vector3 from, Vector3 to) => cells == null || cells.LineFree(from, to);

    public static bool Reachable(Vector3 from, Vector3 to) => cells == null ? !Blocked(to) : cells.Reachable(from, to);

    /// Never empty: at worst the target alone.
    public static void FindPath(Vector3 from, Vector3 to, List<Vector3> path)
    {
        if (cells == null)
        {
            path.Clear();
            path.Add(to);
            return;
        }
        if (spentFrame != Clock.Frame)
            (spentFrame, spent) = (Clock.Frame, 0);
        spent += cells.FindPath(from, to, path);
    }

    /// False, and the path as it was, when this frame has searched enough: for ships that can wait for the next one.
    public static bool TryFindPath(Vector3 from, Vector3 to, List<Vector3> path)
    {
        if (spentFrame == Clock.Frame && spent >= CellsPerFrame)
            return false;
        FindPath(from, to, path);
        return true;
    }

    /// Land along a heading within so many metres.
    public static bool LandAhead(Vector3 from, Vector3 forward, float look)
    {
        forward.Y = 0;
        if (cells == null || look < 4 || forward.LengthSquared() < 0.0001f || Blocked(from))
            return false;
        forward = Vector3.Normalize(forward);
        for (var far = 4f; far <= look; far += 4)
            if (Blocked(from + forward * far))
                return true;
        return false;
    }

    /// The point and eight places round it are water without a dry spot.
    public static bool OpenWater(Vector3 point, float clearance) => cells != null && cells.OpenWater(point, clearance);

    /// Solid ground above the water under a point; ships don't count.
    public static bool KeelOnLand(Vector3 point)
    {
        Span<RayHit> hits = new RayHit[16];
        var count = Physics.RaycastAll(new Vector3(point.X, KeelFrom, point.Z), -Vector3.UnitY, KeelLength, hits);
        foreach (ref readonly var hit in hits[..count])
            if (hit.Point.Y > KeelLand && hit.Collider.Object.GetAbove<NetObject>() == null)
                return true;
        return false;
    }

    /// No land under a ship there, whichever way she lies.
    public static bool HasRoomForKeel(Vector3 place) =>
        !KeelOnLand(place)
        && Enumerable.Range(8, 16).All(i => !KeelOnLand(place + Vector3.Transform(new(0, 0, 10 * (i / 8)), Turn.Euler(0, i * 45))));

    internal static void Forget() => cells = null;

    /// The ships of the sea itself share a few searches a frame.
    public static bool TryPathBudget()
    {
        if (budgetFrame != Clock.Frame)
            (budgetFrame, budget) = (Clock.Frame, SearchesPerFrame);
        return budget-- > 0;
    }
}
