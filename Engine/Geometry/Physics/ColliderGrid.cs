using System.Numerics;

namespace Harrowdeep.Engine;

/// The cells a collider stands in, or Large when it is kept apart because it covers too many.
struct GridPlace
{
    public int X0,
        Z0,
        X1,
        Z1;
    public bool IsIn,
        IsLarge;
}

/// All colliders by the squares of the sea they stand on. Height does not count: the world is wide and flat.
sealed class ColliderGrid
{
    const float CellSize = 32;
    const int MostCells = 256;

    readonly Dictionary<long, List<Collider>> cells = [];
    readonly List<Collider> large = [];

    public static int CellOf(float metres) => (int)MathF.Floor(Math.Clamp(metres / CellSize, -1e6f, 1e6f));

    /// Where a cell ends in the direction of a step.
    public static float BorderOf(int cell, int step) => (step > 0 ? cell + 1 : cell) * CellSize;

    public void Put(Collider collider)
    {
        var box = collider.Settle();
        var place = new GridPlace
        {
            IsIn = true,
            X0 = CellOf(box.Min.X),
            Z0 = CellOf(box.Min.Z),
            X1 = CellOf(box.Max.X),
            Z1 = CellOf(box.Max.Z),
        };
        place.IsLarge = (place.X1 - place.X0 + 1L) * (place.Z1 - place.Z0 + 1L) > MostCells;
        if (place.Equals(collider.Place))
            return;
        Remove(collider);
        collider.Place = place;
        if (place.IsLarge)
        {
            large.Add(collider);
            return;
        }
        for (var x = place.X0; x <= place.X1; x++)
        for (var z = place.Z0; z <= place.Z1; z++)
        {
            if (!cells.TryGetValue(Key(x, z), out var cell))
                cells[Key(x, z)] = cell = [];
            cell.Add(collider);
        }
    }

    public void Remove(Collider collider)
    {
        var place = collider.Place;
        collider.Place = default;
        if (!place.IsIn)
            return;
        if (place.IsLarge)
        {
            large.Remove(collider);
            return;
        }
        for (var x = place.X0; x <= place.X1; x++)
        for (var z = place.Z0; z <= place.Z1; z++)
            cells[Key(x, z)].Remove(collider);
    }

    /// Those that cover many cells: every query looks at them.
    public ReadOnlySpan<Collider> Large => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(large);

    public ReadOnlySpan<Collider> At(int x, int z) =>
        cells.TryGetValue(Key(x, z), out var cell) ? System.Runtime.InteropServices.CollectionsMarshal.AsSpan(cell) : default;

    static long Key(int x, int z) => (long)x << 32 | (uint)z;
}
