namespace Harrowdeep.Content;

/// Noise that is the same in every run, and the patterns made from it.
static class Grains
{
    /// From -1 to 1 by what runs through the surface; places are in units of a picture.
    public static float At(Grain grain, float x, float y) =>
        grain switch
        {
            Grain.Wood => 0.7f * Smooth(x * 0.012f, y * 0.11f) + 0.3f * Smooth(x * 0.03f, y * 0.3f),
            Grain.Stone => 0.6f * Smooth(x * 0.035f, y * 0.035f) + 0.4f * Smooth(x * 0.1f, y * 0.1f),
            Grain.Cloth => 0.22f * MathF.Sin(x * 0.5f) * MathF.Sin(y * 0.5f) + 0.6f * Smooth(x * 0.02f, y * 0.035f),
            Grain.Hammered => 0.5f * Smooth(x * 0.045f, y * 0.045f) + 0.3f * Smooth(x * 0.12f, y * 0.12f),
            Grain.Hair => 1.5f * Smooth(x * 0.12f + 3 * Smooth(x * 0.01f, y * 0.012f), y * 0.012f) + 0.5f * Smooth(x * 0.3f, y * 0.03f),
            Grain.Paper => 0.30f * Cloudy(x * 0.018f, y * 0.018f) + 0.10f * Smooth(x * 0.5f, y * 0.09f),
            _ => 0,
        };

    /// 1 in the middle of a crack, 0 away from it.
    public static float Crack(float x, float y, float scale = 0.016f)
    {
        var bend = Smooth(x * 0.02f + 9, y * 0.02f) * 26;
        return 1 - Math.Clamp(Cells((x + bend) * scale, (y - bend) * scale) * 7, 0, 1);
    }

    /// Value noise from -1 to 1.
    public static float Smooth(float x, float y)
    {
        var (left, top) = (MathF.Floor(x), MathF.Floor(y));
        var (u, v) = (Ease(x - left), Ease(y - top));
        var (i, j) = ((int)left, (int)top);
        var above = Hash(i, j) * (1 - u) + Hash(i + 1, j) * u;
        var below = Hash(i, j + 1) * (1 - u) + Hash(i + 1, j + 1) * u;
        return (above * (1 - v) + below * v) * 2 - 1;
    }

    public static float Cloudy(float x, float y) =>
        0.55f * Smooth(x, y) + 0.3f * Smooth(x * 2.1f + 5, y * 2.1f) + 0.15f * Smooth(x * 4.3f, y * 4.3f + 7);

    /// From 0 to 1 for a place in a grid.
    public static float Hash(int x, int y)
    {
        var h = unchecked((uint)(x * 374761393 + y * 668265263));
        h = (h ^ (h >> 13)) * 1274126177;
        return ((h ^ (h >> 16)) & 0xffffff) / (float)0xffffff;
    }

    /// How much nearer the nearest of scattered points is than the second: 0 on the border between two cells.
    static float Cells(float x, float y)
    {
        var (near, next) = (9f, 9f);
        var (cx, cy) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        for (var j = cy - 1; j <= cy + 1; j++)
        for (var i = cx - 1; i <= cx + 1; i++)
        {
            var (dx, dy) = (i + Hash(i, j) - x, j + Hash(i + 71, j - 13) - y);
            var distance = MathF.Sqrt(dx * dx + dy * dy);
            if (distance < near)
                (near, next) = (distance, near);
            else if (distance < next)
                next = distance;
        }
        return next - near;
    }

    static float Ease(float t) => t * t * (3 - 2 * t);
}
