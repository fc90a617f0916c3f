namespace Harrowdeep.Ships;

/// The way from one place to another.
public sealed partial class NavField
{
    /// Half a ship and a little more: where she lies she is afloat from bow to stern, whichever way she turns.
    public const float ShipRoom = 10;

    const float ShorePenalty = 0.7f,
        Diagonal = 1.4142f,
        DiagonalSaving = 0.5858f;
    const int MostExpanded = 120_000;
    const int FreeRings = 29,
        AreaRings = 119;

    // A straight way keeps off the shore but for its ends: ships lie close to land where they start or stop.
    const int Offing = 1;
    const float StartLength = 10,
        EndLength = 15;

    // Of the running search; a cell's values count only when its stamp is the search's.
    readonly ushort[] stamp;
    readonly byte[] cameBy; // the step that leads here
    readonly float[] cost;
    readonly NavQueue open = new();
    readonly List<Vector3> raw = [];
    ushort search;
    int expanded;

    public bool Reachable(Vector3 from, Vector3 to) =>
        IsInside(CellX(from.X), CellZ(from.Z)) && !Blocked(to) && TryStart(ref from) && AreaAt(from) == AreaAt(to);

    /// Fills `path` with the points to sail to one after the other. The last is the target, or the nearest place that can be reached
    /// and has room for a ship. Answers how many cells it looked at.
    public int FindPath(Vector3 from, Vector3 to, List<Vector3> path)
    {
        path.Clear();
        expanded = 0;
        var start = from;
        if (TryStart(ref start))
            to = Berth(to, AreaAt(start));
        if (LineOpen(from, to) || !Search(CellAt(start), CellAt(to)))
            path.Add(to);
        else
            Pull(from, to, CellAt(start), path);
        return expanded;
    }

    /// A ship that lies on land, or off the field, starts from the nearest water.
    bool TryStart(ref Vector3 from) => !Blocked(from) || TryNearest(from, FreeRings, water: 0, room: 0, out from);

    Vector3 Berth(Vector3 to, int water)
    {
        if (OpenWater(to, ShipRoom) && AreaAt(to) == water)
            return to;
        return TryNearest(to, AreaRings, water, ShipRoom, out var berth) || TryNearest(to, AreaRings, water, 0, out berth) ? berth : to;
    }

    /// Of the cell under a point; off the field the nearest one.
    int CellAt(Vector3 at) => Math.Clamp(CellX(at.X), 0, Nx - 1) + Math.Clamp(CellZ(at.Z), 0, Nz - 1) * Nx;

    int AreaAt(Vector3 at) => AreaOf(CellAt(at));

    bool LineOpen(Vector3 from, Vector3 to) => LineFree(from, to, Offing, StartLength, EndLength);

    bool Search(int start, int target)
    {
        if (++search == 0)
        {
            Array.Clear(stamp); // or a cell of long ago would count again
            search = 1;
        }
        open.Clear();
        stamp[start] = search;
        cost[start] = 0;
        open.Add(Guess(start, target), start);
        while (expanded < MostExpanded && open.TryTake(out var total, out var at))
        {
            if (at == target)
                return true;
            if (total > cost[at] + Guess(at, target))
                continue; // a better way was found meanwhile
            expanded++;
            for (var step = 0; step < steps.Length; step++)
            {
                if ((exits[at] >> step & 1) == 0)
                    continue;
                var next = at + steps[step].X + steps[step].Z * Nx;
                var through = cost[at] + (step < 4 ? 1 : Diagonal) + (OpenSea - shore[next]) * ShorePenalty;
                if (stamp[next] == search && through >= cost[next])
                    continue;
                stamp[next] = search;
                cost[next] = through;
                cameBy[next] = (byte)step;
                open.Add(through + Guess(next, target), next);
            }
        }
        return false;
    }

    int Before(int cell) => cell - steps[cameBy[cell]].X - steps[cameBy[cell]].Z * Nx;

    float Guess(int from, int to)
    {
        var (dx, dz) = (Math.Abs(from % Nx - to % Nx), Math.Abs(from / Nx - to / Nx));
        return dx + dz - DiagonalSaving * Math.Min(dx, dz);
    }

    /// Pulls the string of cells tight: only the points at which the ship must turn remain.
    void Pull(Vector3 from, Vector3 to, int start, List<Vector3> path)
    {
        raw.Clear();
        for (var at = CellAt(to); at != start; at = Before(at))
            raw.Add(Centre(at % Nx, at / Nx));
        raw.Reverse();
        if (raw.Count == 0)
            raw.Add(to);
        raw[^1] = to;
        var anchor = from;
        for (var i = 0; i < raw.Count; i++)
        {
            if (i + 1 < raw.Count && LineOpen(anchor, raw[i + 1]))
                continue;
            path.Add(raw[i]);
            anchor = raw[i];
        }
    }
}
