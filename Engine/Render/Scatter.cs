using System.Numerics;

namespace Harrowdeep.Engine;

/// Very many standing copies of one mesh (trees, rocks), drawn together, plainer in the distance.
public sealed class Scatter : Renderer
{
    const float CellSize = 40;

    /// One copy: its place seen from the object, its tint and a number of its own for the shader.
    public readonly record struct Place(Vector3 At, float Yaw, float Scale, Colour Tint);

    sealed class Cell
    {
        public Bounds Bounds;
        public Matrix4x4[] Places = [];
        public Vector4[] Tints = [];
    }

    Place[] places = [];
    Cell[] cells = [];
    Bounds bounds = new(Vector3.Zero, Vector3.Zero);
    int setAt;

    /// The meshes, nearest first, and from how many metres on each one serves.
    public (float From, Mesh Mesh)[] Levels { get; set; } = [];

    /// Not drawn beyond this distance.
    public float Farthest { get; set; } = float.MaxValue;

    public override Bounds Bounds
    {
        get
        {
            if (setAt != Object.MoveCount)
                Settle();
            return bounds;
        }
    }

    public void Set(IEnumerable<Place> places)
    {
        this.places = [.. places];
        Settle();
    }

    /// Puts every copy into the world; only again when the object has moved.
    void Settle()
    {
        setAt = Object.MoveCount;
        var (size, world) = (Levels[0].Mesh.Bounds, Object.World);
        cells =
        [
            .. places
                .GroupBy(static p => (MathF.Floor(p.At.X / CellSize), MathF.Floor(p.At.Z / CellSize)))
                .Select(group => Fill([.. group], size, world)),
        ];
        bounds = cells.Aggregate(Bounds.None, static (sum, cell) => sum.With(cell.Bounds));
    }

    internal override void Draw(DrawList list, Camera camera)
    {
        foreach (var cell in cells)
        {
            if (!list.Sees(cell.Bounds))
                continue;
            var distance = Vector3.Distance(cell.Bounds.Nearest(list.Eye), list.Eye) * list.DetailFall(this);
            if (distance > Farthest)
                continue;
            var mesh = Levels[0].Mesh;
            foreach (var (from, level) in Levels)
                if (distance >= from)
                    mesh = level;
            list.Add(this, mesh, cell.Places, cell.Tints);
        }
    }

    static Cell Fill(Place[] places, Bounds size, in Matrix4x4 world)
    {
        var cell = new Cell
        {
            Bounds = Bounds.None,
            Places = new Matrix4x4[places.Length],
            Tints = new Vector4[places.Length],
        };
        for (var i = 0; i < places.Length; i++)
        {
            var place = Matrix4x4.CreateScale(places[i].Scale) * Matrix4x4.CreateRotationY(places[i].Yaw);
            place.Translation = places[i].At;
            place *= world;
            (cell.Places[i], cell.Tints[i]) = (place, places[i].Tint.Vector);
            cell.Bounds = cell.Bounds.With(size.Transform(place));
        }
        return cell;
    }
}
