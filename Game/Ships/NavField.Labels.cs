namespace Harrowdeep.Ships;

/// What follows from the land: distances to the shore, the steps a ship can take, and which waters hang together.
public sealed partial class NavField
{
    /// Water this many cells from land or farther out is open sea.
    const byte OpenSea = 4;

    /// Orthogonal steps first, then the diagonal ones.
    static readonly (int X, int Z)[] steps = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    readonly byte[] shore; // cells to the nearest land, 0 on land
    readonly byte[] exits; // one bit for each of the steps that can be taken

    // Connected waters are made of stretches: cells of one kind side by side in a row, known by their first cell.
    readonly ushort[] behind; // cells of the same stretch before this one
    readonly ushort[] ahead; // behind a stretch's first cell
    readonly int[] joined; // to another stretch of the same water, in the end to the one that names it

    /// Call it after land changed anywhere.
    public void Label() => Label(0, 0, Nx - 1, Nz - 1);

    /// Call it after land changed between these cells.
    public void Label(int x0, int z0, int x1, int z1)
    {
        LabelShores(x0 - OpenSea, z0 - OpenSea, x1 + OpenSea, z1 + OpenSea);
        for (var z = Math.Max(0, z0 - 1); z <= Math.Min(Nz - 1, z1 + 1); z++)
        for (var x = Math.Max(0, x0 - 1); x <= Math.Min(Nx - 1, x1 + 1); x++)
            exits[x + z * Nx] = ExitsOf(x, z);
        for (var at = z0 * Nx; at < (z1 + 1) * Nx; at++)
        {
            behind[at] = at % Nx != 0 && land[at] == land[at - 1] ? (ushort)(behind[at - 1] + 1) : (ushort)0;
            ahead[FirstOf(at)] = behind[at];
        }
        JoinWaters();
    }

    /// Distances grow by one from neighbour to neighbour: once from the south-west, once back. What lies round the cells stays as it is.
    void LabelShores(int x0, int z0, int x1, int z1)
    {
        (x0, z0, x1, z1) = (Math.Max(0, x0), Math.Max(0, z0), Math.Min(Nx - 1, x1), Math.Min(Nz - 1, z1));
        for (var z = z0; z <= z1; z++)
        for (var x = x0; x <= x1; x++)
            shore[x + z * Nx] = land[x + z * Nx] ? (byte)0 : Farther(OpenSea, x, z, -1);
        for (var z = z1; z >= z0; z--)
        for (var x = x1; x >= x0; x--)
            shore[x + z * Nx] = Farther(shore[x + z * Nx], x, z, 1);
    }

    /// One more than the least of the four neighbours on one side, but no more than the given distance.
    byte Farther(byte most, int x, int z, int side)
    {
        var least = Math.Min(ShoreAt(x + side, z), ShoreAt(x, z + side));
        least = Math.Min(least, Math.Min(ShoreAt(x - 1, z + side), ShoreAt(x + 1, z + side)));
        return (byte)Math.Min(most, least + 1);
    }

    byte ShoreAt(int x, int z) => IsInside(x, z) ? shore[x + z * Nx] : OpenSea;

    byte ExitsOf(int x, int z)
    {
        if (shore[x + z * Nx] > 1 && x > 0 && z > 0 && x < Nx - 1 && z < Nz - 1)
            return byte.MaxValue;
        var found = 0;
        for (var step = 0; step < steps.Length; step++)
            if (!IsLand(x, z) && CanStep(x, z, steps[step].X, steps[step].Z))
                found |= 1 << step;
        return (byte)found;
    }

    /// Water to water, never round a corner of land.
    bool CanStep(int x, int z, int dx, int dz) =>
        !IsShut(x + dx, z + dz) && (dx == 0 || dz == 0 || !IsLand(x + dx, z) && !IsLand(x, z + dz));

    /// Stretches of water that lie side by side are one water. Diagonal steps need no look: where one is free, so is the way round.
    void JoinWaters()
    {
        for (var at = 0; at < land.Length; at = LastOf(at) + 1)
        {
            if (land[at])
                continue;
            joined[at] = at;
            if (at < Nx)
                continue;
            for (var south = FirstOf(at - Nx); south <= LastOf(at) - Nx; south = LastOf(south) + 1)
                if (!land[south])
                    joined[NameOf(at)] = NameOf(south);
        }
    }

    int FirstOf(int cell) => cell - behind[cell];

    /// Of the stretch that begins here.
    int LastOf(int first) => first + ahead[first];

    /// Two cells with the same answer can reach each other; 0 on land.
    int AreaOf(int cell) => land[cell] ? 0 : NameOf(cell) + 1;

    int NameOf(int cell)
    {
        var at = FirstOf(cell);
        while (joined[at] != at)
            at = joined[at] = joined[joined[at]]; // the next one finds a shorter way
        return at;
    }
}
