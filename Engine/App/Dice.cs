using System.Numerics;

namespace Harrowdeep.Engine;

/// Seeded random numbers: the same seed gives the same sequence on every machine and runtime.
public class Dice(ulong seed)
{
    /// For everything that need not be repeated. No player can work out its seed, as he could a time. A test may put its own here.
    public static Dice Shared { get; set; } = new((ulong)Random.Shared.NextInt64());

    ulong state = seed;

    public virtual ulong Next()
    {
        var z = state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }

    /// From 0 to just below 1.
    public double Unit() => (Next() >> 11) * (1.0 / (1UL << 53));

    public float Range(float from, float to) => from + (to - from) * (float)Unit();

    /// From the first to just below the second; the first when the range is empty.
    public int Range(int from, int below) => below <= from ? from : from + (int)(Next() % (ulong)((long)below - from));

    public bool Chance(double share) => Unit() < share;

    public T Pick<T>(IReadOnlyList<T> list) => list[Range(0, list.Count)];

    public Vector2 InCircle()
    {
        var angle = Range(0, MathF.Tau);
        return MathF.Sqrt((float)Unit()) * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
    }

    public Vector3 OnSphere()
    {
        var y = Range(-1f, 1f);
        var angle = Range(0, MathF.Tau);
        var r = MathF.Sqrt(1 - y * y);
        return new Vector3(r * MathF.Cos(angle), y, r * MathF.Sin(angle));
    }
}
