using System.Numerics;

namespace Harrowdeep.Engine;

/// A band along points in the world: it faces the camera or lies flat on the water.
public abstract class StripRenderer : Renderer
{
    Mesh? mesh;
    Bounds bounds;

    /// Metres, over 0 (first point) to 1 (last point).
    public Curve Width { get; set; } = 0.2f;
    public Gradient Colours { get; set; } = Gradient.White;

    /// Lies level instead of facing the camera.
    public bool IsFlat { get; set; }

    public override Bounds Bounds => bounds;

    /// Only materials whose shader widens the band show anything.
    protected StripRenderer() => (CastsShadows, Material) = (false, Model.MaterialOf("Line"));

    /// Rewrites the band; the arrays are used again as long as the points fit.
    protected void Build(ReadOnlySpan<Vector3> points, bool isLoop = false)
    {
        bounds = Bounds.None;
        if (points.Length < 2)
            return;
        var rows = points.Length + (isLoop ? 1 : 0);
        var vertices = Room(rows);
        float widest = 0,
            length = 0;
        for (var i = 0; i < rows; i++)
        {
            var at = points[i % points.Length];
            var before = points[isLoop ? (i + points.Length - 1) % points.Length : Math.Max(0, i - 1)];
            var after = points[isLoop ? (i + 1) % points.Length : Math.Min(points.Length - 1, i + 1)];
            var along = after - before;
            along = along.LengthSquared() > 1e-12f ? Vector3.Normalize(along) : Vector3.UnitZ;
            var share = i / (rows - 1f);
            var width = Width.At(share);
            var colour = Colours.At(share).Bytes;
            if (i > 0)
                length += Vector3.Distance(at, points[(i - 1) % points.Length]);
            widest = Math.Max(widest, width);
            bounds = bounds.With(at);
            for (var side = 0; side < 2; side++)
                vertices[i * 2 + side] = new Vertex
                {
                    Position = at,
                    Normal = along,
                    Colour = colour,
                    Uv = new Vector2(share, side),
                    Uv2 = new Vector2((side * 2 - 1) * width / 2, IsFlat ? 1 : 0),
                    Paint = new Rgba(0, 0, 0, 0),
                };
        }
        // The rest of the room collapses into the last point and is not seen.
        vertices.AsSpan(rows * 2).Fill(vertices[rows * 2 - 1] with { Uv2 = Vector2.Zero });
        bounds = new Bounds(bounds.Min - new Vector3(widest / 2), bounds.Max + new Vector3(widest / 2));
        mesh!.Changed();
    }

    internal override void Draw(DrawList list, Camera camera)
    {
        if (mesh && !bounds.IsNone)
            list.Add(this, mesh, Matrix4x4.Identity);
    }

    protected override void OnCopied()
    {
        base.OnCopied();
        mesh = null;
    }

    protected override void OnDestroy() => mesh?.Destroy();

    Vertex[] Room(int rows)
    {
        if (mesh != null && mesh.Vertices.Length >= rows * 2)
            return mesh.Vertices;
        var room = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(rows, 8));
        var triangles = new int[(room - 1) * 6];
        for (var i = 0; i < room - 1; i++)
        {
            var a = i * 2;
            ReadOnlySpan<int> two = [a, a + 2, a + 1, a + 1, a + 2, a + 3];
            two.CopyTo(triangles.AsSpan(i * 6));
        }
        mesh ??= new Mesh("Strip", [], []);
        mesh.Replace(new Vertex[room * 2], triangles);
        return mesh.Vertices;
    }
}
