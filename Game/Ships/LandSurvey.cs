/*
 * Marks cells of a NavField as land or shoal wherever colliders of the live scene stand in the
 * way, inside one rectangle of cells. Run picks the colliders, Stamp chooses among three ways to
 * turn one into cells, and each mark passes through Covers. Ground meshes go through shared static
 * buffers: points holds the world vertices, Cut turns them into shore, and StampShore reads that,
 * so two surveys must not run at once. Marks are only added, and NavField.Label has to run
 * afterwards for distances and exits to follow.
 */
using Harrowdeep.World.Maps;

namespace Harrowdeep.Ships;

/// Turns the map's solid things into cells of land, between the given cells, one collider after the other.
sealed class LandSurvey(NavField cells, int x0, int z0, int x1, int z1, bool skipArenas)
{
    const float Clearance = 7,
        ProbeHeight = 1.5f,
        CardMargin = 1;

    // Land begins where the ground is so high, and ends a little outside; what lies lower is a shoal while waves still leave it dry.
    const float ShoreHeight = 1,
        ShoreReach = 3;
    /// <summary>
    /// Half a cell's diagonal, 7.07 for a cell of 10: no cell that the line crosses has its centre
    /// farther away.
    /// </summary>
    const float DryHeight = 0.25f,
        DryReach = 0.7071f * NavField.Cell,
        GroundReach = 4; // a keel would touch there

    /// <summary>
    /// Seen from above: the Y of both ends is the world's Z.
    /// </summary>
    readonly record struct Segment(Vector2 A, Vector2 B);

    static readonly List<float> crossings = [];
    static readonly List<Segment> shore = [];
    /// <summary>
    /// Only grows, so entries past the current mesh's vertices are left over from a larger one.
    /// </summary>
    static Vector3[] points = [];

    /// Cells that were water before.
    public int Marked { get; private set; }

    public LandSurvey Run()
    {
        foreach (var collider in Live.All<Collider>())
            if (!collider.IsTrigger && Concerns(collider.Bounds) && IsMap(collider.Object))
                Stamp(collider);
        return this;
    }

    void Stamp(Collider collider)
    {
        if (collider is BoxCollider && MapContent.IsCard(collider.Object))
            StampBox(collider.Bounds);
        else if (collider is MeshCollider { Mesh: { } ground } && MapContent.IsGround(collider.Object))
            StampGround(ground, collider);
        else if (collider.IsLive && !MapContent.IsIsle(collider.Object))
            StampShape(collider);
    }

    bool Concerns(Bounds box) =>
        cells.CellX(box.Max.X + Clearance) >= x0
        && cells.CellX(box.Min.X - Clearance) <= x1
        && cells.CellZ(box.Max.Z + Clearance) >= z0
        && cells.CellZ(box.Min.Z - Clearance) <= z1;

    /// Ships, water, gates and effects are no land, wherever they lie.
    static bool IsMap(SceneObject? at)
    {
        // Asks the parents too, so a plainly named child of a gate is left out with it.
        for (; at != null; at = at.Parent)
        {
            var name = at.Name;
            if (at.Get<NetObject>() != null || name.StartsWith("Fx", StringComparison.Ordinal))
                return false;
            if (name.Contains("Water") || name.Contains("Ocean") || name.Contains("Gate") || name.Contains("Sky"))
                return false;
            if (name.Contains("Sea") && !name.Contains("Seagull"))
                return false;
        }
        return true;
    }

    void Mark(int x, int z)
    {
        // Covers comes first because MarkLand doesn't check its indices: an x beyond the row would
        // hit a cell of the next one. A cell under two colliders counts once.
        if (Covers(x, z) && cells.MarkLand(x, z))
            Marked++;
    }

    void MarkShoal(int x, int z)
    {
        if (Covers(x, z))
            cells.MarkShoal(x, z);
    }

    bool Covers(int x, int z) => x >= x0 && x <= x1 && z >= z0 && z <= z1 && !(skipArenas && SeaWorld.InArenaRows(cells.Centre(x, z)));

    void StampBox(Bounds box)
    {
        for (var z = FirstZ(box.Min.Z - CardMargin); z <= LastZ(box.Max.Z + CardMargin); z++)
        for (var x = FirstX(box.Min.X - CardMargin); x <= LastX(box.Max.X + CardMargin); x++)
            Mark(x, z);
    }

    void StampShape(Collider collider)
    {
        Span<Collider> found = new Collider[16];
        var box = collider.Bounds;
        for (var z = Math.Max(z0, cells.CellZ(box.Min.Z - Clearance)); z <= Math.Min(z1, cells.CellZ(box.Max.Z + Clearance)); z++)
        for (var x = Math.Max(x0, cells.CellX(box.Min.X - Clearance)); x <= Math.Min(x1, cells.CellX(box.Max.X + Clearance)); x++)
        {
            // The sphere reaches from 5.5 below zero to 8.5 above, so a span wholly higher than
            // that leaves the water open, though its bounds cover the cell.
            var count = Physics.OverlapSphere(cells.Centre(x, z) with { Y = ProbeHeight }, Clearance, found);
            // Slots from count on may still hold finds of an earlier cell.
            if (found[..count].Contains(collider))
                Mark(x, z);
        }
    }

    void StampGround(Mesh ground, Collider collider)
    {
        var box = collider.Bounds;
        var world = collider.Object.World;
        if (points.Length < ground.Vertices.Length)
            points = new Vector3[ground.Vertices.Length];
        for (var i = 0; i < ground.Vertices.Length; i++)
            points[i] = Vector3.Transform(ground.Vertices[i].Position, world);
        // Each Cut replaces the line, so its stamps must follow before the next. The last pass
        // makes land of the lower line's inside and of centres within 4; only the rim from there
        // to 7.07 stays mere shoal.
        Cut(ground.Triangles, ShoreHeight);
        StampShore(box, ShoreReach, Mark);
        Cut(ground.Triangles, DryHeight);
        StampShore(box, DryReach, MarkShoal);
        StampShore(box, GroundReach, Mark);
    }

    /// The line at which the ground comes up to a height.
    static void Cut(int[] triangles, float height)
    {
        shore.Clear();
        for (var t = 0; t < triangles.Length; t += 3)
        {
            var (a, b, c) = (points[triangles[t]], points[triangles[t + 1]], points[triangles[t + 2]]);
            var (isLowA, isLowB, isLowC) = (a.Y < height, b.Y < height, c.Y < height);
            if (isLowA == isLowB && isLowB == isLowC)
                continue;
            // One corner lies on the other side than the two others.
            if (isLowA == isLowB)
                shore.Add(new Segment(Meet(b, c, height), Meet(c, a, height)));
            else if (isLowB == isLowC)
                shore.Add(new Segment(Meet(a, b, height), Meet(c, a, height)));
            else
                shore.Add(new Segment(Meet(a, b, height), Meet(b, c, height)));
        }
    }

    static Vector2 Meet(Vector3 a, Vector3 b, float height)
    {
        // The neighbour cuts the same edge: from the same end, or the line would have gaps as fine as rounding.
        if (a.Y > b.Y)
            (a, b) = (b, a);
        // One end is below the height and the other not, so the divisor is above zero. Ends at 0
        // and 4 cut at 1 give a share of 0.25.
        var cut = Vector3.Lerp(a, b, (height - a.Y) / (b.Y - a.Y));
        return new Vector2(cut.X, cut.Z);
    }

    /// Fills the inside row by row, then adds what lies close to the line itself.
    void StampShore(Bounds box, float reach, Action<int, int> mark)
    {
        for (var z = Math.Max(z0, FirstZ(box.Min.Z)); z <= Math.Min(z1, LastZ(box.Max.Z)); z++)
        {
            var row = cells.Centre(0, z).Z;
            crossings.Clear();
            // Counting just one end as below lets a corner exactly on the row count once where the
            // line passes through, and skips segments along the row, which would divide by zero.
            foreach (var (a, b) in shore)
                if (row < a.Y != row < b.Y)
                    crossings.Add(a.X + (row - a.Y) / (b.Y - a.Y) * (b.X - a.X));
            crossings.Sort();
            // Crossings at 12, 38, 60 and 71 fill 12 to 38 and 60 to 71. One left without a
            // partner fills nothing.
            for (var i = 0; i + 1 < crossings.Count; i += 2)
            for (var x = FirstX(crossings[i]); x <= LastX(crossings[i + 1]); x++)
                mark(x, z);
        }
        // Also catches strips so narrow that they pass between the centres.
        foreach (var (a, b) in shore)
        {
            var (low, high) = (Vector2.Min(a, b) - new Vector2(reach), Vector2.Max(a, b) + new Vector2(reach));
            for (var z = cells.CellZ(low.Y); z <= cells.CellZ(high.Y); z++)
            for (var x = cells.CellX(low.X); x <= cells.CellX(high.X); x++)
                if (Distance(cells.Centre(x, z), a, b) <= reach)
                    mark(x, z);
        }
    }

    // Cells whose centre lies between two places.
    int FirstX(float from) => cells.CellX(from - NavField.Cell / 2) + 1;

    /// <summary>
    /// With X0 at 0, 12 to 38 gives cells 1 to 3, with centres 15 to 35. From 16 to 24 the first is
    /// 2 and the last 1, so the loop doesn't run.
    /// </summary>
    int LastX(float to) => cells.CellX(to - NavField.Cell / 2);

    int FirstZ(float from) => cells.CellZ(from - NavField.Cell / 2) + 1;

    int LastZ(float to) => cells.CellZ(to - NavField.Cell / 2);

    static float Distance(Vector3 point, Vector2 a, Vector2 b)
    {
        var (at, along) = (new Vector2(point.X, point.Z), b - a);
        var length = along.LengthSquared();
        // A triangle that touches the height with one corner gives a segment without length; it is
        // measured as a point instead of dividing by zero.
        var share = length < 1e-6f ? 0 : Math.Clamp(Vector2.Dot(at - a, along) / length, 0, 1);
        return Vector2.Distance(at, a + along * share);
    }
}
