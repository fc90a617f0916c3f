using System.Numerics;

namespace Harrowdeep.Engine;

/// Questions to the colliders of the world: what a ray meets, what a ball touches. For the main thread; costs no garbage.
/// Whatever moved, appeared or vanished counts at the next question.
public static class Physics
{
    public const int AllLayers = -1;

    static readonly ColliderGrid grid = new();
    static readonly List<Collider> stale = [],
        near = [];
    static int query;

    /// The nearest hit. The direction need not have the length 1.
    public static bool Raycast(
        Vector3 from,
        Vector3 direction,
        float length,
        out RayHit hit,
        int layers = AllLayers,
        bool withTriggers = false
    )
    {
        hit = default;
        direction = Vector3.Normalize(direction);
        FindAlong(from, direction, length, layers, withTriggers);
        foreach (var collider in near)
            if (collider.Meets(from, direction, length, out var found))
                (hit, length) = (found, found.Distance);
        return hit.Collider != null;
    }

    /// Every collider's first hit, nearest first; answers how many there were room for.
    public static int RaycastAll(
        Vector3 from,
        Vector3 direction,
        float length,
        Span<RayHit> hits,
        int layers = AllLayers,
        bool withTriggers = false
    )
    {
        direction = Vector3.Normalize(direction);
        FindAlong(from, direction, length, layers, withTriggers);
        var count = 0;
        foreach (var collider in near)
        {
            if (!collider.Meets(from, direction, length, out var hit))
                continue;
            var at = Math.Min(count, hits.Length);
            while (at > 0 && hits[at - 1].Distance > hit.Distance)
                at--;
            if (at == hits.Length)
                continue;
            if (count < hits.Length)
                count++;
            hits[at..(count - 1)].CopyTo(hits[(at + 1)..]);
            hits[at] = hit;
        }
        return count;
    }

    /// The colliders whose surface or inside a ball touches; answers how many there were room for.
    public static int OverlapSphere(Vector3 centre, float radius, Span<Collider> found, int layers = AllLayers, bool withTriggers = false)
    {
        Begin();
        var box = Bounds.Around(centre, new Vector3(2 * radius));
        Take(grid.Large, layers, withTriggers);
        for (var x = ColliderGrid.CellOf(box.Min.X); x <= ColliderGrid.CellOf(box.Max.X); x++)
        for (var z = ColliderGrid.CellOf(box.Min.Z); z <= ColliderGrid.CellOf(box.Max.Z); z++)
            Take(grid.At(x, z), layers, withTriggers);
        var count = 0;
        foreach (var collider in near)
        {
            if (count == found.Length)
                break;
            if (collider.Box.Touches(box) && collider.Touches(centre, radius))
                found[count++] = collider;
        }
        return count;
    }

    internal static void Refresh(Collider collider) => stale.Add(collider);

    internal static void Remove(Collider collider)
    {
        stale.Remove(collider);
        grid.Remove(collider);
    }

    /// Fills `near` with what stands in the cells under a ray.
    static void FindAlong(Vector3 from, Vector3 direction, float length, int layers, bool withTriggers)
    {
        Begin();
        Take(grid.Large, layers, withTriggers);
        var to = from + direction * length;
        var (x, z) = (ColliderGrid.CellOf(from.X), ColliderGrid.CellOf(from.Z));
        var (endX, endZ) = (ColliderGrid.CellOf(to.X), ColliderGrid.CellOf(to.Z));
        var (stepX, stepZ) = (Math.Sign(endX - x), Math.Sign(endZ - z));
        Take(grid.At(x, z), layers, withTriggers);
        while (x != endX || z != endZ)
        {
            // On to the neighbour whose border the ray crosses first.
            var alongX = x == endX ? float.MaxValue : (ColliderGrid.BorderOf(x, stepX) - from.X) / direction.X;
            var alongZ = z == endZ ? float.MaxValue : (ColliderGrid.BorderOf(z, stepZ) - from.Z) / direction.Z;
            if (alongX < alongZ)
                x += stepX;
            else
                z += stepZ;
            Take(grid.At(x, z), layers, withTriggers);
        }
    }

    static void Begin()
    {
        foreach (var collider in stale)
            grid.Put(collider);
        stale.Clear();
        near.Clear();
        query++;
    }

    /// A collider that stands in several cells is looked at once.
    static void Take(ReadOnlySpan<Collider> colliders, int layers, bool withTriggers)
    {
        foreach (var collider in colliders)
        {
            if (collider.SeenInQuery == query)
                continue;
            collider.SeenInQuery = query;
            if (collider && (layers & 1 << collider.Object.Layer) != 0 && (withTriggers || !collider.IsTrigger))
                near.Add(collider);
        }
    }
}
