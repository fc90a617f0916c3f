namespace Harrowdeep.Content;

/// Repeatable chance for makers: the same place always gives the same number.
static class Noise
{
    /// 0 to 1, by up to three whole numbers.
    public static float Chance(int x, int y = 0, int z = 0)
    {
        var h = (uint)x * 374761393u + (uint)y * 668265263u + (uint)z * 3422552185u;
        h = (h ^ (h >> 13)) * 1274126177u;
        return ((h ^ (h >> 16)) & 0xffffff) / 16777216f;
    }

    /// Smooth hills between 0 and 1, one a unit. With a wrap it repeats after so many units.
    public static float At(float x, float y, int seed = 0, int wrap = 0)
    {
        int left = (int)MathF.Floor(x),
            low = (int)MathF.Floor(y);
        float u = Ease(x - left),
            v = Ease(y - low);
        int Wrap(int a) => wrap > 0 ? (a % wrap + wrap) % wrap : a;
        float Corner(int i, int j) => Chance(Wrap(left + i), Wrap(low + j), seed);
        return Lerp(Lerp(Corner(0, 0), Corner(1, 0), u), Lerp(Corner(0, 1), Corner(1, 1), u), v);
    }

    /// Hills upon hills, each set half as large and half as high.
    public static float Layers(float x, float y, int layers, int seed = 0, int wrap = 0)
    {
        float share = 0.5f,
            sum = 0,
            whole = 0;
        for (var i = 0; i < layers; i++, share /= 2, x *= 2, y *= 2, wrap *= 2)
        {
            sum += share * At(x, y, seed + i * 17, wrap);
            whole += share;
        }
        return sum / whole;
    }

    public static float Lerp(float a, float b, float t) => a + (b - a) * t;

    /// 0 below `from`, 1 above `to`, a soft S between; `from` may be the greater one.
    public static float Step(float from, float to, float x)
    {
        var t = Math.Clamp((x - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }

    static float Ease(float t) => t * t * t * (t * (t * 6 - 15) + 10);
}
