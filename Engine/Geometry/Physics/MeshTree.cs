/*
 * Finds where a ray or a ball meets a mesh without trying each triangle. The constructor sorts the
 * triangles with Build and Split into nested boxes, and keeps their sorted sequence in `order`, of
 * which each leaf owns one stretch. Meets and Touches then walk the nodes with a small stack of
 * open ones, skipping boxes that cannot matter. Rays come in the mesh's own space, while balls are
 * measured in the world. The tree is not updated after it is built: Mesh.Tree makes another when
 * the versions differ.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// The triangles of a mesh in a tree of boxes, so that a ray looks at a few of them only.
sealed class MeshTree
{
    const int LeafSize = 6;
    /// <summary>
    /// Limits the depth and sizes the walkers' stacks together. Each level opened leaves one more
    /// node waiting, and the deepest split is at depth 93, so at most 95 are open at once.
    /// </summary>
    const int DeepestTree = 96;

    /// Count above 0 is a leaf of triangles from First on; else First is the left child and the right one follows it.
    struct Node
    {
        public Bounds Bounds;
        public int First,
            Count;
    }

    /// First is where its corners begin in the mesh's list.
    readonly record struct Triangle(Vector3 A, Vector3 B, Vector3 C, int First)
    {
        public Vector3 Middle => (A + B + C) / 3;
        public Bounds Bounds => Engine.Bounds.None.With(A).With(B).With(C);
    }

    public readonly int Version;
    /// <summary>
    /// The mesh's own arrays, not copies: writing into them moves the triangles tested here, but
    /// not the boxes around them.
    /// </summary>
    readonly Vertex[] vertices;
    readonly int[] corners;
    readonly int[] order; // where each triangle begins in `corners`, leaf after leaf
    readonly List<Node> nodes = [];

    public MeshTree(Mesh mesh)
    {
        (Version, vertices, corners) = (mesh.Version, mesh.Vertices, mesh.Triangles);
        var triangles = new Triangle[corners.Length / 3];
        for (var i = 0; i < triangles.Length; i++)
            triangles[i] = TriangleAt(i * 3);
        // The root needs its slot before Build writes to it.
        nodes.Add(default);
        Build(0, triangles, 0, 0);
        nodes.TrimExcess();
        // Only now, since Build has rearranged the triangles in place.
        order = Array.ConvertAll(triangles, static triangle => triangle.First);
    }

    Triangle TriangleAt(int first) =>
        new(vertices[corners[first]].Position, vertices[corners[first + 1]].Position, vertices[corners[first + 2]].Position, first);

    void Build(int at, Span<Triangle> triangles, int first, int depth)
    {
        // One box holds whole triangles, for culling; the other only their middles, for choosing
        // the split.
        var (bounds, middles) = (Bounds.None, Bounds.None);
        foreach (ref readonly var triangle in triangles)
        {
            bounds = bounds.With(triangle.Bounds);
            middles = middles.With(triangle.Middle);
        }
        var node = new Node
        {
            Bounds = bounds,
            First = first,
            Count = triangles.Length,
        };
        // Uneven splits can reach the depth limit, and then a leaf holds more than LeafSize.
        if (triangles.Length > LeafSize && depth < DeepestTree - 2)
        {
            var left = Split(triangles, middles);
            node.First = nodes.Count;
            node.Count = 0;
            // Both children get their slots before either is built, or the left one's descendants
            // would come between them and First + 1 would miss the right one.
            nodes.Add(default);
            nodes.Add(default);
            Build(node.First, triangles[..left], first, depth + 1);
            Build(node.First + 1, triangles[left..], first + left, depth + 1);
        }
        nodes[at] = node;
    }

    /// Sorts the triangles to both sides of the middle of the longest axis; answers how many are on the first.
    static int Split(Span<Triangle> triangles, Bounds middles)
    {
        var size = middles.Size;
        var axis =
            size.X >= size.Y && size.X >= size.Z ? 0
            : size.Y >= size.Z ? 1
            : 2;
        // With half at 5, middles 1, 7, 2, 9 become 1, 2, 7, 9 and `to` ends at 2. Neither side is
        // ever left empty, so each Build call gets fewer triangles than its parent.
        var half = middles.Centre[axis];
        var to = 0;
        for (var i = 0; i < triangles.Length; i++)
            if (triangles[i].Middle[axis] < half)
            {
                (triangles[i], triangles[to]) = (triangles[to], triangles[i]);
                to++;
            }
        // All in one point: any halves do.
        return to == 0 || to == triangles.Length ? triangles.Length / 2 : to;
    }

    /// The nearest triangle along the way, of either side.
    public bool Meets(Vector3 from, Vector3 way, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (length, default);
        var found = false;
        var inverse = Vector3.One / way;
        Span<int> open = stackalloc int[DeepestTree];
        var count = 1;
        open[0] = 0;
        while (count > 0)
        {
            var node = nodes[open[--count]];
            // The distance shrinks with each hit, so boxes beyond the nearest one so far are
            // skipped.
            if (!Passes(node.Bounds, from, inverse, distance))
                continue;
            // The root of an empty mesh also has Count 0 but no children; the second test sends it
            // on to the loop, which finds nothing.
            if (node.Count == 0 && order.Length > 0)
            {
                open[count++] = node.First + 1;
                open[count++] = node.First;
                continue;
            }
            foreach (var first in order.AsSpan(node.First, node.Count))
            {
                var triangle = TriangleAt(first);
                if (!Meets(triangle, from, way, ref distance))
                    continue;
                found = true;
                // Neither of length 1 nor turned towards the ray; MeshCollider sees to both.
                normal = Vector3.Cross(triangle.B - triangle.A, triangle.C - triangle.A);
            }
        }
        return found;
    }

    /// Whether a ball in the world touches the surface; `near` is the box round it in the mesh's own space.
    public bool Touches(Vector3 centre, float radius, Bounds near, in Matrix4x4 world)
    {
        Span<int> open = stackalloc int[DeepestTree];
        var count = 1;
        open[0] = 0;
        while (count > 0)
        {
            var node = nodes[open[--count]];
            if (!node.Bounds.Touches(near))
                continue;
            if (node.Count == 0 && order.Length > 0)
            {
                open[count++] = node.First + 1;
                open[count++] = node.First;
                continue;
            }
            foreach (var first in order.AsSpan(node.First, node.Count))
            {
                var triangle = TriangleAt(first);
                if (!triangle.Bounds.Touches(near))
                    continue;
                // Measured in the world, because under an uneven scale the ball would be no ball
                // in the mesh's space.
                var nearest = Nearest(
                    centre,
                    Vector3.Transform(triangle.A, world),
                    Vector3.Transform(triangle.B, world),
                    Vector3.Transform(triangle.C, world)
                );
                if (Vector3.DistanceSquared(centre, nearest) <= radius * radius)
                    return true;
            }
        }
        return false;
    }

    static bool Passes(in Bounds box, Vector3 from, Vector3 inverse, float length)
    {
        // A ray within a side's plane gives 0 times infinity: Min and Max of numbers pass over it.
        var (a, b) = ((box.Min - from) * inverse, (box.Max - from) * inverse);
        var (near, far) = (Vector3.MinNumber(a, b), Vector3.MaxNumber(a, b));
        // The ray is inside the box from the last side entered to the first one left, cut to 0 and
        // length.
        var enter = MathF.Max(
            MathF.Max(Known(near.X, float.MinValue), Known(near.Y, float.MinValue)),
            MathF.Max(Known(near.Z, float.MinValue), 0)
        );
        var leave = MathF.Min(
            MathF.Min(Known(far.X, float.MaxValue), Known(far.Y, float.MaxValue)),
            MathF.Min(Known(far.Z, float.MaxValue), length)
        );
        // The slack keeps rounding from losing a box that the ray only grazes.
        return enter <= leave * 1.00001f;
    }

    /// <summary>
    /// NaN is left only when both sides gave it, as for a flat box in the ray's plane; that axis
    /// then sets no limit.
    /// </summary>
    static float Known(float value, float otherwise) => float.IsNaN(value) ? otherwise : value;

    /// <summary>
    /// The Möller-Trumbore test: u and v are the weights of B and C at the crossing, t the distance
    /// in lengths of `way`. Size may have either sign, so both faces count.
    /// </summary>
    static bool Meets(in Triangle triangle, Vector3 from, Vector3 way, ref float distance)
    {
        var (ab, ac) = (triangle.B - triangle.A, triangle.C - triangle.A);
        var p = Vector3.Cross(way, ac);
        var size = Vector3.Dot(ab, p);
        // The ray runs along the triangle's plane, or the triangle has no area.
        if (size == 0)
            return false;
        var start = from - triangle.A;
        var u = Vector3.Dot(start, p) / size;
        if (u is < 0 or > 1)
            return false;
        var q = Vector3.Cross(start, ab);
        var v = Vector3.Dot(way, q) / size;
        if (v < 0 || u + v > 1)
            return false;
        var t = Vector3.Dot(ac, q) / size;
        // Put this way round so that a NaN fails too.
        if (!(t >= 0 && t <= distance))
            return false;
        distance = t;
        return true;
    }

    /// The point of a triangle nearest to another: a corner, on an edge, or within.
    static Vector3 Nearest(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
    {
        // Corners and edges are ruled out one after another, so the last lines are reached only
        // when the nearest point lies within.
        var (ab, ac, ap) = (b - a, c - a, p - a);
        var (d1, d2) = (Vector3.Dot(ab, ap), Vector3.Dot(ac, ap));
        if (d1 <= 0 && d2 <= 0)
            return a;
        var bp = p - b;
        var (d3, d4) = (Vector3.Dot(ab, bp), Vector3.Dot(ac, bp));
        if (d3 >= 0 && d4 <= d3)
            return b;
        var vc = d1 * d4 - d3 * d2;
        // The share of the way from a to b: an edge 4 long with p beside its first metre gives d1
        // = 4, d3 = -12 and 4 / 16 = 0.25.
        if (vc <= 0 && d1 >= 0 && d3 <= 0)
            return a + ab * (d1 / (d1 - d3));
        var cp = p - c;
        var (d5, d6) = (Vector3.Dot(ab, cp), Vector3.Dot(ac, cp));
        if (d6 >= 0 && d5 <= d6)
            return c;
        var vb = d5 * d2 - d1 * d6;
        if (vb <= 0 && d2 >= 0 && d6 <= 0)
            return a + ac * (d2 / (d2 - d6));
        var va = d3 * d6 - d5 * d4;
        if (va <= 0 && d4 >= d3 && d5 >= d6)
            return b + (c - b) * ((d4 - d3) / (d4 - d3 + (d5 - d6)));
        // va, vb and vc are the corners' weights up to a common factor; this scales them to sum to
        // 1.
        var whole = 1 / (va + vb + vc);
        return a + ab * (vb * whole) + ac * (vc * whole);
    }
}
