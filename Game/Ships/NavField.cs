namespace Harrowdeep.Ships;

/// A sea of square cells, land or water: how far each is from the shore, which waters hang together, and the way between two points.
/// All arrays live as long as the field, so that a search leaves no garbage.
public sealed class NavField
{
    public const float Cell = 10;

    /// Water this many cells from land or farther out is open sea.
    const byte OpenSea = 4;
    const float ShorePenalty = 0.7f, Diagonal = 1.4142f, DiagonalSaving = 0.5858f;
    const int MostExpanded = 120_000;
    const int FreeRings = 29, AreaRings = 119;

    /// Orthogonal steps first, then the diagonal ones.
    static readonly (int X, int Z)[] steps = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    readonly bool[] land;
    readonly byte[] shore;          // cells to the nearest land, 0 on land
    readonly int[] area;            // number of the connected water, 0 on land
    readonly byte[] exits;          // one bit for each of the steps that can be taken
    readonly int[] queue;

    // Of the running search; a cell's values count only when its stamp is the search's.
    readonly int[] stamp, cameFrom;
    readonly float[] cost;
    readonly NavQueue open = new();
    readonly List<Vector3> raw = [];
    int search;

    public NavField(float x0, float z0, int nx, int nz)
    {
        (X0, Z0, Nx, Nz) = (x0, z0, nx, nz);
        land = new bool[nx * nz];
        shore = new byte[nx * nz];
        area = new int[nx * nz];
        exits = new byte[nx * nz];
        queue = new int[nx * nz];
        stamp = new int[nx * nz];
        cameFrom = new int[nx * nz];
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
        if (land[x + z * Nx]) return false;
        return land[x + z * Nx] = true;
    }

    public void ClearLand(int x, int z) => land[x + z * Nx] = false;

    /// Off the field counts as land.
    public bool Blocked(Vector3 point)
    {
        var (x, z) = (CellX(point.X), CellZ(point.Z));
        return !IsInside(x, z) || land[x + z * Nx];
    }

    /// Nothing but water between two points; the first itself is not asked.
    public bool LineFree(Vector3 from, Vector3 to)
    {
        var samples = Samples(from, to);
        for (var i = 1; i <= samples; i++)
            if (Blocked(Vector3.Lerp(from, to, i / (float)samples))) return false;
        return true;
    }

    public bool Reachable(Vector3 from, Vector3 to)
    {
        var (ax, az, bx, bz) = (CellX(from.X), CellZ(from.Z), CellX(to.X), CellZ(to.Z));
        if (!IsInside(ax, az) || !IsInside(bx, bz)) return false;
        if (IsLand(ax, az) && !NearestFree(ref ax, ref az)) return false;
        return area[bx + bz * Nx] != 0 && area[bx + bz * Nx] == area[ax + az * Nx];
    }

    /// Fills `path` with the points to sail to one after the other; the last is the target, moved to water where it lay on land.
    public void FindPath(Vector3 from, Vector3 to, List<Vector3> path)
    {
        path.Clear();
        var (sx, sz) = (Math.Clamp(CellX(from.X), 0, Nx - 1), Math.Clamp(CellZ(from.Z), 0, Nz - 1));
        var (tx, tz) = (Math.Clamp(CellX(to.X), 0, Nx - 1), Math.Clamp(CellZ(to.Z), 0, Nz - 1));
        if (IsLand(tx, tz))
        {
            if (!NearestFree(ref tx, ref tz)) { path.Add(to); return; }
            to = Centre(tx, tz);
        }
        if (IsLand(sx, sz)) NearestFree(ref sx, ref sz);
        var home = area[sx + sz * Nx];
        if (home != 0 && home != area[tx + tz * Nx] && NearestInArea(ref tx, ref tz, home)) to = Centre(tx, tz);

        if (!LineOpen(from, to) && Search(sx + sz * Nx, tx + tz * Nx)) Pull(from, to, tx + tz * Nx, sx + sz * Nx, path);
        else path.Add(to);
    }

    /// Finds shore distances and connected waters anew, after land changed.
    public void Label()
    {
        for (var i = 0; i < exits.Length; i++) exits[i] = ExitsOf(i % Nx, i / Nx);
        LabelShores();
        LabelAreas();
    }

    void LabelShores()
    {
        int head = 0, tail = 0;
        for (var i = 0; i < land.Length; i++)
        {
            shore[i] = land[i] ? (byte)0 : OpenSea;
            if (land[i]) queue[tail++] = i;
        }
        while (head < tail)
        {
            var at = queue[head++];
            var next = (byte)(shore[at] + 1);
            if (next >= OpenSea) continue;
            foreach (var (dx, dz) in steps)
            {
                var (x, z) = (at % Nx + dx, at / Nx + dz);
                if (!IsInside(x, z) || shore[x + z * Nx] <= next) continue;
                shore[x + z * Nx] = next;
                queue[tail++] = x + z * Nx;
            }
        }
    }

    void LabelAreas()
    {
        Array.Clear(area);
        var count = 0;
        for (var start = 0; start < land.Length; start++)
        {
            if (land[start] || area[start] != 0) continue;
            int head = 0, tail = 0;
            area[start] = ++count;
            queue[tail++] = start;
            while (head < tail)
            {
                var at = queue[head++];
                for (var step = 0; step < steps.Length; step++)
                {
                    var next = at + steps[step].X + steps[step].Z * Nx;
                    if ((exits[at] >> step & 1) == 0 || area[next] != 0) continue;
                    area[next] = count;
                    queue[tail++] = next;
                }
            }
        }
    }

    byte ExitsOf(int x, int z)
    {
        var found = 0;
        for (var step = 0; step < steps.Length; step++)
            if (!IsLand(x, z) && CanStep(x, z, steps[step].X, steps[step].Z)) found |= 1 << step;
        return (byte)found;
    }

    /// Water to water, never round a corner of land.
    bool CanStep(int x, int z, int dx, int dz) =>
        IsInside(x + dx, z + dz) && !IsLand(x + dx, z + dz)
        && (dx == 0 || dz == 0 || !IsLand(x + dx, z) && !IsLand(x, z + dz));

    bool NearestFree(ref int cx, ref int cz)
    {
        for (var ring = 1; ring <= FreeRings; ring++)
            for (var dz = -ring; dz <= ring; dz++)
                for (var dx = -ring; dx <= ring; dx += Math.Abs(dz) == ring ? 1 : 2 * ring)
                {
                    if (!IsInside(cx + dx, cz + dz) || IsLand(cx + dx, cz + dz)) continue;
                    (cx, cz) = (cx + dx, cz + dz);
                    return true;
                }
        return false;
    }

    bool NearestInArea(ref int cx, ref int cz, int wanted)
    {
        for (var ring = 1; ring <= AreaRings; ring++)
        {
            var (best, bestX, bestZ) = (int.MaxValue, 0, 0);
            for (var dz = -ring; dz <= ring; dz++)
                for (var dx = -ring; dx <= ring; dx += Math.Abs(dz) == ring ? 1 : 2 * ring)
                    if (IsInside(cx + dx, cz + dz) && area[cx + dx + (cz + dz) * Nx] == wanted && dx * dx + dz * dz < best)
                        (best, bestX, bestZ) = (dx * dx + dz * dz, cx + dx, cz + dz);
            if (best == int.MaxValue) continue;
            (cx, cz) = (bestX, bestZ);
            return true;
        }
        return false;
    }

    static int Samples(Vector3 from, Vector3 to) => (int)MathF.Ceiling(new Vector2(to.X - from.X, to.Z - from.Z).Length() / 5);

    /// Like LineFree, and clear of the shore but for its ends: a ship may lie close to land where it starts or stops.
    bool LineOpen(Vector3 from, Vector3 to)
    {
        var samples = Samples(from, to);
        for (var i = 1; i <= samples; i++)
        {
            var point = Vector3.Lerp(from, to, i / (float)samples);
            var (x, z) = (CellX(point.X), CellZ(point.Z));
            if (!IsInside(x, z) || IsLand(x, z)) return false;
            if (i > 2 && i <= samples - 3 && shore[x + z * Nx] <= 1) return false;
        }
        return true;
    }

    bool Search(int start, int target)
    {
        search++;
        open.Clear();
        stamp[start] = search;
        cost[start] = 0;
        cameFrom[start] = start;
        open.Add(Guess(start, target), start);
        for (var expanded = 0; expanded < MostExpanded && open.TryTake(out var total, out var at);)
        {
            if (at == target) return true;
            if (total > cost[at] + Guess(at, target)) continue;      // a better way was found meanwhile
            expanded++;
            for (var step = 0; step < steps.Length; step++)
            {
                if ((exits[at] >> step & 1) == 0) continue;
                var next = at + steps[step].X + steps[step].Z * Nx;
                var through = cost[at] + (step < 4 ? 1 : Diagonal) + (OpenSea - shore[next]) * ShorePenalty;
                if (stamp[next] == search && through >= cost[next]) continue;
                stamp[next] = search;
                cost[next] = through;
                cameFrom[next] = at;
                open.Add(through + Guess(next, target), next);
            }
        }
        return false;
    }

    float Guess(int from, int to)
    {
        var (dx, dz) = (Math.Abs(from % Nx - to % Nx), Math.Abs(from / Nx - to / Nx));
        return dx + dz - DiagonalSaving * Math.Min(dx, dz);
    }

    /// Pulls the string of cells tight: only the points at which the ship must turn remain.
    void Pull(Vector3 from, Vector3 to, int target, int start, List<Vector3> path)
    {
        raw.Clear();
        for (var at = target; at != start; at = cameFrom[at]) raw.Add(Centre(at % Nx, at / Nx));
        raw.Reverse();
        if (raw.Count == 0) raw.Add(to);
        raw[^1] = to;
        var anchor = from;
        for (var i = 0; i < raw.Count; i++)
        {
            if (i + 1 < raw.Count && LineOpen(anchor, raw[i + 1])) continue;
            path.Add(raw[i]);
            anchor = raw[i];
        }
    }
}
