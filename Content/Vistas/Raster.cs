/*
 * Projects the corners once and then fills Nearness and Hits, all within the constructor, so both
 * are complete when it returns. The picture is cut into bands of rows that are drawn in parallel:
 * each band goes through all triangles but writes only its own rows, so no lock is needed.
 * Afterwards Shares works out how much each corner of a hit triangle counts at a point. A Hits
 * value of 0 means that nothing is seen there.
 */
namespace Harrowdeep.Content;

/// Finds for every pixel the triangle that is seen there.
sealed class Raster
{
    const int Band = 32;

    readonly Eye eye;
    readonly Things things;
    readonly Vector3[] seen;

    /// How near the nearest thing is, and which triangle it belongs to (counted from 1).
    public readonly float[] Nearness;
    public readonly int[] Hits;

    public Raster(Eye eye, Things things, Func<Things.Corner, Vector2, bool>? isHole = null)
    {
        (this.eye, this.things) = (eye, things);
        (Nearness, Hits) = (new float[eye.Width * eye.Height], new int[eye.Width * eye.Height]);
        // Triangles index this list just as they index Corners, so the parallel query has to keep
        // the order.
        seen = [.. things.Corners.AsParallel().AsOrdered().Select(c => eye.See(c.At))];
        // Rounded up, so that a shorter last band isn't lost: 1080 rows make 34 bands, the last
        // with 24 rows.
        Parallel.For(0, (eye.Height + Band - 1) / Band, band => Draw(band * Band, Math.Min(eye.Height, band * Band + Band), isHole));
    }

    /// What each corner of the triangle gives to a pixel.
    public Vector3 Shares(int triangle, float x, float y, out float nearness)
    {
        // Ask only about pixels with a hit: a 0 from Hits would give the index -3.
        var t = (triangle - 1) * 3;
        var (a, b, c) = (seen[things.Triangles[t]], seen[things.Triangles[t + 1]], seen[things.Triangles[t + 2]]);
        var whole = Cross(a, b, c.X, c.Y);
        return Level(new(Cross(b, c, x, y) / whole, Cross(c, a, x, y) / whole, Cross(a, b, x, y) / whole), a.Z, b.Z, c.Z, out nearness);
    }

    void Draw(int top, int bottom, Func<Things.Corner, Vector2, bool>? isHole)
    {
        for (var t = 0; t < things.Triangles.Length; t += 3)
        {
            var (a, b, c) = (seen[things.Triangles[t]], seen[things.Triangles[t + 1]], seen[things.Triangles[t + 2]]);
            // Nothing is cut at the eye: one corner out of sight drops the whole triangle.
            if (a.Z <= 0 || b.Z <= 0 || c.Z <= 0 || IsUnderWater(t))
                continue;
            var (from, to) = (
                Math.Max(top, (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y))),
                Math.Min(bottom - 1, (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y)) + 1)
            );
            if (from > to)
                continue;
            var (left, right) = (
                Math.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X))),
                Math.Min(eye.Width - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X)) + 1)
            );
            // Twice the area, with a sign for the direction of its turn. Dividing by it makes the
            // shares inside positive for both directions, so triangles are drawn from either side.
            var whole = Cross(a, b, c.X, c.Y);
            if (left > right || MathF.Abs(whole) < 1e-6f)
                continue;
            ref readonly var corner = ref things.Corners[things.Triangles[t]];
            var isTorn = isHole != null && corner.Surface is Surface.Emblem or Surface.TornEmblem;
            for (var y = from; y <= to; y++)
            for (var x = left; x <= right; x++)
            {
                var (u, v) = (Cross(b, c, x + 0.5f, y + 0.5f) / whole, Cross(c, a, x + 0.5f, y + 0.5f) / whole);
                if (u < 0 || v < 0 || u + v > 1)
                    continue;
                var nearness = u * a.Z + v * b.Z + (1 - u - v) * c.Z;
                if (nearness <= Nearness[y * eye.Width + x])
                    continue;
                // Holes are tested before anything is written, so that what lies behind can still
                // show through.
                if (isTorn)
                {
                    var shares = Level(new(u, v, 1 - u - v), a.Z, b.Z, c.Z, out _);
                    var uv =
                        things.Corners[things.Triangles[t]].Uv * shares.X
                        + things.Corners[things.Triangles[t + 1]].Uv * shares.Y
                        + things.Corners[things.Triangles[t + 2]].Uv * shares.Z;
                    if (isHole!(corner, uv))
                        continue;
                }
                (Nearness[y * eye.Width + x], Hits[y * eye.Width + x]) = (nearness, t / 3 + 1);
            }
        }
    }

    /// <summary>
    /// One corner above 0.02 is enough to keep the triangle, and then it is drawn whole.
    /// </summary>
    bool IsUnderWater(int t)
    {
        for (var i = 0; i < 3; i++)
            if (things.Corners[things.Triangles[t + i]].At.Y > 0.02f)
                return false;
        return true;
    }

    /// Shares on the picture become shares in the world: the far end of a thing looks shorter.
    Vector3 Level(Vector3 shares, float a, float b, float c, out float nearness)
    {
        nearness = shares.X * a + shares.Y * b + shares.Z * c;
        // Halfway between corners of nearness 1 and 0.25, nearness is 0.625 and the shares become
        // 0.8 and 0.2: that point is 1.6 away, not 2.5. Flat eyes need no such step, as their
        // picture doesn't shrink with distance.
        return eye.IsFlat ? shares : shares * new Vector3(a, b, c) / nearness;
    }

    static float Cross(Vector3 a, Vector3 b, float x, float y) => (b.X - a.X) * (y - a.Y) - (b.Y - a.Y) * (x - a.X);
}
