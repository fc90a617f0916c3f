using Harrowdeep.World.Maps;

namespace Harrowdeep.Ships;

/// Turns the map's solid things into cells of land, one collider after the other.
public static partial class ShipNavGrid
{
    const float Margin = 120, Clearance = 7, ProbeHeight = 1.5f, ShoreHeight = 1, ShoreReach = 3, CardMargin = 1;

    readonly record struct Segment(Vector2 A, Vector2 B);

    static readonly List<float> crossings = [];

    /// Builds the grid when there is none for this scene yet. The half size counts only where the sea is one map.
    public static void EnsureBuilt(float halfExtent)
    {
        if (cells != null && builtFor == MapRuntime.Current) return;
        builtFor = MapRuntime.Current;
        if (SeaWorld.Active)
        {
            var (x, z, width, height) = SeaWorld.Bounds;
            cells = new NavField(x - Margin, z - Margin, Cells(width + 2 * Margin), Cells(height + 2 * Margin));
        }
        else cells = new NavField(-halfExtent, -halfExtent, Cells(2 * halfExtent), Cells(2 * halfExtent));
        var marked = Rasterise(0, 0, cells.Nx - 1, cells.Nz - 1, skipArenas: true);
        cells.Label();
        Log.Info($"Ship nav grid {cells.Nx}x{cells.Nz} ({NavField.Cell:0} m) from ({cells.X0:0},{cells.Z0:0}): {marked} land cells");
        if (SeaWorld.Active) foreach (var region in SeaWorld.Regions) Report(region);
    }

    /// Content came or went in a part of the world.
    public static void Restamp(float xMin, float zMin, float width, float height)
    {
        if (cells == null) return;
        var (x0, z0) = (Math.Clamp(cells.CellX(xMin), 0, cells.Nx - 1), Math.Clamp(cells.CellZ(zMin), 0, cells.Nz - 1));
        var (x1, z1) = (Math.Clamp(cells.CellX(xMin + width), 0, cells.Nx - 1), Math.Clamp(cells.CellZ(zMin + height), 0, cells.Nz - 1));
        for (var z = z0; z <= z1; z++)
            for (var x = x0; x <= x1; x++) cells.ClearLand(x, z);
        var marked = Rasterise(x0, z0, x1, z1, skipArenas: false);
        cells.Label();
        Log.Info($"Nav grid slot ({xMin + width / 2:0}, {zMin + height / 2:0}): {marked} land cells");
    }

    static int Cells(float metres) => (int)MathF.Ceiling(metres / NavField.Cell);

    static void Report(SeaWorld.Region region)
    {
        var (land, total) = (0, 0);
        for (var z = cells!.CellZ(region.offset.Z - MapGrid.Half); z <= cells.CellZ(region.offset.Z + MapGrid.Half); z++)
            for (var x = cells.CellX(region.offset.X - MapGrid.Half); x <= cells.CellX(region.offset.X + MapGrid.Half); x++)
            {
                if (!cells.IsInside(x, z)) continue;
                total++;
                if (cells.IsLand(x, z)) land++;
            }
        Log.Info($"Nav grid {region.code}: {land}/{total} land cells ({(total > 0 ? land * 100.0 / total : 0):0.0} %)");
    }

    static int Rasterise(int x0, int z0, int x1, int z1, bool skipArenas)
    {
        var marked = 0;
        foreach (var root in Scenes.Roots)
            foreach (var collider in root.AllBelow<Collider>(withInactive: true))
            {
                if (collider.IsTrigger || !IsMap(collider.Object)) continue;
                marked += collider switch
                {
                    BoxCollider when MapContent.IsCard(collider.Object) => Stamp(collider.Bounds, CardMargin, Everything),
                    MeshCollider { Mesh: { } mesh } when MapContent.IsGround(collider.Object) => StampShore(collider, Shore(mesh, collider.Object.World)),
                    _ when !collider.IsLive || MapContent.IsIsle(collider.Object) => 0,
                    _ => Stamp(collider.Bounds, Clearance, (x, z) => Touches(collider, x, z)),
                };
            }
        return marked;

        bool Everything(int x, int z) => true;

        bool Mark(int x, int z) => x >= x0 && x <= x1 && z >= z0 && z <= z1
            && !(skipArenas && SeaWorld.InArenaRows(cells!.Centre(x, z))) && cells!.MarkLand(x, z);

        int Stamp(Bounds box, float margin, Func<int, int, bool> isLand)
        {
            var count = 0;
            for (var z = Math.Max(z0, cells!.CellZ(box.Min.Z - margin)); z <= Math.Min(z1, cells.CellZ(box.Max.Z + margin)); z++)
                for (var x = Math.Max(x0, cells.CellX(box.Min.X - margin)); x <= Math.Min(x1, cells.CellX(box.Max.X + margin)); x++)
                {
                    var centre = cells.Centre(x, z);
                    if (centre.X < box.Min.X - margin || centre.X > box.Max.X + margin || centre.Z < box.Min.Z - margin || centre.Z > box.Max.Z + margin) continue;
                    if (isLand(x, z) && Mark(x, z)) count++;
                }
            return count;
        }

        // Fills the inside row by row, then adds what lies close to the line itself.
        int StampShore(Collider collider, List<Segment> shore)
        {
            if (shore.Count == 0) return 0;
            var count = 0;
            var box = collider.Bounds;
            for (var z = Math.Max(z0, cells!.CellZ(box.Min.Z)); z <= Math.Min(z1, cells.CellZ(box.Max.Z)); z++)
            {
                var height = cells.Centre(0, z).Z;
                crossings.Clear();
                foreach (var (a, b) in shore)
                    if (height < a.Y != height < b.Y) crossings.Add(a.X + (height - a.Y) / (b.Y - a.Y) * (b.X - a.X));
                crossings.Sort();
                for (var i = 0; i + 1 < crossings.Count; i += 2)
                    for (var x = cells.CellX(crossings[i] - NavField.Cell / 2) + 1; x <= cells.CellX(crossings[i + 1] - NavField.Cell / 2); x++)
                        if (Mark(x, z)) count++;
            }
            foreach (var (a, b) in shore)
            {
                var (low, high) = (Vector2.Min(a, b) - new Vector2(ShoreReach), Vector2.Max(a, b) + new Vector2(ShoreReach));
                for (var z = cells.CellZ(low.Y); z <= cells.CellZ(high.Y); z++)
                    for (var x = cells.CellX(low.X); x <= cells.CellX(high.X); x++)
                        if (Distance(cells.Centre(x, z), a, b) <= ShoreReach && Mark(x, z)) count++;
            }
            return count;
        }
    }

    static bool Touches(Collider collider, int x, int z)
    {
        Span<Collider> found = new Collider[16];
        var centre = cells!.Centre(x, z) with { Y = ProbeHeight };
        var count = Physics.OverlapSphere(centre, Clearance, found);
        return found[..count].Contains(collider);
    }

    /// Ships, water, gates and effects are no land, wherever they lie.
    static bool IsMap(SceneObject? at)
    {
        for (; at != null; at = at.Parent)
        {
            var name = at.Name;
            if (at.Get<NetObject>() != null || name.StartsWith("Fx", StringComparison.Ordinal)) return false;
            if (name.Contains("Water") || name.Contains("Ocean") || name.Contains("Gate") || name.Contains("Sky")) return false;
            if (name.Contains("Sea") && !name.Contains("Seagull")) return false;
        }
        return true;
    }

    /// Where the ground meets the water: the mesh cut at a height of one metre.
    static List<Segment> Shore(Mesh mesh, Matrix4x4 world)
    {
        var points = new Vector3[mesh.Vertices.Length];
        for (var i = 0; i < points.Length; i++) points[i] = Vector3.Transform(mesh.Vertices[i].Position, world) - new Vector3(0, ShoreHeight, 0);
        var shore = new List<Segment>();
        Span<Vector2> cuts = stackalloc Vector2[3];
        for (var t = 0; t < mesh.Triangles.Length; t += 3)
        {
            var count = 0;
            for (var side = 0; side < 3; side++)
            {
                var (a, b) = (points[mesh.Triangles[t + side]], points[mesh.Triangles[t + (side + 1) % 3]]);
                if (a.Y < 0 == b.Y < 0) continue;
                // The neighbour cuts the same edge: from the same end, or the line would have gaps as fine as rounding.
                if (a.Y >= 0) (a, b) = (b, a);
                var cut = Vector3.Lerp(a, b, a.Y / (a.Y - b.Y));
                cuts[count++] = new Vector2(cut.X, cut.Z);
            }
            if (count == 2) shore.Add(new Segment(cuts[0], cuts[1]));
        }
        return shore;
    }

    static float Distance(Vector3 point, Vector2 a, Vector2 b)
    {
        var (at, along) = (new Vector2(point.X, point.Z), b - a);
        var length = along.LengthSquared();
        var share = length < 1e-6f ? 0 : Math.Clamp(Vector2.Dot(at - a, along) / length, 0, 1);
        return Vector2.Distance(at, a + along * share);
    }
}
