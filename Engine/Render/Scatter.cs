using System.Numerics;

namespace Harrowdeep.Engine;

/// Very many standing copies of one mesh (trees, rocks), drawn together, plainer in the distance.
public sealed class Scatter : Renderer
{
    const float CellSize = 40;

    /// One copy: its place, its tint and a number of its own for the shader.
    public readonly record struct Place(Vector3 At, float Yaw, float Scale, Colour Tint);

    sealed class Cell { public Bounds Bounds; public Matrix4x4[] Places = []; public Vector4[] Tints = []; }

    (Place[] Places, Cell Cell)[] cells = [];
    Bounds bounds = new(Vector3.Zero, Vector3.Zero);
    Matrix4x4 laidAt;

    /// The meshes, nearest first, and from how many metres on each one serves.
    public (float From, Mesh Mesh)[] Levels { get; set; } = [];

    /// Not drawn beyond this distance.
    public float Farthest { get; set; } = float.MaxValue;

    public override Bounds Bounds { get { Lay(); return bounds; } }

    /// Places count from the object's own.
    public void Set(IEnumerable<Place> places)
    {
        cells = [.. places.GroupBy(static p => (MathF.Floor(p.At.X / CellSize), MathF.Floor(p.At.Z / CellSize))).Select(static group => (group.ToArray(), new Cell()))];
        laidAt = default;
    }

    internal override void Draw(DrawList list, Camera camera)
    {
        Lay();
        foreach (var (_, cell) in cells)
        {
            if (!list.Sees(cell.Bounds)) continue;
            var distance = Vector3.Distance(cell.Bounds.Nearest(list.Eye), list.Eye) * list.DetailFall(this);
            if (distance > Farthest) continue;
            var mesh = Levels[0].Mesh;
            foreach (var (from, level) in Levels) if (distance >= from) mesh = level;
            list.Add(this, mesh, cell.Places, cell.Tints);
        }
    }

    /// Only anew when the object moved: islands stand still.
    void Lay()
    {
        if (laidAt == Object.World) return;
        laidAt = Object.World;
        bounds = Bounds.None;
        foreach (var (places, cell) in cells)
        {
            Fill(cell, places);
            bounds = bounds.With(cell.Bounds);
        }
    }

    void Fill(Cell cell, Place[] places)
    {
        (cell.Bounds, cell.Places, cell.Tints) = (Bounds.None, new Matrix4x4[places.Length], new Vector4[places.Length]);
        for (var i = 0; i < places.Length; i++)
        {
            var place = Matrix4x4.CreateScale(places[i].Scale) * Matrix4x4.CreateRotationY(places[i].Yaw);
            place.Translation = places[i].At;
            (cell.Places[i], cell.Tints[i]) = (place * laidAt, places[i].Tint.Vector);
            cell.Bounds = cell.Bounds.With(Levels[0].Mesh.Bounds.Transform(cell.Places[i]));
        }
    }
}
