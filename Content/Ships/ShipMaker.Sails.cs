namespace Harrowdeep.Content;

/// Everything of cloth. It lies in its rest shape here; the shader fills it with wind.
sealed partial class ShipMaker
{
    Skin Cloth(uint rgb) => new(rgb, Surface.Sail, 0.05f, ship.IsTorn ? 1 : 0);

    int ClothColumns => ship.Detail switch { 2 => 16, 1 => 10, _ => 8 };
    int ClothRows => ship.Detail switch { 2 => 12, 1 => 8, _ => 6 };

    void SquareSail(in Mast mast, int level, float width)
    {
        var course = level == 0;
        var (top, foot) = (mast.At(yards[level].Height).Y - 0.25f, mast.Foot.Y + (course ? 4.2f : mast.Height * (yards[level - 1].Height + 0.02f)));
        var footWidth = course ? mast.Width * 0.97f : yards[level - 1].Width * mast.Width * 0.94f;
        var (height, at) = (top - foot, mast);

        Vector3 Point(float u, float v)
        {
            var q = 2 * u - 1;
            var half = Noise.Lerp(width * 0.93f, footWidth, v) * (1 - 0.06f * MathF.Sin(v * MathF.PI));
            var y = Noise.Lerp(top, foot, v) + (1 - q * q) * v * v * height * (course ? 0.16f : 0.12f);
            var belly = (course ? 0.36f : 0.42f) * width * 0.62f * (1 - MathF.Pow(MathF.Abs(q), 2.3f))
                * MathF.Sin(MathF.PI / 2 * MathF.Min(1, v * 1.55f)) * (1 - 0.30f * Noise.Step(0.6f, 1, v));
            belly += 0.10f * width * MathF.Sin(v * MathF.PI) * MathF.Abs(q);
            var middle = at.At((y - at.Foot.Y) / at.Height);
            return new Vector3(0, y, middle.Z) + at.Ahead * (0.55f * scale + belly) + at.Across * (q * half);
        }

        made.Part("Sails");
        var cloth = Cloth(level % 2 == 1 ? ship.Sail : ship.OddSail);
        var seam = (mast.Number * 7 + level) * 37;
        made.Sheet(ClothColumns, ClothRows, Point, (_, v) => cloth.Shaded(1 - 0.12f * Noise.Step(0.08f, 0, v)),
            (u, v) => new Vector2((2 * u - 1) * width + seam, v * height), Freedom);
        var bearsEmblem = mast.Number == (ship.Masts > 1 ? 1 : 0) || ship.Masts == 3 && mast.Number == 0;
        if (ship.Emblem != Emblem.None && bearsEmblem && level == 1)
        {
            var half = 0.40f * height / width;
            made.Sheet(ClothColumns / 2 + 2, ClothRows / 2 + 2, (u, v) => Point(0.5f + (u - 0.5f) * half, 0.12f + 0.76f * v) + at.Ahead * 0.08f,
                (_, _) => new Skin(ship.Flag, Surface.Emblem, 0.02f, ((int)ship.Emblem - 1) / 255f), (u, v) => new Vector2(u, v),
                (u, v) => Freedom(0.5f + (u - 0.5f) * half, 0.12f + 0.76f * v));
        }
        made.Part("Hull");
    }

    /// A sail is held along its yard and at its lower corners.
    static (float, float) Freedom(float u, float v)
    {
        var q = 2 * u - 1;
        return ((1 - q * q) * Noise.Step(0, 0.5f, v), v);
    }

    void FurledSail(in Mast mast, Vector3 middle, float width)
    {
        var (across, ahead) = (mast.Across, mast.Ahead);
        foreach (var side in sides)
            made.Tube(q => middle + across * (side * q * width * 0.9f) + ahead * 0.2f - new Vector3(0, 0.30f * scale + 0.16f * MathF.Sin(q * 22), 0),
                q => (0.46f - 0.24f * q + 0.05f * MathF.Sin(q * 22)) * scale, 8, 6, new Skin(ship.Sail, Shade: 0.9f));
    }

    /// The fore-and-aft sail behind the last mast, with the ship's flag at its peak.
    void GaffSail(in Mast mast)
    {
        var length = ship.HasGaff && ship.Masts == 1 ? ship.Length * 0.50f : ship.Length * 0.27f;
        var aft = new Vector3(-MathF.Sin(0.22f), 0, -MathF.Cos(0.22f));
        var lee = new Vector3(-aft.Z, 0, aft.X);
        var tack = new Vector3(0, mast.Foot.Y + 2.9f * scale, mast.Foot.Z - 0.5f);
        var clew = tack + aft * length + new Vector3(0, 0.5f, 0);
        var throat = new Vector3(0, mast.At(0.40f).Y, mast.At(0.38f).Z - 0.4f);
        var peak = throat + aft * length * 0.72f + new Vector3(0, length * 0.72f * 0.52f, 0);
        made.Bar(tack - aft * 0.3f, clew + aft * 0.6f, 0.18f * scale, 0.1f * scale, 6, Spar);
        made.Bar(throat - aft * 0.2f, peak + aft * 0.4f, 0.15f * scale, 0.08f * scale, 6, Spar);
        Rope(peak, mast.At(0.78f), 0.035f);
        if (ship.IsFurled) made.Tube(q => Vector3.Lerp(tack, clew, q) + new Vector3(0, 0.35f, 0), _ => 0.4f * scale, 6, 6, new Skin(ship.Sail, Shade: 0.9f));
        else
        {
            made.Part("Sails");
            made.Sheet(12, 10, (u, v) =>
                Vector3.Lerp(Vector3.Lerp(throat, peak, u), Vector3.Lerp(tack, clew, u) + new Vector3(0, 0.25f, 0), v)
                    + lee * (MathF.Sin(u * MathF.PI) * MathF.Sin(Noise.Lerp(0.1f, 0.9f, v) * MathF.PI) * length * 0.13f),
                (_, _) => Cloth(ship.Sail), (u, v) => new Vector2(u * length + 200, v * (throat.Y - tack.Y)),
                (u, v) => (0.5f * MathF.Sin(u * MathF.PI) * MathF.Sin(v * MathF.PI), v));
        }
        Flag(peak + aft * 0.3f, aft, ship.Length * 0.155f);
    }

    void Flag(Vector3 at, Vector3 aft, float length)
    {
        var lee = new Vector3(-aft.Z, 0, aft.X);
        made.Part("Sails");
        made.Sheet(14, 5, (u, v) => at + aft * (u * length) - new Vector3(0, v * length * 0.62f + u * 0.6f, 0) + lee * (MathF.Sin(u * 7.5f + v * 1.2f) * 0.30f * u),
            (_, _) => new Skin(ship.Flag, Surface.Flag, 0.5f, ship.IsTorn ? 0.5f : 0), (u, v) => new Vector2(u, v), (u, v) => (u, v));
        made.Part("Hull");
    }

    void Pennant(in Mast mast)
    {
        var isMain = mast.Number == Math.Min(1, ship.Masts - 1);
        var (top, length, turn) = (mast.At(1.04f), (isMain ? 6.5f : 4) * scale, mast.Number);
        made.Part("Sails");
        made.Sheet(12, 2, (u, v) => top + new Vector3(MathF.Sin(u * 8 + turn) * 0.35f * u, -0.2f - (v - 0.5f) * Noise.Lerp(1.1f, 0.1f, u) * scale - u * 0.5f, -u * length),
            (_, _) => new Skin(turn == 1 ? ship.Trim : ship.Flag, Surface.Pennant, 0.05f), (u, v) => new Vector2(u, v), (u, v) => (u, v));
        made.Part("Hull");
    }

    /// Slim triangles between foremast and bowsprit; longer ones would merge into one big sheet.
    void BuildJibs(in Mast fore)
    {
        if (ship.IsIron || ship.IsFurled) { Rope(BowspritTip, fore.At(0.95f), 0.05f); return; }
        (float Out, float Up, float Foot)[] jibs = ship.Length > 34 ? [(0.97f, 0.93f, 0.30f), (0.66f, 0.74f, 0.34f), (0.34f, 0.52f, 0.42f)] : [(0.95f, 0.80f, 0.52f), (0.45f, 0.50f, 0.60f)];
        for (var i = 0; i < jibs.Length; i++)
        {
            var (tack, head) = (Vector3.Lerp(BowspritFoot, BowspritTip, jibs[i].Out), fore.At(jibs[i].Up));
            Rope(tack, head, 0.04f);
            var (top, low) = (Vector3.Lerp(tack, head, jibs.Length == 3 ? 0.80f : 0.88f), Vector3.Lerp(tack, head, 0.06f));
            var foot = jibs[i].Foot * MathF.Min(14.3f * scale, (tack.Z - fore.Foot.Z) * 1.5f);
            var clew = low + new Vector3(1.5f * scale, (head.Y - tack.Y) * 0.13f, -foot);
            var seam = 300 + i * 40;
            made.Part("Sails");
            made.Sheet(9, 10, (u, v) => Vector3.Lerp(Vector3.Lerp(top, low, v), Vector3.Lerp(top, clew, v), u)
                    + new Vector3(v * (1 - v * 0.35f) * 1.5f, -0.5f * v * v, 0) * (MathF.Sin(u * MathF.PI) * scale),
                (_, _) => Cloth(ship.Sail), (u, v) => new Vector2(u * 6 * v + seam, v * 12), (u, v) => (0.5f * MathF.Sin(u * MathF.PI) * v, v));
            made.Part("Hull");
            Rope(clew, fore.Foot + new Vector3(2.5f * scale, 0.8f, 1), 0.03f);
        }
    }
}
