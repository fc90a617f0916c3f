namespace Harrowdeep.Ships;

/// A sea of square cells, land or water: how far each is from the shore, which waters hang together, and the way between two points.
/// All arrays live as long as the field, so that a search leaves no garbage.
public sealed partial class NavField
{
    public const float Cell = 10;

    /// A line that meets the corner of a cell this closely touches both cells beside it.
    const float CornerWidth = 0.05f;

    readonly bool[] land;
    readonly bool[] shoal; // dry somewhere: ships pass, but don't lie there

    public NavField(float x0, float z0, int nx, int nz)
    {
        (X0, Z0, Nx, Nz) = (x0, z0, nx, nz);
        land = new bool[nx * nz];
        shoal = new bool[nx * nz];
        shore = new byte[nx * nz];
        exits = new byte[nx * nz];
        behind = new ushort[nx * nz];
        ahead = new ushort[nx * nz];
        joined = new int[nx * nz];
        stamp = new ushort[nx * nz];
        cameBy = new byte[nx * nz];
        cost = new float[nx * nz];
        Label();
    }

    public float X0 { get; }
    public float Z0 { get; }
    public int Nx { get; }
    public int Nz { get; }

    public int CellX(float x) => (int)MathF.Floor((x - X0) / Cell);

    public int CellZ(float z) => (int)MathF.Floor((z - Z0) / Cell);

    public Vector3 Centre(int x, int z) => new(X0 + (x + 0.5f) * Cell, 0, Z0 + (z + 0.5f) * Cell);

    public bool IsInside(int x, int z) => x >= 0 && z >= 0 && x < Nx && z < Nz;

    public bool IsLand(int x, int z) => land[x + z * Nx];

    /// Answers whether the cell was water until now. Call Label after the last one.
    public bool MarkLand(int x, int z)
    {
        if (land[x + z * Nx])
            return false;
        return land[x + z * Nx] = true;
    }

    public void MarkShoal(int x, int z) => shoal[x + z * Nx] = true;

    public void Clear(int x, int z)
    {
        land[x + z * Nx] = false;
        shoal[x + z * Nx] = false;
    }

    /// Off the field counts as land.
    public bool Blocked(Vector3 point)
    {
        var (x, z) = (CellX(point.X), CellZ(point.Z));
        return !IsInside(x, z) || land[x + z * Nx];
    }

    /// The point and eight places round it are water without a dry spot.
    public bool OpenWater(Vector3 point, float clearance)
    {
        if (!IsDeep(point))
            return false;
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 4);
            if (!IsDeep(point + new Vector3(cos, 0, sin) * clearance))
                return false;
        }
        return true;
    }

    bool IsDeep(Vector3 point) => !Blocked(point) && !shoal[CellX(point.X) + CellZ(point.Z) * Nx];

    /// Nothing but water between two points; the cell of the first itself is not asked.
    public bool LineFree(Vector3 from, Vector3 to) => LineFree(from, to, 0, 0, 0);

    /// Asks every cell that the line touches. Between its ends, so many metres long, land must also stay more than `offing` cells away.
    bool LineFree(Vector3 from, Vector3 to, int offing, float start, float end)
    {
        var way = new Vector2(to.X - from.X, to.Z - from.Z);
        var length = way.Length();
        if (length == 0 || !float.IsFinite(length))
            return length == 0;
        way /= length;
        var (x, z) = (CellX(from.X), CellZ(from.Z));
        var (stepX, stepZ) = (Math.Sign(way.X), Math.Sign(way.Y));
        // Metres along the line to the next border of each kind, and from one to the next.
        var (everyX, everyZ) = (Cell / MathF.Abs(way.X), Cell / MathF.Abs(way.Y));
        var nextX = stepX == 0 ? float.PositiveInfinity : (X0 + (stepX > 0 ? x + 1 : x) * Cell - from.X) / way.X;
        var nextZ = stepZ == 0 ? float.PositiveInfinity : (Z0 + (stepZ > 0 ? z + 1 : z) * Cell - from.Z) / way.Y;
        while (true)
        {
            var entered = Math.Min(nextX, nextZ);
            if (entered >= length)
                return true;
            var (crossesX, crossesZ) = (nextX < entered + CornerWidth, nextZ < entered + CornerWidth);
            if (crossesX && crossesZ && (IsShut(x + stepX, z) || IsShut(x, z + stepZ)))
                return false;
            if (crossesX)
                (x, nextX) = (x + stepX, nextX + everyX);
            if (crossesZ)
                (z, nextZ) = (z + stepZ, nextZ + everyZ);
            if (IsShut(x, z))
                return false;
            if (shore[x + z * Nx] <= offing && Math.Min(nextX, nextZ) > start && entered < length - end)
                return false;
        }
    }

    bool IsShut(int x, int z) => !IsInside(x, z) || land[x + z * Nx];

    /// The nearest place with so much open water round it, in the given connected water or in any (0). False: none that near.
    /// From off the field it looks from the field's border.
    bool TryNearest(Vector3 to, int rings, int water, float room, out Vector3 found)
    {
        const float inset = 0.01f; // clear of the border, whatever rounding does
        found = to;
        to = new Vector3(Math.Clamp(to.X, X0, X0 + Nx * Cell - inset), 0, Math.Clamp(to.Z, Z0, Z0 + Nz * Cell - inset));
        var (cx, cz) = (CellX(to.X), CellZ(to.Z));
        var least = float.MaxValue;
        for (var ring = 0; ring <= rings && least > (ring - 1) * Cell * ((ring - 1) * Cell); ring++)
        for (var z = cz - ring; z <= cz + ring; z++)
        for (var x = cx - ring; x <= cx + ring; x += Math.Abs(z - cz) == ring ? 1 : 2 * ring)
        {
            if (IsShut(x, z) || water != 0 && AreaOf(x + z * Nx) != water)
                continue;
            var middle = Centre(x, z);
            var reach = new Vector3(Cell / 2 - inset, 0, Cell / 2 - inset);
            var place = Vector3.Clamp(to, middle - reach, middle + reach);
            var distance = Vector3.DistanceSquared(place, to);
            if (distance < least && (room == 0 || OpenWater(place, room)))
                (least, found) = (distance, place);
        }
        return least < float.MaxValue;
    }
}
